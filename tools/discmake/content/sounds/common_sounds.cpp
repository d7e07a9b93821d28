// The sounds that are always there: menus, battles, powers being charged, doors, and Kesra's steps.
#include "discmake/content/content.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/content/sounds/sound_numbers.h"
#include "discmake/content/tables/array_content.h"
#include "discmake/sound_file.h"

namespace {

using namespace sounds;

/// The silence that idle voices repeat.
std::vector<u8> _makeSilence() {
    return encodeSamples(std::vector<s16>(84), true);
}
const ArrayContent _gSilence("spu_voice_block", _makeSilence);

const SoundRows _gCommonSounds = {
    {1, at(65, whoosh(500, 1700, 150) + later(50, chime(784, 150)))},         // the menu opens
    {2, at(60, chime(1175, 90))},                                             // the cursor moves
    {3, chime(880, 90) + later(60, chime(1319, 260))},                        // confirmed
    {4, chime(880, 90) + later(60, chime(587, 220))},                         // back
    {5, at(65, whoosh(1700, 500, 150) + later(50, chime(523, 150)))},         // it closes
    {6, thud(170, 140) + later(20, growl(290, 230))},                         // Kesra is struck
    {7, thud(120, 170) + later(20, growl(250, 260))},                         // on a leg
    {10, clack(650) + later(110, clack(850)) + later(230, chime(1047, 400))}, // a weapon is hers
    {11, at(78, whoosh(200, 2200, 650) + clang(98, 1100) + thud(60, 600))},   // a battle begins
    {13, faster(0.9f, flames(1350))}, // a corpse burns: without high tones, which would take 9 KB more
    {14, zap(500, 1400, 160) + chime(1760, 240)},           // a power's shield is hit
    {21, at(60, chime(988, 90))},                           // the cursor moves in a system dialog
    {22, chime(1047, 80) + later(70, chime(1568, 320))},    // confirmed there; a thing is hers
    {23, at(85, clang(2300, 130) + whoosh(3600, 900, 70))}, // a bullet strikes a wall
    {59, chime(784, 90) + later(60, chime(523, 260))},      // back there
    {60, at(55, whoosh(2400, 1300, 110))},                  // a page turns
    // Each room has doors, so they are soft.
    {SOUND_DOOR_OPENS,
     at(62, clack(420) + later(90, at(50, growl(75, 380))) + later(90, whoosh(300, 700, 420)))},
    {SOUND_DOOR_CLOSES, at(70, thud(95, 260) + later(30, clack(520)))},
    {SOUND_DOOR_LOCKED, at(70, repeated(2, 150, clack(640)))},
    {SOUND_METAL_DOOR_OPENS, at(68, clang(310, 350) + later(80, whoosh(500, 900, 450)))},
    {SOUND_METAL_DOOR_CLOSES, at(72, clang(210, 700) + thud(70, 320))},
    {SOUND_SLIDING_DOOR, at(80, whoosh(2500, 700, 420) + later(380, thud(110, 120)))},
};

/// What is heard while a power is charged, for its three levels. A higher level sounds higher.
const struct {
    u8 numbers[3];
    Sound sound;
} _gCharges[] = {
    {{16, 39, 40}, roar(420, 2)},     {{31, 41, 42}, roar(300, 3)},   {{47, 48, 33}, roar(190, 3)},
    {{29, 45, 46}, roar(1300, 0.6f)}, {{25, 49, 50}, hum(147, 5)},    {{36, 51, 52}, roar(900, 0.3f)},
    {{17, 53, 54}, hum(262, 2)},      {{26, 55, 56}, hum(330, 1.5f)}, {{32, 57, 58}, hum(110, 2)},
    {{35, 61, 62}, hum(82, 2.5f)},    {{34, 63, 64}, hum(98, 7)},     {{37, 43, 44}, hum(65, 4)},
};

/// The ground gives way in grains: the heel, then the sole.
Sound _grains(float pitch, float ms) {
    const SoundSource heel = {Timbre::HISS, pitch * 1.2f, pitch, ms * 0.6f};
    const SoundSource sole = {Timbre::HISS, pitch, pitch * 0.7f, ms};
    return {.layers = {{.of = heel, .attack = 4, .breadth = 1.6f, .rough = 0.9f, .tremble = 140},
                       {.of = sole,
                        .level = 0.8f,
                        .delay = ms * 0.45f,
                        .attack = 12,
                        .breadth = 1.6f,
                        .rough = 0.9f,
                        .tremble = 110}},
            .volume = 80};
}
/// A board that sounds hollow.
Sound _board(float pitch) {
    return {.layers = {{.of = {Timbre::TONE, pitch, pitch * 0.85f, 85}, .attack = 1},
                       {.of = {Timbre::TONE, pitch * 2.4f, pitch * 2.3f, 45}, .level = 0.45f, .attack = 1},
                       {.of = {Timbre::HISS, 1300, 500, 30}, .level = 0.5f, .attack = 0, .breadth = 2}}};
}
/// A hard floor under a hard heel, and the sole.
Sound _slab(float pitch) {
    return thud(pitch, 55) + at(62, click(pitch * 6)) + later(55, at(40, breath(1500, 45)));
}

/// The first of four: walking left and right, then running left and right.
const struct {
    u8 first;
    Sound step;
} _gSteps[] = {
    {0x15, clang(520, 130) + thud(150, 60)},     // gratings
    {0x19, clang(330, 160) + thud(110, 80)},     // steel plates
    {0x1D, _grains(1500, 120) + thud(85, 60)},   // sand
    {0x2D, _board(180)},                         // boards
    {0x39, _grains(1100, 105) + thud(95, 80)},   // dry earth: the desert, and the island's paths
    {0x3D, thud(190, 50) + click(1500)},         // tiles
    {0x41, _slab(150)},                          // concrete
    {0x45, _grains(2300, 110) + thud(100, 50)},  // gravel
    {0x49, _grains(800, 110) + thud(90, 70)},    // earth
    {0x51, thud(170, 50) + click(1900)},         // marble
    {0x59, _slab(165)},                          // stone
    {0x5D, thud(140, 60) + breath(1700, 60)},    // rubble
    {0x73, at(30, faster(1.3f, thud(190, 60)))}, // the girl's
    {0x89, splash(190)},                         // water
};

std::vector<SoundBankRow> _makeCommonBanks() {
    constexpr u8 WALKING = 54, RUNNING = 72, OF_COMPANION = 100;
    constexpr s32 HEROINE_FILES = 10100, COSTUMES = 4;
    SoundBankRow common = {.id = 0, .places = {TITLE_FILE}, .sounds = _gCommonSounds};
    for (const auto& [numbers, sound] : _gCharges) {
        common.sounds.push_back({numbers[0], sound});
        common.sounds.push_back({numbers[1], like(numbers[0], 2)});
        common.sounds.push_back({numbers[2], like(numbers[0], 4)});
    }
    SoundBankRow steps = {.id = 0x1001};
    for (s32 costume = 1; costume <= COSTUMES; costume++) {
        steps.places.push_back({.file = HEROINE_FILES + costume});
    }
    for (const auto& [first, step] : _gSteps) {
        steps.sounds.push_back({first, at(WALKING, step)});
        steps.sounds.push_back({static_cast<u8>(first + 1), like(first, -1)});
        steps.sounds.push_back({static_cast<u8>(first + 2), like(first, 1, RUNNING)});
        steps.sounds.push_back({static_cast<u8>(first + 3), like(first, 0, RUNNING)});
        // Those of whoever goes with her.
        const u8 his = static_cast<u8>(first + OF_COMPANION);
        steps.sounds.push_back({his, like(first, -3)});
        steps.sounds.push_back({static_cast<u8>(his + 1), like(first, -4)});
        steps.sounds.push_back({static_cast<u8>(his + 2), like(first, -2, RUNNING)});
        steps.sounds.push_back({static_cast<u8>(his + 3), like(first, -3, RUNNING)});
    }
    // Loaded when she is crushed.
    const SoundBankRow death = {.id = 0x7001,
                                .places = {{.file = 20930}},
                                .sounds = {{1, scream(760, 420, 110)}}}; // short: all kinds fit together
    return {common, steps, death};
}
const SoundBankContent _gCommonBanks(_makeCommonBanks);

} // namespace
