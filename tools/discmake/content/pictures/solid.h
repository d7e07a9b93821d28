// The solids that scenes are made of, as rays meet them.
#pragma once

#include "discmake/content/pictures/finish.h"

#include <utility>

enum class SceneForm : u8 { BOX, CYLINDER, BALL };
/// Tells from where a solid isn't seen: a camera may stand behind a wall, or above a ceiling.
enum class SceneCutaway : u8 { NEVER, FROM_BEHIND, FROM_ABOVE };

/// A cylinder stands upright; `half.x` is its radius, as a ball's.
struct SceneSolid {
    SceneForm form = SceneForm::BOX;
    Point middle, half;
    float yaw = 0; // in radians, as figures turn
    Finish finish;
    SceneCutaway cutaway = SceneCutaway::NEVER;
};

constexpr u32 SOLID_SIDES = 6; // at most

/// Half a side's width and height; a round side is unrolled.
struct SideExtent {
    float halfU, halfV;
};
SideExtent sideExtent(const SceneSolid& solid, u32 side);

/// A place on a side and its normal, both in the solid's own frame.
struct SideSpot {
    Point at, normal;
};
SideSpot sideSpot(const SceneSolid& solid, u32 side, float u, float v);
/// The way back.
std::pair<float, float> sidePlace(const SceneSolid& solid, u32 side, Point at);

/// A ray in a solid's frame meets it from outside: how far away, and on which side. Below 0 for a miss.
struct SolidMeeting {
    float distance = -1;
    u32 side = 0;
};
SolidMeeting solidMeet(const SceneSolid& solid, Point from, Point way);
/// `at` is in the solid's frame.
bool solidHolds(const SceneSolid& solid, Point at);

struct Box {
    Point low = {1e9f, 1e9f, 1e9f}, high = {-1e9f, -1e9f, -1e9f};

    float surface() const;
    void add(const Box& other);
};
Box boxAround(const SceneSolid& solid);
