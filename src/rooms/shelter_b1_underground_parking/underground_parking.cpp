// The underground parking: a lift with sixteen bays, of which one has a car that still goes. She parks it at
// the charging post, a staff card wakes it, and it takes her up to the first floor. In the last chapter the
// telephone rings, and she can't leave before she has answered.
#include "rooms/shelter_b1_underground_parking/underground_parking.h"

#include "actors/park_scenes.h"
#include "gameplay/areas/area.h"
#include "gameplay/heroine/game_actor.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/items/item_catalog.h"
#include "gameplay/items/item_ids.h"
#include "gameplay/models/model_object.h"
#include "gameplay/scenes/scene.h"
#include "gameplay/scripts/script_rows.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/pads/pad.h"
#include "main/saves/savedata.h"
#include "main/sound/sound.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/key_items.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/question.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/room_state.h"
#include "rooms/kit/services/call.h"
#include "rooms/kit/services/room_ambience.h"
#include "rooms/kit/sounds.h"
#include "rooms/kit/who_is_there.h"
#include "shared/scene/room_child.h"
#include "stages/shelter/shelter_rooms.h"
#include "stages/verdance/verdance_areas.h"
#include "vantic/libgpu.h"

#include <iterator>

// --- Its tables. Its states: before anything has come, with the wreck, with nothing, with a car without
// wheels, with the right one; that one at its post, awake, and gone.

#define ROOM_NAME ShelterB1UndergroundParking
#define ROOM_MODULE "shelter_b1_underground_parking"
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

