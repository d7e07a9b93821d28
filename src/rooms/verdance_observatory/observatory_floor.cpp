// The observatory's polished floor shows the heroine upside down.
#include "rooms/kit/reflection.h"
#include "stages/verdance/rooms.h"

namespace {

void _verdanceObservatoryPlayerReflectionTask(Task* task) {
    planarReflectionRun(task);
}

} // namespace

TaskDesc gVerdanceObservatoryReflectionTaskDescs[] = {
    planarReflectionRow(_verdanceObservatoryPlayerReflectionTask), TASK_ROW_END};
