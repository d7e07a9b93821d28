// Room 6 of the motel by night. She can sleep here, which ends the night.
#include "gameplay/areas/area.h"
#include "gameplay/doors/leave_room.h"
#include "gameplay/heroine/player_state.h"
#include "main/memory/gameflags.h"
#include "main/tasks/task.h"
#include "port/assets/location_rows.h"
#include "rooms/kit/question.h"
#include "rooms/kit/reflection.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/sounds.h"
#include "rooms/kit/views.h"
#include "rooms/saltreach_motel_room_6/motel_room_6.h"
#include "stages/saltreach/rooms.h"

namespace {

constexpr u16 AREA_BALCONY = 29;
constexpr GameLocationKey MORNING = {.roomState = 1, .area = 8, .warp = 1};
enum Flag : s32 {
    FLAG_MORNING_1 = 48,
    FLAG_MORNING_2 = 89,
    FLAG_MORNING_3 = 90,
    FLAG_FIRE = 97, // on the balcony
    FLAG_MAY_SLEEP = 108,
    FLAG_SLEPT = 112, // 2 when she has
};

constexpr RoomQuestion _gRestQuestion = {.caption = 16, .no = 11};
constexpr RoomSound _gSounds[] = {{.cue = 99, .sound = 0x531E000C}};

// --- What the disc fills; pointers stand in the code

WorldCollisionGrid _gSaltreachNightMotelRoom6CollisionGrid;
WorldCollisionTrigger _gSaltreachNightMotelRoom6ViewBoundaryTriggers[4];
WorldCollisionTrigger _gSaltreachNightMotelRoom6ActionTriggers[5];
CY_COLLISION("saltreach_night_motel_room_6_collision_02B40", _gSaltreachNightMotelRoom6CollisionGrid);
ROOM_TABLE("saltreach_night_motel_room_6", _gSaltreachNightMotelRoom6CollisionGrid);
ROOM_TABLE("saltreach_night_motel_room_6", _gSaltreachNightMotelRoom6ViewBoundaryTriggers);
ROOM_TABLE("saltreach_night_motel_room_6", _gSaltreachNightMotelRoom6ActionTriggers);

WorldCollisionFootstepSounds _gSaltreachNightMotelRoom6FootstepSounds;
WorldCollisionSurfaceProperties _gSaltreachNightMotelRoom6SilentSurface;
WorldCollisionSurfaceProperties _gSaltreachNightMotelRoom6FloorSurface = {
    .footstepSounds = &_gSaltreachNightMotelRoom6FootstepSounds};
ROOM_TABLE("saltreach_night_motel_room_6", _gSaltreachNightMotelRoom6FootstepSounds);
ROOM_TABLE("saltreach_night_motel_room_6", _gSaltreachNightMotelRoom6SilentSurface);
ROOM_TABLE("saltreach_night_motel_room_6", _gSaltreachNightMotelRoom6FloorSurface);

WorldCoordPointLight _gSaltreachNightMotelRoom6PointLights[3];
WorldCoordRoomLights _gSaltreachNightMotelRoom6RoomLights = {.pointLights =
                                                                 _gSaltreachNightMotelRoom6PointLights};
ROOM_TABLE("saltreach_night_motel_room_6", _gSaltreachNightMotelRoom6PointLights);
ROOM_TABLE("saltreach_night_motel_room_6", _gSaltreachNightMotelRoom6RoomLights);

ROOM_NO_SPRITES("saltreach_night_motel_room_6", _gSaltreachNightMotelRoom6View1);
ROOM_NO_SPRITES("saltreach_night_motel_room_6", _gSaltreachNightMotelRoom6View2);
ROOM_NO_SPRITES("saltreach_night_motel_room_6", _gSaltreachNightMotelRoom6View3);
ROOM_NO_SPRITES("saltreach_night_motel_room_6", _gSaltreachNightMotelRoom6View4);
ROOM_NO_SPRITES("saltreach_night_motel_room_6", _gSaltreachNightMotelRoom6View5);
ROOM_NO_SPRITES("saltreach_night_motel_room_6", _gSaltreachNightMotelRoom6View6);
ROOM_NO_SPRITES("saltreach_night_motel_room_6", _gSaltreachNightMotelRoom6View7);
ROOM_SPRITES("saltreach_night_motel_room_6", _gSaltreachNightMotelRoom6View8, 4, 5);
ROOM_NO_SPRITES("saltreach_night_motel_room_6", _gSaltreachNightMotelRoom6View9);
ROOM_NO_SPRITES("saltreach_night_motel_room_6", _gSaltreachNightMotelRoom6View10);
ROOM_NO_SPRITES("saltreach_night_motel_room_6", _gSaltreachNightMotelRoom6View11);
ROOM_NO_SPRITES("saltreach_night_motel_room_6", _gSaltreachNightMotelRoom6View12);

// --- The bed

/// What has changed in town by the morning.
constexpr AreaApplyRec _gSaltreachNightMotelRoom6PostRestAreaUpdates[] = {
    {.stage = 3, .area = 2, .variant = 2, .policy = 0},  {.stage = 3, .area = 3, .variant = 3, .policy = 1},
    {.stage = 3, .area = 5, .variant = 3, .policy = 1},  {.stage = 3, .area = 9, .variant = 3, .policy = 1},
    {.stage = 3, .area = 11, .variant = 2, .policy = 1}, {.stage = 3, .area = 12, .variant = 2, .policy = 1},
    {.stage = 3, .area = 13, .variant = 2, .policy = 1}, {.stage = 3, .area = 14, .variant = 2, .policy = 1},
    {.stage = 3, .area = 15, .variant = 4, .policy = 1}, {.stage = 3, .area = 18, .variant = 3, .policy = 1},
    {.stage = 3, .area = 24, .variant = 3, .policy = 0}, {.stage = 3, .area = 26, .variant = 2, .policy = 1},
    {.stage = 3, .area = 28, .variant = 2, .policy = 1}, {.stage = 3, .area = 29, .variant = 2, .policy = 1},
    {.stage = 3, .area = 31, .variant = 4, .policy = 1}, {.stage = 255},
};

void _saltreachNightMotelRoom6RestTask(Task* task) {
    if (!roomAsk(task, _gRestQuestion)) {
        return;
    }
    gameFlagSetNibble(FLAG_SLEPT, 2);
    playerStateRestoreFullHpMp();
    areaApplySavedUpdates(_gSaltreachNightMotelRoom6PostRestAreaUpdates);
    gameFlagSetNibble(FLAG_MORNING_2, 1);
    gameFlagSetNibble(FLAG_MORNING_3, 2);
    gameFlagSetNibble(FLAG_MORNING_1, 0);
    roomLeave(MORNING);
    taskKill(task);
}
TaskDesc _gSaltreachNightMotelRoom6RestTaskDesc =
    taskRow(TASK_PRIORITY_CONTROLLER, _saltreachNightMotelRoom6RestTask);

// --- Messages

s32 _roomVariantMotelBalconyMsg(const RoomEventMsg& request, RoomEventMsg& reply) {
    reply = request;
    if (request.areaId == AREA_BALCONY && !request.queryOnly) {
        reply.roomState = gameFlagGetNibble(FLAG_FIRE) ? 3 : 1;
    }
    return ROOM_VARIANT_TRANSITION_DIRECT;
}

enum Command : s32 { COMMAND_BED = 6, COMMAND_WINDOW = 11, COMMAND_DOOR = 13 };

s32 _motelRoom6CutsceneMessage(s32 command) {
    const bool isBurning = gameFlagGetNibble(FLAG_FIRE);
    switch (command) {
    case COMMAND_BED:
        if (!isBurning && gameFlagGetNibble(FLAG_MAY_SLEEP) && gameFlagGetNibble(FLAG_SLEPT) <= 1) {
            taskSpawnFromTable(&_gSaltreachNightMotelRoom6RestTaskDesc, 0, 0, 0);
        } else {
            capRunCommandWithTransition(isBurning ? 20 : COMMAND_BED);
        }
        break;
    case COMMAND_WINDOW:
        capRunCommandWithTransition(isBurning ? 21 : COMMAND_WINDOW);
        break;
    case COMMAND_DOOR:
        capRunCommandWithTransition(isBurning ? 19 : COMMAND_DOOR);
        break;
    case motel_room_6::COMMAND_TELEPHONE:
        motel_room_6::telephone();
        break;
    }
    return 0;
}

constexpr TaskMessageEntry _gSaltreachNightMotelRoom6RoomMessages[] = {
    {ROOM_EVENT_MESSAGE_RESOLVE, onMessage<_roomVariantMotelBalconyMsg>},
    {ROOM_MESSAGE_COMMAND, onMessage<_motelRoom6CutsceneMessage>},
    {ROOM_MESSAGE_SOUND, onMessage<playCue<_gSounds>>},
    {TASK_MESSAGE_TABLE_END, nullptr},
};
constexpr RoomLogic _gSaltreachNightMotelRoom6 = {.messages = _gSaltreachNightMotelRoom6RoomMessages};

} // namespace

