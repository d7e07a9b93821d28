// The sound device: one stereo stream at 44,100 Hz, the audio lock, and the mode in which sound follows the video clock.
#pragma once

#include "vantic/types.h"

using VanticAudioCapture = void (*)(const s16* frames, s32 frameCount, void* userData);

s32 Vantic_AudioInit();
void Vantic_AudioDestroy();
/// Recursive. Take the kernel lock first when both are needed; the audio thread never takes the kernel lock.
void Vantic_AudioLock();
void Vantic_AudioUnlock();
void Vantic_AudioSetCaptureCallback(VanticAudioCapture callback, void* userData);
s32 Vantic_AudioSetOutputVolume(s32 percent);
s32 Vantic_AudioGetOutputVolume();
void Vantic_AudioPause();
void Vantic_AudioUnpause();
s32 Vantic_AudioIsPaused();
s32 Vantic_AudioWaitForTimer();

/// Once for each vertical blank: mixes a field's worth of sound when no device pulls it.
void Sdl3Audio_VBlank(u8 pal);
void Sdl3Audio_SetSpeed(u32 factor);

/// Holds the audio lock for a scope.
class VanticAudioGuard {
public:
    VanticAudioGuard() { Vantic_AudioLock(); }
    ~VanticAudioGuard() { Vantic_AudioUnlock(); }
    VanticAudioGuard(const VanticAudioGuard&) = delete;
    VanticAudioGuard& operator=(const VanticAudioGuard&) = delete;
};
