// Reflections, water and movies are cut into the picture's tiles.
#include "port/hd/hd_internal.h"

#include "vantic/video.h"

#include <algorithm>
#include <gtest/gtest.h>
#include <set>
#include <vector>

using namespace host;

namespace {

// Queues effects into an ordering table with a single entry and reads the pieces back from the
// packets' words, so nothing has to be drawn. SetUp puts the global gHd into the state of a frame
// that shows a wide picture; a test then calls an effect and compares the edges, texels and tile
// numbers that takePieces returns. Positions handed to reflections and surface water count from
// the middle of the screen, those in Piece from the native picture's corner.
constexpr u64 SURFACE = 0x152c38c815e721cd;
constexpr u64 FLOODED = 0x9d86451905097616, KERBS = 0x5df4c98391d50c18, TUNNEL = 0x34f5ad2fdb759e88,
              OTHER_TUNNEL = 0xd672f32774d90b36;
constexpr s32 COLUMNS = 32;

/// A queued piece in the picture's own pixels.
struct Piece {
    u32 flags, tile;
    s32 left, top, right, bottom;
    s32 u, v, endU, endV;
};

void _collect(const void*, u32, const u32* words, u32, const GpuState&, void* context) {
    // A quad takes its flags and tile from the select packet before it, so that word is kept
    // between calls.
    static u32 select;
    if (words[0] >> 24 == 0xF8) {
        select = words[0];
        EXPECT_EQ(words[1] | static_cast<u64>(words[2]) << 32, gHd.currentPack.key);
    } else if (words[0] >> 26 == 0x2C >> 2) {
        // Each vertex has a word for its place and one for its texel. The cast brings back the
        // sign: 0xFFFF is -1, hence column 159.
        const auto x = [words](s32 vertex) { return static_cast<s16>(words[1 + 2 * vertex]) + 160; };
        const auto y = [words](s32 vertex) { return static_cast<s16>(words[1 + 2 * vertex] >> 16) + 120; };
        const auto u = [words](s32 vertex) { return static_cast<s32>(words[2 + 2 * vertex] & 0xFF); };
        const auto v = [words](s32 vertex) { return static_cast<s32>(words[2 + 2 * vertex] >> 8 & 0xFF); };
        // Corners 0 and 3 lie opposite each other. The select word holds the flags in bits 21 to
        // 23 and the tile below them.
        static_cast<std::vector<Piece>*>(context)->push_back(
            {select & 0xE00000, select & 0x1FFFFF, x(0), y(0), x(3), y(3), u(0), v(0), u(3), v(3)});
    }
}

class EffectsTest : public testing::Test {
protected:
    void SetUp() override {
        gHd.packRoot = "folder";
        gHd.packEnabled = 1;
        gHd.packAvailable = gHd.materialPresented = gHd.requestedWidescreen = true;
        gHd.currentPack = {SURFACE, {-96, 416}, COLUMNS * TILE_ROWS};
        gHd.wideBackgroundTiles = gHd.currentPack.tileCount;
        // The counts outlive a test, and one test sets that of buffer 1 almost to its limit.
        gHd.reflectionUsed[0] = gHd.reflectionUsed[1] = 0;
        ASSERT_EQ(Vantic_VideoSetInternalResolution(2), 0);
        ClearOTagR(&mEntry, 1);
    }
    void TearDown() override {
        gHd.packRoot.clear();
        gHd.packAvailable = gHd.materialPresented = gHd.requestedWidescreen = false;
        gHd.wideBackgroundTiles = 0;
        gHd.movie = {};
        Vantic_VideoSetInternalResolution(1);
    }

    /// What was queued since the last call, in the order of queueing.
    std::vector<Piece> takePieces() {
        std::vector<Piece> pieces;
        GpuState state = {};
        EXPECT_TRUE(cyGpuWalkOt(state, &mEntry, _collect, &pieces));
        ClearOTagR(&mEntry, 1);
        // Each piece is linked in front of what the entry holds, so the walk meets the newest
        // first.
        std::reverse(pieces.begin(), pieces.end());
        return pieces;
    }
    s32 reflect(s32 left, s32 top, s32 right, s32 bottom, s32 buffer = 1) {
        POLY_FT4 quad = {};
        SetPolyFT4(&quad);
        SetSemiTrans(&quad, 1);
        quad.x0 = quad.x2 = static_cast<s16>(left);
        quad.x1 = quad.x3 = static_cast<s16>(right);
        quad.y0 = quad.y1 = static_cast<s16>(top);
        quad.y2 = quad.y3 = static_cast<s16>(bottom);
        // The other corners' texels stay 0; the pieces are expected to count on from this one.
        quad.u0 = 11;
        quad.v0 = 7;
        return cyBackgroundQueueReflection(&mEntry, buffer, &quad);
    }
    s32 refract(s32 row, s32 sourceRow, s32 left = -160, s32 right = 160) {
        return cyBackgroundQueueSurfaceWater(&mEntry, 0, row, sourceRow, left, right);
    }
    /// The columns that a tunnel's water covers in a line.
    std::set<s32> flood(u64 key, s32 top, s32 bottom) {
        gHd.currentPack.key = key;
        cyBackgroundQueueTunnelWater(&mEntry, 0, top, bottom);
        std::set<s32> columns;
        for (const Piece& piece : takePieces()) {
            EXPECT_EQ(piece.top, top);
            for (s32 x = piece.left; x < piece.right; x++) {
                // insert fails for a column that is already there, which reveals overlapping
                // pieces.
                EXPECT_TRUE(columns.insert(x).second);
            }
        }
        return columns;
    }

