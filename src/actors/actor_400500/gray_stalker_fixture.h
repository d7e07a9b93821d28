// The test room as the gray stalker knows it: a small L with the underpass's height. Coming in by way 1, she
// finds it in the middle of the southern arm; by way 2 in the corner.
#pragma once

#include "main/tasks/task_types.h"

extern TaskDesc gTestRoomGrayStalker;
