// The way out of a room: names the next place and asks for the session's reload.
#include "gameplay/doors/leave_room.h"

#include "main/flow/loading.h"
#include "main/frame/display.h"
#include "main/sound/sound.h"
#include "main/tasks/task.h"
#include "main/tasks/task_banks.h"

namespace {

constexpr s32 ALL_SOUNDS = static_cast<s32>(0x80000000);

void _leave(const GameLocationKey& to, s32 how) {
    if (!(how & ROOM_LEAVING_KEEPS_SOUNDS)) {
        sndEvtRequestScriptStop(ALL_SOUNDS, 0);
    }
    GameLocationKey& location = gMcSaveData[0].state.location;
    location.area = to.area;
    location.warp = to.warp;
    location.roomState = to.roomState;
    if (to.stage) {
        location.stage = to.stage;
    }
    const s32 reload = how & ROOM_LEAVING_AFTER_BATTLE ? GAME_FLOW_RELOAD_SKIP_BATTLE_ESCAPE : 0;
    // Not on the list of a menu that is about to close.
    taskSpawnOnDefaultList(TASK_BANK_SYSTEM, SYSTEM_TASK_RELOAD_SESSION, reload, 0);
}

} // namespace

bool sceneIsShownAlone() {
    return gMcSaveData[0].state.demoScene == DEMO_SCENE_ALONE;
}

void roomLeaveByDoor(const GameLocationKey& to) {
    _leave(to, 0);
}

void roomLeave(const GameLocationKey& to, s32 how) {
    if (sceneIsShownAlone()) {
        return;
    }
    gDisplayState.spriteVariant = 1;
    _leave(to, how);
}
