// A figure that fights: its record tells where it is.
#pragma once

#include "shared/kit/creature.h"

/// For the first frame of a figureTask().
inline void figureTellPlace(Task* task) {
    enemyOf(task)->field_4 = &rootOf(task).coord;
}
