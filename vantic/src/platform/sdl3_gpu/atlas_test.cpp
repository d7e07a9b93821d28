// Atlases go into the store, and their cells stand for the console's texels at a raised resolution.
#include "atlas.h"
#include "gpu_fixture.h"
#include "image_files_fixture.h"
#include "vantic/kept_pictures.h"
#include "vantic/libgpu/draw_ops.h"
#include "vantic/video.h"

#include <algorithm>

namespace {

constexpr u64 KEY = 0x1122334455667788;
constexpr u32 OPAQUE = 0xFF000000;
// A cell's picture of 64 pixels stands for 16 native ones, so at this scale one stored pixel falls
// on one raised pixel and colours can be compared exactly.
constexpr s32 SCALE = 4;

// An atlas in ordinary memory, laid out as the store takes it: rows of pictures in the upper half,
// their references in the same arrangement in the lower half.
struct Atlas {
    u32 columns, rows;
    std::vector<u32> pixels;

    // The vector starts zeroed, so a cell that no test fills has a transparent picture and a zero
    // reference.
    Atlas(u32 c, u32 r) : columns(c), rows(r), pixels(c * CELL_SIZE * 2 * r * CELL_SIZE) {}
    u32 width() const { return columns * CELL_SIZE; }
    u32 height() const { return 2 * rows * CELL_SIZE; }
    u32& at(u32 x, u32 y) { return pixels[y * width() + x]; }
    /// Fills a cell's picture and its reference.
    void fill(u32 cell, u32 picture, u32 reference) {
        for (u32 y = 0; y < CELL_SIZE; y++) {
            for (u32 x = 0; x < CELL_SIZE; x++) {
                // Cells are counted along the rows: with 4 columns, cell 5 starts at (68, 68). The
                // loops cover the border, too, not just the 64 pixels inside it.
                const u32 left = cell % columns * CELL_SIZE, top = cell / columns * CELL_SIZE;
                at(left + x, top + y) = picture;
                at(left + x, height() / 2 + top + y) = reference;
            }
        }
    }
    s32 store(u64 key) const {
        return Vantic_GpuStoreSpriteAtlas(key, reinterpret_cast<const u8*>(pixels.data()), width(), height());
    }
};

class AtlasTest : public GpuTest {
protected:
    void SetUp() override {
        GpuTest::SetUp();
        if (!hasGpu()) {
            return;
        }
        gGpu.display_size[0] = 320;
        EXPECT_EQ(Vantic_VideoSetInternalResolution(SCALE), 0);
        EXPECT_EQ(Vantic_VideoSetWidescreen(1), 0);
        // Beyond the display, so that nothing is squeezed.
        Draw_SetAreaStart(0, 0);
        // The end is inclusive, and IsSqueezed() wants it below the display's 320 columns. 319
        // would turn the squeezing on and move the pixels that the tests read.
        Draw_SetAreaEnd(320, 239);
        Draw_SetOffset(0, 0);
        constexpr u32 PAGE_15_BITS = 0x100;
        Draw_SetTexpageMode(PAGE_15_BITS);
        const RECT screen = {0, 0, 320, 240};
        // The colour has 8 bits here and 5 in video memory: 10 << 3 is 80, which is stored as 10
        // again.
        Draw_ClearImage(&screen, BEFORE << 3, 0, 0);
    }
    void TearDown() override {
        Vantic_VideoSetWidescreen(0);
        gGpu.display_size[0] = 256;
        Vantic_VideoSetInternalResolution(1);
        GpuTest::TearDown();
    }

    static constexpr u32 BEFORE = 10; // red, of 31

