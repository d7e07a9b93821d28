// What all strangers that run have in common: the bones of people, numbered in another way, and how they
// fall, lie, rise and leap aside.
#pragma once

#include "discmake/content/figures/kit/person.h"

namespace strangers {

/// The lesser one, with the parts of people.
Figure lesser();
/// The game knows their parts by other numbers than those of people: 4 is the arm that strikes, 5 the head,
/// and all from 2 to 12 hangs on the waist.
Figure figureOf(const Figure& person);
/// Its poses are numbered, as numberedClip() tells.
RecordArrays clip(const std::vector<Posture>& people, const std::vector<u32>& records, ClipEnd end);
/// `step` frames from pose to pose.
RecordArrays clip(const std::vector<PersonKey>& keys, u32 step, ClipEnd end = CLIP_HOLDS);

/// The left foot comes down with one pose, the right one with the other.
RecordArrays gaitHeard(const Gait& gait, u32 leftPose, u32 rightPose);

constexpr PersonPose STANDS = {
    .hips = {0, 60, -20},
    .hipsTurn = {-4, 0, 0},
    .waist = {-14, 0, 0},
    .chest = {-18, 6, 4},
    .head = {24, 0, -14},
    .right = {.forward = 34, .out = 12, .bend = 24},
    .left = {.forward = 18, .out = 16, .bend = 40},
    .rightFoot = {{110, 0, 60}, 0, 14},
    .leftFoot = {{-110, 0, -70}, 0, 18},
};
/// On its back.
PersonPose lies(float kick = 0);
PersonPose fallsBack();
PersonPose kneels();
/// Crouched to leap to one side; 0 leaps back.
PersonPose crouches(float side);
PersonPose leaps(float side);

/// It leaps with pose 7 and lands with pose 16.
RecordArrays sidestep(float side);
/// It leaps with pose 15, is in the air with poses 16 to 22, and lands with pose 20.
RecordArrays leapBack();

} // namespace strangers
