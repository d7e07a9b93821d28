// The observatory's polished floor shows the heroine upside down.
#include "rooms/kit/reflections/reflection.h"
#include "rooms/kit/reflections/reflection_places.h"
#include "stages/verdance/verdance_areas.h"
#include "stages/verdance/verdance_rooms.h"

namespace {

// The views that look at the floor. The reflection's fields list views to leave out, so the set is
// used inverted: view 6 shows the reflection, while views 5 and 12 have neither mirrored figure
// nor picture. A new floor view needs adding only here.
constexpr ViewSet ON_THE_FLOOR = viewSet(6, 7, 8, 9, 10, 11);
constexpr RoomReflections _gReflections = {
    .floor = {.hiddenIn = ~ON_THE_FLOOR, .roomState = 2, .isTrue = true, .mix = REFLECTION_FAINT},
    .pictureX = 320,
    .withoutPicture = ~ON_THE_FLOOR};
ROOM_REFLECTIONS(STAGE_VERDANCE, area::VerdanceObservatory, _gReflections);

void _playerReflectionTask(Task* task) {
    planarReflectionRun(task);
}

} // namespace

TaskDesc gVerdanceObservatoryReflectionTaskDescs[] = {planarReflectionRow(_playerReflectionTask),
                                                      TASK_ROW_END};
