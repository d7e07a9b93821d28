/*
 * Plays the game to a piece of furniture that has a line and presses the button twice: with her
 * back to it nothing may be said, facing it the caption must start. Further presses then end it.
 */
#include "discmake/content/rooms/kit/looks/furniture.h"

#include "gameplay/scripts/cap_player.h"
#include "tour/player_fixture.h"

#include <algorithm>

namespace {

class FurnitureLine : public PlayerTest {};

TEST_F(FurnitureLine, IsSaidByWhoeverStandsBeforeItAndLooksAtIt) {
    const auto hallway = std::ranges::find(roomPlans(), "meridane_hallway", &RoomPlan::module);
    ASSERT_NE(hallway, roomPlans().end());
    // Furniture appends its actions, so its line is the plan's last.
    const PlanAction& chair = hallway->actions.back();
    startProgram();
    newGame();
    ASSERT_TRUE(shootAll()) << "the rats would have her first";
    hold(0, 240);
    ASSERT_TRUE(pressUntil(PAD_CROSS, mayWalk)) << "past what the rats leave";
    ASSERT_TRUE(goTo(static_cast<s32>(chair.middle.x), static_cast<s32>(chair.middle.z)));
    // Flipping this bit is half a turn.
    ASSERT_TRUE(turnTo(chair.facing ^ 2048));
    press(PAD_CROSS);
    EXPECT_FALSE(holdUntil(0, capIsBusy, 30));
    ASSERT_TRUE(turnTo(chair.facing));
    press(PAD_CROSS);
    EXPECT_TRUE(holdUntil(0, capIsBusy, 30));
    EXPECT_TRUE(pressUntil(PAD_CROSS, [] { return !capIsBusy(); }));
}

} // namespace
