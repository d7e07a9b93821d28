// The song that plays: its tracks, channels and notes, and the way a new one gets in.
#pragma once

#include "main/sound/sound_events.h"
#include "vantic/types.h"

constexpr s32 MIDI_SEQUENCE_BYTES = 10240;
constexpr s32 MIDI_TRACKS = 18;
constexpr s32 MIDI_CHANNELS = 16;
constexpr s32 MIDI_VOICES = 18;
constexpr s32 MIDI_CALL_DEPTH = 9;
constexpr u8 MIDI_SEQUENCE_NONE = 0xFF;

enum MidiStatus : u8 {
    MIDI_STOPPED = 0,
    MIDI_PLAYING = 2,
    MIDI_STOPPING = 4,
    MIDI_MUTED = 8,
    MIDI_UNMUTING = 16,
    MIDI_FADING_IN = 64,
    MIDI_FADING_OUT = 128,
};

struct MidiTrack {
    u8 nrpnMsb, nrpnLsb;
    u8 runningChannel;
    u8 implicitNoteOn; // the last event was a note without a status byte
    u8 loopRepeatsLeft;
    u8 ended;
    u8 callLatched; // nothing reads it here
    s8 callDepth;
    const u8* returnAddresses[MIDI_CALL_DEPTH];
    const u8* eventCursor;
    const u8* loopCursor;
    s32 ticksUntilEvent;
    s32 tickFraction; // what the division of the last update left over
};

struct MidiChannel {
    u8 noteEventsDisabled; // nothing sets it here
    u8 volume, expression, pan;
    u8 program; // the bank's group
    u8 reserved;
    s16 pitchBend; // -8192 to 8191
};
static_assert(sizeof(MidiChannel) == 8);

struct MidiNoteSlot {
    s8 voice; // -1 when free
    s8 channel;
    s8 key;
    u8 velocity;
    s8 volumeScale;
    s8 pan;
    u8 program;
    u8 layer; // within its group
    s16 pitchOffset;
    s16 reverbEnabled;
};
static_assert(sizeof(MidiNoteSlot) == 12);

struct MidiSong {
    MidiStatus status;
    u8 sequenceId;
    u8 format, trackCount;
    u8 currentTempoBpm, currentTempoOffsetBpm;
    u8 pendingTempoBpm, pendingTempoOffsetBpm; // in force from the next update on
    s16 volumeScale;
    s16 sequenceBytes;       // nothing reads it here
    s32 volumeDirtyChannels; // bit n: the notes of channel n need new volumes
    const u8* sequenceData;
    LinInterp volumeRamp;
    u8 reserved[16];
    s32 ticksPerQuarter;
    s32 songTicks;
    s32 waveBytes;
    SndBank* bank;
    SndBankGroup* groups;
    SndBankLayer* layers;
    MidiTrack tracks[MIDI_TRACKS];
    MidiChannel channels[MIDI_CHANNELS];
    MidiNoteSlot voiceSlots[MIDI_VOICES]; // by voice of the sound unit
};
extern MidiSong _gMidiSongSlots;

/// Puts a song's file in the place of the last one, ready for sndEvtRequestMidiStart(). Its instruments are
/// the bank of kind 15. False while a song plays, or when the file is too long.
bool midiInstallSequence(u8 sequenceId, const void* image, s32 bytes);
