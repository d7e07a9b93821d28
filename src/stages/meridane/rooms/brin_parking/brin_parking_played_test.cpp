// The car park as it is played: to Pell and back, to the tower; and after it the long talk, the prizes and
// the drive to the desert.
#include "gameplay/items/item_inventory.h"
#include "gameplay/items/placed_objects.h"
#include "gameplay/items/starter_inventory.h"
#include "gameplay/scenes/scene.h"
#include "gameplay/scripts/cap_player.h"
#include "main/flow/loadscreen.h"
#include "main/memory/gameflags.h"
#include "main/memory/objectives.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "main/models/angles.h"
#include "main/models/tmd.h"
#include "stages/meridane/meridane_areas.h"
#include "stages/meridane/rooms/brin_parking/brin_parking.h"
#include "stages/saltreach/saltreach_areas.h"
#include "tour/player_fixture.h"
#include "tour/reader_fixture.h"

namespace {

// Plays the room through pad input and then checks flags, places and inventory. CarParkPlayed
// builds on Reader and adds the moves the tests share: changing halves, walking up to Tobrin,
// asking and picking an answer. A test starts a game, sets the story and prize flags it needs,
// walks up to someone and goes on until the state it waits for is reached. Two derived fixtures
// run the same story with different parameters: scenes watched or skipped, and the three answers
// about prizes.
constexpr GameLocationKey AFTER_TOWER =
    placeIn(STAGE_MERIDANE, area::BrinParking, {.view = 5, .roomState = 3, .warp = 3, .variant = 2});

class CarParkPlayed : public Reader {
protected:
    CarParkPlayed() { startProgram(); }

    static bool isIn(u8 stage, u8 area) {
        return gGameSession->location.stage == stage && gGameSession->location.area == area;
    }
    // An actor that isn't placed counts as unseen too; the null test must come first, since the
    // flags are read through the pointer.
    static bool isTobrinSeen() {
        const Task* const tobrin = sceneFindPlacedActor(0);
        return tobrin && !(tobrin->extra.tmd->flags & TMD_HIDDEN);
    }
    static bool isMovieSeen() { return gCdCmdQueue.movieStep != 0; }
    /// Through the shutter, to Pell or back.
    void changeHalf(s32 x, s32 yaw, u8 roomState) {
        ASSERT_TRUE(goTo(x, -4500) && turnTo(yaw));
        // The room state tells which half she is in: 2 with Pell, 1 once she is back.
        ASSERT_TRUE(pressUntil(PAD_CROSS, [=] { return gGameSession->location.roomState == roomState; }));
        // The state changes before she is free to move, and a walk begun too early would fail the
        // next step.
        ASSERT_TRUE(holdUntil(0, mayWalk));
    }
    /// Asks who stands before her, and picks an answer, from 0 on.
    void ask(s32 answer) {
        ASSERT_TRUE(pressUntil(PAD_CROSS, [] { return capIsBusy() != 0; }));
        pick(answer);
    }
    // Counts from the first answer, which is marked when the question opens: pick(2) presses right
    // twice, then cross. The pauses let go of the pad, so that each press counts as a new one.
    void pick(s32 answer) {
        hold(0, 100);
        for (s32 i = 0; i != answer; i++) {
            press(PAD_RIGHT);
            hold(0, 6);
        }
        press(PAD_CROSS);
        hold(0, 10);
    }
    /// Of the question that follows what is said now.
    void answerAfterCaption(s32 answer) {
        hold(0, 100);
        press(PAD_CROSS);
        // The caption has to end first; otherwise the wait below would take it for the question,
        // as capIsBusy() is true for both.
        holdUntil(0, [] { return !capIsBusy(); });
        ASSERT_TRUE(holdUntil(0, [] { return capIsBusy() != 0; }));
        pick(answer);
    }
    void goToTobrin() { ASSERT_TRUE(goTo(-900, 1400) && turnTo(FACING_EAST)); }
};

} // namespace

