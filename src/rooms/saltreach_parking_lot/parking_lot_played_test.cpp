// The car park by night as it is played: on her way to the lobby she has company.
#include "gameplay/combat/combat.h"
#include "gameplay/heroine/player_status.h"
#include "gameplay/items/item_ids.h"
#include "gameplay/items/item_inventory.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"
#include "tour/guide_fixture.h"
#include "tour/player_fixture.h"
#include "tour/reader_fixture.h"

namespace {

class ParkingLotPlayed : public Guide {};

TEST_F(ParkingLotPlayed, ScavengersClimbInOnHerWayToTheLobby) {
    constexpr s32 NORTH = 0;
    const auto isFighting = [] { return sceneIsBattleActive() != 0; };
    startProgramWithBothDiscs();
    newGame(placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachParkingLot, {.view = 2, .variant = 3}));
    gPlayerStatus.hp = gPlayerStatus.hpMax = 900; // by then she has a rifle
    EXPECT_FALSE(isFighting());
    goTo(1500, 800);
    EXPECT_TRUE(pressUntil(PAD_CROSS, isFighting));
    EXPECT_TRUE(holdUntil(0, [] { return !gGameSession->eventState; }));
    EXPECT_EQ(enemies().size(), 4u);
    EXPECT_TRUE(shootAll());
    EXPECT_TRUE(pressUntil(PAD_CROSS, [&] { return !isFighting() && mayWalk(); }));

    inventorySetCollectedBit(INVENTORY_COLLECTION_ID_LOBBY_KEY);
    EXPECT_TRUE(goUpTo(2400, 1500)); // round the cars, from wherever the fight has ended
    EXPECT_TRUE(goTo(2400, 3700));
    EXPECT_TRUE(turnTo(NORTH));
    press(PAD_CROSS);
    EXPECT_TRUE(holdUntil(
        0, [] { return gameFlagGetNibble(GAME_FLAG_MOTEL_LOBBY_DOOR_UNLOCKED) != 0; }, 60));
}

} // namespace
