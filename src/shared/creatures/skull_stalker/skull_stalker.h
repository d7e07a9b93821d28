// The skull stalker, for the modules that bring it.
#pragma once

#include "main/tasks/task_rows.h"

extern TmdSource _gMeridaneForkedRoadSkullStalkerBody;

void skullStalkerTask(Task* skull);

constexpr TaskDesc SKULL_STALKER =
    taskRowWithModel(TASK_PRIORITY_CREATURE, skullStalkerTask, &_gMeridaneForkedRoadSkullStalkerBody);
