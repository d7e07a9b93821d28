// Whether the game's tables know a location.
#pragma once

#include "vantic/types.h"

/// Tests where every door leads; gives the number of problems.
s32 cyLocationAuditTriggers();
/// 1 when a location that a developer asked for exists; else 0 after a message that names `source`.
s32 cyLocationAcceptDev(const char* source, s32 stage, s32 area, s32 roomState, s32 warp);
