// A bare room of the agency, without tables: nobody comes here. Two buttons lead from it to the plaza.
#include "main/flow/loading.h"
#include "main/flow/loadscreen.h"
#include "main/pads/pad.h"
#include "main/saves/mcsave.h"
#include "main/tasks/task.h"
#include "main/tasks/task_banks.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/room_logic.h"
#include "stages/meridane/meridane_areas.h"
#include "stages/meridane/meridane_rooms.h"

namespace {

// Acts on the frame in which PRESSED goes down while HELD is already held. Only view, area and
// warp of the saved location are replaced: the stage stays as it is, so this works for the plaza
// because both rooms belong to the same stage.
void _checkPlazaReloadShortcut(Task* task) {
    constexpr u16 HELD = 0x0200, PRESSED = 0x0040;
    if (!padIsHeld(HELD) || !padIsPressed(PRESSED)) {
        return;
    }
    GameLocationKey& location = gMcSaveData[0].state.location;
    location.view = 2;
    location.area = area::MeridanePlaza;
    location.warp = 1;
    gameFlowBeginLoadScreen(&location, 0);
    taskSpawnOnDefaultList(TASK_BANK_SYSTEM, SYSTEM_TASK_RELOAD_SESSION, GAME_FLOW_RELOAD_LOAD_SCREEN, 0);
    // With the reload requested, the task ends itself and can't request a second one.
    taskKill(task);
}

constexpr RoomLogic _gRoom = {.doors = onMessage<openDoors<resolveNothing>>,
                              .update = _checkPlazaReloadShortcut};

} // namespace

ROOM_LOGIC(brinR21RoomTask, _gRoom);
