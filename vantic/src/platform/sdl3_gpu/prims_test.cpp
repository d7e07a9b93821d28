/*
 * Feeds drawing commands to Draw_PushPrim and compares the vertices that they leave in the batch,
 * without drawing them. The fixture sets a drawing area of 320 x 240 with no offset, and its
 * push() hands back the place where the command's vertices begin. Such a pointer holds good while
 * the batch isn't flushed, so the tests read it straight after the command. Widescreen, precise
 * positions and atlas selections are global state, which the tests set before they push.
 */
#include "gpu_fixture.h"
#include "vantic/libgpu/draw_ops.h"
#include "vantic/pgxp.h"

#include <algorithm>

namespace {

constexpr u64 _xy(s32 x, s32 y) {
    // The masks keep the sign bits of a negative x out of the y half: -54 becomes 0xFFCA.
    return static_cast<u32>(y & 0xFFFF) << 16 | static_cast<u32>(x & 0xFFFF);
}

/// Looks at the vertices that a command leaves in the batch.
class GpuPrimitiveTest : public GpuTest {
protected:
    void SetUp() override {
        GpuTest::SetUp();
        if (hasGpu()) {
            Draw_SetAreaStart(0, 0);
            Draw_SetAreaEnd(319, 239);
            Draw_SetOffset(0, 0);
            Draw_SetTexpageMode(0);
        }
    }
    void TearDown() override {
        // The vertices are dropped here, so they don't pass on to the next test.
        Draw_ResetBuffer();
        gGpu.widescreen = gGpu.geometry_correction = false;
        gGpu.display_size[0] = 256;
        Vantic_PgxpSetActive(0);
        GpuTest::TearDown();
    }

