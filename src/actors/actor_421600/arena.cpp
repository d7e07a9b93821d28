// The ground about the water tower, as its chasers know it: a ring of cells with a point in each, and the
// court within.
#include "actors/actor_421600/actor_421600.h"

#include "vantic/libgte.h"

#include <cstdlib>

namespace actor_421600 {

namespace {

/// From west to east, row by row from the north. The ring runs from 0 in the north-east through the west.
constexpr s8 _gCells[4][4] = {{3, 2, 1, 0}, {4, 13, 12, 11}, {5, 15, 14, 10}, {6, 7, 8, 9}};

constexpr struct {
    s16 x, z;
} _gRingPoints[] = {
    {1000, 4500},   {1000, 4500},   {-1000, 4500},  {-4500, 4500}, {-4500, 1500},
    {-4500, -1500}, {-4500, -5000}, {-1000, -5300}, {1000, -5500}, {4500, -5300},
    {4500, -1500},  {4500, 1500},   {0, 0},
};

/// Whoever stands within finds its way as from the ring's cell beside it.
s32 _ringCell(s8 cell) {
    constexpr s8 BESIDE[] = {11, 4, 10, 5};
    return cell < CELL_RING_END ? cell : BESIDE[cell - CELL_RING_END];
}

} // namespace

const Spot gReturnSpots[] = {{-3392, 4175, -1900}, {5004, 1202, 1980}};

s8 cellAt(const GfxCoord& root) {
    const s32 x = root.coord.t[0], z = root.coord.t[2];
    const s32 column = x < -3199 ? 0 : x <= 0 ? 1 : x <= 3400 ? 2 : 3;
    const s32 row = z > 3000 ? 0 : z > 0 ? 1 : z >= -2999 ? 2 : 3;
    return _gCells[row][column];
}

s8 heroineCell() {
    GfxCoord place = {};
    const VECTOR3 heroine = playerActorPlace();
    place.coord.t[0] = heroine.vx;
    place.coord.t[2] = heroine.vz;
    return cellAt(place);
}

VECTOR3 ringPointTowards(s8 from, s8 to) {
    const s32 cell = _ringCell(from);
    const auto& point = _gRingPoints[cell <= to ? cell + 1 : cell - 1];
    return {point.x, 0, point.z};
}

void moveTo(GfxCoord& root, const Spot& spot) {
    root.coord.t[0] = spot.x;
    root.coord.t[2] = spot.z;
    faceYaw(root, spot.yaw);
}

void keepOutside(GfxCoord& root) {
    constexpr s32 WEST = -3149, EAST = 3349, SOUTH = -3149, NORTH = 3149;
    s32 &x = root.coord.t[0], &z = root.coord.t[2];
    if (x < WEST || x > EAST || z < SOUTH || z > NORTH) {
        return;
    }
    const s32 wayOutX = x < 100 ? -3300 : 3500, wayOutZ = z < 0 ? -3300 : 3300;
    if (std::abs(wayOutZ - z) < std::abs(wayOutX - x)) {
        z = wayOutZ;
    } else {
        x = wayOutX;
    }
    root.composeStamp = 0;
}

void keepInside(GfxCoord& root) {
    s32 &x = root.coord.t[0], &z = root.coord.t[2];
    if (x >= 3051) {
        x = 2900;
    } else if (x <= -2851) {
        x = -2700;
    } else if (z >= 2851) {
        z = 2700;
    } else if (z <= -2851) {
        z = -2700;
    }
    root.composeStamp = 0;
}

void keepOffPillar(GfxCoord& root) {
    constexpr s32 X = 1000, RADIUS = 700, NEAR = 720;
    s32 &x = root.coord.t[0], &z = root.coord.t[2];
    const VECTOR away = {x - X, 0, z + 1, 0};
    if (x <= 500 || x >= 1500 || z > -501 || away.vx * away.vx + away.vz * away.vz >= NEAR * NEAR) {
        return;
    }
    SVECTOR way;
    VectorNormalS(&away, &way);
    x = X + (way.vx * RADIUS >> 12);
    z = way.vz * RADIUS >> 12;
    root.composeStamp = 0;
}

} // namespace actor_421600
