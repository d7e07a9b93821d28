// The sound device: one stereo stream at 44,100 Hz, the audio lock, and the mode in which sound follows the
// video clock.
#pragma once

#include "vantic/types.h"

using VanticAudioCapture = void (*)(const s16* frames, s32 frameCount, void* userData);

/// Opens the sound device: 0, or -1 without one. Then sound goes on unheard, and a later call tries again.
s32 Vantic_AudioInit();
void Vantic_AudioDestroy();
/// The lock is recursive. Take the kernel lock first when both are needed; the audio thread never takes the
/// kernel lock.
void Vantic_AudioLock();
void Vantic_AudioUnlock();

/// The hook gets every mixed frame, on the thread that mixes, with the audio lock held. Null takes it away.
void Vantic_AudioSetCaptureCallback(VanticAudioCapture callback, void* userData);

// Call none of these with the audio lock held: they wait for the audio thread, which may want it.
/// 0, or -1 when `percent` is not from 0 to 100.
s32 Vantic_AudioSetOutputVolume(s32 percent);
s32 Vantic_AudioGetOutputVolume();
void Vantic_AudioPause();
void Vantic_AudioUnpause();
/// 1 while it is paused, and without a device.
s32 Vantic_AudioIsPaused();
/// Whether somebody paused it, with or without a device.
bool Vantic_AudioIsPauseWanted();
void Sdl3Audio_SetSpeed(u32 factor);

/// To be called in each vertical blank: mixes a field's worth of sound when no device pulls it.
void Sdl3Audio_VBlank(u8 pal);
/// In audio-clock mode, mixes up to the next root-counter deadline and gives 1; else 0.
s32 Vantic_AudioWaitForTimer();

/// Holds the audio lock for a scope.
class VanticAudioGuard {
public:
    VanticAudioGuard() { Vantic_AudioLock(); }
    ~VanticAudioGuard() { Vantic_AudioUnlock(); }
    VanticAudioGuard(const VanticAudioGuard&) = delete;
    VanticAudioGuard& operator=(const VanticAudioGuard&) = delete;
};
