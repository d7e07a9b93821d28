// Walks a creature over the level floor: round a route of points, straight to the heroine, or to her from
// point to point. It eases into its speed and turns by so much a frame at most. The creature moves itself out
// of walls and others afterwards: pushOffWalls(), stepAside().
#pragma once

#include "shared/moves/bodies.h"

#include <span>

struct RoutePoint {
    s16 x, z;
};
constexpr u8 ROUTE_END = 255; // behind the last point of a round

enum RouteGoal : u8 {
    ROUTE_STAYS, // its way: it keeps the one it faces
    ROUTE_TO_HER,
    ROUTE_BY_POINTS, // to the one nearest to her, along the chain
    ROUTE_ROUND,     // over and over
};

struct RouteWalker {
    std::span<const RoutePoint> points;
    std::span<const u8> chain; // the points, each beside those that it leads to
    const u8* round;           // points, up to ROUTE_END. One that stands there twice is passed twice

    RouteGoal goal;
    s16 turnLimit; // a frame
    s16 speed, speedTarget, speedStep;
    s16 scale; // of the model: 4096 is its own size

    u8 roundCursor;
    bool hasArrived; // at a point of its round, in this frame

    // On the chain
    u8 chainCursor, point; // to which it is on its way
    s8 chainStep;
    u8 nearestToIt, nearestToHer; // when it chose its way there
    RouteGoal previousGoal;
};

/// Turns it and takes a step: once a frame.
void routeWalk(GfxCoord& root, RouteWalker& walker);

/// Sets the way it faces, and how large it is; the root of a model holds both.
void faceScaled(GfxCoord& root, s32 yaw, s32 width, s32 height);
inline void faceScaled(GfxCoord& root, s32 yaw, s32 scale) {
    faceScaled(root, yaw, scale, scale);
}

/// Keeps it out of walls, and on floors that rise and fall: it sinks slowly, and is lifted by steps.
void followFloor(GfxCoord& root, const WorldCollisionContact* contacts, s32 contactCount);
template <s32 CONTACTS> void followFloor(GfxCoord& root, const CreatureBody<CONTACTS>& body) {
    followFloor(root, body.contacts, CONTACTS);
}
