/*
 * Looks up a room's reflections by stage and area, and among them the first mirror whose views
 * include the current one. Both lookups give null when nothing matches, and what they return
 * points into the rooms' constant tables.
 */
#include "rooms/kit/reflections/reflection_places.h"

#include <algorithm>

// The linker gathers the rows of all rooms between these two.
extern "C" {
extern const RoomReflectionsRow __start_cy_room_reflections[];
extern const RoomReflectionsRow __stop_cy_room_reflections[];
}

const RoomReflections* reflectionsIn(const GameLocationKey& location) {
    const RoomReflectionsRow* const row = std::find_if(
        __start_cy_room_reflections, __stop_cy_room_reflections, [&location](const RoomReflectionsRow& room) {
            return room.stage == location.stage && room.area == location.area;
        });
    return row == __stop_cy_room_reflections ? nullptr : row->reflections;
}

const MirrorPlace* mirrorAt(const GameLocationKey& location) {
    const RoomReflections* const room = reflectionsIn(location);
    if (!room) {
        return nullptr;
    }
    // Where the views of two mirrors overlap, the one listed first wins.
    const MirrorPlace* const mirror = std::ranges::find_if(
        room->mirrors, [&location](const MirrorPlace& row) { return hasView(row.views, location.view); });
    return mirror == room->mirrors.end() ? nullptr : mirror;
}
