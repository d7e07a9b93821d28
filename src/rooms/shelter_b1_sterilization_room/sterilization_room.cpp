// The sterilization room: four parts, one behind the other, whose inner doors open one way only. Whoever
// comes back from the pods has to pass its chamber, and that is a trap. Later a soldier waits in the hall.
#include "rooms/shelter_b1_sterilization_room/sterilization_room.h"

#include "actors/shelter_scenes.h"
#include "gameplay/areas/area.h"
#include "gameplay/collision/grid_patch.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/items/box_lid.h"
#include "gameplay/scenes/scene.h"
#include "gameplay/views/wanted_view.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/models/angles.h"
#include "main/saves/savedata.h"
#include "main/sound/sound.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/room_state.h"
#include "rooms/kit/services/call.h"
#include "rooms/kit/sounds.h"
#include "rooms/kit/who_is_there.h"
#include "shared/kit/creature.h"
#include "shared/scene/fade.h"
#include "shared/scene/heroine.h"
#include "shared/scene/room_child.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/shelter/shelter_rooms.h"

// --- Its tables. Its states: as it is, while it sprays, and in the last chapter, when its ceiling has come
// down. The spray has a light of its own.

namespace {

// These eight lights serve the trap alone. The second of the room's states refers to them, so they
// are declared before the kit's tables are made.
WorldCoordPointLight _gShelterB1SterilizationRoomTrapPointLights[8];
WorldCoordRoomLights _gShelterB1SterilizationRoomTrapLights = {
    .pointLights = _gShelterB1SterilizationRoomTrapPointLights};
ROOM_TABLE("shelter_b1_sterilization_room", _gShelterB1SterilizationRoomTrapPointLights);
ROOM_TABLE("shelter_b1_sterilization_room", _gShelterB1SterilizationRoomTrapLights);

} // namespace

#define ROOM_NAME ShelterB1SterilizationRoom
#define ROOM_MODULE "shelter_b1_sterilization_room"
#define ROOM_MESH "1"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 8
#define ROOM_ACTION_TRIGGERS 26
#define ROOM_OCCLUDERS 6
#define ROOM_FLOOR_CLASS 4
#define ROOM_POINT_LIGHTS 8
// Both maps have an entry for each of the 24 views, and a new view needs one in both.
#define ROOM_TABLES(table) table(u8, TrapViewMap, 24) table(u8, LaterViewMap, 24)
// The states are counted from 1 in this order, so the third one is STATE_LATER below.
#define ROOM_STATES(same)                                                                                    \
    same, STATE(.views = OWN(TrapViewMap), .lights = &OWN(TrapLights)), STATE(.views = OWN(LaterViewMap))
#define ROOM_VIEWS(view)                                                                                     \
    view(1) view(2, 160, 9) view(3, 160, 9) view(4, 160, 9) view(5, 160, 9) view(6, 160, 9) view(7, 160, 9)  \
        view(8, 160, 9) view(9, 160, 9) view(10, 160, 9) view(11, 160, 9) view(12) view(13) view(14)         \
            view(15) view(16) view(17) view(18) view(19) view(20) view(21) view(22) view(23, 160, 9)         \
                view(24, 160, 9)
#define ROOM_WAYS_IN 2
#define ROOM_THINGS 4 // The telephone, a box, medicine
#include "rooms/kit/room_tables.h"

using namespace sterilization_room;

