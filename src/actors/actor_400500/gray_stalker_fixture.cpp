/*
 * Builds the task descriptor that puts the gray stalker into the test room. A compile-time Ground
 * table holds the room's zones, the two lines it crawls along and the places it starts from. The
 * descriptor is a copy of the creature's own in which only the callback changes, to one bound to
 * that table.
 */
#include "actors/actor_400500/gray_stalker_fixture.h"

#include "actors/actor_400500/actor_400500.h"
#include "actors/beasts.h"
#include "gameplay/areas/room_fixture.h"

namespace {

using namespace actor_400500;

constexpr s16 X = ROOM_EAST - 1300, Z = ROOM_SOUTH + 700, CEILING = -3000;

// Neighbouring zones end and begin one unit apart, as X - 600 and X - 599 do, so no point lies in
// two of them.
constexpr Ground _gRoom = {
    .zones = {{},
              {ROOM_WEST + 600, X - 600, ROOM_SOUTH, Z + 700},
              {X - 599, ROOM_EAST, ROOM_SOUTH, Z + 700},
              {-200, ROOM_EAST, Z + 701, ROOM_NORTH - 400},
              {ROOM_WEST, ROOM_WEST + 599, ROOM_SOUTH, Z + 700},
              {ROOM_WEST, -201, Z + 701, ROOM_NORTH},
              {-200, ROOM_EAST, ROOM_NORTH - 399, ROOM_NORTH}},
    .lineX = X,
    .lineZ = Z,
    .ceilingY = CEILING,
    .floorY = 0,
    .begins = {ROOM_WEST + 500, CEILING, Z},
    .paces = {{X, 0, Z}, {ROOM_WEST, 0, Z}},
    .arrivals = {{{ROOM_MIDDLE_X, CEILING, Z}, 1024}, {{X, CEILING, Z}, 0}, {}},
    .lurks = {X, CEILING, ROOM_SOUTH},
    .lurksUntilZ = ROOM_SOUTH + 1200,
};

TaskDesc _taskHere() {
    TaskDesc here = gActor400500TaskDesc;
    here.callback = enemyTask<TASK_FUNCS<_gRoom>>;
    return here;
}

} // namespace

TaskDesc gTestRoomGrayStalker = _taskHere();
