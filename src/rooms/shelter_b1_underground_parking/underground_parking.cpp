// The underground parking: a lift with sixteen bays, of which one has a car that still goes. Here are the
// room's tables and rules; panel, car, telephone and lamps have files of their own.
#include "rooms/shelter_b1_underground_parking/underground_parking.h"

#include "actors/park_scenes.h"
#include "gameplay/areas/area.h"
#include "gameplay/heroine/game_actor.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/items/item_ids.h"
#include "gameplay/scenes/room_quiet.h"
#include "gameplay/scenes/scene.h"
#include "gameplay/scripts/cap_player.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/models/model_object.h"
#include "main/pads/pad.h"
#include "main/tasks/task.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/key_items.h"
#include "rooms/kit/question.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/sounds.h"
#include "rooms/kit/who_is_there.h"
#include "shared/scene/room_child.h"
#include "stages/shelter/shelter_rooms.h"

// --- Its tables. Its states: before anything has come, with the wreck, with nothing, with a car without
// wheels, with the right one; that one at its post, awake, and gone.

#define ROOM_NAME ShelterB1UndergroundParking
#define ROOM_MODULE "shelter_b1_underground_parking"
// Five meshes serve eight states: states 2, 4 and 5 share the second, 6 and 7 the sixth.
#define ROOM_MESHES(mesh)                                                                                    \
    mesh(Room1CollisionGrid, "1") mesh(Room2CollisionGrid, "2") mesh(Room3CollisionGrid, "3")                \
        mesh(Room6CollisionGrid, "6") mesh(Room8CollisionGrid, "8")
#define ROOM_VIEW_BOUNDARY_TRIGGERS 12
#define ROOM_ACTION_TRIGGERS 24
#define ROOM_TABLES(table)                                                                                   \
    table(WorldCollisionTrigger, Room2ActionTriggers, 24)                                                    \
        table(WorldCollisionTrigger, Room6ActionTriggers, 24)                                                \
            table(WorldCollisionTrigger, Room7ActionTriggers, 24) table(u8, Room2ViewMap, 24)                \
                table(u8, Room4ViewMap, 24) table(u8, Room5ViewMap, 24) table(u8, Room6ViewMap, 24)          \
                    table(u8, Room7ViewMap, 24) table(u8, Room8ViewMap, 24)
// One entry for each state, in order and counted from 1; the first is the room as it is by
// default. States 2, 4 and 5 differ only in their view maps, and the third names no map of its
// own. A new state needs its place here and in the caption tables _gAtPost and _gAtLift.
#define ROOM_STATES(same)                                                                                    \
    same,                                                                                                    \
        STATE(.mesh = &OWN(Room2CollisionGrid), .actions = OWN(Room2ActionTriggers),                         \
              .views = OWN(Room2ViewMap)),                                                                   \
        STATE(.mesh = &OWN(Room3CollisionGrid), .actions = OWN(Room2ActionTriggers)),                        \
        STATE(.mesh = &OWN(Room2CollisionGrid), .actions = OWN(Room2ActionTriggers),                         \
              .views = OWN(Room4ViewMap)),                                                                   \
        STATE(.mesh = &OWN(Room2CollisionGrid), .actions = OWN(Room2ActionTriggers),                         \
              .views = OWN(Room5ViewMap)),                                                                   \
        STATE(.mesh = &OWN(Room6CollisionGrid), .actions = OWN(Room6ActionTriggers),                         \
              .views = OWN(Room6ViewMap)),                                                                   \
        STATE(.mesh = &OWN(Room6CollisionGrid), .actions = OWN(Room7ActionTriggers),                         \
              .views = OWN(Room7ViewMap)),                                                                   \
        STATE(.mesh = &OWN(Room8CollisionGrid), .actions = OWN(Room7ActionTriggers),                         \
              .views = OWN(Room8ViewMap))
#define ROOM_FLOOR_CLASS 4
#define ROOM_POINT_LIGHTS 12
#define ROOM_VIEWS(view)                                                                                     \
    view(1) view(2, 160, 9) view(3, 160, 9) view(4, 160, 9) view(5, 160, 9) view(6, 160, 9) view(7, 160, 9)  \
        view(8) view(9) view(10, 160, 9) view(11, 160, 9) view(12, 160, 9) view(13) view(14) view(15)        \
            view(16) view(17, 160, 9) view(18) view(19, 160, 9) view(20) view(21) view(22) view(23, 160, 9)  \
                view(24)
#define ROOM_WAYS_IN 2
#define ROOM_THINGS 4 // Telephone, medicine, rounds
#include "rooms/kit/room_tables.h"

using namespace underground_parking;

