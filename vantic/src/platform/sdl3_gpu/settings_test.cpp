// The same scene at every internal resolution, and what is left when a resolution can't be had.
#include "gpu_fixture.h"
#include "picture_sheet/picture_sheet_fixture.h"
#include "vantic/libgpu/draw_ops.h"
#include "vantic/pgxp.h"
#include "vantic/video.h"

#include <utility>

namespace {

// The size at factor 1. The tests multiply it by the scale.
constexpr u32 SCALED_WIDTH = 1024, SCALED_HEIGHT = 512;

class VideoSettingsTest : public GpuTest {
protected:
    // gGpu outlives a test, so the settings are put back. Culling is switched on by hand, because
    // ApplyPreciseVertices switches it off whenever geometry correction is off.
    void TearDown() override {
        Vantic_VideoSetInternalResolution(1);
        Vantic_VideoSetEffectGeometryCorrection(0);
        Vantic_PgxpSetCulling(1);
        ResetPlatform();
        GpuTest::TearDown();
    }

    /// The enlarged sheet at native size again: a pixel that its block doesn't repeat comes out changed.
    static SheetPixels reduce(u32 scale) {
        const u32 width = SCALED_WIDTH * scale;
        const std::vector<u32> enlarged = readTexture(gGpu.scaled_vram_render, width, SCALED_HEIGHT * scale);
        SheetPixels pixels(SCALED_WIDTH * SCALED_HEIGHT);
        for (u32 y = 0; y < SCALED_HEIGHT; y++) {
            for (u32 x = 0; x < SCALED_WIDTH; x++) {
                // The upper left pixel of the block that stands for one native pixel. At scale 2,
                // x = 3 and y = 1 give index 1 * 2 * 2048 + 3 * 2 = 4102.
                const u32* block = &enlarged[y * scale * width + x * scale];
                bool isEven = true;
                for (u32 i = 0; i < scale * scale; i++) {
                    // Walks the block row by row: at scale 2, i = 3 is row 1, column 1.
                    isEven &= block[i / scale * width + i % scale] == *block;
                }
                u16& pixel = pixels[y * SCALED_WIDTH + x];
                ConvertRgba8888ToRgb5551(reinterpret_cast<const u8*>(block), &pixel, 1);
                // Flipping all bits makes sure that the result differs from the colour the block
                // began with.
                pixel ^= isEven ? 0 : 0xFFFF;
            }
        }
        return pixels;
    }
};

TEST_F(VideoSettingsTest, ARaisedSheetRepeatsWhatIsDrawnOneToOne) {
    const SheetPixels native = drawPictureSheet({});
    for (const s32 scale : {2, 4}) {
        ASSERT_EQ(Vantic_VideoSetInternalResolution(scale), 0);
        // The native sheet has to stay the same at a raised resolution, as only the enlarged copy
        // may gain detail.
        EXPECT_EQ(comparePictureSheets(native, drawPictureSheet({})), "") << "scale " << scale;
        const std::string refined = comparePictureSheets(native, reduce(static_cast<u32>(scale)));
        EXPECT_NE(refined.find("command 2"), std::string::npos) << "polygons have finer edges";
        for (const char* rectangles : {"command 6", "command 7", "outside the cells"}) {
            EXPECT_EQ(refined.find(rectangles), std::string::npos) << "scale " << scale << '\n' << refined;
        }
    }
}

TEST_F(VideoSettingsTest, EachSettingOfTheDrawingChangesAPrecisePolygon) {
    // A quarter of a page, its texels all unlike their neighbours, on a triangle that leans away.
    std::vector<u16> texels(64 * 64);
    for (size_t i = 0; i < texels.size(); i++) {
        // The remainder is taken before the sum, so texels run from 0x0421 to at most 0x7420: none
        // is 0 and bit 15 stays clear. Texel 1 is 0x0421 + 2741 = 0x0ED6.
        texels[i] = static_cast<u16>(0x0421 + i * 2741 % 0x7000);
    }
    const RECT texture = {512, 256, 64, 64};
    const auto draw = [&] {
        // Changing a setting runs ApplyPreciseVertices, which may switch this off. Switching it on
        // for each picture leaves the setting under test as the only difference.
        Vantic_PgxpSetActive(1);
        Draw_SetAreaStart(0, 0);
        Draw_SetAreaEnd(319, 239);
        Draw_SetTexpageMode(0x200); // dithered
        Draw_LoadImage(&texture, texels.data());
        const RECT all = {0, 0, 320, 240};
        Draw_ClearImage(&all, 0, 0, 0);
        // Words 1, 3 and 5 are the corners, with y in the upper half and x in the lower: 10 << 16
        // | 90 is x 90, y 10. The words between them hold the texture coordinates.
        u64 words[] = {0x24706050,           10 << 16 | 10, 0x0000, 10 << 16 | 90,
                       0x118 << 16 | 0x003F, 90 << 16 | 10, 0x3F00};
        // The same corners with fractions and a depth. The depths differ, so correcting the
        // perspective has something to change.
        const float corners[][3] = {{10.25f, 10.5f, 300}, {90.25f, 10.5f, 900}, {10.25f, 90.5f, 600}};
        for (s32 i = 0; i < 3; i++) {
            u64& word = words[1 + 2 * i];
            Vantic_GteStorePgxpVertex(&word, static_cast<u32>(word), corners[i][0], corners[i][1],
                                      corners[i][2]);
        }
        Draw_PushPrim(words, 7);
        Draw_FlushBuffer();
        return readTexture(gGpu.scaled_vram_render, SCALED_WIDTH * 2, SCALED_HEIGHT * 2);
    };
    ASSERT_EQ(Vantic_VideoSetInternalResolution(2), 0);
    const std::vector<u32> plain = draw();
    // The same drawing twice has to match exactly, or a difference further down would prove
    // nothing.
    EXPECT_TRUE(draw() == plain);
    const struct {
        const char* name;
        s32 (*set)(s32);
    } settings[] = {
        {"geometry correction", Vantic_VideoSetGeometryCorrection},
        {"filtering", Vantic_VideoSetModelFiltering},
        {"dithering off", Vantic_VideoSetDitheringMode},
    };
    for (const auto& setting : settings) {
        setting.set(1);
        EXPECT_FALSE(draw() == plain) << setting.name;
        // Switched off again, so that each setting is compared with the plain picture on its own.
        setting.set(0);
    }
}

TEST_F(VideoSettingsTest, TheEnlargedVramExistsAsLongAsSomethingNeedsIt) {
    const auto isScaled = [](u32 factor) { return gGpu.scaled_vram_render && gGpu.internal_res == factor; };
    EXPECT_EQ(Vantic_VideoSetInternalResolution(0), -1);
    EXPECT_EQ(Vantic_VideoSetInternalResolution(9), -1);
    EXPECT_EQ(gGpu.scaled_vram_render, nullptr);

    // Ends exactly in the lower right corner, 1000 + 24 = 1024 and 500 + 12 = 512, so the last
    // pixel read back below is red.
    const RECT rect = {1000, 500, 24, 12};
    Draw_ClearImage(&rect, 0xFF, 0, 0);
    Vantic_VideoSetGeometryCorrection(1);
    EXPECT_TRUE(isScaled(1));
    EXPECT_EQ(pgxp_active, 1);
    EXPECT_EQ(readTexture(gGpu.scaled_vram_render, 1024, 512).back(), 0xFFu) << "it starts with the picture";

    Vantic_VideoSetInternalResolution(2);
    Vantic_VideoSetAntialiasing(1);
    // 2x with antialiasing is 2 << 1 = 4 inside, while the getter still says 2.
    EXPECT_TRUE(isScaled(4));
    EXPECT_EQ(Vantic_VideoGetInternalResolution(), 2u);
    Vantic_VideoSetAntialiasing(0);
    Vantic_VideoSetGeometryCorrection(0);
    EXPECT_TRUE(isScaled(2));
    EXPECT_EQ(pgxp_active, 0);

    // Makes a menu snapshot, so that its release along with the enlarged copy can be seen below.
    ASSERT_EQ(Vantic_VideoCopyMenuFrame(0, 0), 1);
    Vantic_VideoSetInternalResolution(1);
    EXPECT_EQ(gGpu.scaled_vram_render, nullptr);
    EXPECT_EQ(gGpu.menu_snapshot, nullptr);
}

TEST_F(VideoSettingsTest, ARefusedResolutionLeavesTheOneInUse) {
    const auto requestInVain = [](s32 factor) {
        // The commands recorded so far still need the device, so they are sent before it is taken
        // away.
        ASSERT_TRUE(SubmitCmdAndWait());
        // Without a device no texture can be made, which stands for a refusal. It is put back
        // before anything else uses it.
        SDL_GPUDevice* device = std::exchange(gGpu.device, nullptr);
        Vantic_VideoSetInternalResolution(factor);
        gGpu.device = device;
    };
    // Written straight to the fields, so nothing is applied before the request. That asks for 2 <<
    // 1 = 4, then _fallBack tries 1, fails again and clears the refinements.
    gGpu.set_model_filtering = gGpu.set_antialiasing = true;
    requestInVain(2);
    EXPECT_EQ(Vantic_VideoGetInternalResolution(), 1u);
    EXPECT_FALSE(Vantic_VideoGetModelFiltering() || Vantic_VideoGetAntialiasing());

    // Makes a pair at 1 << 1 = 2. The request for 4 then needs 8 and is refused, so
    // set_internal_res returns to 2 >> 1 = 1 and the texture stays the same one.
    Vantic_VideoSetAntialiasing(1);
    SDL_GPUTexture* vram = gGpu.scaled_vram_render;
    requestInVain(4);
    EXPECT_TRUE(vram && vram == gGpu.scaled_vram_render);
    EXPECT_EQ(gGpu.set_internal_res, 1u);
    EXPECT_TRUE(gGpu.antialiasing && gGpu.set_antialiasing);
}

TEST_F(VideoSettingsTest, RequestsWaitForTheWindow) {
    // With the platform down, the getter repeats the request while internal_res stays at 1. After
    // the start, ApplyDisplayPendingChanges has to carry it out.
    QuitPlatform();
    Vantic_VideoSetInternalResolution(3);
    EXPECT_EQ(Vantic_VideoGetInternalResolution(), 3u);
    EXPECT_EQ(gGpu.internal_res, 1u);
    ASSERT_TRUE(InitPlatform());
    ApplyDisplayPendingChanges();
    EXPECT_EQ(Vantic_VideoGetInternalResolution(), 3u);
    EXPECT_NE(gGpu.scaled_vram_render, nullptr);
}

} // namespace
