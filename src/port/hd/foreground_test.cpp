// Pieces of the picture that stand before the figures are drawn from their atlas.
#include "port/hd/captured_run_fixture.h"
#include "port/hd/staging.h"

#include "discmake/content/rooms/kit/views/cover_maker.h"
#include "packmake/pack_maker.h"
#include "stages/meridane/meridane_areas.h"
#include "vantic/libgpu/recorded_drawing_fixture.h"

#include <algorithm>
#include <numeric>

using namespace host;

namespace {

// --- In an ordering table

constexpr u32 DRAW_MODE = 0xE1000015;
// The clip's corners are inclusive, and the offset puts the origin in the middle of the picture: x
// -20 lands at 140.
constexpr GpuState WHOLE_SCREEN = {.clipX0 = 0,
                                   .clipY0 = 0,
                                   .clipX1 = 319,
                                   .clipY1 = 239,
                                   .offsetX = 160,
                                   .offsetY = 120,
                                   .drawMode = DRAW_MODE};

// A table of four entries with two pieces linked in, both of which match the pack until a test
// changes them.
class ForegroundTableTest : public testing::Test {
public:
    // The sprite must follow its draw mode directly in memory, because MargePrim joins the two
    // into one packet.
    struct Packet {
        DR_TPAGE drawMode;
        SPRT sprite;
    };

    void SetUp() override {
        readyPacks(); // the GPU then knows how to select cells
        // Both sources take 6 cells: 32 by 48 is 2 times 3 tiles, and 40 by 24 is rounded up to 3
        // times 2.
        pack = {.backgroundKey = 3, .atlasKey = 5, .sourceCount = 2, .cellCount = 12};
        pack.sources[0] = {
            .identifier = 7, .texturePage = 0x15, .clut = 90, .width = 32, .height = 48, .u = 8, .v = 4};
        pack.sources[1] = {.identifier = 9,
                           .texturePage = 0x15,
                           .clut = 91,
                           .width = 40,
                           .height = 24,
                           .u = 64,
                           .v = 50,
                           .firstCell = 6,
                           .isClamped = true};
        // ClearOTagR links the entries from the last to the first, hence submit() starts at
        // table[3].
        ClearOTagR(table, 4);
        // Has to come before the registering. When a test calls SetUp again, this also drops the
        // pieces of the case before.
        cyForegroundBeginOt(table, 4);
        for (s32 i = 0; i < 2; i++) {
            Packet& packet = packets[i];
            const ForegroundSource& source = pack.sources[i];
            SetDrawTPage(&packet.drawMode, 0, 0, source.texturePage);
            SPRT& sprite = packet.sprite;
            SetSprt(&sprite);
            sprite.x0 = static_cast<s16>(30 - 50 * i);
            sprite.y0 = -20;
            sprite.u0 = source.u;
            sprite.v0 = source.v;
            sprite.clut = source.clut;
            sprite.w = static_cast<s16>(source.width);
            sprite.h = static_cast<s16>(source.height);
            MargePrim(&packet.drawMode, &sprite);
            AddPrim(&table[i + 1], &packet);
        }
    }
    u32 submit() {
        // The final false forbids staging, so replacements here come from whole and clamped tiles
        // alone.
        const u32 replaced = cyForegroundSubmitOt(&table[3], &WHOLE_SCREEN, &pack, 240, false);
        DrawSync(0);
        return replaced;
    }
    // The entry given as owner is not the one that submit() passes; both lie in the table's range
    // and lead to the same registry.
    void add(const void* packet, u32 identifier) { cyForegroundRegister(&table[2], packet, identifier); }

