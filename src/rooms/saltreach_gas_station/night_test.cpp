/*
 * Checks three rules of the gas station by night by sending its room task doors, items and
 * commands. The fixture puts the session at one place and view before each test, and the tests
 * then set flags, inventory and room state on top of that. Their results are read back from door
 * answers, message replies and flag nibbles.
 */
#include "gameplay/items/item_ids.h"
#include "gameplay/items/item_inventory.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/session.h"
#include "rooms/kit/room_rules_fixture.h"
#include "stages/saltreach/saltreach_areas.h"
#include "stages/saltreach/saltreach_rooms.h"

namespace {

class GasStationByNight : public RoomRulesTest {
protected:
    GasStationByNight() : RoomRulesTest(saltreachNightGasStationRoomTask) {
        gGameSession->location = {
            .view = 2, .area = area::SaltreachGasStation, .stage = STAGE_SALTREACH_NIGHT, .warp = 1};
    }
};

/// Else she would be shut in, since nobody comes to fight her.
TEST_F(GasStationByNight, WithoutCompanionAllWaysAreOpen) {
    // Both flags start out as blocked, so the open door and the zero below must come from her
    // entering.
    gameFlagSetNibble(GAME_FLAG_GENERAL_STORE_UNDERPASS_BLOCKED, 1);
    gameFlagSetNibble(GAME_FLAG_GAS_STATION_MAIN_STREET_BLOCKED, 1);
    gameFlagSetNibble(GAME_FLAG_NIGHT_GAS_STATION_ENTERED, 0);
    spawn(saltreachNightGasStationRoomTask); // she comes in
    step();
    EXPECT_EQ(tryDoor(area::SaltreachMainStreet), Passage{});
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_GENERAL_STORE_UNDERPASS_BLOCKED), 0);
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_COMPANION_1_SCHEDULE), 0) << "he waits elsewhere";
}

TEST_F(GasStationByNight, TheCanIsFilledAtThePumpAlone) {
    for (const s32 item : {INVENTORY_COLLECTION_ID_JERRY_CAN, INVENTORY_COLLECTION_ID_GASOLINE}) {
        EXPECT_EQ(tell(ROOM_MESSAGE_USE_KEY_ITEM, item), ROOM_KEY_ITEM_USE_REFUSED) << item;
    }
}

TEST_F(GasStationByNight, TheKeyIsTriedAgainAndAgain) {
    constexpr s32 CAR = 23;
    const auto tryIt = [this] {
        // The state is read only after leave(), so a change made late in what the command starts
        // still counts.
        tell(ROOM_MESSAGE_COMMAND, CAR);
        leave();
        return gameFlagGetNibble(GAME_FLAG_NIGHT_GAS_STATION_CAR_STATE);
    };
    // In room state 4 a try without the key leaves 0. With the key the first try gives 1 and the
    // second 2, where it stays.
    gGameSession->location.roomState = 4;
    EXPECT_EQ(tryIt(), 0);
    inventorySetCollectedBit(INVENTORY_COLLECTION_ID_SUV_KEY);
    EXPECT_EQ(tryIt(), 1);
    EXPECT_EQ(tryIt(), 2);
    EXPECT_EQ(tryIt(), 2);
    gGameSession->location.roomState = 1;
    // The tries above left 2 here, which would hide whether the last one changes anything.
    gameFlagSetNibble(GAME_FLAG_NIGHT_GAS_STATION_CAR_STATE, 0);
    EXPECT_EQ(tryIt(), 0) << "another one, which has burnt";
    inventoryClearCollectedBit(INVENTORY_COLLECTION_ID_SUV_KEY);
}

} // namespace
