/*
 * Checks the widescreen geometry with worked numbers, on a display 320 wide at 4:3, where the view
 * takes in 426.67 columns. The fixture turns widescreen on and off around each test, which also
 * forgets the pictures of the one before. Some tests read the stored pictures, others draw and
 * read pixels back, and expectFit runs the way from a stored picture to the final blit.
 */
#include "gpu_fixture.h"
#include "vantic/libgpu/draw_ops.h"
#include "vantic/video.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace {

constexpr s32 SECOND_FRAME_Y = 272;

TEST(WidescreenTest, NothingIsWideWithoutAGpu) {
    EXPECT_EQ(Vantic_VideoSetWidescreen(1), -1);
    EXPECT_EQ(Vantic_VideoGetWidescreen(), 0);
}

class WidescreenPictureTest : public GpuTest {
protected:
    void SetUp() override {
        GpuTest::SetUp();
        if (hasGpu()) {
            gGpu.display_size[0] = 320;
            gGpu.display_area[1] = 0;
            gGpu.disp_on = true;
            EXPECT_EQ(Vantic_VideoSetWidescreen(1), 0);
        }
    }
    // Widescreen goes off before the base class tears down, because its textures are released only
    // while there is a device.
    void TearDown() override {
        Vantic_VideoSetWidescreen(0);
        gGpu.interp_present_mid = gGpu.disp_on = false;
        gGpu.display_size[0] = 256;
        GpuTest::TearDown();
    }

    /// The columns of the display's picture that are shown, and where in a target of 1280 by 720.
    struct Fit {
        float left, right;
        u32 x, width;
    };
    // Fits a 320 by 240 source at 4:3 and turns the resulting crop back into columns. An expected
    // width of 1280 means no black edges.
    static void expectFit(s32 line, const Fit& expected) {
        SDL_GPUBlitInfo blit = {};
        blit.source.texture = gGpu.vram_render;
        blit.source.w = 320;
        blit.source.h = 240;
        blit.destination.w = 1280;
        blit.destination.h = 720;
        FitWidescreenPicture(&blit, AcquireCmd(), 4.0f / 3, line);
        EXPECT_EQ(blit.destination.x, expected.x);
        EXPECT_EQ(blit.destination.w, expected.width);
        EXPECT_EQ(blit.destination.h, 720u);

        // The source is a part of the picture, with each pixel repeated, from a whole pixel on.
        ASSERT_EQ(blit.source.texture, gGpu.prescale_display);
        const float repeats = static_cast<float>(gGpu.prescale_width) / 320;
        // The prescaled copy starts at the whole pixel below the left edge, and source.x counts
        // copies from there. With 5 repeats, 0.25 becomes copy 1, which reads as 0.2; the
        // tolerance allows for that rounding.
        const float left = std::floor(expected.left) + static_cast<float>(blit.source.x) / repeats;
        EXPECT_NEAR(left, expected.left, 0.6f / repeats);
        EXPECT_NEAR(static_cast<float>(blit.source.w) / repeats, expected.right - expected.left,
                    0.6f / repeats);
    }
};

TEST_F(WidescreenPictureTest, TheViewIsPlacedInsideTheSpan) {
    struct Row {
        s32 left, right;
        s32 shift, storedLeft, storedRight;
        Fit fit;
    };
    // Half the view is 213 columns around 160, so it reaches 53 beyond each side. The first span
    // holds that centred, the next two push it right and left, the fourth is too narrow and
    // becomes the display area, and the last says nothing of its edges.
    constexpr Row rows[] = {
        {-96, 416, 0, -96, 416, {0, 320, 0, 1280}},
        {0, 512, 53, 0, 512, {0.25f, 319.75f, 0, 1280}},
        {-200, 340, -33, -200, 340, {0.25f, 319.75f, 0, 1280}},
        {0, 300, 0, 0, 320, {40, 280, 159, 962}}, // between black edges
        {0, 0, 0, 0, 0, {0, 320, 0, 1280}},
    };
    for (const Row& row : rows) {
        SCOPED_TRACE(row.left);
        Vantic_VideoSetWidescreenPicture(0, row.left, row.right);
        const WidescreenPicture& picture = gGpu.ws_picture[0];
        EXPECT_EQ(picture.shift, row.shift);
        EXPECT_EQ(picture.left, row.storedLeft);
        EXPECT_EQ(picture.right, row.storedRight);
        expectFit(0, row.fit);
    }
}

