/*
 * Spawns the stream's task, shows it one view after another and counts the strips one row high
 * that it draws. The order counts: view 10 kills the task, and the last check needs that to find
 * nothing in view 11.
 */
#include "actors/shelter_scenes.h"
#include "gameplay/areas/room_fixture.h"
#include "main/saves/savedata.h"
#include "vantic/libgpu.h"

#include <algorithm>
#include <utility>

namespace {

class StreamWater : public RoomTest {};

/// The camera that looks down on it sees it, and the fight's first one ends it for good.
TEST_F(StreamWater, IsBentInItsViewAlone) {
    startRoom();
    step(2);
    taskSpawnFromTable(&gActor361100StreamWaterTaskDesc, 0, 0, 0);
    const auto strips = [this](u8 view) {
        // The view is changed for a single step and then put back.
        const u8 before = std::exchange(gGameSession->location.view, view);
        step();
        gGameSession->location.view = before;
        return std::ranges::count_if(drawn, [](const DrawnPrim& found) {
            constexpr u8 RAW_TEXTURE = 0x2D;
            const POLY_FT4& prim = *reinterpret_cast<const POLY_FT4*>(found.prim);
            return prim.code == RAW_TEXTURE && prim.y2 == prim.y0 + 1;
        });
    };
    // The stream starts at row 80, and 160 rows reach to 240.
    constexpr s32 ROWS = 160, HALVES = 2;
    EXPECT_EQ(strips(3), 0);
    EXPECT_EQ(strips(11), ROWS * HALVES);
    EXPECT_EQ(strips(10), 0);
    EXPECT_EQ(strips(11), 0);
}

} // namespace
