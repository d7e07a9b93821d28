// The pod's tunnel and shaft: a piece of the shaft, as one sees it from the inside, and what flies there.
#include "discmake/content/figures/kit/figure_kit.h"
#include "discmake/content/figures/kit/materials.h"

#include <algorithm>
#include <cmath>
#include <iterator>
#include <numbers>

namespace {

constexpr u32 WALL = metal(92, 98, 108), RIB = metal(58, 62, 70), LAMP = color(220, 236, 255);
constexpr s32 SIDES = 8;
constexpr float RADIUS = 3600, HALF = 4000;

Point _corner(float radius, s32 side, float y) {
    const float angle = static_cast<float>(side) * 2 * std::numbers::pi_v<float> / SIDES;
    return {radius * std::sin(angle), y, radius * std::cos(angle)};
}

/// The shaft's lights come from three sides only, and would leave the walls across from them black: all walls
/// turn towards the lights, each as far as it shall be bright.
Solid _lit(Solid faces, float bright) {
    const Point towards = Point{-1, -1, -1} * (bright / std::numbers::sqrt3_v<float>);
    for (Face& face : faces) {
        std::fill(std::begin(face.normals), std::end(face.normals), towards);
    }
    return faces;
}

Figure _piece() {
    std::vector<Solid> walls;
    for (s32 side = 0; side != SIDES; side++) {
        const auto panel = [side](float radius, float top, float bottom, u32 color, float bright) {
            return _lit(sheet(_corner(radius, side + 1, top), _corner(radius, side, top),
                              _corner(radius, side + 1, bottom), _corner(radius, side, bottom), color),
                        bright);
        };
        constexpr float SHADES[] = {1, 0.8f, 0.95f, 0.7f};
        const float shade = SHADES[side % std::size(SHADES)];
        // What lies on top comes first.
        if (side % 2) {
            walls.push_back(panel(RADIUS - 420, -110, 110, LAMP, 4));
        }
        walls.push_back(panel(RADIUS - 160, -300, 300, RIB, shade));
        walls.push_back(panel(RADIUS, -HALF, 0, WALL, shade));
        walls.push_back(panel(RADIUS, 0, HALF, WALL, 0.8f * shade));
    }
    return {{0, {}, joined(walls)}};
}

/// What flies through the pod tunnel: a flame, along Z.
Figure _flame() {
    const Solid core = limb({0, 0, -60}, {0, 0, 260}, 46, 8, color(255, 250, 226), 6),
                around = limb({0, 0, -140}, {0, 0, 120}, 92, 30, color(120, 176, 255), 8);
    return {{0, {}, joined({core, around})}};
}

const FigureContent _gThings[] = {
    {"actor_303600_model_0814C", _piece},
    {"_gShelterB1PodAccessTunnelFlame", _flame},
};

} // namespace
