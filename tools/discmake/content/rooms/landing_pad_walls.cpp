// The walls that go with Ostrane round the landing pad, as the game keeps them: she can't slip past him on
// its ring. And the one that closes the lift's shaft as long as he fights.
#include "discmake/content/rooms/meridane_landing_pad.h"
#include "discmake/content/tables/array_content.h"

#include <array>

namespace {

using namespace landing_pad_plan;

constexpr s16 ONE = 4096, HIGH = -2600;

/// From the first point to the second, seen from the side to which `out` points.
struct Wall {
    s16 x0, z0, x1, z1;
    SVECTOR out;
};

// In a frame whose middle lies on the ring's inner edge, 640 ahead of him; z is ahead, x outwards. He stands
// at (600, -640).
constexpr s16 OUTWARDS = 1250, AHEAD = -260, BEHIND = -1040;
constexpr std::array<Wall, 3> _gAroundHim = {{
    {0, AHEAD, OUTWARDS, AHEAD, {0, 0, ONE, 0}},
    {OUTWARDS, BEHIND, 0, BEHIND, {0, 0, -ONE, 0}},
    {0, BEHIND, 0, AHEAD, {-ONE, 0, 0, 0}},
}};
constexpr s16 SHAFT_EDGE = static_cast<s16>(LIFT.x - 650), SHAFT_SOUTH = static_cast<s16>(LIFT.z - 650),
              SHAFT_NORTH = static_cast<s16>(LIFT.z + 650);
constexpr std::array<Wall, 1> _gShaft = {
    {{SHAFT_EDGE, SHAFT_SOUTH, SHAFT_EDGE, SHAFT_NORTH, {-ONE, 0, 0, 0}}}};

template <const auto& WALLS> std::vector<u8> _normals() {
    std::vector<SVECTOR> normals;
    for (const Wall& wall : WALLS) {
        normals.push_back(wall.out);
    }
    return bytesOf(normals);
}
template <const auto& WALLS> std::vector<u8> _corners() {
    std::vector<SVECTOR> corners;
    for (const auto& [x0, z0, x1, z1, out] : WALLS) {
        for (const s16 y : {s16{0}, HIGH}) {
            corners.push_back({x0, y, z0, 0});
            corners.push_back({x1, y, z1, 0});
        }
    }
    return bytesOf(corners);
}
/// They count corners and normals as the room's mesh does.
template <const auto& WALLS, u16 FIRST> std::vector<u8> _faces() {
    std::vector<WorldCollisionGridFace> faces;
    for (u16 number = FIRST; number != FIRST + WALLS.size(); number++) {
        const u16 corner = static_cast<u16>(4 * number);
        faces.push_back({.vertexIndices = {corner, static_cast<u16>(corner + 1), static_cast<u16>(corner + 2),
                                           static_cast<u16>(corner + 3)},
                         .normalIndex = number,
                         .surfaceClass = 0});
    }
    return bytesOf(faces);
}

#define OSTRANE "helicopter_landing_pad_ostrane_collision_"
const ArrayContent _gArrays[] = {
    {OSTRANE "35DA4", _normals<_gAroundHim>},  {OSTRANE "35DBC", _corners<_gAroundHim>},
    {OSTRANE "35E1C", _faces<_gAroundHim, 0>}, {OSTRANE "35E40", _normals<_gShaft>},
    {OSTRANE "35E48", _corners<_gShaft>},      {OSTRANE "35E68", _faces<_gShaft, 3>},
};

} // namespace
