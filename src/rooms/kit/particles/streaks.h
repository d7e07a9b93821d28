// Streaks that run down the camera: rain, dust, the spray of a cascade. Each is an effect that smears a short
// strip of the picture one line further down in every step, until the view changes. Its argument is the view
// to which it belongs:
//
//     constexpr StreakKind _gDrips = {.start = _startDrip, .entryOf = _entryOfDrip};
//
//     void meridanePromenadeScreenDripTask(Task* task) {
//         streakRun(task, _gDrips);
//     }
#pragma once

#include "vantic/types.h"

struct Task;

/// In pixels from the picture's upper left corner.
struct StreakPlace {
    s16 x, y;
};

struct StreakKind {
    StreakPlace (*start)(); // by lot
    /// Of the ordering table, for a line of the picture: whoever stands in front isn't smeared.
    s32 (*entryOf)(s32 line);
};

void streakRun(Task* task, const StreakKind& kind);
