/*
 * Works out for one solid, in its own frame, where a ray first enters it and how a place on its
 * surface maps to flat coordinates. solidMeet yields a distance and a side number; sidePlace turns
 * the point at that distance into u and v on that side, and sideSpot leads back to the point and
 * its normal. boxAround instead applies the middle and yaw, to bound the solid in the room.
 */
#include "discmake/content/pictures/solid.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace {

constexpr float PI = std::numbers::pi_v<float>;
constexpr float FAR = 1e9f;

// The order matters: twice the axis, plus 1 where the coordinate is positive. _meetBox computes a
// side that way, and the comparisons with SIDE_RIGHT and SIDE_BOTTOM build on it.
enum BoxSide : u32 { SIDE_LEFT, SIDE_RIGHT, SIDE_TOP, SIDE_BOTTOM, SIDE_BACK, SIDE_FRONT };
/// Of a cylinder; a ball has nothing else.
constexpr u32 SIDE_ROUND = 0;

// The ray is inside from its last entry between two planes to its first exit. With halves of 10, a
// ray from z = -50 along +z enters at 40, leaves at 60 and so meets SIDE_BACK at 40. One that
// starts inside counts as a miss.
SolidMeeting _meetBox(Point half, Point from, Point way) {
    const float starts[] = {from.x, from.y, from.z}, ways[] = {way.x, way.y, way.z};
    const float halves[] = {half.x, half.y, half.z};
    float enter = -FAR, leave = FAR;
    u32 side = 0;
    for (u32 axis = 0; axis != 3; axis++) {
        const float step = 1 / ways[axis];
        const float near = (-std::copysign(halves[axis], ways[axis]) - starts[axis]) * step;
        const float far = (std::copysign(halves[axis], ways[axis]) - starts[axis]) * step;
        if (near > enter) {
            enter = near;
            side = axis * 2 + (ways[axis] < 0 ? 1 : 0);
        }
        // A start exactly in a plane that the ray runs along gives NaN. The comparison above
        // ignores that, and std::min keeps its first argument, so `leave` has to stay in front.
        leave = std::min(leave, far);
    }
    return enter <= leave && enter > 0 ? SolidMeeting{enter, side} : SolidMeeting{};
}

// Needs a `way` of length 1. With radius 5, from {3, 0, -20} along +z, `middle` is 20, `rest` is
// 25 - 9 = 16 and the distance 20 - 4 = 16.
SolidMeeting _meetBall(float radius, Point from, Point way) {
    const float middle = -dot(from, way), rest = radius * radius - (dot(from, from) - middle * middle);
    return {rest > 0 ? middle - std::sqrt(rest) : -1, SIDE_ROUND};
}

SolidMeeting _meetCylinder(Point half, Point from, Point way) {
    const float a = way.x * way.x + way.z * way.z, b = from.x * way.x + from.z * way.z;
    const float c = from.x * from.x + from.z * from.z - half.x * half.x;
    const float root = b * b - a * c;
    // An upright ray has an `a` and `b` of 0, hence a root of 0, and goes on to the caps without
    // dividing by `a`.
    if (root > 0) {
        const float distance = (-b - std::sqrt(root)) / a;
        if (distance > 0 && std::abs(from.y + way.y * distance) <= half.y) {
            return {distance, SIDE_ROUND};
        }
    }
    // Only the cap that faces the ray can be entered. A level ray divides by 0 here, and the
    // result fails the test below.
    const float cap = (-std::copysign(half.y, way.y) - from.y) / way.y;
    const float x = from.x + way.x * cap, z = from.z + way.z * cap;
    return cap > 0 && x * x + z * z <= half.x * half.x ? SolidMeeting{cap, way.y > 0 ? SIDE_TOP : SIDE_BOTTOM}
                                                       : SolidMeeting{};
}

} // namespace

SideExtent sideExtent(const SceneSolid& solid, u32 side) {
    const Point half = solid.half;
    if (solid.form == SceneForm::BALL) {
        return {PI * half.x, PI / 2 * half.x};
    }
    if (solid.form == SceneForm::CYLINDER) {
        return side == SIDE_ROUND ? SideExtent{PI * half.x, half.y} : SideExtent{half.x, half.x};
    }
    return side <= SIDE_RIGHT    ? SideExtent{half.z, half.y}
           : side <= SIDE_BOTTOM ? SideExtent{half.x, half.z}
                                 : SideExtent{half.x, half.y};
}

