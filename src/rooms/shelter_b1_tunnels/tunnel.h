// What both tunnels out of the first basement's main corridor have alike: the lamps at the feet of their
// walls.
#pragma once

#include "rooms/shelter_b2_walkways/walkways.h"

namespace b1_tunnels {

/// Two points a tube: in the east, then in the west.
constexpr u8 TUBE_NORTH_EAST = 0, TUBE_NORTH_WEST = 2, TUBE_SOUTH_EAST = 4, TUBE_SOUTH_WEST = 6, RED_LAMP = 8;
#define TUNNEL_TUBES                                                                                         \
    {5017, -196, 1184, 0}, {4172, -196, 1184, 0}, {2313, -196, 1184, 0}, {1527, -196, 1184, 0},              \
        {5017, -196, -1028, 0}, {4172, -196, -1028, 0}, {2313, -196, -1028, 0}, {                            \
        1527, -196, -1028, 0                                                                                 \
    }

} // namespace b1_tunnels
