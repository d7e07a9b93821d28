// The engine's 24 voices: allocation by priority, and one set of attribute writes for each update.
#pragma once

#include "main/sound_bank.h"
#include "vantic/libspu.h"
#include "vantic/types.h"

using SpuVoiceCallback = void (*)(void* context);

struct SpuVoiceRef {
    s32 voiceIdx;
    SpuVoiceAttr* attr; // into this update's list
};

void spuInitSystem();
void spuResetSystem();
void spuInitVoices();
s32 spuSetVoiceRange(s32 rangeIndex, s32 firstVoice, s32 voiceCount);
/// The voice, or -1.
s32 spuAllocVoice(const s16* rangeIndices, s32 rangeCount, u32 priority);
/// 1 when the voice already has an entry in this update.
s32 spuGetVoiceRef(s32 voiceIdx, SpuVoiceRef* ref);
void spuKeyOn(s32 voice);
void spuKeyOnStreamVoice(s32 voice);
void spuKeyOff(s32 voice);
void spuSetVoiceCallback(s32 voice, SpuVoiceCallback callback, void* context);
void spuClearVoiceCallback(s32 voice);
s32 spuReleaseVoiceSlot(s32 voice);
s32 spuGetVoiceKeyStatus(s32 voice);
void spuInitReverb(s32 mode);
void spuSetReverbDepth(s32 depth);
void spuEnableVoiceReverb(s32 voice);
void spuDisableVoiceReverb(s32 voice);
u16 spuCalcPitch(s32 key, s32 pitchOffset, s32 rootKey, s32 fineTune);
void spuCalcPanVolumes(SpuVolume* volumes, s32 pan, s32 volume);