TEST_F(CarParkPlayed, TobrinComesWhileSheIsWithPellAndDrivesToTheTower) {
    newGame(placeIn(STAGE_MERIDANE, area::BrinParking, {.view = 6}));
    EXPECT_FALSE(isTobrinSeen());
    ASSERT_TRUE(goTo(-900, 1400) && turnTo(FACING_EAST));
    press(PAD_CROSS);
    hold(0, 20);
    EXPECT_TRUE(mayWalk()) << "nobody is there to be asked";

    // A failed ASSERT in a helper leaves only the helper, so the calls are wrapped to end the test
    // as well.
    ASSERT_NO_FATAL_FAILURE(changeHalf(4700, FACING_EAST, 2));
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_BRIN_TOBRIN_IN_PARKING_LOT), 0);
    ASSERT_NO_FATAL_FAILURE(changeHalf(7000, FACING_WEST, 1));
    // Coming back from Pell sets the flag, not going to her: it was still 0 in the other half.
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_BRIN_TOBRIN_IN_PARKING_LOT), 1);
    EXPECT_TRUE(isTobrinSeen());

    ASSERT_NO_FATAL_FAILURE(goToTobrin());
    // She faces east, so up leads her from x -900 towards him. With the patch raised she must stay
    // below 0; lowered, the same walk takes her past it, which shows that the patch alone stops
    // her.
    hold(PAD_UP, 150);
    EXPECT_LT(place()[0], 0) << "she walks through him";
    brinParkingSetTobrinCollisionPatchLowered(true);
    hold(PAD_UP, 60);
    EXPECT_GT(place()[0], 0) << "nothing else holds her there";
    // She goes back to his near side before the patch is raised again, or she would be left beyond
    // it.
    ASSERT_NO_FATAL_FAILURE(goToTobrin());
    brinParkingSetTobrinCollisionPatchLowered(false);
    ASSERT_NO_FATAL_FAILURE(ask(0));
    ASSERT_TRUE(goOnUntil(mayWalk)) << "not yet";
    EXPECT_TRUE(isIn(STAGE_MERIDANE, area::BrinParking));
    ASSERT_NO_FATAL_FAILURE(ask(1));
    ASSERT_TRUE(goOnUntil(isMovieSeen)) << "the drive";
    ASSERT_TRUE(goOnUntil([] { return isIn(STAGE_MERIDANE, area::MeridanePlaza); }));
    EXPECT_EQ(gPlayerStatus.resourceVariant, PLAYER_ACTOR_RESOURCE_MERIDANE);
}

TEST_F(CarParkPlayed, TobrinAlsoDrivesToTheShootingGallery) {
    newGame(placeIn(STAGE_MERIDANE, area::BrinParking, {.view = 6}));
    // Set by hand, which spares the walk to Pell and back that brings him here.
    gameFlagSetNibble(GAME_FLAG_BRIN_TOBRIN_IN_PARKING_LOT, 1);
    ASSERT_NO_FATAL_FAILURE(goToTobrin());
    ASSERT_NO_FATAL_FAILURE(ask(2));
    ASSERT_TRUE(goOnUntil([] { return isIn(STAGE_MERIDANE, area::BrinShootingGallery); }));
    EXPECT_EQ(gMcSaveData[0].state.location.warp, 1);
}

TEST_F(CarParkPlayed, PellNamesThePrizesAndSells) {
    newGame(placeIn(STAGE_MERIDANE, area::BrinParking, {.view = 2, .roomState = 2, .warp = 4}));
    // Prize 2 gets state 2, that of a prize that waits, so the talk takes its way through the
    // prize steps.
    gameFlagSetNibble(GAME_FLAG_BRIN_SHOOTING_GALLERY_PRIZE_FIRST + 2, 2);
    ASSERT_TRUE(goTo(10000, -4700) && turnTo(FACING_EAST));
    // The game began in view 2; view 4 shows that the walk has brought her to where Pell is asked.
    ASSERT_EQ(gGameSession->location.view, 4);
    ASSERT_TRUE(pressUntil(PAD_CROSS, [] { return capIsBusy() != 0; }));
    // Stops at the shop or at the end of the talk, whichever comes first; the next line makes sure
    // it was the shop.
    ASSERT_TRUE(goOnUntil([] { return gGameSession->uiOpen || mayWalk(); })) << "the first answers";
    ASSERT_FALSE(mayWalk());
    hold(0, 40);
    ASSERT_TRUE(pressUntil(gPadCancelButtonMask, [] { return !gGameSession->uiOpen; }));
    ASSERT_TRUE(goOnUntil(mayWalk));
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_BRIN_SHOOTING_GALLERY_PRIZE_FIRST + 2), 2)
        << "she doesn't hand it out yet";
}

