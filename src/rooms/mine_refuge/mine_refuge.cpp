// The mine's refuge: somebody has lived here. It has a telephone, and the circuit panel that powers the
// mine's doors.
#include "actors/shelter_scenes.h"
#include "gameplay/areas/area.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/scripts/cap_player.h"
#include "gameplay/views/wanted_view.h"
#include "main/frame/display.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/sound/sound.h"
#include "main/sound/stagemusic.h"
#include "main/tasks/task.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/lights/mine_lamps.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/panels/close_up.h"
#include "rooms/kit/question.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/services/call.h"
#include "rooms/kit/sounds.h"
#include "rooms/kit/who_is_there.h"
#include "shared/scene/room_child.h"
#include "stages/shelter/shelter_rooms.h"

// --- Its tables

#define ROOM_NAME MineRefuge
#define ROOM_MODULE "mine_refuge"
#define ROOM_MESH "045E4"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 2
#define ROOM_ACTION_TRIGGERS 9
#define ROOM_FLOOR_CLASS 1
#define ROOM_POINT_LIGHTS 3
#define ROOM_VIEWS(view) view(1) view(2, 160, 9) view(3, 160, 9) view(4) view(5) view(6) view(7)
#define ROOM_THINGS 7 // Two plugs of the panel, the telephone, medicine twice, rounds
#include "rooms/kit/room_tables.h"

namespace {

enum Sound : s32 {
    SOUND_TAKES_RECEIVER = 0x54060003,
    SOUND_RINGS,
    SOUND_ANSWERS,
    SOUND_HANGS_UP,
    SOUND_PANEL_OPENS,
    SOUND_PANEL_SHUTS,
};

// --- The circuit panel. What she uses while it is open goes to it.

constexpr u8 ACTION_PANEL = 1;
constexpr s32 CAPTION_BETTER_NOT = 10, CAPTION_POWER_LOST = 15;
constexpr s32 FAR_DOOR_OPEN = 1;
enum PowerLoss : s32 { POWER_IS_LOST = 1, POWER_LOSS_TOLD };

Task* _gCircuitPanelTask; // null while none is open

/// One a frame; the others only take their frame.
enum PanelStep : s32 { PANEL_LOOKS, PANEL_WAITS, PANEL_OPENS, PANEL_IS_OPEN, PANEL_SHUTS = 5 };

void _circuitPanelTask(Task* task) {
    switch (task->state) {
    case PANEL_LOOKS:
        if (gameFlagGetNibble(GAME_FLAG_MINE_REFUGE_SCENE_STATE) == POWER_IS_LOST) {
            gameFlagSetNibble(GAME_FLAG_MINE_REFUGE_SCENE_STATE, POWER_LOSS_TOLD);
            capRunCommandWithTransition(CAPTION_POWER_LOST);
        }
        break;
    case PANEL_WAITS:
        if (capIsBusy()) {
            return; // its end would take the panel's picture away
        }
        break;
    case PANEL_OPENS:
        sndEvtRequestScriptStart(SOUND_PANEL_OPENS);
        _gCircuitPanelTask = taskSpawnFromTableOnDefaultList(gActor548100PanelTaskDesc, 0, 0, 0);
        if (!_gCircuitPanelTask) {
            playerActorSetScriptedControl(1); // which the panel would do at its end
        }
        break;
    case PANEL_IS_OPEN:
        if (_gCircuitPanelTask && !taskPollKill(_gCircuitPanelTask, nullptr)) {
            return;
        }
        _gCircuitPanelTask = nullptr;
        break;
    case PANEL_SHUTS:
        sndEvtRequestScriptStart(SOUND_PANEL_SHUTS);
        taskKill(task);
        return;
    }
    task->state++;
}
TaskDesc _gPanelTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, _circuitPanelTask);

s32 _act(const DirectionActionRequest& action) {
    if (action.actionId != ACTION_PANEL) {
        return 0;
    }
    if (gameFlagGetNibble(GAME_FLAG_MINE_SECRET_PASSAGE_STATE) == FAR_DOOR_OPEN) {
        capRunCommandWithTransition(CAPTION_BETTER_NOT);
        return 0;
    }
    gameFlagSetNibble(GAME_FLAG_MINE_CAVERN_FAR_DOOR_TRIED, 0);
    playerActorSetScriptedControl(0);
    roomChildSpawn(_gPanelTaskDesc, 0, 0);
    return 0;
}

s32 _useKeyItem(s32 item, s32 argument) {
    return _gCircuitPanelTask
               ? taskMessageDispatch(_gCircuitPanelTask, ROOM_MESSAGE_USE_KEY_ITEM, item, argument)
               : s32{ROOM_KEY_ITEM_USE_REFUSED};
}

// --- The telephone

constexpr s32 COMMAND_TELEPHONE = 1;
constexpr s8 VIEW_CALL = 6;

RoomCutsceneRec _gCallRecord;

