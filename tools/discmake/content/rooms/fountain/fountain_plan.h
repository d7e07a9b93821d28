// The fountain's terrace, for those who look at it from elsewhere.
#pragma once

#include "discmake/content/rooms/kit/room_plan.h"

namespace fountain_plan {

/// In the middle of its doorway, which the security room opens.
constexpr PlanPoint TERRACE = {6600, -4650};
constexpr u32 TERRACE_WALL = 2;
constexpr float TERRACE_WIDTH = 1200, TERRACE_HEIGHT = 2100;

} // namespace fountain_plan
