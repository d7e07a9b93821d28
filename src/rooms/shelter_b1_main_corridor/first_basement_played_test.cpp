// The first basement as it is played: the way round by the walkways, what comes back to her in the main
// corridor, and whom she finds in the freezer.
#include "gameplay/scenes/scene.h"
#include "gameplay/views/view.h"
#include "main/frame/display.h"
#include "main/memory/gameflags.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "main/tasks/task.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/shelter/shelter_rooms.h"
#include "tour/guide_fixture.h"
#include "tour/player_fixture.h"
#include "tour/reader_fixture.h"

namespace {

class FirstBasement : public Guide {
protected:
    static s32 flag(s32 number) { return gameFlagGetNibble(number); }
};

TEST_F(FirstBasement, TheWalkwaysLeadRoundTheDeadLift) {
    ASSERT_TRUE(continueGame("the first basement's south walkway"));
    EXPECT_TRUE(goBy(
        {area::ShelterB1ElevatorHall, area::ShelterB1SouthMaintenanceWalkway, area::ShelterB1Storeroom}));
    EXPECT_TRUE(isShut(area::ShelterB1Armory));
    EXPECT_TRUE(goBy({area::ShelterB1NorthMaintenanceWalkway, area::ShelterB1Storeroom}));
}

TEST_F(FirstBasement, TheNorthWalkwaysVentIsTornOnceSomethingHasHungBelow) {
    constexpr s32 PICTURE = 3, BATCH = 2;
    startProgramWithBothDiscs();
    newGame();
    // The flag is set before she enters, and the room is entered afresh for both values. PICTURE
    // counts from one and BATCH from zero, so the check reads batches[2] of the third view.
    for (const bool hasHung : {false, true}) {
        gameFlagSetNibble(GAME_FLAG_B2_NORTH_WALKWAY_SCENE_SEEN, hasHung);
        enter(placeIn(STAGE_SHELTER, area::ShelterB1NorthMaintenanceWalkway, {.view = 2}));
        ASSERT_TRUE(beAlone());
        EXPECT_EQ(gShelterB1NorthMaintenanceWalkwaySpriteViews[PICTURE - 1].batches[BATCH].hidden, !hasHung);
    }
}

// Follows _remember in the corridor: nothing at rest, nothing in a fight, then the caption once
// the victory has been told and she is far enough from her first step.
TEST_F(FirstBasement, TheCorridorComesBackToHerOnce) {
    ASSERT_TRUE(continueGame("the first basement's main corridor"));
    const auto speaks = [] { return capIsBusy() != 0; };
    EXPECT_FALSE(holdUntil(0, speaks, 60)) << "not before she walks";
    // The result is not checked, so a fight may stop her short of the point.
    goTo(2000, -2500);
    EXPECT_FALSE(holdUntil(PAD_UP, speaks, 60)) << "not while she fights";
    // Bounded to twenty rounds, so a battle that will not end cannot hang the test.
    for (s32 times = 0; times != 20 && sceneIsBattleActive(); times++) {
        fight();
        hold(0, 60);
    }
    EXPECT_TRUE(pressUntil(PAD_CROSS, speaks)) << "once what the fight has brought is told";
    ASSERT_TRUE(beAlone());
    EXPECT_TRUE(isShut(area::ShelterB1TransferTunnel));
    ASSERT_TRUE(goBy({area::ShelterB1ControlRoomAccessTunnel, area::ShelterB1ControlRoom}));
    EXPECT_TRUE(isShut(area::ShelterB1AccessTunnel));
    // On her return _begin runs anew, and the doors she has used since must tell it that she was
    // here; the walk that follows then wakes nothing.
    ASSERT_TRUE(goBy({area::ShelterB1ControlRoomAccessTunnel, area::ShelterB1MainCorridor}));
    goTo(-1500, -8500);
    EXPECT_FALSE(holdUntil(0, speaks, 60));
}

TEST_F(FirstBasement, AGolemInThePaneLeadsHerDown) {
    startProgramWithBothDiscs();
    newGame();
    enter(placeIn(STAGE_SHELTER, area::ShelterB1ControlRoom, {.view = 2, .warp = 3, .variant = 11}));
    EXPECT_TRUE(goOnUntil([] { return isIn(area::ShelterB2MainCorridor); }));
    EXPECT_EQ(flag(GAME_FLAG_CONTROL_ROOM_GOLEM_SCENE_SEEN), 1);
}

TEST_F(FirstBasement, TobrinTalksAndStaysUntilSheGoesOn) {
    constexpr s32 TALK = 1;
    ASSERT_TRUE(continueGame("the golems' freezer"));
    // The fourth talk leaves the progress at 3; talking does not take it to 4.
    for (const s32 talks : {1, 2, 3, 3}) {
        ASSERT_TRUE(useAction(TALK) && beFree());
        EXPECT_EQ(flag(GAME_FLAG_GOLEM_FREEZER_TOBRIN_PROGRESS), talks);
    }
    // A look into the access tunnel and back does not count as going on. Reaching the transfer
    // tunnel beyond it does: then the progress is 4 and placement 0 is empty.
    ASSERT_TRUE(goBy({area::ShelterB1AccessTunnel, area::ShelterB1GolemFreezer1}));
    EXPECT_TRUE(sceneFindPlacedActor(0)) << "she has only looked out of the door";
    ASSERT_TRUE(goBy({area::ShelterB1AccessTunnel, area::ShelterB1TransferTunnel, area::ShelterB1AccessTunnel,
                      area::ShelterB1GolemFreezer1}));
    EXPECT_FALSE(sceneFindPlacedActor(0));
    EXPECT_EQ(flag(GAME_FLAG_GOLEM_FREEZER_TOBRIN_PROGRESS), 4);
}

} // namespace
