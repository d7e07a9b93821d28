// Sound output: SDL's audio thread pulls frames from the mixer. In audio-clock mode, and where there is no
// device, every field mixes its own share on the game thread instead.

#include "vantic/audio.h"
#include "vantic/kernel.h"
#include "vantic/lock_order.h"
#include "vantic/log.h"
#include "vantic/spu.h"

#include <SDL3/SDL.h>

#include <algorithm>
#include <atomic>
#include <cstring>

namespace {

constexpr const char* LOG_SOURCE = "vantic\\src\\platform\\sdl3_audio";

constexpr s32 FRAMES_PER_SECOND = 44100;
constexpr s32 FRAME_BYTES = 2 * sizeof(s16);
constexpr SDL_AudioSpec FORMAT = {SDL_AUDIO_S16LE, 2, FRAMES_PER_SECOND};

/// What the capture hook gets at a time from the device.
constexpr s32 PIECE_FRAMES = 2048;
/// How long the mixer keeps the lock: register writes wait for no more than this.
constexpr s32 LOCKED_FRAMES = 512;
/// One more than a PAL field needs.
constexpr s32 FIELD_FRAMES_MAX = 883;
/// How many fields are made up for without a device, when the game was held up.
constexpr u32 LATE_FIELDS_MAX = 60;
constexpr u64 DEVICE_RETRY_US = 1'000'000;

SDL_AudioStream* sdl_stream;
std::atomic<SDL_Mutex*> mutex;

VanticAudioCapture capture_callback;
void* capture_userdata;

bool is_audio_init;
bool video_clock;
bool video_paused;
u8 video_pal;
u32 video_remainder;

s32 output_volume = 100; // percent
u32 audio_speed = 1;

u64 device_retry_us; // 0 until a device could not be opened
s32 blanks_seen;

void _capture(const s16* frames, s32 count) {
    if (capture_callback) {
        capture_callback(frames, count, capture_userdata);
    }
}

void SDLCALL audio_callback(void*, SDL_AudioStream* stream, int additional, int) {
    s16 frames[PIECE_FRAMES * 2];
    for (s32 remaining = additional / FRAME_BYTES; remaining > 0;) {
        const s32 count = std::min(remaining, PIECE_FRAMES);
        for (s32 done = 0; done < count; done += LOCKED_FRAMES) {
            Vantic_SpuPullSamples(frames + done * 2, std::min(count - done, LOCKED_FRAMES));
        }
        {
            const VanticAudioGuard guard;
            _capture(frames, count);
        }
        SDL_PutAudioStreamData(stream, frames, count * FRAME_BYTES);
        remaining -= count;
    }
}

/// The frames of one field: 882 for PAL, 735 or 736 for NTSC, whose fraction is carried on.
s32 _fieldFrames(u8 pal) {
    if (pal != video_pal) {
        video_remainder = 0;
        video_pal = pal;
    }
    const u32 fields = pal ? 50 : 60'000;
    const u32 total = video_remainder + FRAMES_PER_SECOND * (pal ? 1 : 1001);
    video_remainder = total % fields;
    return static_cast<s32>(total / fields);
}

/// Goes on without playing, in step with the kernel's clock: counter interrupts fall between the right
/// frames. What nobody captures isn't even mixed.
void _mixUnheard(s32 count) {
    s16 frames[FIELD_FRAMES_MAX * 2];
    const VanticAudioGuard guard;
    for (s32 done = 0; done < count;) {
        const u32 batch = Vantic_KernelAudioBatch(static_cast<u32>(count - done));
        Vantic_SpuPullSamples(capture_callback ? frames + done * 2 : nullptr, static_cast<s32>(batch));
        Vantic_KernelAdvanceAudio(batch);
        done += static_cast<s32>(batch);
    }
    _capture(frames, count);
}

void _logFailure(const char* what) {
    // A machine without sound is tried again and again, but tells so once.
    if (device_retry_us == 0) {
        LOG_AS("Vantic_AudioInit", VANTIC_ERROR, "failed to %s: %s", what, SDL_GetError());
    }
}

[[nodiscard]] bool _openDevice() {
    if (!SDL_WasInit(SDL_INIT_AUDIO) && !SDL_InitSubSystem(SDL_INIT_AUDIO)) {
        _logFailure("init SDL audio");
        return false;
    }
    sdl_stream =
        SDL_OpenAudioDeviceStream(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, &FORMAT, audio_callback, nullptr);
    if (!sdl_stream) {
        _logFailure("open audio device");
        return false;
    }
    SDL_SetAudioStreamGain(sdl_stream, static_cast<float>(output_volume) / 100.0F);
    SDL_SetAudioStreamFrequencyRatio(sdl_stream, static_cast<float>(audio_speed));
    if (!SDL_ResumeAudioStreamDevice(sdl_stream)) {
        LOG_AS("Vantic_AudioInit", VANTIC_WARN, "failed to resume audio device: %s", SDL_GetError());
    }
    return true;
}

} // namespace

