// She strays from the way through the desert town, and gets back to it.
#include "gameplay/combat/combat.h"
#include "main/memory/place_in.h"
#include "stages/areas.h"
#include "tour/desert_day_chapter.h"

namespace {

using namespace area;

// Tries doors and fights off the straight way through the town. The tests begin with newGame at a
// chosen place and write story flags directly instead of playing up to them; then she walks
// through doors, and the flags or the doors themselves show whether the story still holds. The
// steps of a test build on one another, so most of them are fatal when they fail.
class SaltreachStrays : public DesertDayChapter {
protected:
    SaltreachStrays() {
        skips = true;
        startProgramWithBothDiscs();
    }
};

} // namespace

TEST_F(SaltreachStrays, GetsBackIntoTheTowersCourt) {
    newGame(placeIn(STAGE_SALTREACH, area::SaltreachMotelRoom6, {.warp = 2}));
    gameFlagSetNibble(GAME_FLAG_MOTEL_ROOM_6_TOWER_EXIT_TRIED, 1);
    ASSERT_TRUE(goBy({SaltreachWaterTower, SaltreachBreezeway, SaltreachWaterTower}));
    ASSERT_TRUE(goBy({SaltreachMotelRoom6, SaltreachWaterTower})) << "before the run";
    // The caption starts the mechanism and beFree sees its scene out, so the flag is read only
    // when she can move again. She then leaves and returns with the block still out.
    ASSERT_TRUE(useCaption(water_tower::COMMAND_MECHANISM) && beFree());
    EXPECT_EQ(flag(GAME_FLAG_WATER_TOWER_MECHANISM_STATE), water_tower::BLOCK_IS_OUT);
    ASSERT_TRUE(goBy({SaltreachBreezeway, SaltreachWaterTower})) << "in it";
    ASSERT_TRUE(useCaption(water_tower::COMMAND_MECHANISM) && beFree());
    // Both halves are needed: the block must be back, and she must have control again before she
    // is sent through a door.
    ASSERT_TRUE(goOnUntil([] {
        return flag(GAME_FLAG_WATER_TOWER_MECHANISM_STATE) == water_tower::BLOCK_IS_BACK && mayWalk();
    }));
    ASSERT_TRUE(goBy({SaltreachMotelRoom6, SaltreachWaterTower})) << "after one that failed";
    ASSERT_NO_FATAL_FAILURE(runIntoCourt());

    ASSERT_TRUE(goBy({SaltreachWaterTank, SaltreachWaterTower}));
    // The same door is passed at the end of the test, after seeTown, so here it must still refuse
    // her.
    EXPECT_FALSE(tryDoor(SaltreachBreezeway)) << "she hasn't touched the tank's mechanism";
    ASSERT_NO_FATAL_FAILURE(seeTown());
    EXPECT_TRUE(goBy({SaltreachWaterTower, SaltreachBreezeway}));
}

TEST_F(SaltreachStrays, ComesBackToDunmo) {
    newGame(placeIn(STAGE_SALTREACH, area::SaltreachJunkYard, {.view = 5}));
    gameFlagSetNibble(GAME_FLAG_COMPANION_2_SCHEDULE, BRASK_JUNK_YARD);
    // The order counts: the trailer refuses her at first, and the next line takes her through the
    // same door.
    ASSERT_TRUE(isShut(SaltreachTrailerCoach));
    ASSERT_TRUE(goBy({SaltreachTrailerCoach, SaltreachJunkYard})) << "before he has told anything";
    // Nothing to take yet: the rope is fetched only after listenToDunmo, below.
    EXPECT_FALSE(take(INVENTORY_COLLECTION_ID_WIRE_ROPE));
    ASSERT_TRUE(goThroughDoor(SaltreachTrailerCoach));
    ASSERT_NO_FATAL_FAILURE(listenToDunmo());
    ASSERT_NO_FATAL_FAILURE(fetchRope());
}

/// Each comes for her, and can be beaten where it is.
TEST_F(SaltreachStrays, MeetsOthersOnceTheStoryHasMovedThem) {
    constexpr GameLocationKey ROOMS[] = {
        placeIn(STAGE_SALTREACH, SaltreachMotelRoom1, {.variant = 2}),
        placeIn(STAGE_SALTREACH, SaltreachMotelRoom2, {.variant = 2}),
        placeIn(STAGE_SALTREACH, SaltreachToilet, {.variant = 2}),
        placeIn(STAGE_SALTREACH, SaltreachGRKitchen, {.variant = 2}),
        placeIn(STAGE_SALTREACH, SaltreachWaterTower, {.variant = 2}),
        placeIn(STAGE_SALTREACH, SaltreachBreezeway, {.variant = 3}),
        placeIn(STAGE_SALTREACH_NIGHT, SaltreachGeneralStore),
        placeIn(STAGE_SALTREACH_NIGHT, SaltreachBackStreet),
        placeIn(STAGE_SALTREACH_NIGHT, SaltreachCellar),
        placeIn(STAGE_SALTREACH_NIGHT, SaltreachMotelRoom3),
        placeIn(STAGE_SALTREACH_NIGHT, SaltreachMotelRoom5),
        placeIn(STAGE_SALTREACH_NIGHT, SaltreachMotelBalcony),
        placeIn(STAGE_SALTREACH_NIGHT, SaltreachWaterHole, {.variant = 2}),
    };
    newGame(placeIn(STAGE_SALTREACH, area::SaltreachJunkYard, {.view = 5}));
    gameFlagSetNibble(GAME_FLAG_BREEZEWAY_EVENT_SEEN, 1);
    // The tower is put into its state after the run, with the block out for good, as she would
    // find it this late in the story.
    gameFlagSetNibble(GAME_FLAG_WATER_TOWER_PROGRESS, water_tower::RUN_MADE);
    gameFlagSetNibble(GAME_FLAG_WATER_TOWER_MECHANISM_STATE, water_tower::BLOCK_STAYS_OUT);
    for (const GameLocationKey& room : ROOMS) {
        SCOPED_TRACE("stage " + std::to_string(room.stage) + ", area " + std::to_string(room.area));
        enter(room);
        // Not fatal, so that one quiet room doesn't keep the rooms after it from being tried.
        EXPECT_TRUE(approachUntil(sceneIsBattleActive)) << "they don't mind her";
        for (Enemy* const enemy : enemies()) {
            // One point is left, not none, so each still has to be hit by shootAll.
            enemy->hp = 1;
        }
        EXPECT_TRUE(shootAll());
        EXPECT_TRUE(beFree());
    }
}

TEST_F(SaltreachStrays, GetsPastTheLiftInEachPosition) {
    constexpr GameLocationKey FROM_BREEZEWAY = placeIn(STAGE_SALTREACH, SaltreachFactory, {.view = 10});
    newGame(placeIn(STAGE_SALTREACH, area::SaltreachFactory, {.view = 10}));
    for (const s32 position : {0, 1, 2, 3}) {
        SCOPED_TRACE(position);
        gameFlagSetNibble(GAME_FLAG_FACTORY_LIFT_POSITION, position);
        // She opens the barrier in each round, so its flag goes back to 0 before she enters again.
        gameFlagSetNibble(GAME_FLAG_FACTORY_BARRIER_CLEARED, 0);
        enter(FROM_BREEZEWAY);
        EXPECT_TRUE(useCaption(factory::COMMAND_OPEN_BARRIER) && beFree());
        EXPECT_TRUE(isShut(SaltreachGarage)) << "she stands before it";
    }
}
