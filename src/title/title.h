#pragma once

#include "main/tasks/task_types.h"

enum TitleStartupRow : s32 {
    TITLE_STARTUP_INTRO = 0,
    TITLE_STARTUP_PICTURE = 1,
};
extern TaskDesc gTitleStartupTaskDescriptors[];

/// Leads from the cold start to the intro.
void _bootStartTitleTask(Task* task);
/// The menu. Its selection stays from one time to the next, unless the player has the cursor return.
void titleTask(Task* task);
