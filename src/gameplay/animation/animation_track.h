// How a track of records is read, by the code that starts clips and the code that plays them.
#pragma once

#include "gameplay/animation/animation.h"

namespace animation {

constexpr s32 UNITS_PER_FRAME = 16;
constexpr u8 ENCODING_MASK = 15;

/// The key pose at or behind `candidate`, by way of the jumps that stand there. At the track's end, and where
/// jumps only lead to jumps, it is `current`. Adds to the status flags.
u16 findKeyPose(const AnimationSet& set, u16 candidate, u16 current, u16* flags);

} // namespace animation