namespace {

constexpr u8 STATE_LATER = 3;

// --- Its inner doors

enum Caption : s32 {
    CAPTION_NOTE_IN_CHAMBER = 3,
    CAPTION_NOTE_IN_WEST = 5,
    CAPTION_SAVES,
    CAPTION_ONE_WAY = 9,
    CAPTION_LOCKED_IN,
    CAPTION_INTERCOM = 14,
    CAPTION_SOLDIER = 21,
    CAPTION_HATCH_BEFORE,
    CAPTION_HATCH_AFTER,
    CAPTION_TELEPHONE,
};
/// In the other file
enum OtherCaption : s32 {
    // These numbers count within their own file. 3 is the text before the chamber here, but
    // CAPTION_NOTE_IN_CHAMBER above, so they have to be said with captionSayFrom.
    OTHER_READ_FIRST = 1,
    OTHER_ONE_WAY_ROUND,
    OTHER_BEFORE_CHAMBER,
    OTHER_CHAMBER_AGAIN,
    OTHER_CHAMBER_EMPTY,
    OTHER_SCREEN,
    OTHER_NOTICE,
    OTHER_NOTICE_AGAIN,
    OTHER_SCREEN_AGAIN,
};

// A door is known by the action that its trigger sends. The rest tells which view is shown beyond
// it, and where she stands and which way she looks.
struct InnerDoor {
    u8 action, view;
    ActorTransform behind;
};
// The doors have to be constants that last, because the passage task keeps a pointer to one and
// the templates below take them as arguments. A rotation of 2047 is half a turn, so behind the
// doors to the chamber and to the south hall she faces the other way from the other two.
constexpr InnerDoor _gToChamber = {4, 5, {{4885, 0, 10522, 0}, {0, 2047, 0, 0}}},
                    _gToNorthHall = {5, 8, {{1992, 0, 11566, 0}, {}}},
                    _gToSouthHall = {8, 3, {{4995, 0, 5227, 0}, {0, 2047, 0, 0}}},
                    _gToWest = {9, 6, {{2066, 0, 6626, 0}, {}}};

enum PassageState : s32 { PASSAGE_WAITS, PASSAGE_DARKENS, PASSAGE_LIGHTENS };

/// What she says at the door is read before it opens.
void _passageTask(Task* task) {
    constexpr s32 SOUND_OPENS = 0x5410000A, SOUND_SHUTS = 0x5410000B;
    static constexpr RoomFade TO_BLACK = {.from = 0, .to = 255, .frames = 30},
                              FROM_BLACK = {.from = 255, .to = 0, .frames = 30};
    // The door comes as a pointer in the second spawn argument, and it is read on every frame
    // until the passage ends.
    const InnerDoor& door = *static_cast<const InnerDoor*>(task->spawnArg2.pointer);
    switch (task->state) {
    case PASSAGE_WAITS:
        // A door may start its text and this task in the same frame, and the order is kept by
        // waiting here.
        if (capIsBusy()) {
            return;
        }
        playerActorSetScriptedControl(0);
        sndEvtRequestScriptStart(SOUND_OPENS);
        roomFadeStart(TO_BLACK, 0);
        break;
    case PASSAGE_DARKENS:
        if (!roomFadeIsOver()) {
            return;
        }
        // The view changes only when the screen is fully black, so neither the cut nor her jump to
        // the other side is seen. The wanted view is set along with the current one, so that the
        // two agree.
        wantedView() = gGameSession->location.view = door.view;
        gGameSession->viewDirty = 1;
        tellHeroine(GAME_ACTOR_MESSAGE_PLACE, &door.behind);
        sndEvtRequestScriptStart(SOUND_SHUTS);
        roomFadeStart(FROM_BLACK, 0);
        break;
    case PASSAGE_LIGHTENS:
        // Control comes back once the picture is clear again. This branch returns without counting
        // on, since the task is finished.
        if (roomFadeIsOver()) {
            playerActorSetScriptedControl(1);
            taskKill(task);
        }
        return;
    }
    // The first two states end here when their work is done, and the early returns above hold a
    // state for another frame. The enum therefore has to keep its order.
    task->state++;
}
TaskDesc _gPassageTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, _passageTask);

// The address is passed on and not a copy, so a door on the stack would be gone before the fade is
// over.
void _goThrough(const InnerDoor& door) {
    roomChildSpawn(_gPassageTaskDesc, 0, &door);
}
// A caption can be given a function to call without arguments, and this makes one for each door.
template <const InnerDoor& DOOR> void _goThrough() {
    _goThrough(DOOR);
}
/// Out of the other file, and then she goes.
template <const InnerDoor& DOOR> void _sayAndGo(s32 caption) {
    captionSayFrom(OTHER_TEXTS, caption, CAP_PLAYBACK_DISPLAY_TRANSITION, _goThrough<DOOR>);
}

// The first time, a note is read before she goes through, and afterwards the door opens at once.
// Both doors share one nibble, with bit 8 for the south hall and bit 2 for the north one: if 2 is
// set, the south door writes 10.
void _openDoorWithNote(const InnerDoor& door, Caption note) {
    const u8 bit = door.action == _gToSouthHall.action ? 8 : 2;
    const s32 seen = gameFlagGetNibble(GAME_FLAG_STERILIZATION_NOTES_SEEN);
    if (!(seen & bit)) {
        // The text starts here, and the passage spawned below waits for its end.
        capRunCommandWithTransition(note);
        gameFlagSetNibble(GAME_FLAG_STERILIZATION_NOTES_SEEN, seen | bit);
    }
    _goThrough(door);
}

