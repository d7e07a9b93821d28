// The GPU must leave the same pixels in video memory as the software rasterizer, which gets every command
// too.
#include "gpu_fixture.h"
#include "picture_sheet/picture_sheet_fixture.h"
#include "vantic/libgpu.h"
#include "vantic/libgpu/draw_ops.h"

#include <algorithm>
#include <numeric>
#include <random>

namespace {

// Sends random and handmade commands down two paths, the Draw_ functions and their Software_
// twins, and counts the pixels in which video memory differs. The fixture's helpers repeat a
// command on both sides, so that the two states stay in step, and differences() reads the GPU's
// result back and compares. RandomCommands supplies noise and primitives from a fixed seed, so a
// sequence can be run again. Some tests compare the GPU with itself instead: batched against
// unbatched drawing, and enlarged video memory against the native one.
constexpr RECT ALL = {0, 0, VRAM_WIDTH, VRAM_HEIGHT};

// Drives both renderers from the same calls. A test that needs a state on both sides must use
// these helpers, because a bare Draw_ call leaves the rasterizer's state behind.
class GpuDrawingTest : public GpuTest {
protected:
    void SetUp() override {
        GpuTest::SetUp();
        if (!hasGpu()) {
            return;
        }
        SoftwareRasterizer_Reset();
        setArea(0, 0, VRAM_WIDTH - 1, VRAM_HEIGHT - 1);
        setMode(0);
        setMask(false);
        // The rasterizer gets neither offset nor window here, so both have to be zero after its
        // reset above.
        Draw_SetOffset(0, 0);
        Draw_SetTextureWindow(0, 0, 0, 0);
    }

    // These settings live in the global gGpu and would otherwise carry over into the next test.
    void TearDown() override {
        gGpu.widescreen = gGpu.ws_native_polygons = false;
        gGpu.display_size[0] = 256;
        gGpu.internal_res = gGpu.set_internal_res = 1;
        GpuTest::TearDown();
    }

    // Right and bottom are inclusive: (0, 0, 9, 9) is an area of 10 by 10 pixels.
    void setArea(s32 left, s32 top, s32 right, s32 bottom) {
        Draw_SetAreaStart(left, top);
        Draw_SetAreaEnd(right, bottom);
        Software_SetAreaStart(left, top);
        Software_SetAreaEnd(right, bottom);
    }
    void setMode(u32 word) {
        Draw_SetTexpageMode(word);
        Software_SetTexpageMode(word);
    }
    void setMask(bool on) {
        Draw_SetMask(on, 0);
        Software_SetMask(on, 0);
    }
    void setWindow(u32 maskX, u32 maskY, u32 offsetX, u32 offsetY) {
        Draw_SetTextureWindow(maskX, maskY, offsetX, offsetY);
        Software_SetTextureWindow(maskX, maskY, offsetX, offsetY);
    }
    void load(const RECT& rect, const std::vector<u16>& pixels) {
        Draw_LoadImage(&rect, pixels.data());
        Software_LoadImage(&rect, pixels.data());
    }
    void clear(const RECT& rect, u8 red, u8 green, u8 blue) {
        Draw_ClearImage(&rect, red, green, blue);
        Software_ClearImage(&rect, red, green, blue);
    }
    void move(const RECT& rect, s32 x, s32 y) {
        Draw_MoveImage(&rect, x, y);
        Software_MoveImage(&rect, x, y);
    }
    // Both sides must report the whole list as consumed. A shorter count would mean that a
    // command's length was read differently from how the test built it.
    void push(const std::vector<u64>& words) {
        const s32 length = static_cast<s32>(words.size());
        EXPECT_EQ(Draw_PushPrim(words.data(), length), length);
        EXPECT_EQ(Software_PushPrim(words.data(), length), length);
    }

    static std::vector<u16> vram() {
        std::vector<u16> pixels(VRAM_WIDTH * VRAM_HEIGHT);
        EXPECT_TRUE(Draw_StoreImage(&ALL, pixels.data()));
        return pixels;
    }
    /// How many pixels differ between the two. The rasterizer then takes over the GPU's.
    static s64 differences() {
        const std::vector<u16> actual = vram();
        u16* expected = SoftwareRasterizer_GetVram();
        s64 count = 0;
        for (s32 i = 0; i < VRAM_WIDTH * VRAM_HEIGHT; i++) {
            count += actual[i] != expected[i];
        }
        // Without this, a pixel that went wrong once would be counted again by later calls, and
        // could spread through textures and blending.
        std::ranges::copy(actual, expected);
        return count;
    }

