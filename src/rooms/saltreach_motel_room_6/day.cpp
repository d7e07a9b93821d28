// Room 6 of the motel by day. Somebody has been here while she was away.
#include "actors/town_scenes.h"
#include "gameplay/areas/area.h"
#include "gameplay/scripts/cap_player.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/task.h"
#include "rooms/kit/reflections/reflection.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/who_is_there.h"
#include "rooms/saltreach_motel_room_6/motel_room_6.h"
#include "stages/saltreach/saltreach_areas.h"
#include "stages/saltreach/saltreach_rooms.h"

// --- Its tables

#define ROOM_NAME SaltreachMotelRoom6
#define ROOM_MODULE "saltreach_motel_room_6"
#define ROOM_MESH "02A1C"
#define ROOM_ACTION_TRIGGERS 4
#define ROOM_THINGS 2 // The telephone, where she can save
#include "rooms/saltreach_motel_room_6/room_6_tables.h"

namespace {

constexpr s32 CAPTION_NOT_YET = 7;
constexpr u8 ACTION_SCENE = 0;

// --- The scene

enum SceneState : s32 { SCENE_BEGINS, SCENE_PLAYS };

void _sceneTask(Task* task) {
    constexpr s32 ROW_SCENE = 1;
    if (task->state == SCENE_BEGINS) {
        // The scene runs as a task of its own. Its pointer is kept in this task's extra state,
        // because the later turns have to ask after it.
        task->extraState.pointer = taskSpawnFromTable(gActor120500EmptyPlacementTaskDesc, ROW_SCENE, 0, 0);
        task->state = SCENE_PLAYS;
        return;
    }
    auto* const scene = static_cast<Task*>(task->extraState.pointer);
    // A scene that could not be spawned leaves a null pointer and counts as over, so this task
    // does not wait for ever.
    if (!scene || taskPollKill(scene, nullptr)) {
        taskKill(task);
    }
}
TaskDesc _gSceneTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, _sceneTask);

// --- Messages

/// She turns back once.
s32 _resolveDoor(const RoomEventMsg& request, RoomEventMsg& reply) {
    // Copied before any test, so that a door which opens leads where the request asked.
    reply = request;
    if (request.areaId != area::SaltreachWaterTower ||
        gameFlagGetNibble(GAME_FLAG_MOTEL_ROOM_6_TOWER_EXIT_TRIED)) {
        return ROOM_VARIANT_TRANSITION_DIRECT;
    }
    // A mere query is refused as well, but it neither shows the caption nor uses up her one
    // refusal. Without this test, asking about the door would already open it for the real
    // attempt.
    if (!request.queryOnly) {
        gameFlagSetNibble(GAME_FLAG_MOTEL_ROOM_6_TOWER_EXIT_TRIED, 1);
        capRunCommandWithTransition(CAPTION_NOT_YET);
    }
    return ROOM_VARIANT_TRANSITION_REFUSED;
}

s32 _act(const DirectionActionRequest& action) {
    // The flag is set as the scene is spawned and not when it ends, so stepping on the trigger
    // again while it plays cannot start a second one.
    if (action.actionId == ACTION_SCENE && !gameFlagGetNibble(GAME_FLAG_MOTEL_ROOM_6_SCENE_SEEN)) {
        gameFlagSetNibble(GAME_FLAG_MOTEL_ROOM_6_SCENE_SEEN, 1);
        taskSpawnFromTable(&_gSceneTaskDesc, 0, 0, 0);
    }
    // Every action gets the answer 1, also a scene that has been seen and the actions that mean
    // nothing here.
    return 1;
}

s32 _obey(s32 command) {
    if (command == motel_room_6::COMMAND_TELEPHONE) {
        motel_room_6::telephone();
    }
    return 0;
}

// Doors go through the room's own resolver, which lets every way but the water tower pass at once.
constexpr RoomLogic _gRoom = {.doors = onMessage<_resolveDoor>,
                              .action = onMessage<_act>,
                              .command = onMessage<_obey>,
                              .start = [](Task*) { gCapRoomCompletionSoundsEnabled = 1; }};

} // namespace

ROOM_LOGIC(saltreachMotelRoom6Task, _gRoom);

ROOM_EFFECTS(saltreachMotelRoom6DrawGlowTask, motel_room_6::EFFECTS);

void saltreachMotelRoom6PlayerReflectionTask(Task* task) {
    planarReflectionRun(task);
}
TaskDesc gSaltreachMotelRoom6ReflectionTaskDescs[] = {
    planarReflectionRow(saltreachMotelRoom6PlayerReflectionTask), TASK_ROW_END};

// --- What the stage's tables name

/// Nobody else comes here.
EMPTY_ROOM(gSaltreachMotelRoom6AreaVariants);