// She says something before the trap and once more after it, and otherwise just walks through. The
// nibble holds how far she has got: with 1 she passes in silence until she has escaped, when 2 is
// wanted and she speaks again.
void _openChamber() {
    enum Told : s32 { NOTHING_TOLD, TOLD_BEFORE_TRAP, TOLD_AFTER_TRAP };
    const bool hasEscaped = gameFlagGetNibble(GAME_FLAG_STERILIZATION_TRAP_ESCAPED) != 0;
    const s32 told = gameFlagGetNibble(GAME_FLAG_STERILIZATION_ACTION_4_TEXT);
    const s32 tells = hasEscaped ? TOLD_AFTER_TRAP : TOLD_BEFORE_TRAP;
    if (told >= tells) {
        _goThrough(_gToChamber);
        return;
    }
    // This is noted before she speaks, so the same text is not said at the next try.
    gameFlagSetNibble(GAME_FLAG_STERILIZATION_ACTION_4_TEXT, tells);
    // After the escape the text depends on whether she has looked at the screen, which
    // _lookAtScreen notes.
    _sayAndGo<_gToChamber>(!hasEscaped                                                 ? OTHER_BEFORE_CHAMBER
                           : gameFlagGetNibble(GAME_FLAG_STERILIZATION_COMMAND_4_SEEN) ? OTHER_CHAMBER_EMPTY
                                                                                       : OTHER_CHAMBER_AGAIN);
}

/// Not before she has read the notice beside it.
void _openWest() {
    // The door has three stages: it stays shut until _readNotice has set this flag, then it opens
    // with a remark, and from then on without one.
    if (!gameFlagGetNibble(GAME_FLAG_STERILIZATION_COMMAND_19_SEEN)) {
        captionSayFrom(OTHER_TEXTS, OTHER_READ_FIRST);
    } else if (!gameFlagGetNibble(GAME_FLAG_STERILIZATION_ACTION_9_TEXT_SEEN)) {
        gameFlagSetNibble(GAME_FLAG_STERILIZATION_ACTION_9_TEXT_SEEN, 1);
        _sayAndGo<_gToWest>(OTHER_ONE_WAY_ROUND);
    } else {
        _goThrough(_gToWest);
    }
}

// The hatch has one text before the trap and another after it, and can be tried only while the
// trap runs. That it was triggered is tested first, because a trap that does not run may be one
// that has not begun.
void _useHatch() {
    if (!gameFlagGetNibble(GAME_FLAG_STERILIZATION_TRAP_TRIGGERED)) {
        capRunCommandWithTransition(CAPTION_HATCH_BEFORE);
    } else if (!isTrapRunning()) {
        capRunCommandWithTransition(CAPTION_HATCH_AFTER);
    } else {
        tryHatch();
    }
}

// The trap, the hatch and the doors to the chamber and to the west are settled in the switch. What
// remains are the other doors, which share the answers below it.
s32 _act(const DirectionActionRequest& request) {
    enum Action : u8 { ACTION_TRAP = 1, ACTION_HATCH };
    switch (request.actionId) {
    case ACTION_TRAP:
        springTrap();
        return 0;
    case ACTION_HATCH:
        _useHatch();
        return 0;
    case _gToChamber.action:
        _openChamber();
        return 0;
    case _gToWest.action:
        // While the trap runs this door gives no answer at all, unlike those below, which say that
        // she is locked in.
        if (!isTrapRunning()) {
            _openWest();
        }
        return 0;
    }
    // The trap comes before the single doors, so neither hall can be reached while it runs.
    if (isTrapRunning()) {
        capRunCommandWithTransition(CAPTION_LOCKED_IN);
    } else if (request.actionId == _gToNorthHall.action) {
        _openDoorWithNote(_gToNorthHall, CAPTION_NOTE_IN_WEST);
    } else if (request.actionId == _gToSouthHall.action) {
        _openDoorWithNote(_gToSouthHall, CAPTION_NOTE_IN_CHAMBER);
    } else {
        // Whatever action has not been named so far ends here, and these are the doors tried from
        // their wrong side.
        capRunCommandWithTransition(CAPTION_ONE_WAY);
    }
    return 0;
}

// --- What she looks at

