// The underpass as it is played: light from a switch, a niche with supplies, and both ways out of the dark.
#include "gameplay/items/placed_objects.h"
#include "gameplay/views/view.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/models/angles.h"
#include "main/saves/savedata.h"
#include "main/tasks/session.h"
#include "tour/player_fixture.h"

namespace {

class UnderpassPlayed : public PlayerTest {
protected:
    /// The question's first answer.
    void throwSwitch() {
        ASSERT_TRUE(goTo(17250, -2300));
        ASSERT_TRUE(turnTo(FACING_EAST));
        press(PAD_CROSS);
        // Pressing on without moving the cursor takes the answer that is selected at first, and
        // stops as soon as she may walk.
        EXPECT_TRUE(pressUntil(PAD_CROSS, mayWalk));
    }
};

TEST_F(UnderpassPlayed, SheLightsItAndFindsHerWayToTheStore) {
    startProgramWithBothDiscs();
    // State 6 is the dim one before the event, which fits a new game with the switch not yet
    // thrown.
    newGame(placeIn(STAGE_SALTREACH, area::SaltreachUnderpass,
                    {.view = 2, .roomState = 6, .variant = 2})); // nobody is there
    throwSwitch();
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_UNDERPASS_SWITCH_1), 1);
    // From dim to bright, still before the event: 6 becomes 5.
    EXPECT_EQ(gGameSession->location.roomState, 5);
    EXPECT_EQ(viewGetMappedIndex(), 2);

    EXPECT_TRUE(goTo(16500, -8500));
    EXPECT_TRUE(goTo(5300, -8500));
    EXPECT_TRUE(goTo(5300, -11000));
    EXPECT_EQ(gGameSession->location.view, 6);
    // Both things are reached from x 5650, facing east. The second pressUntil clears what is still
    // on the screen, because the next goTo needs her free to walk.
    for (const auto& [z, thing] : {std::pair{-11400, 50}, {-10650, 51}}) {
        EXPECT_TRUE(goTo(5650, z));
        EXPECT_TRUE(turnTo(FACING_EAST));
        EXPECT_TRUE(
            pressUntil(PAD_CROSS, [&] { return areaGetCurrentObjectState(thing) == AREA_OBJECT_TAKEN; }));
        EXPECT_TRUE(pressUntil(PAD_CROSS, mayWalk));
    }
    // She returns to the passage at the point where she left it, then goes on west.
    EXPECT_TRUE(goTo(5300, -8500));
    EXPECT_TRUE(goTo(-900, -8600));
    EXPECT_EQ(gGameSession->location.view, 7);
}

} // namespace
