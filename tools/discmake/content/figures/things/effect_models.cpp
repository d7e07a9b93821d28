// What guns throw out. They lie along y.
#include "discmake/content/figures/kit/figure_kit.h"

namespace {

constexpr u32 BRASS = color(214, 168, 76), DARK_BRASS = color(150, 108, 44), RED = color(176, 34, 30);

/// Open at the front, with a rim at the back. Larger than life, or nobody would see it.
Figure _case(float length, float thick, u32 body) {
    return {{0,
             {},
             joined({tube({{{0, -length / 2, 0}, thick * 1.2f, thick * 1.2f},
                           {{0, -length / 2 + 3, 0}, thick * 1.2f, thick * 1.2f}},
                          DARK_BRASS, {.sides = 6}),
                     tube({{{0, -length / 2 + 3, 0}, thick, thick},
                           {{0, length / 2, 0}, thick * 0.9f, thick * 0.9f}},
                          body, {.sides = 6})})}};
}

const FigureContent _gBullet("gEffectBulletCasingModel", [] { return _case(34, 8, BRASS); });
const FigureContent _gP229("gEffectP229CasingModel", [] { return _case(32, 8, BRASS); });
const FigureContent _gRifle("gEffectRifleCasingModel", [] { return _case(52, 8, BRASS); });
const FigureContent _gShell("gEffectShotgunShellCasingModel", [] { return _case(64, 14, RED); });
const FigureContent _gThrown("gEffectThrownModel91", [] { return _case(60, 18, color(96, 110, 84)); });

} // namespace
