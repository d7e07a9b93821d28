/*
 * Checks where the settings canvas lands in a window and how its picture looks once the GPU has
 * drawn it. The layout test calls buildOverlayPicture() and compares s_overlayLayout, which that
 * call fills. The GPU test needs its order: set the overlay up, open it, build, upload, then draw
 * over white and read the pixels back. The steps hand their results on through globals of `host`,
 * not through return values.
 */
#include "port/settings/overlay_picture.h"

#include "platform/sdl3_gpu/gpu_fixture.h"
#include "port/settings/overlay_gpu.h"
#include "port/settings/overlay_state.h"

#include <gtest/gtest.h>
#include <vector>

namespace {

using namespace host;

// The numbers follow from a centred canvas of 680 by 600 units. At 0.875 it is 595 by 525 pixels,
// and (1280 - 595) / 2 = 342.5 is cut to 342. A window smaller than the canvas gives negative
// offsets: (200 - 340) / 2 = -70.
TEST(OverlayPictureTest, TheCanvasFitsTheWindow) {
    const struct {
        s32 width, height;
        OverlayLayout layout;
    } rows[] = {
        {1280, 720, {0.875f, 342, 97, 595, 525}},
        {200, 100, {0.5f, -70, -100, 340, 300}},
        {7680, 4320, {2.5f, 2990, 1410, 1700, 1500}},
    };
    for (const auto& [width, height, layout] : rows) {
        ASSERT_TRUE(buildOverlayPicture(width, height));
        // Exact comparison works because 0.875, 0.5 and 2.5 have exact float values.
        EXPECT_EQ(s_overlayLayout.scale, layout.scale);
        EXPECT_EQ(s_overlayLayout.left, layout.left);
        EXPECT_EQ(s_overlayLayout.top, layout.top);
        EXPECT_EQ(s_overlayLayout.width, layout.width);
        EXPECT_EQ(s_overlayLayout.height, layout.height);
    }
    EXPECT_FALSE(buildOverlayPicture(0, 720));
}

/// Draws the overlay over a white picture, as the game's present does.
class OverlayGpuTest : public GpuTest {
protected:
    static constexpr u32 WIDTH = 640, HEIGHT = 480;

    static std::vector<u32> drawOverWhite() {
        SDL_GPUTexture* texture = CreateRgbaTexture(WIDTH, HEIGHT, SDL_GPU_TEXTUREUSAGE_COLOR_TARGET);
        SDL_GPUColorTargetInfo target = {};
        target.texture = texture;
        target.load_op = SDL_GPU_LOADOP_CLEAR;
        target.clear_color = {1, 1, 1, 1};
        SDL_GPURenderPass* pass = SDL_BeginGPURenderPass(AcquireCmd(), &target, 1, nullptr);
        Host_OverlayRenderGPU(AcquireCmd(), pass);
        SDL_EndGPURenderPass(pass);
        const std::vector<u32> pixels = readTexture(texture, WIDTH, HEIGHT);
        ReleaseTexture(texture);
        return pixels;
    }
};

TEST_F(OverlayGpuTest, ThePictureLiesOverTheDimmedGame) {
    Host_OverlayInitGPU(gGpu.sdl3_window, gGpu.device);
    s_overlayState = {.open = true};
    ASSERT_TRUE(buildOverlayPicture(WIDTH, HEIGHT));
    ASSERT_TRUE(uploadOverlayPicture(SDL_GPU_TEXTUREFORMAT_R8G8B8A8_UNORM));
    const std::vector<u32> pixels = drawOverWhite();
    // Red is the lowest byte of an RGBA pixel read as a little-endian u32.
    const auto red = [&](s32 x, s32 y) { return static_cast<s32>(pixels[y * WIDTH + x] & 0xFF); };
    EXPECT_NEAR(red(0, 0), 97, 1) << "38 % of white";
    EXPECT_NEAR(red(WIDTH - 1, HEIGHT - 1), 97, 1);
    // The panel's left edge, half way down.
    EXPECT_NEAR(red(s_overlayLayout.left - 1, HEIGHT / 2), 97, 1);
    EXPECT_NEAR(red(s_overlayLayout.left + 1, HEIGHT / 2), 22, 2);

    s_overlayState.open = false;
    // The uploaded picture is still there, but a closed overlay must leave the cleared white
    // alone.
    EXPECT_EQ(drawOverWhite()[0], 0xFFFFFFFF);
    Host_OverlayDestroyGPU();
}

} // namespace
