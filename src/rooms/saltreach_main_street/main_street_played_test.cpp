// The main street as it is played: something leaps into it, and attacks. By night there is ice.
#include "gameplay/items/item_ids.h"
#include "gameplay/items/item_inventory.h"
#include "gameplay/scenes/enemy.h"
#include "gameplay/scenes/scene.h"
#include "main/memory/gameflags.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "main/sound/sound.h"
#include "main/tasks/session.h"
#include "stages/saltreach/saltreach_areas.h"
#include "stages/saltreach/saltreach_rooms.h"
#include "tour/player_fixture.h"

namespace {

class MainStreetPlayed : public PlayerTest {
protected:
    static bool isEvent() { return gGameSession->eventState != 0; }
    // This is also true before a fight has begun, so a test has to see it false once before a true
    // means that the fight was won.
    static bool isOver() { return !sceneIsBattleActive(); }
};

TEST_F(MainStreetPlayed, TheChaserComesOnHerWayToTheSmoke) {
    startProgramWithBothDiscs();
    newGame(placeIn(STAGE_SALTREACH, area::SaltreachMainStreet, {.view = 2}));
    EXPECT_TRUE(isOver());
    goTo(-2300, -4300);
    goTo(-2300, 0);
    EXPECT_TRUE(isEvent()) << "on her way up the street";
    EXPECT_TRUE(holdUntil(0, [] { return !isEvent(); }));
    EXPECT_FALSE(isOver());
    EXPECT_EQ(enemies().size(), 1u);
    // At most 200 rounds, so a fight that can't be won fails the test instead of hanging it. She
    // is healed in each round and can't lose by attrition.
    for (s32 bursts = 0; bursts != 200 && !isOver(); bursts++) {
        gPlayerStatus.hp = gPlayerStatus.hpMax;
        if (Task* const chaser = sceneFindPlacedActor(1)) {
            // One hit is enough from here. Taking the smaller value leaves a chaser at 0 as it is,
            // where a plain 1 would revive it.
            enemyOf(chaser)->hp = std::min<s16>(enemyOf(chaser)->hp, 1);
        }
        hold(PAD_SQUARE, 8);
        hold(PAD_R1, 12);
    }
    EXPECT_TRUE(isOver());
    EXPECT_TRUE(pressUntil(PAD_CROSS, mayWalk));
    EXPECT_TRUE(goTo(-2300, 6600));
    EXPECT_TRUE(goTo(-900, 8800));
    EXPECT_EQ(gGameSession->location.view, 8) << "where the smoke is";
}

TEST_F(MainStreetPlayed, IceIsTakenBagByBag) {
    // Cross starts the machine, 30 frames let the caption come up, and more presses take her
    // through it until she can walk. The same presses accept the ice when it is offered.
    const auto useMachine = [this] {
        EXPECT_TRUE(turnTo(0));
        press(PAD_CROSS);
        hold(0, 30);
        EXPECT_TRUE(pressUntil(PAD_CROSS, mayWalk));
    };
    const auto has = [](ItemId item) { return inventoryHasCollectedBit(item) != 0; };
    startProgramWithBothDiscs();
    // Variant 4 has no row in the night's variant table, so no creature disturbs her. Room state 3
    // is one of those after the fire, which is why the fire is heard and not the wind.
    newGame(placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachMainStreet,
                    {.view = 5, .roomState = 3, .warp = 6, .variant = 4})); // nobody is there
    EXPECT_TRUE(holdUntil(0, [] { return sndScriptHasActiveId(0x5302007F) != 0; })) << "the fire";
    EXPECT_TRUE(goTo(-6250, 9700));
    useMachine();
    EXPECT_FALSE(has(INVENTORY_COLLECTION_ID_ICE_BAG)) << "she doesn't need any";
    // 2 is the lowest count at which the machine offers ice.
    gameFlagSetNibble(GAME_FLAG_NIGHT_WATER_TANK_ICE_BAGS, 2);
    useMachine();
    EXPECT_TRUE(has(INVENTORY_COLLECTION_ID_ICE_BAG));

    // The next use has to find the old bag expired before it asks whether she holds one.
    gMcSaveData[0].state.playTime += 3; // it melts
    useMachine();
    EXPECT_TRUE(has(INVENTORY_COLLECTION_ID_ICE_BAG)) << "and there is another one";
    EXPECT_FALSE(has(INVENTORY_COLLECTION_ID_BAG_OF_WATER));
}

TEST_F(MainStreetPlayed, WhatIsBrokenOffTheBalconyIsGone) {
    // In view 14, section 4 is batch 7 and its neighbour, section 5, is batch 8. Views count from
    // 1 and the array from 0, hence PICTURE - 1.
    constexpr s32 SECTION = 4, OTHER_SECTION = 5, PICTURE = 14, BATCH = 7, OTHER_BATCH = 8;
    const auto isHidden = [](s32 batch) {
        return gSaltreachNightMainStreetSpriteViews[PICTURE - 1].batches[batch].hidden != 0;
    };
    startProgramWithBothDiscs();
    newGame(placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachMainStreet,
                    {.view = 5, .roomState = 3, .warp = 6, .variant = 4}));
    EXPECT_FALSE(isHidden(BATCH));
    gameFlagSetNibble(GAME_FLAG_NIGHT_MOTEL_BALCONY_SECTION_0_STATE + SECTION, 1);
    // The sprites are set only when the room starts, so the changed flag shows after she enters
    // again.
    enter(placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachMainStreet,
                  {.view = 5, .roomState = 2, .warp = 6, .variant = 4}));
    EXPECT_TRUE(isHidden(BATCH));
    EXPECT_FALSE(isHidden(OTHER_BATCH)) << "section " << OTHER_SECTION;
}

} // namespace
