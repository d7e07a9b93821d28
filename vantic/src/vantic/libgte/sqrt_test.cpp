/*
 * Tests the table's square roots on fixed values and on a sweep over positive numbers, then the
 * warnings for negative ones, which are read back from stderr.
 */
#include "vantic/libgte.h"

#include <cmath>
#include <gtest/gtest.h>

TEST(SquareRoot, IsAsExactAsItsTable) {
    const struct {
        s32 (*root)(s32);
        s32 a, result;
    } rows[] = {
        {SquareRoot0, 0, 0},        {SquareRoot0, 1, 1},         {SquareRoot0, 100, 10},
        {SquareRoot0, 10000, 99},   {SquareRoot0, 65536, 256},   {SquareRoot0, INT32_MAX, 46152},
        {SquareRoot12, 4096, 4096}, {SquareRoot12, 16384, 8192}, {SquareRoot12, 0, 0},
    };
    // 10000 gives 99 because the table and the final shift both round down.
    for (const auto& row : rows) {
        EXPECT_EQ(row.root(row.a), row.result) << row.a;
    }
    // Steps of about 2 percent reach every magnitude, and the last one still ends below the s32
    // limit.
    for (s32 a = 1; a < 2'000'000'000; a += 1 + a / 50) {
        ASSERT_NEAR(SquareRoot0(a), std::sqrt(a), 1 + std::sqrt(a) / 128) << a;
    }
}

TEST(SquareRoot, NegativeValuesAreReported) {
    testing::internal::CaptureStderr();
    SquareRoot0(-1);
    SquareRoot12(-4096);
    SquareRoot12(INT32_MIN);
    const std::string log = testing::internal::GetCapturedStderr();
    EXPECT_NE(log.find("SquareRoot0(-1) negative value"), std::string::npos);
    EXPECT_NE(log.find("SquareRoot12(-4096) out of bounds"), std::string::npos);
}