    /// Gives video memory an enlarged copy.
    [[nodiscard]] static bool raiseResolution(u32 scale) {
        // The old textures go before their pointers are replaced. At scale 1 none are created, and
        // drawing has the native video memory alone.
        ReleaseTexture(gGpu.scaled_vram_render);
        ReleaseTexture(gGpu.scaled_blend_sample);
        gGpu.internal_res = gGpu.set_internal_res = scale;
        if (scale == 1) {
            return true;
        }
        constexpr SDL_GPUTextureUsageFlags usage =
            SDL_GPU_TEXTUREUSAGE_SAMPLER | SDL_GPU_TEXTUREUSAGE_COLOR_TARGET;
        gGpu.scaled_vram_render = CreateRgbaTexture(VRAM_WIDTH * scale, VRAM_HEIGHT * scale, usage);
        gGpu.scaled_blend_sample = CreateRgbaTexture(VRAM_WIDTH * scale, VRAM_HEIGHT * scale, usage);
        return gGpu.scaled_vram_render && gGpu.scaled_blend_sample;
    }
    /// How many pixels of the enlarged video memory aren't those of the native one.
    static s64 refinedPixels() {
        const u32 scale = gGpu.internal_res, width = VRAM_WIDTH * scale, height = VRAM_HEIGHT * scale;
        std::vector<u32> native(VRAM_WIDTH * VRAM_HEIGHT);
        EXPECT_TRUE(DownloadVramRegionAsRGBA8888(0, 0, VRAM_WIDTH, VRAM_HEIGHT,
                                                 reinterpret_cast<u8*>(native.data())));
        const std::vector<u32> enlarged = readTexture(gGpu.scaled_vram_render, width, height);
        s64 count = 0;
        for (u32 y = 0; y < height; y++) {
            for (u32 x = 0; x < width; x++) {
                // An enlarged pixel is held against the native one it lies in: at scale 2, (5, 3)
                // belongs to (2, 1). The division by scale has to come before the multiplication
                // by the width, so that it drops the remainder.
                count += enlarged[y * width + x] != native[y / scale * VRAM_WIDTH + x / scale];
            }
        }
        return count;
    }
};

// Packs two 16-bit halves as GPU commands take them, x below y: (10, 20) becomes 0x0014000A. The
// masks keep a negative x from spilling into y. Sizes use the same form.
u64 _xy(s32 x, s32 y) {
    return static_cast<u32>(y & 0xFFFF) << 16 | static_cast<u32>(x & 0xFFFF);
}

// The casts are needed because braces don't accept a narrowing from s32 to s16.
RECT _rect(s32 x, s32 y, s32 w, s32 h) {
    return {static_cast<s16>(x), static_cast<s16>(y), static_cast<s16>(w), static_cast<s16>(h)};
}

// Makes commands from a seeded generator. Two objects with the same seed give the same sequence if
// they are asked for the same things in the same order, which the test of batching relies on.
class RandomCommands {
public:
    explicit RandomCommands(u32 seed) : random_(seed) {}

    // Gives 0 to limit - 1; the limit must not be 0.
    s32 below(u32 limit) { return static_cast<s32>(random_() % limit); }
    std::vector<u16> pixels() {
        std::vector<u16> noise(VRAM_WIDTH * VRAM_HEIGHT);
        // About a quarter of the pixels are 0, the value that textures treat as transparent, so
        // that sprites with holes occur too.
        std::ranges::generate(noise, [&] { return below(4) ? static_cast<u16>(random_()) : u16{0}; });
        return noise;
    }
    u32 drawMode() { return (random_() & 0x3EF) | LOWER_HALF; }

