// Whom pictures cover besides those who stand upright: what swims, hangs on a wall, or is a giant.
#pragma once

#include "discmake/content/rooms/kit/room_plan.h"
#include "gameplay/areas/area.h"

/// One of the places where somebody's body may be.
struct BodyBall {
    Point middle;
    float radius;
};
std::vector<BodyBall> otherBodies(const RoomPlan& room);

/// Whether who is placed there stands upright, and is as high as a person.
bool standsUpright(const AreaPlacement& placement);
