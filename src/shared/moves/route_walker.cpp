// Chooses the next point, turns towards it, and takes a step.
#include "shared/moves/route_walker.h"

#include "main/models/angles.h"
#include "main/models/gfx.h"
#include "main/saves/savedata.h"
#include "shared/kit/joints.h"
#include "shared/moves/contact.h"
#include "shared/moves/steering.h"
#include "vantic/libgte.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>

namespace {

// --- Points

/// Squared, on the level.
s64 _apart(const VECTOR3& place, const RoutePoint& point) {
    // In 64 bits, since the square of a difference above 46340 doesn't fit into 32.
    const s64 x = point.x - place.vx, z = point.z - place.vz;
    return x * x + z * z;
}

/// The faster it walks, the earlier.
bool _isAt(const GfxCoord& root, const RouteWalker& walker, u8 point) {
    constexpr s32 NEAR = 300, FRAMES_AHEAD = 4;
    // At a target speed of 101 the radius is 404, at 75 or less it stays 300. The target counts,
    // not the speed it has eased into so far.
    const s64 radius = std::max(walker.speedTarget * FRAMES_AHEAD, NEAR);
    return _apart(placeOf(root.coord), walker.points[point]) < radius * radius;
}

u8 _nearestPoint(const RouteWalker& walker, const VECTOR3& place) {
    // Of points equally near, the first in the list is taken. The list must not be empty, which
    // _choose() checks.
    const auto nearest = std::ranges::min_element(
        walker.points, {}, [&place](const RoutePoint& point) { return _apart(place, point); });
    return static_cast<u8>(nearest - walker.points.begin());
}

// --- Its round

void _goRound(const GfxCoord& root, RouteWalker& walker) {
    walker.hasArrived = _isAt(root, walker, walker.round[walker.roundCursor]);
    // The cursor moves by one entry a frame at most, so a point named three times in a row takes
    // three frames. At the end it wraps in the same frame, before the point is read.
    if (walker.hasArrived && walker.round[++walker.roundCursor] == ROUTE_END) {
        walker.roundCursor = 0;
    }
    walker.point = walker.round[walker.roundCursor];
}

// --- Along the chain

/// It ends with its first and its last point.
void _stepAlongChain(RouteWalker& walker) {
    const s32 last = static_cast<s32>(walker.chain.size()) - 1;
    // Needs a chain with at least one point. At either end the cursor stays where it is instead of
    // turning back.
    walker.chainCursor = static_cast<u8>(std::clamp(walker.chainCursor + walker.chainStep, 0, last));
    walker.point = walker.chain[walker.chainCursor];
}

/// A point may stand in the chain several times: the shortest way counts.
void _plan(RouteWalker& walker) {
    constexpr s32 NO_WAY = 255;
    s32 shortest = NO_WAY;
    const s32 count = static_cast<s32>(walker.chain.size());
    for (s32 end = 0; end != count; end++) {
        // Tries each pair of places where the two nearest points stand. In a chain of 4, 2, 0, 1,
        // 3 the way from 3 to 1 starts at cursor 4 and runs backwards, with a step of -1.
        for (s32 start = 0; start != count; start++) {
            const bool isWay = walker.chain[static_cast<size_t>(end)] == walker.nearestToHer &&
                               walker.chain[static_cast<size_t>(start)] == walker.nearestToIt;
            if (isWay && std::abs(end - start) < shortest) {
                shortest = std::abs(end - start);
                walker.chainCursor = static_cast<u8>(start);
                walker.chainStep = end >= start ? 1 : -1;
            }
        }
    }
    // Without a way the cursor and the step of the last plan stay, and the clamp below still keeps
    // them inside the chain.
    if (shortest == NO_WAY) {
        std::printf("s->root_cnt == 0xff about \n");
    }
    // Goes on from the nearest point at once, so that it doesn't first walk back to one it may
    // have passed.
    _stepAlongChain(walker);
}

void _followChain(const GfxCoord& root, RouteWalker& walker, bool isNew) {
    const u8 its = _nearestPoint(walker, placeOf(root.coord));
    const u8 hers = _nearestPoint(walker, playerActorPlace());
    // A plan holds while both nearest points stay the same. Planning anew in each frame would set
    // the cursor back to the start of the way.
    if (isNew || its != walker.nearestToIt || hers != walker.nearestToHer) {
        walker.nearestToIt = its;
        walker.nearestToHer = hers;
        _plan(walker);
    }
    if (_isAt(root, walker, walker.point)) {
        _stepAlongChain(walker);
    }
}

// --- Its way

/// Half a turn is one to the side that the yaws say.
s32 _turnTo(const GfxCoord& root, s32 x, s32 z) {
    const s32 turn = ratan2(x - root.coord.t[0], z - root.coord.t[2]) - headingOf(root.coord);
    // Yaws of 1900 and -1900 differ by 3800, which becomes -296: the short way. One correction is
    // enough, as two yaws within half a turn of 0 are at most a full turn apart.
    return turn > HALF_TURN ? turn - 2 * HALF_TURN : turn < -HALF_TURN ? turn + 2 * HALF_TURN : turn;
}

/// How far it has to turn.
s32 _choose(const GfxCoord& root, RouteWalker& walker) {
    // Taken before the goal is remembered, so a return to the chain plans anew even if both
    // nearest points are as before.
    const bool isNew = walker.goal != walker.previousGoal;
    walker.previousGoal = walker.goal;
    switch (walker.goal) {
    case ROUTE_STAYS:
        return 0;
    case ROUTE_TO_HER:
        return _turnTo(root, playerActorPlace().vx, playerActorPlace().vz);
    case ROUTE_BY_POINTS:
        // A turn of 0 keeps its heading, but routeWalk() still moves it on at its speed.
        if (walker.points.empty() || walker.chain.empty()) {
            return 0;
        }
        _followChain(root, walker, isNew);
        break;
    case ROUTE_ROUND:
        _goRound(root, walker);
        break;
    }
    const RoutePoint& point = walker.points[walker.point];
    return _turnTo(root, point.x, point.z);
}

} // namespace

