// The way out of a room: names the next place and asks for the session's reload.
#include "gameplay/doors/leave_room.h"

#include "main/frame/display.h"
#include "main/sound/sound.h"
#include "main/tasks/task.h"
#include "main/tasks/task_banks.h"

constexpr s32 ALL_SOUNDS = static_cast<s32>(0x80000000);

void roomLeaveByDoor(const GameLocationKey& to) {
    sndEvtRequestScriptStop(ALL_SOUNDS, 0);
    GameLocationKey& location = gMcSaveData[0].state.location;
    location.area = to.area;
    location.warp = to.warp;
    location.roomState = to.roomState;
    if (to.stage) {
        location.stage = to.stage;
    }
    taskSpawn(TASK_BANK_SYSTEM, SYSTEM_TASK_RELOAD_SESSION, 0, 0);
}

void roomLeave(const GameLocationKey& to) {
    gDisplayState.spriteVariant = 1;
    roomLeaveByDoor(to);
}
