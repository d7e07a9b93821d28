// Darro's banks of clips, one for each weapon in his hand.
#pragma once

#include "gameplay/animation/animation_types.h"

/// The heroine's 47 sets, of which he has 26, then room for the 32 that a scene may add.
constexpr s32 DARRO_BANK_SETS = 79;

extern AnimationSet* gDarro800101DarroCalderAnimationBank[DARRO_BANK_SETS];
extern AnimationSet* gDarro800102CompanionAnimationBank[DARRO_BANK_SETS];
extern AnimationSet* gDarro800103DarroCalderAnimationBank[DARRO_BANK_SETS];
extern AnimationSet* gDarro800104DarroCalderAnimationBank[DARRO_BANK_SETS];
