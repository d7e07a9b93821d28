// The views of the pods' upper station by name, and the finishes that both stations have.
#pragma once

#include "discmake/content/rooms/room_plan.h"

namespace pod_access_tunnel {

constexpr Finish HAZARD = {
    .pattern = Pattern::PLANKS, .color = color(196, 156, 48), .other = color(34, 34, 36), .size = 160};
constexpr Finish DOOR = {.pattern = Pattern::PANELS,
                         .color = color(92, 100, 108),
                         .other = color(190, 150, 50),
                         .size = 1050,
                         .gloss = 0.25f};
constexpr Finish POD_WHITE = {.color = color(196, 204, 204), .gloss = 0.4f};
constexpr Finish POD_GLASS = {.color = color(44, 76, 92), .gloss = 0.7f};
constexpr Finish CRATE = {
    .pattern = Pattern::PLANKS, .color = color(92, 98, 70), .other = color(60, 66, 46), .size = 210};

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

/// What is said in it, a cue for each step.
std::vector<CaptionText> visionTexts();

} // namespace pod_access_tunnel
