// Cameras for plans that tell none: wherever she walks, one of them sees her.
#pragma once

#include "discmake/content/rooms/kit/room_module.h"
#include "discmake/content/rooms/kit/room_plan.h"

/// Parts the floor by straight lines, a view for each part. The doors' first views are the code's where it
/// has them.
void addViews(RoomPlan& room, const RoomModule& module);

/// For whoever writes a plan: cameras that see her wherever she walks while a view shows, as its boundaries
/// tell. The best first, each from another side. Takes a finished plan.
std::vector<PlanView> proposeViews(const RoomPlan& room, const PlanView& view, size_t count);

/// Where she walks while the view shows, and how many of these places it doesn't show from her knees to her
/// head.
struct SeenPlaces {
    size_t all = 0, unseen = 0;
};
SeenPlaces seenPlaces(const RoomPlan& room, const PlanView& view);

/// Of each lamp the views in which one sees it, as the game's masks have them: a bit a view. They are as wide
/// as the room needs: u16 or u32.
template <typename Mask = u16> std::vector<Mask> lampViews(const RoomPlan& room);