namespace {

enum RoomState : u8 { STATE_FIRST = 1, STATE_RIGHT_CAR = 5, STATE_AT_POST, STATE_AWAKE, STATE_GONE };
u8 _state() {
    return gGameSession->location.roomState;
}
void _say(s32 caption) {
    if (caption) {
        capRunCommandWithTransition(caption);
    }
}

enum Caption : s32 {
    CAPTION_DEAD_PANEL = 1,
    CAPTION_WITHOUT_NOTE,
    CAPTION_GATE = 10,
    CAPTION_DRIVE,
    CAPTION_GET_IN,
    CAPTION_SAVES,
    CAPTION_PANEL_DONE = 16,
    CAPTION_WAKES,
    CAPTION_IS_RINGING = 30,
    CAPTION_CALL,
};
/// The rest is said by the room's state.
constexpr u8 _gAtPost[] = {4, 4, 4, 4, 4, 5, 6, 16}, _gAtLift[] = {7, 8, 15, 9, 0, 14, 14, 14};
void _say(const u8 (&captions)[8]) {
    _say(captions[_state() - 1]);
}

// --- The telephone. While it rings in the last chapter, its light is in a hurry, too.

constexpr s32 SOUND_RINGING = 0x5414000F;
constexpr u8 VIEW_CALL = 20;
bool _gShelterB1UndergroundParkingAmbienceEventActive;
AmbienceLevel _gHeard;

/// By view, up to the farthest one.
constexpr AmbienceLevel _heard(s16 pan, s32 attenuation) {
    return {static_cast<s16>(127 - attenuation / 2), pan};
}
constexpr AmbienceLevel _gShelterB1UndergroundParkingAmbienceMixByView[] = {
    _heard(0, 0),   _heard(0, 0),   _heard(1, 38), _heard(1, 76), _heard(8, 76),
    _heard(8, 102), _heard(15, 64), _heard(8, 76), _heard(8, 76)};

void _hearRinging() {
    const u8 view = gGameSession->location.view;
    if (_gShelterB1UndergroundParkingAmbienceEventActive) {
        ambienceHear(SOUND_RINGING, _gHeard,
                     _gShelterB1UndergroundParkingAmbienceMixByView
                         [view < std::size(_gShelterB1UndergroundParkingAmbienceMixByView) ? view : 0]);
    }
}

void _startRinging() {
    _gHeard = {};
    _gShelterB1UndergroundParkingAmbienceEventActive = false;
    if (gameFlagGetNibble(GAME_FLAG_STORY_CHAPTER) >= CHAPTER_WAY_OUT &&
        !gameFlagGetNibble(GAME_FLAG_UNDERGROUND_PARKING_TELEPHONE_RANG)) {
        gameFlagSetNibble(GAME_FLAG_UNDERGROUND_PARKING_TELEPHONE_RANG, 1);
        _gShelterB1UndergroundParkingAmbienceEventActive = true;
    }
}

constexpr s32 OTHER_TEXTS = scriptFileAndLetters(2, 768, 0);
RoomCutsceneRec _gShelterB1UndergroundParkingCutsceneRecStorage;

void _useTelephone() {
    constexpr s32 CAPTION_FIRST_LOOK = 1, CAPTION_CALL_SAVES = 9; // of other files
    RoomCutsceneRec& call = _gShelterB1UndergroundParkingCutsceneRecStorage;
    call = {.view = VIEW_CALL,
            .capSlot = ROOM_CALL_OF_THE_STORY,
            .capFile = 1,
            .startSound = 0x5414000B,
            .endSound = 0x5414000E,
            .afterSceneSound = 0x5414000D,
            .sceneSound = 0x5414000C};
    if (_gShelterB1UndergroundParkingAmbienceEventActive) {
        _gShelterB1UndergroundParkingAmbienceEventActive = false;
        sndEvtRequestScriptStop(SOUND_RINGING, 1);
        call.capSlot = CAPTION_CALL;
        call.capFile = 0;
        call.skipScene = 1;
        roomCall(call, CAPTION_SAVES);
    } else if (gameFlagGetNibble(GAME_FLAG_UNDERGROUND_PARKING_TELEPHONE_USED)) {
        roomCall(call, CAPTION_CALL_SAVES);
    } else {
        gameFlagSetNibble(GAME_FLAG_UNDERGROUND_PARKING_TELEPHONE_USED, 1);
        captionSayFrom(OTHER_TEXTS, CAPTION_FIRST_LOOK);
    }
}

// --- The right car comes: she drives it to its post

constexpr GameTaskSlot PLAYER = GAME_TASK_SLOT_PLAYER;
constexpr s16 YES = 11;
constexpr ActorTransform _gShelterB1UndergroundParkingRoom6PlayerPlacement = {{-2200, 0, -550, 0},
                                                                              {0, 1024, 0, 0}};

EvsCommand _gShelterB1UndergroundParkingRoom6ArrivalScript[] = {
    scriptFadeOut(30),
    scriptSound(0x54140007),
    scriptWait(30),
    scriptView(3),
    scriptAt(PLAYER, &_gShelterB1UndergroundParkingRoom6PlayerPlacement),
    scriptWait(60),
    scriptFadeBack(30),
    scriptWait(30),
    scriptLetGo(),
    scriptEnd(),
};

void _resolveRoom6ChoiceTask(Task* task) {
    constexpr RoomQuestion GET_IN = {.caption = CAPTION_GET_IN, .yes = YES};
    if (!roomAsk(task, GET_IN)) {
        return;
    }
    roomSetState(STATE_AT_POST);
    roomReleaseHeroine(); // and all others; the script has her from now on
    playerActorSetScriptedControl(0);
    evsStartScript(_gShelterB1UndergroundParkingRoom6ArrivalScript, EVENT_SCRIPT_HUD_KEEP);
    gameFlagSetNibble(GAME_FLAG_UNDERGROUND_PARKING_STATE, 1);
    itemSetIdentified(INVENTORY_COLLECTION_ID_ELECTRIC_CAR_KEY, 1);
    taskKill(task);
}
TaskDesc _gGetInTaskDesc = taskRow(TASK_PRIORITY_PROP, _resolveRoom6ChoiceTask);

// --- A card wakes it, and the gate opens

void _shelterB1UndergroundParkingSetRoom(s32 state) {
    roomSetState(static_cast<u8>(state), true);
}

EvsCommand _gShelterB1UndergroundParkingElectricCarSceneScript[] = {
    scriptCaptions(CAPTION_WAKES),
    scriptFadeOut(1),
    scriptWait(2),
    scriptHoldHer(0),
    scriptRun(SetDispMask, 1),
    scriptPlayerPlays(&gScriptRequest<PLAYER_ANIMATION_IDLE, 10>),
    scriptSound(0x54140003),
    scriptPause(),
    scriptSound(0x54140009),
    scriptRun(_shelterB1UndergroundParkingSetRoom, STATE_AWAKE),
    scriptPause(),
    scriptFadeBack(30),
    scriptWait(30),
    scriptLetGo(),
    scriptEnd(),
};
EvsCommand _gShelterB1UndergroundParkingElectricCarSceneSkipScript[] = {
    scriptBlack(),   scriptWait(8),
    scriptWait(1),   scriptRun(_shelterB1UndergroundParkingSetRoom, STATE_AWAKE),
    scriptCleanUp(), scriptBlackBack(),
    scriptWait(8),   scriptLetGo(),
    scriptEnd(),
};

/// Its first frame is the one in which the menu has closed: nobody sees her before the scene.
void _startRoom7SceneTask(Task* task) {
    if (task->state++) {
        taskKill(task);
        return;
    }
    SetDispMask(0);
    scriptSetHerHeld(1);
    gGameSession->hideHud = 1;
    evsStartScriptWithSkip(_gShelterB1UndergroundParkingElectricCarSceneScript, EVENT_SCRIPT_HUD_HIDE_RESTORE,
                           _gShelterB1UndergroundParkingElectricCarSceneSkipScript);
    gameFlagSetNibble(GAME_FLAG_UNDERGROUND_PARKING_STATE, 2);
    gameFlagSetNibble(GAME_FLAG_MAP_MARK_UNDERGROUND_PARKING_CAR, 0);
}
TaskDesc _gWakesTaskDesc = taskRow(TASK_PRIORITY_PROP, _startRoom7SceneTask);

s32 _shelterB1UndergroundParkingUseKeyItem(s32 item) {
    const bool isCard =
        item == INVENTORY_COLLECTION_ID_STILLERS_CARD || item == INVENTORY_COLLECTION_ID_HASKELS_CARD;
    return isCard && _state() == STATE_AT_POST && keyItemSpot() ? underground_parking::wakeCar()
                                                                : ROOM_KEY_ITEM_USE_REFUSED;
}

// --- She drives up

enum DriveText : s16 { DRIVE_ASLEEP, DRIVE_ASKS, DRIVE_NO_MORE };

void _leaveForFirstFloor() {
    constexpr s8 EVENT_ON_FIRST_FLOOR = 27;
    if (gameFlagGetNibble(GAME_FLAG_COMPANION_2_SCHEDULE) == BRASK_SHELTER_B1) {
        gameFlagSetNibble(GAME_FLAG_COMPANION_2_SCHEDULE, BRASK_SHELTER_1F);
    }
    if (gameFlagGetNibble(GAME_FLAG_SCENE_MUSIC_OVERRIDE) == 1) {
        gameFlagSetNibble(GAME_FLAG_SCENE_MUSIC_OVERRIDE, 2);
        gMcSaveData[0].state.sceneEvent = EVENT_ON_FIRST_FLOOR;
    }
    playerActorSetScriptedControl(0);
    roomDepart({.stage = STAGE_VERDANCE,
                .area = area::Shelter1fParkingGarage,
                .warp = 1,
                .roomState = 1,
                .facing = -1,
                .sndEvent = 0x54140008});
}

void _garageDepartureTask(Task* task) {
    constexpr RoomQuestion DRIVE = {.caption = CAPTION_DRIVE, .text = DRIVE_ASKS, .yes = YES};
    constexpr s16 FRAMES = 30;
    if (!roomAsk(task, DRIVE)) {
        return;
    }
    if (task->state == 0) {
        roomDarken(FRAMES);
        task->killCountdown = FRAMES;
        task->state = 1;
    } else if (--task->killCountdown == 0) {
        _leaveForFirstFloor();
        taskKill(task);
    }
}
TaskDesc _gDriveTaskDesc = taskRow(TASK_PRIORITY_PROP, _garageDepartureTask);

void _useCar() {
    const auto say = [](DriveText text) {
        capStartSequenceSlot(CAPTION_DRIVE, CAP_PLAYBACK_DISPLAY_TRANSITION, text);
    };
    if (_state() == STATE_AT_POST) {
        say(DRIVE_ASLEEP);
    } else if (_state() == STATE_GONE) {
        say(DRIVE_NO_MORE);
    } else if (_state() != STATE_AWAKE) {
        return;
    } else if (_gShelterB1UndergroundParkingAmbienceEventActive) {
        _say(CAPTION_IS_RINGING);
    } else if (gameFlagGetNibble(GAME_FLAG_STORY_CHAPTER) >= CHAPTER_WAY_OUT) {
        say(DRIVE_NO_MORE);
    } else {
        roomChildSpawn(_gDriveTaskDesc, 0, 0);
    }
}

// --- The gate. While it is open she may try to go up on foot.

constexpr s32 GATE_SHUT = 0, GATE_OPEN = 1; // texts

void _resumePlayerAfterCaptionTask(Task* task) {
    if (!capIsBusy()) {
        playerActorSetScriptedControl(1);
        taskKill(task);
    }
}
TaskDesc _gHoldsHerTaskDesc = taskRow(TASK_PRIORITY_PROP, _resumePlayerAfterCaptionTask);

bool _isWalkingOut(const Task* her) {
    constexpr s32 GATE_X = -4711, GATE_HALF = 2000, FORWARD = 0x1000, BACK = 0x4000, HELD = 0;
    const s32* const at = modelObjectFrameOf(her)->coord.t;
    const s32 yaw = gameActorOf(her)->rotation.vy & 4095;
    const bool isInGate = at[0] <= GATE_X && at[2] >= -GATE_HALF && at[2] < GATE_HALF;
    return isInGate && ((padCheckButtons(0, HELD, FORWARD) && yaw > 2560 && yaw < 3584) ||
                        (padCheckButtons(0, HELD, BACK) && yaw > 512 && yaw < 1536));
}

void _shelterB1UndergroundParkingCheckCaptionHandoff() {
    const Task* const her = gameGetTaskSlot(PLAYER);
    if (!her || gameActorOf(her)->mode == GAME_ACTOR_MODE_SCRIPTED || capIsBusy() || _state() < STATE_AWAKE ||
        !roomIsQuiet() || !_isWalkingOut(her)) {
        return;
    }
    if (roomChildSpawn(_gHoldsHerTaskDesc, 0, 0)) {
        playerActorSetScriptedControl(0);
        capStartSequenceSlot(CAPTION_GATE, CAP_PLAYBACK_IN_PLACE, GATE_OPEN);
    }
}

// --- Messages

s32 _shelterB1UndergroundParkingResolveRoomEvent(const RoomEventMsg& request, RoomEventMsg& reply) {
    resolveInShelter(request, reply);
    if (!_gShelterB1UndergroundParkingAmbienceEventActive) {
        return ROOM_VARIANT_TRANSITION_DIRECT;
    }
    if (!reply.queryOnly) {
        _say(CAPTION_IS_RINGING);
    }
    return ROOM_VARIANT_TRANSITION_HANDLED;
}

constexpr s8 VARIANT_SOLDIER = 21;
enum Action : u8 { ACTION_SOLDIER = 1, ACTION_GATE = 10, ACTION_LIFT, ACTION_CAR };

s32 _shelterB1UndergroundParkingHandleDirectionAction(const DirectionActionRequest& action) {
    constexpr u8 IS_SHUT = 1;
    switch (action.actionId) {
    case ACTION_SOLDIER:
        if (gGameSession->location.variant == VARIANT_SOLDIER) {
            actor161500StartSoldierBRemark();
        }
        break;
    case ACTION_GATE:
        if (action.argument == IS_SHUT && _state() <= STATE_AT_POST) {
            capStartSequenceSlot(CAPTION_GATE, CAP_PLAYBACK_DISPLAY_TRANSITION, GATE_SHUT);
            gameFlagSetNibble(GAME_FLAG_MAP_MARK_UNDERGROUND_PARKING_CAR, 2);
        }
        break;
    case ACTION_LIFT:
        if (_state() == STATE_RIGHT_CAR) {
            roomChildSpawn(_gGetInTaskDesc, 0, 0);
        } else if (_state() != STATE_FIRST) {
            _say(_gAtLift);
        }
        break;
    case ACTION_CAR:
        _useCar();
        break;
    }
    return 0;
}

void _usePanel() {
    const bool hasPattern = gameFlagGetNibble(GAME_FLAG_UNDERGROUND_PARKING_PATTERN_KNOWN) ||
                            gameFlagGetNibble(GAME_FLAG_UNDERGROUND_PARKING_PATTERN_GUESSED);
    if (_state() > STATE_RIGHT_CAR) {
        _say(CAPTION_PANEL_DONE);
    } else if (!gameFlagGetNibble(GAME_FLAG_B6_NURSERY_PROGRESS)) {
        _say(CAPTION_DEAD_PANEL);
    } else if (hasPattern) {
        underground_parking::openPanel();
    } else {
        _say(CAPTION_WITHOUT_NOTE);
    }
}

/// She may read as much of it as she likes.
void _readRulesTask(Task* task) {
    constexpr RoomQuestion RULES = {.caption = 22, .no = 15};
    if (roomAsk(task, RULES)) {
        roomAskAgain(task);
    }
}
TaskDesc _gRulesTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, _readRulesTask);

