/*
 * Runs joinThings() on small hand-built tables with one record for each room, and checks what it
 * refuses and what it changes. Refusals come as std::invalid_argument. Tables in good order come
 * back unchanged, while a thing known only by night leaves a record among those of the day.
 */
#include "discmake/content/rooms/kit/room_things.h"

#include "discmake/content/rooms/kit/disc_records.h"
#include "gameplay/areas/area.h"
#include "gameplay/items/placed_objects.h"

#include <gtest/gtest.h>

namespace {

const std::string STATION = "room/saltreach_gas_station/gSaltreachGasStationObjectPlaces",
                  BY_DAY = "room/saltreach_motel_room_6/gSaltreachMotelRoom6ObjectPlaces",
                  BY_NIGHT = "room/saltreach_night_motel_room_6/gSaltreachNightMotelRoom6ObjectPlaces";

std::vector<u8> _thing(u16 number, u16 state = AREA_OBJECT_PRESENT) {
    return discRecords<AreaObjectPlace>({{.flagIndex = number, .kind = 5, .state = state}});
}

TEST(RoomThings, HaveANumberOfTheirOwnInTheWholeStage) {
    RoomTables shared = {{STATION, _thing(12)}, {BY_DAY, _thing(12)}};
    EXPECT_THROW(joinThings(shared), std::invalid_argument);
    // Two different rooms clash even when one belongs to the night, with no table of the motel by
    // day.
    RoomTables elsewhereByNight = {{STATION, _thing(12)}, {BY_NIGHT, _thing(12)}};
    EXPECT_THROW(joinThings(elsewhereByNight), std::invalid_argument);
    RoomTables sameByNight = {{STATION, _thing(11)}, {BY_DAY, _thing(12)}, {BY_NIGHT, _thing(12)}};
    const RoomTables before = sameByNight;
    joinThings(sameByNight);
    EXPECT_EQ(sameByNight, before);
    // The highest number allowed is one below AREA_OBJECTS_PER_STAGE.
    RoomTables withoutPlaceInSavedGame = {{STATION, _thing(AREA_OBJECTS_PER_STAGE)}};
    EXPECT_THROW(joinThings(withoutPlaceInSavedGame), std::invalid_argument);
}

/// A new game looks among the things of the day alone.
TEST(RoomThings, OfTheNightHaveTheirFirstStateByDay) {
    RoomTables tables = {{BY_DAY, _thing(12)}, {BY_NIGHT, _thing(13, AREA_OBJECT_SUPPLY)}};
    joinThings(tables);
    // The record lands in the station's table, which didn't exist before, and has number and
    // state, but not the kind 5.
    EXPECT_EQ(tables[STATION],
              discRecords<AreaObjectPlace>({{.flagIndex = 13, .state = AREA_OBJECT_SUPPLY}}));
}

} // namespace
