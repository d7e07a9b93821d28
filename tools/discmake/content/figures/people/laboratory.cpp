// Kesra at the laboratory's terminal.
#include "discmake/content/figures/kit/figure_kit.h"
#include "discmake/content/figures/kit/person.h"

namespace {

constexpr ArmPose ON_KEYS = {.forward = 40, .out = 4, .bend = 58},
                  IN_LAP = {.forward = 26, .out = 8, .bend = 52};

// Larger y is lower: 390 sinks the hips to the seat while the feet stay on the floor, 330 ahead.
// Only arms, head and waist can vary, so seat and feet don't slide between clips.
constexpr PersonPose _sitting(ArmPose right, ArmPose left, Angles head = {}, Angles waist = {-6, 0, 0}) {
    return {.hips = {0, 390, -60},
            .waist = waist,
            .head = head,
            .right = right,
            .left = left,
            .rightFoot = {{110, 0, 330}, 0, 8},
            .leftFoot = {{-110, 0, 330}, 0, 8}};
}
// A larger forward lifts the hand: -3 gives 37 and 5 gives 45. RIGHT_KEY and LEFT_KEY swap the
// two, so one hand drops by 8 degrees as the other rises.
constexpr ArmPose _lifted(s32 by) {
    ArmPose arm = ON_KEYS;
    arm.forward += static_cast<float>(by);
    return arm;
}
constexpr PersonPose WAITS = _sitting(IN_LAP, IN_LAP), READS = _sitting(IN_LAP, IN_LAP, {-4, 6, 0}),
                     RIGHT_KEY = _sitting(_lifted(-3), _lifted(5), {-10, -3, 0}),
                     LEFT_KEY = _sitting(_lifted(5), _lifted(-3), {-10, 3, 0}),
                     STARTS_BACK = _sitting({.forward = 52, .out = 26, .bend = 74},
                                            {.forward = 46, .out = 30, .bend = 70}, {8, 0, 0}, {12, 0, 0}),
                     HANGS_HER_HEAD =
                         _sitting({.forward = 58, .out = -6, .bend = 112}, IN_LAP, {-26, -8, 0}, {-14, 0, 0});

const ClipContent _gClips[] = {
    {"gShelterB2LaboratoryPlayerAtTerminalClip",
     [] {
         // Each number counts the frames since the key before. In a loop the first serves for the
         // way back from the last pose, so this one takes 76 frames.
         return personClip({{36, WAITS}, {40, READS}}, CLIP_LOOPS);
     }},
    {"gShelterB2LaboratoryPlayerTypeAtTerminalClip",
     [] {
         return personClip({{4, RIGHT_KEY}, {5, LEFT_KEY}}, CLIP_LOOPS);
     }},
    {"gShelterB2LaboratoryPlayerStopTypingClip",
     [] {
         return personClip({{0, RIGHT_KEY}, {14, WAITS}}, CLIP_HOLDS);
     }},
    {"gShelterB2LaboratoryPlayerShockedAtTerminalClip",
     [] {
         return personClip({{0, READS}, {8, STARTS_BACK}, {40, STARTS_BACK}}, CLIP_HOLDS);
     }},
    {"gShelterB2LaboratoryPlayerResultsCue16Clip",
     [] {
         // It starts in the pose that the shocked clip holds at its end, so a change to one has to
         // be made in both.
         return personClip({{0, STARTS_BACK}, {26, HANGS_HER_HEAD}}, CLIP_HOLDS);
     }},
};

} // namespace
