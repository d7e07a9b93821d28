// The test room as the ivory stalker knows it: the ceiling ends, and she is safe, near the eastern wall.
#pragma once

#include "main/tasks/task_types.h"

extern TaskDesc gTestRoomIvoryStalker;
