// Sounds of our discs that no module names, for whoever fills tables of sounds.
#pragma once

#include "vantic/types.h"

// Doors; they are among the common sounds, so every room has them.
constexpr s32 SOUND_DOOR_OPENS = 100;
constexpr s32 SOUND_DOOR_CLOSES = 101;
constexpr s32 SOUND_DOOR_LOCKED = 102;
constexpr s32 SOUND_METAL_DOOR_OPENS = 103;
constexpr s32 SOUND_METAL_DOOR_CLOSES = 104;
constexpr s32 SOUND_SLIDING_DOOR = 105;
