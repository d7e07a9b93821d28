/*
 * Runs the car park's room tasks through the fixture, by day and by night, and checks the
 * passages, captions, flags and session state they leave. That state is global, so the table of
 * doors clears flags and items before each row, and the destructors put back what their tests may
 * have changed.
 */
#include "gameplay/combat/combat.h"
#include "gameplay/items/item_ids.h"
#include "gameplay/items/item_inventory.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"
#include "rooms/kit/room_rules_fixture.h"
#include "stages/saltreach/saltreach_areas.h"
#include "stages/saltreach/saltreach_rooms.h"

namespace {

constexpr Passage HANDLED = {ROOM_VARIANT_TRANSITION_HANDLED}, REFUSED = {ROOM_VARIANT_TRANSITION_REFUSED};

class ParkingLot : public RoomRulesTest {
protected:
    ParkingLot() : RoomRulesTest(saltreachParkingLotRoomTask) {
        gGameSession->location = {.view = 2, .area = area::SaltreachParkingLot, .stage = STAGE_SALTREACH};
    }
    ~ParkingLot() override { inventoryClearCollectedBits(); }
};

TEST_F(ParkingLot, ItsDoorsNeedKeys) {
    const struct {
        s32 flag;
        u16 item;
        area::Area door;
        Passage passage;
        const char* caption = "";
    } rows[] = {
        {0, 0, area::SaltreachMainStreet, {}},
        {0, 0, area::SaltreachToilet, {}},
        {0, 0, area::SaltreachMotelBalcony, {}},
        {0, 0, area::SaltreachSaloonGR, REFUSED, "Caption 2"},
        {0, INVENTORY_COLLECTION_ID_SALOON_KEY, area::SaltreachSaloonGR, HANDLED, "Caption 3"},
        {GAME_FLAG_SALOON_PARKING_LOT_DOOR_UNLOCKED, 0, area::SaltreachSaloonGR, {}},
        {0, 0, area::SaltreachMotelLobby, HANDLED, "Caption 1"},
        {0, INVENTORY_COLLECTION_ID_LOBBY_KEY, area::SaltreachMotelLobby, HANDLED, "Caption 6"},
        {GAME_FLAG_MOTEL_LOBBY_DOOR_UNLOCKED, 0, area::SaltreachMotelLobby, {}},
    };
    for (const auto& row : rows) {
        // The difference of the pointers is the row's index, so a failure names its row, counted
        // from 0.
        SCOPED_TRACE(&row - rows);
        // Flags and items would otherwise carry over from row to row: the saloon key collected for
        // the fifth row would still be in hand for the four after it.
        gGameFlagNibbleBanks[0] = {};
        inventoryClearCollectedBits();
        if (row.flag) {
            gameFlagSetNibble(row.flag, 1);
        }
        if (row.item) {
            inventorySetCollectedBit(row.item);
        }
        EXPECT_EQ(tryDoor(row.door), row.passage);
        if (*row.caption) {
            EXPECT_EQ(read(), row.caption);
            leave();
        }
    }
}

TEST_F(ParkingLot, WhoOpensTheLobbyMissesDunmoInHisCoach) {
    // The first try is made without the key and must leave the flag at 0; only the second, with
    // the key in hand, may set it.
    tryDoor(area::SaltreachMotelLobby);
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_NIGHT_TRAILER_COACH_SHUT), 0) << "it is still locked";
    inventorySetCollectedBit(INVENTORY_COLLECTION_ID_LOBBY_KEY);
    tryDoor(area::SaltreachMotelLobby);
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_NIGHT_TRAILER_COACH_SHUT), 1);
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_NIGHT_GARAGE_CAR_TEXT), 1);
    // The door with the key answers HANDLED, as in the table above, so the way into the lobby
    // comes out of leave() and not out of tryDoor().
    EXPECT_EQ(leave().area, area::SaltreachMotelLobby);
}

class ParkingLotByNight : public RoomRulesTest {
protected:
    ParkingLotByNight() : RoomRulesTest(saltreachNightParkingLotRoomTask) {}
    ~ParkingLotByNight() override {
        gSceneCombatState = {};
        gGameSession->eventState = 0;
    }
};

TEST_F(ParkingLotByNight, ScavengersClimbInOnceAndInTheirVariant) {
    // The case in which they come has to be last: it sets eventState, which the loop doesn't
    // reset, and its seen flag is checked after the loop.
    for (const auto& [variant, isSeen, comes] : {std::tuple{2, 0, 0}, {3, 1, 0}, {3, 0, 1}}) {
        SCOPED_TRACE(testing::Message() << variant << ", " << isSeen);
        gGameSession->location.variant = static_cast<u8>(variant);
        gameFlagSetNibble(GAME_FLAG_NIGHT_PARKING_LOT_SCAVENGERS_SEEN, isSeen);
        act(1);
        EXPECT_EQ(gGameSession->eventState, comes);
    }
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_NIGHT_PARKING_LOT_SCAVENGERS_SEEN), 1);
    // With the seen flag still at 1 and the variant still 3, a freshly spawned room has to set the
    // wave by itself, without another act(1).
    gSceneCombatState.actor01600Wave = 0;
    spawn(saltreachNightParkingLotRoomTask);
    step();
    EXPECT_EQ(gSceneCombatState.actor01600Wave, 2) << "whoever is left waits for her";
}

} // namespace
