// The car of the shelter's lift. On her first ride it stops between two floors, and Darro talks. Later it
// asks for the floor, until she has chosen one.
#include "rooms/shelter_b2_elevator/elevator.h"
#include "actors/shelter_scenes.h"
#include "gameplay/areas/area.h"
#include "gameplay/doors/leave_room.h"
#include "gameplay/scripts/script.h"
#include "main/memory/gameflags.h"
#include "main/memory/objectives.h"
#include "main/memory/story_flags.h"
#include "main/saves/savedata.h"
#include "main/tasks/session.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/scenes/lift.h"
#include "rooms/kit/things/scenery.h"
#include "rooms/kit/who_is_there.h"
#include "shared/scene/room_child.h"
#include "stages/shelter/shelter_rooms.h"

#include <algorithm>

// --- Its tables

#define ROOM_NAME ShelterB2Elevator
#define ROOM_MODULE "shelter_b2_elevator"
#define ROOM_MESH "00B24"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 2
#define ROOM_ACTION_TRIGGERS 1
#define ROOM_FLOOR_CLASS 1
#define ROOM_POINT_LIGHTS 1
#define ROOM_VIEWS(view) view(1) view(2) view(3)
#include "rooms/kit/room_tables.h"

namespace {

using namespace b2_elevator;

// In the car the question can't be left unanswered: after a refusal it is asked again. The hall's
// lift leaves isCar unset and names a sound, which this one doesn't.
constexpr ShelterLift _gLift = {.caption = 3, .isCar = true};

// --- Its doors

enum DoorCommand : s32 { DOORS_REST, DOORS_OPEN = 1, DOORS_CLOSE = -1 };
// Shared by both leaves, which multiply their speed by it: 1 opens, -1 closes and 0 leaves them
// where they are. One write is enough to move the pair together.
s32 _gDoorCommand;

constexpr RoomScenery _gDoorLeaf = {
    .place = {10900, 0, -500}, .hiddenIn = ALL_VIEWS & ~viewSet(VIEW_OF_DOORS), .isLit = true};

/// spawnArg1: to which side it opens, 1 or -1; extraState: how far it is open.
void _doorLeafTask(Task* task) {
    // At 10 a run, a full opening of 500 takes 50 runs. The travel is kept in the task itself, so
    // a command that comes halfway turns the leaf round from where it is: from 200 it is shut
    // after 20 runs.
    constexpr s32 SPEED = 10, OPEN = 500;
    constexpr s16 FARTHER = 100; // whoever stands before it is drawn over it
    s32& travel = task->extraState.value;
    // The command stays in force after the leaf has arrived, so the clamp is what stops it at
    // either end.
    travel = std::clamp(travel + SPEED * _gDoorCommand, 0, OPEN);
    sceneryRun(task, _gDoorLeaf);
    TmdObject& model = *task->extra.tmd;
    model.otOffset = FARTHER;
    // Worked out from the fixed place each time, so no error can add up. Fully open, the southern
    // leaf stands at -500 - 500 = -1000 and the northern one at -500 + 500 = 0.
    model.coords[0].coord.t[2] = _gDoorLeaf.place.vz + travel * task->spawnArg1.value;
}

CY_MODEL_FLAT("shelter_b2_elevator_model_00688", _gShelterB2ElevatorModel00688, 1);
CY_MODEL_FLAT("shelter_b2_elevator_model_00884", _gShelterB2ElevatorModel00884, 1);
// Both leaves run the same function and differ here only in their model; the side to which each
// opens is given when it is spawned.
TaskDesc _gSouthernLeafTaskDesc =
             taskRowWithModel(TASK_PRIORITY_PROP, _doorLeafTask, &_gShelterB2ElevatorModel00688),
         _gNorthernLeafTaskDesc =
             taskRowWithModel(TASK_PRIORITY_PROP, _doorLeafTask, &_gShelterB2ElevatorModel00884);

// A function for each command, since the message table takes handlers without an argument for it.
// It only stores the command; the leaves act on it when they next run.
template <DoorCommand COMMAND> s32 _commandDoors() {
    _gDoorCommand = COMMAND;
    return 0;
}

// --- Its rules

constexpr TaskMessageEntry _gRoomMessages[] = {
    {ROOM_EVENT_MESSAGE_RESOLVE, onMessage<openDoors<resolveInShelter>>},
    {MESSAGE_OPEN_DOORS, onMessage<_commandDoors<DOORS_OPEN>>},
    {MESSAGE_CLOSE_DOORS, onMessage<_commandDoors<DOORS_CLOSE>>},
    {TASK_MESSAGE_TABLE_END, nullptr},
};

void _start(Task*) {
    // The variable outlives a visit. Left at DOORS_OPEN from the last ride, it would set the new
    // leaves moving at once.
    _gDoorCommand = DOORS_REST;
    roomChildSpawn(_gSouthernLeafTaskDesc, -1, 0);
    roomChildSpawn(_gNorthernLeafTaskDesc, 1, 0);
    // The doors are there even so, but nothing of the story happens: the first ride isn't used up
    // and the goal stays.
    if (sceneIsShownAlone()) {
        return;
    }
    // Later rides go straight to the question, with the HUD hidden by hand; on the first ride the
    // script's own mode sees to that.
    if (gameFlagGetNibble(GAME_FLAG_SHELTER_DARRO_PARTED)) {
        gGameSession->hideHud = 1;
        gGameSession->eventState = 1;
        shelterLiftAsk(_gLift);
        return;
    }
    // Set as the scene begins, so the next start of the room leads to the question even if this
    // scene was skipped.
    gameFlagSetNibble(GAME_FLAG_SHELTER_DARRO_PARTED, 1);
    evsStartScriptWithSkip(gActor142900ElevatorFirstVisitScript, EVENT_SCRIPT_HUD_HIDE_RESTORE,
                           gActor142900ElevatorFirstVisitSkipScript);
    // Set here and not left to the scene, so that skipping it doesn't cost her the goal.
    objectiveSet(OBJECTIVE_ELEVATOR_DARRO_PARTED);
}

constexpr RoomEffects _gNoEffects = {};

// The doors' two messages have no slot of their own in RoomLogic, so this room hands over a whole
// table. New entries belong before TASK_MESSAGE_TABLE_END.
constexpr RoomLogic _gRoom = {.messages = _gRoomMessages, .start = _start};

// --- Who is here, by variant: the scene's own actor

auto _gSceneResources = resources({{.entryId = 101, .fileNumber = 429, .taskTable = gActor142900TaskTable}});

} // namespace

ROOM_LOGIC(shelterB2ElevatorRoomTask, _gRoom);

// The lift has no glows, but the task is still made, under the name the stage knows, from an empty
// set of effects.
ROOM_EFFECTS(shelterB2ElevatorEffectNoopTask, _gNoEffects);

// --- What the stage's tables name

DirectionWarpEntry gShelterB2ElevatorWarpEntries[1] = {{.player = {.yaw = 1024, .x = 11498, .z = -496},
                                                        .companion = {.yaw = 1024, .x = 11498, .z = -496},
                                                        .arrivalSound = 0x541A0002,
                                                        .departureSound = 0x541A0001,
                                                        .initialView = VIEW_OF_DOORS}};
CY_LOCATION_TABLE(gShelterB2ElevatorWarpEntries);
// Nobody is placed, yet the resources matter: they name the task table of the same actor,
// gActor142900, whose scripts _start runs.
ROOM_VARIANTS(gShelterB2ElevatorAreaVariants, {1, gNobody, _gSceneResources});