SideSpot sideSpot(const SceneSolid& solid, u32 side, float u, float v) {
    const Point half = solid.half;
    if (solid.form == SceneForm::BALL) {
        const float turn = u / half.x, tilt = v / half.x;
        const Point out = {std::sin(turn) * std::cos(tilt), std::sin(tilt), std::cos(turn) * std::cos(tilt)};
        return {out * half.x, out};
    }
    if (solid.form == SceneForm::CYLINDER && side == SIDE_ROUND) {
        const Point out = {std::sin(u / half.x), 0, std::cos(u / half.x)};
        return {{out.x * half.x, v, out.z * half.x}, out};
    }
    switch (side) {
    case SIDE_LEFT:
        return {{-half.x, v, u}, {-1, 0, 0}};
    case SIDE_RIGHT:
        return {{half.x, v, u}, {1, 0, 0}};
    case SIDE_TOP:
        return {{u, -half.y, v}, {0, -1, 0}};
    case SIDE_BOTTOM:
        return {{u, half.y, v}, {0, 1, 0}};
    case SIDE_BACK:
        return {{u, v, -half.z}, {0, 0, -1}};
    default:
        return {{u, v, half.z}, {0, 0, 1}};
    }
}

SolidMeeting solidMeet(const SceneSolid& solid, Point from, Point way) {
    // Only where the ray starts decides, not where it goes.
    if ((solid.cutaway == SceneCutaway::FROM_BEHIND && from.z < -solid.half.z) ||
        (solid.cutaway == SceneCutaway::FROM_ABOVE && from.y < -solid.half.y)) {
        return {};
    }
    switch (solid.form) {
    case SceneForm::BALL:
        return _meetBall(solid.half.x, from, way);
    case SceneForm::CYLINDER:
        return _meetCylinder(solid.half, from, way);
    default:
        return _meetBox(solid.half, from, way);
    }
}

std::pair<float, float> sidePlace(const SceneSolid& solid, u32 side, Point at) {
    // Rounding may put at.y just beyond the radius, where asin has no result; hence the clamp.
    if (solid.form == SceneForm::BALL) {
        return {std::atan2(at.x, at.z) * solid.half.x,
                std::asin(std::clamp(at.y / solid.half.x, -1.0f, 1.0f)) * solid.half.x};
    }
    if (solid.form == SceneForm::CYLINDER && side == SIDE_ROUND) {
        return {std::atan2(at.x, at.z) * solid.half.x, at.y};
    }
    return side <= SIDE_RIGHT    ? std::pair{at.z, at.y}
           : side <= SIDE_BOTTOM ? std::pair{at.x, at.z}
                                 : std::pair{at.x, at.y};
}

bool solidHolds(const SceneSolid& solid, Point at) {
    const float radius = solid.half.x;
    const bool isBetween = std::abs(at.y) < solid.half.y;
    switch (solid.form) {
    case SceneForm::BALL:
        return dot(at, at) < radius * radius;
    case SceneForm::CYLINDER:
        return isBetween && at.x * at.x + at.z * at.z < radius * radius;
    default:
        return isBetween && std::abs(at.x) < radius && std::abs(at.z) < solid.half.z;
    }
}

float Box::surface() const {
    const Point size = high - low;
    return size.x * size.y + size.y * size.z + size.z * size.x;
}

// A new Box is inside out, so the first box added replaces its corners.
void Box::add(const Box& other) {
    low = {std::min(low.x, other.low.x), std::min(low.y, other.low.y), std::min(low.z, other.low.z)};
    high = {std::max(high.x, other.high.x), std::max(high.y, other.high.y), std::max(high.z, other.high.z)};
}

Box boxAround(const SceneSolid& solid) {
    Point half = solid.half;
    if (solid.form == SceneForm::BOX) {
        const float sine = std::abs(std::sin(solid.yaw)), cosine = std::abs(std::cos(solid.yaw));
        half = {half.x * cosine + half.z * sine, half.y, half.z * cosine + half.x * sine};
    } else {
        half = {half.x, solid.form == SceneForm::BALL ? half.x : half.y, half.x};
    }
    return {solid.middle - half, solid.middle + half};
}
