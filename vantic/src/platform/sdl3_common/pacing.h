// What frame pacing keeps between two blanks. All times are nanoseconds of gHostClock unless their names say
// otherwise.
#pragma once

#include "vantic/types.h"

#include <optional>

struct Pacing {
    s32 vsync_mode; // as Vantic_VideoSetVsyncMode() takes it
    bool use_driver_vsync;
    double target_frame_rate = 59.94;
    double target_frame_time_us = 1e6 / 59.94;
    s32 game_speed = 1;
    double drift_compensation; // microseconds added to the next frame
    u64 last_frame_time;
    u64 last_present_time; // 0 none
    s32 held_blanks;       // for which the window keeps its picture
    u32 last_vsync_us;

    // The count of blanks runs on when speed, mode or a pause changes what it is derived from.
    u64 vblank_clock_start; // when a blank began; the clock counts from there
    s32 vblank_clock_offset;
    s32 limitless_vblank_base;
    u64 limitless_frame_base;
    s32 host_clock_pause_depth;
    s32 host_clock_pause_count;

    // A replay must read the same screen lines as its recording: each reading then gives one line more.
    std::optional<bool> raster_is_virtual; // for replays; read from the environment when it is first needed
    s32 replay_scanlines;

    // How long the driver's VSync really takes.
    s32 driver_frames;
    double driver_frames_us;
};
extern Pacing gPacing;

/// The time that frames are paced by; a test puts its own in place.
struct HostClock {
    u64 (*now)();
    void (*sleep)(u64 nanoseconds);
};
extern HostClock gHostClock;
