/*
 * Draws known pictures into video memory and checks what the capture functions give back, pixel by
 * pixel and in size. The fixture sets up a display of 320 by 240 in the global back-end state,
 * which the capture functions read, and puts the settings back after each test. The cases cover
 * the size and corners of a rendered frame, 24-bit reads that are answered from the copy on the
 * CPU's side, and the save and restore of the frame under a menu. Each also tries requests that
 * must be refused.
 */
#include "gpu_fixture.h"
#include "platform/sdl3_common/hooks.h"
#include "vantic/libgpu.h"
#include "vantic/libgpu/draw_ops.h"
#include "vantic/video.h"

#include <algorithm>
#include <cstdlib>
#include <memory>
#include <numeric>

namespace {

using Pixels = std::unique_ptr<u8, decltype(&std::free)>;

class CaptureTest : public GpuTest {
protected:
    void SetUp() override {
        GpuTest::SetUp();
        gGpu.display_size[0] = 320;
        gGpu.display_area[1] = 0;
        gGpu.disp_on = true;
    }
    // The settings live in global state that outlasts a test, so they are reset here, before the
    // base class takes down its part.
    void TearDown() override {
        Vantic_VideoSetWidescreen(0);
        Vantic_VideoSetInternalResolution(1);
        Vantic_VideoSetAntialiasing(0);
        Vantic_GpuSetVramCopy(0);
        gGpu.display_size[0] = 256;
        gGpu.display_rgb24 = gGpu.disp_on = false;
        GpuTest::TearDown();
    }

    // Red lands in the lowest byte: pure red reads as 0xFF and pure blue as 0xFF0000.
    static u32 rgb(const Pixels& pixels, s32 index) {
        const u8* at = pixels.get() + index * 3;
        return at[0] | at[1] << 8 | at[2] << 16;
    }
};

TEST_F(CaptureTest, ThePictureComesInTheSizeItIsDrawnIn) {
    struct Row {
        s32 resolution;
        bool antialiasing, widescreen;
        s32 width, height;
    };
    // Antialiasing must leave the size alone, and widescreen takes its width from the height: 240
    // lines give 427 columns.
    constexpr Row rows[] = {
        {1, false, false, 320, 240}, {3, false, false, 960, 720}, {2, true, false, 640, 480},
        {3, false, true, 1280, 720}, {1, false, true, 427, 240},
    };
    // Red on the left and blue on the right let the first and last pixel show a picture that is
    // shifted, cut or mirrored.
    const RECT left = {0, 0, 160, 240}, right = {160, 0, 160, 240};
    Draw_ClearImage(&left, 0xFF, 0, 0);
    Draw_ClearImage(&right, 0, 0, 0xFF);
    for (const Row& row : rows) {
        Vantic_VideoSetAntialiasing(row.antialiasing);
        Vantic_VideoSetInternalResolution(row.resolution);
        ASSERT_EQ(Vantic_VideoSetWidescreen(row.widescreen), 0);
        s32 width, height;
        const Pixels pixels(Vantic_VideoAllocRenderedFrame(&width, &height), std::free);
        ASSERT_TRUE(pixels);
        EXPECT_EQ(width, row.width);
        EXPECT_EQ(height, row.height);
        EXPECT_EQ(rgb(pixels, 0), 0xFFu);
        EXPECT_EQ(rgb(pixels, width * height - 1), 0xFF0000u);
    }

    // The 5 makes sure that the 0 checked below was really written.
    s32 width, height = 5;
    EXPECT_EQ(Vantic_VideoAllocRenderedFrame(nullptr, &height), nullptr);
    EXPECT_EQ(height, 0);
    gGpu.display_area[1] = 300;
    EXPECT_EQ(Vantic_VideoAllocRenderedFrame(&width, &height), nullptr);
    EXPECT_EQ(width, 0);
    gGpu.display_area[1] = 0;

    const Pixels vram(Vantic_VideoAllocVramDump(&width, &height), std::free);
    ASSERT_TRUE(vram);
    EXPECT_EQ(width * height, 1024 * 512);
    // Index 1024 + 160 is the second line at column 160, where the blue half begins; a wrong row
    // length would miss it.
    EXPECT_EQ(rgb(vram, 1024 + 160), 0xFF0000u);
}

TEST_F(CaptureTest, A24BitPictureNeedsTheGpuOnlyOnce) {
    constexpr s32 WORDS = 960;
    RECT rect = {0, 10, WORDS, 2};
    std::vector<u16> words(WORDS * 2);
    // The 1920 values run from 0x7F00 to 0x867F, so the top bit is clear in some words and set in
    // others, and both must survive the trip.
    std::iota(words.begin(), words.end(), 0x7F00);
    LoadImage(&rect, words.data());
    DrawSync(0);
    const auto holds = [&] {
        const Pixels pixels(Sdl3Common_ReadRgb24(0, 10, 640, 2), std::free);
        return pixels && std::memcmp(pixels.get(), words.data(), 640 * 3 * 2) == 0;
    };
    EXPECT_TRUE(holds());

    // What the GPU alone knows stays unseen: the words come from the copy.
    const RECT secret = {5, 10, 1, 1};
    Draw_ClearImage(&secret, 0xFF, 0xFF, 0xFF);
    EXPECT_TRUE(holds());
    // New words loaded by the program must show at once: a copy that did not follow LoadImage
    // would still give the old order.
    std::ranges::reverse(words);
    LoadImage(&rect, words.data());
    DrawSync(0);
    EXPECT_TRUE(holds());

    const Pixels odd(Sdl3Common_ReadRgb24(0, 10, 5, 1), std::free);
    ASSERT_TRUE(odd);
    EXPECT_EQ(std::memcmp(odd.get(), words.data(), 15), 0);
    constexpr s32 refused[][4] = {{0, 0, 683, 1},  {0, 0, 0, 1},  {0, 511, 8, 2},
                                  {1020, 0, 3, 1}, {-1, 0, 8, 1}, {0, 0, 8, 0}};
    for (const auto& [x, y, width, height] : refused) {
        EXPECT_EQ(Sdl3Common_ReadRgb24(x, y, width, height), nullptr) << x << ", " << y << ", " << width;
    }
}

TEST_F(CaptureTest, AMenuGivesBackTheFrameItCovered) {
    EXPECT_EQ(Vantic_VideoCopyMenuFrame(0, 0), 0) << "native video memory has no finer picture";
    Vantic_VideoSetInternalResolution(2);
    const RECT frame = {0, 272, 320, 240};
    const auto lastPixel = [] { return readTexture(gGpu.scaled_vram_render, 2048, 1024)[1023 * 2048 + 639]; };
    Draw_ClearImage(&frame, 0xFF, 0, 0);
    EXPECT_EQ(Vantic_VideoCopyMenuFrame(100, 0), 0);
    EXPECT_EQ(Vantic_VideoCopyMenuFrame(272, 0), 1);
    // Green stands for the menu drawn over the frame; red must be back after the restore.
    Draw_ClearImage(&frame, 0, 0xFF, 0);
    EXPECT_EQ(Vantic_VideoCopyMenuFrame(272, 1), 1);
    EXPECT_EQ(lastPixel(), 0xFFu);

    Vantic_VideoSetInternalResolution(3);
    EXPECT_EQ(Vantic_VideoCopyMenuFrame(272, 1), 0) << "saved at another resolution";
}

} // namespace
