// Where things are in the agency's shooting gallery, for its plan and its scenes.
#pragma once

#include "discmake/content/rooms/kit/room_plan.h"
#include "main/models/angles.h"

namespace gallery_plan {

/// Half to him: she often has a weapon in her hand, and doesn't point it at him.
constexpr s32 TO_TOBRIN = 3584;

// The hall is in the west, and the range behind it. Between them Tobrin stands at a counter; whoever wants to
// the other side goes by a door.
constexpr float HALL_WEST = -16000, HALL_EAST = -10300, HALL_NORTH = 5200;
constexpr float RANGE_WEST = -10000, RANGE_EAST = 13500, SOUTH = -600, RANGE_NORTH = 6600;
constexpr float COUNTER_SOUTH = 700, COUNTER_NORTH = 1900;
// She shoots over two rails, or goes through the gap in the first one, which is shut as long as a course
// lasts.
constexpr float FIRST_RAIL = -6700, SECOND_RAIL = -3700, GAP_SOUTH = 4300, GAP_NORTH = 5700;

constexpr PlanPoint TOBRIN_AT = {-9500, 1300}, SHE_ASKS_AT = {-8300, 1300}, SHE_SHOOTS_AT = {-7250, 1700};

enum View : u8 {
    VIEW_OPENING = 1,
    VIEW_HALL_EAST,
    VIEW_HALL_WEST,
    VIEW_BOTH,
    VIEW_TOBRIN,
    VIEW_KESRA,
    VIEW_RETURN = 8,
    VIEW_BOARD,
    VIEW_PHONE = 15,
    VIEW_HALL_BOTH,
    VIEW_HALL_KESRA,
    VIEW_RANGE,
};

/// What she reads on the walls. The texts are in the room's other files.
enum ReadCaption : u8 { CAPTION_SCORES = 5, CAPTION_POSTER = 33 };

/// Walls, rails and lamps.
void addGround(RoomPlan& room);
void addScenes(RoomPlan& room);

} // namespace gallery_plan
