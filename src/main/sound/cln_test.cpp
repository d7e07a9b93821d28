/*
 * Holds cln() to exact multiples of ln 2 at powers of two, and elsewhere to within 8 / 4096 of the
 * library's logarithm.
 */
#include "main/sound/cln.h"

#include <cmath>
#include <gtest/gtest.h>

namespace {

TEST(Cln, IsExactForPowersOfTwoAndCloseForTheRest) {
    for (s32 n = 0; n <= 30; n++) {
        EXPECT_EQ(cln(1 << n), (n - 12) * 2839) << "2^" << n;
    }
    // Steps grow with x, so small numbers are tested densely and large ones sparsely.
    for (s32 x = 1; x < 0x60000000; x += x / 7 + 1) {
        EXPECT_NEAR(cln(x), 4096 * std::log(x / 4096.0), 8) << x;
    }
}

} // namespace
