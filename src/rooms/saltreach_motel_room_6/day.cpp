// Room 6 of the motel by day. Somebody has been here while she was away.
#include "gameplay/areas/area.h"
#include "gameplay/scripts/cap_player.h"
#include "main/memory/gameflags.h"
#include "main/tasks/task.h"
#include "port/assets/location_rows.h"
#include "rooms/kit/reflection.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/views.h"
#include "rooms/saltreach_motel_room_6/motel_room_6.h"
#include "stages/saltreach/rooms.h"

// A scene whose module may be missing
[[gnu::weak]] extern TaskDesc gActor120500EmptyPlacementTaskDesc[];

namespace {

constexpr u16 AREA_WATER_TOWER = 20;
enum Flag : s32 { FLAG_SCENE_SEEN = 49, FLAG_WATER_TOWER_REFUSED = 84 };
constexpr s32 CAPTION_NOT_YET = 7;
constexpr u8 ACTION_SCENE = 0;

// --- What the disc fills; pointers stand in the code

WorldCollisionGrid _gSaltreachMotelRoom6CollisionGrid;
WorldCollisionTrigger _gSaltreachMotelRoom6ViewBoundaryTriggers[4];
WorldCollisionTrigger _gSaltreachMotelRoom6ActionTriggers[4];
CY_COLLISION("saltreach_motel_room_6_collision_02A1C", _gSaltreachMotelRoom6CollisionGrid);
ROOM_TABLE("saltreach_motel_room_6", _gSaltreachMotelRoom6CollisionGrid);
ROOM_TABLE("saltreach_motel_room_6", _gSaltreachMotelRoom6ViewBoundaryTriggers);
ROOM_TABLE("saltreach_motel_room_6", _gSaltreachMotelRoom6ActionTriggers);

WorldCollisionFootstepSounds _gSaltreachMotelRoom6FootstepSounds;
WorldCollisionSurfaceProperties _gSaltreachMotelRoom6SilentSurface;
WorldCollisionSurfaceProperties _gSaltreachMotelRoom6FloorSurface = {
    .footstepSounds = &_gSaltreachMotelRoom6FootstepSounds};
ROOM_TABLE("saltreach_motel_room_6", _gSaltreachMotelRoom6FootstepSounds);
ROOM_TABLE("saltreach_motel_room_6", _gSaltreachMotelRoom6SilentSurface);
ROOM_TABLE("saltreach_motel_room_6", _gSaltreachMotelRoom6FloorSurface);

WorldCoordPointLight _gSaltreachMotelRoom6PointLights[3];
WorldCoordRoomLights _gSaltreachMotelRoom6RoomLights = {.pointLights = _gSaltreachMotelRoom6PointLights};
ROOM_TABLE("saltreach_motel_room_6", _gSaltreachMotelRoom6PointLights);
ROOM_TABLE("saltreach_motel_room_6", _gSaltreachMotelRoom6RoomLights);

ROOM_NO_SPRITES("saltreach_motel_room_6", _gSaltreachMotelRoom6View1);
ROOM_NO_SPRITES("saltreach_motel_room_6", _gSaltreachMotelRoom6View2);
ROOM_NO_SPRITES("saltreach_motel_room_6", _gSaltreachMotelRoom6View3);
ROOM_NO_SPRITES("saltreach_motel_room_6", _gSaltreachMotelRoom6View4);
ROOM_NO_SPRITES("saltreach_motel_room_6", _gSaltreachMotelRoom6View5);
ROOM_NO_SPRITES("saltreach_motel_room_6", _gSaltreachMotelRoom6View6);
ROOM_NO_SPRITES("saltreach_motel_room_6", _gSaltreachMotelRoom6View7);
ROOM_SPRITES("saltreach_motel_room_6", _gSaltreachMotelRoom6View8, 4, 5);
ROOM_NO_SPRITES("saltreach_motel_room_6", _gSaltreachMotelRoom6View9);
ROOM_NO_SPRITES("saltreach_motel_room_6", _gSaltreachMotelRoom6View10);
ROOM_NO_SPRITES("saltreach_motel_room_6", _gSaltreachMotelRoom6View11);
ROOM_NO_SPRITES("saltreach_motel_room_6", _gSaltreachMotelRoom6View12);

// --- The scene

enum SceneState : s32 { SCENE_BEGINS, SCENE_PLAYS };

void _saltreachMotelRoom6RunActorEventTask(Task* task) {
    constexpr s32 ROW_SCENE = 1;
    if (task->state == SCENE_BEGINS) {
        task->extraState.pointer =
            gActor120500EmptyPlacementTaskDesc
                ? taskSpawnFromTable(gActor120500EmptyPlacementTaskDesc, ROW_SCENE, 0, 0)
                : nullptr;
        task->state = SCENE_PLAYS;
        return;
    }
    auto* const scene = static_cast<Task*>(task->extraState.pointer);
    if (!scene || taskPollKill(scene, nullptr)) {
        taskKill(task);
    }
}
TaskDesc _gSceneTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, _saltreachMotelRoom6RunActorEventTask);

// --- Messages

/// She turns back once.
s32 _saltreachMotelRoom6GateWaterTowerExit(const RoomEventMsg& request, RoomEventMsg& reply) {
    reply = request;
    if (request.areaId != AREA_WATER_TOWER || gameFlagGetNibble(FLAG_WATER_TOWER_REFUSED)) {
        return ROOM_VARIANT_TRANSITION_DIRECT;
    }
    if (!request.queryOnly) {
        gameFlagSetNibble(FLAG_WATER_TOWER_REFUSED, 1);
        capRunCommandWithTransition(CAPTION_NOT_YET);
    }
    return ROOM_VARIANT_TRANSITION_REFUSED;
}

