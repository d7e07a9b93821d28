// Kesra's weapons that are no common firearms. Each hangs from her wrist like the hand; its thumb's side is
// z.
#include "discmake/content/figures/kit/figure_kit.h"

namespace {

constexpr u32 STEEL = color(126, 132, 146), EDGE = color(206, 212, 224), BLACK = color(46, 46, 54),
              DARK = color(78, 80, 90), LEATHER = color(92, 52, 38), BRASS = color(190, 150, 70),
              GLOW = color(80, 190, 235), WHITE = color(206, 208, 212);

// The blade leads along z, out of the thumb's side of her fist, with the barrel on its back.
Figure _gunblade() {
    constexpr float SIDE = -12, PALM = 60, BACK = 74;
    return {{0,
             {},
             joined({
                 tube({{{SIDE, PALM, -120}, 13, 17}, {{SIDE, PALM, 60}, 13, 19}}, LEATHER, {.sides = 6}),
                 box({SIDE, PALM, -128}, {16, 20, 9}, BRASS),
                 box({SIDE, PALM + 6, 78}, {16, 58, 16}, BRASS),
                 // Its drum of shells lies where the blade begins.
                 limb({SIDE, BACK + 26, 92}, {SIDE, BACK + 26, 182}, 34, 34, DARK, 10),
                 limb({SIDE, BACK + 38, 180}, {SIDE, BACK + 38, 640}, 12, 12, BLACK, 6),
                 tube({{{SIDE, PALM + 8, 92}, 11, 40, STEEL},
                       {{SIDE, PALM + 6, 200}, 11, 46, STEEL},
                       {{SIDE, PALM + 10, 700}, 9, 44, EDGE},
                       {{SIDE, PALM + 40, 896}, 0, 0}},
                      STEEL, {.sides = 4}),
             })}};
}

// The grip in her fist, across it the long arm, which lies along her forearm at rest.
constexpr float TONFA_SIDE = -10;
Solid _tonfaArm() {
    constexpr float SIDE = TONFA_SIDE, BELOW = -84;
    return tube({{{SIDE, 132, BELOW}, 17, 17, DARK},
                 {{SIDE, 112, BELOW}, 21, 21, BLACK},
                 {{SIDE, -470, BELOW}, 21, 21, DARK},
                 {{SIDE, -500, BELOW}, 25, 25, DARK},
                 {{SIDE, -520, BELOW}, 16, 16, DARK}},
                BLACK);
}
Figure _tonfaBaton() {
    constexpr float SIDE = TONFA_SIDE;
    return {{0,
             {},
             joined({limb({SIDE, -14, 76}, {SIDE, -14, -70}, 15, 15, LEATHER, 8),
                     ball({SIDE, -14, 84}, {21, 21, 16}, BLACK), _tonfaArm()})}};
}
Figure _tonfaBatonShaft() {
    return {{0, {}, _tonfaArm()}};
}

// A cannon at her hip: two rails around a coil, with a slide on it and a hinge behind.
constexpr float CANNON_SIDE = -8, CANNON_HEIGHT = 150;

Figure _hypervelocityRoot() {
    constexpr float X = CANNON_SIDE, Z = CANNON_HEIGHT;
    std::vector<Solid> solids = {
        tube({{{X, 72, 74}, 14, 24}, {{X, 50, -34}, 14, 25}}, BLACK, {.sides = 4}),
        box({X, 20, Z}, {52, 260, 56}, WHITE),
        box({X, 20, Z - 52}, {40, 200, 14}, DARK),
        box({X - 44, 420, Z}, {12, 180, 26}, DARK),
        box({X + 44, 420, Z}, {12, 180, 26}, DARK),
        limb({X, 270, Z}, {X, 560, Z}, 22, 22, GLOW, 8),
        box({X, 300, Z - 66}, {12, 14, 40}, BLACK),
    };
    for (float at = 300; at < 600; at += 80) {
        solids.push_back(limb({X, at, Z}, {X, at + 22, Z}, 36, 36, BRASS, 8));
    }
    return {{0, {}, joined(solids)}};
}
Figure _hypervelocitySlide() {
    return {{0,
             {},
             joined({
                 box({CANNON_SIDE, 150, CANNON_HEIGHT + 96}, {34, 110, 16}, DARK),
                 box({CANNON_SIDE, 200, CANNON_HEIGHT + 116}, {20, 30, 8}, GLOW),
             })}};
}
// Its own frame is the axis, at the cannon's back.
Figure _hypervelocityHinge() {
    return {{0,
             {},
             joined({
                 limb({-44, 0, 0}, {68, 0, 0}, 14, 14, BRASS, 8),
                 box({12, 60, 22}, {46, 66, 12}, WHITE),
             })}};
}

const FigureContent _gFigures[] = {
    {"gGunbladeWeaponModel", _gunblade},
    {"gTonfaBatonWeaponModel", _tonfaBaton},
    {"gTonfaBatonShaftModel", _tonfaBatonShaft},
    {"gHypervelocityRootModel", _hypervelocityRoot},
    {"gHypervelocitySlideModel", _hypervelocitySlide},
    {"gHypervelocityHingeModel", _hypervelocityHinge},
};

} // namespace
