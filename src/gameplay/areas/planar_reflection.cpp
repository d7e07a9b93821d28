// In rooms with a mirror or a shining floor: starts what draws the heroine's reflection there.
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "main/tasks/task_rows.h"

TaskRoutine meridaneSquarePlayerReflectionTask, meridaneEastElevatorHallPlayerReflectionTask,
    meridaneWestElevatorHallPlayerReflectionTask, saltreachMotelRoom6PlayerReflectionTask,
    saltreachNightMotelRoom6PlayerReflectionTask;

namespace {

/// Stage and area, from the highest byte down. The task's own fields are the room's.
u32 gPlanarReflectionLocationKey;

constexpr u32 _locationKey(u32 stage, u32 area) {
    return stage << 24 | area << 16;
}

TaskFunc _reflectionOf(u32 locationKey) {
    switch (locationKey) {
    case _locationKey(1, 1):
        return meridaneSquarePlayerReflectionTask;
    case _locationKey(1, 2):
        return meridaneEastElevatorHallPlayerReflectionTask;
    case _locationKey(1, 17):
        return meridaneWestElevatorHallPlayerReflectionTask;
    case _locationKey(2, 30):
        return saltreachMotelRoom6PlayerReflectionTask;
    case _locationKey(3, 30):
        return saltreachNightMotelRoom6PlayerReflectionTask;
    default:
        return nullptr;
    }
}

} // namespace

void planarReflectionDispatchPlayerTask(Task* task) {
    if (task->state == 0) {
        const GameLocationKey& location = gGameSession->location;
        gPlanarReflectionLocationKey = _locationKey(location.stage, location.area);
    }
    if (const TaskFunc reflection = _reflectionOf(gPlanarReflectionLocationKey)) {
        reflection(task);
    } else {
        taskKill(task);
    }
}
