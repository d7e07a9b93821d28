// The lamps of the first basement's main corridor. Kesra dreams of it before she has ever been there.
#pragma once

#include "main/models/angles.h"
#include "rooms/kit/lights/glows.h"
#include "rooms/kit/lights/lamps.h"

namespace main_corridor {

/// A tube goes from a point to the next one.
enum Tube : u8 {
    TUBE_ENTRY_WEST_SOUTH = 0, // in the narrow way in
    TUBE_ENTRY_WEST_NORTH = 2,
    TUBE_ENTRY_EAST_SOUTH = 4,
    TUBE_ENTRY_EAST_NORTH = 6,
    TUBE_WEST_SOUTH = 8, // over the doors
    TUBE_WEST_NORTH = 10,
    TUBE_EAST_SOUTH = 12,
    TUBE_EAST_NORTH = 14,
    TUBE_NORTH = 16,
};
/// Below the ceiling, seven on each side, from the south on
enum LampRow : u8 { LAMPS_WEST = 18, LAMPS_EAST = 25, LAMPS_A_SIDE = 7 };

constexpr SVECTOR POINTS[] = {
    {-667, -1910, -19005, 0},  {-667, -1910, -17901, 0}, {-667, -1910, -17161, 0},  {-667, -1910, -16052, 0},
    {668, -1910, -19005, 0},   {668, -1910, -17901, 0},  {668, -1910, -17161, 0},   {668, -1910, -16052, 0},
    {-3246, -2265, -10632, 0}, {-3246, -2265, -9370, 0}, {-3246, -2265, -2620, 0},  {-3246, -2265, -1381, 0},
    {3260, -2265, -10632, 0},  {3260, -2265, -9370, 0},  {3260, -2265, -2620, 0},   {3260, -2265, -1381, 0},
    {-365, -2226, -180, 0},    {365, -2226, -180, 0},    {-1293, -4768, -13478, 0}, {-1293, -4768, -11488, 0},
    {-1293, -4768, -9483, 0},  {-1293, -4768, -7483, 0}, {-1293, -4768, -5483, 0},  {-1293, -4768, -3483, 0},
    {-1293, -4768, -1483, 0},  {1293, -4768, -13478, 0}, {1293, -4768, -11488, 0},  {1293, -4768, -9483, 0},
    {1293, -4768, -7483, 0},   {1293, -4768, -5483, 0},  {1293, -4768, -3483, 0},   {1293, -4768, -1483, 0},
};

/// White in the way in, green over the doors, red over the one in the north.
constexpr GlowRow tube(ViewSet views, Tube which) {
    const bool isInEast = POINTS[which].vx > 0;
    const u16 color = which < TUBE_WEST_SOUTH ? 0x111 : which == TUBE_NORTH ? 0x100 : 0x010;
    return beamTube(views, which, isInEast ? 0 : HALF_TURN, color);
}
constexpr GlowRow lamp(ViewSet views, LampRow row, u8 number) {
    return {.views = views,
            .shape = GLOW_CLIPPED_FLARE,
            .point = static_cast<u8>(row + number),
            .texture = 1,
            .scale = 768};
}

} // namespace main_corridor
