// What the events of a song's file do. Their lengths are the engine's own: a key release has no velocity,
// pressure no value, and the end of a track no size.
#include "main/sound/midi_events.h"

#include "main/sound/sound.h"
#include "main/sound/spu_voice.h"

#include <algorithm>

namespace midi {

// Half open: the first byte counts, the one behind the last does not. What is tested is where an
// event starts, not where it ends.
bool isInFile(const MidiSong& song, const u8* cursor) {
    return cursor >= song.sequenceData && cursor < song.sequenceData + MIDI_SEQUENCE_BYTES;
}

// Each byte adds its low seven bits at the bottom, and a set top bit asks for another byte: 0x81
// 0x48 gives 1 * 128 + 72 = 200.
s32 readNumber(const u8*& cursor) {
    u32 value = 0;
    u8 byte;
    do {
        byte = *cursor++;
        value = value << 7 | (byte & 0x7F);
    } while (byte & 0x80);
    // Four groups of seven bits are kept, so the result is never negative and callers need to
    // check its upper bound alone.
    return static_cast<s32>(value & 0x0FFFFFFF);
}

void resetNoteSlot(MidiNoteSlot& slot) {
    // Fields not named here become zero. The voice of -1 is what marks a slot as empty, since 0 is
    // a real voice.
    slot = {.voice = -1, .channel = -1};
}

} // namespace midi

