// What only the dumping hole's scenes have: wreckage, the gantry that breaks loose, and what she does.
#include "discmake/content/content.h"
#include "discmake/content/figures/kit/materials.h"
#include "discmake/content/figures/kit/person.h"
#include "discmake/content/figures/people/heroine_falls.h"
#include "discmake/content/figures/people/kesra_holds.h"
#include "discmake/content/rooms/kit/stepped_back.h"
#include "discmake/content/sounds/scene_sounds.h"
#include "discmake/content/sounds/sound_banks.h"
#include "stages/shelter/shelter_areas.h"

#include <cmath>

namespace {

// Supplies one room's scenes with models, clips of movement and two sounds, put forward by tables
// and objects that pair a name or a key with the function that makes the thing. Poses grow out of
// one another: _startles changes _stands, and _shields changes _startles, so an edit to one passes
// on to those built from it and to their clips. Many clips begin in the pose in which another
// ends, which lets them follow without a jump. y runs downward, so a negative y is above.
constexpr u32 RUST = metal(110, 62, 40), IRON = metal(78, 78, 80), TIN = metal(136, 134, 124),
              RAG = cloth(64, 66, 72), DIRT = hide(84, 74, 58), YELLOW = metal(170, 132, 48);

Figure _one(const Solid& solid) {
    return {{0, {}, solid}};
}

/// It hangs from the rails under the roof. The game places it tilted, and moves all parts but the first.
Figure _gantry() {
    // The frame below is four beams and a diagonal. It has to stay the first part, the one that
    // isn't moved; the other three hang 200 to 500 beneath it.
    const auto beam = [](Point from, Point to) { return limb(from, to, 130, 130, YELLOW, 4); };
    return {
        {0,
         {},
         joined({beam({-1900, 0, -1300}, {1900, 0, -1300}), beam({-1900, 0, 1300}, {1900, 0, 1300}),
                 beam({-1900, 0, -1300}, {-1900, 0, 1300}), beam({1900, 0, -1300}, {1900, 0, 1300}),
                 beam({-1900, 0, -1300}, {1900, 0, 1300}), box({0, -160, 0}, {900, 120, 700}, IRON)})},
        {0,
         {-400, 200, 600},
         joined({box({0, 60, 0}, {760, 40, 900}, TIN), box({0, 120, 860}, {760, 110, 40}, RUST)})},
        {0,
         {200, 500, -500},
         joined({limb({-500, -400, 0}, {-300, 300, 0}, 60, 60, IRON, 5),
                 limb({500, -400, 0}, {300, 300, 0}, 60, 60, IRON, 5),
                 box({0, 700, 0}, {700, 480, 620}, RUST)})},
        {0, {200, 250, -500}, limb({0, -260, 0}, {0, 420, 0}, 190, 170, IRON, 8)},
    };
}

// Each entry holds a function that builds the figure, not the figure. Pieces put through joined
// become one part and so move together.
const FigureContent _gThings[] = {
    {"shelter_b3_dumping_hole_model_0A0CC",
     [] {
         return _one(joined({limb({0, 0, -260}, {0, 0, 260}, 200, 200, RUST, 9)}));
     }},
    {"shelter_b3_dumping_hole_model_0A348",
     [] {
         return _one(joined({box({60, 0, 40}, {230, 24, 150}, TIN), ball({}, {150, 120, 160}, DIRT, 6)}));
     }},
    {"shelter_b3_dumping_hole_model_0A5EC",
     [] {
         return _one(joined(
             {limb({-320, 40, 0}, {340, -60, 60}, 46, 40, IRON, 5), ball({}, {210, 170, 190}, RAG, 7)}));
     }},
    {"shelter_b3_dumping_hole_model_0BAC8", _gantry},
};

// --- She, with her weapon in her hand

PersonPose _stands() {
    return HOLDS_PISTOL.standing();
}
// side is 1 or -1 and mirrors the turn. The head turns 44 and the chest only 16, so the look is
// led by the head.
PersonPose _looks(float side) {
    PersonPose pose = _stands();
    pose.head = {-8, 44 * side, 0};
    pose.chest = {-4, 16 * side, 0};
    return pose;
}
PersonPose _startles() {
    PersonPose pose = _stands();
    pose.hips = {0, 60, -60};
    pose.waist = {10, 0, 0};
    pose.head = {-16, 0, 0};
    pose.right.bend = 60;
    // Replaces the whole arm, so fields not named fall back to their defaults, while the line
    // above changes only the bend of the right arm.
    pose.left = {.forward = 30, .out = 40, .bend = 60};
    return pose;
}
// Hips, waist, head and both arms are set afresh, but the foot is shifted from where _startles has
// it, so it follows a change of the stance.
PersonPose _shields() {
    PersonPose pose = _startles();
    pose.hips = {0, 210, -120};
    pose.waist = {-14, 20, 0};
    pose.head = {-30, 20, 0};
    pose.left = {.forward = 100, .out = 20, .bend = 110};
    pose.right = {.forward = 70, .out = 30, .bend = 110};
    pose.rightFoot.at.z -= 240;
    return pose;
}

// A clip is a row of counts and poses. A pose given twice in a row is held for the second count.
const ClipContent _gHerClips[] = {
    // She falls in
    {"shelter_b3_dumping_hole_animation_0C810",
     [] {
         // Both keys are the same pose, so the loop has no seam.
         return personClip({{40, _stands()}, {40, _stands()}}, CLIP_LOOPS);
     }},
    {"shelter_b3_dumping_hole_animation_0CCB4",
     [] {
         // Starts from the lying pose, lifted by 4200 and with other arms, so the legs already lie
         // as they will on the ground. After 25 she is down, a bounce of 140 takes 5 up and 7
         // back, and then she lies still for 120.
         PersonPose falls = heroineLies();
         falls.hips = {0, -4200, 0};
         falls.right = {.forward = 120, .out = 70, .bend = 20};
         falls.left = {.forward = 60, .out = 80, .bend = 30};
         PersonPose bounces = heroineLies();
         bounces.hips.y -= 140;
         return personClip(
             {{0, falls}, {25, heroineLies()}, {5, bounces}, {7, heroineLies()}, {120, heroineLies()}},
             CLIP_HOLDS);
     }},
    {"shelter_b3_dumping_hole_animation_0D9C4",
     [] {
         // Begins lying, as the fall ends, and closes in _stands, where the next clip begins.
         return personClip({{0, heroineLies()},
                            {24, heroineLies()},
                            {30, heroineKneels()},
                            {20, heroineKneels()},
                            {26, _stands()},
                            {26, _looks(1)},
                            {60, _looks(-1)},
                            {40, _stands()}},
                           CLIP_HOLDS);
     }},
    // The garbage heaves
    {"shelter_b3_dumping_hole_animation_0AAB4",
     [] {
         return personClip({{0, _stands()},
                            {20, _looks(1)},
                            {40, _looks(1)},
                            {36, _looks(-1)},
                            {40, _looks(-1)},
                            {24, _stands()}},
                           CLIP_HOLDS);
     }},
    {"actor_403200_animation_2CF64",
     [] {
         // Ends in _startles, the pose in which the three clips below begin.
         return personClip({{0, _stands()}, {6, _startles()}, {40, _startles()}}, CLIP_HOLDS);
     }},
    {"actor_403200_animation_2D1D0",
     [] {
         // Two steps, 240 and then 220 more. The clip ends 460 away from where it began, unlike
         // the last one in this table, which steps 120 and returns.
         return personClip({{0, _startles()},
                            {14, steppedBack(_startles(), 240)},
                            {14, steppedBack(_startles(), 460)},
                            {30, steppedBack(_startles(), 460)}},
                           CLIP_HOLDS);
     }},
    {"actor_403200_animation_2D928",
     [] {
         return personClip({{0, _startles()}, {5, _shields()}, {60, _shields()}}, CLIP_HOLDS);
     }},
    {"actor_403200_animation_2CDE0",
     [] {
         return personClip(
             {{0, _startles()}, {12, steppedBack(_startles(), 120)}, {10, _startles()}, {20, _startles()}},
             CLIP_HOLDS);
     }},
};

// --- What is heard

/// Something large turns over, deeper than one hears.
double _heave(double seconds, bool isRight) {
    // Swells between 0 and 1, about every 2.7 seconds on the left and every 3 on the right, so the
    // two sides drift apart. The shares 0.36 and 0.62 add up to 0.98, which stays below 1 as long
    // as noise and burst do.
    const double swell = 0.5 + 0.5 * std::sin(seconds * (isRight ? 2.1 : 2.3));
    const double burst = loudnessSince(seconds, 9, 0.9);
    return 0.36 * swell * noiseAt(seconds, 46) + 0.62 * burst * noiseAt(seconds, 240);
}
const SceneSoundContent _gWreckage({STAGE_SHELTER, area::ShelterB3DumpingHole, 4, 17, 20, _heave});

/// Steel gives way, and all that hung from it follows.
double _collapse(double seconds, bool isRight) {
    // A tone near 63 Hz whose pitch wavers by some 2 Hz. The right side lies about 1 Hz higher
    // than the left, so the two beat against each other.
    const double groan = 0.35 * std::sin(seconds * (isRight ? 402 : 396) + 3 * std::sin(seconds * 5));
    // Three layers start one after another: the groan at 1.5 seconds, the falling at 5 and the
    // blow at 9.
    const double falls = loudnessSince(seconds, 5, 1.2), hits = loudnessSince(seconds, 9, 0.8);
    return groan * loudnessSince(seconds, 1.5, 2.4) + 0.42 * falls * noiseAt(seconds, 420) +
           0.7 * hits * noiseAt(seconds, 90);
}
const SceneSoundContent _gCollapse({STAGE_SHELTER, area::ShelterB3DumpingHole, 4, 18, 16, _collapse});

} // namespace