    /// Any drawing command within 220 by 50 pixels. Its texture and palette lie in the lower half.
    std::vector<u64> primitive(s32 left, s32 top) {
        // Codes run from 0x20 to 0x7F: polygons below 0x40, lines below 0x60, then rectangles. Bit
        // 0x10 means shading for the first two only, as rectangles use it for their size.
        const u32 code = 0x20 + below(0x60);
        const bool isShaded = code & 0x10 && code < 0x60,
                   isTextured = code & 4 && (code < 0x40 || code >= 0x60);
        const bool isMany = code & 8;
        // Examples: 0x24 has 3 points, 0x2C has 4, 0x40 has 2, 0x48 has 3, 0x4C has 4 and 0x64 has
        // 1.
        const s32 points = code >= 0x60   ? 1
                           : code >= 0x40 ? (!isMany    ? 2
                                             : code & 4 ? 4
                                                        : 3)
                           : isMany       ? 4
                                          : 3;
        std::vector<u64> words = {code << 24 | (below(3) ? _colour() : 0x808080)};
        for (s32 point = 0; point < points; point++) {
            // The first point's colour shares the command word, so only later points bring their
            // own. A shaded, textured quad, 0x3C, thus takes 1 + 3 colours + 4 places + 4 texture
            // words = 12.
            if (point > 0 && isShaded) {
                words.push_back(_colour());
            }
            words.push_back(_xy(left + below(220), top + below(50)));
            if (isTextured) {
                // The line goes above bit 6, the column counts in 16 pixels. The last column is 47
                // * 16 = 752, so even 256 colours end before the right edge of video memory.
                const u32 palette = (256 + below(256)) << 6 | below(48);
                words.push_back(below(0x10000) | (point == 0 ? palette : drawMode() & 0x1FF) << 16);
            }
        }
        // With both size bits clear, a rectangle has a free size and needs one more word. Widths
        // and heights of 0 occur as well.
        if (code >= 0x60 && !(code & 0x18)) {
            words.push_back(_xy(below(70), below(30)));
        } else if (code >= 0x40 && code < 0x60 && isMany) {
            // A line of several points has no count and ends at this word.
            words.push_back(0x55555555);
        }
        return words;
    }

private:
    static constexpr u32 LOWER_HALF = 0x10;

    u32 _colour() { return random_() & 0xFFFFFF; }

