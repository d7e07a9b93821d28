// The loft by night as it is played: whoever takes the can has to fight, and finds no second one.
#include "gameplay/effects/effect_fixture.h"
#include "gameplay/effects/room_effect_ids.h"
#include "gameplay/items/item_ids.h"
#include "gameplay/items/item_inventory.h"
#include "gameplay/scripts/cap_player.h"
#include "main/memory/gameflags.h"
#include "main/memory/objectives.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "main/models/angles.h"
#include "main/tasks/session.h"
#include "stages/saltreach/saltreach_areas.h"
#include "tour/player_fixture.h"

namespace {

// Reads the effects, the inventory and the room's state directly, so that the test can wait for
// what happens and not for a number of frames.
class LoftPlayed : public PlayerTest {
protected:
    static s32 shards() { return effectsLiving(EffectRow::saltreachNightMotelLoftFallingShardTask); }
    static bool hasCan() { return inventoryHasCollectedBit(INVENTORY_COLLECTION_ID_JERRY_CAN); }
    static u8 roomState() { return gGameSession->location.roomState; }
};

TEST_F(LoftPlayed, StalkersComeForHerWhoTakesTheCan) {
    constexpr s32 SOUTH_WEST = 2560;
    startProgramWithBothDiscs();
    newGame(placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachMotelLoft, {.view = 2}));
    ASSERT_TRUE(goTo(3000, 1000) && goTo(-1500, 1000) && goTo(-4000, 900) && goTo(-4700, -900));
    // No battle and no shards yet: coming this close to the can must not set anything off.
    EXPECT_FALSE(sceneIsBattleActive());
    EXPECT_EQ(shards(), 0);
    // The can blocks this spot for now. The second visit below goes almost to the same place and
    // has to get there.
    EXPECT_FALSE(goTo(-5200, -1500)) << "the can stands there";
    ASSERT_TRUE(turnTo(SOUTH_WEST));
    EXPECT_TRUE(pressUntil(PAD_CROSS, hasCan));
    // The button is pressed on each try, to get through whatever she has to read, until 40 shards
    // are in the air at once.
    EXPECT_TRUE(holdUntil(0, [this] {
        press(PAD_CROSS);
        return shards() >= 40;
    }));
    EXPECT_TRUE(holdUntil(0, isInBattle));
    EXPECT_EQ(enemies().size(), 3u);
    // Taking the can moves the room to state 2 within the same visit. The second visit is entered
    // with that state.
    EXPECT_EQ(roomState(), 2);
    EXPECT_EQ(objectiveNow(), OBJECTIVE_NIGHT_FUEL_CAN_TAKEN);
    // The shards have to be gone again by themselves. Any that stayed would keep this wait from
    // succeeding.
    EXPECT_TRUE(holdUntil(0, [] { return shards() == 0; }));
    crossing[0] = -3200, crossing[1] = 1000;
    gPlayerStatus.hp = gPlayerStatus.hpMax = 999; // all three find their way into her corner
    EXPECT_TRUE(shootAll());
    hold(0, 150);
    EXPECT_TRUE(pressUntil(PAD_CROSS, mayWalk)) << "she reads what it brought";

    // Comes back in state 2 and variant 2, to see that the loft no longer offers a can.
    enter(
        placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachMotelLoft, {.view = 2, .roomState = 2, .variant = 2}));
    ASSERT_TRUE(goTo(3000, 1000) && goTo(-1500, 1000) && goTo(-4000, 900));
    EXPECT_TRUE(goTo(-5100, -1400)) << "nothing is in her way";
    EXPECT_TRUE(turnTo(FACING_WEST));
    // She faces the place where the can stood. If there were still something to take or read, she
    // couldn't walk half a second later.
    press(PAD_CROSS);
    hold(0, 30);
    EXPECT_TRUE(mayWalk());

    ASSERT_TRUE(goTo(-4000, 900) && goTo(-1100, 950) && turnTo(FACING_NORTH));
    // The value is both the count of looks so far and the flag that is expected before each one.
    // The first look has to set it, and the second must still bring up a caption with it set.
    for (const s32 looksUntilThen : {0, 1}) {
        EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_NIGHT_MOTEL_LOFT_ANSWERED), looksUntilThen);
        press(PAD_CROSS);
        EXPECT_TRUE(holdUntil(0, [] { return capIsBusy() != 0; })) << "through the telescope";
        EXPECT_TRUE(pressUntil(PAD_CROSS, mayWalk));
        hold(0, 30);
    }
}

} // namespace
