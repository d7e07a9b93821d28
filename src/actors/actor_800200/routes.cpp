// The ways along which Brask leads the heroine: from waypoint to waypoint, waiting for her where she falls
// behind. Which one he takes is told by the story's schedule for him, and by the room.
#include "actors/actor_800200/actor_800200.h"

#include "gameplay/items/item_inventory.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "shared/moves/steering.h"
#include "stages/areas.h"
#include "vantic/os.h"

#include <span>

namespace actor_800200 {

namespace {

// Steers Brask whenever idle() runs on his task. idle() takes his schedule from the spawn argument
// and lets him roam, lets him wait, or finds the route for schedule and area and hands it to
// _follow(). There stateAux tells the phase of the route, while companionWork keeps waypointIndex
// and routeComplete. _begin() leads to _go(), _go() to _arrive() once he is within 512 units, and
// _arrive() to the next waypoint, to _wait() or to _end(). Walking, turning, barking and showing
// are states entered from here, and the route goes on when idle() runs again.
struct Waypoint {
    s32 x, z;
};

// When his nose shows her the way
constexpr u8 ACTS_FIRST = 1;      // before he sets off
// Counts only where he goes on at once. After a wait _wait() looks at ACTS_AFTER_WAIT instead, so
// a route that shall have both needs both bits.
constexpr u8 ACTS_ON_THE_WAY = 2; // at each waypoint but the last
constexpr u8 ACTS_AFTER_WAIT = 4; // when she has come
// Asked in _end(), also when _begin() finds him at the end already. With liesAtTheEnd the bit has
// no effect, as _end() returns before it.
constexpr u8 ACTS_LAST = 8;

// _routeOf() takes a row with this value in whatever area he is.
constexpr u8 ANY_AREA = 0;
// Can't equal an index: _go() compares it with a u8, and both are widened to int, where -1 stays
// below 0.
constexpr s8 RUNS_ALL_THE_WAY = -1;

// What a row leaves out keeps its default: he runs, doesn't wait for her, shows nothing and stays
// standing at the end.
struct Route {
    u8 schedule, area;
    std::span<const Waypoint> waypoints;
    // An index from 0. With 3 in the factory he runs to the first three waypoints and walks to the
    // fourth, at {4530, 1500}.
    s8 walksTo = RUNS_ALL_THE_WAY; // this waypoint
    // At a waypoint he waits for her when she is farther than the first, until she is nearer than the second.
    s32 waitsFrom = 0, goesOnWithin = 0;
    u8 acts = 0;
    bool needsWireRope = false; // in the junk yard, to go on from the last waypoint but one
    bool liesAtTheEnd = false;  // and doesn't wait when she has overtaken him
};

constexpr Waypoint FACTORY[] = {{5000, 3760}, {2970, 3020}, {3400, 1640}, {4530, 1500}};
constexpr Waypoint FACTORY_GATE[] = {{940, 2320}};
// For SaltreachDriveway in the table, while FACTORY_GATE is for SaltreachGarage.
constexpr Waypoint FACTORY_YARD[] = {{200, 1650}};
// At index 2, {1720, 1480}, he is held until she has the wire rope.
constexpr Waypoint JUNK_YARD[] = {{13000, 3740}, {7530, 2720}, {1720, 1480}, {5100, 1250}};
constexpr Waypoint JUNK_YARD_GATE[] = {{15400, 3850}, {21210, 3390}, {21640, 3000}};
constexpr Waypoint WATER_TOWER[] = {{4100, -350}, {200, -1050}, {-1900, 600}};
constexpr Waypoint BREEZEWAY[] = {{11340, 1450}, {7940, 1590}};
constexpr Waypoint FACTORY_BY_NIGHT[] = {{1530, 2560}, {1100, 7060}};
constexpr Waypoint PARKING_GARAGE[] = {{4600, -320}, {5200, -1540}, {9100, -1560}};
constexpr Waypoint VEHICULAR_AIRLOCK[] = {{-9350, -1248}, {-5070, 230}, {-4960, 1380}};
constexpr Waypoint GARAGE_PASSAGE[] = {{3130, 0}};
constexpr Waypoint HELIPORT[] = {{8512, 2880}, {10130, 2880}};
constexpr Waypoint AIRLOCK[] = {{-4740, 4740}, {2170, 4660}, {2100, 3390}};
// He goes as far as z = -6900 and then back to -390, so the order of the points matters and not
// just the places.
constexpr Waypoint MAIN_CORRIDOR[] = {{-800, -2050}, {10, -2950}, {10, -6900}, {10, -1900}, {10, -390}};
constexpr Waypoint ACCESS_TUNNEL[] = {{1780, 7950}, {9850, 7980}, {9710, 6210}, {10380, 6240}};
constexpr Waypoint UNDERGROUND_PARKING[] = {
    {-480, -3700}, {1940, -3640}, {3000, -320}, {1860, -4720}, {1980, -6660}};
// For ShelterB1TransferTunnel in the table.
constexpr Waypoint STERILIZATION_ROOM[] = {{5570, 18}};

/// In the shelter his schedules from 8 on have the same routes.
constexpr u8 SHELTER_SCHEDULE = BRASK_HELIPORT, SHELTER_SCHEDULE_LAST = BRASK_SHELTER_B1;

// Searched from the top, and the first match wins, so a row with ANY_AREA hides later rows of its
// schedule. The row without waypoints makes him finish at once and wait where he is.
constexpr Route _gRoutes[] = {
    {.schedule = BRASK_FACTORY_TO_JUNK_YARD,
     .area = area::SaltreachFactory,
     .waypoints = FACTORY,
     .walksTo = 3,
     .waitsFrom = 3072,
     .goesOnWithin = 2816},
    {.schedule = BRASK_FACTORY_TO_JUNK_YARD, .area = area::SaltreachGarage, .waypoints = FACTORY_GATE},
    {.schedule = BRASK_FACTORY_TO_JUNK_YARD, .area = area::SaltreachDriveway, .waypoints = FACTORY_YARD},
    {.schedule = BRASK_FACTORY_TO_JUNK_YARD,
     .area = area::SaltreachJunkYard,
     .waypoints = JUNK_YARD,
     .walksTo = 3,
     .waitsFrom = 3584,
     .goesOnWithin = 3072,
     .needsWireRope = true},
    {.schedule = BRASK_JUNK_YARD,
     .area = ANY_AREA,
     .waypoints = JUNK_YARD_GATE,
     .waitsFrom = 3584,
     .goesOnWithin = 2560,
     .liesAtTheEnd = true},
    {.schedule = BRASK_DESERT_BY_NIGHT,
     .area = area::SaltreachWaterTower,
     .waypoints = WATER_TOWER,
     .walksTo = 2,
     .waitsFrom = 3072,
     .goesOnWithin = 2304},
    {.schedule = BRASK_DESERT_BY_NIGHT,
     .area = area::SaltreachBreezeway,
     .waypoints = BREEZEWAY,
     .waitsFrom = 3072,
     .goesOnWithin = 2048},
    {.schedule = BRASK_DESERT_BY_NIGHT, .area = area::SaltreachFactory, .waypoints = FACTORY_BY_NIGHT},
    {.schedule = BRASK_DESERT_BY_NIGHT, .area = area::SaltreachDriveway, .waypoints = {}},
    {.schedule = SHELTER_SCHEDULE,
     .area = area::Shelter1fParkingGarage,
     .waypoints = PARKING_GARAGE,
     .acts = ACTS_FIRST | ACTS_ON_THE_WAY},
    {.schedule = SHELTER_SCHEDULE,
     .area = area::Shelter1fVehicularAirlock,
     .waypoints = VEHICULAR_AIRLOCK,
     .walksTo = 1,
     .acts = ACTS_ON_THE_WAY},
    {.schedule = SHELTER_SCHEDULE,
     .area = area::Shelter1fBulwark,
     .waypoints = GARAGE_PASSAGE,
     .acts = ACTS_LAST},
    {.schedule = SHELTER_SCHEDULE,
     .area = area::Shelter1fHeliport,
     .waypoints = HELIPORT,
     .walksTo = 1,
     .waitsFrom = 3072,
     .goesOnWithin = 2304,
     .acts = ACTS_FIRST | ACTS_AFTER_WAIT},
    {.schedule = SHELTER_SCHEDULE,
     .area = area::Shelter1fAirlock,
     .waypoints = AIRLOCK,
     .acts = ACTS_ON_THE_WAY},
    {.schedule = SHELTER_SCHEDULE,
     .area = area::ShelterB1MainCorridor,
     .waypoints = MAIN_CORRIDOR,
     .walksTo = 1,
     .acts = ACTS_ON_THE_WAY | ACTS_LAST},
    {.schedule = SHELTER_SCHEDULE,
     .area = area::ShelterB1AccessTunnel,
     .waypoints = ACCESS_TUNNEL,
     .acts = ACTS_ON_THE_WAY},
    {.schedule = SHELTER_SCHEDULE,
     .area = area::ShelterB1UndergroundParking,
     .waypoints = UNDERGROUND_PARKING,
     .acts = ACTS_FIRST | ACTS_ON_THE_WAY},
    {.schedule = SHELTER_SCHEDULE,
     .area = area::ShelterB1TransferTunnel,
     .waypoints = STERILIZATION_ROOM,
     .acts = ACTS_LAST},
};

// A schedule in the shelter's range is looked up as SHELTER_SCHEDULE, so the shelter's rows are
// written once. Null when no row fits, and then idle() does nothing in that call.
const Route* _routeOf(u8 schedule) {
    const bool isShelter = schedule >= SHELTER_SCHEDULE && schedule <= SHELTER_SCHEDULE_LAST;
    for (const Route& route : _gRoutes) {
        if (route.schedule == (isShelter ? SHELTER_SCHEDULE : schedule) &&
            (route.area == ANY_AREA || route.area == gGameSession->location.area)) {
            return &route;
        }
    }
    return nullptr;
}

/// GameActor::stateAux; a hit or a scene begins it anew, from the same waypoint.
enum RoutePhase : u16 { ROUTE_BEGINS, ROUTE_GOES, ROUTE_WAITS, ROUTE_LIES_DOWN, ROUTE_LIES };

// The wider one is asked in _begin() alone and for the last waypoint alone; the narrower one in
// _go() for the waypoint he is heading to. If he begins 800 from the last he is done, but 800 from
// another he still goes there.
constexpr s32 DONE_WITHIN = 1024, REACHED_WITHIN = 512;

// A waypoint has no height, so the point gets his own.
VECTOR3 _pointOf(const Task* task, const Waypoint& waypoint) {
    return {waypoint.x, playerActorRoot(task).coord.t[1], waypoint.z};
}

bool _isWithin(const Task* task, const Waypoint& waypoint, s32 distance) {
    return groundDistanceTo(playerActorRoot(task), _pointOf(task, waypoint)) <= distance;
}

// stateAux or routeComplete must be settled before this is called, since idle() goes by them once
// the showing is over.
void _act(Task* task) {
    enterState(task, BRASK_ACT).animationState = CLIP_ENDS_PHASE;
    companionPlay(task, BRASK_CLIP_ACT, 3);
}

void _waitForGood(Task* task) {
    enterState(task, BRASK_WAIT);
    companionPlay(task, COMPANION_CLIP_IDLE, 3);
}

// Lying down leaves routeComplete as it is and goes on through stateAux. Otherwise routeComplete
// makes later calls of idle() pass over the route and go to _waitForGood().
void _end(const Route& route, GameActor& actor, Task* task) {
    if (route.liesAtTheEnd) {
        enterState(task, BRASK_IDLE).animationState = CLIP_ENDS_PHASE;
        actor.stateAux = ROUTE_LIES_DOWN;
        companionPlay(task, BRASK_CLIP_LIE_DOWN, 3);
        return;
    }
    actor.companionWork->routeComplete = 1;
    if (route.acts & ACTS_LAST) {
        _act(task);
    } else {
        _waitForGood(task);
    }
}

void _begin(const Route& route, GameActor& actor, Task* task) {
    // empty() has to be asked before back(), which is undefined on an empty span. A route that
    // ends lying isn't cut short here, so he reaches _end() by way of _arrive().
    if (!route.liesAtTheEnd &&
        (route.waypoints.empty() || _isWithin(task, route.waypoints.back(), DONE_WITHIN))) {
        _end(route, actor, task);
        return;
    }
    actor.stateAux = ROUTE_GOES;
    if (route.acts & ACTS_FIRST) {
        _act(task);
    }
}

// --- At a waypoint

bool _isWhereRopeIsNeeded(const Route& route, const GameActor& actor) {
    // Adding to the index, rather than subtracting from size(), can't wrap on a route of one
    // waypoint. For the junk yard's four it holds at index 2.
    return route.needsWireRope && actor.companionWork->waypointIndex + 2u == route.waypoints.size();
}

/// Whether the story holds him there, however near she is.
bool _isHeld(const Route& route, const GameActor& actor) {
    return _isWhereRopeIsNeeded(route, actor) && !inventoryHasCollectedBit(INVENTORY_COLLECTION_ID_WIRE_ROPE);
}

// Ahead means a greater x. That fits JUNK_YARD_GATE, which runs from 15400 to 21640; a route with
// liesAtTheEnd that ran the other way would need another test.
bool _isAheadOfHim(const Task* task) {
    return playerActorPlace().vx > playerActorRoot(task).coord.t[0];
}

void _arrive(const Route& route, GameActor& actor, Task* task) {
    u8& index = actor.companionWork->waypointIndex;
    // The last waypoint is asked first, so he neither waits nor is held there. Otherwise waitsFrom
    // = 0 switches the distance test off, and with 3072 he goes on at once while she is 3071 away.
    if (index + 1u >= route.waypoints.size()) {
        _end(route, actor, task);
    } else if (_isHeld(route, actor) || (route.waitsFrom && distanceToHer(task) >= route.waitsFrom)) {
        actor.stateAux = ROUTE_WAITS;
        // From 0 the first call of _wait() counts to -1, so he barks right away if he can't go on
        // yet.
        actor.stateTimer = 0;
        actor.targetNode = nullptr;
        enterTurn(task);
    } else {
        index++;
        if (route.acts & ACTS_ON_THE_WAY) {
            _act(task);
        }
    }
}

void _wait(const Route& route, GameActor& actor, Task* task) {
    const bool isNear =
        distanceToHer(task) <= route.goesOnWithin || (route.liesAtTheEnd && _isAheadOfHim(task));
    // Where the rope is needed her distance doesn't matter: he goes on as soon as she has it.
    // Elsewhere she must be within goesOnWithin or, if he is to lie down, may also be ahead of
    // him.
    if (!_isHeld(route, actor) && (isNear || _isWhereRopeIsNeeded(route, actor))) {
        actor.companionWork->waypointIndex++;
        actor.stateAux = ROUTE_GOES;
        if (route.acts & ACTS_AFTER_WAIT) {
            _act(task);
        }
    } else if (--actor.stateTimer <= 0) {
        // Up to 127 calls until he barks again.
        actor.stateTimer = Vantic_Rand() & 127;
        actor.targetNode = targetInBattle(task);
        enterBarks(task, 1);
    }
}

void _go(const Route& route, GameActor& actor, Task* task) {
    const u8 index = actor.companionWork->waypointIndex;
    // The index stays in range within a route, because _arrive() and _wait() raise it only at a
    // waypoint that isn't the last.
    const Waypoint& waypoint = route.waypoints[index];
    if (_isWithin(task, waypoint, REACHED_WITHIN)) {
        _arrive(route, actor, task);
        return;
    }
    actor.targetNode = nullptr;
    enterGo(task, _pointOf(task, waypoint),
            index == route.walksTo ? GAME_ACTOR_MOVEMENT_COMPANION_WALK : GAME_ACTOR_MOVEMENT_COMPANION_RUN);
}

void _follow(const Route& route, GameActor& actor, Task* task) {
    switch (actor.stateAux) {
    case ROUTE_BEGINS:
        _begin(route, actor, task);
        break;
    case ROUTE_GOES:
        _go(route, actor, task);
        break;
    case ROUTE_WAITS:
        _wait(route, actor, task);
        break;
    case ROUTE_LIES_DOWN:
        // He stays in this phase until statePhase is set, then changes to the clip for lying.
        // ROUTE_LIES has no case here, so later calls leave him as he is.
        if (actor.statePhase) {
            actor.stateAux = ROUTE_LIES;
            actor.animationState = PLAYER_ACTOR_ANIMATION_FREE;
            actor.statePhase = 0;
            playerActorResetChildSlots(task, BRASK_CLIP_LIE);
        }
        break;
    }
}

/// Without a route he roams, or where the story has him stand still.
bool _roams(u8 schedule) {
    // Of 0 to 15 these are five; 1, 3 and those from 7 on are looked up in _gRoutes.
    return schedule == 0 || schedule == 2 || (schedule >= 4 && schedule <= 6);
}

} // namespace

void idle(Task* task) {
    constexpr s32 SCHEDULE_MASK = 15;
    // Only the low four bits count: 0x28 & 15 is 8.
    const u8 schedule = static_cast<u8>(task->spawnArg1.value & SCHEDULE_MASK);
    GameActor& actor = *gameActorOf(task);
    if (_roams(schedule)) {
        roam(task);
    } else if (actor.companionWork->routeComplete) {
        _waitForGood(task);
    } else if (const Route* const route = _routeOf(schedule)) {
        _follow(*route, actor, task);
    }
}

} // namespace actor_800200