    OT_TYPE mEntry;
};

/// All from `first` to `last`, and from `second` to `end`.
std::set<s32> _columns(s32 first, s32 last, s32 second, s32 end) {
    std::set<s32> columns;
    // Both ends belong to the set, unlike those of a piece. A last column below the first gives
    // none.
    for (s32 x = first; x <= last; x++) {
        columns.insert(x);
    }
    for (s32 x = second; x <= end; x++) {
        columns.insert(x);
    }
    return columns;
}

TEST_F(EffectsTest, AReflectionOfTheWholeScreenHasEachNativeTile) {
    ASSERT_EQ(reflect(-160, -120, 160, 120), 1);
    const std::vector<Piece> pieces = takePieces();
    ASSERT_EQ(pieces.size(), 300u);
    for (u32 i = 0; i < pieces.size(); i++) {
        EXPECT_EQ(pieces[i].flags, ATLAS_REFLECTION);
        // Native column 0 lies 96 / 16 = 6 tiles into the wide picture. Piece 21 is thus tile 32 +
        // 6 + 1 = 39.
        EXPECT_EQ(pieces[i].tile, i / 20 * COLUMNS + 6 + i % 20);
    }
}

TEST_F(EffectsTest, AReflectionIsCutAtTheTilesEdges) {
    ASSERT_EQ(reflect(3, 0, 20, 5), 1);
    const std::vector<Piece> pieces = takePieces();
    ASSERT_EQ(pieces.size(), 2u);
    EXPECT_EQ((std::vector{pieces[0].left, pieces[0].right, pieces[1].right}), (std::vector{163, 176, 180}));
    EXPECT_EQ((std::vector{pieces[0].top, pieces[0].bottom}), (std::vector{120, 125}));
    // Columns 163 to 175 are 13 pixels, so u goes from 11 to 24; the other four take it to 28.
    EXPECT_EQ((std::vector{pieces[0].u, pieces[0].endU, pieces[1].u, pieces[1].endU}),
              (std::vector{11, 24, 24, 28}));
    EXPECT_EQ((std::vector{pieces[1].v, pieces[1].endV}), (std::vector{7, 12}));
}

TEST_F(EffectsTest, AReflectionIsLeftToTheGameWhereItCantBeReplaced) {
    // One pixel beyond an edge is enough to refuse the whole quad.
    EXPECT_EQ(reflect(-161, 0, 5, 5), 0);
    EXPECT_EQ(reflect(0, 0, 5, 121), 0);
    EXPECT_EQ(reflect(5, 0, 5, 5), 0);
    EXPECT_EQ(reflect(0, 0, 5, 5, 2), 0);
    // Leaves room for one piece. The refused quad must not use it up, or the call after it would
    // fail.
    gHd.reflectionUsed[1] = 8192 - 1;
    EXPECT_EQ(reflect(3, 0, 20, 5), 0) << "two pieces, room for one";
    EXPECT_EQ(reflect(3, 0, 16, 5), 1);
    EXPECT_EQ(reflect(3, 0, 16, 5, 0), 1) << "the other buffer's list";
    takePieces();
    Vantic_VideoSetInternalResolution(1);
    EXPECT_EQ(reflect(3, 0, 16, 5, 0), 0);
}

TEST_F(EffectsTest, SurfaceWaterShowsALineNearby) {
    // The shown line stays within one of the row: a source 25 lines down gives the line below, 12
    // lines the row itself, 0 or -8 the line above. Row 0 has none above it and shows itself.
    const struct {
        s32 row, sourceRow, shown;
    } rows[] = {{100, 100, 99},  {100, 125, 101}, {100, 92, 99}, {100, 93, 99},
                {100, 112, 100}, {100, 132, 101}, {0, 0, 0},     {239, 239, 238}};
    for (const auto& row : rows) {
        ASSERT_EQ(refract(row.row, row.sourceRow), 1);
        const std::vector<Piece> pieces = takePieces();
        ASSERT_EQ(pieces.size(), 32u) << "the wide picture's columns";
        EXPECT_EQ(pieces[5].v, row.shown) << row.row << " from " << row.sourceRow;
        EXPECT_EQ(pieces[5].top, row.row);
        EXPECT_EQ(pieces[5].flags, ATLAS_WATER);
        EXPECT_EQ(pieces[5].tile, static_cast<u32>(row.shown / 16 * COLUMNS + 5));
    }
}

TEST_F(EffectsTest, SurfaceWaterEndsWhereItsStripDoes) {
    // Counted from the corner, the strip is columns 140 to 166, cut at 144 and 160. As it ends
    // inside the screen, it isn't carried on into the margins.
    ASSERT_EQ(refract(40, 40, -20, 7), 1);
    const std::vector<Piece> pieces = takePieces();
    ASSERT_EQ(pieces.size(), 3u);
    EXPECT_EQ((std::vector{pieces[0].left, pieces[0].u, pieces[0].endU}), (std::vector{140, 12, 16}));
    EXPECT_EQ((std::vector{pieces[2].right, pieces[2].u, pieces[2].endU}), (std::vector{167, 0, 7}));

    EXPECT_EQ(refract(40, 40, 7, 7), 0);
    EXPECT_EQ(refract(240, 40), 0);
    // -300 is column -140, left of the picture's first one at -96.
    EXPECT_EQ(refract(40, 40, -300, 0), 0);
    gHd.currentPack.key++;
    EXPECT_EQ(refract(40, 40), 0) << "no water in this picture";
}

TEST_F(EffectsTest, TunnelWaterLiesBesideTheNativePicture) {
    EXPECT_EQ(flood(FLOODED, 50, 60), _columns(-96, -1, 320, 415));
    // The kerb crosses this line in the two tiles next to the native picture.
    EXPECT_EQ(flood(KERBS, 50, 60), _columns(-96, -33, 352, 415));
    // The second range is empty: in this line the water lies on the left alone.
    EXPECT_EQ(flood(TUNNEL, 70, 60), _columns(-63, -6, 0, -1));
    EXPECT_EQ(flood(TUNNEL, 20, 23), _columns(-96, -6, 327, 338));
    EXPECT_EQ(flood(OTHER_TUNNEL, 20, 23), _columns(-19, -8, 325, 415));
    EXPECT_TRUE(flood(SURFACE, 50, 60).empty());
    EXPECT_TRUE(flood(FLOODED, 239, 240).empty());
}

TEST_F(EffectsTest, TunnelWaterShowsALineFurtherDown) {
    gHd.currentPack.key = FLOODED;
    cyBackgroundQueueTunnelWater(&mEntry, 0, 50, 88);
    const std::vector<Piece> pieces = takePieces();
    ASSERT_EQ(pieces.size(), 12u);
    EXPECT_EQ(pieces[6].v, 60);
    EXPECT_EQ(pieces[6].tile, 3u * COLUMNS + 26);
    cyBackgroundQueueTunnelWater(&mEntry, 0, 0, 0);
    EXPECT_EQ(takePieces().at(6).v, 0) << "not above the picture";
}

TEST_F(EffectsTest, AMovieNeedsAKeyOfItsOwn) {
    // The rectangle is packed with 16 bits a number, joined with the picture's key by exclusive
    // or, and inverted. An inverted rectangle as key thus yields 0, and key 5 yields the second
    // row's foreground.
    const struct {
        u64 key; // makes the movie's key 0, or that of its picture's foreground
        u64 foreground;
    } rows[] = {{~(272ull << 48 ^ 128ull << 32 ^ 48ull << 16 ^ 32), 0},
                {5, ~(272ull << 48 ^ 128ull << 32 ^ 48ull << 16 ^ 32 ^ 5)}};
    for (const auto& row : rows) {
        gHd.movie = {};
        gHd.currentPack.key = row.key;
        gHd.foregroundPack.atlasKey = row.foreground;
        gHd.foregroundAvailable = true;
        EXPECT_FALSE(loadMovieMaterial(272, 128, 48, 32));
        EXPECT_EQ(gHd.movie.atlasKey, row.foreground);
        EXPECT_EQ(gHd.movie.state, -1);
    }
    // TearDown doesn't reset this one.
    gHd.foregroundAvailable = false;
}

} // namespace
