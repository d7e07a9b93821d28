// The west elevator hall: she comes up from the plaza by the lift, and goes on to the square.
#include "stages/meridane/rooms/west_elevator_hall/west_elevator_hall.h"

#include "gameplay/heroine/heroine_clips.h"
#include "gameplay/scripts/script.h"
#include "main/memory/gameflags.h"
#include "main/memory/objectives.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/things/scenery.h"
#include "shared/scene/room_child.h"
#include "stages/meridane/meridane_areas.h"
#include "stages/meridane/meridane_rooms.h"
#include "stages/meridane/scene_records.h"

#include <algorithm>

// --- Its tables

#define ROOM_NAME MeridaneWestElevatorHall
// The ROOM_ macros are what room_tables.h builds the tables from, so they have to stand above its
// include.
#define ROOM_MODULE "meridane_west_elevator_hall"
#define ROOM_MESH "07D3C"
#define ROOM_COLLISION_TABLE CollisionRoomResources
#define ROOM_VIEW_BOUNDARY_TRIGGERS 4
#define ROOM_ACTION_TRIGGERS 5
#define ROOM_STEPS(steps) steps(FootstepSounds)
#define ROOM_SURFACES(silent, heard) heard(SurfaceProperties, FootstepSounds)
#define ROOM_POINT_LIGHTS 15
#define ROOM_VIEWS(view) view(1) view(2, 26, 4) view(3, 63, 5) view(4, 60, 4) view(5, 26, 3)
#define ROOM_WAYS_IN 2
#include "rooms/kit/room_tables.h"

#define DISC_MODULE "meridane_west_elevator_hall"
#define DISC_ROOM "MeridaneWestElevatorHall"

