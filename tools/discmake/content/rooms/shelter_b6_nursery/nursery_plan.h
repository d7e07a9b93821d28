// The nursery's plan: what its parts share, and the dust that the growth room has, too.
#pragma once

#include "discmake/content/rooms/kit/room_plan.h"
#include "discmake/content/rooms/kit/views/drift_pictures.h"
#include "discmake/disc_builder.h"

namespace nursery_plan {

enum View : u8 {
    VIEW_ALARM = 1, // the next one in red light
    VIEW_WIDE,
    VIEW_TELEPHONE,
    VIEW_DARRO,
    VIEW_NEAR_DARRO,
    VIEW_CALL,
    VIEW_TALK,
    VIEW_BOTH,
    VIEW_YREL,
    VIEW_IT_RINGS,
    VIEW_AIMS,
    VIEW_DOOR_BURSTS,
    VIEW_WINDOW,
    VIEW_THEY_COME,
    VIEW_PASSAGE,
    VIEW_ARRIVAL, // of the movie in which they find it
    VIEW_DARRO_STAYS,
    VIEW_PASSAGE_END,
};
constexpr u8 THING_TELEPHONE = 45;
/// The door's leaf, by which the movie finds it.
constexpr Finish LEAF = {.pattern = Pattern::PANELS,
                         .color = color(118, 124, 126),
                         .other = color(72, 78, 84),
                         .size = 525,
                         .gloss = 0.2f};

/// The room's own texts, and those of its scenes.
void addTexts(RoomPlan& room);

/// Puffs and sparks, on the page of the room's effects.
void addDust(DiscBuilder& discs, u8 area, const DriftTint& tint);

} // namespace nursery_plan
