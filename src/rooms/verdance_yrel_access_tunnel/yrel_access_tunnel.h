// What Yrel's access tunnel shows for her machines.
#pragma once

#include "main/tasks/task_types.h"

/// Machine 0 or 1 shows in the pictures as whole with 0, as broken with 1.
void verdanceYrelAccessTunnelSetPartDestroyedSprites(u8 machine, u8 isBroken);
