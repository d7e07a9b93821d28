// The streak that a blade or a baton draws through the air:
//
//     constexpr SwingTrail _gThrust = {{{0, 768, 64, 0}, {0, 384, 64, 0}}, {1, 1, 2}, 13};
//
//     void m4a1BayonetTrailTask(Task* task) {
//         stepSwingTrail(task, _gThrust);
//     }
//
// spawnOnWeapon() begins it.
#pragma once

#include "gameplay/effects/effect.h"

struct SwingTrail {
    SVECTOR edges[2]; // the points of the weapon that draw it
    u8 color[3];      // red, green, blue: 0 to 3
    s16 frames;       // how long it lasts
};

/// Where the weapon is now joins the streak, which is drawn as long as the last eight frames. False without
/// memory for it: the next frame begins it anew.
bool drawSwingTrail(Task* task, const SwingTrail& trail);
/// One frame of the effect. False while effects are paused, and once it has ended.
bool stepSwingTrail(Task* task, const SwingTrail& trail);
/// As stepSwingTrail(), for what creatures swing: the task's argument is the number of its frames. With 0 it
/// ends with what it hangs from. A scene that cancels effects leaves it alone.
void stepCreatureSwingTrail(Task* task, const SwingTrail& trail);
