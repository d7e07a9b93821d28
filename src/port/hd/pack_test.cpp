// Keys and metadata of background packs.
#include "port/hd/hd_internal.h"
#include "port/hd/texel.h"

#include <cstring>
#include <gtest/gtest.h>
#include <vector>

using namespace host;

namespace {

using Bytes = std::vector<u8>;

// Builds pack files in memory, byte by byte, and checks what the parsers accept, what they refuse
// and what they leave untouched. The valid files come from _backgroundFile and _foregroundFile;
// the tests then spoil one value at a time through _put. Picture keys, folder settings, side
// extensions and texel look-up are tested beside them. Several tests write to the global gHd, so
// its content carries over from one to the next.
template <typename Value> void _put(Bytes& bytes, size_t at, Value value) {
    std::memcpy(bytes.data() + at, &value, sizeof value);
}

constexpr u64 KEY = 0x152c38c815e721cd;

TEST(BackgroundKey, IsThatOfThePictureInRowOrder) {
    constexpr u64 EXPECTED = 0xa5ee2ca4cb293895;
    std::vector<u16> rows(PICTURE_WIDTH * PICTURE_HEIGHT), strips(rows.size());
    for (s32 y = 0; y < PICTURE_HEIGHT; y++) {
        for (s32 x = 0; x < PICTURE_WIDTH; x++) {
            // The sum passes 65535 in the lower rows and wraps in the cast, which does no harm as
            // both layouts get the same value.
            const u16 pixel = static_cast<u16>(x * 31 + y * 977 + 5);
            rows[y * PICTURE_WIDTH + x] = pixel;
            // Strips are 16 pixels wide and 240 high, so each takes 3840 entries. The pixel at
            // (35, 2) is entry 2 * 3840 + 2 * 16 + 3 = 7715 here, but 2 * 320 + 35 = 675 in rows.
            strips[x / 16 * 3840 + y * 16 + x % 16] = pixel;
        }
    }
    EXPECT_EQ(takeNativePicture(rows.data(), 0), EXPECTED);
    EXPECT_EQ(takeNativePicture(strips.data(), 1), EXPECTED);
    // The last call got strips, so this shows that they are put back in row order.
    EXPECT_TRUE(std::equal(rows.begin(), rows.end(), gHd.nativeRows.begin()));
    // A picture that changes in place is seen.
    strips.back() ^= 1;
    // The buffer is the same as before and differs in one bit, so the key must come from the
    // content. The last pixel is entry 76799 in both layouts.
    EXPECT_NE(takeNativePicture(strips.data(), 1), EXPECTED);
    EXPECT_EQ(gHd.nativeRows.back(), strips.back());
}

Bytes _backgroundFile() {
    Bytes bytes(48);
    std::memcpy(bytes.data(), "CY2BG1", 6);
    _put(bytes, 8, KEY);
    // Seven values of four bytes fill offsets 16 to 43. The reserved field at 44 stays zero, as do
    // the two bytes after the magic's six letters.
    s32 at = 16;
    for (const s32 value : {320, 240, -96, 416, 1, 4, 480}) {
        _put(bytes, at, value);
        at += 4;
    }
    return bytes;
}

TEST(BackgroundFile, GivesTheSpanAndItsTiles) {
    const Bytes bytes = _backgroundFile();
    BackgroundPack pack = {};
    ASSERT_TRUE(cyBackgroundParsePack(&pack, bytes.data(), bytes.size(), KEY));
    EXPECT_EQ(pack.key, KEY);
    EXPECT_EQ(pack.span, (HdSpan{-96, 416}));
    EXPECT_EQ(pack.tileCount, 480u);
    EXPECT_EQ(pack.columns(), 32);
}

TEST(BackgroundFile, IsRefusedWithAnyFault) {
    // Four bytes are overwritten at the offset. In the first case that also clears the '1' after
    // the 'G'. A start of -8 and an end of 330 are no multiples of 16, while 16 and 432 lie
    // outside the limits of 0 and 416.
    const struct {
        const char* fault;
        size_t at;
        s32 value;
    } cases[] = {{"form", 4, '2'},       {"key", 8, 3},          {"width", 16, 640},    {"height", 20, 256},
                 {"span start", 24, -8}, {"span start", 24, 16}, {"span end", 28, 330}, {"span end", 28, 432},
                 {"version", 32, 2},     {"scale", 36, 2},       {"tiles", 40, 479},    {"reserved", 44, 1}};
    for (const auto& row : cases) {
        Bytes bytes = _backgroundFile();
        _put(bytes, row.at, row.value);
        // The 7 shows that a refused file doesn't touch the output.
        BackgroundPack pack = {.key = 7};
        EXPECT_FALSE(cyBackgroundParsePack(&pack, bytes.data(), bytes.size(), KEY)) << row.fault;
        EXPECT_EQ(pack.key, 7u) << row.fault;
    }
    Bytes bytes = _backgroundFile();
    // The added byte lets the parser be offered 49 bytes that really exist; 47 is one too few.
    bytes.push_back(0);
    BackgroundPack pack;
    EXPECT_FALSE(cyBackgroundParsePack(&pack, bytes.data(), 47, KEY));
    EXPECT_FALSE(cyBackgroundParsePack(&pack, bytes.data(), 49, KEY));
}

TEST(BackgroundFolder, IsRefusedWhenItCantBeAPath) {
    // The refusals that follow must leave this folder in place, which the check of packRoot shows.
    ASSERT_TRUE(cyBackgroundConfigurePack("old", 1));
    EXPECT_FALSE(cyBackgroundConfigurePack(nullptr, 1));
    EXPECT_FALSE(cyBackgroundConfigurePack("new\nline", 1));
    EXPECT_FALSE(cyBackgroundConfigurePack("new", 2));
    EXPECT_FALSE(cyBackgroundConfigurePack(std::string(4096, 'a').c_str(), 1));
    EXPECT_EQ(gHd.packRoot, "old");
    EXPECT_TRUE(cyBackgroundConfigurePack(std::string(4095, 'a').c_str(), 0));
    EXPECT_TRUE(cyBackgroundConfigurePack("", 0));
}

// --- Foreground

constexpr HdLocation PLACE = {2, 6, 3, 1};
// A flag inside the identifier field: 9 | 0x1000 is source 9, clamped.
constexpr u32 CLAMPED = 0x1000;

// One record as it lies in the file. The low byte of uv is u and the high byte v, so 0x2010 means
// u = 0x10 and v = 0x20.
struct SourceFields {
    u32 identifier;
    u16 page, clut, width, height;
    u16 uv, firstCell;
};
static_assert(sizeof(SourceFields) == 16);

// A 48-byte header comes before the records: magic and form, the background's key, the atlas key,
// four numbers for the location, then the counts of sources and cells.
Bytes _foregroundFile(const std::vector<SourceFields>& sources, u32 cells, char form = '2') {
    Bytes bytes(48 + sources.size() * sizeof(SourceFields));
    std::memcpy(bytes.data(), "CY2FG", 5);
    bytes[5] = static_cast<u8>(form);
    _put(bytes, 8, KEY);
    _put(bytes, 16, KEY + 1);
    u32 at = 24;
    for (const u32 value : {2u, 6u, 3u, 1u, static_cast<u32>(sources.size()), cells}) {
        _put(bytes, at, value);
        at += 4;
    }
    std::memcpy(bytes.data() + 48, sources.data(), sources.size() * sizeof(SourceFields));
    return bytes;
}

// Parses into the global foregroundPack, where the tests then look at the sources.
bool _parse(const Bytes& bytes, const HdLocation& location = PLACE) {
    return cyForegroundParsePack(&gHd.foregroundPack, bytes.data(), bytes.size(), KEY, location);
}

TEST(ForegroundFile, GivesItsSources) {
    // Sizes round up to cells of 16 pixels. 32 by 48 takes 2 * 3 = 6 cells, so the second source
    // starts at cell 6; 40 by 24 takes 3 * 2 = 6 more, 12 in all.
    ASSERT_TRUE(_parse(_foregroundFile(
        {{5, 0x85, 0x1234, 32, 48, 0x2010, 0}, {9 | CLAMPED, 0x16, 0x7FFF, 40, 24, 0x0301, 6}}, 12)));
    const ForegroundPack& pack = gHd.foregroundPack;
    EXPECT_EQ(pack.atlasKey, KEY + 1);
    ASSERT_EQ(pack.sourceCount, 2u);
    const ForegroundSource& clamped = pack.sources[1];
    EXPECT_EQ(clamped.identifier, 9u);
    EXPECT_TRUE(clamped.isClamped);
    EXPECT_FALSE(pack.sources[0].isClamped);
    EXPECT_EQ(clamped.columns(), 3u);
    EXPECT_EQ(clamped.rows(), 2u);
    EXPECT_EQ(pack.sources[0].u, 0x10);
    EXPECT_EQ(pack.sources[0].v, 0x20);
}

TEST(ForegroundFile, IsRefusedWithAnyFault) {
    // Takes cells 0 to 5, so a correct second source starts at 6.
    const SourceFields first = {5, 0x85, 0x1234, 32, 48, 0, 0};
    EXPECT_FALSE(_parse(_foregroundFile({first}, 6), {2, 6, 4, 1})) << "another view";
    EXPECT_FALSE(_parse(_foregroundFile({first}, 7))) << "cells";
    EXPECT_FALSE(_parse(_foregroundFile({first}, 6, '3'))) << "form";
    // One cell more makes 7, which is why that is the default. A width of 336 takes 21 cells, so
    // its count is 27 and the width alone is at fault. A clamped height of 15 still rounds up to
    // one cell.
    const struct {
        const char* fault;
        SourceFields source;
        u32 cells = 7;
    } cases[] = {{"first cell", {9, 0x16, 1, 16, 16, 0, 5}},
                 {"order", {5, 0x16, 1, 16, 16, 0, 6}},
                 {"flag", {9 | 0x2000, 0x16, 1, 16, 16, 0, 6}},
                 {"colour mode", {9, 0x180, 1, 16, 16, 0, 6}},
                 {"palette", {9, 0x16, 0x8000, 16, 16, 0, 6}},
                 {"width", {9, 0x16, 1, 336, 16, 0, 6}, 27},
                 {"clamped height", {9 | CLAMPED, 0x16, 1, 16, 15, 0, 6}}};
    for (const auto& row : cases) {
        EXPECT_FALSE(_parse(_foregroundFile({first, row.source}, row.cells))) << row.fault;
    }
    // Only the second form knows the flag.
    const std::vector<SourceFields> clamped = {first, {9 | CLAMPED, 0x16, 1, 16, 16, 0, 6}};
    EXPECT_TRUE(_parse(_foregroundFile(clamped, 7)));
    EXPECT_FALSE(_parse(_foregroundFile(clamped, 7, '1')));
}

TEST(ForegroundFile, HasASideExtensionByItsLastSizes) {
    ForegroundPack& pack = gHd.foregroundPack;
    // The pack is changed step by step, so each expectation builds on the one before. First the 64
    // by 64 source is found, then with its width at 48 the 32 by 160 one, and with identifier 4000
    // there neither.
    pack = {.backgroundKey = 0xb4abcf5a0da9d3e3, .sourceCount = 2};
    pack.sources[0] = {.identifier = 4094, .width = 64, .height = 64};
    pack.sources[1] = {.identifier = 4095, .width = 32, .height = 160};
    EXPECT_EQ(cyBridgeSideExtension(pack), &pack.sources[0]);
    pack.sources[0].width = 48;
    EXPECT_EQ(cyBridgeSideExtension(pack), &pack.sources[1]);
    pack.sources[1].identifier = 4000;
    EXPECT_EQ(cyBridgeSideExtension(pack), nullptr);
    pack = {};
    EXPECT_EQ(cyBridgeSideExtension(pack), nullptr);
}

TEST(Texel, IsFoundThroughItsPageAndPalette) {
    std::vector<u16> vram(1024 * 512);
    const auto at = [&vram](u32 x, u32 y) -> u16& { return vram[y * 1024 + x]; };
    const auto read = [&at](u32 x, u32 y) { return at(x, y); };
    constexpr u32 CLUT = 300 << 6 | 3;
    at(48 + 0xA, 300) = 111;
    at(48 + 0xBA, 300) = 222;
    at(5 * 64 + 2, 256 + 7) = 0xBA75; // texels 5, 7, A, B or 75, BA
    at(5 * 64 + 9, 256 + 7) = 333;
    // Starts at x = 5 * 64 = 320, and the 16 moves it down to y = 256.
    constexpr u32 PAGE = 16 + 5;
    // With four texels to a word, column 10 is digit 2 of word 2, which is A, and palette entry 48
    // + 10 holds 111. With two to a word, column 5 is the upper byte of the same word, BA. At 15
    // bits the word itself is the colour.
    EXPECT_EQ(fetchTexel(PAGE, CLUT, 10, 7, read), 111);
    EXPECT_EQ(fetchTexel(PAGE | TEXELS_8_BIT << 7, CLUT, 5, 256 + 7, read), 222) << "lines wrap";
    EXPECT_EQ(fetchTexel(PAGE | TEXELS_15_BIT << 7, CLUT, 256 + 9, 7, read), 333) << "columns wrap";
}

} // namespace