// The tile starts at 80 and is 140 wide, the polygon runs from 80 to 220, so both cover the same
// columns. Narrowed around 160 they run from 160 - 80 * 3/4 = 100 to 160 + 60 * 3/4 = 205.
TEST_F(WidescreenPictureTest, WhatIsDrawnIsNarrowedAroundTheMiddleOfBothBuffers) {
    const auto coordinates = [](s32 x, s32 y) { return static_cast<u64>(y << 16 | x); };
    const std::vector<u64> tile = {0x60F8F8F8, coordinates(80, 5), coordinates(140, 9)};
    const std::vector<u64> polygon = {0x28F8F8F8, coordinates(80, 5), coordinates(220, 5),
                                      coordinates(80, 14), coordinates(220, 14)};
    for (const s32 line : {0, SECOND_FRAME_Y}) {
        Draw_SetAreaStart(0, line);
        Draw_SetAreaEnd(319, line + 239);
        Draw_SetOffset(0, line);
        for (const auto& words : {tile, polygon}) {
            const RECT row = {0, static_cast<s16>(line + 10), 320, 1};
            Draw_ClearImage(&row, 0, 0, 0);
            Draw_PushPrim(words.data(), static_cast<s32>(words.size()));
            Draw_FlushBuffer();
            std::vector<u16> pixels(320), expected(320);
            ASSERT_TRUE(Draw_StoreImage(&row, pixels.data()));
            std::fill(expected.begin() + 100, expected.begin() + 205,
                      0x7FFF); // 3/4 of the way from column 160
            EXPECT_EQ(pixels, expected) << "line " << line << (words == tile ? ", tile" : ", polygon");
        }
    }
    Draw_SetOffset(0, 0);
}

/// Behind the settings nobody draws it again.
TEST_F(WidescreenPictureTest, APictureKeepsItsShapeWhenTheResolutionChanges) {
    const auto whiteColumns = [](u32 scale) {
        const std::vector<u32> pixels = readTexture(gGpu.scaled_vram_render, 1024 * scale, 512 * scale);
        const auto row = pixels.begin() + 10 * scale * 1024 * scale;
        const auto isWhite = [](u32 pixel) { return (pixel & 0xFFFFFF) == 0xFFFFFF; };
        const auto first = std::find_if(row, row + 320 * scale, isWhite);
        return std::pair((first - row) / scale, std::find_if_not(first, row + 320 * scale, isWhite) - first);
    };
    Vantic_VideoSetWidescreenDisplayOnly(1);
    Vantic_VideoSetInternalResolution(2);
    Draw_SetAreaStart(0, 0);
    Draw_SetAreaEnd(319, 239);
    const RECT all = {0, 0, 320, 240};
    Draw_ClearImage(&all, 0, 0, 0);
    const u64 tile[] = {0x60F8F8F8, 5 << 16 | 80, 9 << 16 | 140};
    Draw_PushPrim(tile, 3);
    Draw_FlushBuffer();
    EXPECT_EQ(whiteColumns(2), std::pair(100l, 2 * 105l));
    // Nothing is drawn after this change, so the 105 narrowed columns must survive the
    // enlargement: 210 pixels become 420.
    Vantic_VideoSetInternalResolution(4);
    EXPECT_EQ(whiteColumns(4), std::pair(100l, 4 * 105l));
    Vantic_VideoSetInternalResolution(1);
    Vantic_VideoSetWidescreenDisplayOnly(0);
}