    /// Draws a tile of 16 pixels at (32, 48), whose texels are those beneath it.
    static void drawTile(u32 word) {
        // The choice has to come before the primitive that it is meant for.
        Vantic_GpuSelectSpriteAtlas(KEY, word);
        // The command with its colour, then the position, then the texture coordinates, which are
        // the same numbers. As the page starts at the origin, the tile samples the very pixels
        // that it covers.
        const u64 words[] = {0x7C808080, 48 << 16 | 32, 48 << 8 | 32};
        EXPECT_EQ(Draw_PushPrim(words, 3), 3);
        Draw_FlushBuffer();
    }
    // Takes native coordinates. The top byte is masked out, so that the tests compare colours
    // alone.
    static u32 nativePixel(s32 x, s32 y) {
        u32 pixel = 0;
        EXPECT_TRUE(DownloadVramRegionAsRGBA8888(x, y, 1, 1, reinterpret_cast<u8*>(&pixel)));
        return pixel & ~OPAQUE;
    }
    // Takes raised coordinates. Reading 64 by 80 native pixels from the corner is enough for the
    // tile, which ends at (48, 64).
    static u32 raisedPixel(s32 x, s32 y) {
        const u32 width = 64 * SCALE, height = 80 * SCALE;
        return readTexture(gGpu.scaled_vram_render, width, height)[y * width + x] & ~OPAQUE;
    }
};

TEST_F(AtlasTest, ALoadedAtlasTakesItsSlotsOnce) {
    Atlas atlas(16, 30);
    EXPECT_EQ(atlas.store(0), 0);
    EXPECT_EQ(atlas.store(KEY), 1);
    // Storing a key that is there succeeds without using more room: the count below stays at 16 *
    // 30 = 480.
    EXPECT_EQ(atlas.store(KEY), 1);
    EXPECT_EQ(gGpu.sprite_atlas_cells, 480u);
    EXPECT_TRUE(Vantic_GpuHasSpriteAtlas(KEY));
    // The width must be a multiple of 68 and the height one of 136, for pictures and references:
    // 1088 by 4080 fits, one pixel less either way doesn't.
    EXPECT_EQ(Vantic_GpuStoreSpriteAtlas(1, reinterpret_cast<u8*>(atlas.pixels.data()), 1087, 4080), -1);
    EXPECT_EQ(Vantic_GpuStoreSpriteAtlas(1, reinterpret_cast<u8*>(atlas.pixels.data()), 1088, 4079), -1);

    // Leaves 479 of the 240 * 60 slots free, where the atlas needs 480.
    gGpu.sprite_atlas_cells = 14'400 - 479;
    EXPECT_EQ(atlas.store(KEY + 1), -1) << "one slot too few";
    Vantic_GpuResetSpriteAtlases();
    EXPECT_EQ(Vantic_GpuGetSpriteAtlasRoom(), 14'400u);
    EXPECT_EQ(atlas.store(KEY + 1), 1);
    EXPECT_FALSE(Vantic_GpuHasSpriteAtlas(KEY));
}

TEST_F(AtlasTest, AFileTellsAMissingPictureFromMissingReferences) {
    const ImageFolder files;
    // Enough bytes for the larger of the two sizes written below; the files of 68 by 68 use the
    // first half.
    const std::vector<u8> pixels(68 * 136 * 4, 0xC3);
    const auto load = [&files](u64 key, const char* name) {
        return Vantic_GpuLoadSpriteAtlas(key, files.path(name).c_str());
    };
    files.writeWebp("a.webp", pixels, 68, 68);
    // 0 stands for a picture that isn't there, -1 for one whose references are missing. A second
    // file with .ref before its ending supplies them.
    EXPECT_EQ(load(KEY, "b.webp"), 0);
    EXPECT_EQ(load(KEY, "a.webp"), -1);
    files.writePng("a.ref.png", pixels, 68, 68);
    EXPECT_EQ(load(KEY, "a.webp"), 1);
    // At twice the height, one file holds the picture and its reference, so no second file is
    // needed.
    files.writePng("b.png", pixels, 68, 136);
    EXPECT_EQ(load(KEY + 1, "b.png"), 1);
    EXPECT_EQ(gGpu.sprite_atlas_cells, 2u);
}

TEST_F(AtlasTest, UncoveredPixelsTakeTheColourBesideThem) {
    // The two alphas lie on either side of the limit: 127 counts as uncovered, 128 as covered.
    constexpr u32 UNCOVERED = 127u << 24 | 0x111111, COVERED = 128u << 24 | 0x55AA33;
    Atlas atlas(2, 1);
    atlas.fill(0, UNCOVERED, 0x22);
    atlas.fill(1, OPAQUE | 0x77, 0x33);
    // The one covered pixel of cell 0, and so the only source of colour for the rest of it.
    atlas.at(20, 30) = COVERED;
    ASSERT_EQ(atlas.store(KEY), 1);
    const std::vector<u32> stored = readTexture(gGpu.sprite_atlas_texture, 136, 68);
    EXPECT_EQ(stored[30 * 136 + 20], COVERED);
    // The direct neighbours and two far corners: the colour reaches the whole cell with its
    // border, while the alpha stays 127.
    for (const auto& [x, y] : {std::pair{19, 30}, {21, 30}, {0, 0}, {67, 67}}) {
        EXPECT_EQ(stored[y * 136 + x], 127u << 24 | 0x55AA33) << x << ", " << y;
    }
    // Column 68 is the first of cell 1. It keeps its own colour, so nothing spreads from one cell
    // into another.
    EXPECT_EQ(stored[68], OPAQUE | 0x77) << "the next cell";
}

TEST_F(AtlasTest, TheWordTellsTheCellAndItsKind) {
    // Eight cells, so 7 is the last valid number and 8 is one too many.
    ASSERT_EQ(Atlas(4, 2).store(KEY), 1);
    const struct {
        u32 word;
        bool isFound, isExtension, isMovie, isReflection;
    } rows[] = {{7, true, false, false, false},         {8, false, false, false, false},
                {0x800007, true, true, false, false},   {0xC00007, true, true, true, false},
                {0x400007, false, false, false, false}, {0x200007, true, false, false, true}};
    for (const auto& row : rows) {
        Vantic_GpuSelectSpriteAtlas(KEY, row.word);
        EXPECT_EQ(gGpu.next_sprite_atlas != nullptr, row.isFound) << std::hex << row.word;
        EXPECT_EQ(gGpu.next_sprite_extension, row.isExtension) << std::hex << row.word;
        EXPECT_EQ(gGpu.next_sprite_movie, row.isMovie) << std::hex << row.word;
        EXPECT_EQ(gGpu.next_reflection_tile, row.isReflection) << std::hex << row.word;
    }
    // The last row left an atlas selected. An unknown key has to clear it, or the next primitive
    // would take a picture that isn't its own.
    Vantic_GpuSelectSpriteAtlas(KEY + 1, 7);
    EXPECT_EQ(gGpu.next_sprite_atlas, nullptr);
}

TEST_F(AtlasTest, EachKindOfCellIsDrawnWhereItShould) {
    constexpr u32 PICTURE = 0x204060;
    // Red as it is read back from 5 bits, rounded: (10 * 255 + 15) / 31 = 82.
    constexpr u32 BENEATH = (BEFORE * 255 + 15) / 31;
    Atlas atlas(4, 1);
    // 10 * 255 / 31 is 82 as well, so this reference agrees with the screen. The next cell's is 11
    // * 255 / 31 = 90 and doesn't.
    atlas.fill(0, OPAQUE | PICTURE, OPAQUE | BEFORE * 255 / 31);
    atlas.fill(1, OPAQUE | PICTURE, OPAQUE | (BEFORE + 1) * 255 / 31);
    // The alpha is 0, so a movie drawn from this cell lets the texels show through.
    atlas.fill(2, PICTURE, 0);
    ASSERT_EQ(atlas.store(KEY), 1);
    const struct {
        const char* kind;
        u32 word;
        u32 raised;
    } rows[] = {{"a piece that is as it was", 0, PICTURE},
                {"a piece that has changed", 1, BENEATH},
                {"a transparent movie", 0xC00002, BENEATH},
                {"a movie", 0xC00001, PICTURE},
                {"a background", 0x800001, PICTURE}};
    for (const auto& row : rows) {
        const RECT screen = {0, 0, 320, 240};
        // Each row needs a fresh screen, since the picture of the row before would still be in the
        // raised texture.
        Draw_ClearImage(&screen, BEFORE << 3, 0, 0);
        drawTile(row.word);
        EXPECT_EQ(raisedPixel(32 * SCALE, 48 * SCALE), row.raised) << row.kind;
        // The tile's last pixel, (191, 255). With the first one above and the column to the left
        // below, this pins down its edges.
        EXPECT_EQ(raisedPixel(48 * SCALE - 1, 64 * SCALE - 1), row.raised) << row.kind;
        EXPECT_EQ(raisedPixel(32 * SCALE - 1, 48 * SCALE), BENEATH) << row.kind;
        EXPECT_EQ(nativePixel(40, 50), BENEATH) << row.kind;
    }
}

TEST_F(AtlasTest, ABackgroundsTexelsDontMatter) {
    constexpr u32 PICTURE = 0x204060;
    Atlas atlas(1, 1);
    atlas.fill(0, OPAQUE | PICTURE, 0);
    ASSERT_EQ(atlas.store(KEY), 1);
    // As water is drawn: its coordinates lead to coloured texels with the mask bit.
    const RECT texels = {512, 0, 16, 16};
    Draw_LoadImage(&texels, std::vector<u16>(256, 0xFFFF).data());
    // The page that starts at column 512, where the texels were loaded. The primitive is a
    // quadrilateral of 16 by 1 pixels.
    constexpr u64 PAGE = 0x108 << 16;
    const u64 line[] = {0x2D808080, 48 << 16 | 32, 0,          48 << 16 | 48, PAGE | 16, 49 << 16 | 32,
                        1 << 8,     49 << 16 | 48, 1 << 8 | 16};
    // Cell 0 as an extension and a reflection: 0x800000 and 0x200000 together.
    Vantic_GpuSelectSpriteAtlas(KEY, 0xA00000);
    EXPECT_EQ(Draw_PushPrim(line, 9), 9);
    Draw_FlushBuffer();
    EXPECT_EQ(raisedPixel(33 * SCALE, 48 * SCALE + 1), PICTURE);
    // White texels would show here if the line were drawn natively, too.
    EXPECT_EQ(nativePixel(40, 48), (BEFORE * 255 + 15) / 31);
    const u32 width = 64 * SCALE;
    EXPECT_EQ(readTexture(gGpu.scaled_vram_render, width, 49 * SCALE)[48 * SCALE * width + 33 * SCALE] >> 24,
              0u)
        << "the mask bit";
}

TEST_F(AtlasTest, AKeptPictureComesBackWhereItIsTheSame) {
    constexpr u32 PICTURE = 0x204060;
    constexpr s32 SECOND = 272;
    Atlas atlas(1, 1);
    atlas.fill(0, OPAQUE | PICTURE, 0);
    ASSERT_EQ(atlas.store(KEY), 1);
    EXPECT_FALSE(Vantic_GpuRestorePicture(KEY, 0));
    drawTile(0x800000);
    Vantic_GpuKeepPicture(KEY, 0);

    // Both frame buffers are cleared, so what the checks below find can only come from the kept
    // picture.
    const RECT buffers = {0, 0, 320, 512};
    Draw_ClearImage(&buffers, 0, 0, 0);
    EXPECT_TRUE(Vantic_GpuRestorePicture(KEY, 0));
    EXPECT_EQ(raisedPixel(40 * SCALE, 50 * SCALE), PICTURE) << "above the cleared buffer";
    EXPECT_TRUE(Vantic_GpuRestorePicture(KEY, SECOND));
    // Restoring fills the raised picture only; the native pixel stays as it was cleared.
    EXPECT_EQ(nativePixel(40, 50), 0u);

    EXPECT_FALSE(Vantic_GpuRestorePicture(KEY + 1, 0));
    // One column less puts the drawing area inside the display, and IsSqueezed() becomes true.
    Draw_SetAreaEnd(319, 239);
    EXPECT_FALSE(Vantic_GpuRestorePicture(KEY, 0)) << "it would be squeezed now";
    Draw_SetAreaEnd(320, 239);
    EXPECT_TRUE(Vantic_GpuRestorePicture(KEY, 0));
    // As many other pictures as can be kept. KEY goes although it was restored just before, and
    // the first of the others stays.
    for (u64 other = 1; other <= KEPT_PICTURES_MAX; other++) {
        Vantic_GpuKeepPicture(other, 0);
    }
    EXPECT_FALSE(Vantic_GpuRestorePicture(KEY, 0)) << "others took its place";
    EXPECT_TRUE(Vantic_GpuRestorePicture(1, 0));
    Vantic_GpuResetSpriteAtlases();
    EXPECT_FALSE(Vantic_GpuRestorePicture(1, 0));
}

} // namespace
