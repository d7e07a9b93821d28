/*
 * Checks the rasterizer by drawing into a small surface and reading the bytes back. The fixture
 * opens the font and installs a cleared surface before each test and drops it afterwards, since
 * the drawing functions share one global surface. Tests that draw several pictures call clear
 * between them, then look at single alpha values or at the range of columns that were touched.
 */
#include "port/settings/overlay_paint.h"

#include <algorithm>
#include <gtest/gtest.h>

namespace {

using namespace host;

constexpr OverlayColour WHITE = {1, 1, 1, 1};
constexpr s32 WIDTH = 64, HEIGHT = 33; // the last row stays free

class OverlayPaintTest : public testing::Test {
protected:
    OverlayPaintTest() {
        EXPECT_TRUE(openOverlayFont());
        clear();
    }
    ~OverlayPaintTest() override { s_overlaySurface = {}; }

    // make_unique zeroes the array, so each picture starts fully transparent and a nonzero alpha
    // proves drawing.
    static void clear() { s_overlaySurface = {std::make_unique<u8[]>(WIDTH * HEIGHT * 4), WIDTH, HEIGHT}; }
    static s32 alpha(s32 x, s32 y) { return s_overlaySurface.pixels[(y * WIDTH + x) * 4 + 3]; }
    /// The columns from the first drawn one up to the one behind the last; both 0 when nothing is drawn.
    static std::pair<s32, s32> drawnColumns() {
        s32 first = WIDTH, end = 0;
        for (s32 pixel = 0; pixel < WIDTH * HEIGHT; pixel++) {
            if (alpha(pixel % WIDTH, pixel / WIDTH)) {
                first = std::min(first, pixel % WIDTH);
                end = std::max(end, pixel % WIDTH + 1);
            }
        }
        return {end ? first : 0, end};
    }
};

TEST_F(OverlayPaintTest, CoverageFollowsTheShape) {
    FillRoundRect(10.5f, 8, 20, 12, 4, WHITE);
    EXPECT_EQ(alpha(20, 14), 255);
    // The edge at 10.5 gives a coverage of 0.5, and 255 * 0.5 + 0.5 is 128.
    EXPECT_EQ(alpha(10, 14), 128) << "the edge runs through the pixel's centre";
    EXPECT_EQ(alpha(9, 14), 0);
    EXPECT_EQ(alpha(11, 8), 0) << "the corner is round";

    clear();
    FillRoundRect(10, 8, 20, 12, 0, {0.5f, 0, 1, 0.5f});
    const u8* pixel = &s_overlaySurface.pixels[(14 * WIDTH + 20) * 4];
    // Red is 255 * 0.5 * 0.5 = 63.75, rounded to 64; blue and alpha are 127.5, rounded to 128.
    EXPECT_EQ(std::vector<s32>(pixel, pixel + 4), (std::vector<s32>{64, 0, 128, 128})) << "premultiplied";

    clear();
    FillRoundRect(0, 0, WIDTH, HEIGHT, 0, {1, 1, 1, 0});
    EXPECT_EQ(drawnColumns(), std::pair(0, 0));
}

TEST_F(OverlayPaintTest, WhatLiesOutsideIsCut) {
    FillRoundRect(50, -5, 30, 100, 4, WHITE);
    DrawText(55, HEIGHT, 30, "WWW", WHITE);
    DrawText(-10, 20, 30, "W", WHITE);
    EXPECT_EQ(alpha(WIDTH - 1, 0), 255);
    // Rows lie end to end in memory, so an uncut x of 94 would show up at column 30 one row
    // further down.
    EXPECT_EQ(alpha(30, 16), 0) << "nothing goes on in the next row";
    for (s32 x = 0; x < WIDTH; x++) {
        EXPECT_EQ(alpha(x, HEIGHT - 1), 0) << "the last row is free";
    }
}

TEST_F(OverlayPaintTest, TextKeepsToItsAlignment) {
    const float width = TextWidth(16, "Hill");
    EXPECT_GT(width, 16);
    EXPECT_LT(width, 40);
    const struct {
        OverlayAlign align;
        float start;
    } rows[] = {
        {OverlayAlign::START, 32}, {OverlayAlign::CENTRE, 32 - width / 2}, {OverlayAlign::END, 32 - width}};
    for (const auto& row : rows) {
        clear();
        DrawText(32, 20, 16, "Hill", WHITE, row.align);
        const auto [first, end] = drawnColumns();
        // Side bearings and the rounding of the pen to whole pixels shift the ink a little from
        // the computed width, hence the tolerance.
        EXPECT_NEAR(static_cast<float>(first), row.start, 3);
        EXPECT_NEAR(static_cast<float>(end), row.start + width, 3);
    }
}

TEST_F(OverlayPaintTest, AnAccentedLetterIsOneLetter) {
    // The letter takes two bytes in UTF-8; read singly, they would add up to two glyphs and a
    // greater width.
    EXPECT_EQ(TextWidth(16, "\u00e9"), TextWidth(16, "e"));
    DrawText(5, 20, 16, "e", WHITE);
    const std::pair plain = drawnColumns();
    clear();
    DrawText(5, 20, 16, "\u00e9", WHITE);
    EXPECT_EQ(drawnColumns(), plain);
}

TEST_F(OverlayPaintTest, ATooLargeGlyphLeavesItsPlaceEmpty) {
    const float size = 400;
    DrawText(-TextWidth(size, "W"), 20, size, "W", WHITE);
    // The W is skipped, but its advance still moves the pen from -width to 0, where the full stop
    // begins.
    DrawText(-TextWidth(size, "W"), 20, size, "W.", WHITE);
    const auto [first, end] = drawnColumns();
    EXPECT_GT(first, 0);
    EXPECT_GT(end, first) << "the full stop is small enough, and stands behind the gap";
}

} // namespace
