// The soldier who sells in the parking place: he greets her, opens his shop, and says good-bye.
#include "gameplay/scripts/cap_player.h"
#include "main/frame/display.h"
#include "main/tasks/session.h"
#include "tour/player_fixture.h"

namespace {

// Plays through the sale with the pad alone and checks its order: greeting, shop, good-bye.
class SoldierShop : public PlayerTest {};

TEST_F(SoldierShop, OpensWhenHeHasSpokenAndHeSaysGoodBye) {
    // The shop counts as open while the display has an owner, and he counts as speaking while
    // captions run.
    const auto isOpen = [] { return gDisplayState.displayOwner != 0; };
    const auto speaks = [] { return capIsBusy() != 0; };
    ASSERT_TRUE(continueGame("the parking: a soldier sells"));
    ASSERT_TRUE(holdUntil(0, mayWalk));
    ASSERT_TRUE(goTo(3500, -2500));
    ASSERT_TRUE(turnTo(FULL_TURN / 2));
    press(PAD_CROSS);
    ASSERT_TRUE(holdUntil(0, speaks));
    // No button is pressed here, so the shop must stay shut while he greets her.
    EXPECT_FALSE(holdUntil(0, isOpen, 60)) << "over his greeting";
    ASSERT_TRUE(pressUntil(PAD_CROSS, isOpen));
    hold(0, 30);
    ASSERT_TRUE(pressUntil(PAD_CIRCLE, [&] { return !isOpen(); }));
    EXPECT_TRUE(holdUntil(0, speaks, 30)) << "he says good-bye";
    EXPECT_TRUE(pressUntil(PAD_CROSS, mayWalk, 3));
}

} // namespace
