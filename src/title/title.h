#pragma once

#include "main/task_types.h"

enum TitleStartupRow : s32 {
    TITLE_STARTUP_INTRO = 0,
    TITLE_STARTUP_PICTURE = 1,
};
extern TaskDesc gTitleStartupTaskDescriptors[];

/// The way from the cold start to the intro.
void _bootStartTitleTask(Task* task);
/// The menu. It keeps its selection from one time to the next.
void titleTask(Task* task);
