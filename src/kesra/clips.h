// Kesra's banks of clips, one for each weapon in her hand.
#pragma once

#include "gameplay/animation/animation_types.h"

/// 47 sets, then room for the 32 that a scene may add.
constexpr s32 KESRA_BANK_SETS = 79;

extern AnimationSet* gM93rPlayerAnimationBank[KESRA_BANK_SETS];
