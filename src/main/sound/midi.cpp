// The sequencer: one song at a time, stepped by the audio update on the instruments of its bank.
#include "main/sound/midi.h"

#include "main/frame/display.h"
#include "main/memory/stages.h"
#include "main/saves/savedata.h"
#include "main/sound/midi_events.h"
#include "main/sound/sndscript.h"
#include "main/sound/sound.h"
#include "main/sound/spu_voice.h"
#include "main/sound/verdance_song.h"

#include <algorithm>
#include <cstring>
#include <iterator>

MidiSong _gMidiSongSlots;
// The level last asked for, from 0 to 127. Muting leaves it alone, so midiUnmuteMusic() can go
// back to it.
u8 gMidiMusicVolume;
s32 gSndVolumeVerdanceLevel;
s32 gSndVolumeVerdanceDuckUpdates;
s32 gSndVolumeVerdanceRestoreUpdates;

namespace {

constexpr s32 ALL_CHANNELS = 0xFFFF;
constexpr u8 MASTER_VOLUME_NORMAL = 64;
/// The level of a song that nobody turned up or down.
constexpr u8 VOLUME_SCALE_NORMAL = 96;
/// By the player's choice, at which each song begins: normal, low, off.
constexpr u8 _gMusicVolumes[] = {VOLUME_SCALE_NORMAL, 48, 0};
constexpr s32 MUTE_UPDATES = 8;
constexpr u16 SEQUENCE_BANK_ID = 0xF0FF;

// Two songs with volumes of their own: one follows the player through Verdance, one keeps its level.
constexpr u8 SEQUENCE_VERDANCE = 79;
constexpr u8 SEQUENCE_STEADY = 90;

/// No song has as many events due at once: such a file is damaged and would never end.
constexpr s32 EVENTS_PER_UPDATE_MAX = 2048;

// The room behind the longest file stays zero, so an event that starts at the file's end can be
// read without leaving the array.
u8 _gMidiSequenceBuffer[MIDI_SEQUENCE_BYTES + midi::EVENT_BYTES_MAX];
u8 _gMidiMasterVolume;
// While set, _updateVolumes() gives the voices of every song but SEQUENCE_STEADY level 0.
s8 _gMidiMusicMuteActive;

/// All songs are mixed alike.
constexpr s32 MIX_LEVEL = 127;

void _resetChannels(MidiSong& song) {
    std::fill(std::begin(song.channels), std::end(song.channels),
              MidiChannel{.volume = 64, .expression = 127, .pan = 64});
}

void _resetNoteSlots(MidiSong& song) {
    std::for_each(std::begin(song.voiceSlots), std::end(song.voiceSlots), midi::resetNoteSlot);
}

u32 _bigEndian(const u8* bytes) {
    return u32{bytes[0]} << 24 | bytes[1] << 16 | bytes[2] << 8 | bytes[3];
}

/// False when the file is no song or a track lies outside it.
bool _setUpTracks(MidiSong& song) {
    const u8* const file = song.sequenceData;
    if (std::memcmp(file, "MThd", 4) != 0) {
        return false;
    }
    // Format and track count are two-byte fields, of which only the low byte is used. Tracks
    // beyond MIDI_TRACKS are left out.
    song.format = file[9];
    song.trackCount = std::min<u8>(file[11], MIDI_TRACKS);
    song.ticksPerQuarter = file[12] << 8 | file[13];
    std::fill(std::begin(song.tracks), std::end(song.tracks), MidiTrack{});
    // Points at the first track's data: 8 bytes of file header, its content, then 8 bytes of track
    // header. With the usual content of 6 bytes that is 22. The sum is 64 bits wide so that a huge
    // length can't wrap round and pass the check below.
    u64 start = u64{_bigEndian(file + 4)} + 16;
    for (s32 i = 0; i < song.trackCount; i++) {
        if (start >= MIDI_SEQUENCE_BYTES) {
            return false;
        }
        MidiTrack& track = song.tracks[i];
        track.eventCursor = file + start;
        track.ticksUntilEvent = midi::readNumber(track.eventCursor);
        track.tickFraction = 3599; // the first event is due at once
        // The four bytes before the data hold this track's length; the 8 skips the header of the
        // next track.
        start += u64{_bigEndian(file + start - 4)} + 8;
    }
    return true;
}

// Turns one update into whole ticks and keeps the remainder. At tempo 120, 48 ticks per quarter
// and a divisor of 3600, an update adds 5760: one tick, with 2160 carried over.
void _advanceTrack(MidiSong& song, MidiTrack& track) {
    const s32 ticksDivisor = gDisplayState.region == 1 ? 6000 : 3600; // updates a minute
    track.tickFraction += (song.currentTempoBpm + song.currentTempoOffsetBpm) * song.ticksPerQuarter;
    s32 ticks = track.tickFraction / ticksDivisor;
    track.tickFraction %= ticksDivisor;
    // Only the first track counts the song's time, or it would run once for each track.
    if (&track == song.tracks) {
        song.songTicks += ticks;
    }
    // Runs everything that falls due in this update. With 5 ticks and waits of 2, 0 and 4, two
    // events run, 3 ticks remain, and the third event is left with a wait of 1.
    for (s32 events = 0; ticks >= track.ticksUntilEvent; events++) {
        ticks -= track.ticksUntilEvent;
        track.ticksUntilEvent = 0;
        const u8* next = nullptr;
        if (events < EVENTS_PER_UPDATE_MAX && midi::isInFile(song, track.eventCursor)) {
            next = midi::runEvent(song, track);
        }
        // Has to come before the check of next: a track that ended properly must not stop the
        // whole song.
        if (track.ended) {
            break;
        }
        // Reached when the event limit is hit or the cursor leaves the file. The next midiTick()
        // then silences the song.
        if (!next || !midi::isInFile(song, next)) {
            track.tickFraction = 0;
            song.status = MIDI_STOPPING;
            return;
        }
        track.ticksUntilEvent = midi::readNumber(next);
        track.eventCursor = next;
    }
    track.ticksUntilEvent -= ticks;
}

void _advance(MidiSong& song) {
    for (s32 i = 0; i < song.trackCount; i++) {
        if (!song.tracks[i].ended) {
            _advanceTrack(song, song.tracks[i]);
        }
    }
    // A new tempo takes hold only after all tracks have moved, so that one update uses the same
    // tempo for each of them.
    song.currentTempoBpm = song.pendingTempoBpm;
    song.currentTempoOffsetBpm = song.pendingTempoOffsetBpm;
}

// Marks even unused tracks as ended and releases the voices still sounding. The note slots keep
// their contents until the next start resets them.
void _stop(MidiSong& song) {
    for (MidiTrack& track : song.tracks) {
        track.ended = 1;
    }
    for (const MidiNoteSlot& slot : song.voiceSlots) {
        if (slot.voice >= 0 && spuGetVoiceKeyStatus(slot.voice)) {
            spuKeyOffWithRelease(slot.voice, SPU_RELEASE_QUICK);
        }
    }
    song.status = MIDI_STOPPED;
}

void _stepRamp(MidiSong& song) {
    linInterpStep(&song.volumeRamp);
    song.volumeDirtyChannels = ALL_CHANNELS;
}

// A level on a scale of up to 127 * 127. The steady song ignores volumeScale; for the others the
// normal setting gives the same result: 127 * 96 * 64 / 127 is 6144, as is 64 * 96. The Verdance
// song hands its ramp on with the area.
s32 _songLevel(const MidiSong& song) {
    if (song.sequenceId == SEQUENCE_STEADY) {
        return linInterpApply(&song.volumeRamp, _gMidiMasterVolume * VOLUME_SCALE_NORMAL);
    }
    if (song.sequenceId == SEQUENCE_VERDANCE && gSndScriptStage == STAGE_VERDANCE) {
        return mapVerdanceUpdateMusicVolume(song.volumeScale, gSndScriptArea, &song.volumeRamp);
    }
    return linInterpApply(&song.volumeRamp, song.volumeScale * _gMidiMasterVolume / 127);
}

void _updateVolumes(MidiSong& song) {
    if (!song.volumeDirtyChannels) {
        return;
    }
    const bool isMuted = _gMidiMusicMuteActive && song.sequenceId != SEQUENCE_STEADY;
    const s32 songLevel = _songLevel(song);
    for (const MidiNoteSlot& slot : song.voiceSlots) {
        // Skips free slots and channels whose bit is not set.
        if (slot.voice < 0 || !(song.volumeDirtyChannels >> slot.channel & 1)) {
            continue;
        }
        const MidiChannel& channel = song.channels[slot.channel];
        const s32 noteLevel =
            channel.volume * channel.expression * gSpuVelocityGainTable[slot.velocity] / (127 * 16383);
        // Multiplies before dividing to keep precision, and the factors of up to 127 still fit an
        // s32. A songLevel of 6144, a volumeScale of 127 and a noteLevel of 64 give 3096.
        const s32 level = songLevel * slot.volumeScale * noteLevel / (127 * 127);
        SpuVoiceRef ref;
        spuGetVoiceRef(slot.voice, &ref);
        // Both pans have their middle at 64, so one 64 is taken off: two centred values stay at
        // 64.
        spuCalcPanVolumes(&ref.attr->volume, slot.pan + channel.pan - 64, isMuted ? 0 : level);
        ref.attr->volmode = {};
        // The bits are added to the mask, so other changes already marked for this voice are kept.
        ref.attr->mask |= SPU_VOICE_VOLL | SPU_VOICE_VOLR | SPU_VOICE_VOLMODEL | SPU_VOICE_VOLMODER;
    }
    song.volumeDirtyChannels = 0;
}

// An event with sequence 0 is meant for whichever song is installed.
bool _concerns(const SndEvt* event) {
    const u8 id = event->args.midi.sequenceId;
    return id == 0 || id == _gMidiSongSlots.sequenceId;
}

constexpr s32 REQUEST_NO_EVENT = -2;
constexpr s32 REQUEST_NO_SEQUENCE = -3;

// Only queues the event; the handlers below change the song later. The values are cut to the
// widths of the event's fields, so callers bring levels into range first.
s32 _request(SndEvtCommand command, s32 sequenceId, s32 volumeScale, s32 fadeTicks) {
    if ((sequenceId & 0xFF) == MIDI_SEQUENCE_NONE) {
        return REQUEST_NO_SEQUENCE;
    }
    SndEvt* const event = sndEvtAlloc();
    if (!event) {
        return REQUEST_NO_EVENT;
    }
    event->command = command;
    event->args.midi = {static_cast<u8>(sequenceId), static_cast<u8>(volumeScale),
                        static_cast<u16>(fadeTicks)};
    sndEvtEnqueue(event);
    return 0;
}

// Bit 7 stands for full level: 128 and 200 both give 127, while 100 stays 100.
u8 _levelOf(s32 volume) {
    return volume & 0x80 ? 127 : static_cast<u8>(volume & 0x7F);
}

u8 _chosenLevel() {
    const u8 choice = static_cast<u8>(gMcSaveData[0].state.musicVolume);
    // The remainder keeps the index inside the table whatever the save holds; a choice of 3 counts
    // as normal.
    return _gMusicVolumes[choice % std::size(_gMusicVolumes)];
}

} // namespace

