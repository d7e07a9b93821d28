// The views of the pods' upper station by name, and the finishes that both stations have.
#pragma once

#include "discmake/content/rooms/kit/room_plan.h"

namespace pod_access_tunnel {

constexpr Finish HAZARD = {
    .pattern = Pattern::PLANKS, .color = color(196, 156, 48), .other = color(34, 34, 36), .size = 160};
constexpr Finish POD_WHITE = {.color = color(196, 204, 204), .gloss = 0.4f};
constexpr Finish POD_GLASS = {.color = color(44, 76, 92), .gloss = 0.7f};

enum View : u8 {
    VIEW_DOOR = 2,
    VIEW_BEND,
    VIEW_PODS,
    VIEW_POD, // from near by
    VIEW_EAST = 7,
    // Those of the vision: she, the tunnel, the girl, the shaft
    VIEW_SHE,
    VIEW_TUNNEL,
    VIEW_GIRL,
    VIEW_SHAFT,
};

/// The pod stands in a shaft, whose `edge` is its northern end. Nobody walks round it.
struct PodShaft {
    PlanPoint pod;
    float west, east, south, edge;
};
void addPod(RoomPlan& room, const PodShaft& shaft);

/// What is said in it, a cue for each step.
std::vector<CaptionText> visionTexts();

} // namespace pod_access_tunnel