s32 Vantic_AudioInit() {
    if (is_audio_init) {
        return 0;
    }
    Vantic_SpuInit();

    if (!mutex) {
        mutex = SDL_CreateMutex();
        if (!mutex) {
            _logFailure("create audio mutex");
            return -1;
        }
    }

    const char* clock = envGet("VANTIC_AUDIO_CLOCK");
    video_clock = clock && std::strcmp(clock, "video") == 0;
    if (video_clock) {
        video_paused = false;
        video_remainder = 0;
        video_pal = 0;
        is_audio_init = true;
        return 0;
    }

    if (Vantic_OsNowUs() < device_retry_us) {
        return -1;
    }
    if (!_openDevice()) {
        device_retry_us = Vantic_OsNowUs() + DEVICE_RETRY_US;
        return -1;
    }
    is_audio_init = true;
    return 0;
}

void Vantic_AudioDestroy() {
    // Not with the lock held: this waits for a callback that is still mixing.
    SDL_DestroyAudioStream(sdl_stream);
    sdl_stream = nullptr;
    // The mutex stays: the interrupt thread may be writing registers.
    Vantic_AudioSetCaptureCallback(nullptr, nullptr);
    is_audio_init = false;
    video_clock = false;
    device_retry_us = 0;
}

void Vantic_AudioLock() {
    if (SDL_Mutex* lock = mutex) {
        SDL_LockMutex(lock);
        ++audio::locks_held;
    }
}

void Vantic_AudioUnlock() {
    SDL_Mutex* lock = mutex;
    // The mutex may have come to life since this thread passed Vantic_AudioLock().
    if (lock && audio::locks_held > 0) {
        --audio::locks_held;
        SDL_UnlockMutex(lock);
    }
}

void Vantic_AudioSetCaptureCallback(VanticAudioCapture callback, void* userData) {
    const VanticAudioGuard guard;
    capture_callback = callback;
    capture_userdata = userData;
}

s32 Vantic_AudioSetOutputVolume(s32 percent) {
    if (percent < 0 || percent > 100) {
        return -1;
    }
    if (sdl_stream && !SDL_SetAudioStreamGain(sdl_stream, static_cast<float>(percent) / 100.0F)) {
        return -1;
    }
    output_volume = percent;
    return 0;
}

s32 Vantic_AudioGetOutputVolume() {
    return output_volume;
}

void Sdl3Audio_SetSpeed(u32 factor) {
    audio_speed = factor;
    if (sdl_stream) {
        SDL_SetAudioStreamFrequencyRatio(sdl_stream, static_cast<float>(factor));
    }
}

void Vantic_AudioPause() {
    video_paused = true;
    if (sdl_stream) {
        SDL_PauseAudioStreamDevice(sdl_stream);
    }
}

void Vantic_AudioUnpause() {
    video_paused = false;
    if (sdl_stream) {
        SDL_ResumeAudioStreamDevice(sdl_stream);
    }
}

s32 Vantic_AudioIsPaused() {
    if (video_clock) {
        return !is_audio_init || video_paused;
    }
    return !sdl_stream || SDL_AudioStreamDevicePaused(sdl_stream);
}

bool Vantic_AudioIsPauseWanted() {
    return video_paused;
}

void Sdl3Audio_VBlank(u8 pal) {
    if (video_clock) {
        if (!Vantic_AudioIsPaused()) {
            _mixUnheard(_fieldFrames(pal));
        }
        return;
    }
    const s32 blanks = VSync(-1);
    const u32 fields = std::min(static_cast<u32>(blanks - blanks_seen), LATE_FIELDS_MAX);
    blanks_seen = blanks;
    // Without a device CD audio must still move on and end: the game waits for it.
    if (device_retry_us != 0 && !sdl_stream) {
        for (u32 field = 0; field < fields && !video_paused; ++field) {
            _mixUnheard(_fieldFrames(pal));
        }
    }
}

s32 Vantic_AudioWaitForTimer() {
    if (!video_clock || Vantic_AudioIsPaused()) {
        return 0;
    }
    _mixUnheard(static_cast<s32>(Vantic_KernelAudioBatch(FIELD_FRAMES_MAX)));
    return 1;
}