void midiInitSystem() {
    MidiSong& song = _gMidiSongSlots;
    song = {};
    _resetChannels(song);
    _resetNoteSlots(song);
    _gMidiMasterVolume = MASTER_VOLUME_NORMAL;
    _gMidiMusicMuteActive = 0;
    gMidiMusicVolume = VOLUME_SCALE_NORMAL;
    gSndVolumeVerdanceLevel = gSndVolumeVerdanceDuckUpdates = gSndVolumeVerdanceRestoreUpdates = 0;
    spuSetVoiceRange(0, 0, 16);
    // Clearing the song left 0 here, which the events use for any song. MIDI_SEQUENCE_NONE makes
    // midiTick() return at once until a file is installed.
    song.sequenceId = MIDI_SEQUENCE_NONE;
    song.sequenceBytes = 16;
    song.sequenceData = _gMidiSequenceBuffer;
    song.waveBytes = 16;

    // An empty bank gives the song valid tables before its first instruments arrive.
    const SndBankPayload empty = {.bankId = SEQUENCE_BANK_ID};
    song.bank = sndBankAllocTables(&empty);
    song.bank->bankId = SEQUENCE_BANK_ID;
    gSndBankSequenceTableBlock = static_cast<u8*>(song.bank->heapBlock);
}

bool midiInstallSequence(u8 sequenceId, const void* image, s32 bytes) {
    MidiSong& song = _gMidiSongSlots;
    const bool isIdle = song.status == MIDI_STOPPED || song.status == MIDI_STOPPING;
    // A song in MIDI_STOPPING may already be replaced, but it can start only after the next
    // midiTick() has made it MIDI_STOPPED.
    if (!isIdle || bytes > MIDI_SEQUENCE_BYTES) {
        return false;
    }
    // Clears the whole buffer so that a shorter file isn't followed by remains of the last one.
    std::memset(_gMidiSequenceBuffer, 0, sizeof _gMidiSequenceBuffer);
    std::memcpy(_gMidiSequenceBuffer, image, static_cast<size_t>(bytes));
    song.sequenceBytes = static_cast<s16>(bytes);
    song.sequenceId = sequenceId;
    return true;
}

