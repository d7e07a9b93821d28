// A white room without a door, in which she comes to.
#include "discmake/content/rooms/room_plan.h"
#include "discmake/content/rooms/usual_rows.h"
#include "main/memory/places.h"

namespace {

RoomPlan _r31() {
    constexpr Finish WHITE = {.color = color(212, 216, 220), .gloss = 0.1f};
    constexpr Finish BED = {.color = color(186, 196, 206)};
    RoomPlan room = {.stage = STAGE_VERDANCE, .area = area::VerdanceR31};
    room.outline = {{0, 0}, {0, 5200}, {5200, 5200}, {5200, 0}};
    room.floor = {
        .pattern = Pattern::TILES, .color = color(206, 210, 214), .other = color(172, 180, 188), .size = 650};
    room.walls = room.ceiling = WHITE;
    room.ambient = {0.3f, 0.31f, 0.33f};
    room.entries = {{.number = 1, .at = {2600, 1900}, .yaw = 0, .view = 2}};
    room.props = {block(1100, 4300, 1000, 1900, 520, BED)};
    addLight(room, {2600, 2600}, 2500, color(240, 246, 255), 0.9f, 2200, 6500);
    room.views = {{.number = 2, .from = {5900, -2900, -600}, .at = {2300, -400, 2900}, .zoom = 190}};
    room.unseenWalls = {2, 3};
    return room;
}
const RoomContent _gR31(_r31);

} // namespace
