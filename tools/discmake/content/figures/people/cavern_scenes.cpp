// What Kesra does in the scenes of the mine's cavern: she feels her way in, hears something, and shrinks back
// from what gets up burning.
#include "discmake/content/figures/kit/person_gestures.h"
#include "discmake/content/figures/people/heroine_falls.h"

using namespace gestures;

namespace {

// Where _growWary() and _shrinkBack() set out from.
constexpr PersonPose CALM = {.right = {.out = 8, .bend = 18}, .left = {.out = 8, .bend = 18}};
// Hips lowered by 60 between a foot set forwards and one set back. Waist and chest bend forwards
// by 14 together, and the head comes up by 6 to look ahead.
constexpr PersonPose WARY = {.hips = {0, 60, -20},
                             .waist = {-6, 0, 0},
                             .chest = {-8, 6, 0},
                             .head = {6, -10, 0},
                             .right = {.forward = 46, .out = 8, .bend = 62},
                             .left = {.forward = 30, .out = 12, .bend = 74},
                             .rightFoot = {{100, 0, 90}, 0, 8},
                             .leftFoot = {{-100, 0, -110}, 0, 10}};
// The hips go back by 130 and the left foot to -260, so that her weight stays between her feet.
// Waist and chest lean back by 22 together; the head bends 8 forwards against it.
constexpr PersonPose SHRINKING = {.hips = {0, 90, -130},
                                  .waist = {12, 0, 0},
                                  .chest = {10, 0, 0},
                                  .head = {-8, 0, 0},
                                  .right = {.forward = 22, .out = 12, .bend = 46}, // her pistol stays level
                                  .left = {.forward = 8, .out = 26, .bend = 52},
                                  .rightFoot = {{110, 0, 60}, 0, 8},
                                  .leftFoot = {{-110, 0, -260}, -14, 10}};

// The pose given twice holds her still for the last 40 frames.
RecordArrays _growWary() {
    return personClip({{0, CALM}, {10, WARY}, {40, WARY}}, CLIP_HOLDS);
}
// Back within 9 frames, but 30 to recover. It starts and ends wary and so can follow _growWary()
// or itself.
RecordArrays _stepBack() {
    return personClip({{0, WARY}, {9, SHRINKING}, {30, WARY}}, CLIP_HOLDS);
}
// Stays in the pose in which _dodge() begins.
RecordArrays _shrinkBack() {
    return personClip({{0, CALM}, {7, SHRINKING}, {30, SHRINKING}}, CLIP_HOLDS);
}
/// Under whatever comes.
RecordArrays _dodge() {
    // Down in 6 frames, and she stays there.
    return personClip({{0, SHRINKING}, {6, heroineKneels()}, {30, heroineKneels()}}, CLIP_HOLDS);
}
// Her right arm is held out before her as in WARY, while the legs walk.
RecordArrays _walkInTheDark() {
    return gaitClip({.speed = 24, .frames = 32, .lean = 5, .armSwing = 6, .upper = {.right = WARY.right}});
}

// These names tell nothing of the motion, so this table alone says which is which. Several names
// share one motion: five of them just stand, and two step back.
const ClipContent _gClips[] = {
    {"mine_cavern_animation_069D8", stand},       {"mine_cavern_animation_07178", _growWary},
    {"mine_cavern_animation_07544", _stepBack},   {"mine_cavern_animation_07784", listen},
    {"mine_cavern_animation_07958", _stepBack},   {"mine_cavern_animation_07BA4", aim},
    {"mine_cavern_animation_08178", lookRound},   {"mine_cavern_animation_08420", _walkInTheDark},
    {"mine_cavern_animation_08AC0", lowerHands},  {"mine_cavern_animation_08CB4", stand},
    {"mine_cavern_animation_092C4", _shrinkBack}, {"mine_cavern_animation_096E4", stand},
    {"mine_cavern_animation_099C8", stand},       {"mine_cavern_animation_09C2C", stand},
    {"mine_cavern_animation_09F1C", restAndLook}, {"mine_cavern_animation_0A38C", _dodge},
};

} // namespace