namespace {

// --- The lift's doors

enum DoorCommand : s32 { DOORS_OPEN = 1, DOORS_CLOSE = -1 };
// Both leaves read it on every run and use it as a sign. It keeps its last value after they have
// stopped.
s32 _gDoorCommand; // 0 until one comes

constexpr u8 VIEW_OF_LIFT = 5;
// The place is that of a shut leaf. The leaves are hidden in every view but the lift's, though
// their task goes on moving them.
constexpr RoomScenery _gDoorLeaf = {
    .place = {-1000, -20, 2420}, .hiddenIn = ALL_VIEWS & ~viewSet(VIEW_OF_LIFT), .isLit = true};

/// spawnArg1: to which side it opens, 1 or -1; extraState: how far it is open.
void _doorLeafTask(Task* task) {
    constexpr s32 SPEED = 20, OPEN = 720;
    s32& travel = task->extraState.value;
    // The clamp is what stops a leaf, as the command stays in force: at 720 another 20 gives 740,
    // which becomes 720 again. Closing ends at 0 in the same way.
    travel = std::clamp(travel + SPEED * _gDoorCommand, 0, OPEN);
    sceneryRun(task, _gDoorLeaf);
    // Worked out from the shut place each time, not added to the last x, so nothing can build up.
    // Fully open, the leaf with -1 stands at -1000 - 720 = -1720 and the one with 1 at -280.
    task->extra.tmd->coords[0].coord.t[0] = _gDoorLeaf.place.vx + travel * task->spawnArg1.value;
}

CY_MODEL("meridane_west_elevator_hall", _gMeridaneWestElevatorHallDoorLeafLeftModel, 1);
CY_MODEL("meridane_west_elevator_hall", _gMeridaneWestElevatorHallDoorLeafRightModel, 1);
TaskDesc _gLeftLeafTaskDesc = taskRowWithModel(TASK_PRIORITY_PROP, _doorLeafTask,
                                               &_gMeridaneWestElevatorHallDoorLeafLeftModel),
         _gRightLeafTaskDesc = taskRowWithModel(TASK_PRIORITY_PROP, _doorLeafTask,
                                                &_gMeridaneWestElevatorHallDoorLeafRightModel);

// A message carries no direction here; each of the two gets its own instance of this function
// instead.
template <DoorCommand COMMAND> s32 _commandDoors() {
    _gDoorCommand = COMMAND;
    return 0;
}

// --- She steps out of it

DISC_RECORD(ActorTransform, PlayerArrivalHiddenTransform);
DISC_RECORD(ActorTransform, PlayerDoorwayTransform);
DISC_RECORD(ActorTransform, PlayerArrivalEndTransform);
DISC_RECORD(AnimationPlayRequest, PlayerIdleAnimationRequest);
DISC_RECORD(AnimationPlayRequest, ArrivalAnimationRequest);

DISC_CLIP(PlayerStepOutClip, KESRA_PARTS);
// Only the first place is filled, and the others are null.
const AnimationSet* _gArrivalSets[ANIMATION_BANK_EXTENSION_CAPACITY] = {&_gPlayerStepOutClip};
AnimationBankCopyRequest _gArrivalAnimationBankCopyRequest = {_gArrivalSets};
DISC_TABLE(ArrivalAnimationBankCopyRequest);

DISC_SCRIPT(ArrivalScript, 26, //
            {2, &_gPlayerIdleAnimationRequest}, {3, &_gArrivalAnimationBankCopyRequest},
            {4, &_gPlayerArrivalHiddenTransform}, {12, &_gPlayerDoorwayTransform},
            {13, &_gArrivalAnimationRequest}, {24, &_gPlayerArrivalEndTransform});
// Uses the same end transform and idle animation as the full script, so she can be left in the
// same place and pose when the scene is skipped.
DISC_SCRIPT(ArrivalSkipScript, 13, //
            {2, &_gPlayerArrivalEndTransform}, {3, &_gPlayerIdleAnimationRequest});

// Static, so it survives leaving the room, and a new game has to clear it by way of _start().
bool _gHasArrived; // in this game

void _start(Task*) {
    // Chapter 0 means that a new game has begun since, and the arrival may play again. Otherwise
    // _update() has set the chapter, and coming back leaves this true.
    _gHasArrived = _gHasArrived && gameFlagGetNibble(GAME_FLAG_STORY_CHAPTER);
    // Without this, the new leaves would start at once on the last command of an earlier visit.
    _gDoorCommand = 0;
    // The second argument becomes the side to which the leaf opens.
    roomChildSpawn(_gLeftLeafTaskDesc, -1, 0);
    roomChildSpawn(_gRightLeafTaskDesc, 1, 0);
}

void _update(Task*) {
    constexpr u8 WAY_IN_LIFT = 1;
    // Runs on every update, but gets past this once at most in a game, and only if she came by the
    // lift.
    if (_gHasArrived || gGameSession->location.warp != WAY_IN_LIFT) {
        return;
    }
    // Set along with the scene's start, so the next update doesn't begin it again.
    _gHasArrived = true;
    west_elevator_hall::playArrival();
    gameFlagSetNibble(GAME_FLAG_TELEPHONE_DIALOGUE_COUNTER, 0);
    // The square's telephone leaves this 1 alone when she answers, and overwrites it with 2 when
    // she misses the call.
    gameFlagSetNibble(GAME_FLAG_STORY_DIALOGUE_INDEX, 1);
    gameFlagSetNibble(GAME_FLAG_STORY_CHAPTER, CHAPTER_TOWER);
    objectiveSet(OBJECTIVE_MERIDANE_TOWER_ENTERED);
}

// --- Its door

/// The first time the square shows her arrival.
s32 _resolveDoor(const RoomEventMsg& request, RoomEventMsg& reply) {
    constexpr u8 WAY_IN_ARRIVAL = 7;
    constexpr s8 MUSIC_ON_THE_WAY = 1;
    // The reply starts as a copy, so a request for another door, or a later one for the square,
    // goes through as it came.
    reply = request;
    // A mere query must not use up the one arrival, so it changes neither the flag nor the warp.
    if (reply.areaId == area::MeridaneSquare && !reply.queryOnly &&
        !gameFlagGetNibble(GAME_FLAG_MERIDANE_PATIO_CUTSCENE_PROGRESS)) {
        gameFlagSetNibble(GAME_FLAG_MERIDANE_PATIO_CUTSCENE_PROGRESS, 1);
        gMcSaveData[0].state.sceneEvent = MUSIC_ON_THE_WAY;
        // Sends her to the square's arrival scene in place of the warp that the door itself asked
        // for.
        reply.warp = WAY_IN_ARRIVAL;
    }
    return ROOM_VARIANT_TRANSITION_DIRECT;
}

// The end entry closes the table, which carries no length of its own.
constexpr TaskMessageEntry _gRoomMessages[] = {
    {ROOM_EVENT_MESSAGE_RESOLVE, onMessage<_resolveDoor>},
    {west_elevator_hall::MESSAGE_OPEN_DOORS, onMessage<_commandDoors<DOORS_OPEN>>},
    {west_elevator_hall::MESSAGE_CLOSE_DOORS, onMessage<_commandDoors<DOORS_CLOSE>>},
    {TASK_MESSAGE_TABLE_END, nullptr},
};
constexpr RoomLogic _gRoom = {.messages = _gRoomMessages, .start = _start, .update = _update};

} // namespace

void west_elevator_hall::playArrival() {
    evsPlayScene(_gArrivalScript, _gArrivalSkipScript);
}

ROOM_LOGIC(meridaneWestElevatorHallRoomTask, _gRoom);
