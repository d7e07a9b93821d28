// The foot of the water tower by day: a court about a court, two chasers, and a mechanism that opens the
// inner one for a while.
#include "actors/actors.h"
#include "gameplay/areas/area.h"
#include "gameplay/scripts/cap_player.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/sound/sound.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/task.h"
#include "port/assets/location_rows.h"
#include "rooms/kit/close_up.h"
#include "rooms/kit/effects.h"
#include "rooms/kit/question.h"
#include "rooms/kit/room_child.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/scene.h"
#include "rooms/saltreach_water_tower/run.h"
#include "rooms/saltreach_water_tower/water_tower.h"
#include "stages/saltreach/rooms.h"

// --- Its tables

#define ROOM_NAME SaltreachWaterTower
#define ROOM_MODULE "saltreach_water_tower"
#define ROOM_MESH "04754"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 28
#define ROOM_ACTION_TRIGGERS 24
#define ROOM_FLOOR_CLASS 4
#define ROOM_POINT_LIGHTS 5
// clang-format off
#define ROOM_VIEWS(view) \
    view(1, 160, 9) view(2, 160, 9) view(3, 160, 9) view(4, 160, 9) view(5, 160, 9) view(6, 160, 9) \
    view(7, 160, 9) view(8, 160, 9) view(9, 160, 9) view(10, 160, 9) view(11) view(12) view(13) view(14, 160, 9) \
    view(15) view(16) view(17) view(18, 160, 9) view(19, 160, 9) view(20)
// clang-format on
#define ROOM_WAYS_IN 4
#include "rooms/kit/room_tables.h"

namespace {

using namespace water_tower;

AreaPlacement _gChaserPlacements[] = {
    {.entryId = 16, .variant = 1, .x = -4465, .z = 0, .yaw = 1024},
    {.entryId = 16, .variant = 1, .x = 4200, .z = 3900, .yaw = 2048},
    {.entryId = AREA_ENTRY_END},
};
AreaResource _gChaserResources[] = {
    {.entryId = 16, .fileNumber = 216, .fileGroupIndex = 3, .taskTable = &gActor421600DesertChaserTaskDesc},
    {.entryId = AREA_ENTRY_END},
};
/// After the run, and after Dunmo's story: these know nothing of the court.
AreaPlacement _gLaterPlacements[] = {
    {.entryId = 1, .x = -4300, .z = -800, .yaw = 2048},
    {.entryId = 1, .x = 4500, .z = 3600, .yaw = 2048},
    {.entryId = AREA_ENTRY_END},
};
AreaResource _gLaterResources[] = {
    {.entryId = 1, .fileNumber = 1, .taskTable = &gActor00100DesertChaserTaskDesc},
    {.entryId = AREA_ENTRY_END},
};

// --- The mechanism. Its lamp shines as long as somebody can use it.

constexpr u8 VIEW_MECHANISM = 19;
constexpr s32 BATCH_LAMP = 1;

s32 _mechanism() {
    return gameFlagGetNibble(GAME_FLAG_WATER_TOWER_MECHANISM_STATE);
}
void _showMechanismLamp() {
    sceneHideSprite(VIEW_MECHANISM, BATCH_LAMP, _mechanism() >= BLOCK_IS_OUT);
}

void _mechanismTask(Task* task) {
    constexpr RoomQuestion USE = {.caption = COMMAND_MECHANISM, .yes = 10, .refused = closeUpEnd};
    constexpr s32 SOUND_ACCEPTED = 0x52140009;
    if (!roomAsk(task, USE)) {
        return;
    }
    gameFlagSetNibble(GAME_FLAG_WATER_TOWER_MECHANISM_STATE, BLOCK_IS_OUT);
    sndEvtRequestStageScriptStart(SOUND_ACCEPTED, 0, 0);
    closeUpEnd();
    startRun();
    taskKill(task);
}
TaskDesc _gMechanismTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, _mechanismTask);

s32 _saltreachWaterTowerCommandMessage(s32 command) {
    if (command != COMMAND_MECHANISM) {
        return 0;
    }
    if (_mechanism() >= BLOCK_IS_OUT) {
        capRunCommandWithTransition(command);
    } else {
        _showMechanismLamp();
        closeUpBegin(VIEW_MECHANISM);
        roomChildSpawn(_gMechanismTaskDesc, 0, 0);
    }
    return 0;
}

// --- The room's task

s32 _saltreachWaterTowerRoomActionMsg(const DirectionActionRequest& action) {
    act(action.actionId);
    return 0;
}
s32 _saltreachWaterTowerActorEventMsg() {
    hearLastChaser();
    return 0;
}

constexpr RoomLogic _gSaltreachWaterTower = {.doors = onMessage<resolveDoor>,
                                             .action = onMessage<_saltreachWaterTowerRoomActionMsg>,
                                             .command = onMessage<_saltreachWaterTowerCommandMessage>,
                                             .sound = onMessage<cue>,
                                             .actorEvent = onMessage<_saltreachWaterTowerActorEventMsg>,
                                             .start = [](Task*) { beginRun(); },
                                             .update = [](Task*) { updateRun(); }};

constexpr RoomEffects _gEffects = {.dustViews = viewSet(2, 3, 4, 5, 6, 7, 8, 10, 11, 12, 13, 14, 15, 19, 20)};

} // namespace

ROOM_LOGIC(saltreachWaterTowerRoomTask, _gSaltreachWaterTower);

ROOM_EFFECTS(saltreachWaterTowerUpdateViewEffectGateTask, _gEffects);

AreaVariant gSaltreachWaterTowerAreaVariants[] = {
    {}, {_gChaserPlacements, _gChaserResources}, {_gLaterPlacements, _gLaterResources}};
CY_LOCATION_TABLE(gSaltreachWaterTowerAreaVariants);
/// Rounds that never run out, and medicine
AreaObjectPlace gSaltreachWaterTowerObjectPlaces[3];
ROOM_TABLE("saltreach_water_tower", gSaltreachWaterTowerObjectPlaces);
