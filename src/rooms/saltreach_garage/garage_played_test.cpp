// Dunmo's garage as it is played: he meets her with a gun, lends her a key, and keeps her out of his yard.
#include "gameplay/items/item_inventory.h"
#include "main/memory/gameflags.h"
#include "main/memory/objectives.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "main/models/angles.h"
#include "main/tasks/session.h"
#include "stages/saltreach/saltreach_areas.h"
#include "stages/shelter/shelter_areas.h"
#include "tour/player_fixture.h"

namespace {

// Plays the garage through pad input from the program's start, so that walking, captions and menus
// take their real time. The expectations don't stop a test: a walk that fails is reported and the
// steps after it still run.
class GaragePlayed : public PlayerTest {
protected:
    // Cross is pressed even if she didn't get there. She must be free to walk when this is called,
    // so the tests first wait for mayWalk.
    void actAt(s32 x, s32 z, s32 yaw) {
        EXPECT_TRUE(goTo(x, z)) << x << ", " << z;
        EXPECT_TRUE(turnTo(yaw));
        press(PAD_CROSS);
    }
};

TEST_F(GaragePlayed, DunmoLendsHerAKeyAndNothingElse) {
    startProgramWithBothDiscs();
    beginGame(placeIn(STAGE_SALTREACH, area::SaltreachGarage));
    EXPECT_TRUE(pressUntil(PAD_CROSS, mayWalk, 120));
    EXPECT_EQ(objectiveNow(), OBJECTIVE_GARAGE_DUNMO_MET);

    // The refusal is a caption, and the area is checked once it is gone: had the door let her
    // through, the location would have changed.
    actAt(900, 6300, FACING_NORTH);
    EXPECT_TRUE(pressUntil(PAD_CROSS, mayWalk)) << "he says no";
    EXPECT_EQ(gGameSession->location.area, area::SaltreachGarage);

    actAt(3350, 4150, FACING_EAST);
    EXPECT_TRUE(pressUntil(
        PAD_CROSS, [] { return inventoryHasCollectedBit(INVENTORY_COLLECTION_ID_MOTEL_ROOM_6_KEY) != 0; }));
    // The key counts as collected while she is still held, so the rest has to be pressed away
    // before she can go to the wrench.
    EXPECT_TRUE(pressUntil(PAD_CROSS, mayWalk));

    // Stands in for the talk in the trailer coach. At 0 the tools give her another caption.
    gameFlagSetNibble(GAME_FLAG_TRAILER_COACH_WRENCH_TOLD, 1);
    actAt(3500, 6250, FACING_NORTH);
    EXPECT_TRUE(pressUntil(
        PAD_CROSS, [] { return inventoryHasCollectedBit(INVENTORY_COLLECTION_ID_MONKEY_WRENCH) != 0; }));
}

TEST_F(GaragePlayed, DunmoSellsWhenHeHasHisFuel) {
    startProgramWithBothDiscs();
    newGame(placeIn(STAGE_SALTREACH, area::SaltreachDriveway, {.view = 2, .variant = 2}));
    // Set between newGame and enter, because the night garage reads it once, as the room starts: 1
    // becomes 2 there, and Dunmo is moved out from under the car.
    gameFlagSetNibble(GAME_FLAG_NIGHT_GARAGE_FUEL_PROGRESS, 1);
    enter(placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachGarage, {.warp = 2, .variant = 2}));
    EXPECT_TRUE(holdUntil(0, mayWalk));
    // The second visit finds GAME_FLAG_NIGHT_GARAGE_SHOP_TALK_HEARD already at 1, and the shop has
    // to open all the same.
    for (s32 visit = 0; visit != 2; visit++) {
        actAt(3700, 5100, FACING_EAST);
        EXPECT_TRUE(pressUntil(PAD_CROSS, [] { return gGameSession->uiOpen != 0; }));
        EXPECT_TRUE(pressUntil(PAD_CIRCLE, [] { return !gGameSession->uiOpen; }));
        EXPECT_TRUE(pressUntil(PAD_CROSS, mayWalk)) << "goodbye";
        EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_NIGHT_GARAGE_SHOP_TALK_HEARD), 1);
    }
}

/// He asks; she may stay as long as she likes.
TEST_F(GaragePlayed, DarroLeavesWithHer) {
    startProgramWithBothDiscs();
    newGame(placeIn(STAGE_SALTREACH, area::SaltreachDriveway, {.view = 2, .variant = 2}));
    gameFlagSetNibble(GAME_FLAG_COMPANION_1_SCHEDULE, DARRO_GARAGE);
    enter(placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachGarage, {.variant = 3}));
    EXPECT_TRUE(pressUntil(PAD_START, mayWalk)) << "his story";
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_NIGHT_GARAGE_DARRO_SCENE_SEEN), 1);

    actAt(1700, 5400, FACING_NORTH);
    // Gives the question time to take hold of her. Were she still free to walk, the loop below
    // would end before its first press.
    hold(0, 10);
    // At most 40 rounds, so that a talk which doesn't end fails the test and doesn't hang it.
    for (s32 times = 0; !mayWalk() && times != 40; times++) {
        press(PAD_RIGHT); // to the second answer, where there is one
        press(PAD_CROSS);
        hold(0, 30);
    }
    EXPECT_EQ(gGameSession->location.area, area::SaltreachGarage) << "not yet";

    // She still stands before him, so Cross alone asks again. Without PAD_RIGHT the first answer
    // is taken, and that one leads to the shelter.
    press(PAD_CROSS);
    EXPECT_TRUE(pressUntil(PAD_CROSS, [] { return gGameSession->location.stage == STAGE_SHELTER; }));
    EXPECT_EQ(gGameSession->location.area, area::MineMesa);
}

} // namespace
