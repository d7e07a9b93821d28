// The emulated vertical blank: counts blanks by the host's clock, presents each picture and holds the game to
// the television's rate, by the driver's VSync where the monitor fits and by a frame limiter elsewhere.
#include "pacing.h"

#include "hooks.h"
#include "platform/backend.h"
#include "platform/sdl3_gpu/gpu_state.h"
#include "vantic/audio.h"
#include "vantic/kernel.h"
#include "vantic/log.h"
#include "vantic/video.h"

#include <SDL3/SDL.h>
#include <algorithm>
#include <cmath>
#include <string_view>

Pacing gPacing;
HostClock gHostClock = {SDL_GetTicksNS, SDL_DelayNS};

namespace {

constexpr const char* LOG_SOURCE = "vantic\\src\\platform\\sdl3_common";

constexpr double NTSC_RATE = 59.94;
constexpr double PAL_RATE = 50.0;

enum VsyncMode : s32 { VSYNC_AUTOMATIC, VSYNC_DRIVER, VSYNC_LIMITER, VSYNC_LIMITLESS };

constexpr double SLEEP_MARGIN_US = 1000; // a sleep may last that much longer than asked
constexpr double SHORTEST_WAIT_US = 100;
constexpr double DRIFT_GAIN = 0.1;
constexpr double DRIFT_LIMIT_US = 5000;

// A monitor counts as fitting when its frames differ by less than this share from the game's.
constexpr double MONITOR_TOLERANCE = 0.05;
constexpr s32 DRIVER_TEST_FRAMES = 32;
// How far from a blank, as a share of one, the driver's VSync may let the game go on.
constexpr double DRIVER_JITTER = 0.15;

VanticVideoStats gpu_stats;

u32 _nowUs() {
    return static_cast<u32>(gHostClock.now() / 1000);
}

double _usSince(u64 time) {
    return static_cast<double>(gHostClock.now() - time) / 1000;
}

double _frameBudgetUs() {
    return gPacing.target_frame_time_us / gPacing.game_speed;
}

/// The blanks from vblank_clock_start up to the time `now`.
double _blanksByClock(u64 now) {
    return static_cast<double>(now - gPacing.vblank_clock_start) * gPacing.target_frame_rate *
           gPacing.game_speed / 1e9;
}

bool _rasterIsVirtual() {
    if (!gPacing.raster_is_virtual) {
        const char* clock = envGet("VANTIC_RASTER_CLOCK");
        gPacing.raster_is_virtual = clock && std::string_view(clock) == "virtual";
    }
    return *gPacing.raster_is_virtual;
}

/// A replay must meet as many blanks in a frame as its recording, however fast either machine is.
bool _everyFrameIsOneBlank() {
    return gPacing.vsync_mode == VSYNC_LIMITLESS || _rasterIsVirtual();
}

s32 _blankCount() {
    if (gPacing.host_clock_pause_depth > 0) {
        return gPacing.host_clock_pause_count;
    }
    if (_everyFrameIsOneBlank()) {
        return static_cast<s32>(gpu_stats.frames - gPacing.limitless_frame_base) +
               gPacing.limitless_vblank_base;
    }
    return static_cast<s32>(_blanksByClock(gHostClock.now())) + gPacing.vblank_clock_offset;
}

/// Lets the count go on from here under the current mode, rate and speed.
void _continueBlanksFrom(s32 count) {
    if (_everyFrameIsOneBlank()) {
        gPacing.limitless_vblank_base = count;
        gPacing.limitless_frame_base = gpu_stats.frames;
    } else {
        gPacing.vblank_clock_offset = count - static_cast<s32>(_blanksByClock(gHostClock.now()));
    }
}

/// A paced picture ends where a blank begins: the clock moves to the nearest one. Between two of them, the
/// next frame's work would cross a blank and VSync() wait for a second picture.
void _beginBlank(u64 now) {
    gPacing.vblank_clock_offset += static_cast<s32>(std::lround(_blanksByClock(now)));
    gPacing.vblank_clock_start = now;
}

void _restartFrame() {
    gPacing.drift_compensation = 0;
    gPacing.last_frame_time = gHostClock.now();
}

void _restartTiming() {
    _restartFrame();
    gGpu.finish_time = gPacing.last_frame_time;
    gPacing.last_vsync_us = _nowUs();
}

u16 _linesSinceBlank() {
    return static_cast<u16>(_rasterIsVirtual() ? gPacing.replay_scanlines++
                                               : (_nowUs() - gPacing.last_vsync_us) >> 6);
}

/// A monitor can't show the frames of a game at double speed: those in between are not presented.
bool _skipsPresent() {
    if (gPacing.held_blanks > 0) {
        gPacing.held_blanks--;
        return true;
    }
    if (gPacing.game_speed < 2 || !gPacing.use_driver_vsync) {
        return false;
    }
    if (gPacing.last_present_time &&
        _usSince(gPacing.last_present_time) < 0.75 * gPacing.target_frame_time_us) {
        return true;
    }
    gPacing.last_present_time = gHostClock.now();
    return false;
}

bool _limiterPaces() {
    if (gPacing.vsync_mode == VSYNC_LIMITLESS) {
        return false;
    }
    return gPacing.game_speed >= 2 || !gPacing.use_driver_vsync || !gGpu.frame_presented;
}

/// False when the frame was late already, so that there was nothing to wait for.
bool _limitFrame() {
    const double budget = _frameBudgetUs();
    const double end = budget + gPacing.drift_compensation;
    const double remaining = end - _usSince(gPacing.last_frame_time);
    if (remaining > SHORTEST_WAIT_US) {
        if (remaining > SLEEP_MARGIN_US) {
            gHostClock.sleep(static_cast<u64>((remaining - SLEEP_MARGIN_US) * 1000));
        }
        while (_usSince(gPacing.last_frame_time) < end) {
            SDL_CPUPauseInstruction();
        }
    }
    const double late = _usSince(gPacing.last_frame_time) - budget;
    gPacing.drift_compensation =
        std::clamp(gPacing.drift_compensation - DRIFT_GAIN * late, -DRIFT_LIMIT_US, DRIFT_LIMIT_US);
    return remaining > 0;
}

/// Whether the picture that ends now seems to have waited for the monitor. A driver that has shown all it had
/// takes the next ones at once.
bool _driverWaited(u64 now) {
    const auto isWhole = [](double blanks) { return std::abs(blanks - std::round(blanks)) < DRIVER_JITTER; };
    const double length = static_cast<double>(now - gPacing.last_frame_time) / 1000 / _frameBudgetUs();
    return length > 0.5 && (isWhole(length) || isWhole(_blanksByClock(now)));
}

void _chooseLimiter() {
    PlatformBackend_SetDriverVsync(false);
    gPacing.use_driver_vsync = false;
}

/// Virtual displays, and some drivers, accept VSync and then don't wait for anything.
void _checkDriverWaits(double frameUs) {
    if (gPacing.vsync_mode != VSYNC_AUTOMATIC || _limiterPaces()) {
        return;
    }
    gPacing.driver_frames_us += frameUs;
    if (++gPacing.driver_frames < DRIVER_TEST_FRAMES) {
        return;
    }
    const double meanUs = gPacing.driver_frames_us / gPacing.driver_frames;
    gPacing.driver_frames = 0;
    gPacing.driver_frames_us = 0;
    if (meanUs < (1 - 2 * MONITOR_TOLERANCE) * gPacing.target_frame_time_us) {
        _chooseLimiter();
        LOG_AS("ConfigureVSync", VANTIC_INFO,
               "driver VSync does not wait (%.2f frames a second), use frame limiter", 1e6 / meanUs);
    }
}

/// Until the game shows its window, nobody sees how fast it is.
bool _isStartingUnseen() {
    return gGpu.device && gGpu.swapchain_ok && !gGpu.is_window_visible && !_everyFrameIsOneBlank() &&
           gPacing.host_clock_pause_depth == 0;
}

double _monitorRate() {
    const SDL_DisplayMode* mode = SDL_GetCurrentDisplayMode(SDL_GetPrimaryDisplay());
    return mode && mode->refresh_rate > 0 ? static_cast<double>(mode->refresh_rate) : 60.0;
}

} // namespace

