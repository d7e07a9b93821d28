// What only the incinerator's scenes have: its lift, doors, and what she does.
#include "discmake/content/figures/kit/materials.h"
#include "discmake/content/figures/kit/person_gestures.h"
#include "discmake/content/figures/people/heroine_falls.h"
#include "discmake/content/figures/people/kesra_holds.h"
#include "discmake/content/rooms/kit/stepped_back.h"
#include "discmake/content/sounds/scene_sounds.h"
#include "stages/shelter/shelter_areas.h"

#include <cmath>

namespace {

// Builds the lift and door figures and the heroine's movements for the incinerator's scenes, and
// computes two of their sounds. A figure is a list of boxes joined into one solid; the clips made
// here are rows of keys between a few poses, which start from _stands and change only what
// differs. The sound functions work out one value from a time in seconds and an ear. Everything is
// local to this file, so other code reaches the builders only through the tables and sound
// objects, which pair them with names or scene numbers. In the figures y grows downward.
constexpr u32 IRON = metal(96, 86, 82), RUST = metal(118, 70, 46), DARK = metal(46, 42, 42),
              YELLOW = metal(178, 136, 36);

Figure _one(const Solid& solid) {
    return {{0, {}, solid}};
}

/// As wide as the pit: plates, with a yellow edge. Its top is at the figure's place.
Figure _lift() {
    // HALF_WIDTH and HALF_LENGTH are repeated in _pitDoor as WIDE and HALF_LENGTH, since two door
    // halves of 2800 must close over a pit 5600 wide. Change them together. Every box has its
    // middle at THICK and is THICK to either side, so it fills y from 0 to 180 and none rises
    // above the figure's place.
    constexpr float HALF_WIDTH = 2800, HALF_LENGTH = 3000, EDGE = 150, THICK = 90;
    constexpr s32 ACROSS = 7, ALONG = 7;
    std::vector<Solid> plates;
    const auto add = [&plates](Point middle, Point half, u32 tint) {
        plates.push_back(box(middle, half, tint));
    };
    for (s32 x = 0; x != ACROSS; x++) {
        for (s32 z = 0; z != ALONG; z++) {
            // These are half sizes, so neighbouring middles lie two of them apart. Across: (2800 -
            // 150) / 7 is about 379, which puts the first middle at -2271 and the last at 2271,
            // and the plates end at 2650, where the yellow edge begins.
            const float width = (HALF_WIDTH - EDGE) / ACROSS, length = (HALF_LENGTH - EDGE) / ALONG;
            add({-HALF_WIDTH + EDGE + (2 * static_cast<float>(x) + 1) * width, THICK,
                 -HALF_LENGTH + EDGE + (2 * static_cast<float>(z) + 1) * length},
                {width, THICK, length}, (x + z) % 2 ? IRON : DARK);
        }
    }
    for (const float side : {-1.0f, 1.0f}) {
        add({side * (HALF_WIDTH - EDGE / 2), THICK, 0}, {EDGE / 2, THICK, HALF_LENGTH}, YELLOW);
        // Shorter than the strips along the sides by EDGE at each end, so that two yellow boxes
        // never fill the same corner.
        add({0, THICK, side * (HALF_LENGTH - EDGE / 2)}, {HALF_WIDTH - EDGE, THICK, EDGE / 2}, YELLOW);
    }
    return _one(joined(plates));
}

/// Half of the pit's doors: it comes out of the wall along x.
Figure _pitDoor() {
    // The figure's place is at the wall end: the plates cover x from 0 to 2670 and the yellow edge
    // 2670 to 2800, the side that meets the other half.
    constexpr float WIDE = 2800, HALF_LENGTH = 3000, EDGE = 130, THICK = 60;
    constexpr s32 PLATES = 6;
    std::vector<Solid> plates = {box({WIDE - EDGE / 2, THICK, 0}, {EDGE / 2, THICK, HALF_LENGTH}, YELLOW)};
    for (s32 i = 0; i != PLATES; i++) {
        const float length = HALF_LENGTH / PLATES;
        plates.push_back(
            box({(WIDE - EDGE) / 2, THICK, -HALF_LENGTH + (2 * static_cast<float>(i) + 1) * length},
                {(WIDE - EDGE) / 2, THICK, length}, i % 2 ? RUST : IRON));
    }
    return _one(joined(plates));
}

/// Half of the glutton's gate, from the floor up.
Figure _gateDoor() {
    // Heights are negative because up is: each plate is 875 tall, with middles from -437.5 to
    // -3062.5, so the four fill the door from the floor to -3500.
    constexpr float WIDE = 1900, TALL = 3500, EDGE = 110, THICK = 50;
    constexpr s32 PLATES = 4;
    std::vector<Solid> plates = {box({WIDE - EDGE / 2, -TALL / 2, 0}, {EDGE / 2, TALL / 2, THICK}, YELLOW)};
    for (s32 i = 0; i != PLATES; i++) {
        const float height = TALL / 2 / PLATES;
        plates.push_back(box({(WIDE - EDGE) / 2, -(2 * static_cast<float>(i) + 1) * height, 0},
                             {(WIDE - EDGE) / 2, height, THICK}, i % 2 ? RUST : IRON));
    }
    return _one(joined(plates));
}

// Both halves of a pair share one builder, so a change to a door's size or edge shows on both
// sides.
const FigureContent _gThings[] = {
    {"shelter_b3_garbage_incinerator_model_081E4", _lift},
    {"actor_444000_model_1DC9C", _gateDoor},
    {"actor_444000_model_1E14C", _gateDoor},
    {"actor_444000_model_1C814", _pitDoor},
    {"actor_444000_model_1D36C", _pitDoor},
};

// --- She, with her weapon in her hand

PersonPose _stands() {
    return HOLDS_PISTOL.standing();
}
// What isn't set here stays as in _stands, so the weapon hand keeps its hold; only the left arm is
// thrown up. _turned and _shields build on this pose and change with it.
PersonPose _startles() {
    PersonPose pose = _stands();
    pose.hips = {0, 60, -60};
    pose.waist = {10, 0, 0};
    pose.head = {-6, 0, 0};
    pose.left = {.forward = 30, .out = 40, .bend = 60};
    return pose;
}
/// `turn` is that of all of her, in degrees.
PersonPose _turned(float turn) {
    PersonPose pose = _startles();
    pose.hipsTurn = {0, turn, 0};
    return pose;
}
PersonPose _looksDown() {
    PersonPose pose = _stands();
    pose.waist = {-10, 0, 0};
    pose.head = {-26, 0, 0};
    return pose;
}
PersonPose _shields() {
    PersonPose pose = _startles();
    pose.head = {-20, 24, 0};
    pose.left = {.forward = 100, .out = 20, .bend = 110};
    return pose;
}
// `side` is 1 or -1 and mirrors the turn. The chest follows the head by 14 degrees against 44.
PersonPose _looksAside(float side) {
    PersonPose pose = _stands();
    pose.head = {8, 44 * side, 0};
    pose.chest = {0, 14 * side, 0};
    return pose;
}

// The number in a key counts from the key before, not from the clip's start: the last clip has 14
// after 24. A pose given twice in a row is held for that long. Two of the burning clips are
// borrowed by name from another scene's content.
const ClipContent _gHerClips[] = {
    // She burns
    {"shelter_b3_garbage_incinerator_animation_088E4", gestures::stand},
    {"shelter_b3_garbage_incinerator_animation_09988",
     [] { return clipContent("gGolemOstranePlayerEvent59Clip"); }},
    {"shelter_b3_garbage_incinerator_animation_09320",
     [] { return clipContent("gGolemOstranePlayerEvent58Clip"); }},
    // The glutton comes in behind her
    {"actor_341900_animation_01B5C",
     [] {
         return personClip({{0, _stands()}, {8, _startles()}, {8, _turned(60)}, {20, _turned(60)}},
                           CLIP_HOLDS);
     }},
    {"actor_444000_animation_2E198",
     [] {
         // Two steps back: 240, then 220 more, as the distances are measured from where she began
         // and don't add up.
         return personClip({{0, _startles()},
                            {14, steppedBack(_startles(), 240)},
                            {14, steppedBack(_startles(), 460)},
                            {30, steppedBack(_startles(), 460)}},
                           CLIP_HOLDS);
     }},
    // The pit shuts
    {"actor_342000_animation_029A0",
     [] {
         return personClip({{0, _stands()}, {16, _looksDown()}, {60, _looksDown()}}, CLIP_HOLDS);
     }},
    {"actor_444000_animation_2E548",
     [] {
         // Begins in the pose that the next clip in the table ends with, and that one begins where
         // the clip before this one ends. Whoever changes _looksDown or _shields keeps these
         // joins, but a new first or last key would make her jump.
         return personClip(
             {{0, _shields()}, {12, steppedBack(_startles(), 160)}, {40, steppedBack(_startles(), 160)}},
             CLIP_HOLDS);
     }},
    {"actor_444000_animation_2EA80",
     [] {
         return personClip({{0, _looksDown()}, {7, _shields()}, {50, _shields()}}, CLIP_HOLDS);
     }},
    {"actor_444000_animation_2EE14",
     [] {
         return personClip({{0, _stands()},
                            {10, _looksAside(1)},
                            {24, _looksAside(1)},
                            {14, _looksAside(-1)},
                            {40, _looksAside(-1)}},
                           CLIP_HOLDS);
     }},
};

// --- What is heard

/// Heavy doors grind open, and something breathes behind them.
double _comesIn(double seconds, bool isRight) {
    // The ears get slightly different tones, 330 and 326 radians a second, which drift apart and
    // together again about every 1.6 seconds and so sound wide. The inner sine makes the tone
    // rattle some six times a second.
    const double grinds = 0.3 * std::sin(seconds * (isRight ? 330 : 326) + 2 * std::sin(seconds * 37));
    // Swings between 0 and 1, one breath in about 3.7 seconds.
    const double breathes = 0.5 + 0.5 * std::sin(seconds * 1.7);
    return grinds * loudnessSince(seconds, 2.8, 1.6) + 0.4 * breathes * noiseAt(seconds, 60) +
           0.8 * loudnessSince(seconds, 10.4, 0.8) * noiseAt(seconds, 140);
}
const SceneSoundContent _gEntrance({STAGE_SHELTER, area::ShelterB3GarbageIncinerator, 4, 19, 18, _comesIn});

/// The pit's doors, and what cries below them until they meet.
double _shuts(double seconds, bool isRight) {
    const double grinds = 0.3 * std::sin(seconds * (isRight ? 260 : 257) + 2 * std::sin(seconds * 29));
    // The inner sine bends the tone up and down about once a second, between some 466 and 574
    // radians a second, which makes a wail of it.
    const double cries =
        std::sin(seconds * 520 + 9 * std::sin(seconds * 6)) * loudnessSince(seconds, 3.2, 1.4);
    // Grinding and cries break off at 13 seconds, just when the blow of the meeting doors sets in.
    // The two 13s must stay equal, or there is a gap or an overlap.
    return (seconds < 13 ? grinds + 0.3 * cries : 0) +
           0.9 * loudnessSince(seconds, 13, 0.7) * noiseAt(seconds, 80);
}
const SceneSoundContent _gExit({STAGE_SHELTER, area::ShelterB3GarbageIncinerator, 4, 20, 20, _shuts});

} // namespace