constexpr RoomTelephone _gTelephone = {.call = {.view = 19,
                                                .capSlot = ROOM_CALL_OF_THE_STORY,
                                                .capFile = 2,
                                                .startSound = 0x5410000C,
                                                .endSound = 0x5410000F,
                                                .afterSceneSound = 0x5410000E,
                                                .sceneSound = 0x5410000D},
                                       .followUp = CAPTION_SAVES,
                                       .knownFlag = GAME_FLAG_STERILIZATION_TELEPHONE_USED,
                                       .firstLook = CAPTION_TELEPHONE,
                                       .firstLookWay = CAPTION_HOLDS_ACTORS};

// The screen has a plain text until she has escaped. Afterwards it also changes what she says at
// the chamber's door.
void _lookAtScreen() {
    if (!gameFlagGetNibble(GAME_FLAG_STERILIZATION_TRAP_ESCAPED)) {
        captionSayFrom(OTHER_TEXTS, OTHER_SCREEN);
        return;
    }
    gameFlagSetNibble(GAME_FLAG_STERILIZATION_COMMAND_4_SEEN, 1);
    // This puts the nibble back to 1, below the 2 that _openChamber wants after the escape. Even
    // if she has spoken there already, she speaks once more, and now with OTHER_CHAMBER_EMPTY.
    gameFlagSetNibble(GAME_FLAG_STERILIZATION_ACTION_4_TEXT, 1);
    captionSayFrom(OTHER_TEXTS, OTHER_SCREEN_AGAIN);
}

// Either text sets the flag, and _openWest lets her through from then on.
void _readNotice() {
    const bool hasEscaped = gameFlagGetNibble(GAME_FLAG_STERILIZATION_TRAP_ESCAPED) != 0;
    captionSayFrom(OTHER_TEXTS, hasEscaped ? OTHER_NOTICE_AGAIN : OTHER_NOTICE);
    gameFlagSetNibble(GAME_FLAG_STERILIZATION_COMMAND_19_SEEN, 1);
}

/// She bends down to the cables. One step a frame.
enum BendingState : s32 { SHE_BENDS, SHE_IS_DOWN = 2, SHE_READS, SHE_RISES = 5, SHE_IS_UP = 7 };

// The states 1, 4 and 6 have no case and just count on. That gives a frame between asking for a
// movement and testing whether it is over, as the test could otherwise find her still before she
// has begun.
void _cablesTask(Task* task) {
    const bool isStill = !tellHeroine(ANIMATION_MESSAGE_IS_PLAYING);
    switch (task->state) {
    case SHE_BENDS:
        // The caption file is chosen ahead of the text, since capRunCommand below names only a
        // number.
        scriptUseCaptionFile(OTHER_TEXTS);
        tellHeroine(PLAYER_ACTOR_MESSAGE_ENTER_SCRIPTED_PRESENTATION, 0);
        break;
    case SHE_IS_DOWN:
        if (!isStill) {
            return;
        }
        // The command that started the task is also the number of its text, so the two kinds of
        // cables differ by nothing but this argument.
        capRunCommand(task->spawnArg1.value, CAP_PLAYBACK_IN_PLACE);
        break;
    case SHE_READS:
        if (capIsBusy()) {
            return;
        }
        tellHeroine(PLAYER_ACTOR_MESSAGE_ENTER_SCRIPTED_PRESENTATION, 1);
        // The shared step at the end makes this 6 at once. One empty frame follows, and in 7 she
        // is waited for until she stands.
        task->state = SHE_RISES;
        break;
    case SHE_IS_UP:
        if (isStill) {
            // _command took control away before it spawned this task, so every way to the end has
            // to pass here.
            playerActorSetScriptedControl(1);
            capReset();
            taskKill(task);
        }
        return;
    }
    task->state++;
}
TaskDesc _gCablesTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, _cablesTask);

// The answer is 0 for every command, known or not.
s32 _command(s32 command) {
    switch (command) {
    case COMMAND_SCREEN:
        _lookAtScreen();
        break;
    case COMMAND_CABLES:
    case COMMAND_OTHER_CABLES:
        // In the room's earlier states the cables give no answer.
        if (gGameSession->location.roomState == STATE_LATER) {
            // Control is taken in the same frame, before the task has had its first turn, so she
            // cannot walk off in between.
            playerActorSetScriptedControl(0);
            roomChildSpawn(_gCablesTaskDesc, command, 0);
        }
        break;
    case COMMAND_INTERCOM:
        // The same intercom calls for help during the trap and has an ordinary text at other
        // times.
        if (isTrapRunning()) {
            callFromTrap();
        } else {
            capRunCommandWithTransition(CAPTION_INTERCOM);
        }
        break;
    case COMMAND_TELEPHONE:
        telephoneUse(_gTelephone);
        break;
    case COMMAND_NOTICE:
        _readNotice();
        break;
    case COMMAND_SOLDIER:
        capRunCommandWithTransition(CAPTION_SOLDIER);
        break;
    }
    return 0;
}

