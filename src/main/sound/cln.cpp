// The natural logarithm of fixed-point numbers.
#include "main/sound/cln.h"
#include "main/models/angles.h"

#include <bit>
#include <limits>

namespace {

constexpr s32 LN_2 = 2839;
/// ln(1 + 1/2), ln(1 + 1/4) and so on.
constexpr s32 _gLnOfSteps[] = {1661, 914, 482, 248, 126, 63};

} // namespace

s32 cln(s32 x) {
    if (x <= 0) {
        return std::numeric_limits<s32>::min();
    }
    // x is m * 2^power with m from 1/2 up to 1, which the steps bring close to 1.
    const s32 power = std::bit_width(static_cast<u32>(x)) - std::bit_width(u32{ONE - 1});
    s32 m = power > 0 ? x >> power : x << -power;
    s32 ln = power * LN_2 - ONE;
    s32 shift = 1;
    for (s32 lnOfStep : _gLnOfSteps) {
        const s32 stepped = m + (m >> shift++);
        if (stepped < ONE) {
            m = stepped;
            ln -= lnOfStep;
        }
    }
    return ln + m;
}
