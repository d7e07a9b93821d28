// Which room a place is in, and the heroine.
#pragma once

#include "main/tasks/session.h"

inline bool isAt(const GameLocationKey& location, u8 stage, u8 area) {
    return location.stage == stage && location.area == area;
}

/// Whether she is in this one: isHere(STAGE_MERIDANE, area::MeridanePatio).
inline bool isHere(u8 stage, u8 area) {
    return isAt(gGameSession->location, stage, area);
}
