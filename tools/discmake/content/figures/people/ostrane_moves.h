// How a golem holds itself that fights with a gunblade: in the dilapidated house, and on the landing pad.
#pragma once

#include "discmake/content/figures/kit/person.h"

namespace ostrane {

/// Its fist holds the blade forwards, whatever the arm does.
RecordArrays clip(std::vector<Posture> frames, ClipEnd end);
RecordArrays holds(const std::vector<PersonKey>& keys);
RecordArrays loops(const std::vector<PersonKey>& keys);

constexpr PersonPose STANDS = {
    .hips = {0, 40, 0},
    .waist = {-6, 0, 0},
    .head = {4, 0, 0},
    .right = {.forward = 12, .out = 24, .bend = 46},
    .left = {.forward = 8, .out = 22, .bend = 40},
    .rightFoot = {{150, 0, -80}, 0, 18},
    .leftFoot = {{-140, 0, 90}, 0, 10},
};
PersonPose breathes();
/// The blade over its right shoulder.
PersonPose raises(float height = 1);
/// Down before it; `through` 1 is past its left knee.
PersonPose cuts(float through, float step = 1);
/// Its left side ahead, the blade far behind.
PersonPose takesStance(float depth);
/// The blade upright before its chest.
PersonPose guards(float push);
PersonPose reels(float depth);

} // namespace ostrane
