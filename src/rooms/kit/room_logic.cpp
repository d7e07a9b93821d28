#include "rooms/kit/room_logic.h"

#include "gameplay/combat/attachment_state.h"
#include "main/frame/display.h"
#include "main/saves/savedata.h"
#include "main/tasks/task.h"

enum RoomTaskState : s32 { ROOM_TASK_START, ROOM_TASK_UPDATE, ROOM_TASK_END };

void roomRun(Task* task, const RoomLogic& room) {
    switch (task->state) {
    case ROOM_TASK_START:
        task->msgTable = room.messages;
        gameSetTaskSlot(task, GAME_TASK_SLOT_ROOM);
        if (room.start) {
            room.start(task);
        }
        task->state++;
        break;
    case ROOM_TASK_UPDATE:
        if (room.update) {
            room.update(task);
        }
        break;
    case ROOM_TASK_END:
        taskKill(task);
        break;
    }
}

bool roomIsQuiet() {
    return gPlayerStatus.hp > 0 && gAttachmentState.mode != ATTACHMENT_MODE_WHEEL_OPEN &&
           !gDisplayState.pendingMode;
}
