/*
 * Draws a triangle at a raised internal resolution, captures it, clears the buffer and checks that
 * restoring brings back the same rendered frame. The comparison uses the video layer's rendered
 * output, so detail finer than a native pixel counts.
 */
#include "main/flow/area_frame.h"

#include "main/frame/display.h"
#include "platform/sdl3_gpu/gpu_fixture.h"
#include "vantic/libgpu.h"
#include "vantic/video.h"

#include <cstdlib>

namespace {

class AreaFrame : public GpuTest {
protected:
    static std::vector<u8> shown() {
        s32 width, height;
        u8* pixels = Vantic_VideoAllocRenderedFrame(&width, &height);
        EXPECT_TRUE(pixels);
        // A failed allocation gives an empty vector, and width and height are then not read.
        std::vector<u8> picture(pixels, pixels + (pixels ? width * height * 3 : 0));
        std::free(pixels);
        return picture;
    }
};

} // namespace

TEST_F(AreaFrame, KeepsItsDetailAtARaisedResolution) {
    Vantic_VideoSetInternalResolution(2);
    DISPENV display = {};
    display.disp = {0, 272, DISPLAY_WIDTH, DISPLAY_HEIGHT};
    PutDispEnv(&display);
    SetDispMask(1);
    DRAWENV draw = {};
    draw.clip = display.disp;
    draw.ofs[1] = 272;
    // The triangle goes into the very buffer that is being displayed, which dfe has to permit.
    draw.dfe = 1;
    PutDrawEnv(&draw);
    // Its slope has steps of half a pixel.
    POLY_F3 slope = {};
    SetPolyF3(&slope);
    slope.r0 = 200;
    slope.x0 = slope.y0 = slope.y1 = slope.x2 = 0;
    slope.x1 = 319;
    slope.y2 = 201;
    DrawPrim(&slope);
    DrawSync(0);
    const std::vector<u8> before = shown();

    // Index 0 captures from row 272 and index 1 below restores to it, so both calls meet the
    // displayed buffer.
    gfxCaptureAreaFrame(0, 0, 0, 0x10000);
    RECT covered = display.disp;
    ClearImage(&covered, 0, 0, 0);
    DrawSync(0);
    EXPECT_NE(shown(), before);
    gfxRestoreAreaFrame(0, 0, 1);
    DrawSync(0);
    EXPECT_EQ(shown(), before);
    Vantic_VideoSetInternalResolution(1);
}