// --- The soldier in the hall

constexpr u8 VARIANT_SOLDIER = 5, VARIANT_AFTER_SOLDIER = 6;
// It is the index in _gSoldierPlacements, where he is the first and only one.
constexpr s32 SOLDIER = 0; // his placement
constexpr u32 PLACE_SOLDIER = 22;
/// Who came with her goes with him, and he leaves. Else he stays, and smokes.
enum SoldierScene : s32 { SOLDIER_STAYS = 1, SOLDIER_LEAVES };
enum ParkingRemark : s32 { REMARK_BOTH_SPRAYED = 1, REMARK_SHE_IS_SPRAYED };

AreaApplyRec gShelterB1SterilizationRoomActorEventAreaUpdates[2];
ROOM_TABLE("shelter_b1_sterilization_room", gShelterB1SterilizationRoomActorEventAreaUpdates);

// Whether someone is with her decides everything here: the later remark, whether he stays, and
// which scene plays. The flags are written before the script starts, so they hold even if the
// scene is skipped.
void _meetSoldier() {
    constexpr s32 CAR_IS_GONE = 3;
    // An empty companion slot means that she is alone.
    const bool isAlone = !gameGetTaskSlot(GAME_TASK_SLOT_COMPANION);
    gameFlagSetNibble(GAME_FLAG_UNDERGROUND_PARKING_STATE, CAR_IS_GONE);
    areaApplySavedUpdates(gShelterB1SterilizationRoomActorEventAreaUpdates);
    gameFlagSetNibble(GAME_FLAG_PARKING_SOLDIER_REMARK,
                      isAlone ? REMARK_SHE_IS_SPRAYED : REMARK_BOTH_SPRAYED);
    // Both values differ from 0, and that keeps _begin from starting the scene a second time.
    gameFlagSetNibble(GAME_FLAG_STERILIZATION_SOLDIER_SCENE, isAlone ? SOLDIER_STAYS : SOLDIER_LEAVES);
    if (!isAlone) {
        constexpr s32 AFRESH = 1;
        gameFlagSetNibble(GAME_FLAG_COMPANION_2_SCHEDULE, BRASK_HELIPORT);
        // If he leaves, the saved place gets variant 6, in which nobody stands. If he stays, it
        // keeps variant 5.
        areaSetPlacementVariant(&gMcSaveData[0].state.location, VARIANT_AFTER_SOLDIER, AFRESH);
    }
    evsStartScriptWithSkip(isAlone ? gActor160600SceneWithoutCompanionScript
                                   : gActor160600SceneWithCompanionScript,
                           EVENT_SCRIPT_HUD_HIDE_RESTORE, gActor160600SceneSkipScript);
}

// The variant alone is not enough, since the room is still in variant 5 during the visit in which
// he leaves.
bool _isSoldierHere() {
    return gGameSession->location.variant == VARIANT_SOLDIER &&
           gameFlagGetNibble(GAME_FLAG_STERILIZATION_SOLDIER_SCENE) == SOLDIER_STAYS;
}

/// Nobody walks through him.
void _putWallsAround(const Task* soldier) {
    // The walls make a box 680 wide and 1700 high around his root, without top or bottom. Its
    // corners are relative to him, so they go wherever he is placed.
    constexpr s16 WIDE = 340, HIGH = -1700;
    static constexpr SVECTOR NORMALS[] = {{-ONE, 0, 0, 0}, {0, 0, -ONE, 0}, {ONE, 0, 0, 0}, {0, 0, ONE, 0}};
    static constexpr SVECTOR CORNERS[] = {
        {-WIDE, 0, WIDE, 0},    {-WIDE, HIGH, WIDE, 0}, {-WIDE, HIGH, -WIDE, 0}, {-WIDE, 0, -WIDE, 0},
        {WIDE, HIGH, -WIDE, 0}, {WIDE, 0, -WIDE, 0},    {WIDE, HIGH, WIDE, 0},   {WIDE, 0, WIDE, 0}};
    // A face has four corners and then its normal. The first takes corners 1, 2, 0 and 3, which
    // all have x at -340, and normal 0, which points to -x. All four look outwards.
    static constexpr WorldCollisionGridFace FACES[] = {
        {{1, 2, 0, 3}, 0, 0}, {{2, 4, 3, 5}, 1, 0}, {{4, 6, 5, 7}, 2, 0}, {{6, 1, 7, 0}, 3, 0}};
    // The counts have to match the tables above.
    gridPatchApplyAround({.normals = NORMALS,
                          .vertices = CORNERS,
                          .faces = FACES,
                          .normalCount = 4,
                          .vertexCount = 8,
                          .faceCount = 4},
                         rootOf(soldier).coord);
}

