// The access tunnel's lamps, for its lights and for the pictures that show them.
#pragma once

#include "vantic/gte_types.h"

namespace b1_access_tunnel {

/// A tube goes from a point to the next one.
enum Tube : u8 {
    TUBE_CAR_PARK_SOUTH, // beside the car park's door
    TUBE_CAR_PARK_NORTH,
    TUBES_ALONG, // five on the south wall, from the west on
    TUBE_BRANCH_NORTH = 7,
    TUBE_BRANCH_SOUTH,
    TUBE_AT_TURN, // where the branch begins
    TUBES,
};
constexpr SVECTOR POINTS[2 * TUBES] = {
    {745, -2250, 7120, 0},  {745, -300, 7120, 0},   {745, -2250, 8880, 0},   {745, -300, 8880, 0},
    {1900, -2350, 7040, 0}, {2700, -2350, 7040, 0}, {3600, -2350, 7040, 0},  {4400, -2350, 7040, 0},
    {5300, -2350, 7040, 0}, {6100, -2350, 7040, 0}, {7000, -2350, 7040, 0},  {7800, -2350, 7040, 0},
    {8300, -2350, 7040, 0}, {9100, -2350, 7040, 0}, {9240, -2350, 6700, 0},  {9240, -2350, 5900, 0},
    {9240, -2350, 5500, 0}, {9240, -2350, 4700, 0}, {10760, -2450, 7600, 0}, {10760, -2450, 8400, 0},
};

} // namespace b1_access_tunnel