    std::mt19937 random_;
};

TEST_F(GpuDrawingTest, ThePictureSheetIsTheSame) {
    EXPECT_EQ(comparePictureSheets(drawPictureSheet(softwareDrawing()), drawPictureSheet({})), "");
}

TEST_F(GpuDrawingTest, PrimitivesOfEveryKindLeaveTheSamePixels) {
    RandomCommands random(4);
    load(ALL, random.pixels());
    s64 wrong = 0;
    for (s32 round = 0; round < 40; round++) {
        const s32 left = random.below(800), top = random.below(200);
        setArea(left, top, left + 200 + random.below(20), top + 40 + random.below(10));
        setMask(random.below(6) == 0);
        for (s32 i = 0; i < 60; i++) {
            setMode(random.drawMode());
            if (random.below(8) == 0) {
                setWindow(random.below(32), random.below(32), random.below(32), random.below(32));
            }
            push(random.primitive(left, top));
        }
        Draw_FlushBuffer();
        wrong += differences();
    }
    // The GPU's interpolation is not exact: where a triangle is thin, a texel or colour may be the next one.
    EXPECT_LE(wrong, 20) << "of 380,000 pixels";
}

TEST_F(GpuDrawingTest, APictureDoesNotDependOnWhatIsDrawnTogether) {
    gGpu.display_size[0] = 320;
    for (const u32 scale : {1u, 2u}) {
        ASSERT_TRUE(raiseResolution(scale));
        for (const bool isWide : {false, true}) {
            gGpu.widescreen = gGpu.ws_native_polygons = isWide;
            std::vector<u32> pictures[2];
            for (const bool isTogether : {false, true}) {
                RandomCommands random(7);
                // Reloading all of video memory and restarting the seed gives both passes the same
                // start. Index 0 then holds the picture drawn one primitive at a time, index 1 the
                // one drawn in batches.
                load(ALL, random.pixels());
                setArea(30, 10, 250, 70);
                for (s32 i = 0; i < 150; i++) {
                    setMode(random.drawMode());
                    push(random.primitive(30, 10));
                    if (!isTogether) {
                        Draw_FlushBuffer();
                    }
                }
                Draw_FlushBuffer();
                pictures[isTogether] = readTexture(scale > 1 ? gGpu.scaled_vram_render : gGpu.vram_render,
                                                   VRAM_WIDTH * scale, VRAM_HEIGHT * scale);
            }
            EXPECT_TRUE(pictures[0] == pictures[1]) << "scale " << scale << ", widescreen " << isWide;
        }
    }
}

TEST_F(GpuDrawingTest, ImagesMoveAndFillTheSamePixels) {
    RandomCommands random(5);
    const std::vector<u16> noise = random.pixels();
    load(ALL, noise);
    for (s32 i = 0; i < 200; i++) {
        const s32 x = random.below(1024), y = random.below(512), w = random.below(100), h = random.below(60);
        switch (random.below(4)) {
        case 0:
            // Fills may start left of or above video memory and, like moves, run past its far
            // edges. Loads are kept inside, since one that sticks out is refused, as the end of
            // this test checks.
            clear(_rect(x - 50, y - 20, w, h), random.below(256), random.below(256), random.below(256));
            break;
        case 1:
            load(_rect(std::min(x, 1024 - w), std::min(y, 512 - h), w, h), noise);
            break;
        case 2:
            // Shifts of at most 4 pixels either way make source and target overlap.
            move(_rect(x, y, w, h), x + random.below(9) - 4, y + random.below(9) - 4);
            break;
        default:
            move(_rect(x, y, w, h), random.below(1024), random.below(512));
        }
    }
    EXPECT_EQ(differences(), 0);

    std::vector<u16> outside(200, 0x1234);
    const RECT beyond = {1000, 0, 100, 2};
    // Columns 1000 to 1099 pass the edge at 1024. The rasterizer isn't given this load, so equal
    // pixels mean that the GPU's side dropped it whole.
    Draw_LoadImage(&beyond, outside.data());
    EXPECT_EQ(differences(), 0);
    EXPECT_FALSE(Draw_StoreImage(&beyond, outside.data()));
    EXPECT_EQ(outside, std::vector<u16>(200, 0x1234));
}

// Needs no fixture, and goes through all 65,536 values of a 16-bit pixel.
TEST(GpuColourTest, EveryColourComesBack) {
    std::vector<u16> colours(0x10000), back(0x10000);
    std::iota(colours.begin(), colours.end(), 0);
    std::vector<u8> rgba(colours.size() * 4);
    ConvertRgb5551ToRgba8888(colours.data(), rgba.data(), 0x10000);
    ConvertRgba8888ToRgb5551(rgba.data(), back.data(), 0x10000);
    EXPECT_EQ(back, colours);

    // Channels round to the nearest of 32 steps: 4 * 31 / 255 is 0.49 and becomes 0, 5 gives 0.61
    // and becomes 1. Alpha sets the top bit from 128 on. The second pixel is thus 1 in each
    // channel plus that bit, 0x8421.
    constexpr u8 between[] = {4, 4, 4, 127, 5, 5, 5, 128};
    ConvertRgba8888ToRgb5551(between, back.data(), 2);
    EXPECT_EQ(back[0], 0);
    EXPECT_EQ(back[1], 0x8421);
}

TEST_F(GpuDrawingTest, TexturesShowWhatWasDrawnBefore) {
    constexpr u32 PAGE_15_BITS = 0x100;
    setMode(PAGE_15_BITS);
    const std::vector<u64> tile = {0x600000F8, _xy(10, 10), _xy(20, 20)};
    // Its texels start at (10, 10) of the page at the origin, exactly where the tile was just
    // drawn. A batch that still held the tile would leave old pixels to be sampled. The last
    // sprite repeats this after a second tile changed part of them.
    const std::vector<u64> spriteOfTile = {0x65808080, _xy(100, 10), 10 << 8 | 10, _xy(20, 20)};
    const std::vector<u64> tileOnTile = {0x6000F800, _xy(15, 15), _xy(5, 5)};
    const std::vector<u64> spriteOfBoth = {0x65808080, _xy(130, 10), 10 << 8 | 10, _xy(20, 20)};
    for (const auto& words : {tile, spriteOfTile, tileOnTile, spriteOfBoth}) {
        push(words);
    }
    EXPECT_EQ(differences(), 0);

    // The palette is drawn too, and texels of page 8 then come from it.
    setMode(0x88);
    // The strip gives all 256 palette entries one colour, so the sprite shows it whatever indices
    // its page holds.
    push({0x6000F8F8, _xy(0, 300), _xy(256, 1)});
    push({0x65808080, _xy(200, 10), static_cast<u64>(300) << 22, _xy(20, 20)});
    EXPECT_EQ(differences(), 0);
}

TEST_F(GpuDrawingTest, TheLettersOfALineBlendOnTheColumnsTheyShare) {
    RandomCommands random(8);
    load(ALL, random.pixels());
    // Letters are 7 wide: steps of 6 and -6 share one column with the neighbour on either side, a
    // step of 3 shares four. Blending there must start from what the letter before left.
    for (const s32 step : {6, -6, 3}) {
        for (const u32 blending : {0u, 2u}) {
            setMode(0x110 | blending << 5);
            for (s32 i = 0; i < 12; i++) {
                // Staying below 240 keeps a letter of 7 by 14 texels inside its page of 256.
                const u64 texels = static_cast<u64>(random.below(240)) | random.below(240) << 8;
                push({0x66808080, _xy(400 + i * step, 20), texels, _xy(7, 14)});
            }
            EXPECT_EQ(differences(), 0) << "step " << step << ", blending " << blending;
        }
    }
}

// No flush is called between these commands. The changes of area and mask, the fill and the move
// must themselves see to it that earlier tiles land first and later ones don't.
TEST_F(GpuDrawingTest, AStateHoldsForWhatIsDrawnUnderIt) {
    const std::vector<u64> tile = {0x60F8F8F8, _xy(0, 0), _xy(64, 64)};
    setArea(0, 0, 9, 9);
    push(tile);
    setArea(20, 20, 29, 29);
    push(tile);
    setMask(true);
    push({0x620000F8, _xy(25, 25), _xy(64, 64)});
    setMask(false);
    clear({22, 22, 2, 20}, 0, 0xFF, 0);
    push({0x620000F8, _xy(21, 21), _xy(2, 2)});
    move({20, 20, 10, 10}, 40, 40);
    EXPECT_EQ(differences(), 0);

    // An end before the start makes an empty scissor. The tile is still collected, as the vertex
    // count shows, and the flush has to empty the batch without drawing a pixel.
    setArea(30, 30, 29, 29);
    push(tile);
    EXPECT_GT(gGpu.n_vertices, 0u);
    Draw_FlushBuffer();
    EXPECT_EQ(gGpu.n_vertices, 0u) << "an empty area drops the batch";
    EXPECT_EQ(differences(), 0);
}

TEST_F(GpuDrawingTest, ACommandBufferOfFewDescriptorsIsHandedOnInTime) {
    // So low a limit makes 20 blended tiles, each overlapping the one before, outgrow a command
    // buffer. The flag at the end proves that this happened; equal pixels alone wouldn't.
    gGpu.command_descriptor_limit = 6;
    for (s32 i = 0; i < 20; i++) {
        push({0x62101010, _xy(i, i), _xy(50, 50)});
    }
    EXPECT_EQ(differences(), 0);
    EXPECT_TRUE(gGpu.descriptor_rollover_reported);
}

TEST_F(GpuDrawingTest, RaisedResolutionRefinesEdgesAndEnlargesPictures) {
    const std::vector<u16> noise = RandomCommands(6).pixels();
    for (const u32 scale : {2u, 4u}) {
        ASSERT_TRUE(raiseResolution(scale));
        load(ALL, noise);
        constexpr u32 PAGE = 0x118; // 15 bits, at (512, 256)
        setMode(PAGE);
        for (const u32 semi : {0u, 2u}) {
            const s32 top = semi ? 105 : 5, bottom = top + 33;
            push({(0x64 | semi) << 24 | 0x808080, _xy(3, top), 0x0503, _xy(77, 33)});
            // The quad is 77 by 33 pixels and spans texels 3 to 80 and 5 to 38, so one texel falls
            // on one pixel, as in the sprite above. Enlarging must then add no detail.
            push({(0x2C | semi) << 24 | 0x808080, _xy(100, top), 0x0503, _xy(177, top), PAGE << 16 | 0x0550,
                  _xy(100, bottom), 0x2603, _xy(177, bottom), 0x2650});
            push({(0x60 | semi) << 24 | 0x123456, _xy(200, top), _xy(77, 33)});
        }
        clear({300, 0, 7, 9}, 0xFF, 0, 0x80);
        move({0, 0, 50, 30}, 400, 20);
        // The target overlaps its own source, shifted by 2 columns and 3 lines.
        move({60, 0, 50, 30}, 62, 3);
        EXPECT_EQ(differences(), 0);
        EXPECT_EQ(refinedPixels(), 0) << "at scale " << scale;

        // Its slanted edge takes finer steps when enlarged. It crosses 40 lines, so more than one
        // differing pixel a line is expected on average.
        push({0x20F8F8F8, _xy(600, 10), _xy(660, 10), _xy(600, 50)});
        Draw_FlushBuffer();
        EXPECT_GT(refinedPixels(), 40) << "at scale " << scale;
    }
}

} // namespace
