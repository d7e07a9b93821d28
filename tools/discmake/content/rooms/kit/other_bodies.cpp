/*
 * Fills space with balls wherever a body that doesn't stand upright may be. otherBodies reads the
 * room's placements and sends them by entryId to the helpers, which all append to one list. Divers
 * are handled once for the whole list, because several may share a round; watchers and giants are
 * handled one by one. Heights grow downwards, so negative ones are above zero.
 */
#include "discmake/content/rooms/kit/other_bodies.h"

#include "actors/actor_00400/diver_room.h"
#include "discmake/content/rooms/kit/room_module.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/verdance/verdance_areas.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <set>

namespace {

/// AreaPlacement::entryId
enum Species : u8 { DIVER = 4, WATCHER = 21, BURNER = 31, OSKVAR = 35 };

using Balls = std::vector<BodyBall>;

// Balls lie less than a radius apart, so they overlap. The end gets none of its own, but the last
// ball still reaches it: a way of 1500 with radius 600 gives 3 balls, at 0, 500 and 1000. A way
// without length gives one.
void _addWay(Balls& balls, Point from, Point to, float radius) {
    const s32 steps = static_cast<s32>(length(to - from) / radius) + 1;
    for (s32 step = 0; step != steps; step++) {
        balls.push_back({between(from, to, static_cast<float>(step) / static_cast<float>(steps)), radius});
    }
}

// --- Divers

constexpr struct {
    u8 stage, area;
    const DiverRounds* rounds;
    // Null where the lake has no such list. Otherwise the first entry is passed over, and the one
    // whose pad is DIVER_SPOTS_END closes the list.
    const SVECTOR* spots;
    const s16* waterY;
} _gLakes[] = {
    {STAGE_VERDANCE, area::VerdanceBridge, &gVerdanceBridgeDiverPatrolRings, gVerdanceBridgeDiverSurfaceSpots,
     &gVerdanceBridgeDiverWaterY},
    {STAGE_VERDANCE, area::VerdancePavilion, &gVerdancePavilionDiverPatrolRings,
     gVerdancePavilionDiverSurfaceSpots, &gVerdancePavilionDiverWaterY},
    {STAGE_VERDANCE, area::VerdanceIsland, &gVerdanceIslandDiverPatrolRings, gVerdanceIslandDiverSurfaceSpots,
     &gVerdanceIslandDiverWaterY},
    {STAGE_VERDANCE, area::VerdanceSubmarineTunnel, &gVerdanceSubmarineTunnelDiverWaypointSets, nullptr,
     &gVerdanceSubmarineTunnelDiverWaterY},
    {STAGE_SHELTER, area::ShelterB2MainCorridor, &gShelterB2MainCorridorDiverPatrolWaypointSets,
     gShelterB2MainCorridorDiverSurfaceSpots, &gShelterB2MainCorridorWaterY},
    {STAGE_SHELTER, area::ShelterB2SepticTank, &gShelterB2SepticTankDiverPatrolRings,
     gShelterB2SepticTankDiverSurfaceSpots, &gShelterB2SepticTankWaterY},
    {STAGE_SHELTER, area::ShelterB4LowerSewer, &gShelterB4LowerSewerDiverPatrolRings,
     gShelterB4LowerSewerDiverSurfaceSpots, &gShelterB4LowerSewerWaterY},
};

/// Of a placement's mode
constexpr s32 HOW = 15, LIES_ASHORE = 0, LIES_WOUNDED = 6;

/// All rounds that somebody swims here, and where he comes up.
void _addDivers(Balls& balls, const RoomPlan& room, std::span<const AreaPlacement> placements) {
    constexpr float RADIUS = 600;
    const auto lake = std::ranges::find_if(
        _gLakes, [&room](const auto& row) { return row.stage == room.stage && row.area == room.area; });
    // A room without a row here gets no divers, whatever its placements say. A new lake needs a
    // row.
    if (lake == std::end(_gLakes)) {
        return;
    }
    // Depths count from the water's surface: with the water at 1000, a waypoint with vy 200 lies
    // at 1200.
    const auto placeOf = [lake](const SVECTOR& at, float depth) {
        return Point{static_cast<float>(at.vx), static_cast<float>(*lake->waterY) + depth,
                     static_cast<float>(at.vz)};
    };
    // A set, so that divers who share a round add its balls only once.
    std::set<s32> rounds;
    for (const AreaPlacement& placement : placements) {
        if (placement.entryId == DIVER && !standsUpright(placement)) {
            // The low four bits tell how he lies or swims, those above them which round he takes:
            // mode 0x15 swims, since 5 is neither ashore nor wounded, and takes round 1. The mask
            // needs DIVER_ROUNDS to be a power of two.
            rounds.insert(placement.mode >> 4 & (DIVER_ROUNDS - 1));
        }
    }
    for (const s32 round : rounds) {
        const SVECTOR* const waypoints = (*lake->rounds)[round];
        for (s32 i = 0; i != DIVER_WAYPOINTS; i++) {
            // The remainder leads the last waypoint back to the first, which closes the round.
            const SVECTOR &from = waypoints[i], &to = waypoints[(i + 1) % DIVER_WAYPOINTS];
            _addWay(balls, placeOf(from, from.vy), placeOf(to, to.vy), RADIUS);
        }
    }
    // Nobody comes up where all divers lie ashore.
    if (lake->spots && !rounds.empty()) {
        for (const SVECTOR* spot = lake->spots + 1; spot->pad != DIVER_SPOTS_END; spot++) {
            balls.push_back({placeOf(*spot, 0), RADIUS});
        }
    }
}

/// Round the gallery, outside its panes
void _addSeaDiver(Balls& balls) {
    // The circle is about 47750 long, so 48 places are some 995 apart: less than the radius, which
    // leaves no gaps.
    constexpr float CIRCLE = 7600, HEIGHT = 3000, RADIUS = 1300;
    constexpr s32 PLACES = 48;
    for (s32 i = 0; i != PLACES; i++) {
        const float turn = 2 * std::numbers::pi_v<float> * static_cast<float>(i) / PLACES;
        balls.push_back({{CIRCLE * std::sin(turn), HEIGHT, CIRCLE * std::cos(turn)}, RADIUS});
    }
}

// --- Giants

void _addBurner(Balls& balls, PlanPoint at) {
    constexpr float RADIUS = 1000, TALL = 6000;
    // The lowest ball touches height 0, whatever the placement's own height. The way of 5000 gives
    // 6 balls, the last near -5167, whose top passes TALL.
    _addWay(balls, {at.x, -RADIUS, at.z}, {at.x, -TALL, at.z}, RADIUS);
}

// --- Watchers

/// They look along their yaw. The first digit of their variant tells how far they go to a side.
void _addWatcher(Balls& balls, const AreaPlacement& watcher) {
    constexpr float RADIUS = 280, RANGE = 1000;
    constexpr float IN_FRONT = RADIUS + 10; // a ball that reaches into the wall would be covered by it
    // The mode is an angle here, in the same units as the yaw: 0 goes level to the right, a
    // quarter turn straight along the y axis.
    const float yaw = yawRadians(watcher.yaw), roll = yawRadians(watcher.mode);
    const Point ahead = {std::sin(yaw), 0, std::cos(yaw)}, right = {std::cos(yaw), 0, -std::sin(yaw)};
    const Point aside = right * std::cos(roll) + Point{0, std::sin(roll), 0};
    const Point from =
        Point{static_cast<float>(watcher.x), static_cast<float>(watcher.y), static_cast<float>(watcher.z)} +
        ahead * IN_FRONT;
    // Variant 23 goes 2000 aside, in 8 balls that are 250 apart. Below 10 the way has no length
    // and one ball remains.
    _addWay(balls, from, from + aside * (RANGE * static_cast<float>(watcher.variant / 10)), RADIUS);
}

} // namespace

