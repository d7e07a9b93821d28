// The tables of the tower as a whole. Its lists of who and what lies where come from the rooms' plans.
#include "discmake/content/rooms/kit/disc_records.h"
#include "gameplay/areas/area.h"

namespace {

/// The game's code has the pointers; the disc marks the end.
std::vector<u8> _makeObjectRooms() {
    constexpr size_t ROWS = 22;
    std::vector<AreaObjectRoom> rooms(ROWS);
    rooms.back().places.endMark = -1;
    return discRecords(rooms);
}
const ArrayContent _gObjectRooms("room/meridane_stage/gMeridaneStageObjectRooms", _makeObjectRooms);

} // namespace
