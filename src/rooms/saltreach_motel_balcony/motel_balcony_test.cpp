/*
 * Checks the rules of the balcony's doors by day, without playing the room. Each guest room is
 * tried without its key, with it, and once more when it is open; the car park's door has to let
 * her through at once.
 */
#include "gameplay/items/item_ids.h"
#include "gameplay/items/item_inventory.h"
#include "main/memory/gameflags.h"
#include "main/memory/objectives.h"
#include "main/memory/story_flags.h"
#include "rooms/kit/room_rules_fixture.h"
#include "stages/saltreach/saltreach_areas.h"
#include "stages/saltreach/saltreach_rooms.h"

namespace {

class MotelBalcony : public RoomRulesTest {
protected:
    MotelBalcony() : RoomRulesTest(saltreachMotelBalconyRoomTask) {
        standAt({.view = 5, .area = area::SaltreachMotelBalcony, .stage = STAGE_SALTREACH});
    }
};

TEST_F(MotelBalcony, EachGuestRoomNeedsItsKey) {
    constexpr Passage SHUT = {ROOM_VARIANT_TRANSITION_HANDLED};
    const struct {
        u8 area;
        s32 key, flag;
        const char *locked, *opens;
    } DOORS[] = {{area::SaltreachMotelRoom6, INVENTORY_COLLECTION_ID_MOTEL_ROOM_6_KEY,
                  GAME_FLAG_MOTEL_ROOM_6_UNLOCKED, "Caption 3", "Caption 6"},
                 {area::SaltreachMotelRoom5, INVENTORY_COLLECTION_ID_BRONCO_MASTERKEY,
                  GAME_FLAG_MOTEL_ROOM_5_UNLOCKED, "Caption 4", "Caption 7"},
                 {area::SaltreachMotelLoft, INVENTORY_COLLECTION_ID_BRONCO_MASTERKEY,
                  GAME_FLAG_MOTEL_LOFT_UNLOCKED, "Caption 2", "Caption 5"}};
    EXPECT_EQ(tryDoor(area::SaltreachParkingLot), Passage{});
    for (const auto& [area, key, flag, locked, opens] : DOORS) {
        SCOPED_TRACE(s32{area});
        // Room 5 and the loft share a key, so the loft's turn would otherwise begin with it in
        // hand and never show the locked caption.
        inventoryClearCollectedBit(key);
        EXPECT_EQ(tryDoor(area), SHUT);
        EXPECT_EQ(read(), locked);
        leave();
        inventorySetCollectedBit(key);
        // The answer is the same with the key as without; only the caption tells them apart, and
        // she goes through when it is left.
        EXPECT_EQ(tryDoor(area), SHUT);
        EXPECT_EQ(read(), opens);
        EXPECT_EQ(leave().area, area);
        EXPECT_EQ(gameFlagGetNibble(flag), 1);
        EXPECT_EQ(tryDoor(area), Passage{});
    }
    // Room 6 comes first in the table, so this also shows that the master key's doors leave the
    // objective alone.
    EXPECT_EQ(objectiveNow(), OBJECTIVE_MOTEL_ROOM_6_OPENED);
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_DRIVEWAY_FACTORY_DOOR_LOCKED), 1);
    EXPECT_FALSE(inventoryHasCollectedBit(INVENTORY_COLLECTION_ID_MOTEL_ROOM_6_KEY))
        << "the master key opens it";
}

} // namespace
