/*
 * Checks the normalising functions and the outer products against worked values, including the
 * rounding that the table causes, and reads the unit's registers back to see what the products
 * leave in them.
 */
#include "vantic/gte.h"
#include "vantic/libgte.h"

#include <gtest/gtest.h>

TEST(Vector, NormalisingIsAsExactAsItsTable) {
    const struct {
        SVECTOR v;
        s32 squared;
        SVECTOR unit;
    } rows[] = {
        {{0, 0, 0, 0}, 0, {0, 0, 0, 0}},
        {{1, 0, 0, 0}, 1, {4096, 0, 0, 0}},
        {{100, 0, 0, 0}, 10000, {4098, 0, 0, 0}},
        {{3, 4, 0, 0}, 25, {2457, 3276, 0, 0}},
        {{0, -32768, 0, 0}, 1 << 30, {0, -4096, 0, 0}},
        // The squared length needs bit 31.
        {{32767, 32767, 32767, 0}, s32(0xBFFD0003), {2370, 2370, 2370, 0}},
    };
    for (const auto& row : rows) {
        SVECTOR unit;
        EXPECT_EQ(VectorNormalSS(&row.v, &unit), row.squared);
        EXPECT_EQ(unit.vx, row.unit.vx);
        EXPECT_EQ(unit.vy, row.unit.vy);
        EXPECT_EQ(unit.vz, row.unit.vz);

        // Only the low halves count.
        VECTOR wide = {row.v.vx + 0x50000, row.v.vy, row.v.vz, 0};
        // Input and output are the same vector here, which works only because the function reads
        // the components before it writes.
        VectorNormal(&wide, &wide);
        EXPECT_EQ(wide.vx, row.unit.vx);
        EXPECT_EQ(wide.vy, row.unit.vy);
    }
}

TEST(Vector, OuterProductsPassThroughTheUnit) {
    const VECTOR a = {4096, 0, 0, 0}, b = {0, 4096, 8, 0};
    VECTOR out;
    OuterProduct12(&a, &b, &out);
    EXPECT_EQ(out.vy, -8);
    EXPECT_EQ(out.vz, 4096);
    EXPECT_EQ(gte.flag, 0u);

    // Unshifted, -4096 * 8 = -32768 just fits an IR, while 4096 * 4096 does not, so only the third
    // flag is set.
    OuterProduct0(&a, &b, &out);
    EXPECT_EQ(out.vy, -32768);
    EXPECT_EQ(out.vz, 1 << 24);
    EXPECT_EQ(gte.mac[3], 1 << 24);
    EXPECT_EQ(gte.ir[3], 32767);
    EXPECT_EQ(gte.flag, GTE_FLAG_IR3);
}
