// The rooms as they are played: who looks at the breakfast in room 1 has to fight for it.
#include "gameplay/items/placed_objects.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/models/angles.h"
#include "tour/player_fixture.h"

namespace {

class BreakfastPlayed : public PlayerTest {};

TEST_F(BreakfastPlayed, SomethingElseIsHungry) {
    constexpr s32 COLA = 45;
    startProgramWithBothDiscs();
    newGame(placeIn(STAGE_SALTREACH, area::SaltreachMotelRoom1, {.view = 3, .variant = 3}));
    // Variant 3 has already placed all four actors, but they were told to keep away and the battle
    // is engaged only by the scene's script.
    EXPECT_FALSE(sceneIsBattleActive());
    goTo(-400, 2700);
    EXPECT_TRUE(pressUntil(PAD_CROSS, isInBattle));
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MOTEL_ROOM_1_AMBUSH_SEEN), 1);
    // Four are placed: two with entryId 112, which are only shown, and two with entryId 12, which
    // fight.
    EXPECT_EQ(enemies().size(), 2u) << "those that have only been seen don't count";
    EXPECT_TRUE(shootAll());
    hold(0, 150);
    EXPECT_TRUE(pressUntil(PAD_CROSS, mayWalk)) << "she reads what it brought";

    EXPECT_TRUE(goTo(-440, 3700));
    EXPECT_TRUE(turnTo(FACING_WEST));
    // The button is pressed until the object's state says it is taken, so the test doesn't depend
    // on how many texts come first.
    EXPECT_TRUE(pressUntil(PAD_CROSS, [] { return areaGetCurrentObjectState(COLA) == AREA_OBJECT_TAKEN; }));
}

class Room5ByNight : public PlayerTest {};

TEST_F(Room5ByNight, MothsHaveComeToTheLight) {
    startProgramWithBothDiscs();
    newGame(placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachMotelRoom5, {.view = 2}));
    // The three moths of room 5's variant 1; its variant 2 would have two sucklers.
    EXPECT_EQ(enemies().size(), 3u);
    EXPECT_TRUE(shootAll());
    // No button is held: the battle has to end by itself once the last moth is dead.
    EXPECT_TRUE(holdUntil(0, [] { return !sceneIsBattleActive(); }));
}

} // namespace
