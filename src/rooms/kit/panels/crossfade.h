// One view melts into the next. The picture on the screen is kept in spare video memory until the new view is
// there; then it fades away over it in 16 frames:
//
//     constexpr Crossfade _gToDesk = {.right = {640, 256}, .view = 2};
//
//     void _toDeskTask(Task* task) {
//         crossfadeRun(task, _gToDesk);
//     }
//     TaskDesc _gToDeskTaskDesc = taskRow(TASK_PRIORITY_PROP, _toDeskTask);
//
//     roomChildSpawn(_gToDeskTaskDesc, 0, 0); // in the frame in which the view is chosen
#pragma once

#include "vantic/types.h"

struct Task;

struct CrossfadePlace {
    s16 x, y;
};

/// The picture is kept in two parts: the left one, 192 wide, at (832, 0).
struct Crossfade {
    CrossfadePlace right; // of the other one, 128 wide
    u8 view;              // which is waited for
};
void crossfadeRun(Task* task, const Crossfade& crossfade);
