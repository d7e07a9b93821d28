/*
 * Checks the angle tables through the public calls, against the maths library over whole ranges
 * and against fixed values where signs, axes or large numbers take another path.
 */
#include "vantic/libgte.h"

#include <cmath>
#include <gtest/gtest.h>
#include <numbers>

TEST(Angles, SineAndCosineAreTheNearestIntegers) {
    // Goes past two turns each way, so the wrapping of angles is covered too.
    for (s32 angle = -9000; angle < 9000; ++angle) {
        const double turn = angle * std::numbers::pi / 2048;
        ASSERT_EQ(rsin(angle), std::lround(4096 * std::sin(turn))) << angle;
        ASSERT_EQ(rcos(angle), std::lround(4096 * std::cos(turn))) << angle;
    }
}

TEST(Angles, ArcTangentOfEveryDirection) {
    const struct {
        s32 y, x, angle;
    } rows[] = {
        {0, 0, 0},
        {0, 5, 0},
        {0, -5, 2048},
        {5, 0, 1024},
        {-5, 0, -1024},
        {1, 1, 512},
        {-1, -1, -1536},
        {3, 1024, 2},
        {5, 1024, 3},
        {100, 1024, 64},
        {256, 1024, 160},
        {512, 1024, 302},
        {768, 1024, 420},
        {1000, 1024, 504},
        {1023, 1024, 512},
        {1024, 100, 960},
        {0x2003FE, 0x2003FF, 512},
        {INT32_MIN, INT32_MIN, -1536},
        {INT32_MIN, 1, -1024},
    };
    for (const auto& row : rows) {
        EXPECT_EQ(ratan2(row.y, row.x), row.angle) << row.y << ", " << row.x;
    }
    for (s32 i = 0; i <= 1024; ++i) {
        // The table rounds atan + 0.728 down, so a result is at most 0.728 too high: 3 / 1024 is
        // 1.91 and gives 2.
        const double error = ratan2(i, 1024) - std::atan(i / 1024.0) * 2048 / std::numbers::pi;
        ASSERT_TRUE(error > -0.37 && error < 0.74) << i;
    }
}
