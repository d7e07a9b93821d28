// What the files of the sanctuary's plan share.
#pragma once

#include "discmake/content/rooms/kit/room_plan.h"
#include "main/models/angles.h"

namespace sanctuary_plan {

enum View : u8 {
    VIEW_NORTH = 2,
    VIEW_SOUTH,
    VIEW_FIGHT,
    VIEW_TALK,
    VIEW_ORSK,
    VIEW_MOSAIC_ASIDE = 12,
    VIEW_RADIO = 14,
    VIEW_MOSAIC = 16,
};
enum Caption : u8 {
    CAPTION_KEY = 1,
    CAPTION_FLAMES,
    CAPTION_ARRIVAL,
    CAPTION_BLOCKED,
    CAPTION_RADIO,
    CAPTIONS
};

constexpr PlanPoint ORSK_AT = {-6300, -3300}, OSTRANE_AT = {-6300, -4900};

/// What happens and what is said.
void addScenes(RoomPlan& room);

} // namespace sanctuary_plan
