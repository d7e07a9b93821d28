/*
 * Checks which back-end operations the display and drawing environments cause, by comparing lists
 * of recorded text. The fixture resets the graphics and selects video mode 0 before a test, and
 * puts the earlier mode back afterwards. A test fills an environment, puts it or draws with it,
 * and then takes what was recorded, so the next step starts from an empty list.
 */
#include "vantic/libgpu.h"
#include "vantic/libgpu/recorded_drawing_fixture.h"

#include <gtest/gtest.h>

namespace {

using Operations = std::vector<std::string>;

s32 _printNothing(const char*, ...) {
    return 0;
}

class GpuEnvironmentTest : public testing::Test {
protected:
    GpuEnvironmentTest() {
        GPU_printf = _printNothing;
        ResetGraph(0);
        modeBefore_ = SetVideoMode(0);
    }
    ~GpuEnvironmentTest() override {
        SetVideoMode(modeBefore_);
        ResetGraph(0);
        GPU_printf = std::printf;
    }

    RecordedDrawing drawing_;
    s32 modeBefore_;
};

TEST_F(GpuEnvironmentTest, ADisplayEnvironmentSendsOnlyWhatChanged) {
    DISPENV env;
    SetDefDispEnv(&env, 0, 272, 320, 240);
    const Operations all = {"display area 0,272", "columns 608-3168", "lines 16-256", "display mode 01"};
    // ResetGraph() left the kept environment all ones, so the first put finds every part changed.
    PutDispEnv(&env);
    EXPECT_EQ(drawing_.take(), all);
    env.disp.y = 0;
    PutDispEnv(&env);
    EXPECT_EQ(drawing_.take(), (Operations{"display area 0,0", "display mode 01"}));
    // With nothing changed, the display area is still sent.
    PutDispEnv(&env);
    EXPECT_EQ(drawing_.take(), Operations{"display area 0,0"});

    SetDispMask(0);
    env.disp.y = 272;
    // Only disp.y differs, but switching the display off makes the next put send everything again.
    PutDispEnv(&env);
    EXPECT_EQ(drawing_.take(), (Operations{"display 0", all[0], all[1], all[2], all[3]}));
}

TEST_F(GpuEnvironmentTest, TheScreenPlaceIsKeptInsideThePicture) {
    const struct {
        s32 videoMode;
        RECT screen, disp;
        Operations expected;
    } cases[] = {
        {0, {-11, -20, 1, 1}, {0, 0, 256, 240}, {"columns 500-580", "lines 16-18", "display mode 00"}},
        {0, {300, 300, 0, 0}, {0, 0, 368, 480}, {"columns 3290-3290", "lines 256-258", "display mode 64"}},
        {1, {0, 24, 256, 0}, {0, 0, 640, 288}, {"columns 608-3168", "lines 43-283", "display mode 0B"}},
    };
    for (const auto& row : cases) {
        SetVideoMode(row.videoMode);
        DISPENV env = {.disp = row.disp, .screen = row.screen};
        PutDispEnv(&env);
        Operations sent = drawing_.take();
        // The display area leads each put and is not what these rows test.
        sent.erase(sent.begin());
        EXPECT_EQ(sent, row.expected);
    }
}

TEST_F(GpuEnvironmentTest, ADrawEnvironmentGoesBeforeItsTable) {
    DRAWENV env;
    SetDefDrawEnv(&env, 0, 272, 320, 240);
    // Expected as "window 30,0 1,0": (256 - 16) / 8 = 30 for the width, 0 for the full height of
    // 256, and 8 / 8 = 1 for the left edge.
    env.tw = {8, 0, 16, 256};
    env.isbg = 1;
    env.r0 = 9;
    TILE_1 tile;
    SetTile1(&tile);
    TermPrim(&tile);
    DrawOTagEnv(&tile, &env);
    DrawSync(0);
    EXPECT_EQ(drawing_.take(),
              (Operations{"from 0,272", "to 319,511", "offset 0,272", "page 60A", "window 30,0 1,0",
                          "mask 0,0", "clear 0,272 320x240 090000", "draw 68"}));
    DRAWENV last;
    GetDrawEnv(&last);
    EXPECT_EQ(last.clip.y, 272);

    // The older form clears with a rectangle, which the offset moves to the same place.
    SetDrawEnv(&env.dr_env, &env);
    // Six words of state and three for the clearing rectangle.
    EXPECT_EQ(env.dr_env.len, 9u);
    EXPECT_EQ(env.dr_env.code[6], 0x60000009u);
    EXPECT_EQ(env.dr_env.code[7], 0u);
}

TEST_F(GpuEnvironmentTest, TallAreasAreNotDrawnWhileShown) {
    DRAWENV env;
    EXPECT_EQ(SetDefDrawEnv(&env, 0, 0, 320, 256)->dfe, 1);
    // In video mode 0 the limit lies between 256 and 257 lines; mode 1 still allows 288.
    EXPECT_EQ(SetDefDrawEnv(&env, 0, 0, 320, 257)->dfe, 0);
    SetVideoMode(1);
    EXPECT_EQ(SetDefDrawEnv(&env, 0, 0, 320, 288)->dfe, 1);
}

TEST_F(GpuEnvironmentTest, SmallImagesFitALoadRecord) {
    const struct {
        // 24 pixels of 16 bits fill 12 words, which with 4 more give the length 16. 25 pixels need
        // a 13th word, and the record stays empty.
        RECT rect;
        u_long len;
    } cases[] = {{{0, 0, 5, 5}, 0}, {{0, 0, 4, 6}, 16}};
    for (const auto& row : cases) {
        DR_LOAD load;
        SetDrawLoad(&load, &row.rect);
        EXPECT_EQ(load.len, row.len);
    }
}

} // namespace