namespace {

/// What she says at the post and before the lift, by the room's state; 0 for nothing.
constexpr u8 _gAtPost[] = {4, 4, 4, 4, 4, 5, 6, 16}, _gAtLift[] = {7, 8, 15, 9, 0, 14, 14, 14};
// States count from 1, hence the minus one. The parameter's type insists on eight entries, one for
// each state. State 6 at the post gives caption 5; state 5 at the lift gives 0, so nothing is
// said, as that is where she may get in.
void _sayByState(const u8 (&captions)[8]) {
    if (const u8 caption = captions[state() - 1]) {
        capRunCommandWithTransition(caption);
    }
}

// --- The gate. While it is open she may try to go up on foot.

constexpr s32 GATE_SHUT = 0, GATE_OPEN = 1; // texts

// Gives her back once the caption is over; _stopHerAtGate took her control away.
void _holdHerTask(Task* task) {
    if (!capIsBusy()) {
        playerActorSetScriptedControl(1);
        taskKill(task);
    }
}
TaskDesc _gHoldsHerTaskDesc = taskRow(TASK_PRIORITY_PROP, _holdHerTask);

// True if she stands in the gateway and is moving outward. The mask brings yaw into 0 to 4095.
// Walking forward counts within 512 of 3072, walking backward within 512 of 1024, the opposite
// heading, so both lead the same way. At yaw 3000 forward counts and back doesn't.
bool _isWalkingOut(const Task* her) {
    constexpr s32 GATE_X = -4711, GATE_HALF = 2000, FORWARD = 0x1000, BACK = 0x4000;
    const s32* const at = modelObjectFrameOf(her)->coord.t;
    const s32 yaw = gameActorOf(her)->rotation.vy & 4095;
    const bool isInGate = at[0] <= GATE_X && at[2] >= -GATE_HALF && at[2] < GATE_HALF;
    return isInGate &&
           ((padIsHeld(FORWARD) && yaw > 2560 && yaw < 3584) || (padIsHeld(BACK) && yaw > 512 && yaw < 1536));
}

// Runs with each update, so it must keep quiet while a caption or a script is already at work;
// otherwise it would start over again and again. The test for a missing player has to stay first,
// since the later ones read her actor.
void _stopHerAtGate() {
    const Task* const her = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
    if (!her || gameActorOf(her)->mode == GAME_ACTOR_MODE_SCRIPTED || capIsBusy() || state() < STATE_AWAKE ||
        !roomIsQuiet() || !_isWalkingOut(her)) {
        return;
    }
    // Her control is taken only if the task that returns it could be spawned; without that task
    // she would stay frozen.
    if (roomChildSpawn(_gHoldsHerTaskDesc, 0, 0)) {
        playerActorSetScriptedControl(0);
        capStartSequenceSlot(CAPTION_GATE, CAP_PLAYBACK_IN_PLACE, GATE_OPEN);
    }
}

// --- The panel, and the rules beside it

void _usePanel() {
    // Knowing the pattern and having guessed it are separate flags, and either one opens the
    // panel.
    const bool hasPattern = gameFlagGetNibble(GAME_FLAG_UNDERGROUND_PARKING_PATTERN_KNOWN) ||
                            gameFlagGetNibble(GAME_FLAG_UNDERGROUND_PARKING_PATTERN_GUESSED);
    // Once the car has left the lift this comes before all other tests, so the panel can't put the
    // room back into an earlier state.
    if (state() > STATE_RIGHT_CAR) {
        capRunCommandWithTransition(CAPTION_PANEL_DONE);
    } else if (!gameFlagGetNibble(GAME_FLAG_B6_NURSERY_PROGRESS)) {
        capRunCommandWithTransition(CAPTION_DEAD_PANEL);
    } else if (hasPattern) {
        openPanel();
    } else {
        capRunCommandWithTransition(CAPTION_WITHOUT_NOTE);
    }
}

/// She may read as much of it as she likes.
void _readRulesTask(Task* task) {
    constexpr RoomQuestion RULES = {.caption = 22, .no = 15};
    // A true answer puts the question again, so the task goes on until she declines.
    if (roomAsk(task, RULES)) {
        roomAskAgain(task);
    }
}
TaskDesc _gRulesTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, _readRulesTask);

// --- What she can do here

s32 _resolveDoor(const RoomEventMsg& request, RoomEventMsg& reply) {
    // Only the reply is wanted here; the returned value is dropped, because the telephone decides
    // the result. While it rings the door answers with a caption instead of a transition.
    resolveInShelter(request, reply);
    return isRinging() ? sayWhyNot(CAPTION_IS_RINGING, reply) : s32{ROOM_VARIANT_TRANSITION_DIRECT};
}

// The same number as in gShelterB1UndergroundParkingAreaVariants; change both together.
constexpr s8 VARIANT_SOLDIER = 21;
// The numbers arrive as actionId from the room's triggers. The lift is 11 and the car 12, counting
// on from the gate.
enum Action : u8 { ACTION_SOLDIER = 1, ACTION_GATE = 10, ACTION_LIFT, ACTION_CAR };

