// The pod's tunnel and shaft: a piece of the shaft, as one sees it from the inside, and what flies there.
#include "discmake/content/figures/figure_kit.h"
#include "discmake/content/figures/materials.h"

#include <cmath>
#include <numbers>

namespace {

constexpr u32 WALL = metal(92, 98, 108), RIB = metal(58, 62, 70), LAMP = color(220, 236, 255);
constexpr s32 SIDES = 8;
constexpr float RADIUS = 3600, HALF = 4000;

Point _corner(float radius, s32 side, float y) {
    const float angle = static_cast<float>(side) * 2 * std::numbers::pi_v<float> / SIDES;
    return {radius * std::sin(angle), y, radius * std::cos(angle)};
}

Figure _piece() {
    std::vector<Solid> walls;
    for (s32 side = 0; side != SIDES; side++) {
        const auto panel = [side](float radius, float top, float bottom, u32 color) {
            return sheet(_corner(radius, side + 1, top), _corner(radius, side, top),
                         _corner(radius, side + 1, bottom), _corner(radius, side, bottom), color);
        };
        walls.push_back(panel(RADIUS, -HALF, 0, WALL));
        walls.push_back(panel(RADIUS, 0, HALF, WALL));
        walls.push_back(panel(RADIUS - 160, -300, 300, RIB));
        if (side % 2) {
            walls.push_back(panel(RADIUS - 180, -60, 60, LAMP));
        }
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
