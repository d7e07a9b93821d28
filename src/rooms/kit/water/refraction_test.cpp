// Water that bends the picture under it: its outline on the screen, and memory enough for the busiest view.
#include "rooms/kit/water/refraction.h"

#include "main/frame/display.h"
#include "main/frame/frame_fixture.h"
#include "main/frame/ordering_tables.h"
#include "main/models/coord.h"
#include "vantic/libgte.h"

#include <algorithm>

namespace {

// What `SetPolyFT4` and `SetShadeTex` together leave in a strip's code; `draw` picks out the
// strips by it.
constexpr u8 RAW_TEXTURE = 0x2D;

// A bridge's water, cut by its railing
constexpr RefractionPart _gParts[] = {{.firstRow = 1, .rowEnd = 124, .left = -51},
                                      {.firstRow = 117, .rowEnd = 124, .right = -51, .gentleFrom = 116},
                                      {.firstRow = 124}};
constexpr Refraction _gBridge = {.firstRow = 1, .planeY = 540, .farther = 10, .parts = _gParts};
constexpr RefractionBand _gBands[] = {{.firstRow = 34, .rowEnd = 74, .right = -78},
                                      {.firstRow = 46, .rowEnd = 84, .left = 1, .right = 85}};

// Lies outside the test because a lambda passed as a plain function can't capture anything.
s64 _gFrameBytes;

class RefractingWater : public FrameTest {
protected:
    RefractingWater() {
        gfxResetView();
        SetGeomScreen(320);
        gDisplayState.screenDistance = 320;
    }

    // Runs the function as a task for one step and gives back the strips with their entries. The
    // function has to kill its task, or it would draw again in the next step.
    std::vector<std::pair<s32, const POLY_FT4*>> draw(TaskFunc water) {
        spawn(water);
        step();
        std::vector<std::pair<s32, const POLY_FT4*>> strips;
        for (const DrawnPrim& found : drawn) {
            const auto* const strip = reinterpret_cast<const POLY_FT4*>(found.prim);
            if (strip->code == RAW_TEXTURE) {
                EXPECT_EQ(strip->y2, strip->y0 + 1);
                strips.emplace_back(found.entry, strip);
            }
        }
        return strips;
    }
};

TEST_F(RefractingWater, HasAnOutlineAndMemoryOfItsOwn) {
    // A frame takes 563 strips of the 976, so a count that went on from frame to frame would run
    // out in the second one.
    for (s32 frame = 0; frame != 3; frame++) {
        const auto strips = draw([](Task* task) {
            const u8* const before = gGpuPrimCursor;
            refractionDraw(_gBridge, 0);
            refractionDrawBands(_gBands, 0);
            _gFrameBytes = gGpuPrimCursor - before;
            taskKill(task);
        });
        EXPECT_EQ(_gFrameBytes, 0);
        // Rows 1 to 123 and 124 to 239 cross the middle and need two strips each; the 7 rows of
        // the middle part lie left of it and need one. Neither band crosses it.
        constexpr size_t BRIDGE = 2 * 123 + 7 + 2 * 116, BANDS = 40 + 38;
        EXPECT_EQ(strips.size(), BRIDGE + BANDS);
    }
    const auto strips = draw([](Task* task) {
        refractionDraw(_gBridge, 0);
        taskKill(task);
    });
    const auto leftOf = [&strips](s16 row) {
        s16 left = 160;
        for (const auto& [entry, strip] : strips) {
            // A row without strips would stay at 160.
            left = strip->y0 == row - 120 ? std::min(left, strip->x0) : left;
        }
        return left;
    };
    EXPECT_EQ(leftOf(116), -51);
    EXPECT_EQ(leftOf(117), -160);
    EXPECT_EQ(leftOf(239), -160);
}

template <s32 TIMES> void _drawAgain(Task* task) {
    for (s32 i = 0; i != TIMES; i++) {
        refractionDraw(_gBridge, 0);
        refractionDrawBands(_gBands, 0);
        gDisplayState.otBuffer ^= 1;
    }
    // The loop changes the buffer after each drawing; an odd number of times leaves the wrong one,
    // which this puts right before the frame ends.
    gDisplayState.otBuffer ^= TIMES & 1;
    taskKill(task);
}

TEST_F(RefractingWater, IsWholeWhenAMenuHasTheRoomDrawnAgain) {
    const size_t once = draw(_drawAgain<1>).size();
    // Both drawings need 1126 strips, more than one buffer holds.
    EXPECT_EQ(draw(_drawAgain<2>).size(), 2 * once);
}

TEST_F(RefractingWater, CalmsDownFarAway) {
    const auto strips = draw([](Task* task) {
        constexpr RefractionBand BAND[] = {{.firstRow = 1, .rowEnd = 63}};
        refractionDrawBands(BAND, 700);
        taskKill(task);
    });
    ASSERT_EQ(strips.size(), 2u * 62);
    // The first row is the farthest, and the last one shows its neighbour.
    EXPECT_EQ(strips.front().second->y0, 1 - 120);
    // The entry starts at 1023 and is lowered before its first use. The 62nd row is thus 61
    // entries nearer.
    EXPECT_EQ(strips.front().first, 1022);
    EXPECT_EQ(strips.back().first, 1022 - 61);
    const s32 bufferLines = 16 * gDisplayState.otBuffer;
    // Row 62 reads from its neighbour 63, or from 64 when its sixteenth of the wave comes to a
    // whole row.
    EXPECT_NEAR(strips.back().second->v0 - bufferLines, 62 + 1, 1);
}

} // namespace
