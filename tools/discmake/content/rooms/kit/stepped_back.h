// Poses of people who step back.
#pragma once

#include "discmake/content/figures/kit/person.h"

inline PersonPose steppedBack(PersonPose pose, float back) {
    pose.hips.z -= back;
    pose.rightFoot.at.z -= back;
    pose.leftFoot.at.z -= back;
    return pose;
}