enum Command : s32 {
    COMMAND_PANEL = 1,
    COMMAND_POST = 4,
    COMMAND_LIFT = 7,
    COMMAND_TELEPHONE = 13,
    COMMAND_RULES = 22,
    COMMAND_OTHER_TEXT_4 = 48,
};

s32 _shelterB1UndergroundParkingHandleCommand(s32 command) {
    switch (command) {
    case COMMAND_PANEL:
        _usePanel();
        break;
    case 2:
    case 3:
    case 5:
        captionSayFrom(OTHER_TEXTS, command);
        break;
    case COMMAND_OTHER_TEXT_4:
        captionSayFrom(OTHER_TEXTS, 4);
        break;
    case COMMAND_POST:
        _say(_gAtPost);
        break;
    case COMMAND_LIFT:
        _say(_gAtLift);
        break;
    case COMMAND_TELEPHONE:
        _useTelephone();
        break;
    case COMMAND_RULES:
        roomChildSpawn(_gRulesTaskDesc, 0, 0);
        break;
    }
    return 0;
}

constexpr RoomSound _gSounds[] = {{.cue = 99, .sound = 0x54140010}};

void _shelterB1UndergroundParkingRoomInitialize(Task*) {
    underground_parking::resetPanel();
    if (gGameSession->location.variant == VARIANT_SOLDIER) {
        sceneSetPlacedActorDrawMode(0, 1);
    }
    _startRinging();
}

