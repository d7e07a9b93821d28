// The views of the pods' upper station by name.
#pragma once

#include "discmake/content/rooms/room_plan.h"

namespace pod_access_tunnel {

enum View : u8 {
    VIEW_DOOR = 2,
    VIEW_BEND,
    VIEW_PODS,
    VIEW_POD, // from near by
    VIEW_EAST = 7,
    // Those of the vision: she, the tunnel, the girl, the shaft
    VIEW_SHE,
    VIEW_TUNNEL,
    VIEW_GIRL,
    VIEW_SHAFT,
};

/// What is said in it, a cue for each step.
std::vector<CaptionText> visionTexts();

} // namespace pod_access_tunnel