// The conditions are tested from left to right and wakeCar comes last, so the scene starts only
// for one of the two cards, with the car at its post and her at the right spot. Everything else is
// refused.
s32 _useKeyItem(s32 item) {
    const bool isCard =
        item == INVENTORY_COLLECTION_ID_STILLERS_CARD || item == INVENTORY_COLLECTION_ID_HASKELS_CARD;
    return isCard && state() == STATE_AT_POST && keyItemSpot() ? wakeCar() : ROOM_KEY_ITEM_USE_REFUSED;
}

s32 _act(const DirectionActionRequest& action) {
    constexpr u8 IS_SHUT = 1;
    switch (action.actionId) {
    case ACTION_SOLDIER:
        if (gGameSession->location.variant == VARIANT_SOLDIER) {
            actor161500StartSoldierBRemark();
        }
        break;
    case ACTION_GATE:
        // Up to STATE_AT_POST the gate is shut, and trying it also marks it on the map. From
        // STATE_AWAKE on _stopHerAtGate takes over.
        if (action.argument == IS_SHUT && state() <= STATE_AT_POST) {
            capStartSequenceSlot(CAPTION_GATE, CAP_PLAYBACK_DISPLAY_TRANSITION, GATE_SHUT);
            gameFlagSetNibble(GAME_FLAG_MAP_MARK_UNDERGROUND_PARKING_CAR, MAP_MARK_SHUT);
        }
        break;
    case ACTION_LIFT:
        // Only the right car can be entered. Before anything has come this action is silent,
        // though the lift's command still has a caption for that state.
        if (state() == STATE_RIGHT_CAR) {
            getIntoCar();
        } else if (state() != STATE_FIRST) {
            _sayByState(_gAtLift);
        }
        break;
    case ACTION_CAR:
        useCar();
        break;
    }
    return 0;
}

/// The other file's texts have its numbers, but for the fourth, whose number the post has.
enum Command : s32 {
    // Values are the command numbers that _obey receives. The texts 2, 3 and 5 are passed on
    // unchanged; 4 already means the post, so the fourth text comes in as 48 and is turned back
    // into 4.
    COMMAND_PANEL = 1,
    COMMAND_OTHER_TEXT_2,
    COMMAND_OTHER_TEXT_3,
    COMMAND_POST,
    COMMAND_OTHER_TEXT_5,
    COMMAND_LIFT = 7,
    COMMAND_TELEPHONE = 13,
    COMMAND_RULES = 22,
    COMMAND_OTHER_TEXT_4 = 48,
};

s32 _obey(s32 command) {
    switch (command) {
    case COMMAND_PANEL:
        _usePanel();
        break;
    case COMMAND_OTHER_TEXT_2:
    case COMMAND_OTHER_TEXT_3:
    case COMMAND_OTHER_TEXT_5:
        captionSayFrom(OTHER_TEXTS, command);
        break;
    case COMMAND_OTHER_TEXT_4:
        captionSayFrom(OTHER_TEXTS, 4);
        break;
    case COMMAND_POST:
        _sayByState(_gAtPost);
        break;
    case COMMAND_LIFT:
        _sayByState(_gAtLift);
        break;
    case COMMAND_TELEPHONE:
        useTelephone();
        break;
    case COMMAND_RULES:
        // The question lasts longer than one message, so it gets a task of its own.
        roomChildSpawn(_gRulesTaskDesc, 0, 0);
        break;
    }
    return 0;
}

constexpr RoomSound _gSounds[] = {{.cue = 99, .sound = 0x54140010}};

// The panel's patterns and the ringing are kept in variables that outlive a visit, so both are set
// afresh here before the first update.
void _start(Task*) {
    resetPanel();
    // Only this variant places an actor, so the call is kept to it.
    if (gGameSession->location.variant == VARIANT_SOLDIER) {
        sceneSetPlacedActorDrawMode(0, 1);
    }
    startRinging();
}

// Ties the room's messages to the functions above. The update keeps the ringing at the level of
// the current view and watches the gate; neither depends on the other's result.
constexpr RoomLogic _gRoom = {.doors = onMessage<_resolveDoor>,
                              .action = onMessage<_act>,
                              .command = onMessage<_obey>,
                              .keyItem = onMessage<_useKeyItem>,
                              .sound = onMessage<playCue<_gSounds>>,
                              .start = _start,
                              .update = [](Task*) {
                                  hearRinging();
                                  _stopHerAtGate();
                              }};

// --- Who stands here: only the soldier who sells, once the other one has talked

auto _gSoldierPlacements = placements({{.entryId = 15, .x = 3500, .z = -3300, .yaw = 3400}});
// The entryId of 15 links this resource to the placement above, so the two must match.
auto _gSoldierResources =
    resources({{.entryId = 15, .fileNumber = 615, .taskTable = gActor161500SoldierBTasks}});

} // namespace

ROOM_LOGIC(shelterB1UndergroundParkingRoomTask, _gRoom);

// --- What the stage's tables name

ROOM_VARIANTS(gShelterB1UndergroundParkingAreaVariants, {21, _gSoldierPlacements, _gSoldierResources});
