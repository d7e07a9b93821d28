// Kesra's firearms. Each hangs from her wrist like the hand: the barrel leads along y and ends where its
// flash starts, the sights lie at z, and a stock goes back over her forearm.
#include "discmake/content/figures/kit/figure_kit.h"

namespace {

constexpr u32 STEEL = metal(118, 122, 136), BLACK = metal(74, 75, 86), BRIGHT = metal(176, 180, 192),
              WOOD = color(150, 94, 52), DARK_WOOD = color(112, 72, 46), OLIVE = color(116, 124, 82),
              SAND = color(178, 156, 114), GLASS = color(70, 150, 190), BRASS = color(190, 150, 70);

constexpr float SIDE = -12; // all of it lies in her palm
constexpr float BORE = 58;  // of the barrel over the wrist

/// From and to along the barrel; low and high over the wrist.
Solid _block(float from, float to, float low, float high, float half, u32 color) {
    return box({SIDE, (from + to) / 2, (low + high) / 2}, {half, (to - from) / 2, (high - low) / 2}, color);
}
Solid _rod(float from, float to, float thick, u32 color, float height = BORE) {
    return limb({SIDE, from, height}, {SIDE, to, height}, thick, thick, color);
}
Solid _grip(u32 color) {
    return tube({{{SIDE, 72, 34}, 13, 24}, {{SIDE, 50, -64}, 14, 25}}, color, {.sides = 4});
}
/// Hangs below the gun; `ahead` bends it forwards.
Solid _magazine(float at, float high, float length, float ahead, float deep, u32 color) {
    return tube({{{SIDE, at, high}, 10, deep},
                 {{SIDE, at + ahead / 3, high - length / 2}, 10, deep},
                 {{SIDE, at + ahead, high - length}, 10, deep}},
                color, {.sides = 4});
}
/// Round, seen from the side.
Solid _drum(float at, float height, float radius, float half, u32 color) {
    return limb({SIDE - half, at, height}, {SIDE + half, at, height}, radius, radius, color, 10);
}
Solid _sights(float back, float front, float height) {
    return joined(
        {box({SIDE, back, height}, {4, 7, 5}, BLACK), box({SIDE, front, height}, {3, 5, 6}, BLACK)});
}
Solid _stock(float from, float to, u32 color) {
    return tube({{{SIDE, from, 40}, 12, 17}, {{SIDE, (from + to) / 2, 34}, 12, 22}, {{SIDE, to, 22}, 13, 46}},
                color, {.sides = 4});
}

Figure _one(const std::vector<Solid>& solids) {
    return {{0, {}, joined(solids)}};
}

// --- Pistols

Figure _m93r() {
    return _one({
        _block(40, 264, 38, 78, 13, STEEL),
        _block(44, 216, 22, 42, 11, BLACK),
        _rod(262, 320, 11, BLACK),
        _sights(56, 254, 81),
        // Its long magazine, and the small grip in front for the other hand.
        _grip(DARK_WOOD),
        _magazine(49, -62, 50, -11, 19, BLACK),
        tube({{{SIDE, 176, 28}, 6, 9}, {{SIDE, 172, -34}, 6, 8}}, BLACK, {.sides = 4}),
        box({SIDE, 116, -2}, {4, 5, 22}, BLACK),
    });
}

/// Its thin barrel stands free, and the knee of its lock behind it.
std::vector<Solid> _p08Parts() {
    return {
        _rod(150, 320, 9, STEEL),
        _block(296, 312, 64, 80, 3, BLACK),
        _block(70, 170, 36, 70, 12, STEEL),
        tube({{{SIDE, 20, 58}, 9, 9}, {{SIDE, 50, 74}, 15, 15}, {{SIDE, 90, 64}, 10, 9}}, BRIGHT,
             {.sides = 6}),
        tube({{{SIDE, 78, 36}, 12, 26}, {{SIDE, 40, -66}, 13, 24}}, DARK_WOOD, {.sides = 4}),
        box({SIDE, 124, 6}, {4, 5, 22}, BLACK),
    };
}
Figure _p08() {
    return _one(_p08Parts());
}
Figure _p08Snail() {
    std::vector<Solid> parts = _p08Parts();
    parts.push_back(_magazine(36, -60, 46, 6, 15, BLACK));
    parts.push_back(_drum(66, -128, 54, 26, STEEL));
    parts.push_back(_drum(66, -128, 24, 31, BRIGHT));
    return _one(parts);
}

/// A hundred rounds lie in the long tube over its receiver.
Figure _m950() {
    return _one({
        _rod(-60, 250, 31, STEEL, 108),
        _rod(250, 262, 24, BRIGHT, 108),
        _block(0, 300, 36, 78, 17, BLACK),
        _rod(300, 448, 11, STEEL),
        _rod(410, 448, 15, BLACK),
        _grip(BLACK),
        tube({{{SIDE, 232, 34}, 11, 16}, {{SIDE, 226, -44}, 11, 15}}, BLACK, {.sides = 4}),
        box({SIDE, 118, 4}, {4, 5, 24}, BLACK),
    });
}

/// Below its barrel lies the one that fires the battery.
Figure _p229() {
    return _one({
        _block(40, 330, 38, 80, 14, BRIGHT),
        _rod(330, 448, 16, BLACK),
        _sights(56, 316, 83),
        _block(130, 310, -8, 34, 15, BLACK),
        _rod(310, 330, 13, GLASS, 14),
        _block(150, 230, 2, 22, 17, GLASS),
        _grip(BLACK),
        box({SIDE, 112, -2}, {4, 5, 20}, BLACK),
    });
}

Figure _mongoose() {
    return _one({
        _rod(150, 256, 17, BRIGHT),
        _block(150, 250, 24, 48, 9, BRIGHT),
        _block(70, 256, 74, 84, 6, STEEL),
        _rod(86, 150, 31, STEEL, 50),
        _block(62, 90, 20, 78, 12, BRIGHT),
        tube({{{SIDE, 66, 76}, 5, 10}, {{SIDE, 44, 96}, 5, 6}}, STEEL, {.sides = 4}),
        tube({{{SIDE, 72, 30}, 13, 24}, {{SIDE, 46, -30}, 14, 20}, {{SIDE, 40, -76}, 16, 28}}, WOOD,
             {.sides = 4}),
        box({SIDE, 112, 2}, {4, 5, 18}, STEEL),
    });
}

// --- Grenade launchers

Figure _grenadePistol() {
    return _one({
        _rod(110, 448, 33, OLIVE),
        _rod(430, 449, 37, BLACK),
        _rod(440, 450, 25, color(16, 16, 18)),
        _block(40, 130, 22, 84, 17, STEEL),
        _block(160, 176, 88, 118, 4, BLACK),
        _block(180, 330, 12, 30, 20, WOOD),
        _grip(WOOD),
        box({SIDE, 118, 0}, {4, 5, 20}, BLACK),
    });
}

/// Twelve grenades in a drum as wide as her head.
Figure _mm1() {
    return _one({
        _rod(130, 330, 92, OLIVE, 30),
        _rod(330, 346, 78, BLACK, 30),
        _rod(116, 130, 84, BLACK, 30),
        _rod(330, 640, 31, STEEL),
        _rod(616, 641, 36, BLACK),
        _block(-80, 120, 30, 74, 15, STEEL),
        _stock(-80, -230, BLACK),
        tube({{{SIDE, 440, 30}, 12, 16}, {{SIDE, 430, -60}, 12, 16}}, BLACK, {.sides = 4}),
        _grip(BLACK),
    });
}

// --- Shotguns

/// Short, with a pistol's grip.
Figure _pa3() {
    return _one({
        _rod(150, 560, 15, STEEL),
        _rod(150, 520, 14, BLACK, 24),
        _block(230, 400, 2, 44, 20, WOOD),
        _block(0, 160, 14, 78, 16, BLACK),
        _block(546, 556, 72, 86, 3, BRASS),
        _grip(BLACK),
        box({SIDE, 118, -4}, {4, 5, 20}, BLACK),
    });
}

/// A shield with holes keeps the hands from its barrel; the stock is a frame of steel.
Figure _sp12() {
    std::vector<Solid> parts;
    for (float at = 330; at < 600; at += 60) {
        parts.push_back(_block(at, at + 30, 76, 82, 14, color(20, 20, 22)));
    }
    for (const Solid& part : {
             _block(300, 620, 62, 80, 18, BLACK),
             _rod(150, 672, 15, STEEL),
             _rod(150, 640, 15, STEEL, 24),
             _block(250, 430, 0, 42, 23, BLACK),
             _block(-40, 190, 12, 84, 18, BLACK),
             _block(-230, -40, 78, 88, 9, STEEL),
             _block(-240, -226, -20, 88, 10, STEEL),
             _grip(BLACK),
             box({SIDE, 118, -6}, {4, 5, 20}, BLACK),
         }) {
        parts.push_back(part);
    }
    return _one(parts);
}

/// It loads itself out of a drum.
Figure _as12() {
    return _one({
        _drum(190, -48, 74, 34, BLACK),
        _drum(190, -48, 30, 38, STEEL),
        _rod(300, 752, 17, STEEL),
        _rod(720, 753, 22, BLACK),
        _block(300, 540, 30, 80, 21, OLIVE),
        _block(-60, 300, 18, 86, 19, BLACK),
        _block(20, 260, 112, 122, 6, BLACK),
        _block(20, 40, 84, 114, 5, BLACK),
        _block(240, 260, 84, 114, 5, BLACK),
        _stock(-60, -240, OLIVE),
        _grip(OLIVE),
    });
}

// --- Rifles and machine guns

/// The handle on top carries the sights; those with add-ons begin with this, too.
std::vector<Solid> _m4a1Parts(u32 handguard) {
    return {
        _rod(420, 672, 9, STEEL),
        _rod(640, 673, 13, BLACK),
        _block(468, 482, 58, 104, 4, BLACK),
        _block(0, 200, 22, 78, 14, BLACK),
        _block(10, 170, 96, 108, 6, BLACK),
        _block(16, 34, 76, 98, 5, BLACK),
        _block(146, 166, 76, 98, 5, BLACK),
        _rod(200, 440, 24, handguard, 54),
        _magazine(150, 24, 130, 26, 24, STEEL),
        _rod(-150, 0, 11, STEEL, 50),
        tube({{{SIDE, -100, 44}, 12, 22}, {{SIDE, -220, 32}, 13, 42}}, BLACK, {.sides = 4}),
        _grip(BLACK),
        box({SIDE, 110, 2}, {4, 5, 18}, BLACK),
    };
}
Figure _m4a1() {
    return _one(_m4a1Parts(BLACK));
}
/// A longer magazine.
Figure _m4a1Plus1() {
    std::vector<Solid> parts = _m4a1Parts(OLIVE);
    parts.push_back(_magazine(178, -100, 80, 34, 24, STEEL));
    return _one(parts);
}
/// Two drums, and a telescope on the handle.
Figure _m4a1Plus2() {
    std::vector<Solid> parts = {_rod(0, 190, 17, STEEL, 126), _rod(186, 192, 14, GLASS, 126)};
    for (const Solid& part : _m4a1Parts(SAND)) {
        parts.push_back(part);
    }
    for (const float side : {-44.0f, 44.0f}) {
        parts.push_back(limb({SIDE + side - 26, 170, -90}, {SIDE + side + 26, 170, -90}, 52, 52, BLACK, 10));
    }
    return _one(parts);
}

/// Its belt comes out of a box; two legs are folded under the barrel.
Figure _m249() {
    std::vector<Solid> belt;
    for (float at = 0; at < 4; at++) {
        belt.push_back(limb({SIDE - 22 - at * 9, 150, 66 - at * 17}, {SIDE - 22 - at * 9, 206, 66 - at * 17},
                            6, 4, BRASS, 5));
    }
    return _one({
        joined(belt),
        _rod(330, 864, 12, STEEL),
        _rod(826, 866, 17, BLACK),
        _rod(330, 720, 8, BLACK, 26),
        _block(700, 716, 58, 104, 4, BLACK),
        _block(-40, 330, 22, 92, 20, BLACK),
        _block(330, 520, 10, 66, 22, BLACK),
        box({SIDE - 14, 176, -52}, {44, 62, 54}, OLIVE),
        limb({SIDE - 22, 690, 30}, {SIDE - 30, 440, 4}, 7, 6, STEEL, 4),
        limb({SIDE + 22, 690, 30}, {SIDE + 30, 440, 4}, 7, 6, STEEL, 4),
        limb({SIDE, 330, 96}, {SIDE + 40, 420, 120}, 8, 9, BLACK, 4),
        _stock(-40, -270, BLACK),
        _grip(BLACK),
    });
}

/// A short gun with a bent magazine; below the barrel lies the one that fires the battery.
std::vector<Solid> _mp5a5Parts() {
    return {
        _rod(380, 496, 11, STEEL),
        _rod(392, 404, 26, BLACK, 66),
        _rod(0, 380, 20, BLACK, 64),
        _block(-20, 200, 20, 58, 16, BLACK),
        _block(210, 390, -2, 48, 19, STEEL),
        _rod(390, 470, 13, GLASS, 16),
        _rod(40, 64, 12, STEEL, 92),
        _magazine(168, 22, 150, 44, 20, STEEL),
        _block(-220, -20, 52, 62, 16, STEEL),
        _block(-236, -220, -26, 68, 13, BLACK),
        _grip(BLACK),
        box({SIDE, 112, 0}, {4, 5, 18}, BLACK),
    };
}
Figure _mp5a5() {
    return _one(_mp5a5Parts());
}
/// Two magazines side by side.
Figure _mp5a5Plus1() {
    std::vector<Solid> parts = _mp5a5Parts();
    parts.push_back(moved(_magazine(168, 10, 150, 44, 20, OLIVE), {30, 0, 0}));
    return _one(parts);
}
/// And a sight that glows, and a drum.
Figure _mp5a5Plus2() {
    std::vector<Solid> parts = {_block(90, 190, 86, 116, 14, BLACK), _rod(188, 194, 12, GLASS, 102)};
    for (const Solid& part : _mp5a5Parts()) {
        parts.push_back(part);
    }
    parts.push_back(_drum(206, -88, 66, 30, BLACK));
    return _one(parts);
}

// --- What the launchers fire: it flies along z

Figure _grenade() {
    return {
        {0,
         {},
         joined({tube({{{0, 0, 30}, 22, 22}, {{0, 0, 62}, 14, 14}, {{0, 0, 70}, 0, 0}}, BRASS, {.sides = 8}),
                 limb({0, 0, -40}, {0, 0, 30}, 22, 22, OLIVE, 8)})}};
}

const FigureContent _gFirearms[] = {
    {"gP08SnailWeaponModel", _p08Snail},
    {"gM93rWeaponModel", _m93r},
    {"gM950WeaponModel", _m950},
    {"gP08WeaponModel", _p08},
    {"gP229WeaponModel", _p229},
    {"gMongooseWeaponModel", _mongoose},
    {"gGrenadePistolWeaponModel", _grenadePistol},
    {"gMm1WeaponModel", _mm1},
    {"gPa3WeaponModel", _pa3},
    {"gSp12WeaponModel", _sp12},
    {"gAs12WeaponModel", _as12},
    {"gM4a1WeaponModel", _m4a1},
    {"gM249WeaponModel", _m249},
    {"gM4a1P1WeaponModel", _m4a1Plus1},
    {"gM4a1P2WeaponModel", _m4a1Plus2},
    {"gMp5a5WeaponModel", _mp5a5},
    {"gMp5a5P1WeaponModel", _mp5a5Plus1},
    {"gMp5a5P2WeaponModel", _mp5a5Plus2},
    {"gGrenadePistolShellModel", _grenade},
    {"gMm1ShellModel", _grenade},
};

} // namespace
