// The console memory that the game's code addresses directly: main memory, scratch pad and GPU status word.
#pragma once

#include "vantic/types.h"

constexpr u32 HOST_RAM_BYTES = 2 * 1024 * 1024;
constexpr u32 HOST_SCRATCHPAD_BYTES = 1024;
/// Where the scratch pad keeps the top of its stack, a host pointer that callers move down and back up.
constexpr u32 HOST_SCRATCHPAD_STACK_TOP = 0x3F8;

extern u8 gHostRam[HOST_RAM_BYTES];
extern u8 gHostScratchpad[HOST_SCRATCHPAD_BYTES];
/// Bit 31 is set while the display is disabled.
extern u32 gHostGpuStatus;
