// What other modules need to know of her clips to bring some of their own.
#pragma once

#include "vantic/types.h"

/// Of her model; a clip has a track for each.
constexpr s32 KESRA_PARTS = 19;
/// Her bank of clips has the sets of the weapon in her hand, and then room for those of a scene.
constexpr s32 ANIMATION_BANK_BASE_SET_COUNT = 47, ANIMATION_BANK_EXTENSION_CAPACITY = 32;
constexpr s32 KESRA_BANK_SETS = ANIMATION_BANK_BASE_SET_COUNT + ANIMATION_BANK_EXTENSION_CAPACITY;