void saltreachNightMotelRoom6RoomTask(Task* task) {
    roomRun(task, _gSaltreachNightMotelRoom6);
}

void saltreachNightMotelRoom6DrawGlowTask(Task* task) {
    motel_room_6::drawLamp(task);
}

void saltreachNightMotelRoom6PlayerReflectionTask(Task* task) {
    planarReflectionRun(task);
}
TaskDesc gSaltreachNightMotelRoom6ReflectionTaskDescs[] = {
    planarReflectionRow(saltreachNightMotelRoom6PlayerReflectionTask), TASK_ROW_END};

// --- What the stage's tables name

WorldCollisionRoomResources gSaltreachNightMotelRoom6RoomCollisionResources[1] = {{
    .grid = &_gSaltreachNightMotelRoom6CollisionGrid,
    .viewBoundaryTriggers = _gSaltreachNightMotelRoom6ViewBoundaryTriggers,
    .actionTriggers = _gSaltreachNightMotelRoom6ActionTriggers,
}};
CY_LOCATION_TABLE(gSaltreachNightMotelRoom6RoomCollisionResources);
WorldCoordRoomLighting gSaltreachNightMotelRoom6RoomLightingTable[1] = {
    {.lights = &_gSaltreachNightMotelRoom6RoomLights}};
