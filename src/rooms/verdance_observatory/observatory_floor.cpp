// The observatory's polished floor shows the heroine upside down.
#include "main/memory/places.h"
#include "rooms/kit/reflection.h"
#include "rooms/kit/reflection_places.h"
#include "stages/verdance/rooms.h"

namespace {

constexpr ViewSet ON_THE_FLOOR = viewSet(6, 7, 8, 9, 10, 11);
constexpr RoomReflections _gReflections = {
    .floor = {.hiddenIn = ~ON_THE_FLOOR, .roomState = 2, .isTrue = true, .mix = REFLECTION_FAINT},
    .pictureX = 320,
    .withoutPicture = ~ON_THE_FLOOR};
ROOM_REFLECTIONS(STAGE_VERDANCE, area::VerdanceObservatory, _gReflections);

void _verdanceObservatoryPlayerReflectionTask(Task* task) {
    planarReflectionRun(task);
}

} // namespace

TaskDesc gVerdanceObservatoryReflectionTaskDescs[] = {
    planarReflectionRow(_verdanceObservatoryPlayerReflectionTask), TASK_ROW_END};
