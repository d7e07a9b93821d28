// Checks a clip when the disc has filled it: animations then follow its numbers without a look.
#pragma once

#include "gameplay/animation/animation_types.h"

#include <span>

struct CyClipArrays {
    std::span<AnimationRecord> records;
    std::span<u16> trackStarts;
    u64 bankBytes[8]; // by encoding; 0 for none
};

/// Takes out what leads past the arrays: a pose becomes the bank's first, a jump the end of its track. Gives
/// how much that was.
u32 cyClipMend(const CyClipArrays& clip);