// Moves the song on by one update: first its state and ramp, then the tracks, and last the
// volumes, so that notes and levels changed in this update are heard together.
s32 midiTick(void*) {
    MidiSong& song = _gMidiSongSlots;
    if (song.sequenceId == MIDI_SEQUENCE_NONE) {
        return 0;
    }
    // This song's level depends on the player's area, which can change without any event, so it is
    // worked out anew each time.
    if (song.sequenceId == SEQUENCE_VERDANCE) {
        song.volumeDirtyChannels = ALL_CHANNELS;
    }
    // Read before the ramp moves, so the final gain is in force for one update before the state
    // changes. A cleared ramp counts as done.
    const bool isRampDone = song.volumeRamp.gain == song.volumeRamp.targetGain;
    switch (song.status) {
    case MIDI_PLAYING:
        _advance(song);
        break;
    case MIDI_FADING_IN:
    case MIDI_UNMUTING:
        if (isRampDone) {
            // Set before _advance(), which may put the song in MIDI_STOPPING and must not be
            // overruled.
            song.status = MIDI_PLAYING;
        }
        [[fallthrough]];
    // A muted song keeps running in silence, so it comes back further on and not where it was
    // muted.
    case MIDI_MUTED:
        _stepRamp(song);
        _advance(song);
        break;
    case MIDI_FADING_OUT:
        if (isRampDone) {
            _stop(song);
        } else {
            _stepRamp(song);
            _advance(song);
        }
        break;
    case MIDI_STOPPING:
        _stop(song);
        break;
    case MIDI_STOPPED:
        break;
    }
    _updateVolumes(song);
    return 0;
}

