// The sea diver in the test room: it has come in already, and lies in a pool in the middle of its floor.
#pragma once

#include "main/tasks/task_types.h"

extern TaskDesc gTestRoomSeaDiver;
