// What the gunblade's blow and its trail share.
#pragma once

#include "main/tasks/task_types.h"

/// The trail of a blow. `weapon` may be null.
void gunbladeSpawnTrail(Task* weapon);
/// The trail turns yellow and bursts with the shell that was set off.
void gunbladeRequestChargeFlash(s32 shell);