void faceScaled(GfxCoord& root, s32 yaw, s32 width, s32 height) {
    // The rotation is written afresh before it is scaled, so the scale doesn't pile up from frame
    // to frame.
    gfxRotMatrixY(&root.coord, yaw, 1);
    if (width != ONE || height != ONE) {
        const VECTOR size = {width, height, width, 0};
        ScaleMatrix(&root.coord, &size);
    }
    root.composeStamp = 0;
}

void routeWalk(GfxCoord& root, RouteWalker& walker) {
    const s32 turn = _choose(root, walker);
    // Frozen turns leave the matrix alone, but the choice of the point above and the speed below
    // go on.
    if (gMcSaveData[0].state.actorTurnsFrozen != 1) {
        const s32 limit = walker.turnLimit;
        faceScaled(root, headingOf(root.coord) + std::clamp(turn, -limit, limit), walker.scale);
    }
    const s32 missing = walker.speedTarget - walker.speed, step = walker.speedStep;
    // The last step is cut to what is missing: at 156 of 160 with a step of 6 it adds 4. The step
    // must not be negative, or the clamp has no range.
    walker.speed = static_cast<s16>(walker.speed + std::clamp(missing, -step, step));
    stepForward(root, walker.speed);
}

void followFloor(GfxCoord& root, const WorldCollisionContact* contacts, s32 contactCount) {
    constexpr s32 SINKS = 16, MOST = 32, SINKS_BY_STEPS = 8;
    SVECTOR push;
    pushOffWalls(root, contacts, contactCount, &push);
    const s32 way = push.vy + SINKS;
    // Down is positive. In the air it sinks by 16, and a push of -16 holds it still. A push of -20
    // lifts it by 4, one of -300 by no more than 32; a way of exactly 32 to either side moves
    // nothing.
    root.coord.t[1] += way > MOST ? SINKS_BY_STEPS : way < -MOST ? -MOST : std::abs(way) == MOST ? 0 : way;
    root.composeStamp = 0;
}