constexpr RoomLogic _gShelterB1UndergroundParkingRoom = {
    .doors = onMessage<_shelterB1UndergroundParkingResolveRoomEvent>,
    .action = onMessage<_shelterB1UndergroundParkingHandleDirectionAction>,
    .command = onMessage<_shelterB1UndergroundParkingHandleCommand>,
    .keyItem = onMessage<_shelterB1UndergroundParkingUseKeyItem>,
    .sound = onMessage<playCue<_gSounds>>,
    .start = _shelterB1UndergroundParkingRoomInitialize,
    .update = [](Task*) {
        _hearRinging();
        _shelterB1UndergroundParkingCheckCaptionHandoff();
    }};

// --- Lamps

enum GlowPoint : u8 {
    POINT_PANEL,
    POINT_TUBES, // two points a tube
    POINT_PANEL_TUBE = POINT_TUBES + 10,
    POINT_POST_TUBE = POINT_PANEL_TUBE + 2,
    POINT_LIFT_TUBES = POINT_POST_TUBE + 2,
    POINT_TELEPHONE = POINT_LIFT_TUBES + 4,
};
constexpr SVECTOR _gShelterB1UndergroundParkingGlowPoints[] = {
    {4160, -1790, 1500, 0},                           // the panel's
    {700, -1300, -4150, 0},  {700, -2300, -4150, 0},  // beside the way out
    {3300, -1300, -4150, 0}, {3300, -2300, -4150, 0}, //
    {4200, -2500, -4150, 0}, {3600, -2500, -4150, 0}, // along the south wall
    {400, -2500, -4150, 0},  {-200, -2500, -4150, 0}, //
    {1700, -2600, -4150, 0}, {2300, -2600, -4150, 0}, //
    {4150, -2500, 900, 0},   {4150, -2500, 2100, 0},  // over the panel
    {-1120, -1330, -160, 0}, {-1480, -1330, -160, 0}, // the post's
    {3550, -2500, 2750, 0},  {3550, -1500, 2750, 0},  // beside the lift
    {850, -2500, 2750, 0},   {850, -1500, 2750, 0},   //
    {4135, -1285, -520, 0},                           // the telephone's
};

