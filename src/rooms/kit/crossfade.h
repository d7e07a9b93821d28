// One view melts into the next. The picture on the screen is kept in spare video memory until the new view is
// there; then it fades away over it in 16 frames:
//
//     constexpr Crossfade _gToDesk = {.right = {640, 256}, .view = 2};
//
//     TaskDesc _gToDeskTaskDesc = taskRow(TASK_PRIORITY_PROP, [](Task* task) { crossfadeRun(task, _gToDesk);
//     });
//
//     roomChildSpawn(_gToDeskTaskDesc, 0, 0); // in the frame in which the view is chosen
#pragma once

#include "vantic/types.h"

struct Task;

struct CrossfadePlace {
    s16 x, y;
};

struct Crossfade {
    CrossfadePlace
        right; // where the right part is kept, 128 by 240. The left one, 192 wide, lies at (832, 0)
    u8 view;   // which is waited for
};
void crossfadeRun(Task* task, const Crossfade& crossfade);
