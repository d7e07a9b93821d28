/*
 * Checks how the shown picture is fitted to a window and which part of video memory it takes. A
 * table test covers the fitting arithmetic alone, while the fixture paints video memory red and
 * green, presents into the capture texture and turns single lines of the result into runs of
 * colour. The settings live in the global gGpu, so the fixture's tests change them freely and rely
 * on its teardown to put them back. The last two tests watch the frame count of a hidden device
 * and the overlay callbacks across a restart.
 */
#include "gpu_fixture.h"
#include "platform/sdl3_common/hooks.h"
#include "vantic/video.h"

#include <algorithm>

namespace {

constexpr u32 BLACK = 0xFF000000, RED = 0xFF0000FF, GREEN = 0xFF00FF00;
constexpr s32 DISPLAY_Y = 272;

TEST(PresentTest, ThePictureIsCentredBetweenBars) {
    constexpr float standard = 4.0f / 3;
    struct Row {
        float aspect;
        s32 width, height;
        SDL_FRect expected;
    };
    // The bars share what is left over, rounded down: in 1000 x 1001 the picture is 750 high, and
    // half of the other 251 lines puts its top at 125. In 1 x 1000 an aspect of 2 would make it
    // half a pixel high, and one whole pixel is expected instead.
    constexpr Row rows[] = {
        {standard, 1920, 1080, {240, 0, 1440, 1080}},
        {standard, 1280, 960, {0, 0, 1280, 960}},
        {standard, 1000, 1001, {0, 125, 1000, 750}},
        {16.0f / 9, 1280, 960, {0, 120, 1280, 720}},
        {2, 1, 1000, {0, 499, 1, 1}},
        {standard, 0, 100, {0, 0, 0, 100}},
    };
    for (const Row& row : rows) {
        SDL_FRect place;
        FitGameToWindow(&place, row.aspect, row.width, row.height);
        EXPECT_TRUE(SDL_RectsEqualFloat(&place, &row.expected))
            << row.width << " x " << row.height << ": " << place.x << ", " << place.y << ", " << place.w
            << " x " << place.h;
    }
}

/// Presents into the capture texture in place of a window. Video memory is red, and green in its right half.
class PresentedPictureTest : public GpuTest {
protected:
    void SetUp() override {
        GpuTest::SetUp();
        if (!hasGpu()) {
            return;
        }
        gGpu.disp_on = true;
        gGpu.display_size[0] = 320;
        // The display shows columns 352 to 671, so its middle falls on column 512, where red turns
        // into green.
        gGpu.display_area[0] = 512 - 160;
        gGpu.display_area[1] = DISPLAY_Y;
        _fillVram();
    }

    void TearDown() override {
        // gGpu outlives the fixture, so whatever a test has changed would otherwise reach the next
        // one.
        gGpu.disp_on = gGpu.debug_show_vram = false;
        Vantic_VideoSetAntialiasing(0);
        gGpu.aspect_mode = 0;
        gGpu.display_size[0] = 256;
        gGpu.display_area[0] = gGpu.display_area[1] = 0;
        GpuTest::TearDown();
    }

    static std::vector<u32> present(s32 width, s32 height) {
        EXPECT_TRUE(EnsureTexture(gGpu.ws_capture, gGpu.ws_capture_width, gGpu.ws_capture_height,
                                  static_cast<u32>(width), static_cast<u32>(height),
                                  SDL_GPU_TEXTUREUSAGE_SAMPLER | SDL_GPU_TEXTUREUSAGE_COLOR_TARGET));
        // The flag is up for this one call, so that later presents don't go to the capture
        // texture.
        gGpu.ws_capture_active = true;
        PlatformBackend_Present();
        gGpu.ws_capture_active = false;
        return readTexture(gGpu.ws_capture, static_cast<u32>(width), static_cast<u32>(height));
    }

