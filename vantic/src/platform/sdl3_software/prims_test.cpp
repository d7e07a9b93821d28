// Drawing commands and transfers of the software rasterizer.
#include "plain_pixels_fixture.h"
#include "vantic/libgpu/draw_ops.h"

#include <gtest/gtest.h>
#include <random>
#include <string>

using namespace software;

namespace {

// Checks drawing commands and transfers by what they leave in video memory. The fixture resets the
// rasterizer before and after each test, because its memory and drawing state are global. Small
// shapes are compared as text pictures, and scaled sprites and transfers as rows of pixels. Random
// rectangles are compared with the plain pixel model, which works on its own copy and reads the
// same drawing state.
class SoftwareDrawing : public testing::Test {
protected:
    SoftwareDrawing() { SoftwareRasterizer_Reset(); }
    ~SoftwareDrawing() override { SoftwareRasterizer_Reset(); }

    static s32 draw(std::vector<u64> words) {
        return Software_PushPrim(words.data(), static_cast<s32>(words.size()));
    }

    /// Lit pixels as '#', without the empty rest of a row and the empty rows below.
    static std::string picture(s32 width = 64, s32 height = 32) {
        std::string text;
        for (s32 y = 0; y < height; y++) {
            for (s32 x = 0; x < width; x++) {
                text += vramRow(y)[x] ? '#' : '.';
            }
            // In an empty row nothing is found, and npos + 1 wraps to 0, which erases the whole
            // row. The same turns a blank picture into an empty string below.
            text.erase(text.find_last_not_of('.') + 1);
            text += '\n';
        }
        text.erase(text.find_last_not_of('\n') + 1);
        return text;
    }
};

constexpr u64 _at(s32 x, s32 y) {
    // Masking keeps a negative x out of the upper half: -1 becomes 0xFFFF, which is read back as a
    // signed coordinate.
    return (x & 0xFFFF) | static_cast<u64>(y & 0xFFFF) << 16;
}

} // namespace

TEST_F(SoftwareDrawing, ShapesCoverTheirPixels) {
    constexpr u32 WHITE = 0xFFFFFF, END = 0x55555555;
    const struct {
        std::vector<u64> words;
        // Can be less than the words given: a rectangle of fixed size 1 takes two of its three.
        s32 taken;
        const char* picture;
    } shapes[] = {
        {{0x20 << 24 | WHITE, _at(0, 0), _at(4, 0), _at(0, 4)}, 4, "####\n###\n##\n#"},
        {{0x20 << 24 | WHITE, _at(0, 0), _at(2, 2), _at(4, 4)}, 4, ""},
        {{0x28 << 24 | WHITE, _at(1, 0), _at(4, 0), _at(1, 2), _at(4, 2)}, 5, ".###\n.###"},
        {{0x40 << 24 | WHITE, _at(0, 0), _at(3, 0)}, 3, "####"},
        {{0x40 << 24 | WHITE, _at(0, 3), _at(3, 0)}, 3, "...#\n..#\n.#\n#"},
        {{0x40 << 24 | WHITE, _at(2, 1), _at(2, 1)}, 3, "\n..#"},
        {{0x48 << 24 | WHITE, _at(0, 0), _at(2, 0), _at(2, 2), END}, 5, "###\n..#\n..#"},
        {{0x5C << 24 | WHITE, _at(0, 0), WHITE, _at(2, 0), WHITE, _at(2, 2), WHITE, _at(0, 2), END},
         9,
         "###\n..#\n###"},
        {{0x60 << 24 | WHITE, _at(-1, 1), _at(3, 2)}, 3, "\n##\n##"},
        {{0x68 << 24 | WHITE, _at(1, 1), 0}, 2, "\n.#"},
        // Cut short: nothing is drawn, and nothing is left for the next command.
        {{0x28 << 24 | WHITE, _at(0, 0), _at(4, 0), _at(0, 4)}, 4, ""},
        {{0x64 << 24 | WHITE, _at(0, 0), 0}, 3, ""},
    };
    for (const auto& shape : shapes) {
        // Each shape needs blank memory, since the picture shows whatever is lit.
        SoftwareRasterizer_Reset();
        EXPECT_EQ(draw(shape.words), shape.taken) << std::hex << shape.words[0];
        EXPECT_EQ(picture(), shape.picture) << std::hex << shape.words[0];
    }
}

TEST_F(SoftwareDrawing, GridWidensColumnsAndSprites) {
    EXPECT_EQ(Software_SetHorizontalGrid(0, 4), -1);
    EXPECT_EQ(Software_SetHorizontalGrid(3, 4), 0);
    // Texels 1 to 16 tell the columns apart, and none is zero, which would be transparent.
    for (s32 i = 0; i < 16; i++) {
        vramRow(0)[512 + i] = static_cast<u16>(i + 1);
    }
    Software_SetTexpageMode(0x108); // 15-bit texels from column 512 on
    // A raw textured sprite of 16 by 16. Column 30 becomes 40 and the width 16 * 4 / 3 = 21, so it
    // fills columns 40 to 60; the row read below has one blank pixel on either side.
    draw({0x7D000000, _at(30, 1), 0});
    const std::vector<u16> row(vramRow(1) + 39, vramRow(1) + 62);
    EXPECT_EQ(row, (std::vector<u16>{0, 1,  1,  2,  3,  4,  4,  5,  6,  7,  7, 8,
                                     9, 10, 10, 11, 12, 13, 13, 14, 15, 16, 0}));
}