s16 gSaltreachNightMotelRoom6ViewCounts[1] = {12};
u8* gSaltreachNightMotelRoom6ViewMaps[1] = {gViewIdentityMap};

ViewCamera gSaltreachNightMotelRoom6ViewCameras[12];
ROOM_TABLE("saltreach_night_motel_room_6", gSaltreachNightMotelRoom6ViewCameras);
SpriteView gSaltreachNightMotelRoom6SpriteViews[12] = {
    NO_SPRITES_OF(_gSaltreachNightMotelRoom6View1),  NO_SPRITES_OF(_gSaltreachNightMotelRoom6View2),
    NO_SPRITES_OF(_gSaltreachNightMotelRoom6View3),  NO_SPRITES_OF(_gSaltreachNightMotelRoom6View4),
    NO_SPRITES_OF(_gSaltreachNightMotelRoom6View5),  NO_SPRITES_OF(_gSaltreachNightMotelRoom6View6),
    NO_SPRITES_OF(_gSaltreachNightMotelRoom6View7),  SPRITES_OF(_gSaltreachNightMotelRoom6View8),
    NO_SPRITES_OF(_gSaltreachNightMotelRoom6View9),  NO_SPRITES_OF(_gSaltreachNightMotelRoom6View10),
    NO_SPRITES_OF(_gSaltreachNightMotelRoom6View11), NO_SPRITES_OF(_gSaltreachNightMotelRoom6View12),
};

DirectionWarpEntry gSaltreachNightMotelRoom6WarpEntries[2];
ROOM_TABLE("saltreach_night_motel_room_6", gSaltreachNightMotelRoom6WarpEntries);
WorldCollisionSurfaceProperties* gSaltreachNightMotelRoom6SurfacePropertiesByClass[8] = {
    &_gSaltreachNightMotelRoom6SilentSurface, &_gSaltreachNightMotelRoom6SilentSurface,
    &_gSaltreachNightMotelRoom6SilentSurface, &_gSaltreachNightMotelRoom6SilentSurface,
    &_gSaltreachNightMotelRoom6FloorSurface,  &_gSaltreachNightMotelRoom6SilentSurface,
    &_gSaltreachNightMotelRoom6SilentSurface, &_gSaltreachNightMotelRoom6SilentSurface,
};
/// Nobody else comes here.
AreaVariant gSaltreachNightMotelRoom6AreaVariants[2];
CY_LOCATION_TABLE(gSaltreachNightMotelRoom6AreaVariants);
/// The telephone, where she can save
AreaObjectPlace gSaltreachNightMotelRoom6ObjectPlaces[2];
ROOM_TABLE("saltreach_night_motel_room_6", gSaltreachNightMotelRoom6ObjectPlaces);
