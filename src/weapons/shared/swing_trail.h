// The streak that a blade or a baton draws through the air:
//
//     constexpr SwingTrail _gThrust = {{{0, 768, 64, 0}, {0, 384, 64, 0}}, {1, 1, 2}, 13};
//
//     void m4a1BayonetTrailTask(Task* task) {
//         stepSwingTrail(task, _gThrust);
//     }
//
// Spawn it on the weapon's frame and hand it to the weapon's task: it must not outlive that frame.
#pragma once

#include "main/tasks/task_types.h"
#include "vantic/gte_types.h"

struct SwingTrail {
    SVECTOR edges[2]; // the points of the weapon that draw it
    u8 color[3];      // red, green, blue: 0 to 3
    s16 frames;       // how long it lasts
};

/// One frame of the effect. False while effects are paused, and once it has ended.
bool stepSwingTrail(Task* task, const SwingTrail& trail);
