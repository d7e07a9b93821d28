// The engine's 24 voices: allocation by priority, and one set of attribute writes for each update.
#pragma once

#include "main/sound/sound_bank.h"
#include "vantic/libspu.h"
#include "vantic/types.h"

using SpuVoiceCallback = void (*)(void* context);

struct SpuVoiceRef {
    s32 voiceIdx;
    SpuVoiceAttr* attr; // into this update's list
};

/// The bits of a voice's second envelope word that tell how it dies away.
struct SpuRelease {
    u16 mask, bits;
};
constexpr SpuRelease SPU_RELEASE_QUICK = {0x1F, 5};

/// Starts the sound unit; once in the program's life.
void spuInitSystem();
/// Silences everything and forgets all banks, songs and requests, for a new start of the game.
void spuResetSystem();
void spuInitVoices();
s32 spuSetVoiceRange(s32 rangeIndex, s32 firstVoice, s32 voiceCount);
/// Gives the voice, or -1 when more important sounds have them all.
s32 spuAllocVoice(const s16* rangeIndices, s32 rangeCount, u32 priority);
/// 1 when the voice already has an entry in this update.
s32 spuGetVoiceRef(s32 voiceIdx, SpuVoiceRef* ref);
void spuKeyOn(s32 voice);
void spuKeyOnStreamVoice(s32 voice);
void spuKeyOff(s32 voice);
/// Keys a voice off with another release than its sound's own; also hurries one that already dies away.
void spuKeyOffWithRelease(s32 voice, SpuRelease release);
void spuSetVoiceCallback(s32 voice, SpuVoiceCallback callback, void* context);
void spuClearVoiceCallback(s32 voice);
s32 spuReleaseVoiceSlot(s32 voice);
s32 spuGetVoiceKeyStatus(s32 voice);
void spuInitReverb(s32 mode);
void spuSetReverbDepth(s32 depth);
void spuEnableVoiceReverb(s32 voice);
void spuDisableVoiceReverb(s32 voice);
/// First step of the audio update: notices the voices whose sound has ended and tells their users.
void spuTickVoices();
/// Last step: sends all that was asked for since the last one to the sound unit.
void spuFlushVoiceUpdates();
/// A tick callback that lets the reverb in once its work area has filled with silence.
s32 spuTickReverbWarmup(void* unused);

/// Pitches and offsets in 1/256 semitones, fine tune in 1/128; 0x1000 plays a sample at its own pitch.
u16 spuCalcPitch(s32 key, s32 pitchOffset, s32 rootKey, s32 fineTune);
/// Pan from 0, left, to 127.
void spuCalcPanVolumes(SpuVolume* volumes, s32 pan, s32 volume);

struct SpuLevelTable {
    u16 levels[128];
    constexpr u16 operator[](s32 index) const { return levels[index]; }
};
/// The volume of a velocity or level from 0 to 127, up to 0x3FFF.
extern const SpuLevelTable gSpuVelocityGainTable;

/// What a voice plays while nobody uses it; comes from the disc.
extern u8 _gSpuSilentLoopAdpcm[48];
/// Where it lies in sound memory, behind all banks' samples.
constexpr u32 SPU_SILENT_LOOP_AT = 0x7B440;
