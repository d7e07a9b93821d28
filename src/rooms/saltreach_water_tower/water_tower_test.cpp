/*
 * Checks the rules of the room by day and by night: its doors, the kitchen's key, what leaving
 * does to a run, and the question at the mechanism. The fixture puts her at the foot of the tower
 * in view 4, and the night's class reuses it with another stage and room task. The tests write the
 * story flags themselves, try a door or send a command, and compare the answer with the flags,
 * views and sounds that follow. No fight or run is played here.
 */
#include "gameplay/items/item_ids.h"
#include "gameplay/items/item_inventory.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/session.h"
#include "rooms/kit/room_rules_fixture.h"
#include "rooms/saltreach_water_tower/water_tower.h"
#include "stages/saltreach/saltreach_areas.h"
#include "stages/saltreach/saltreach_rooms.h"

namespace {

using namespace water_tower;

// HANDLED says that the room has taken the door over; where she ends up is then asked of leave().
constexpr Passage OPEN = {}, REFUSED = {ROOM_VARIANT_TRANSITION_REFUSED},
                  HANDLED = {ROOM_VARIANT_TRANSITION_HANDLED};

class WaterTower : public RoomRulesTest {
protected:
    // The defaults make the class constructible without arguments, which TEST_F needs; the night's
    // class passes its own.
    explicit WaterTower(u8 stage = STAGE_SALTREACH, TaskFunc task = saltreachWaterTowerRoomTask)
        : RoomRulesTest(task) {
        standAt({.view = 4, .area = area::SaltreachWaterTower, .stage = stage, .variant = 2});
    }
    // The kitchen's test gives her a key, which would otherwise still be there in the next test.
    ~WaterTower() override { inventoryClearCollectedBits(); }
    static s32 mechanism() { return gameFlagGetNibble(GAME_FLAG_WATER_TOWER_MECHANISM_STATE); }
};
class WaterTowerByNight : public WaterTower {
protected:
    WaterTowerByNight() : WaterTower(STAGE_SALTREACH_NIGHT, saltreachNightWaterTowerRoomTask) {}
};

TEST_F(WaterTower, TheTankOpensAfterTheRun) {
    EXPECT_EQ(tryDoor(area::SaltreachMotelRoom6), OPEN);
    EXPECT_EQ(tryDoor(area::SaltreachBreezeway), OPEN);
    for (const auto& [progress, passage] :
         {std::pair{NOBODY_MET, REFUSED}, {CHASERS_MET, REFUSED}, {RUN_MADE, OPEN}}) {
        gameFlagSetNibble(GAME_FLAG_WATER_TOWER_PROGRESS, progress);
        EXPECT_EQ(tryDoor(area::SaltreachWaterTank), passage) << progress;
        leave(); // she has read why
    }
}

TEST_F(WaterTower, TheKitchensDoorWantsTheSaloonsKey) {
    EXPECT_EQ(tryDoor(area::SaltreachGRKitchen), HANDLED);
    EXPECT_EQ(read(), "Caption 6");
    // Area 0: without the key she stays where she is.
    EXPECT_EQ(leave().area, 0);
    inventorySetCollectedBit(INVENTORY_COLLECTION_ID_SALOON_KEY);
    // The answer is HANDLED with and without the key; the area after leave() tells the two apart.
    // Once she has gone through, the door counts as unlocked and the third try is plainly OPEN.
    EXPECT_EQ(tryDoor(area::SaltreachGRKitchen), HANDLED);
    std::vector<s32> heard;
    EXPECT_EQ(leave(&heard).area, area::SaltreachGRKitchen);
    EXPECT_EQ(heard, (std::vector<s32>{0x5214000E, 0x52140003}));
    EXPECT_EQ(tryDoor(area::SaltreachGRKitchen), OPEN);
}

TEST_F(WaterTower, ARunThatSheLeavesIsOver) {
    // The second and third rows show that leaving changes BLOCK_IS_OUT alone. The breezeway
    // doesn't lead up to the tank, so the companion's schedule has to stay as well.
    for (const auto& [before, after] : {std::pair{BLOCK_IS_OUT, BLOCK_IS_BACK},
                                        {BLOCK_IS_BACK, BLOCK_IS_BACK},
                                        {BLOCK_STAYS_OUT, BLOCK_STAYS_OUT}}) {
        gameFlagSetNibble(GAME_FLAG_WATER_TOWER_MECHANISM_STATE, before);
        gameFlagSetNibble(GAME_FLAG_COMPANION_2_SCHEDULE, BRASK_DESERT_BY_NIGHT);
        tryDoor(area::SaltreachBreezeway);
        EXPECT_EQ(mechanism(), after);
        EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_COMPANION_2_SCHEDULE), BRASK_DESERT_BY_NIGHT);
    }
}

TEST_F(WaterTower, TheMechanismAsksUntilItIsStuck) {
    const CaptionCommand question = {.texts = {{.text = "Well?\n[10:Run][9:Stay]"}}};
    // Seven empty entries put the question at index 7, which is COMMAND_MECHANISM.
    load({{}, {}, {}, {}, {}, {}, {}, question});
    gameFlagSetNibble(GAME_FLAG_WATER_TOWER_MECHANISM_STATE, BLOCK_STAYS_OUT);
    tell(ROOM_MESSAGE_COMMAND, COMMAND_MECHANISM);
    read();
    EXPECT_EQ(gMcSaveData[0].state.location.view, 4) << "nothing is to be done there";
    press(PAD_CROSS);
    step(4);

    gameFlagSetNibble(GAME_FLAG_WATER_TOWER_MECHANISM_STATE, NEVER_USED);
    tell(ROOM_MESSAGE_COMMAND, COMMAND_MECHANISM);
    step(2);
    // The question is asked in view 19; the case above stayed in view 4, as nothing was asked.
    EXPECT_EQ(gMcSaveData[0].state.location.view, 19);
    read();
    // RIGHT moves on to the second answer, Stay. The flag, the view and the event state must then
    // be as they were before.
    press(PAD_RIGHT);
    press(PAD_CROSS);
    step(4);
    EXPECT_EQ(mechanism(), NEVER_USED);
    EXPECT_EQ(gMcSaveData[0].state.location.view, 4);
    EXPECT_EQ(gGameSession->eventState, 0);

    // Asked again after the refusal, now with CROSS alone, which takes the first answer, Run.
    tell(ROOM_MESSAGE_COMMAND, COMMAND_MECHANISM);
    step(2);
    read();
    press(PAD_CROSS);
    step(3);
    EXPECT_EQ(mechanism(), BLOCK_IS_OUT);
    EXPECT_EQ(gGameSession->eventState, 1) << "she watches the block";
}

TEST_F(WaterTowerByNight, TheWayToTheTankStandsOpen) {
    // No progress is set here, so it is the stage that opens the way. Going up by this door also
    // clears the schedule, unlike leaving by the breezeway.
    gameFlagSetNibble(GAME_FLAG_COMPANION_2_SCHEDULE, BRASK_DESERT_BY_NIGHT);
    EXPECT_EQ(tryDoor(area::SaltreachWaterTank), OPEN);
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_COMPANION_2_SCHEDULE), 0);
}

} // namespace
