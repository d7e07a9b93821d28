/*
 * Copies the game's task row and swaps in a callback built for the test room, so that the same
 * spawn and hunt run there within that room's limits.
 */
#include "actors/actor_405800/ivory_stalker_fixture.h"
#include "actors/beasts.h"

#include "actors/actor_405800/actor_405800.h"
#include "gameplay/areas/room_fixture.h"

namespace {

using namespace actor_405800;

// Between ceilingEnds and farEnd lies a strip 900 wide where it hunts on the floor.
constexpr Ground _gRoom = {
    .stage = static_cast<Stage>(ROOM_STAGE),
    .area = ROOM_FIRST,
    .ceilingY = -2500,
    .ceilingEnds = ROOM_EAST - 1300,
    .farEnd = ROOM_EAST - 400,
    .back = {ROOM_WEST + 1200, 0, ROOM_MIDDLE_Z},
    .arrivals = {{{ROOM_MIDDLE_X, 0, ROOM_SOUTH + 1200}, 0}, {{ROOM_WEST + 1200, 0, ROOM_MIDDLE_Z}, 1024}}};

TaskDesc _taskHere() {
    TaskDesc here = gActor405800IvoryStalkerTaskDesc;
    here.callback = enemyTask<TASK_FUNCS<_gRoom>>;
    return here;
}

} // namespace

TaskDesc gTestRoomIvoryStalker = _taskHere();
