/*
 * Drives the warehouse's room task through messages and single steps, without a player who walks.
 * The fixture puts one trigger of its own in the place of the world's action list, and a test sets
 * its `hit` to say that she stands at the machine. One test follows the way to the next house from
 * refused to open, the other the machine's hum from view to view.
 */
#include "gameplay/collision/collision.h"
#include "gameplay/items/item_ids.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"
#include "rooms/kit/room_rules_fixture.h"
#include "stages/saltreach/saltreach_areas.h"
#include "stages/saltreach/saltreach_rooms.h"

#include <utility>

namespace {

class Warehouse : public RoomRulesTest {
protected:
    Warehouse()
        : RoomRulesTest(saltreachWarehouseRoomTask),
          mBefore(std::exchange(gWorldCollisionActionTriggerListHead, &mSpot)) {
        standAt({.view = 1, .roomState = 1, .area = area::SaltreachWarehouse, .stage = STAGE_SALTREACH});
    }
    ~Warehouse() override {
        gWorldCollisionActionTriggerListHead = mBefore;
        // Using the wrench leaves `eventState` at 1, which would otherwise reach into the next
        // test.
        gGameSession->eventState = gGameSession->hideHud = 0;
    }

    s32 use(s32 item) { return tell(ROOM_MESSAGE_USE_KEY_ITEM, item); }

    WorldCollisionTrigger mSpot = {.control = DIRECTION_ACTION_ROOM, .parameter0 = 255, .parameter1 = 255};

private:
    WorldCollisionTrigger* const mBefore;
};

TEST_F(Warehouse, AWrenchOpensTheShutter) {
    EXPECT_EQ(tryDoor(area::SaltreachBackStreet), Passage{});
    EXPECT_EQ(tryDoor(area::SaltreachDilapidatedHouse), Passage{ROOM_VARIANT_TRANSITION_REFUSED});
    EXPECT_EQ(read(), "Caption 3");

    EXPECT_EQ(use(INVENTORY_COLLECTION_ID_MONKEY_WRENCH), ROOM_KEY_ITEM_USE_REFUSED)
        << "she stands elsewhere";
    mSpot.hit = 1;
    // Even at the right spot another item is refused, and the flag checked next must still be 0.
    EXPECT_EQ(use(INVENTORY_COLLECTION_ID_SALOON_KEY), ROOM_KEY_ITEM_USE_REFUSED);
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_WAREHOUSE_EVENT_SEEN), 0);
    EXPECT_EQ(use(INVENTORY_COLLECTION_ID_MONKEY_WRENCH), ROOM_KEY_ITEM_USE_SHOW_USED_NOTICE);
    EXPECT_EQ(gGameSession->eventState, 1);
    EXPECT_EQ(tryDoor(area::SaltreachDilapidatedHouse), Passage{});
}

TEST_F(Warehouse, ItsMachineHumsByTheView) {
    constexpr s32 HUM = 0x52070005;
    const struct {
        u8 view;
        s32 eventState;
        size_t started, stopped;
    } rows[] = {{2, 0, 1, 0}, {4, 0, 0, 0}, {4, 1, 0, 1}, {3, 0, 1, 0}, {6, 0, 0, 1}};
    // The rows build on each other, and each counts just its own step: the hum starts in view 2,
    // goes on into view 4 without a second start, stops for an event there, starts again in view 3
    // and stops in view 6.
    for (const auto& row : rows) {
        SCOPED_TRACE(&row - rows);
        gGameSession->location.view = row.view;
        gGameSession->eventState = static_cast<u8>(row.eventState);
        step();
        EXPECT_EQ(soundsStarted, std::vector(row.started, HUM));
        EXPECT_EQ(soundsStopped.size(), row.stopped);
    }
}

} // namespace
