// The M4A1 with something below its barrel, and what its launcher fires. The barrel leads along y, the sights
// lie at z.
#include "discmake/content/figures/kit/figure_kit.h"

namespace {

// Builds the rifle's variants by adding solids to the plain rifle's model, and takes the grenades
// from another finished model. Each add-on is a list of rods and blocks placed in the rifle's own
// coordinates, which _withRifle joins with the rifle's first part. The table at the end gives each
// figure its name.
constexpr u32 STEEL = color(126, 132, 146), EDGE = color(206, 212, 224), BLACK = color(58, 59, 68),
              OLIVE = color(116, 124, 82), RED = color(176, 58, 44), BRASS = color(190, 150, 70),
              GLOW = color(80, 190, 235), VIOLET = color(170, 110, 235);

// x of the barrel, z of its bore, and z of what hangs below it. Add-ons are placed by these and
// would come off the barrel if the rifle's model changed.
constexpr float SIDE = -12, BORE = 58, BELOW = 14; // as the rifle's

Solid _rod(float from, float to, float thick, u32 color, float height = BELOW) {
    return limb({SIDE, from, height}, {SIDE, to, height}, thick, thick, color, 8);
}
Solid _block(float from, float to, float low, float high, float half, u32 color) {
    // Turns limits into middle and half size: 250 to 330 along the barrel becomes 290 and 40.
    return box({SIDE, (from + to) / 2, (low + high) / 2}, {half, (to - from) / 2, (high - low) / 2}, color);
}

Figure _withRifle(std::vector<Solid> addOn) {
    // A copy of its own, which must have at least one part. Only the first is replaced, so the
    // others stay as they were.
    Figure rifle = figureNamed("gM4a1WeaponModel");
    addOn.push_back(rifle[0].solid);
    rifle[0].solid = joined(addOn);
    return rifle;
}

/// Two prongs stand out of a coil.
Figure _hammer() {
    std::vector<Solid> parts = {
        _rod(330, 520, 30, BLACK),
        _block(250, 330, -34, 40, 26, BRASS),
    };
    // Four rings, at 360, 410, 460 and 510. They are 36 thick against the rod's 30, so they stand
    // out from it.
    for (float at = 360; at < 520; at += 50) {
        parts.push_back(_rod(at, at + 18, 36, GLOW));
    }
    for (const float side : {-26.0f, 26.0f}) {
        parts.push_back(limb({SIDE + side, 500, BELOW}, {SIDE + side, 640, BELOW + 10}, 8, 5, EDGE, 4));
    }
    return _withRifle(parts);
}

Figure _bayonet() {
    // The blade's last ring has no size and closes it to a point, 10 higher than the rest. The
    // guard spans 2 to 74 and so reaches past the bore at 58.
    return _withRifle({
        tube({{{SIDE, 560, BORE - 34}, 5, 16, STEEL},
              {{SIDE, 740, BORE - 34}, 4, 15, EDGE},
              {{SIDE, 800, BORE - 24}, 0, 0}},
             EDGE, {.sides = 4}),
        _block(540, 562, 2, BORE + 16, 9, BRASS),
        _block(450, 545, 12, 38, 9, BLACK),
    });
}

Figure _grenadeLauncher() {
    // The ends are staggered, at 546, 545 and 544, so that the dark mouth lies before the collar
    // and the tube.
    return _withRifle({
        _rod(540, 546, 22, color(16, 16, 18), 6),
        _rod(250, 544, 32, OLIVE, 6),
        _rod(520, 545, 36, BLACK, 6),
        _block(230, 300, -44, 40, 22, BLACK),
        box({SIDE, 236, -54}, {4, 5, 18}, STEEL),
    });
}

/// Its nozzle lies around the barrel; the tank hangs across.
Figure _pyke() {
    // The steel rod runs through the tank and shows 8 at either end; the thin pipe leads from
    // there up to the nozzle.
    return _withRifle({
        _rod(440, 512, 26, BRASS, BORE),
        _rod(486, 513, 32, BLACK, BORE),
        limb({SIDE - 60, 300, -26}, {SIDE + 60, 300, -26}, 40, 40, RED, 10),
        limb({SIDE - 68, 300, -26}, {SIDE + 68, 300, -26}, 16, 16, STEEL, 8),
        limb({SIDE + 30, 330, 0}, {SIDE + 24, 450, BORE - 10}, 8, 8, STEEL, 6),
    });
}

/// A lens at the end of a long box.
Figure _javelin() {
    // The lens ends 3 before its steel frame, which would cover it otherwise.
    return _withRifle({
        _rod(506, 513, 22, VIOLET, 10),
        _rod(470, 510, 28, STEEL, 10),
        _block(240, 480, -22, 38, 27, BLACK),
        _block(270, 330, -26, 20, 30, VIOLET),
        _block(360, 440, -26, -4, 30, STEEL),
    });
}

Figure _shell() {
    return figureNamed("gMm1ShellModel");
}
/// Lies as the launcher does, and not along z.
Figure _shellAlongBarrel() {
    Figure shell = _shell();
    // A quarter turn about x brings the shell's length from z to y.
    shell[0].solid = turned(shell[0].solid, {-90, 0, 0});
    return shell;
}

const FigureContent _gRifles[] = {
    {"gM4a1HammerWeaponModel", _hammer},
    {"gM4a1BayonetWeaponModel", _bayonet},
    {"gM4a1GrenadeWeaponModel", _grenadeLauncher},
    {"gM4a1PykeWeaponModel", _pyke},
    {"gM4a1JavelinWeaponModel", _javelin},
    {"gM4a1GrenadeProjectileModel", _shellAlongBarrel},
    {"gDarroMm1GrenadeShell", _shell},
};

} // namespace