constexpr GlowRow _beam(ViewSet views, u8 point, s16 angle, u16 color = 0x111) {
    return {.views = views, .shape = GLOW_BEAM, .point = point, .scale = 512, .angle = angle, .color = color};
}
constexpr ViewSet PANEL_VIEWS = viewSet(2, 3, 7, 10, 11, 12), POST_VIEWS = viewSet(8, 13),
                  HALL_VIEWS = viewSet(4, 8, 13, 14), LIFT_VIEWS = viewSet(9, 15, 22, 24);
constexpr GlowRow _gLamps[] = {
    {.views = PANEL_VIEWS | viewSet(16),
     .shape = GLOW_FACTOR_DISC,
     .point = POINT_PANEL,
     .scale = 768,
     .color = 0x011},
    _beam(PANEL_VIEWS, POINT_PANEL_TUBE, 0),
    _beam(POST_VIEWS, POINT_POST_TUBE, 0, 0x210),
    _beam(HALL_VIEWS, POINT_TUBES, -1024),
    _beam(HALL_VIEWS, POINT_TUBES + 2, -1024),
    _beam(HALL_VIEWS, POINT_TUBES + 4, 2048),
    _beam(HALL_VIEWS, POINT_TUBES + 6, 2048),
    _beam(HALL_VIEWS, POINT_TUBES + 8, 0),
    _beam(LIFT_VIEWS, POINT_LIFT_TUBES, 0),
    _beam(LIFT_VIEWS, POINT_LIFT_TUBES + 2, 2048),
};

