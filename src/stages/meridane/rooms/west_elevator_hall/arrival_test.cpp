// She comes up to the west elevator hall, and the lift lets her out.
#include "main/tasks/session.h"
#include "stages/meridane/meridane_areas.h"
#include "tour/player_fixture.h"

#include <algorithm>

namespace {

// A leaf travels 720 at 20 a frame, which takes 36 frames. From -1000 that leads to -1720 on one
// side and -280 on the other.
constexpr s32 SHUT = -1000, WEST_OPEN = -1720, EAST_OPEN = -280, FRAMES_TO_OPEN = 36;

class ArrivalInWestHall : public PlayerTest {
protected:
    ArrivalInWestHall() {
        startProgram();
        beginGame(placeIn(STAGE_MERIDANE, area::MeridaneWestElevatorHall, {.view = 5}));
        const Task* const leaf = gameGetTaskSlot(GAME_TASK_SLOT_ROOM)->firstChild;
        mLeaves[0] = leaf;
        mLeaves[1] = leaf->nextSibling;
        // Sorted by the side they open to, -1 before 1, so the west leaf comes first whatever
        // order the room's children are in.
        std::ranges::sort(mLeaves, {}, [](const Task* each) { return each->spawnArg1.value; });
    }
    s32 west() const { return xOf(mLeaves[0]); }
    s32 east() const { return xOf(mLeaves[1]); }

private:
    static s32 xOf(const Task* leaf) { return leaf->extra.tmd->coords[0].coord.t[0]; }

    const Task* mLeaves[2] = {};
};

TEST_F(ArrivalInWestHall, TheDoorsOpenBeforeHerAndCloseBehindHer) {
    EXPECT_EQ(west(), SHUT);
    EXPECT_EQ(east(), SHUT);
    ASSERT_TRUE(holdUntil(
        0, [this] { return west() != SHUT; }, 200));
    // The wait above ends with the first step already made. These 34 make it 35, with the west
    // leaf at -1700, and the single frame after them brings it to its stop.
    hold(0, FRAMES_TO_OPEN - 2);
    EXPECT_GT(west(), WEST_OPEN);
    hold(0);
    EXPECT_EQ(west(), WEST_OPEN);
    EXPECT_EQ(east(), EAST_OPEN);
    ASSERT_TRUE(holdUntil(
        0, [] { return isIn(area::MeridaneWestElevatorHall); }, 900));
    EXPECT_EQ(west(), SHUT);
    EXPECT_EQ(east(), SHUT);
}

} // namespace
