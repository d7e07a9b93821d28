// How a scavenger looks for a clear way: a line to its quarry, or the gaps all around it. What a line meets
// is known in the next frame.
#include "actors/actor_01600/actor_01600.h"
#include "main/models/angles.h"

#include "vantic/libgte.h"

#include <algorithm>
#include <cstdlib>

namespace actor_01600 {

namespace {

enum SearchPhase : u8 { SEARCH_AIMS, SEARCH_CHECKS, SEARCH_SWEEPS };

constexpr s32 SWEEP_STEP = 113, SWEEP_REACH = 2000;
constexpr s32 WIDE = 1024;

void _aim(WaySearch& way, s32 distance, s32 yaw) {
    constexpr s32 FARTHEST = 16000;
    const s32 reach = std::min(distance, FARTHEST);
    SVECTOR& end = way.probe.shape.ends[1];
    end = {static_cast<s16>(rsin(yaw) * reach >> 12), 0, static_cast<s16>(rcos(yaw) * reach >> 12), 0};
    worldCollisionClearContacts(way.probe.contacts);
}

/// The line that was looked along ended at `yaw`. Sweeping on, gaps open and close.
void _note(WaySearch& way, s32 yaw, bool isFree) {
    if (isFree && !way.isInGap && way.gapCount < std::size(way.gaps)) {
        way.gaps[way.gapCount].from = static_cast<s16>(yaw);
        way.isInGap = true;
    }
    if (isFree && way.isInGap) {
        way.gaps[way.gapCount].to = static_cast<s16>(yaw);
    } else if (!isFree && way.isInGap) {
        way.isInGap = false;
        way.gapCount++;
    }
}

/// The middle of a narrow gap, the nearer side of a wide one.
s32 _wayThrough(s32 from, s32 to, s32 wanted) {
    if (to - from < WIDE) {
        return (from + to) / 2;
    }
    return std::abs(yawDifference(from, wanted)) < std::abs(yawDifference(to, wanted)) ? from : to;
}

/// Through the gap nearest to where it wants to go, but not straight back when there is another.
s32 _choose(const WaySearch& way, s32 wanted) {
    constexpr s32 BACK_FROM = 1920, BACK_TO = 2176;
    s32 best = -1, bestTurn = FULL_TURN;
    for (s32 i = 0; i < way.gapCount; i++) {
        const s32 middle = (way.gaps[i].from + way.gaps[i].to) / 2;
        const bool isBack = middle >= BACK_FROM && middle <= BACK_TO;
        const s32 turn = std::abs(yawDifference(middle, wanted));
        if ((!isBack || way.gapCount == 1) && turn < bestTurn) {
            best = i;
            bestTurn = turn;
        }
    }
    best = std::max(best, 0);
    return yawDifference(0, _wayThrough(way.gaps[best].from, way.gaps[best].to, wanted));
}

WayAnswer _sweep(WaySearch& way, s32 wanted) {
    _note(way, way.yaw, !touchesAnything(way.probe));
    way.yaw += SWEEP_STEP;
    if (way.yaw < FULL_TURN) {
        _aim(way, SWEEP_REACH, way.yaw);
        return WAY_UNKNOWN;
    }
    way.gapCount += way.isInGap;
    way.isInGap = false;
    if (way.gapCount == 0) {
        return WAY_BLOCKED;
    }
    way.wanted = static_cast<s16>(_choose(way, wanted));
    return WAY_FOUND;
}

} // namespace

void wayBegin(Work& scavenger) {
    WaySearch& way = scavenger.way;
    way.phase = SEARCH_AIMS;
    way.gapCount = 0;
    way.isInGap = false;
    worldCollisionClearContacts(way.probe.contacts);
    way.probe.body.flags |= WORLD_COLLISION_BODY_GRID_ENABLED;
}

void wayEnd(Work& scavenger) {
    scavenger.way.probe.body.flags &= static_cast<u16>(~WORLD_COLLISION_BODY_GRID_ENABLED);
}

WayAnswer waySearch(Work& scavenger, const Quarry& quarry) {
    WaySearch& way = scavenger.way;
    switch (way.phase) {
    case SEARCH_AIMS:
        _aim(way, quarry.distance, quarry.yaw);
        way.phase = SEARCH_CHECKS;
        return WAY_UNKNOWN;
    case SEARCH_CHECKS:
        if (!touchesAnything(way.probe)) {
            way.wanted = static_cast<s16>(quarry.yaw);
            return WAY_FOUND;
        }
        way.phase = SEARCH_SWEEPS;
        way.yaw = 0;
        _aim(way, SWEEP_REACH, 0);
        return WAY_UNKNOWN;
    default:
        return _sweep(way, quarry.yaw);
    }
}

bool wayIsBlocked(Work& scavenger, const Quarry& quarry) {
    WaySearch& way = scavenger.way;
    const bool isBlocked = touchesAnything(way.probe);
    way.probe.body.flags |= WORLD_COLLISION_BODY_GRID_ENABLED;
    _aim(way, quarry.distance, quarry.yaw);
    return isBlocked;
}

} // namespace actor_01600
