// From the scene before the observatory into it: a movie shows the way.
#include "gameplay/doors/leave_room.h"
#include "main/memory/places.h"
#include "main/tasks/task.h"
#include "rooms/kit/movie.h"
#include "stages/shelter/rooms.h"

namespace {

constexpr GameLocationKey OBSERVATORY = {
    .roomState = 1, .area = area::VerdanceObservatory, .stage = STAGE_VERDANCE, .warp = 1};
constexpr RoomMovie _gMovie = {.view = 100, .before = 31, .end = [] { roomLeave(OBSERVATORY); }};

void _shelterR49EnterObservatoryTask(Task* task) {
    roomMoviePlay(_gMovie);
    taskKill(task);
}

} // namespace

TaskDesc gShelterR49ObservatoryTransitionTasks[] = {
    taskRow(TASK_PRIORITY_PROP, _shelterR49EnterObservatoryTask), TASK_ROW_END};
