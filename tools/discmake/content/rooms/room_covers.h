// What stands in front of her: where a view's camera sees furniture or a lamp post between itself and a place
// to which she comes, the picture's part is drawn once more over her.
#pragma once

#include "discmake/content/rooms/room_ground.h"
#include "discmake/content/rooms/room_module.h"

/// Where she stands while a view shows, by the views' numbers, in the room's first state: a place each two
/// steps.
std::map<u8, std::vector<GroundPlace>> walkedPlaces(const RoomPlan& room);

/// How many sprites the room's code has for a view. What several views share is the first one's.
size_t coversOf(const RoomModule& module, u8 view);
/// What came by itself and may go again: props from there on, and the lamps.
struct SpareThings {
    size_t firstProp;
    bool hasLamps;
};
/// For the views for which the plan names no covers. Where the room's code has too few sprites, what hides
/// her goes away, if it is spare.
void addCovers(RoomPlan& room, const RoomModule& module, const SpareThings& spare);
