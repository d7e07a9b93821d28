/*
 * Makes a knight and a bishop for the test room: each kind is copied with the haunts below in
 * place of its own, and each task description is copied with a callback that runs the changed
 * kind.
 */
#include "shared/creatures/cloaked_golem/cloaked_golem_fixture.h"

#include "actors/golems.h"
#include "gameplay/areas/room_fixture.h"
#include "shared/creatures/cloaked_golem/cloaked_golem.h"

namespace {

using namespace cloaked_golem;

constexpr Haunt _gHaunts[] = {
    {.isBox = true,
     .x = ROOM_MIDDLE_X,
     .z = ROOM_SOUTH + 500,
     .minX = ROOM_WEST,
     .maxZ = ROOM_NORTH,
     .maxX = ROOM_EAST,
     .minZ = ROOM_NORTH - 700},
    {.radius = 4000, .x = ROOM_MIDDLE_X, .z = ROOM_MIDDLE_Z},
};
constexpr HauntedRoom _gRoom = {_gHaunts};

Kind _here(const Kind& kind) {
    Kind here = kind;
    here.findHaunts = [] { return &_gRoom; };
    return here;
}
// Objects of static storage, as bodyTask takes them as template arguments.
const Kind _gKnight = _here(KNIGHT), _gBishop = _here(BISHOP);

TaskDesc _taskOf(const TaskDesc& golem, TaskFunc run) {
    TaskDesc here = golem;
    here.callback = run;
    return here;
}

} // namespace

TaskDesc gTestRoomKnight = _taskOf(gActor402200GolemTaskDesc, bodyTask<_gKnight>),
         gTestRoomBishop = _taskOf(gActor403900GolemTaskDesc, bodyTask<_gBishop>);
