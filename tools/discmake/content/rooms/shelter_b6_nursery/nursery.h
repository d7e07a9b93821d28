// The nursery's plan: what its parts share, and the dust that the growth room has, too.
#pragma once

#include "discmake/content/rooms/room_plan.h"
#include "discmake/disc_builder.h"

namespace nursery_plan {

enum View : u8 {
    VIEW_WIDE = 2,
    VIEW_TELEPHONE,
    VIEW_DARRO,
    VIEW_NEAR_DARRO,
    VIEW_CALL,
    VIEW_BOTH,
    VIEW_THEY_HEAR_IT,
    VIEW_YREL,
    VIEW_IT_RINGS,
    VIEW_AIMS,
    VIEW_DOOR_BURSTS,
    VIEW_WINDOW,
    VIEW_THEY_COME,
    VIEW_PASSAGE,
    VIEW_DARRO_STAYS = 17,
    VIEW_PASSAGE_END,
};
constexpr u8 THING_TELEPHONE = 74;

/// The room's own texts, and those of its scenes.
void addTexts(RoomPlan& room);

/// Puffs and sparks, on the page of the room's effects.
void addDust(DiscBuilder& discs, u8 area);

} // namespace nursery_plan
