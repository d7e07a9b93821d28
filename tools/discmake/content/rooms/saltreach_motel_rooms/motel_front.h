// The motel as one sees it from the balcony and from the street: its windows and lamps, and the fire that
// comes to it.
#pragma once

#include "discmake/content/rooms/kit/room_plan.h"

namespace motel {

/// Whoever looks out of them looks that way.
enum class FrontFaces : u8 { EAST, SOUTH };

/// With a cross, a sill and shutters. `at` is the middle of its foot, on the wall.
struct FrontWindow {
    PlanPoint at;
    float above;
    FrontFaces faces;
    bool isLit = false;
};
void putUpFrontWindow(RoomPlan& room, const FrontWindow& window);
/// Those of the upper storey, along the west wall by z, along the north wall by x.
constexpr float WINDOWS_WEST[] = {-2150, -300, 6500}, WINDOWS_NORTH[] = {-5200, -700};

/// A globe that hangs from an arm at the wall.
void putUpFrontLamp(RoomPlan& room, PlanPoint at, float above, FrontFaces faces, const Finish& glass);

/// Flames stand still, as all of a picture does. `size` is how high the highest is.
void putUpFlames(RoomPlan& room, PlanPoint at, float above, float size, PlanStates states);

} // namespace motel