/// In the mine the room itself has what is said, later the list of all telephones.
void _call(s8 view, s32 startSound) {
    constexpr s32 CALL_IN_MINE = 15;
    const bool isInMine = gameFlagGetNibble(GAME_FLAG_STORY_DIALOGUE_INDEX) == CALL_IN_MINE;
    _gCallRecord = {.view = view,
                    .capSlot = isInMine ? s8{14} : ROOM_CALL_OF_THE_STORY,
                    .capFile = isInMine ? s8{0} : s8{1},
                    .startSound = startSound,
                    .endSound = SOUND_HANGS_UP,
                    .afterSceneSound = SOUND_ANSWERS,
                    .sceneSound = SOUND_RINGS};
    roomCall(_gCallRecord, isInMine ? 1 : 5);
}

constexpr RoomQuestion _gCallQuestion = {
    .caption = 13, .yes = 5, .playback = CAP_PLAYBACK_IN_PLACE, .refused = closeUpEnd};

void _callTask(Task* task) {
    const u8 before = static_cast<u8>(task->spawnArg1.value);
    if (roomAsk(task, _gCallQuestion)) {
        gameFlagSetNibble(GAME_FLAG_MINE_REFUGE_PROMPT_ACCEPTED, 1);
        _call(static_cast<s8>(-before), 0); // its picture is there already
        taskKill(task);
    }
}
TaskDesc _gCallTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, _callTask);

s32 _obey(s32 command) {
    if (command != COMMAND_TELEPHONE) {
        return 0;
    }
    if (gameFlagGetNibble(GAME_FLAG_MINE_REFUGE_PROMPT_ACCEPTED)) {
        _call(VIEW_CALL, SOUND_TAKES_RECEIVER);
        return 0;
    }
    const u8 before = wantedView();
    if (roomChildSpawn(_gCallTaskDesc, before, 0)) {
        closeUpBegin(VIEW_CALL);
        sndEvtRequestScriptStart(SOUND_TAKES_RECEIVER);
    }
    return 0;
}

// --- The room's task

constexpr RoomSound _gSounds[] = {
    {.cue = 12, .sound = 0x5406000C}, {.cue = 103, .sound = 0x5406000D}, {.cue = 99, .sound = 0x5406000F}};

void _start(Task*) {
    _gCircuitPanelTask = nullptr;
    gStageCountdownMusicEntry = 1;
    gCapRoomCompletionSoundsEnabled = 1;
}

constexpr RoomLogic _gRoom = {.doors = onMessage<openDoors<resolveInShelter>>,
                              .action = onMessage<_act>,
                              .command = onMessage<_obey>,
                              .keyItem = onMessage<_useKeyItem>,
                              .sound = onMessage<playCue<_gSounds>>,
                              .start = _start};

// --- Its lamp, the telephone's light, and the green one of the panel while it is switched on

constexpr SVECTOR _gGlowPoints[] = {{1910, -1850, 990, 0}, {769, -798, 2640, 0}};
constexpr SVECTOR _gPanelLight = {2731, -1261, 4325, 0};
constexpr GlowRow _gGlows[] = {
    mineLamp(0, viewSet(2)),
    {.view = 2, .shape = GLOW_DIAMOND, .point = 1, .scale = 64, .pulse = 96},
    {.view = VIEW_CALL, .shape = GLOW_PULSING_DISC, .point = 1, .scale = 128, .pulse = 96},
};

/// Three discs, each twice as large and half as bright. In odd frames its green wraps around, and so it
/// flickers.
void _drawGreenGlow(s32 radiusScale, s32 green) {
    constexpr s32 LAYERS = 3, RADIUS = 64, FLICKER = 32;
    const s32 more = gDisplayState.animFrame & 1 ? FLICKER : 0;
    s32 size = radiusScale * RADIUS;
    u8 rgb[3] = {static_cast<u8>(more), static_cast<u8>(green + more), static_cast<u8>(more)};
    for (s32 layer = 0; layer != LAYERS; layer++) {
        glowDrawDisc(_gPanelLight, size, rgb, 16);
        size *= 2;
        for (u8& channel : rgb) {
            channel /= 2;
        }
    }
}

void _drawPanelLight(Task*) {
    if (!gameFlagGetNibble(GAME_FLAG_MINE_POWER_PANEL_SWITCHED_ON)) {
        return;
    }
    if (isViewIn(viewSet(3))) {
        _drawGreenGlow(48, 0xF0);
    } else if (isViewIn(viewSet(4, 5))) {
        _drawGreenGlow(96, 0xD0);
    }
}

constexpr RoomEffects _gEffects = {.glows = _gGlows, .points = _gGlowPoints, .update = _drawPanelLight};

} // namespace

ROOM_LOGIC(mineRefugeRoomTask, _gRoom);

ROOM_EFFECTS(mineRefugeDrawGlowsTask, _gEffects);

// --- What the stage's tables name

// From the gorge
DirectionWarpEntry gMineRefugeWarpEntries[1] = {
    {.player = {.x = 1472, .z = 288},
     .companion = {.x = 1472, .z = 288},
     .arrivalSound = 0x54060002,
     .departureSound = 0x54060001,
     .initialView = 2},
};
CY_LOCATION_TABLE(gMineRefugeWarpEntries);

namespace {

/// The panel's module is loaded with the room.
auto _gPanelResources = resources(
    {{.entryId = 101, .fileNumber = 481, .fileGroupIndex = 4, .taskTable = gActor548100PanelTaskDesc}});

} // namespace

ROOM_VARIANTS(gMineRefugeAreaVariants, {1, gNobody, _gPanelResources});
