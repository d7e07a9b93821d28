/*
 * Plays the handover at the water tank six times in one running room, with and without a bag in
 * the inventory, and checks the stored count, what is left in the inventory and the clip he ends
 * on. The visits build on each other, since the count carries over from one to the next.
 */
#include "actors/town_scenes.h"
#include "gameplay/areas/room_fixture.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/items/item_inventory.h"
#include "gameplay/scripts/cap_player.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/saves/mcsave.h"
#include "main/tasks/task.h"
#include "shared/figures/walker.h"

class WaterTank : public RoomTest {};

/// One bag each time; the third makes him rest and give her the key.
TEST_F(WaterTank, TobrinNeedsThreeBagsOfIce) {
    constexpr s32 ICE_BAG = 25, WANTS_FIRST = 2, RESTS = 14;
    placeCreature(gActor146300FigureTasks);
    startRoom();
    step(2);
    gameFlagSetNibble(GAME_FLAG_NIGHT_WATER_TANK_ICE_BAGS, WANTS_FIRST);
    const struct {
        bool hasIce;
        s32 handover; // afterwards
    } visits[] = {{false, 2}, {true, 3}, {false, 3}, {true, 4}, {true, 5}, {true, 5}};
    for (const auto& [hasIce, handover] : visits) {
        SCOPED_TRACE(testing::Message() << handover << (hasIce ? " with ice" : " without"));
        inventoryClearCollectedBits();
        if (hasIce) {
            inventorySetCollectedBit(ICE_BAG);
        }
        // Read before the task is spawned: the third bag raises the count to 5 during its visit
        // and is still taken, and only a bag brought after that stays with her.
        const bool hasAll = gameFlagGetNibble(GAME_FLAG_NIGHT_WATER_TANK_ICE_BAGS) == 5;
        // The task sets this back to true as it ends, which is what the wait below looks for.
        playerActorSetScriptedControl(false);
        taskSpawnFromTable(&gActor146300IceBagHandoverTaskDesc, 0, 0, 0);
        EXPECT_GE(framesUntil(900,
                              [] {
                                  gCapControlFlags &=
                                      static_cast<u8>(~CAP_CONTROL_WAIT_FOR_CUE); // she reads on
                                  return actor().mode == GAME_ACTOR_MODE_NORMAL;
                              }),
                  0);
        EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_NIGHT_WATER_TANK_ICE_BAGS), handover);
        EXPECT_EQ(inventoryHasCollectedBit(ICE_BAG), hasIce && hasAll) << "he takes what he needs";
    }
    EXPECT_EQ(workOf<WalkerWork>(creature()).rig.clip, RESTS);
    inventoryClearCollectedBits();
    mcResetSaveData();
}
