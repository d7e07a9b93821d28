/*
 * Asks which floor the lift should go to, waits for the sound of the ride to end and leaves the
 * room for that floor. shelterLiftAsk() hands its task a pointer to the caller's lift, not a copy,
 * so the lift must outlive the task.
 */
#include "rooms/kit/lift.h"

#include "gameplay/doors/leave_room.h"
#include "main/sound/sound.h"
#include "main/tasks/task.h"
#include "main/tasks/task_rows.h"
#include "mapui/room_variants.h"
#include "rooms/kit/question.h"

namespace {

struct LiftFloor {
    u8 area, warp;
};
/// By the caption's answers.
constexpr s16 FIRST_FLOOR = 11, LAST_FLOOR = 13;
constexpr LiftFloor _gLiftFloors[] = {{9, 3}, {27, 2}, {42, 3}};

void _shelterLiftTask(Task* task) {
    const ShelterLift& lift = *static_cast<const ShelterLift*>(task->spawnArg1.pointer);
    if (!roomAsk(task, {.caption = lift.caption, .yes = FIRST_FLOOR, .yesTo = LAST_FLOOR})) {
        return;
    }
    // Read once and kept; 0 can mark it as unread since the answers start at 11.
    if (!task->state) {
        task->state = capGetVariantKey();
    }
    if (sndScriptHasActiveId(lift.sound)) {
        return;
    }
    // Answer 12 gives row 1: area 27, warp 2.
    const LiftFloor& floor = _gLiftFloors[task->state - FIRST_FLOOR];
    RoomEventMsg passage = {.areaId = floor.area, .warp = floor.warp, .roomState = 1};
    mapShelterRoomVariantResolve(&passage, &passage);
    roomLeave({.roomState = static_cast<u8>(passage.roomState), .area = floor.area, .warp = passage.warp});
    taskKill(task);
}
TaskDesc _gShelterLiftTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, _shelterLiftTask);

} // namespace

void shelterLiftAsk(const ShelterLift& lift) {
    taskSpawnFromTable(&_gShelterLiftTaskDesc, 0, &lift, 0);
}