// Whoever isn't named here counts as upright. A new kind that swims, hangs or is a giant needs a
// case here and its balls in otherBodies.
bool standsUpright(const AreaPlacement& placement) {
    switch (placement.entryId) {
    case DIVER:
        return (placement.mode & HOW) == LIES_ASHORE || (placement.mode & HOW) == LIES_WOUNDED;
    case WATCHER:
    case BURNER:
    case OSKVAR:
        return false;
    default:
        return true;
    }
}

std::vector<BodyBall> otherBodies(const RoomPlan& room) {
    const std::vector<AreaPlacement> placements = placementsInCode(room.stage, room.area);
    Balls balls;
    _addDivers(balls, room, placements);
    for (const AreaPlacement& placement : placements) {
        if (placement.entryId == WATCHER) {
            _addWatcher(balls, placement);
        } else if (placement.entryId == BURNER) {
            // Both places get a column at once, since the balls stand for wherever he may be, not
            // for one moment.
            constexpr PlanPoint BEFORE_DUNMO = {-1870, -6000}; // in its first scene
            _addBurner(balls, {static_cast<float>(placement.x), static_cast<float>(placement.z)});
            _addBurner(balls, BEFORE_DUNMO);
        } else if (placement.entryId == OSKVAR) {
            constexpr float BELLY = 3100;
            // Two balls 2100 apart with radius 3100 merge into one body from -2600 to 5700. The
            // placement's height isn't used.
            for (const float below : {500.0f, 2600.0f}) { // from above one sees him down into the water
                balls.push_back(
                    {{static_cast<float>(placement.x), below, static_cast<float>(placement.z)}, BELLY});
            }
        }
    }
    // Comes from the room alone: no placement has to tell of this diver.
    if (room.stage == STAGE_VERDANCE && room.area == area::VerdanceSubmarineGallery) {
        _addSeaDiver(balls);
    }
    return balls;
}