void _sndEvtHandleMidiStart(SndEvt* event) {
    MidiSong& song = _gMidiSongSlots;
    const SndEvtMidiArgs& args = event->args.midi;
    // The file must already be installed under this very number and the last song fully stopped;
    // otherwise the event is dropped.
    if (song.sequenceId == MIDI_SEQUENCE_NONE || song.sequenceId != args.sequenceId ||
        song.status != MIDI_STOPPED) {
        return;
    }
    _resetChannels(song);
    // A file that can't be set up leaves the song in MIDI_STOPPED, as the status is changed only
    // further down.
    if (!_setUpTracks(song)) {
        return;
    }
    song.groups = song.bank->groups;
    song.layers = song.bank->layers;
    song.currentTempoBpm = song.pendingTempoBpm = 255;
    song.currentTempoOffsetBpm = song.pendingTempoOffsetBpm = 0;
    song.volumeScale = static_cast<s16>(MIX_LEVEL * args.volumeScale);
    // The ramp only needs to know that the level rises. Without fade ticks it is cleared, and the
    // song starts at full level.
    linInterpSetup(&song.volumeRamp, 0, _gMidiMasterVolume, args.fadeTicks);
    song.status = args.fadeTicks ? MIDI_FADING_IN : MIDI_PLAYING;
    song.volumeDirtyChannels = ALL_CHANNELS;
    song.songTicks = 0;
    _resetNoteSlots(song);
}

void _sndEvtHandleMidiStop(SndEvt* event) {
    MidiSong& song = _gMidiSongSlots;
    if (!_concerns(event)) {
        return;
    }
    // Only a song in MIDI_PLAYING fades. In any other state, even halfway through a fade, it is
    // cut off at the next update. A fade of 0 ticks clears the ramp, so it ends at the next update
    // too.
    if (song.status == MIDI_PLAYING) {
        linInterpSetup(&song.volumeRamp, _gMidiMasterVolume, 0, event->args.midi.fadeTicks);
        song.status = MIDI_FADING_OUT;
    } else {
        song.status = MIDI_STOPPING;
    }
}

