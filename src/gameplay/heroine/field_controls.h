// Walking by the screen's directions instead of the heroine's own, where the player has chosen it.
#pragma once

#include "vantic/types.h"

struct Task;

/// Rewrites her buttons, and the signs of her motion, for the direction that the pad asks for. 1 when there
/// is one, whose yaw it gives.
s32 cyFieldPrepareMovement(Task* task, s16* yaw);
s32 fieldAcceptsMovement(Task* task);
void cyFieldApplyFacing(Task* task, s32 yaw);