TEST_F(CarParkPlayed, TheTelephoneSaves) {
    newGame(placeIn(STAGE_MERIDANE, area::BrinParking, {.view = 7, .warp = 2}));
    ASSERT_TRUE(goTo(-6600, 773) && turnTo(FACING_WEST));
    // The change to view 9 shows that the telephone took the press, before any menu is open.
    ASSERT_TRUE(pressUntil(PAD_CROSS, [] { return gGameSession->location.view == 9; }));
    ASSERT_TRUE(goOnUntil([] { return gGameSession->uiOpen != 0; })) << "the menu of saved games";
    EXPECT_EQ(gMcSaveData[0].state.location.warp, 2);
    ASSERT_TRUE(pressUntil(gPadCancelButtonMask, mayWalk));
}

class CarParkAfterTower : public CarParkPlayed, public testing::WithParamInterface<bool> {
protected:
    // Set in the constructor, so it holds before the test body starts its first scene.
    CarParkAfterTower() { skips = GetParam(); }
};

TEST_P(CarParkAfterTower, HeTalksThreeTimesAndDrivesToTheDesert) {
    newGame();
    // The flags are set between newGame() and enter(), so that the room finds them when it starts.
    gameFlagSetNibble(GAME_FLAG_STORY_CHAPTER, CHAPTER_TOWER);
    gameFlagSetNibble(GAME_FLAG_BRIN_TOBRIN_IN_PARKING_LOT, 1);
    enter(AFTER_TOWER);
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_BRIN_PARKING_SALTREACH_DEPARTURE_STATE), 0);
    ASSERT_TRUE(goOnUntil([] {
        return gameFlagGetNibble(GAME_FLAG_BRIN_PARKING_SALTREACH_DEPARTURE_STATE) == 1 && mayWalk();
    }));
    EXPECT_EQ(objectiveNow(), OBJECTIVE_BRIN_PARKING_BRIEFED);
    hold(0, 60);
    // The scene on arrival is the first talk and leaves the state at 1; the two talks here raise
    // it to 2 and then 3. Only after that does he ask whether to drive.
    for (s32 talk = 1; talk != 3; talk++) {
        ASSERT_NO_FATAL_FAILURE(goToTobrin());
        ASSERT_TRUE(pressUntil(PAD_CROSS, [] { return capIsBusy() != 0; }));
        ASSERT_TRUE(goOnUntil(mayWalk));
        EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_BRIN_PARKING_SALTREACH_DEPARTURE_STATE), talk + 1);
    }
    ASSERT_NO_FATAL_FAILURE(ask(0));
    ASSERT_TRUE(goOnUntil(mayWalk)) << "not yet";
    ASSERT_NO_FATAL_FAILURE(ask(1));
    ASSERT_TRUE(goOnUntil(isMovieSeen)) << "the drive";
    ASSERT_TRUE(goOnUntil([] { return gPlayerStatus.resourceVariant == PLAYER_ACTOR_RESOURCE_SALTREACH; }));
    // The destination of the load screen is checked, as the desert itself need not be entered yet.
    EXPECT_EQ(gGameFlowLoadScreenDestination.stage, STAGE_SALTREACH);
    EXPECT_EQ(gGameFlowLoadScreenDestination.area, area::SaltreachGasStation);
}
INSTANTIATE_TEST_SUITE_P(All, CarParkAfterTower, testing::Bool(),
                         [](const testing::TestParamInfo<bool>& skips) {
                             return skips.param ? "Skipped" : "Watched";
                         });

