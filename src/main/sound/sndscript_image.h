// Sound scripts as the banks hold them: each entry is its controls, then commands. Offsets count from the
// start of the bank's image, times are ticks of 1/60 second.
#pragma once

#include "vantic/types.h"

/// The four characters with which a record begins.
enum SndScriptTag : u32 {
    SND_TAG_CONTROLS = 0x43656E6F,       // "oneC"
    SND_TAG_NOTE = 0x56656E6F,           // "oneV"
    SND_TAG_WAIT = 0x74696157,           // "Wait"
    SND_TAG_LOOP = 0x706F6F4C,           // "Loop"
    SND_TAG_LOOP_END = 0x4C646E65,       // "endL"
    SND_TAG_END = 0x43646E65,            // "endC"
    SND_TAG_ENVELOPE = 0x41656E6F,       // "oneA"
    SND_TAG_PITCH_ENVELOPE = 0x45656E6F, // "oneE"
};

constexpr u16 SND_SCRIPT_WHILE_DISABLED = 0x01; // starts even while its type's requests are refused
constexpr u16 SND_SCRIPT_UNDUCKED = 0x02;       // keeps its level while others are ducked
constexpr u16 SND_SCRIPT_GROUPED = 0x10;        // counts as one with all entries of the same flags
constexpr u16 SND_SCRIPT_NOT_REDUCED = 0x80;    // refused while the volume is reduced

struct SndScriptEntryControls {
    u32 tag;
    u8 unused_4;
    u8 volumeScale; // to 127
    u8 panBias;     // 64 changes nothing
    u8 maxInstances;
    s16 retriggerTicks; // age at which a playing one may be replaced; -1 for never
    u8 unused_A[2];
    u16 priority;
    u16 flags;
};
static_assert(sizeof(SndScriptEntryControls) == 16);

struct SndScriptNote {
    u32 magic;
    u16 bankId; // 0 is the script's own
    u8 program, layer;
    u16 delayTicks;
    u16 gateTicks;                  // 0 holds the note until the script is stopped
    s8 panOverride, volumeOverride; // negative takes the layer's
    s8 reverbLevel;                 // negative never has reverb
    u8 pad;
    u16 voicePriority;
    s16 adsrOffset;          // -1 takes the layer's envelope
    u16 pitchOffset;         // 1/128 semitones
    s16 pitchEnvelopeOffset; // -1 for none
};
static_assert(sizeof(SndScriptNote) == 24);

struct SndScriptWait {
    u32 tag;
    s32 ticks;
};

struct SndScriptLoop {
    u32 tag;
    u8 repeats; // 0 for ever
    u8 pad;
    u16 delayTicks;
};

struct SndScriptEnvelope {
    u32 tag;
    u16 adsr1, adsr2;
};

/// The note begins at the first offset, glides to the second and on to its own pitch; when it is let go it
/// glides to the last one.
struct SndPitchEnvelope {
    u32 tag;
    s16 attackOffset, decayOffset, releaseOffset; // 1/128 semitones
    u16 attackTicks, decayTicks, releaseTicks;
};
static_assert(sizeof(SndPitchEnvelope) == 16);