s32 Vantic_VideoVSync(s32 mode) {
    if (gAppSignals.timing_reset_requested.exchange(false)) {
        _restartTiming();
        if (gGpu.sdl3_window && gGpu.is_platform_init_successful) {
            ConfigureVSync(gPacing.target_frame_rate);
        }
    }
    if (mode < 0) {
        return _blankCount();
    }
    const u16 lines = _linesSinceBlank();
    if (mode > 0) {
        return lines;
    }

    if (_isStartingUnseen()) {
        PollEvents();
        _continueBlanksFrom(_blankCount() + 1);
        Sdl3Audio_VBlank(gGpu.is_pal);
        _restartTiming();
        return lines;
    }
    gGpu.present_skip = _skipsPresent();
    PlatformBackend_Present();
    gGpu.present_skip = false;
    PollEvents();
    const bool limited = _limiterPaces();
    const bool waited = limited && _limitFrame();

    const u64 now = gHostClock.now();
    const auto drawn = static_cast<s64>(gGpu.finish_time - gPacing.last_frame_time);
    gpu_stats.frameTimeUs = static_cast<double>(now - gPacing.last_frame_time) / 1000;
    gpu_stats.drawTimeUs = static_cast<double>(drawn) / 1000;
    gpu_stats.targetFrameTimeUs = _frameBudgetUs();
    gpu_stats.frames++;
    gpu_stats.usesDriverVsync = gPacing.use_driver_vsync;
    if (limited ? waited : _driverWaited(now)) {
        _beginBlank(now);
    }
    _checkDriverWaits(gpu_stats.frameTimeUs);
    gPacing.last_frame_time = now;

    Sdl3Audio_VBlank(gGpu.is_pal);
    gPacing.last_vsync_us = _nowUs();
    gPacing.replay_scanlines = 0;
    return lines;
}

