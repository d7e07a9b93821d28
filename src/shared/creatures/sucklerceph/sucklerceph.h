// The sucklerceph, for the modules that bring it.
#pragma once

#include "main/tasks/task_rows.h"

extern TmdSource _gMeridaneForkedRoadSucklercephBody;

void sucklercephTask(Task* sucklerceph);
/// One that its room drops in from above.
void sucklercephDropTask(Task* sucklerceph);

constexpr TaskDesc SUCKLERCEPH =
    taskRowWithModel(TASK_PRIORITY_CREATURE, sucklercephTask, &_gMeridaneForkedRoadSucklercephBody);
