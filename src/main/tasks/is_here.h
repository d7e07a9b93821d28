// Which room the heroine is in.
#pragma once

#include "main/tasks/session.h"

/// Whether it is this one: isHere(STAGE_MERIDANE, area::MeridanePatio).
inline bool isHere(u8 stage, u8 area) {
    return gGameSession->location.stage == stage && gGameSession->location.area == area;
}
