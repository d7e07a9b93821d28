// The rows that end a room's lists of who is there.
#pragma once

#include "gameplay/areas/area.h"

constexpr AreaPlacement LAST_PLACEMENT = {.entryId = AREA_ENTRY_END};
constexpr AreaResource LAST_RESOURCE = {.entryId = AREA_ENTRY_END};