    static const BatchVertex* push(const std::vector<u64>& words) {
        // This must be read before the command is pushed, as the batch then moves on.
        const BatchVertex* first = gGpu.vertex_cur;
        EXPECT_EQ(Draw_PushPrim(words.data(), static_cast<s32>(words.size())),
                  static_cast<s32>(words.size()));
        return first;
    }
    static std::vector<u64> corners(const BatchVertex* vertices, s32 count) {
        std::vector<u64> found;
        std::transform(vertices, vertices + count, std::back_inserter(found),
                       [](const BatchVertex& vertex) { return _xy(vertex.x, vertex.y); });
        return found;
    }
};

TEST_F(GpuPrimitiveTest, ALineCoversItsEndPixel) {
    const auto shallow = push({0x40FFFFFF, _xy(0, 0), _xy(10, 3)});
    EXPECT_EQ(corners(shallow, 4), (std::vector{_xy(0, 0), _xy(11, 3), _xy(11, 4), _xy(0, 1)}));
    const auto steep = push({0x40FFFFFF, _xy(5, 9), _xy(4, 2)});
    EXPECT_EQ(corners(steep, 4), (std::vector{_xy(5, 9), _xy(4, 1), _xy(5, 1), _xy(6, 9)}));
}

TEST_F(GpuPrimitiveTest, ACommandCutShortTakesWhatIsThere) {
    // Code 0x2C is a textured quad of 9 entries, stored as two triangles and so 6 vertices. With 5
    // entries it is used up without adding a vertex.
    const std::vector<u64> words = {0x2C808080, 1, 2, 3, 4, 5, 6, 7, 8};
    EXPECT_EQ(Draw_PushPrim(words.data(), 9), 9);
    EXPECT_EQ(gGpu.n_vertices, 6u);
    EXPECT_EQ(gGpu.n_indices, 6u);
    EXPECT_EQ(Draw_PushPrim(words.data(), 5), 5);
    EXPECT_EQ(gGpu.n_vertices, 6u);
    const u64 unknown = 0x10000000;
    EXPECT_EQ(Draw_PushPrim(&unknown, 1), 1);
}

TEST_F(GpuPrimitiveTest, ATriangleWithoutAreaHasOneColour) {
    // The area is 10 * 20 - 20 * 10 = 0, so the corners share the red of the leftmost one, 0x10,
    // plus the half added at the start.
    const BatchVertex* line = push({0x30000010, _xy(0, 0), 0x000020, _xy(10, 10), 0x000030, _xy(20, 20)});
    for (s32 i = 0; i < 3; i++) {
        EXPECT_EQ(line[i].stepRgb[0], 16.5f);
    }
}

TEST_F(GpuPrimitiveTest, DepthsCountWhenEveryCornerHasALikeOne) {
    struct Row {
        float depths[3];
        bool correction;
        float expected;
    };
    // In turn: depths within a factor of 8 stay, a model without correction loses them, 9 against
    // 1 is too far apart and becomes flat, and one missing depth removes the others.
    constexpr Row rows[] = {
        {{100, 200, 300}, true, 100},
        {{100, 200, 300}, false, -1},
        {{1, 5, 9}, true, 1},
        {{2, 0, 2}, true, -1},
    };
    for (const Row& row : rows) {
        Vantic_PgxpSetActive(1);
        gGpu.geometry_correction = row.correction;
        std::vector<u64> words = {0x20808080, _xy(10, 10), _xy(50, 10), _xy(10, 50)};
        for (s32 i = 0; i < 3; i++) {
            if (row.depths[i] > 0) {
                // Positions are stored under the address of the entry, so the vector must not grow
                // between this and the push.
                Vantic_GteStorePgxpVertex(&words[i + 1], static_cast<u32>(words[i + 1]), 10.25f, 10.75f,
                                          row.depths[i]);
            }
        }
        const BatchVertex* vertices = push(words);
        EXPECT_EQ(vertices[0].depth, row.expected);
        // The precise position must survive even where the depth is dropped.
        EXPECT_EQ(vertices[0].preciseX, 10.25f);
        Vantic_PgxpSetActive(0);
    }
}

TEST_F(GpuPrimitiveTest, WidescreenWidensAFillAsWideAsTheDisplay) {
    gGpu.widescreen = true;
    gGpu.display_size[0] = 320;
    constexpr u32 TILE = 0x60000000;
    for (const s32 line : {0, 272}) { // of both display buffers
        Draw_SetAreaStart(0, line);
        Draw_SetAreaEnd(319, line + 239);
        EXPECT_EQ(corners(push({TILE, _xy(0, 0), _xy(320, 240)}), 2),
                  (std::vector{_xy(-54, 0), _xy(374, 0)}));
    }
    // Starting at column 1, the fill leaves part of the display uncovered and is no full-width
    // fill.
    EXPECT_EQ(corners(push({TILE, _xy(1, 0), _xy(320, 240)}), 2), (std::vector{_xy(1, 0), _xy(321, 0)}));
    // The fill and the offset are as in the loop above, so its width would still pass;
    // IsSqueezed() has to turn it down because of the drawing area.
    Draw_SetAreaStart(320, 0);
    Draw_SetAreaEnd(639, 239);
    EXPECT_EQ(corners(push({TILE, _xy(0, 0), _xy(320, 240)}), 2), (std::vector{_xy(0, 0), _xy(320, 0)}))
        << "outside the display";
}

TEST_F(GpuPrimitiveTest, AnAtlasSelectionCountsForOnePrimitive) {
    const SpriteAtlas atlas = {.key = 1, .columns = 4, .rows = 4, .firstSlot = 240, .isOpaque = 0};
    const auto select = [&] {
        gGpu.next_sprite_atlas = &atlas;
        gGpu.next_sprite_cell = 1;
    };
    const std::vector<u64> sprite = {0x7C808080, _xy(16, 8), 0};

    select();
    const BatchVertex* cell = push(sprite);
    EXPECT_EQ(cell[0].atlasMode, 1);
    // Slot 240 + 1 lies in the second column and row. The numbers fit cells of 68 with a border of
    // 2: 68 + 2 = 70, and 16 pixels at 4 texels each lead to 134.
    EXPECT_FLOAT_EQ(cell[0].atlasU, 70.0f / 16320);
    EXPECT_FLOAT_EQ(cell[3].atlasU, 134.0f / 16320);
    EXPECT_FLOAT_EQ(cell[3].atlasV, 134.0f / 8160);

    select();
    // The triangle can't show the atlas but uses the selection up, so the sprite after it has
    // none.
    push({0x20808080, _xy(0, 0), _xy(9, 0), _xy(0, 9)});
    EXPECT_EQ(push(sprite)[0].atlasMode, 0);
}

} // namespace
