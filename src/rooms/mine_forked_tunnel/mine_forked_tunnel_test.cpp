// The forked tunnel: what she is asked there, and what bars her way.
#include "gameplay/items/item_inventory.h"
#include "gameplay/items/placed_objects.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "stages/shelter/shelter_areas.h"
#include "tour/guide_fixture.h"
#include "tour/player_fixture.h"
#include "tour/reader_fixture.h"

namespace {

// Plays the room through as a player would, by walking, using and answering, and then checks
// flags, inventory and place. Each test starts a new game in the tunnel. One follows the switch
// from the barred way to a later visit, the other the board from refusal to taking.
constexpr s32 BOARD = INVENTORY_COLLECTION_ID_OAK_BOARD, THING_BOARD = 1;
enum Caption : s32 { CAPTION_BOARD = 2 };
// An area at the lower end, which she can only reach past the machine.
constexpr PlanAction BELOW = {.middle = {900, 1500}, .width = 500, .depth = 500};

class ForkedTunnel : public Guide {
protected:
    ForkedTunnel() {
        startProgramWithBothDiscs();
        newGame(placeIn(STAGE_SHELTER, area::MineForkedTunnel, {.view = 3}));
    }
    static bool hasThrown() { return gameFlagGetNibble(GAME_FLAG_MINE_FORKED_TUNNEL_SWITCH_USED); }
    // True for a caption of any kind, not just for a question.
    static bool isQuestion() { return capIsBusy(); }
    /// The second answer.
    void sayNo() {
        // The caption has to be up before the press down, or the choice would stay on the first
        // answer.
        ASSERT_TRUE(holdUntil(0, isQuestion));
        hold(0, 60);
        press(PAD_DOWN);
        ASSERT_TRUE(pressUntil(PAD_CROSS, mayWalk));
    }
};

TEST_F(ForkedTunnel, TheMachineBarsTheWayUntilTheSwitchIsThrown) {
    EXPECT_FALSE(goTo(2250, 5000)) << "the machine stands there";
    ASSERT_TRUE(useAction(1));
    sayNo();
    EXPECT_FALSE(hasThrown());
    ASSERT_TRUE(useAction(1) && beFree());
    EXPECT_TRUE(hasThrown());
    // No question may come up this time, so she can walk at once.
    ASSERT_TRUE(useAction(1));
    EXPECT_TRUE(mayWalk()) << "once is enough";
    ASSERT_TRUE(walkInto(BELOW));
    // The floor at the lower end lies at 960.
    EXPECT_NEAR(place()[1], 960, 40);
    // Entering anew builds the room from its flags, so this checks the parking in _begin and not
    // the scene's.
    enter({.view = 3,
           .roomState = 1,
           .area = area::MineForkedTunnel,
           .stage = STAGE_SHELTER,
           .warp = 1,
           .variant = 1});
    ASSERT_TRUE(beFree() && walkInto(BELOW)) << "it has gone for good";
}

TEST_F(ForkedTunnel, SheTakesTheBoardWhenSheKnowsWhatFor) {
    // Opens the way without playing the scene.
    gameFlagSetNibble(GAME_FLAG_MINE_FORKED_TUNNEL_SWITCH_USED, 1);
    enter({.view = 3,
           .roomState = 1,
           .area = area::MineForkedTunnel,
           .stage = STAGE_SHELTER,
           .warp = 1,
           .variant = 1});
    ASSERT_TRUE(useCaption(CAPTION_BOARD) && beFree());
    EXPECT_FALSE(inventoryHasCollectedBit(BOARD)) << "too heavy to carry for nothing";

    gameFlagSetNibble(GAME_FLAG_MINE_GORGE_LOOKED_ACROSS, 1);
    ASSERT_TRUE(useCaption(CAPTION_BOARD));
    sayNo();
    // After a no the board must still be there to be asked for again.
    EXPECT_EQ(areaGetCurrentObjectState(THING_BOARD), AREA_OBJECT_PRESENT);
    ASSERT_TRUE(useCaption(CAPTION_BOARD));
    ASSERT_TRUE(goOnUntil([] { return inventoryHasCollectedBit(BOARD) != 0; }) && beFree());
    ASSERT_TRUE(useCaption(CAPTION_BOARD));
    EXPECT_TRUE(mayWalk()) << "there is no other";
}

} // namespace
