/*
 * Asks for a floor in a task, waits until the ride's sound is over and then leaves for the chosen
 * hall. The task's state keeps the key of the answer, 0 while there is none, so that waiting for
 * the sound doesn't read it again.
 */
#include "rooms/kit/scenes/lift.h"

#include "gameplay/doors/leave_room.h"
#include "main/sound/sound.h"
#include "main/tasks/task.h"
#include "main/tasks/task_rows.h"
#include "mapui/room_variants.h"
#include "rooms/kit/question.h"

#include <iterator>

namespace {

struct LiftFloor {
    u8 area, warp;
};
/// By the caption's answers, from the first on.
constexpr LiftFloor _gLiftFloors[] = {{9, 3}, {27, 2}, {42, 3}};
constexpr s16 FIRST_FLOOR = 11;
constexpr RoomAnswers _gFloorAnswers = {FIRST_FLOOR, 12, 13};
static_assert(_gFloorAnswers.count == std::size(_gLiftFloors));

void _liftTask(Task* task) {
    const ShelterLift& lift = *static_cast<const ShelterLift*>(task->spawnArg1.pointer);
    constexpr s16 NOTHING_TO_CHOOSE = 0; // of a text without answers
    const RoomQuestion question = {
        .caption = lift.caption, .yes = lift.isCar ? RoomAnswers{} : _gFloorAnswers, .no = NOTHING_TO_CHOOSE};
    if (!roomAsk(task, question)) {
        return;
    }
    // A key that belongs to no floor clears the state and brings the question back.
    if (!task->state) {
        task->state = capGetVariantKey();
        if (!_gFloorAnswers.has(task->state)) {
            task->state = 0;
            roomAskAgain(task);
            return;
        }
    }
    if (lift.sound && sndScriptHasActiveId(lift.sound)) {
        return;
    }
    // Key 12 gives index 1: area 27 by warp 2.
    const LiftFloor& floor = _gLiftFloors[task->state - FIRST_FLOOR];
    RoomEventMsg passage = {.areaId = floor.area, .warp = floor.warp, .roomState = 1};
    // Input and output are the same record; warp and roomState are read back from it, the area
    // still from the table.
    mapShelterRoomVariantResolve(&passage, &passage);
    roomLeave({.roomState = static_cast<u8>(passage.roomState), .area = floor.area, .warp = passage.warp});
    taskKill(task);
}
TaskDesc _gLiftTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, _liftTask);

} // namespace

void shelterLiftAsk(const ShelterLift& lift) {
    taskSpawnFromTableOnDefaultList(&_gLiftTaskDesc, 0, &lift, 0);
}
