// Where the ground of a plan has several heights: the floor around its pits, and the edges that nobody may
// fall from.
#pragma once

#include "discmake/content/rooms/kit/room_plan.h"

#include <optional>

struct PlanArea {
    float west, east, south, north;
};

/// Whether somebody can walk up its slope.
bool isWalkable(const PlanBank& bank);
/// Ground below the room's floor.
std::vector<PlanBank> planPits(const RoomPlan& room);
std::vector<PlanArea> withoutPits(const RoomPlan& room, const PlanArea& area);

/// The floor without its pits, in pieces of three or four corners that bulge everywhere and go round
/// clockwise.
std::vector<std::vector<PlanPoint>> floorPieces(const RoomPlan& room);

/// Upright, along an edge between two heights: a wall for those below, or a fence for those above.
struct GroundEdge {
    PlanPoint from, to, out; // `out` is the way to the side on which they stand
    float low, high;
    bool isFence;

    bool operator==(const GroundEdge&) const = default;
};
/// The edges where the next ground is too low or too high for a step.
std::vector<GroundEdge> groundEdges(const RoomPlan& room);
/// The ground at a place, and all storeys above it.
std::vector<float> groundLevels(const RoomPlan& room, PlanPoint at);

/// Where she is, and the height of the ground below her.
struct GroundPlace {
    PlanPoint at;
    float ground;
};
/// After a step to a place that is near; nothing when it lies too high or too low.
std::optional<GroundPlace> groundStep(const RoomPlan& room, const GroundPlace& from, PlanPoint to);
