// A generator in the test room, which plays the power plant's part: its life support breaks at once, and once
// it is dead it may go.
#pragma once

#include "main/tasks/task_types.h"

extern TaskDesc gTestRoomGenerator;