TEST_F(WidescreenPictureTest, TwoDisplayBuffersHaveTheirOwnPictures) {
    const auto lines = [] { return std::pair(gGpu.ws_picture[0].y, gGpu.ws_picture[1].y); };
    Vantic_VideoSetWidescreenPicture(0, -96, 416);
    Vantic_VideoSetWidescreenPicture(SECOND_FRAME_Y, 0, 512);
    EXPECT_EQ(lines(), std::pair(0, SECOND_FRAME_Y));
    Draw_SetAreaStart(0, SECOND_FRAME_Y + 239);
    EXPECT_EQ(WidescreenDrawPicture(), 1);
    Draw_SetAreaStart(0, 240);
    EXPECT_EQ(WidescreenDrawPicture(), -1);

    // A third buffer finds both slots taken by others, so both are given up and it gets slot 0.
    Vantic_VideoSetWidescreenPicture(100, -96, 416);
    EXPECT_EQ(lines(), std::pair(100, -1));
}

TEST_F(WidescreenPictureTest, AScrolledPictureIsDrawnOnItsPixelsAndShownBetweenThem) {
    Vantic_VideoSetWidescreenPictureShifted(0, -96, 416, 3.5f, -0.3f, 0);
    const WidescreenPicture& picture = gGpu.ws_picture[0];
    // The move of 3.5 is cut to the limit of 2. The span has room to spare on both sides, so the
    // view doesn't follow and the whole move remains.
    EXPECT_EQ(picture.fieldX, 2);
    EXPECT_EQ(picture.fieldY, -0.3f);
    float x, y;
    WidescreenFieldStep(0, 1, &x, &y);
    EXPECT_FLOAT_EQ(x, 2 / 0.75f); // 1.5 squeezed columns are drawn as 2
    EXPECT_EQ(y, 0);
    WidescreenFieldStep(0, 4, &x, &y);
    // At scale 4 a column is 3 squeezed pixels, so 2 columns are exactly 6. Down the screen, -0.3
    // * 4 = -1.2 rounds to -1, a quarter line.
    EXPECT_FLOAT_EQ(x, 2);
    EXPECT_FLOAT_EQ(y, -0.25f);

    // At scale 1 the picture was drawn 0.67 columns too far, so the source is read half a pixel
    // further right: 0.25 + 0.5 = 0.75. The right end would be 320.25 and stops at the edge.
    expectFit(0, {0.75f, 320, 0, 1280});

    Vantic_VideoSetWidescreenPictureShifted(SECOND_FRAME_Y, 0, 512, 0, 0, 0);
    gGpu.interp_present_mid = true;
    // Halfway between both pictures the shift is 26.5 and the error left by rounding -0.17
    // columns, which puts the left edge at 0.375.
    expectFit(0, {0.375f, 319.875f, 0, 1280});
}

TEST_F(WidescreenPictureTest, ACropIsCutAtAFractionOfAPixel) {
    SDL_GPUBlitRegion whole = {}, cut;
    whole.texture = gGpu.vram_render;
    whole.x = 100;
    whole.w = 320;
    whole.h = 240;
    // From 10.5 on, the copy starts at pixel 10 and the crop at its copy 2; 9.75 pixels make 39
    // copies. The bottom at 300 is cut to 240, which leaves 959 of 960 copies.
    PrescaleWidescreen(&cut, AcquireCmd(), &whole, 10.5f, 0.25f, 20.25f, 300, 4, 4);
    EXPECT_EQ(cut.texture, gGpu.prescale_display);
    EXPECT_EQ(cut.x, 2u);
    EXPECT_EQ(cut.w, 39u);
    EXPECT_EQ(cut.y, 1u);
    EXPECT_EQ(cut.h, 959u);

    // A repeat of 0 counts as 1, so nothing is prescaled and the region keeps its own texture and
    // offset: 100 + 319 = 419.
    PrescaleWidescreen(&cut, AcquireCmd(), &whole, 319.6f, 0, 320, 240, 1, 0);
    EXPECT_EQ(cut.texture, gGpu.vram_render);
    EXPECT_EQ(cut.x, 419u) << "inside the region";
    EXPECT_EQ(cut.w, 1u);

    PrescaleWidescreen(&cut, AcquireCmd(), &whole, 50, 0, 50, 240, 4, 4);
    EXPECT_EQ(cut.w, 320u) << "an empty crop leaves the region";
}

} // namespace
