// Stretches arms.
#include "shared/kit/arm_stretch.h"

namespace {

// Lengthens an arm by a share of its own length, in 4096ths: aimAt() sets the goal, grow() and
// shrink() move `length`, and show() scales the matrix.
constexpr s32 NEAREST = 900, FARTHEST = 2700;
constexpr s16 OUT_OF_REACH = 8192;
constexpr s16 SHORTEST = 512; // it snaps back from there

} // namespace

void ArmStretch::aimAt(s32 distance) {
    // At 1900 the target is 1000 * 512 / 100 = 5120, an arm 2.25 times as long.
    target = distance < NEAREST    ? s16{0}
             : distance > FARTHEST ? OUT_OF_REACH
                                   : static_cast<s16>((distance - NEAREST) * 512 / 100);
}

void ArmStretch::grow() {
    if (length < target) {
        // 5120 grows by 640 a frame. A target under 8 adds nothing.
        length = static_cast<s16>(length + (target >> 3));
    }
}

void ArmStretch::shrink(s16 by) {
    length = length >= SHORTEST ? static_cast<s16>(length - by) : s16{0};
}

void ArmStretch::show(GfxCoord& arm) const {
    if (length == 0) {
        return;
    }
    const s32 longer = 4096 + length, thicker = 4096 + (length >> 2);
    for (s16(&row)[3] : arm.coord.m) {
        row[0] = static_cast<s16>(row[0] * longer >> 12);
        row[1] = static_cast<s16>(row[1] * thicker >> 12);
        row[2] = static_cast<s16>(row[2] * thicker >> 12);
    }
    arm.composeStamp = 0;
}
