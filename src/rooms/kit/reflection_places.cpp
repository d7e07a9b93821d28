/*
 * Finds which reflections a room has and which mirror is seen from the current view. Rooms
 * register rows in a linker section, and a lookup goes first by stage and area, then by view. The
 * end of the file holds the tables of two rooms, registered in the same way.
 */
#include "rooms/kit/reflection_places.h"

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
    // The end of the section means that no row matched, and it must not be read.
    return row == __stop_cy_room_reflections ? nullptr : row->reflections;
}

const MirrorPlace* mirrorAt(const GameLocationKey& location) {
    const RoomReflections* const room = reflectionsIn(location);
    if (!room) {
        return nullptr;
    }
    const MirrorPlace* const mirror = std::ranges::find_if(
        room->mirrors, [&location](const MirrorPlace& row) { return hasView(row.views, location.view); });
    return mirror == room->mirrors.end() ? nullptr : mirror;
}

// --- Of rooms that don't tell it themselves yet

namespace {

// The plane x = 2616, facing towards smaller x, seen in views 1 and 8.
constexpr MirrorPlace _gMotelMirrors[] = {
    {.views = viewSet(1, 8), .normal = {-4096, 0, 0, 0}, .point = {2616, 0, 0, 0}, .mix = REFLECTION_ALONE}};
constexpr RoomReflections _gMotelRoom = {.mirrors = _gMotelMirrors,
                                         .floor = {.drop = 105, .mix = REFLECTION_ALONE}};
// One table serves both stages, since a row matches only a single stage.
ROOM_REFLECTIONS(STAGE_SALTREACH, area::SaltreachMotelRoom6, _gMotelRoom);
ROOM_REFLECTIONS(STAGE_SALTREACH_NIGHT, area::SaltreachMotelRoom6, _gMotelRoom);

constexpr ViewSet ON_THE_FLOOR = viewSet(6, 7, 8, 9, 10, 11);
// The complement hides the floor's reflection in each view outside the set, and spares those views
// the copy of the picture.
constexpr RoomReflections _gObservatory = {
    .floor = {.hiddenIn = ~ON_THE_FLOOR, .roomState = 2, .drop = 155, .mix = REFLECTION_FAINT},
    .pictureX = 320,
    .withoutPicture = ~ON_THE_FLOOR};
ROOM_REFLECTIONS(STAGE_VERDANCE, area::VerdanceObservatory, _gObservatory);

} // namespace