void _drawTelephonesLight(Task*) {
    constexpr s16 PULSE = 96, FAST_PULSE = 384;
    GlowRow light = {.shape = GLOW_DIAMOND,
                     .point = POINT_TELEPHONE,
                     .scale = 192,
                     .pulse = _gShelterB1UndergroundParkingAmbienceEventActive ? FAST_PULSE : PULSE};
    if (isViewIn(viewSet(VIEW_CALL))) {
        light.shape = GLOW_PULSING_DISC;
        light.scale = 128;
    } else if (!isViewIn(PANEL_VIEWS | viewSet(18))) {
        return;
    }
    glowDraw(light, _gShelterB1UndergroundParkingGlowPoints);
}

constexpr RoomEffects _gEffects = {
    .glows = _gLamps, .points = _gShelterB1UndergroundParkingGlowPoints, .update = _drawTelephonesLight};

// --- Who stands here: only the soldier who sells, once the other one has talked

auto _gSoldierPlacements = placements({{.entryId = 15, .x = 3500, .z = -3300, .yaw = 3400}});
auto _gSoldierResources =
    resources({{.entryId = 15, .fileNumber = 615, .taskTable = gActor161500SoldierBTasks}});

} // namespace

RoomKeyItemUse underground_parking::wakeCar() {
    return keyItemScene(_gWakesTaskDesc);
}

ROOM_LOGIC(shelterB1UndergroundParkingRoomTask, _gShelterB1UndergroundParkingRoom);

ROOM_EFFECTS(shelterB1UndergroundParkingDrawGlowsTask, _gEffects);

// --- What the stage's tables name

ROOM_VARIANTS(gShelterB1UndergroundParkingAreaVariants, {21, _gSoldierPlacements, _gSoldierResources});