    /// One line of the picture as runs of colours, from the left.
    struct Run {
        u32 colour;
        s64 length;
        bool operator==(const Run&) const = default;
    };
    static std::vector<Run> runs(const std::vector<u32>& pixels, s32 width, s32 line) {
        std::vector<Run> found;
        // A run ends at the first pixel unlike its own first one, so red, red, green gives {RED,
        // 2} and {GREEN, 1}. The lengths of a line add up to its width.
        for (auto at = pixels.begin() + line * width, end = at + width; at != end;) {
            const auto next = std::find_if(at, end, [at](u32 colour) { return colour != *at; });
            found.push_back({*at, next - at});
            at = next;
        }
        return found;
    }

private:
    static void _fillVram() {
        auto* pixels =
            static_cast<u32*>(SDL_MapGPUTransferBuffer(gGpu.device, gGpu.tex_upload_transfer, true));
        for (s32 n = 0; n < 1024 * 512; n++) {
            pixels[n] = n % 1024 < 512 ? RED : GREEN;
        }
        // SDL wants the buffer unmapped before an upload from it is recorded.
        SDL_UnmapGPUTransferBuffer(gGpu.device, gGpu.tex_upload_transfer);
        SDL_GPUTextureTransferInfo source = {};
        source.transfer_buffer = gGpu.tex_upload_transfer;
        SDL_GPUTextureRegion target = {};
        target.texture = gGpu.vram_render;
        target.w = 1024;
        target.h = 512;
        target.d = 1;
        SDL_GPUCopyPass* pass = SDL_BeginGPUCopyPass(AcquireCmd());
        SDL_UploadToGPUTexture(pass, &source, &target, false);
        SDL_EndGPUCopyPass(pass);
    }
};

TEST_F(PresentedPictureTest, TheDisplayAreaFillsItsShareOfTheWindow) {
    using Runs = std::vector<Run>;
    // At 4:3 a height of 540 gives a width of 720, which leaves 120 on either side. The 320
    // columns are stretched to 720, half of them red.
    EXPECT_EQ(runs(present(960, 540), 960, 270),
              (Runs{{BLACK, 120}, {RED, 360}, {GREEN, 360}, {BLACK, 120}}));

    // Now 240 columns from 352 on are shown, 160 red and 80 green. At twice their size they fill
    // 480 of the 960 pixels.
    gGpu.aspect_mode = 1;
    gGpu.display_size[0] = 240;
    EXPECT_EQ(runs(present(960, 480), 960, 0), (Runs{{BLACK, 240}, {RED, 320}, {GREEN, 160}, {BLACK, 240}}))
        << "square pixels";

    // The same runs are expected as before, so the edge between the colours must stay sharp.
    Vantic_VideoSetAntialiasing(1);
    EXPECT_EQ(runs(present(960, 480), 960, 0), (Runs{{BLACK, 240}, {RED, 320}, {GREEN, 160}, {BLACK, 240}}));

    gGpu.debug_show_vram = true;
    EXPECT_EQ(runs(present(800, 600), 800, 300), (Runs{{RED, 400}, {GREEN, 400}}));
    EXPECT_EQ(runs(present(800, 600), 800, 99), (Runs{{BLACK, 800}}));

    // The view of video memory is still on here, and a display that is off must win over it.
    gGpu.disp_on = false;
    EXPECT_EQ(runs(present(800, 600), 800, 300), (Runs{{BLACK, 800}}));
}

TEST_F(PresentedPictureTest, AnAreaBeyondVideoMemoryShowsWhatThereIs) {
    gGpu.display_area[0] = 1000;
    EXPECT_EQ(present(320, 240)[0], GREEN);
    gGpu.display_area[1] = 512;
    EXPECT_EQ(present(320, 240)[0], BLACK);
}

TEST_F(PresentedPictureTest, AHiddenDeviceDrawsWithoutPresenting) {
    EXPECT_FALSE(gGpu.swapchain_ok);
    EXPECT_EQ(Vantic_VideoGetVsyncMode(), 3);
    ApplyDisplayPendingChanges();
    EXPECT_FALSE(gGpu.is_window_visible);
    // An argument of -1 reads the count without adding to it, so the five waits below account for
    // the whole difference.
    const s32 blanks = Vantic_VideoVSync(-1);
    for (s32 picture = 0; picture < 5; picture++) {
        Vantic_VideoVSync(0);
    }
    EXPECT_EQ(Vantic_VideoVSync(-1), blanks + 5);
    EXPECT_FALSE(gGpu.frame_presented);
    EXPECT_EQ(gGpu.pending_cmd, nullptr);
}

TEST_F(PresentedPictureTest, TheOverlayMeetsTheDeviceAndItsEnd) {
    // The callbacks capture nothing, so their counters must be static, and they are set to zero
    // here in case the test runs more than once in a process.
    static s32 started, ended;
    started = ended = 0;
    const auto oldInit = Vantic_OverlayInit_SDL3GPU([](SDL_Window* window, SDL_GPUDevice* device) {
        EXPECT_TRUE(window && device);
        started++;
    });
    // This counts a call only while the device still exists, so the overlay must be told before
    // the device goes.
    const auto oldDestroy = Vantic_OverlayDestroyCB([] { ended += gGpu.device != nullptr; });
    EXPECT_EQ(started, 1) << "the back end runs already";
    ResetPlatform();
    EXPECT_EQ(ended, 1);
    EXPECT_TRUE(InitPlatform());
    EXPECT_EQ(started, 2);
    Vantic_OverlayInit_SDL3GPU(oldInit);
    Vantic_OverlayDestroyCB(oldDestroy);
}

} // namespace