void _sndEvtHandleMidiMute(SndEvt* event) {
    MidiSong& song = _gMidiSongSlots;
    // Songs that are fading in or out are left alone, since their ramp is in use.
    if (_concerns(event) && (song.status == MIDI_PLAYING || song.status == MIDI_UNMUTING)) {
        linInterpSetup(&song.volumeRamp, _gMidiMasterVolume, 0, MUTE_UPDATES);
        song.status = MIDI_MUTED;
    }
}

void _sndEvtHandleMidiUnmute(SndEvt* event) {
    MidiSong& song = _gMidiSongSlots;
    if (_concerns(event) && song.status == MIDI_MUTED) {
        linInterpSetup(&song.volumeRamp, 0, _gMidiMasterVolume, MUTE_UPDATES);
        song.status = MIDI_UNMUTING;
    }
}

void _sndEvtHandleMidiVolume(SndEvt* event) {
    if (_concerns(event)) {
        // Leaves the ramp as it is, so a fade under way goes on from the new level.
        _gMidiSongSlots.volumeScale = static_cast<s16>(MIX_LEVEL * event->args.midi.volumeScale);
        _gMidiSongSlots.volumeDirtyChannels = ALL_CHANNELS;
    }
}

s32 sndEvtRequestMidiStart(s32 sequenceId, s32 fadeTicks) {
    const u8 level = _chosenLevel();
    const s32 result = _request(SND_EVT_MIDI_START, sequenceId, level, fadeTicks);
    // Remembered only once the event is queued, so a failed start doesn't change the level to
    // return to.
    if (result == 0) {
        gMidiMusicVolume = level;
    }
    return result;
}

s32 sndEvtRequestMidiStop(s32 sequenceSelector, s32 fadeTicks) {
    // Rounds the fade down to a multiple of 4: 10 becomes 8, and 3 becomes 0, which stops without
    // a fade.
    return _request(SND_EVT_MIDI_STOP, sequenceSelector, 0, fadeTicks & ~3);
}

s32 sndEvtRequestMidiVolume(s32 sequenceSelector, s32 volumeScale) {
    const u8 level = _levelOf(volumeScale);
    const s32 result = _request(SND_EVT_MIDI_VOLUME, sequenceSelector, level, 0);
    // The level is remembered even if no event was free, so a later unmute still uses it.
    if (result != REQUEST_NO_SEQUENCE) {
        gMidiMusicVolume = level;
    }
    return result;
}

bool midiIsSequenceBusy(s32 selector) {
    const MidiSong& song = _gMidiSongSlots;
    // Each status is a bit of its own, so one mask tests several of them.
    const bool plays = song.status & (MIDI_PLAYING | MIDI_MUTED | MIDI_FADING_IN | MIDI_FADING_OUT);
    return plays && selector != MIDI_SEQUENCE_NONE && (selector == 0 || selector == song.sequenceId);
}

bool midiCanSelectSequence(s32 sequenceId) {
    if (gSndVolumeReducedMode == 1) {
        return false;
    }
    // Silence can always be chosen here, but a song that is already installed can't be chosen
    // again.
    return sequenceId == MIDI_SEQUENCE_NONE || sequenceId != _gMidiSongSlots.sequenceId;
}

void midiSetMasterVolume(s32 volume) {
    _gMidiMasterVolume = _levelOf(volume);
    _gMidiSongSlots.volumeDirtyChannels = ALL_CHANNELS;
}

s32 midiGetMasterVolume() {
    return _gMidiMasterVolume;
}

void midiSetMusicVolume(s32 level) {
    // Clamping comes first, because bit 7 would turn 128 into full level and a plain cut would
    // turn 256 into 0.
    sndEvtRequestMidiVolume(0, std::clamp(level, 0, 127));
}

void midiApplyMusicVolume(s32 level) {
    // Level 0 asks for the player's own setting, not for silence.
    midiSetMusicVolume(level ? level : _chosenLevel());
}

void midiMuteMusic() {
    _gMidiMusicMuteActive = 1;
    // Not a request like others: the level to return to stays.
    _request(SND_EVT_MIDI_VOLUME, 0, 0, 0);
}

void midiUnmuteMusic() {
    // Without a mute before it this does nothing, so a stray call can't overwrite a level set by
    // an event.
    if (_gMidiMusicMuteActive) {
        _gMidiMusicMuteActive = 0;
        sndEvtRequestMidiVolume(0, gMidiMusicVolume);
    }
}
