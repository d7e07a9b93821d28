// The breezeway as it is played: a chaser comes over the wall, and she fishes for the gate's key.
#include "gameplay/combat/combat.h"
#include "gameplay/items/item_inventory.h"
#include "gameplay/scripts/cap_player.h"
#include "main/memory/gameflags.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "main/models/angles.h"
#include "main/saves/savedata.h"
#include "main/tasks/session.h"
#include "rooms/kit/panels/panel_pad_fixture.h"
#include "rooms/saltreach_breezeway/breezeway.h"
#include "tour/player_fixture.h"

namespace {

using namespace breezeway;

constexpr s32 MAGNET = INVENTORY_COLLECTION_ID_BOTTLECAP_MAGNET;

// PanelPad adds the means to point and choose on a panel to the fixture that plays her with the
// pad.
class BreezewayPlayed : public PanelPad<PlayerTest> {
protected:
    static bool isEvent() { return gGameSession->eventState != 0; }
    static bool hasKey() { return inventoryHasCollectedBit(INVENTORY_COLLECTION_ID_FACTORY_KEY); }
};

TEST_F(BreezewayPlayed, AChaserComesOverTheWall) {
    startProgramWithBothDiscs();
    // No further settings are given here, unlike in the key's test, which asks for a view, a warp
    // and a variant.
    newGame(placeIn(STAGE_SALTREACH, area::SaltreachBreezeway));
    EXPECT_TRUE(goTo(10500, 2200));
    EXPECT_TRUE(goTo(15200, 2200));
    // She walks into the ambush instead of calling it, so its trigger is tried too. The next line
    // then waits for the scene to run its full length.
    EXPECT_TRUE(holdUntil(PAD_UP, isEvent));
    EXPECT_TRUE(holdUntil(0, [] { return !isEvent(); }));
    EXPECT_TRUE(sceneIsBattleActive());
    // The script uses two chasers, but only one may count as an enemy once the fight is on.
    EXPECT_EQ(enemies().size(), 1u);
    // With 1 hp left, a hit is enough; the test is about what follows the fight.
    for (Enemy* const chaser : enemies()) {
        chaser->hp = 1;
    }
    EXPECT_TRUE(shootAll());
    EXPECT_TRUE(pressUntil(PAD_CROSS, mayWalk));
    EXPECT_TRUE(goTo(14500, 2200));
    EXPECT_TRUE(goTo(17000, 2000)) << "nobody comes again";
}

TEST_F(BreezewayPlayed, SheFishesTheKeyOut) {
    startProgramWithBothDiscs();
    newGame(placeIn(STAGE_SALTREACH, area::SaltreachBreezeway, {.view = 4, .warp = 2, .variant = 2}));
    gameFlagSetNibble(GAME_FLAG_BREEZEWAY_EVENT_SEEN, 1);
    inventorySetCollectedBit(MAGNET);
    // The && keeps her from turning if she never got there, and ASSERT ends the test, since
    // nothing after it works away from the grating.
    ASSERT_TRUE(goTo(17400, 3750) && turnTo(FACING_EAST));
    press(PAD_CROSS);
    ASSERT_TRUE(readOn()) << "something glitters";
    // View 6 is the close-up. The check for view 4 near the end shows that she is brought back
    // from it.
    ASSERT_TRUE(pressUntil(PAD_CROSS, [] { return gMcSaveData[0].state.location.view == 6; }));
    hold(0, 20);
    ASSERT_TRUE(choose(0, 40));
    EXPECT_TRUE(capIsBusy() && readOn()) << "too deep for her hand";

    ASSERT_TRUE(useKey(0, 40, MAGNET));
    // The first try goes by way of 70, 40 to 108, -56 and has to miss.
    point(0, 34);
    point(70, 40);
    point(108, -56);
    hold(0, 30);
    EXPECT_FALSE(capIsBusy()) << "farther off than the cord is long: it swings back";
    // The second try leaves out the stop at 70, 40 and goes straight from 0, 34 to the same end;
    // this time a caption has to come within the limit of 30.
    point(0, 34);
    point(108, -56);
    ASSERT_TRUE(holdUntil(
        0, [] { return capIsBusy() != 0; }, 30));
    EXPECT_TRUE(pressUntil(PAD_CROSS, mayWalk));
    EXPECT_TRUE(hasKey());
    EXPECT_EQ(gMcSaveData[0].state.location.view, 4);
    // One more press at the same spot: had it opened a caption, she couldn't walk.
    press(PAD_CROSS);
    EXPECT_TRUE(mayWalk()) << "there is nothing more behind it";
}

} // namespace
