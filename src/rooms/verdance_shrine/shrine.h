// The shrine: what its files share.
#pragma once

#include "main/tasks/task_types.h"

namespace shrine {

enum View : u8 {
    VIEW_SOUTH_HALL = 9,
    VIEW_BEFORE_BOARD,
    VIEW_BOARD,
    VIEW_OTHER_STATUE = 13,
    VIEW_WEIGHT,
    VIEW_BEFORE_BOARD_LATER = 17,
};

/// Brings all back to how it was at first.
void resetBoard();
/// True while a statue lies in the way and creatures are out: until she works the board again.
bool isReleased();

extern TaskDesc gBoardTaskDesc;
/// What comes down from the ceiling: the weight that lies in the way, and the statue that stays.
extern TaskDesc gWeightTaskDesc, gStatueTaskDesc;

} // namespace shrine