TEST_F(SoftwareDrawing, RectanglesEqualThePlainFormulas) {
    // The fixed seed repeats the same rectangles in each run, so a failing number can be found
    // again.
    std::mt19937 random(2);
    const auto below = [&](u32 limit) { return static_cast<s32>(random() % limit); };
    for (u16& pixel : vram) {
        // One pixel in four is zero, to give enough transparent texels.
        pixel = below(4) ? static_cast<u16>(random()) : 0;
    }
    // Taken once, before any drawing: both memories must start equal, and both then collect all
    // rectangles, which may serve as texture for later ones.
    std::vector<u16> pixels(std::begin(vram), std::end(vram));
    for (s32 i = 0; i < 3000; i++) {
        const bool scaled = below(2);
        Software_SetHorizontalGrid(scaled ? 3 : 1, scaled ? 4 : 1);
        Software_SetAreaStart(below(900), below(480));
        Software_SetAreaEnd(state.draw_area_start.x + below(64), state.draw_area_start.y + below(32));
        Software_SetOffset(below(900), below(512));
        Software_SetMask(below(8) == 0, below(8) == 0);
        Software_SetTextureWindow(below(4) ? 0 : below(32), below(4) ? 0 : below(32), below(32), below(32));
        Software_SetTexpageMode(random() & 0x3FF);

        // The low three bits choose raw, semi-transparent and textured; the size is always given
        // in words. Colour 0x808080 leaves texels as they are, since 128 >> 7 is 1.
        const u32 command = 0x60 + below(8), colour = below(4) ? random() & 0xFFFFFF : 0x808080;
        const bool textured = command & 4;
        const s32 width = below(100), height = below(60), u = below(256), v = below(256);
        const s32 clut = below(0x10000);
        // Takes the area's place back to the source grid, so that most rectangles meet it: 400
        // columns from the offset become 300, which scaling turns into 400 again. The random part
        // starts up to 60 columns before it.
        const s32 x = (state.draw_area_start.x - state.draw_offset.x) * (scaled ? 3 : 4) / 4 + below(90) - 60;
        const s32 y = state.draw_area_start.y - state.draw_offset.y + below(50) - 30;
        std::vector<u64> words = {command << 24 | colour, _at(x, y), _at(width, height)};
        if (textured) {
            // The texture word belongs between position and size.
            words.insert(words.begin() + 2, _at(u | v << 8, clut));
        }
        draw(words);

        // `dithered` stays false, as rectangles are not dithered.
        PlainPixels plain = {{.textured = textured,
                              .raw = textured && command & 1,
                              .semi = (command & 2) != 0,
                              .texturePage = state.cur_tpage,
                              .clut = static_cast<u32>(clut)},
                             pixels};
        const u32 channels[] = {colour & 255, colour >> 8 & 255, colour >> 16};
        const s32 columns = scaled ? width * 4 / 3 : width;
        const s32 left = (scaled ? x * 4 / 3 : x) + state.draw_offset.x, top = y + state.draw_offset.y;
        for (s32 row = 0; row < height; row++) {
            for (s32 column = 0; column < columns; column++) {
                const s32 px = left + column, py = top + row;
                // The model does not clip, and its coordinates wrap, so pixels outside the area
                // have to be left out here.
                if (px >= state.draw_area_start.x && px <= state.draw_area_end.x &&
                    py >= state.draw_area_start.y && py <= state.draw_area_end.y && px < VRAM_WIDTH &&
                    py < VRAM_HEIGHT) {
                    plain.drawPixel(px, py, channels, static_cast<u32>(u + column * width / columns),
                                    static_cast<u32>(v + row));
                }
            }
        }
        // Compares all of video memory, so a stray pixel outside the rectangle counts too. The
        // test stops at the first difference, which later rectangles would inherit.
        const auto [expected, actual] = std::ranges::mismatch(pixels, vram);
        ASSERT_EQ(expected, pixels.end())
            << "rectangle " << i << ", command " << std::hex << command << ", page " << state.cur_tpage;
    }
}

TEST_F(SoftwareDrawing, FillKeepsMaskedPixelsAndMasksNone) {
    vram[1] = 0x8000;
    Software_SetMask(1, 1);
    // Covers columns -2 to 2, of which 0 to 2 exist. Column 1 is masked and stays. The colour is 8
    // >> 3 = 1, 16 >> 3 = 2 and 255 >> 3 = 31, packed as 0x7C41 without the mask bit, although
    // masking is on.
    const RECT rect = {-2, 0, 5, 1};
    EXPECT_EQ(Software_ClearImage(&rect, 8, 16, 255), 0x7C41);
    EXPECT_EQ(std::vector<u16>(vram, vram + 4), (std::vector<u16>{0x7C41, 0x8000, 0x7C41, 0}));
    const RECT outside = {1024, 0, 5, 1};
    EXPECT_EQ(Software_ClearImage(&outside, 8, 16, 255), 0);
}

TEST_F(SoftwareDrawing, TransfersEndAtTheEdge) {
    const std::vector<u16> given = {1, 2, 3, 4, 5, 6};
    const RECT corner = {1022, 511, 3, 2};
    Software_LoadImage(&corner, given.data());
    EXPECT_EQ(vramRow(511)[1023], 2);
    EXPECT_EQ(vram[0], 0);

    // Filled with ones beforehand, to show that pixels outside video memory are read as 0 and not
    // skipped.
    std::vector<u16> read(6, 0xFFFF);
    Software_StoreImage(&corner, read.data());
    EXPECT_EQ(read, (std::vector<u16>{1, 2, 0, 0, 0, 0}));

    // Four of the ten source columns exist, 1020 to 1023, and they land in columns 0 to 3.
    const RECT wide = {1020, 511, 10, 1};
    Software_MoveImage(&wide, 0, 0);
    EXPECT_EQ(std::vector<u16>(vram, vram + 6), (std::vector<u16>{0, 0, 1, 2, 0, 0}));
}