s32 _saltreachMotelRoom6HandleRoomAction(const DirectionActionRequest& action) {
    if (action.actionId == ACTION_SCENE && !gameFlagGetNibble(FLAG_SCENE_SEEN)) {
        gameFlagSetNibble(FLAG_SCENE_SEEN, 1);
        taskSpawnFromTable(&_gSceneTaskDesc, 0, 0, 0);
    }
    return 1;
}

s32 _motelRoom6CutsceneMessage(s32 command) {
    if (command == motel_room_6::COMMAND_TELEPHONE) {
        motel_room_6::telephone();
    }
    return 0;
}

constexpr TaskMessageEntry _gSaltreachMotelRoom6MessageTable[] = {
    {ROOM_EVENT_MESSAGE_RESOLVE, onMessage<_saltreachMotelRoom6GateWaterTowerExit>},
    {DIRECTION_MESSAGE_ROOM_ACTION, onMessage<_saltreachMotelRoom6HandleRoomAction>},
    {ROOM_MESSAGE_COMMAND, onMessage<_motelRoom6CutsceneMessage>},
    {TASK_MESSAGE_TABLE_END, nullptr},
};
constexpr RoomLogic _gSaltreachMotelRoom6 = {.messages = _gSaltreachMotelRoom6MessageTable,
                                             .start = [](Task*) { gCapRoomCompletionSoundsEnabled = 1; }};

} // namespace

void saltreachMotelRoom6Task(Task* task) {
    roomRun(task, _gSaltreachMotelRoom6);
}

void saltreachMotelRoom6DrawGlowTask(Task* task) {
    motel_room_6::drawLamp(task);
}

void saltreachMotelRoom6PlayerReflectionTask(Task* task) {
    planarReflectionRun(task);
}
TaskDesc gSaltreachMotelRoom6ReflectionTaskDescs[] = {
    planarReflectionRow(saltreachMotelRoom6PlayerReflectionTask), TASK_ROW_END};

// --- What the stage's tables name

WorldCollisionRoomResources gSaltreachMotelRoom6RoomCollisionResources[1] = {{
    .grid = &_gSaltreachMotelRoom6CollisionGrid,
    .viewBoundaryTriggers = _gSaltreachMotelRoom6ViewBoundaryTriggers,
    .actionTriggers = _gSaltreachMotelRoom6ActionTriggers,
}};
CY_LOCATION_TABLE(gSaltreachMotelRoom6RoomCollisionResources);
WorldCoordRoomLighting gSaltreachMotelRoom6RoomLightingTable[1] = {
    {.lights = &_gSaltreachMotelRoom6RoomLights}};
s16 gSaltreachMotelRoom6ViewCounts[1] = {12};
u8* gSaltreachMotelRoom6ViewMaps[1] = {gViewIdentityMap};

ViewCamera gSaltreachMotelRoom6ViewCameras[12];
ROOM_TABLE("saltreach_motel_room_6", gSaltreachMotelRoom6ViewCameras);
SpriteView gSaltreachMotelRoom6SpriteViews[12] = {
    NO_SPRITES_OF(_gSaltreachMotelRoom6View1),  NO_SPRITES_OF(_gSaltreachMotelRoom6View2),
    NO_SPRITES_OF(_gSaltreachMotelRoom6View3),  NO_SPRITES_OF(_gSaltreachMotelRoom6View4),
    NO_SPRITES_OF(_gSaltreachMotelRoom6View5),  NO_SPRITES_OF(_gSaltreachMotelRoom6View6),
    NO_SPRITES_OF(_gSaltreachMotelRoom6View7),  SPRITES_OF(_gSaltreachMotelRoom6View8),
    NO_SPRITES_OF(_gSaltreachMotelRoom6View9),  NO_SPRITES_OF(_gSaltreachMotelRoom6View10),
    NO_SPRITES_OF(_gSaltreachMotelRoom6View11), NO_SPRITES_OF(_gSaltreachMotelRoom6View12),
};

DirectionWarpEntry gSaltreachMotelRoom6WarpEntries[2];
ROOM_TABLE("saltreach_motel_room_6", gSaltreachMotelRoom6WarpEntries);
WorldCollisionSurfaceProperties* gSaltreachMotelRoom6SurfacePropertiesByClass[8] = {
    &_gSaltreachMotelRoom6SilentSurface, &_gSaltreachMotelRoom6SilentSurface,
    &_gSaltreachMotelRoom6SilentSurface, &_gSaltreachMotelRoom6SilentSurface,
    &_gSaltreachMotelRoom6FloorSurface,  &_gSaltreachMotelRoom6SilentSurface,
    &_gSaltreachMotelRoom6SilentSurface, &_gSaltreachMotelRoom6SilentSurface,
};
/// Nobody else comes here.
AreaVariant gSaltreachMotelRoom6AreaVariants[2];
CY_LOCATION_TABLE(gSaltreachMotelRoom6AreaVariants);
/// The telephone, where she can save
AreaObjectPlace gSaltreachMotelRoom6ObjectPlaces[2];
ROOM_TABLE("saltreach_motel_room_6", gSaltreachMotelRoom6ObjectPlaces);
