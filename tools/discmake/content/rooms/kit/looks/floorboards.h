// What one hears of steps on wood.
#pragma once

#include "discmake/content/rooms/kit/room_plan.h"

constexpr WorldCollisionFootstepSounds STEPS_ON_BOARDS = {0x1000002D, 0x1000002F, 0x1000002D};
