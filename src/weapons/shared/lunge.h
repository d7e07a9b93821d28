// Attacks that carry the heroine along: a blow leads her on, a recoil drives her back.
#pragma once

#include "main/tasks/task_types.h"

/// One frame's way: 4096 / `divisor` units ahead, `times` over. Below 0 she goes backwards.
void lunge(Task* player, s32 times, s32 divisor);