TEST_F(CarParkPlayed, PellTalksUntilSheWantsNothingMore) {
    constexpr s32 WHATS_NEW = 1, NOTHING = 2;
    // No prize is set to wait, so after the greeting she goes straight to her question.
    newGame(placeIn(STAGE_MERIDANE, area::BrinParking, {.view = 2, .roomState = 2, .warp = 4}));
    ASSERT_TRUE(goTo(10000, -4700) && turnTo(FACING_EAST));
    ASSERT_TRUE(pressUntil(PAD_CROSS, [] { return capIsBusy() != 0; }));
    ASSERT_NO_FATAL_FAILURE(answerAfterCaption(WHATS_NEW));
    // The first answer leads back to the question; were the talk over, no second caption would
    // come and this helper would fail.
    ASSERT_NO_FATAL_FAILURE(answerAfterCaption(NOTHING)) << "she asks again";
    ASSERT_TRUE(goOnUntil(mayWalk));
    EXPECT_FALSE(gGameSession->uiOpen);
}

// One row for each answer. Hearing of the prizes leaves them at 2, so they still wait; taking or
// leaving them both end at 3, and isGiven tells those two apart.
struct PrizeAnswer {
    const char* name;
    s32 answer;
    s32 flag; // of a prize that waited
    bool isGiven;
};
class PrizesAfterTower : public CarParkPlayed, public testing::WithParamInterface<PrizeAnswer> {};

TEST_P(PrizesAfterTower, AreGivenOrStayAsSheAnswers) {
    newGame();
    gameFlagSetNibble(GAME_FLAG_STORY_CHAPTER, CHAPTER_TOWER);
    gameFlagSetNibble(GAME_FLAG_BRIN_PARKING_SALTREACH_DEPARTURE_STATE, 3);
    gameFlagSetNibble(GAME_FLAG_BRIN_SHOOTING_GALLERY_PRIZE_FIRST + 2, 2);
    gameFlagSetNibble(GAME_FLAG_BRIN_SHOOTING_GALLERY_PRIZE_FIRST + 3, 2);
    enter(placeIn(STAGE_MERIDANE, area::BrinParking, {.view = 2, .roomState = 4, .warp = 4, .variant = 2}));
    ASSERT_TRUE(goTo(10000, -4700) && turnTo(FACING_EAST));
    ASSERT_TRUE(pressUntil(PAD_CROSS, [] { return capIsBusy() != 0; }));
    ASSERT_NO_FATAL_FAILURE(answerAfterCaption(GetParam().answer));
    ASSERT_TRUE(goOnUntil([] { return gGameSession->uiOpen != 0; })) << "then she sells";
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_BRIN_SHOOTING_GALLERY_PRIZE_FIRST + 2), GetParam().flag);
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_BRIN_SHOOTING_GALLERY_PRIZE_FIRST + 3), GetParam().flag);
    // Prize 0 never waited, so settling the others must leave it at 0.
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_BRIN_SHOOTING_GALLERY_PRIZE_FIRST), 0);
    const bool isGiven = GetParam().isGiven;
    EXPECT_EQ(areaGetCurrentObjectState(34), isGiven ? AREA_OBJECT_TAKEN : AREA_OBJECT_PRESENT);
    const InventoryItemRange& locker = gInventoryContainerRanges[3];
    // The bool is compared as a number: exactly one of each thing when given, none otherwise.
    EXPECT_EQ(inventoryGetItemQuantity(&locker, INVENTORY_ITEM_HUNTER_GOGGLES), isGiven);
    EXPECT_EQ(inventoryGetItemQuantity(&locker, INVENTORY_ITEM_LIPSTICK), isGiven);
}
// The name of each row becomes the end of its test's name, so it must be unique and made of
// letters and digits.
INSTANTIATE_TEST_SUITE_P(All, PrizesAfterTower,
                         testing::Values(PrizeAnswer{"SheHearsOfThem", 0, 2, false},
                                         PrizeAnswer{"SheTakesThem", 1, 3, true},
                                         PrizeAnswer{"SheLeavesThem", 2, 3, false}),
                         [](const testing::TestParamInfo<PrizeAnswer>& row) { return row.param.name; });
