// The test room as cloaked golems know it. In its northern half she is charged at from the south, elsewhere
// she is seized.
#pragma once

#include "main/tasks/task_types.h"

extern TaskDesc gTestRoomKnight, gTestRoomBishop;