void Vantic_VideoHoldPicture(s32 blanks) {
    gPacing.held_blanks = blanks;
}

s32 Vantic_VideoStats(VanticVideoStats* stats) {
    if (!stats || !gGpu.is_platform_init_successful) {
        return -1;
    }
    *stats = gpu_stats;
    return 0;
}

s32 Vantic_VideoSetVsyncMode(s32 mode) {
    if (mode < VSYNC_AUTOMATIC || mode > VSYNC_LIMITLESS) {
        return -1;
    }
    const s32 count = _blankCount();
    gPacing.vsync_mode = mode;
    _continueBlanksFrom(count);
    if (gGpu.sdl3_window && gGpu.is_platform_init_successful) {
        ConfigureVSync(gPacing.target_frame_rate);
    }
    return 0;
}

s32 Vantic_VideoGetVsyncMode() {
    return gPacing.vsync_mode;
}

s32 Vantic_VideoSetSpeed(s32 factor) {
    if (factor < 1 || factor > 4) {
        return -1;
    }
    if (factor == gPacing.game_speed) {
        return 0;
    }
    const s32 count = _blankCount();
    gPacing.game_speed = factor;
    if (gPacing.host_clock_pause_depth == 0) {
        _continueBlanksFrom(count);
    }
    Vantic_KernelSetHostClockSpeed(factor);
    Sdl3Audio_SetSpeed(static_cast<u32>(factor));
    _restartFrame();
    gPacing.last_present_time = 0;
    return 0;
}

s32 Vantic_VideoGetSpeed() {
    return gPacing.game_speed;
}

void Vantic_PauseHostClock_SDL3(bool pause) {
    if (pause) {
        if (gPacing.host_clock_pause_depth == 0) {
            gPacing.host_clock_pause_count = _blankCount();
            Vantic_KernelPauseHostClock(1);
        }
        gPacing.host_clock_pause_depth++;
    } else if (gPacing.host_clock_pause_depth > 0 && --gPacing.host_clock_pause_depth == 0) {
        Vantic_KernelPauseHostClock(0);
        _continueBlanksFrom(gPacing.host_clock_pause_count);
        _restartTiming();
    }
}

void Sdl3Common_TimingInit() {
    gAppSignals.quit_requested = false;
    gAppSignals.in_background = false;
    gAppSignals.timing_reset_requested = false;
    gAppSignals.resume_audio_on_foreground = false;
    Sdl3Common_InstallAppEventWatch();
    _restartTiming();
    SetTelevisionRate(gGpu.is_pal); // a restart of the video keeps the display's mode
}

void SetTelevisionRate(bool pal) {
    const s32 count = _blankCount();
    gPacing.target_frame_rate = pal ? PAL_RATE : NTSC_RATE;
    gPacing.target_frame_time_us = 1e6 / gPacing.target_frame_rate;
    _continueBlanksFrom(count);
    _restartFrame();
    ConfigureVSync(gPacing.target_frame_rate);
}

void ConfigureVSync(double targetRate) {
    gPacing.driver_frames = 0;
    gPacing.driver_frames_us = 0;
    switch (gPacing.vsync_mode) {
    case VSYNC_LIMITLESS:
    case VSYNC_LIMITER:
        _chooseLimiter();
        LOG(VANTIC_INFO, gPacing.vsync_mode == VSYNC_LIMITER
                             ? "vsync forced OFF (frame limiter)"
                             : "vsync forced OFF, internal frame limiter disabled");
        break;
    case VSYNC_DRIVER:
        PlatformBackend_SetDriverVsync(true);
        gPacing.use_driver_vsync = gGpu.device && gGpu.swapchain_ok;
        LOG(VANTIC_INFO, "vsync forced ON (driver VSync)");
        break;
    default: {
        const double monitorRate = _monitorRate();
        const bool fits = std::abs(1 / monitorRate - 1 / targetRate) < MONITOR_TOLERANCE / targetRate;
        if (fits && gGpu.swapchain_ok) {
            PlatformBackend_SetDriverVsync(true);
        }
        // A driver that refuses VSync has taken the swapchain with it.
        if (fits && gGpu.swapchain_ok) {
            gPacing.use_driver_vsync = true;
            LOG(VANTIC_INFO, "detected %.2f Hz monitor, use driver VSync", monitorRate);
        } else {
            _chooseLimiter();
            LOG(VANTIC_INFO, "detected %.2f Hz monitor but targeting %.2f, use frame limiter", monitorRate,
                targetRate);
        }
    }
    }
}
