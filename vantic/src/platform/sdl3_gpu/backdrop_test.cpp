/*
 * Registers a still with its native reference, feeds in native pictures and reads back the texture
 * that would be shown for them. The fixture makes a picture of one colour, four times the native
 * size, and a live picture equal to the reference. The tests then change a live pixel, the
 * settings or the registration. These last beyond a single call, so the order within a test
 * matters, and the settings must be put back at its end.
 */
#include "vantic/backdrop.h"

#include "gpu_fixture.h"
#include "image_files_fixture.h"
#include "vantic/libgpu.h"
#include "vantic/video.h"

namespace {

// The reference has 224 rows, with 8 blank ones above and below: 8 + 224 + 8 = 240.
constexpr s32 WIDTH = 320, HEIGHT = 240, ROWS = 224, TOP = 8;
constexpr u32 SHARP = 0xFF204060, OPAQUE = 0xFF000000;

class BackdropTest : public GpuTest {
protected:
    void SetUp() override {
        GpuTest::SetUp();
        if (!hasGpu()) {
            return;
        }
        gGpu.display_size[0] = WIDTH;
        // Exactly 4 times 320 by 240, so the image is shown without scaling and its colour can be
        // compared exactly.
        std::vector<u8> image(1280 * 960 * 4);
        for (size_t i = 0; i < image.size(); i += 4) {
            std::memcpy(&image[i], &SHARP, 4);
        }
        mFolder.writePng("title.png", image, 1280, 960);
        for (size_t i = 0; i < mReference.size(); i++) {
            // Neighbouring bytes differ, so a reference compared at the wrong place wouldn't
            // match.
            mReference[i] = static_cast<u8>(i * 7 + 1);
        }
        // The rows outside the reference are black, as the registered picture has them.
        mLive.assign(WIDTH * HEIGHT * 3, 0);
        std::ranges::copy(mReference, mLive.begin() + TOP * WIDTH * 3);
    }
    void TearDown() override {
        Vantic_GpuSetSpriteAtlasesEnabled(1);
        gGpu.display_size[0] = 256;
        GpuTest::TearDown();
    }

    s32 set(s32 width = WIDTH, s32 height = ROWS, s32 top = TOP, s32 bottom = TOP) const {
        return Vantic_VideoSetRgb24Backdrop(mFolder.path("title.png").c_str(), mReference.data(), width,
                                            height, top, bottom);
    }
    /// The picture that stands for the live one; empty without any.
    std::vector<u32> show(s32* width) const {
        s32 height = 0;
        SDL_GPUTexture* const texture = UpdateBackdropTexture(mLive.data(), width, &height);
        if (!texture) {
            return {};
        }
        EXPECT_EQ(height, 960);
        return readTexture(texture, static_cast<u32>(*width), static_cast<u32>(height));
    }

    ImageFolder mFolder;
    std::vector<u8> mReference = std::vector<u8>(WIDTH * ROWS * 3), mLive;
};

TEST_F(BackdropTest, WhatIsDrawnOverTheStillStaysVisible) {
    ASSERT_EQ(set(), 1);
    s32 width = 0;
    EXPECT_EQ(show(&width), std::vector<u32>(1280 * 960, SHARP));
    EXPECT_EQ(set(), 1) << "the same again";

    const u8 changed[] = {10, 20, 30};
    // The native pixel at (50, 100), three bytes for each.
    std::ranges::copy(changed, mLive.begin() + (100 * WIDTH + 50) * 3);
    const std::vector<u32> picture = show(&width);
    ASSERT_EQ(width, 1280);
    constexpr u32 COLOUR = OPAQUE | 30 << 16 | 20 << 8 | 10;
    // At 4 times the size, one native pixel becomes a block of 16, from (200, 400) to (203, 403).
    EXPECT_EQ(std::ranges::count(picture, COLOUR), 16);
    EXPECT_EQ(std::ranges::count(picture, SHARP), 1280 * 960 - 16);
    EXPECT_EQ(picture[400 * 1280 + 200], COLOUR);
    EXPECT_EQ(picture[403 * 1280 + 203], COLOUR);

    ASSERT_EQ(Vantic_VideoSetWidescreen(1), 0);
    const std::vector<u32> wide = show(&width);
    // (960 * 16 + 8) / 9 = 1707. The native picture takes 1280 of these columns, which leaves a
    // margin of (1707 - 1280) / 2 = 213.
    ASSERT_EQ(width, 1707);
    EXPECT_EQ(wide[400 * 1707 + 213 + 200], COLOUR) << "in the middle";
    Vantic_VideoSetWidescreen(0);
}

TEST_F(BackdropTest, ItStandsForItsOwnPictureOnly) {
    s32 width = 0;
    EXPECT_TRUE(show(&width).empty());
    ASSERT_EQ(set(), 1);
    Vantic_GpuSetSpriteAtlasesEnabled(0);
    EXPECT_TRUE(show(&width).empty());
    Vantic_GpuSetSpriteAtlasesEnabled(1);
    // The registered picture is 320 wide, so it doesn't stand for a display of 256.
    gGpu.display_size[0] = 256;
    EXPECT_TRUE(show(&width).empty());
    gGpu.display_size[0] = WIDTH;
    EXPECT_FALSE(show(&width).empty());

    EXPECT_EQ(set(WIDTH, 513, 0, 0), -1);
    // 280 + 224 + 9 = 513 lines, one more than the 512 allowed.
    EXPECT_EQ(set(WIDTH, ROWS, 280, 9), -1);
    EXPECT_EQ(set(0), -1);
    EXPECT_FALSE(show(&width).empty()) << "a refusal changes nothing";
    // Unlike a refusal, a file that can't be loaded removes what was registered before.
    EXPECT_EQ(Vantic_VideoSetRgb24Backdrop(mFolder.path("none.png").c_str(), mReference.data(), WIDTH, ROWS,
                                           TOP, TOP),
              0);
    EXPECT_TRUE(show(&width).empty());
    ASSERT_EQ(set(), 1);
    EXPECT_EQ(Vantic_VideoSetRgb24Backdrop(nullptr, nullptr, 0, 0, 0, 0), 0);
    EXPECT_TRUE(show(&width).empty());
}

} // namespace