    RecordedDrawing recorded;
    ForegroundPack pack;
    OT_TYPE table[4];
    Packet packets[2];
};

TEST_F(ForegroundTableTest, ItsPiecesBecomeTilesForOneDrawing) {
    add(&packets[0], 7);
    add(&packets[1], 9);
    // The second round would go wrong if the first had left its own links in the table.
    for (s32 times = 0; times < 2; times++) {
        EXPECT_EQ(submit(), 2u);
        const std::vector<std::string> operations = RecordedDrawing::take();
        // 0x7C draws a sprite of 16 by 16, 0x64 one of free size. Six tiles stand for either
        // piece, and neither original sprite is drawn.
        EXPECT_EQ(std::ranges::count(operations, "draw 7C"), 6 + 6);
        EXPECT_EQ(std::ranges::count(operations, "draw 64"), 0);
    }
    EXPECT_EQ(DrawOTag(&table[3]), 0);
    DrawSync(0);
    EXPECT_EQ(std::ranges::count(RecordedDrawing::take(), "draw 64"), 2) << "the table is as it was";
}

// The cases change things after both pieces are registered. A mismatch costs the second piece
// alone and leaves 1, while a registration that cannot be taken costs the whole table and leaves
// 0.
TEST_F(ForegroundTableTest, WhatThePackDoesNotHaveStaysNative) {
    // Blending fails because clamped tiles overlap: in a width of 40 they start at 0, 16 and 24,
    // so columns 24 to 31 would be blended twice. An x of 160 plus the offset is 320, one past the
    // clip.
    const struct {
        const char* what;
        u32 replaced;
        void (*change)(ForegroundTableTest& test, Packet& packet);
    } cases[] = {
        {"nothing", 2, [](ForegroundTableTest&, Packet&) {}},
        {"other texels", 1, [](ForegroundTableTest&, Packet& packet) { packet.sprite.u0++; }},
        {"blended over itself", 1, [](ForegroundTableTest&, Packet& packet) { packet.sprite.code |= 2; }},
        {"outside", 1, [](ForegroundTableTest&, Packet& packet) { packet.sprite.x0 = 160; }},
        {"registered twice", 0, [](ForegroundTableTest& test, Packet& packet) { test.add(&packet, 9); }},
        {"a number too high", 0, [](ForegroundTableTest& test, Packet&) { test.add(&test, 4096); }},
    };
    for (const auto& row : cases) {
        SetUp();
        add(&packets[0], 7);
        add(&packets[1], 9);
        row.change(*this, packets[1]);
        EXPECT_EQ(submit(), row.replaced) << row.what;
    }
    SetUp();
    // The packet does carry a draw mode, which a strip must not, so it fails and the other piece
    // alone is replaced.
    cyForegroundRegisterStrip(table, &packets[0], 7);
    add(&packets[1], 9);
    EXPECT_EQ(submit(), 1u) << "a strip has no draw mode of its own";
}

// --- Tiles

ForegroundSprite _sprite(u16 width, u16 height, u32 code = 0x64) {
    return {.command = code << 24 | 0x808080,
            .x = -20,
            .y = 12,
            .width = width,
            .height = height,
            .u = 10,
            .v = 20,
            .clut = 0};
}
constexpr RECT SCREEN = {0, 0, 320, 240};

// A sprite of 40 by 24 needs columns at 0, 16 and 24 and rows at 0 and 8; the last of them are
// moved back from 32 and 16. Its six cells run from 70 to 75.
TEST(ForegroundLayout, ClampedTilesEndAtTheSpritesEdge) {
    ForegroundLayout layout = {};
    ASSERT_TRUE(cyForegroundBuildLayout(&layout, _sprite(40, 24), DRAW_MODE, SCREEN, 160, 120, 5, 70,
                                        ForegroundTiles::CLAMPED));
    ASSERT_EQ(layout.cells.size(), 6u);
    const SPRT_16& last = layout.cells.back().sprite;
    EXPECT_EQ(last.x0, -20 + 24);
    EXPECT_EQ(last.y0, 12 + 8);
    EXPECT_EQ(last.u0, 10 + 24);
    EXPECT_EQ(layout.cells.back().select.code[0], 0xF8000000u + 75);
    EXPECT_EQ(layout.clip.len, 0u);
    EXPECT_FALSE(cyForegroundBuildLayout(&layout, _sprite(40, 24, 0x66), DRAW_MODE, SCREEN, 160, 120, 5, 70,
                                         ForegroundTiles::CLAMPED));
}

TEST(ForegroundLayout, ContinuesBesideThePicture) {
    ForegroundPack pack = {.backgroundKey = 0x7b8a7db3b9adb980, .atlasKey = 8, .sourceCount = 3};
    pack.sources[0] = {.identifier = 118, .width = 32, .height = 16};
    pack.sources[1] = {.identifier = 4094, .width = 64, .height = 48, .firstCell = 2};
    pack.sources[2] = {.identifier = 4095, .width = 64, .height = 48, .firstCell = 14};
    ForegroundLayout layout = {};
    ASSERT_TRUE(cyForegroundBuildLayout(&layout, _sprite(32, 16), DRAW_MODE, SCREEN, 160, 120, 8, 0,
                                        ForegroundTiles::WHOLE));
    addSideExtension(layout, pack, pack.sources[0]);
    // 2 cells for the sprite of 32 by 16 and 12 for an extension of 64 by 48.
    ASSERT_EQ(layout.cells.size(), 2u + 12);
    const ForegroundLayout::Cell& last = layout.cells.back();
    EXPECT_EQ(last.select.code[0], 0xF8800000u + 14 + 11);
    // 48 and 32 are the offsets of the last column and row among 4 by 3 tiles; the other numbers
    // place the extension relative to the sprite.
    EXPECT_EQ(last.sprite.x0, -20 + 215 + 48);
    EXPECT_EQ(last.sprite.y0, 12 + 7 - 48 + 32);
}

// --- Staging

TEST(ForegroundStaging, FindsPagesThatTheFrameLeavesAlone) {
    std::vector<u8> known(VRAM_WIDTH * VRAM_HEIGHT, 1);
    StageObservation observation;
    cyForegroundStageBegin(observation, known.data());
    // A set bit is a page in use. Pages 0 to 4 and 16 to 20 are taken from the start: five pages
    // of 64 columns make the picture's 320, in the upper and the lower half.
    EXPECT_EQ(~observation.pages, 0xFFE0FFE0u);
    const auto observe = [&](std::initializer_list<u32> words) {
        cyForegroundStageObserve(nullptr, 0, words.begin(), static_cast<u32>(words.size()), WHOLE_SCREEN,
                                 &observation);
    };
    s32 x = 0, y = 0;
    ASSERT_TRUE(cyForegroundStageChoose(observation, known.data(), &x, &y));
    EXPECT_EQ(x, 5 * 64);
    // A sprite of 8 bits a texel reads two pages, and its colours lie on a third.
    GpuState state = WHOLE_SCREEN;
    state.drawMode = 0xE1000085;
    // The colour table lies at row 3, column 28 * 16 = 448. Its 256 entries reach to column 703,
    // so pages 7 to 10 are in use, beside 5 and 6 for the texels.
    const u32 sprite[] = {0x64808080, 0, (3 << 6 | 7 * 4) << 16, 16 << 16 | 16};
    cyForegroundStageObserve(nullptr, 0, sprite, 4, state, &observation);
    // Row 260 is in the lower half, whose pages count from 16, and column 512 is 8 pages along: 16
    // + 8 = 24.
    observe({0x02000000, 260 << 16 | 512, 10 << 16 | 640}); // fills pages 24 on, whose texels then changed
    EXPECT_EQ(observation.pages, 0x1F001Fu | 0x60 | 0x780 | 0xFF000000u);
    known[9 * 64 + 3] = 0;
    ASSERT_TRUE(cyForegroundStageChoose(observation, known.data(), &x, &y));
    EXPECT_EQ(x, 11 * 64);
    observe({0xA0000000, 0, 0});
    EXPECT_FALSE(cyForegroundStageChoose(observation, known.data(), &x, &y)) << "an image may come anywhere";
}

TEST(ForegroundStaging, CopiesTexelsIntoWholeTiles) {
    std::vector<u16> vram(VRAM_WIDTH * VRAM_HEIGHT);
    // The numbers repeat only after 65536 words, or 64 rows, so the texels of the source below are
    // all different.
    std::iota(vram.begin(), vram.end(), u16{0});
    std::vector<u8> known(vram.size(), 1);
    // Page 0x15 starts at column 5 * 64 and row 256, and bit 8 selects texels of one word each. A
    // size of 24 by 20 fills four cells, two by two.
    const ForegroundSource source = {
        .identifier = 1, .texturePage = 0x115, .width = 24, .height = 20, .u = 4, .v = 30};
    StagePage page;
    // Starting from ones shows that the copy itself clears the unused part of a tile to 0.
    page.fill(1);
    ASSERT_TRUE(cyForegroundStageCopy(source, vram.data(), known.data(), 6, page));
    const auto texel = [&vram](s32 x, s32 y) { return vram[(256 + 30 + y) * VRAM_WIDTH + 5 * 64 + 4 + x]; };
    const auto staged = [&page](s32 cell, s32 x, s32 y) {
        return page[(cell / 4 * 16 + y) * STAGE_PAGE_WIDTH + cell % 4 * 16 + x];
    };
    EXPECT_EQ(staged(6, 0, 0), texel(0, 0));
    // Cell 7 begins 16 texels into the source, so its column 7 is the source's last, 23; from
    // column 8 on it is padding.
    EXPECT_EQ(staged(7, 7, 15), texel(23, 15));
    EXPECT_EQ(staged(7, 8, 15), 0);
    EXPECT_EQ(staged(9, 7, 3), texel(23, 19));
    EXPECT_EQ(staged(9, 7, 4), 0);
    // Four cells from 61 on would end with 64, but the page's last is 63.
    EXPECT_FALSE(cyForegroundStageCopy(source, vram.data(), known.data(), 61, page)) << "four cells";
    // This is the source's last texel: a single unknown one is enough to refuse the copy.
    known[(256 + 30 + 19) * VRAM_WIDTH + 5 * 64 + 4 + 23] = 0;
    EXPECT_FALSE(cyForegroundStageCopy(source, vram.data(), known.data(), 0, page)) << "drawn over";
}

// --- In a room

/// A new game begins behind the lantern of the fountain's court, which is drawn from clamped tiles; smaller
/// pieces of the picture from staged ones.
TEST_F(CapturedRunTest, ASharpLanternHangsBeforeTheHeroine) {
    constexpr s32 SCALE = 4, VIEW = 7;
    // Both runs share the start and the buttons, so their video memory can be compared afterwards.
    // EXPECT_EXIT runs the game in a child process, whose exit does not end the test.
    const auto begin = [this](const char* folder, const char* screen) {
        play({{"CY2_WARP", ""},
              {"CY2_SKIPINTRO", "1"},
              {"CY2_START_LOCATION", "1,8,7,1,5,1"},
              {"CY2_PAD_HOLD", "4000"}, // cross
              {"CY2_PAD_FROM", "450"},
              {"CY2_PAD_UNTIL", "458"},
              {"CY2_DUMP_BACKGROUNDS", path("seen")},
              {"CY2_CAPTURE_OUTPUT", path(folder)},
              {"CY2_CAPTURE_FRAME_COUNT", "240"},
              {"VANTIC_HEADLESS", screen}});
    };
    // The native run must come first: it dumps the pictures from which the pack is made, and the
    // settings that turn the pack on are written after it.
    EXPECT_EXIT(begin("native", "1"), testing::ExitedWithCode(0), "captured 1/8/7");
    const std::vector<SeenPicture> seen = packReadSeen(path("seen"));
    ASSERT_FALSE(seen.empty());
    ASSERT_TRUE(packMake(seen, path("pack"), {}));
    write("config/settings.ini", "scale=4\nhd_backgrounds=1\nhd_background_path=" + path("pack") + '\n');
    const RoomPlan& fountain = roomPlanOf(STAGE_MERIDANE, area::MeridaneFountain);
    const std::vector<RoomSprite> sprites =
        CoverSearch(fountain).sprites(*std::ranges::find(fountain.views, VIEW, &PlanView::number));
    const std::string count = std::to_string(sprites.size());
    EXPECT_EXIT(begin("sharp", "gpu"), testing::ExitedWithCode(0),
                "\\[foreground\\] loaded " + count + " sources");
    EXPECT_EQ(find("sharp/report.json", "\"foreground_replacements\":([0-9]+)"), count);
    EXPECT_TRUE(read("sharp/vram.bin") == read("native/vram.bin")) << "borrowed pages are put back";

    const std::string frame = read("sharp/frame.ppm");
    constexpr s32 WIDTH = 320 * SCALE, HEIGHT = 240 * SCALE;
    // The pixels are the file's last 1280 * 960 * 3 bytes; what remains in front is the header.
    const size_t header = frame.size() - WIDTH * HEIGHT * 3;
    const auto isSharp = [&](s32 x, s32 y) {
        const u32 color = packColor(seen.back().pixels, x, y);
        const auto* const pixel = reinterpret_cast<const u8*>(&frame[header + (y * WIDTH + x) * 3]);
        return pixel[0] == (color & 0xFF) && pixel[1] == (color >> 8 & 0xFF) &&
               pixel[2] == (color >> 16 & 0xFF);
    };
    // Differences within a sprite's shape are errors. Those outside it are expected, since other
    // parts of the frame show there.
    s32 wrong = 0, besides = 0;
    for (const RoomSprite& sprite : sprites) {
        const s32 width = sprite.source.w * SCALE;
        for (s32 i = 0; i != width * sprite.source.h * SCALE; i++) {
            const s32 x = i % width, y = i / width;
            if (!isSharp(sprite.x * SCALE + x, sprite.y * SCALE + y)) {
                // Leads from output pixels back to the sprite's texels: with a width of 32, pixel
                // x 9, y 5 belongs to texel 1 * 32 + 2 = 34.
                const s32 texel = y / SCALE * sprite.source.w + x / SCALE;
                (sprite.shape[static_cast<size_t>(texel)] ? wrong : besides)++;
            }
        }
    }
    EXPECT_EQ(wrong, 0);
    EXPECT_GT(besides, 0) << "she is seen beside it";
}

} // namespace
