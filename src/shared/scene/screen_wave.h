// Bends the whole picture into a wave: a dream, a shock, hot air.
//
//     ScreenWave wave = {.span = 15, .scale = 160}; // in the work of `task`
//
//     screenWaveStart(task, wave, SCREEN_WAVE_FINE);
//     wave.state = SCREEN_WAVE_FALLS; // it calms down, and ends
#pragma once

#include "main/tasks/task_types.h"

enum ScreenWaveState : s16 { SCREEN_WAVE_RISES = 0, SCREEN_WAVE_FALLS = 1, SCREEN_WAVE_ENDS = 2 };

struct ScreenWave {
    s16 span;  // frames to its full strength
    s16 scale; // its strength then; at 256 nothing moves by more than 8 pixels
    s16 state; // ScreenWaveState
    s16 frame; // of those to its full strength
    u8 isTinted;
    u8 r, g, b; // 128 leaves a colour as it is
};

struct ScreenWaveBuild {
    s16 columns, columnWidth;
    s32 slowest;          // in 4096ths of a turn a frame, with 15 bits of fraction
    bool stopsWithActors; // it is still seen while the scene stops them
};
inline constexpr ScreenWaveBuild SCREEN_WAVE_FINE = {10, 32, 20, false};
inline constexpr ScreenWaveBuild SCREEN_WAVE_COARSE = {8, 40, 20 << 15, true};

/// One at a time. `wave` lies in the owner's work, or outlives it: the wave ends with its owner, and the
/// picture stands where it stood. Null when there is no task left.
Task* screenWaveStart(Task* owner, ScreenWave& wave, const ScreenWaveBuild& build);