void _placeSoldier() {
    static constexpr ActorCommand SMOKES = {
        .context = {.bytes = {STAGE_SHELTER, area::ShelterB1SterilizationRoom}}, .command = 1};
    // He is not found in the variants without him, so what follows tests for null before it uses
    // him.
    Task* const soldier = sceneFindPlacedActor(SOLDIER);
    if (soldier && _isSoldierHere()) {
        _putWallsAround(soldier);
    }
    // This asks for the variant alone, so he gets the command even when the scene will have him
    // leave.
    if (soldier && gGameSession->location.variant == VARIANT_SOLDIER) {
        taskMessageDispatch(soldier, ACTOR_COMMAND_MESSAGE_APPLY, taskMessageWord(&SMOKES), 0);
    }
    // The place is set on every entry, whether he was found or not, and depends on the scene's
    // outcome alone. It is therefore also switched off when he has gone.
    roomSetPlaceOn(PLACE_SOLDIER, gameFlagGetNibble(GAME_FLAG_STERILIZATION_SOLDIER_SCENE) == SOLDIER_STAYS);
}

// --- The room's task

void _begin(Task*) {
    // The trap is made ready on every entry, before anything else in the room is decided.
    readyTrap();
    // The scene starts by itself on the first entry in variant 5, while its flag is still 0.
    if (gGameSession->location.variant == VARIANT_SOLDIER &&
        !gameFlagGetNibble(GAME_FLAG_STERILIZATION_SOLDIER_SCENE)) {
        _meetSoldier();
    }
    // This has to come after the meeting, because it reads the flag that _meetSoldier has just
    // set.
    _placeSoldier();
}

/// From the other parts of the room one would see him through the walls.
void _update(Task*) {
    // While an event runs his drawing is left alone, so the scene may show him from its own views.
    if (_isSoldierHere() && !gGameSession->eventState) {
        const u8 view = gGameSession->location.view;
        // He is drawn in views 2 and 3 and hidden in the others, and this is set anew each frame
        // because the view may have changed.
        sceneSetPlacedActorDrawMode(SOLDIER, view == 2 || view == 3);
    }
}

// A cue is looked up here by its number, so cue 99 plays this sound.
constexpr RoomSound _gSounds[] = {{.cue = 99, .sound = 0x54100016}};

constexpr RoomLogic _gRoom = {.doors = onMessage<openDoors<resolveInShelter>>,
                              .action = onMessage<_act>,
                              .command = onMessage<_command>,
                              .sound = onMessage<playCue<_gSounds>>,
                              .start = _begin,
                              .update = _update};

// --- Who is here, by variant

constexpr u8 ENTRY_SOLDIER = 60;
// The entry number ties him to his file and task in the resources below, so both use the same
// constant.
auto _gSoldierPlacements = placements({{.entryId = ENTRY_SOLDIER, .x = 6080, .z = 4000, .yaw = 3129}});
auto _gSoldierResources =
    resources({{.entryId = ENTRY_SOLDIER, .fileNumber = 606, .taskTable = &gActor160600PlacedActorTask}});

} // namespace

ROOM_LOGIC(shelterB1SterilizationRoomTask, _gRoom);

// --- What the stage's tables name

ROOM_VARIANTS(gShelterB1SterilizationRoomAreaVariants, {1, gNobody, gNoFiles},
              {5, _gSoldierPlacements, _gSoldierResources}, {6, gNobody, gNoFiles});
CY_MODEL_KEYED("model/meridane_sanctuary/_gItemBoxModel", gShelterB1SterilizationRoomItemBoxModel, 3);
// The box opens through the shared lid task and needs none of its own here. The last row ends the
// list.
AreaObjectSpawn gShelterB1SterilizationRoomObjectSpawns[] = {
    {.kind = 0x707,
     .taskDesc =
         taskRowWithModel(0x62, itemPickupContainerLidTask, &gShelterB1SterilizationRoomItemBoxModel)},
    {.kind = AREA_OBJECT_END},
};
CY_LOCATION_TABLE(gShelterB1SterilizationRoomObjectSpawns);
