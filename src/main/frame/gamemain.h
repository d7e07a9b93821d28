// The frame loop.
#pragma once

#include "vantic/types.h"

/// Never returns: the program ends when the host asks to quit.
[[noreturn]] void gameMainRun();
/// gameMainRun() in two: what it does once, and one turn of its loop.
void gameMainStart();
void gameMainRunFrame();
u32 gameMainGetInitializationCount();

/// Any bit halts the task frame.
constexpr s32 GAME_MAIN_HALT_PAD_MISSING = 2;
constexpr s32 GAME_MAIN_HALT_SCENE_ERROR = 8;
extern volatile s32 gGameMainHaltFlags;
