// The proving ground: a bare floor, seen from above.
#include "rooms/proving_ground/proving_ground.h"
#include "discmake/content/rooms/room_plan.h"

namespace {

constexpr Finish FLOOR = {
    .pattern = Pattern::TILES, .color = color(104, 100, 92), .other = color(78, 76, 72), .size = 800};
constexpr Finish WALL = {.color = color(92, 96, 100)};

RoomPlan _ground() {
    constexpr float HALF = 3300;
    RoomPlan room = {.stage = PROVING_GROUND.stage, .area = PROVING_GROUND.area};
    room.outline = {{-HALF, -HALF}, {-HALF, HALF}, {HALF, HALF}, {HALF, -HALF}};
    room.floor = FLOOR;
    room.walls = WALL;
    room.ceiling = WALL;
    room.isClimbed = true;
    room.doors = {{.wall = 1, .at = HALF, .entry = 1, .toArea = room.area, .toEntry = 1}};
    room.lamps = {{.x = -1500, .z = 600, .power = 1.3f, .inner = 1500, .outer = 8000, .radius = 0},
                  {.x = 1900, .z = -1200, .power = 0.9f, .inner = 1500, .outer = 8000, .radius = 0}};
    // A little thing, or furniture would come by itself
    room.props = {block(150 - HALF, 150 - HALF, 300, 300, 300, WALL)};
    // From behind her: whatever stands in the middle looks this way.
    room.views = {{.number = 1, .from = {3000, -2600, 4800}, .at = {-200, 100, 300}, .zoom = 200}};
    room.captions = {{}};
    return room;
}
const RoomContent _gGround(_ground);

} // namespace
