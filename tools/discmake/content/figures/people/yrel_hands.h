// Yrel's hands lie in one another before her, as long as nobody holds one of them.
#pragma once

#include "discmake/content/figures/kit/person.h"

inline constexpr ArmPose YREL_RIGHT_HAND = {.out = 8,
                                            .reach = 1,
                                            .wrist = {34, -950, 150},
                                            .barrel = {-24, -50, 0}},
                         YREL_LEFT_HAND = {
                             .out = 8, .reach = 1, .wrist = {-34, -950, 150}, .barrel = {-24, 50, 0}};