namespace {

constexpr s32 CENTRE = 64;
// Highest bend after the middle is taken off; the lowest is -8192, one step further out.
constexpr s32 BEND_MAX = 8191;

enum Controller : u8 {
    CONTROL_DATA_ENTRY = 6,
    CONTROL_VOLUME = 7,
    CONTROL_PAN = 10,
    CONTROL_EXPRESSION = 11,
    CONTROL_NRPN_LSB = 98,
    CONTROL_NRPN_MSB = 99,
};
constexpr u8 NRPN_REVERB = 16;
constexpr u8 NRPN_LOOP_START = 20;
constexpr u8 NRPN_LOOP_END = 30;
// The largest count that seven bits hold; _endOfLoop doesn't count it down.
constexpr u8 LOOP_FOR_EVER = 127;

s32 _pitchOffset(s32 bend, const SndBankLayer& layer) {
    // Multiplying first keeps the small steps. With a range of 2, a bend of 8191 gives 512, 4096
    // gives 256, and -8192 is cut from -512.06 to -512.
    return bend * 256 * (bend > 0 ? layer.bendUp : layer.bendDown) / BEND_MAX;
}

// Empties the slot when the voice is let go, not at key off, so a note that is still fading keeps
// its slot and follows bends.
void _midiOnVoiceReleased(void* slot) {
    midi::resetNoteSlot(*static_cast<MidiNoteSlot*>(slot));
}

/// `note` has its channel, key, velocity and layer; the voice brings the rest.
void _playNote(MidiSong& song, MidiNoteSlot note, const SndBankLayer& layer) {
    // Voices 16 and 17 are kept for what matters least.
    constexpr s16 LOW_FIRST[] = {2, 0}, HIGH_FIRST[] = {0, 2};
    // Without a voice the layer is dropped before a slot or a flag has been touched.
    const s32 voice = spuAllocVoice(layer.priority ? HIGH_FIRST : LOW_FIRST, 2, layer.priority);
    if (voice < 0) {
        return;
    }
    const SndBankGroup& group = song.groups[note.program];
    note.voice = static_cast<s8>(voice);
    // Two volumes of 127 give 16129 / 128 = 126. The limit of 127 keeps larger products within the
    // signed byte.
    note.volumeScale = static_cast<s8>(std::min(layer.volume * group.volume / 128, 127));
    // Both pans count from the centre, so one 64 has to go: 64 and 64 stay at 64, while 100 and
    // 100 would be 136 and end at 127.
    note.pan = static_cast<s8>(std::clamp(layer.pan + group.pan - CENTRE, 0, 127));
    // A bend sent before the note still counts, because the channel remembers it.
    note.pitchOffset = static_cast<s16>(_pitchOffset(song.channels[note.channel].pitchBend, layer));
    note.reverbEnabled = layer.reverb == 1;
    // Slots are indexed by voice number, so a voice has one slot and the callback below can be
    // given a lasting address instead of the local copy's.
    song.voiceSlots[voice] = note;
    // No volume is among the attributes set below; this bit marks the channel's levels as still to
    // be worked out.
    song.volumeDirtyChannels |= 1 << note.channel;

    spuSetVoiceCallback(voice, _midiOnVoiceReleased, &song.voiceSlots[voice]);
    (note.reverbEnabled ? spuEnableVoiceReverb : spuDisableVoiceReverb)(voice);
    SpuVoiceRef ref;
    spuGetVoiceRef(voice, &ref);
    // Flags are added to the mask, so changes already waiting on this voice are kept.
    ref.attr->mask |= SPU_VOICE_WDSA | SPU_VOICE_PITCH | SPU_VOICE_ADSR_ADSR1 | SPU_VOICE_ADSR_ADSR2;
    ref.attr->addr = layer.waveAddr;
    ref.attr->adsr1 = layer.adsr1;
    ref.attr->adsr2 = layer.adsr2;
    ref.attr->pitch = spuCalcPitch(note.key, note.pitchOffset, layer.rootKey, layer.fineTune);
    // Comes last, when address, envelope and pitch are in place, or the voice would start with
    // those of its former note.
    spuKeyOn(voice);
}

void _midiNoteOn(MidiSong& song, s32 channel, s32 key, s32 velocity) {
    MidiNoteSlot note = {.channel = static_cast<s8>(channel),
                         .key = static_cast<s8>(key),
                         .velocity = static_cast<u8>(velocity),
                         .program = song.channels[channel].program};
    // Layers are tried from 0 until the lookup gives null, so an unknown program or a missing bank
    // just plays nothing. Layers may overlap: key 60 with ranges 0 to 127 and 48 to 72 takes two
    // voices.
    while (const SndBankLayer* layer = sndBankGetLayer(song.bank, note.program, note.layer)) {
        if (key >= layer->keyMin && key <= layer->keyMax) {
            _playNote(song, note, *layer);
        }
        note.layer++;
    }
}

// While note events are disabled, releases are ignored as well, so notes that already sound are
// held.
void _midiNoteOff(MidiSong& song, s32 channel, s32 key) {
    if (song.channels[channel].noteEventsDisabled) {
        return;
    }
    // Goes through all slots without stopping at the first match, as one key may sound on several
    // layers. The slots are emptied later, by _midiOnVoiceReleased.
    for (const MidiNoteSlot& slot : song.voiceSlots) {
        if (slot.voice >= 0 && slot.channel == channel && slot.key == key) {
            spuKeyOff(slot.voice);
        }
    }
}

const u8* _midiHandleNoteOff(u8 status, const u8* event, MidiSong& song, MidiTrack&) {
    _midiNoteOff(song, status & 15, event[1] & 127);
    return event + 2;
}

const u8* _midiHandleNoteOn(u8 status, const u8* event, MidiSong& song, MidiTrack&) {
    const s32 channel = status & 15, key = event[1] & 127, velocity = event[2] & 127;
    // A press with velocity 0 is a release, which lets a song end notes without a status byte.
    // _midiNoteOff tests the channel's disabled flag itself.
    if (velocity == 0) {
        _midiNoteOff(song, channel, key);
    } else if (!song.channels[channel].noteEventsDisabled) {
        _midiNoteOn(song, channel, key, velocity);
    }
    return event + 3;
}

const u8* _midiHandleUnsupportedPressure(u8, const u8* event, MidiSong&, MidiTrack&) {
    return event + 1;
}

/// Null when there is no loop to go on with.
const u8* _endOfLoop(MidiTrack& track) {
    if (track.loopRepeatsLeft == 0) {
        return nullptr;
    }
    // With a count of 3, the ends met at 3, 2 and 1 jump back and the one met at 0 goes on, so the
    // section is heard four times.
    if (track.loopRepeatsLeft < LOOP_FOR_EVER) {
        track.loopRepeatsLeft--;
    }
    return track.loopCursor;
}

void _enterData(MidiTrack& track, u8 value, const u8* next) {
    // Reverb wants 16 in both halves of the parameter number. Clearing them afterwards keeps a
    // later data entry from setting the depth again.
    if (track.nrpnMsb == NRPN_REVERB && track.nrpnLsb == NRPN_REVERB) {
        spuSetReverbDepth(value * 256);
        track.nrpnMsb = track.nrpnLsb = 0;
    } else if (track.nrpnMsb == NRPN_LOOP_START && track.loopRepeatsLeft == 0) {
        // The loop goes back to behind this event, so its count isn't loaded again on each pass. A
        // start met while repeats are left is ignored.
        track.loopCursor = next;
        track.loopRepeatsLeft = value;
        track.nrpnMsb = 0;
    }
}

const u8* _midiHandleControlChange(u8 status, const u8* event, MidiSong& song, MidiTrack& track) {
    const s32 channelIndex = status & 15;
    MidiChannel& channel = song.channels[channelIndex];
    const u8 value = event[2] & 127;
    const u8* const next = event + 3;
    switch (event[1]) {
    case CONTROL_VOLUME:
        channel.volume = value;
        break;
    case CONTROL_EXPRESSION:
        channel.expression = value;
        break;
    case CONTROL_PAN:
        // With mono output the song's pan is replaced when the event is read, so the channel holds
        // the centre from then on.
        channel.pan = sndOutputIsStereo() ? value : CENTRE;
        break;
    case CONTROL_NRPN_LSB:
        track.nrpnLsb = value;
        return next;
    case CONTROL_NRPN_MSB:
        track.nrpnMsb = value;
        // The end of a loop needs no data entry. A null from _endOfLoop means that the repeats are
        // used up; it must not be returned, since runEvent's callers take null as the end of the
        // song.
        if (const u8* const again = value == NRPN_LOOP_END ? _endOfLoop(track) : nullptr) {
            return again;
        }
        return next;
    case CONTROL_DATA_ENTRY:
        _enterData(track, value, next);
        return next;
    default:
        return next;
    }
    // Reached by volume, expression and pan; the other controllers return above, as they don't
    // change a channel's level.
    song.volumeDirtyChannels |= 1 << channelIndex;
    return next;
}

const u8* _midiHandleProgramChange(u8 status, const u8* event, MidiSong& song, MidiTrack&) {
    // Notes that already sound keep the program in their slot. The number isn't checked here: one
    // the bank lacks finds no layer in _midiNoteOn.
    song.channels[status & 15].program = event[1];
    return event + 2;
}

const u8* _midiHandlePitchBend(u8 status, const u8* event, MidiSong& song, MidiTrack&) {
    const s32 channelIndex = status & 15;
    // The low seven bits come first. Bytes 0 and 64 give 8192 - 8192 = 0, 127 and 127 give 8191, 0
    // and 0 give -8192.
    const s32 bend = (event[2] & 127) * 128 + (event[1] & 127) - (BEND_MAX + 1);
    song.channels[channelIndex].pitchBend = static_cast<s16>(bend);
    for (MidiNoteSlot& slot : song.voiceSlots) {
        // The layer is looked up by the slot's own program, as the channel may have changed its
        // program since the note began.
        const SndBankLayer* const layer = sndBankGetLayer(song.bank, slot.program, slot.layer);
        if (slot.voice < 0 || slot.channel != channelIndex || !layer) {
            continue;
        }
        slot.pitchOffset = static_cast<s16>(_pitchOffset(bend, *layer));
        SpuVoiceRef ref;
        spuGetVoiceRef(slot.voice, &ref);
        ref.attr->pitch = spuCalcPitch(slot.key, slot.pitchOffset, layer->rootKey, layer->fineTune);
        ref.attr->mask |= SPU_VOICE_PITCH;
    }
    return event + 3;
}

const u8* _skipExclusive(const MidiSong& song, const u8* event) {
    constexpr u8 END = 0xF7;
    const u8* const fileEnd = song.sequenceData + MIDI_SEQUENCE_BYTES;
    // The search ends with the file, so a message that is never closed gives null and doesn't run
    // on through memory.
    const u8* const end = std::find(event + 1, fileEnd, END);
    return end == fileEnd ? nullptr : end + 2;
}

const u8* _call(const u8* event, MidiTrack& track) {
    if (track.callDepth >= MIDI_CALL_DEPTH) {
        return nullptr;
    }
    const u8* const next = event + 3;
    track.callLatched = 1;
    track.returnAddresses[track.callDepth++] = next;
    // The distance is signed, high byte first, and counts from behind the event: 0 goes straight
    // on, and 0xFF 0xFD is -3, back to the call itself.
    return next + static_cast<s16>(event[1] << 8 | event[2]);
}

const u8* _return(MidiTrack& track) {
    // A return with nothing to go back to stops the song.
    if (track.callDepth == 0) {
        track.callLatched = 0;
        return nullptr;
    }
    return track.returnAddresses[--track.callDepth];
}

const u8* _meta(const u8* event, MidiSong& song, MidiTrack& track) {
    constexpr u8 END_OF_TRACK = 0x2F, TEMPO = 0x51;
    constexpr s32 MICROSECONDS_PER_MINUTE = 60000000;
    if (event[1] == END_OF_TRACK) {
        track.ended = 1;
        return event + 2;
    }
    if (event[1] == TEMPO) {
        // The size at event[2] is passed over and three bytes are taken: 0x07 0xA1 0x20 is 500000,
        // which makes 120 quarters a minute. Zero is refused because it is the divisor below.
        const s32 quarterNote = event[3] << 16 | event[4] << 8 | event[5]; // microseconds
        if (quarterNote == 0) {
            return nullptr;
        }
        song.pendingTempoBpm = static_cast<u8>(MICROSECONDS_PER_MINUTE / quarterNote);
        song.pendingTempoOffsetBpm = 0;
        return event + 6;
    }
    const u8* text = event + 2;
    const s32 size = midi::readNumber(text);
    // The bound keeps a huge size from moving the pointer far off; the sum can still lie behind
    // the file, which isInFile can tell.
    return size < MIDI_SEQUENCE_BYTES ? text + size : nullptr;
}

const u8* _midiHandleSystemEvent(u8 status, const u8* event, MidiSong& song, MidiTrack& track) {
    switch (status) {
    case 0xF0:
        return _skipExclusive(song, event);
    case 0xF5:
        return _call(event, track);
    case 0xF6:
        return _return(track);
    case 0xF7:
        return event + 1;
    case 0xFF:
        return _meta(event, song, track);
    default:
        // The length of other system events isn't known here, so there is no place to go on from.
        return nullptr;
    }
}

using MidiEventHandler = const u8* (*)(u8 status, const u8* event, MidiSong& song, MidiTrack& track);
// Indexed by the upper half of the status less 8, so the order is fixed: 0x80 is entry 0, 0x90
// entry 1, 0xF0 entry 7.
constexpr MidiEventHandler _gMidiEventHandlers[8] = {
    _midiHandleNoteOff,       _midiHandleNoteOn,        _midiHandleUnsupportedPressure,
    _midiHandleControlChange, _midiHandleProgramChange, _midiHandleUnsupportedPressure,
    _midiHandlePitchBend,     _midiHandleSystemEvent,
};

} // namespace

const u8* midi::runEvent(MidiSong& song, MidiTrack& track) {
    const u8* const event = track.eventCursor;
    const u8 status = *event;
    track.implicitNoteOn = !(status & 0x80);
    // Data without a status is taken as a note on, whatever event came before. The handler looks
    // for the key at event[1], so it is given the place one byte earlier, and its step of 3 moves
    // the cursor by 2.
    if (track.implicitNoteOn) {
        // Only the key and its velocity stand there.
        return _midiHandleNoteOn(track.runningChannel, event - 1, song, track);
    }
    // System events carry no channel, so they leave the running one as it was.
    if (status < 0xF0) {
        track.runningChannel = status & 15;
    }
    return _gMidiEventHandlers[(status >> 4) - 8](status, event, song, track);
}
