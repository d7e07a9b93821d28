/*
 * Plays the departure from the garage twice in one room, first with a refusal and then with
 * consent, and feeds the answer in place of the player. After the refusal she must be free again
 * with the fuel still hers; after the consent the chapter, the fuel and the saved location must
 * have moved on.
 */
#include "actors/town_scenes.h"
#include "gameplay/areas/room_fixture.h"
#include "gameplay/heroine/companion_fixture.h"
#include "gameplay/items/item_inventory.h"
#include "gameplay/scripts/cap_player.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/saves/mcsave.h"
#include "main/saves/savedata.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "stages/shelter/shelter_areas.h"

class NightGarage : public RoomTest {};

TEST_F(NightGarage, IsLeftWhenSheWantsTo) {
    constexpr s32 DEPARTURE = 1, YES = 1, NO = 2, FUEL = 278;
    constexpr s32 MINE = 4;
    TestCompanion::join();
    startRoom();
    step(2);
    inventorySetCollectedBit(FUEL);
    const auto ask = [this](s32 answer) {
        taskSpawnFromTable(gActor136300TaskTable, DEPARTURE, 0, 0);
        step(2);
        EXPECT_TRUE(gGameSession->hideHud);
        for (s32 frame = 0; frame != 200; frame++) {
            // The key is written anew before each step, so whatever the captions do to it, the
            // script finds this answer.
            gCapControlFlags &= static_cast<u8>(~CAP_CONTROL_WAIT_FOR_CUE); // she reads on
            gCapVariantKey = answer;
            step();
        }
    };
    ask(NO);
    EXPECT_EQ(actor().mode, GAME_ACTOR_MODE_NORMAL);
    EXPECT_FALSE(gGameSession->hideHud);
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_STORY_CHAPTER), 0);
    // The first talk has raised the count from 0 to 1.
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_NIGHT_GARAGE_DEPARTURE_TALKS), 1);
    EXPECT_TRUE(inventoryHasCollectedBit(FUEL));

    ask(YES);
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_STORY_CHAPTER), MINE);
    EXPECT_FALSE(inventoryHasCollectedBit(FUEL));
    EXPECT_EQ(gMcSaveData[0].state.location.stage, STAGE_SHELTER);
    EXPECT_EQ(gMcSaveData[0].state.location.area, area::MineMesa);
    // Inventory and save data are global, so they are emptied for the tests that follow.
    inventoryClearCollectedBits();
    mcResetSaveData();
}
