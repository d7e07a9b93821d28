/*
 * Shares the table of Yrel's clips, indexed by clip number.
 */
#pragma once

#include "gameplay/animation/animation_types.h"

extern AnimationSet* const gFootstepWalkAnimationSets[35];
