// A creature that stands in the way on the fire escape.
#pragma once

#include "main/tasks/task_types.h"

extern TaskDesc gLesserStrangerTaskDesc;
