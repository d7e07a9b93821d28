// The boxes that stand in the rooms as models: their lids open before the screen does.
#pragma once

#include "main/tasks/task_types.h"

void itemPickupContainerLidTask(Task* task);
