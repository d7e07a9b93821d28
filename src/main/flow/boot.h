// Cold start, and the way back to the title.
#pragma once

#include "main/tasks/task_types.h"

void bootInitCd();
void bootInitCdAudio();
void bootResetCd(s32 resetMode);

void bootColdStartTask(Task* task);
void bootReloadTitleTask(Task* task);
