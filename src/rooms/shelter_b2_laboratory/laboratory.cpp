// The laboratory of the shelter's second basement. Who answers its terminal's questions is shut in, until she
// has been at the console, from which she can also call and save.
#include "actors/shelter_scenes.h"
#include "gameplay/areas/area.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/items/box_lid.h"
#include "gameplay/menus/item_preview.h"
#include "gameplay/scripts/cap_player.h"
#include "main/disc/cdqueue.h"
#include "main/flow/view_pictures.h"
#include "main/memory/flag_values.h"
#include "main/memory/gameflags.h"
#include "main/memory/objectives.h"
#include "main/memory/story_flags.h"
#include "main/saves/savedata.h"
#include "main/sound/sound.h"
#include "main/sound/stagemusic.h"
#include "main/tasks/session.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/lights/lamps.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/panels/panel.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/services/call.h"
#include "rooms/kit/services/room_ambience.h"
#include "rooms/kit/sounds.h"
#include "rooms/kit/who_is_there.h"
#include "shared/scene/room_child.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/shelter/shelter_rooms.h"

#include <iterator>

// --- Its tables

#define ROOM_NAME ShelterB2Laboratory
#define ROOM_MODULE "shelter_b2_laboratory"
#define ROOM_MESH "05F9C"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 14
#define ROOM_ACTION_TRIGGERS 19
#define ROOM_STEPS(steps) steps(FootstepSounds) steps(MetalFootstepSounds)
#define ROOM_SURFACES(silent, heard)                                                                         \
    silent(SilentSurface) heard(FloorSurface, FootstepSounds, 1) heard(MetalSurface, MetalFootstepSounds, 2)
#define ROOM_POINT_LIGHTS 10
#define ROOM_AMBIENT_TABLE OWN(ViewAmbientTable)
#define ROOM_VIEWS(view)                                                                                     \
    view(1) view(2) view(3) view(4) view(5) view(6) view(7) view(8) view(9, 160, 9) view(10, 160, 9)         \
        view(11) view(12) view(13) view(14) view(15)
#define ROOM_THINGS 5 // The console's telephone, a box, medicine, rounds
#include "rooms/kit/room_tables.h"

namespace {

/// GAME_FLAG_SHELTER_B2_LABORATORY_PROGRESS
enum Progress : s32 { PROGRESS_CODE_KNOWN = 1, PROGRESS_SHUT_IN, PROGRESS_FREE };

// Zero, which the enum leaves unnamed, stands for the time before the keypad has accepted the
// code. The values must keep their order, since _act compares with greater-than.
s32 _progress() {
    return gameFlagGetNibble(GAME_FLAG_SHELTER_B2_LABORATORY_PROGRESS);
}

// --- The console hums, and beats fast, as long as she is shut in

constexpr s32 SOUND_HUM = 0x541F000E;
// Kept between runs of the ambience task and handed to ambienceHear each time. It is emptied when
// a new ambience starts, so nothing is left over from the last hum.
AmbienceLevel _gHumHeard;
// Set together with the ambience and cleared by the console's scene or when the room's effects
// start. _drawConsoleLight reads it to choose the pulse.
bool _gFastGlowPulse;

// Loudness comes from a table by view, and the pan from where the console stands. View 5 gives 100
// percent, view 3 gives 30, and view 13 gives 0.
void _ambienceTask(Task*) {
    constexpr s8 PERCENT_BY_VIEW[16] = {0, 0, 60, 30, 45, 100, 75, 40, 30, 0, 0, 0, 0, 0, 0, 100};
    constexpr SVECTOR PLACE = {3100, -1500, -3200, 0};
    const u8 view = gGameSession->location.view;
    // The table has sixteen places, 0 to 15. The check keeps a higher view from reading past its
    // end and makes it silent.
    const s32 percent = view < std::size(PERCENT_BY_VIEW) ? PERCENT_BY_VIEW[view] : 0;
    ambienceHear(SOUND_HUM, _gHumHeard, ambiencePercent(percent, ambienceFrom(PLACE).pan));
}
TaskDesc _gAmbienceTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, _ambienceTask);

// Does nothing when no ambience runs, so _obey may call it at every use of the console. The sound
// has its own stop request, apart from the task that only adjusts it.
void _endAmbience() {
    if (Task* const ambience = roomChild(_ambienceTask)) {
        sndEvtRequestScriptStop(SOUND_HUM, 1);
        taskKill(ambience);
    }
}

// --- Its doors

constexpr GatedDoor _gGatedDoors[] = {{.area = area::ShelterB2MainCorridor,
                                       .openFlag = GAME_FLAG_B2_LABORATORY_DOOR_UNLOCKED,
                                       .caption = 1,
                                       .lockedCaption = 1,
                                       .sounds = {0x541F0014, 0x541F0003}}};

// The shelter's common answer is put into the reply first, and the room's own rules come after it.
// While she is shut in, every door gets caption 5, even the one to the operating room, which isn't
// in the table of gated doors. Otherwise only the corridor door has a scene of its own, until its
// flag is set.
s32 _resolveDoor(const RoomEventMsg& request, RoomEventMsg& reply) {
    constexpr s32 CAPTION_SHUT = 5;
    resolveInShelter(request, reply);
    return _progress() == PROGRESS_SHUT_IN ? sayWhyNot(CAPTION_SHUT, request)
                                           : passDoors(_gGatedDoors, reply);
}

// --- The keypad. Its signs and the letters of the scenes lie at the same place in video memory, so each is
// brought when it is needed.

void _bringKeypadSigns() {
    // The number is made of both parts: group 14 times 10000 and 30 times 100 give 143000.
    constexpr FsFileLoadKey FILE = {.fileIdHundreds = 30, .fileGroup = 14}; // 143000
    constexpr CdCmdFileLoadArgs HOW = {.fileIdHundreds = FILE.fileIdHundreds, .imageYOffset = 2};
    cdCmdEnqueue(CD_CMD_LOAD_FILE, &FILE, &HOW);
}

// Kept outside the console's task, so that its later runs can poll the keypad they opened. It is
// set back to null as soon as the keypad has ended.
Task* _gKeypadTask; // null while none is open

enum KeypadStep : s32 { KEYPAD_OPENS, KEYPAD_IS_OPEN };

/// `extraState`: whether the keypad has asked what to do. That menu may have brought the letters back.
void _consoleKeypadTask(Task* task) {
    // The first run queues the signs before it spawns the keypad, and leaves the polling to the
    // next run.
    if (task->state == KEYPAD_OPENS) {
        _bringKeypadSigns();
        _gKeypadTask = taskSpawnFromTableOnDefaultList(&gActor143000KeypadTaskDesc, 0, 0, 0);
        task->state = KEYPAD_IS_OPEN;
        return;
    }
    s32 isAccepted = 0;
    Task* const keypad = _gKeypadTask;
    // While the keypad is open the poll gives zero and this task waits. Once it has ended,
    // isAccepted tells how. A null pointer takes the same way out with isAccepted still 0, as if
    // she had left the keypad.
    if (keypad && !taskPollKill(keypad, &isAccepted)) {
        const bool hasAsked = keypad->state == PANEL_ANSWERS;
        // True just on the run in which the question has gone: the last run saw PANEL_ANSWERS,
        // this one doesn't, and the item menu's restore is pending. The next line but two then
        // stores 0, so the signs aren't queued again until the keypad has asked once more.
        if (task->extraState.value && !hasAsked && gItemMenuRoomRestorePending) {
            _bringKeypadSigns();
        }
        task->extraState.value = hasAsked;
        return;
    }
    _gKeypadTask = nullptr;
    if (isAccepted) {
        // Control isn't given back on this path, because the questions follow. Leaving the keypad
        // without the code ends in the other branch, where she can walk again.
        gameFlagSetNibble(GAME_FLAG_SHELTER_B2_LABORATORY_PROGRESS, PROGRESS_CODE_KNOWN);
        loadingEnqueueAreaImages(); // for what follows the questions
    } else {
        playerActorSetScriptedControl(1);
    }
    taskKill(task);
}
TaskDesc _gKeypadTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, _consoleKeypadTask);

// The first look comes before all else: it shows caption 30 and sets its flag, whatever the
// progress. After that, progress 0 or 1 opens the keypad, so she can return to it with the code
// already known, and 2 or 3 shows caption 6.
s32 _act(const DirectionActionRequest& action) {
    constexpr u8 ACTION_TERMINAL = 1;
    constexpr s32 CAPTION_FIRST_LOOK = 30, CAPTION_KNOWN = 6;
    if (action.actionId != ACTION_TERMINAL) {
        return 0;
    }
    if (!gameFlagGetNibble(GAME_FLAG_LABORATORY_CONSOLE_FIRST_USE)) {
        capRunCommandWithTransition(CAPTION_FIRST_LOOK);
        gameFlagSetNibble(GAME_FLAG_LABORATORY_CONSOLE_FIRST_USE, 1);
    } else if (_progress() > PROGRESS_CODE_KNOWN) {
        capRunCommandWithTransition(CAPTION_KNOWN);
    } else {
        roomChildSpawn(_gKeypadTaskDesc, 0, 0);
    }
    return 0;
}

// --- The console

constexpr s8 VIEW_CONSOLE = 13;

/// With Tobrin found in the desert's tank she goes another way than without him.
bool _isTobrinFound() {
    return gameFlagGetNibble(GAME_FLAG_NIGHT_WATER_TANK_TOBRIN_FOUND);
}

enum FinishStep : s32 { SCENE_BEGINS, SCENE_HAS_MUSIC, SCENE_ENDS };

// Follows the console's scene from outside in three steps. It waits for the console's view,
// changes the music once, and when the event is over runs the caption that leads on. Without the
// first wait, an eventState that is still zero could be taken for the end of a scene that hasn't
// begun.
void _finishConsoleSceneTask(Task* task) {
    constexpr s8 EVENT_CONSOLE_SEEN = 14; // by which the stage chooses its music
    constexpr s32 CAPTION_GOES_ON = 35, CAPTION_GOES_ON_WITH_TOBRIN = 36;
    switch (task->state) {
    case SCENE_BEGINS:
        if (gGameSession->location.view == VIEW_CONSOLE) {
            task->state = SCENE_HAS_MUSIC;
        }
        break;
    case SCENE_HAS_MUSIC:
        // The event must be stored before the music task is spawned, since the choice of music
        // depends on it.
        gMcSaveData[0].state.sceneEvent = EVENT_CONSOLE_SEEN;
        gStageMusicParams = {};
        taskSpawnFromTable(gStageMusicTaskDesc, 0, 0, 0);
        task->state = SCENE_ENDS;
        break;
    case SCENE_ENDS:
        if (!gGameSession->eventState) {
            // Tobrin's flag is read here again, when the scene has ended, and picks caption 36
            // with him or 35 without.
            capRunCommandWithTransition(_isTobrinFound() ? CAPTION_GOES_ON_WITH_TOBRIN : CAPTION_GOES_ON);
            taskKill(task);
        }
        break;
    }
}
TaskDesc _gFinishTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, _finishConsoleSceneTask);

// A writable record that outlives the functions that fill it. Both uses copy the whole of CALL
// into it first, so the changes made for the story's scene can't remain in a later ordinary call.
RoomCutsceneRec _gConsoleCutsceneRec;
// The plain call, used as it stands to call and save. The story's scene takes its sounds and view
// and replaces the caption slot, the file and the place of the letters.
constexpr RoomCutsceneRec CALL = {.view = VIEW_CONSOLE,
                                  .capSlot = ROOM_CALL_OF_THE_STORY,
                                  .capFile = 2,
                                  .startSound = 0x541F0005,
                                  .endSound = 0x541F0008,
                                  .afterSceneSound = 0x541F0007,
                                  .sceneSound = 0x541F0006};

/// What the console tells when she is shut in.
void _playConsoleScene() {
    constexpr s32 CAPTION_SCENE = 4, CAPTION_AFTERWARDS = 1;
    // The console's light falls back to its slow pulse before the scene shows it from near.
    _gFastGlowPulse = false;
    // These are set before the call begins, so the doors are already free while it plays. Progress
    // 3 also makes this scene happen once: the next use of the console finds her no longer shut in
    // and goes to the plain call.
    constexpr GameFlagValue CHANGES[] = {{GAME_FLAG_SHELTER_B2_LABORATORY_PROGRESS, PROGRESS_FREE},
                                         {GAME_FLAG_B1_POD_TUNNEL_R47_DOOR_UNLOCKED, 1},
                                         {GAME_FLAG_MAP_MARK_B2_LABORATORY, 0},
                                         {GAME_FLAG_SHELTER_MAP_PAGES_1_TO_3_KNOWN, 1},
                                         {GAME_FLAG_SHELTER_MAP_PAGES_4_TO_6_KNOWN, 1}};
    gameFlagsSet(CHANGES);
    objectiveSet(_isTobrinFound() ? OBJECTIVE_B2_LABORATORY_DONE_WITH_TOBRIN
                                  : OBJECTIVE_B2_LABORATORY_DONE_WITH_DARRO);
    loadingEnqueueAreaImages();
    // The copy has to come first, as the lines below overwrite some of its fields.
    RoomCutsceneRec& scene = _gConsoleCutsceneRec = CALL;
    scene.capSlot = CAPTION_SCENE;
    scene.skipScene = 1;
    scene.capFile = 3;
    scene.capTPageX = 384;
    scene.capTPageY = 256;
    roomCall(scene, CAPTION_AFTERWARDS);
    // Spawned after the call has been asked for; it then waits for the view to change to the
    // console.
    roomChildSpawn(_gFinishTaskDesc, 0, 0);
}

// Answers command 4 and ignores all others. Progress 2 plays the story's scene. With 0, 1 or 3 she
// gets the ordinary call with caption 8, and the progress stays as it was.
s32 _obey(s32 command) {
    constexpr s32 COMMAND_CONSOLE = 4, CAPTION_SAVES = 8;
    if (command != COMMAND_CONSOLE) {
        return 0;
    }
    _endAmbience();
    if (_progress() == PROGRESS_SHUT_IN) {
        _playConsoleScene();
    } else {
        _gConsoleCutsceneRec = CALL;
        roomCall(_gConsoleCutsceneRec, CAPTION_SAVES);
    }
    return 0;
}

// --- The room's task

constexpr RoomSound _gSounds[] = {{.cue = 99, .sound = 0x541F0017}};

// Binds the handlers above to the kinds of message the room receives. The handlers keep no state
// between messages except in the game flags, the keypad's pointer and the console's record.
constexpr RoomLogic _gRoom = {.doors = onMessage<_resolveDoor>,
                              .action = onMessage<_act>,
                              .command = onMessage<_obey>,
                              .sound = onMessage<playCue<_gSounds>>};

// --- Lamps

constexpr u8 POINT_CONSOLE = 44;
/// Two points a tube, then the console's light.
constexpr SVECTOR _gGlowPoints[] = {
    {182, -1966, 5669, 0},    {823, -1966, 5669, 0},    {3202, -1966, 5669, 0},  {3843, -1966, 5669, 0},
    {1642, -2807, 4491, 0},   {2462, -2807, 4491, 0},   {1642, -2807, 4351, 0},  {2462, -2807, 4351, 0},
    {1709, -2807, 1442, 0},   {2529, -2807, 1442, 0},   {1709, -2807, 1302, 0},  {2529, -2807, 1302, 0},
    {1709, -2807, -1369, 0},  {2529, -2807, -1369, 0},  {1709, -2807, -1511, 0}, {2529, -2807, -1511, 0},
    {8935, -3150, 1448, 0},   {9762, -3150, 1448, 0},   {8935, -3150, 1306, 0},  {9762, -3150, 1306, 0},
    {8902, -3150, -1343, 0},  {9721, -3150, -1343, 0},  {8902, -3150, -1483, 0}, {9721, -3150, -1483, 0},
    {12886, -2946, -1615, 0}, {12886, -2946, -2278, 0}, {-339, -2195, 2398, 0},  {-339, -2195, 1547, 0},
    {6018, -2111, 3328, 0},   {6806, -2111, 3328, 0},   {-278, -2407, -1452, 0}, {-278, -2407, -1091, 0},
    {-278, -2407, -780, 0},   {-278, -2407, -418, 0},   {-278, -2407, -97, 0},   {-278, -2407, 262, 0},
    {11312, -3085, -362, 0},  {11312, -3085, -1, 0},    {11312, -3085, 1054, 0}, {11312, -3085, 1418, 0},
    {11312, -3085, 2483, 0},  {11312, -3085, 2846, 0},  {3100, -1163, -966, 0},  {3472, -1163, -966, 0},
    {3181, -1161, -3312, 0},
};

// A tube is given by its number, not by its points. With two points a tube, tube 0 has points 0
// and 1, and tube 21 has 42 and 43, the last pair before POINT_CONSOLE at 44. A new tube must go
// in before the console's point, and POINT_CONSOLE then moves up by two.
constexpr GlowRow _tube(u8 view, u8 tube, s16 scale, u16 color) {
    return litTube(viewSet(view), tube, scale, color);
}
// By its number: those over doors are green, of the signals in a row the last one or both ends are blue.
constexpr GlowRow _white(u8 view, u8 tube, u16 color = 0x333) {
    return _tube(view, tube, 384, color);
}
constexpr GlowRow _overDoor(u8 view, u8 tube) {
    return _tube(view, tube, 512, 0x241);
}
// In the row 15 to 17 this makes the last one blue. In the row 18 to 20 both ends are blue, and 19
// between them keeps 0x222.
constexpr GlowRow _signal(u8 view, u8 tube) {
    return _tube(view, tube, 512, tube < 17 || tube == 19 ? 0x222 : 0x124);
}
// Tube 21 is the pair of points just before the console's light.
constexpr GlowRow _terminal(u8 view) {
    return _tube(view, 21, 384, 0x124);
}

// One row for each tube in each view that shows it, so a lamp seen from several views is repeated
// and may differ in brightness: tube 0 has 0x222 in views 2 and 5 but 0x444 in view 3. The empty
// comments end the group of a view. Views 1, 11, 13 and 14 have no tubes.
constexpr GlowRow _gLamps[] = {
    _white(2, 0, 0x222),
    _white(2, 2),
    _white(2, 3),
    _white(2, 4),
    _white(2, 5),
    _overDoor(2, 13),
    _signal(2, 15),
    _signal(2, 16),
    _signal(2, 17), //
    _white(3, 0, 0x444),
    _white(3, 1, 0x444), //
    _tube(4, 12, 512, 0x444),
    _overDoor(4, 14),
    _signal(4, 18),
    _signal(4, 19),
    _signal(4, 20), //
    _white(5, 0, 0x222),
    _white(5, 2),
    _white(5, 3),
    _white(5, 4),
    _white(5, 5),
    _white(5, 6),
    _white(5, 7),
    _overDoor(5, 13),
    _signal(5, 15),
    _signal(5, 16),
    _signal(5, 17),
    _terminal(5), //
    _white(6, 8),
    _white(6, 9),
    _white(6, 10),
    _white(6, 11),
    _white(6, 12, 0x222),
    _signal(6, 18),
    _signal(6, 19),
    _signal(6, 20), //
    _white(7, 12),
    _signal(7, 18),
    _signal(7, 19),
    _signal(7, 20), //
    _white(8, 8),
    _white(8, 9),
    _signal(8, 18),
    _signal(8, 19),
    _signal(8, 20), //
    _terminal(9),   //
    _white(10, 1, 0x222),
    _white(10, 2),
    _white(10, 3),
    _overDoor(10, 14),
    _terminal(10), //
    _white(12, 6),
    _white(12, 7),
    _signal(12, 15),
    _signal(12, 16),
    _signal(12, 17),
    _terminal(12), //
    _overDoor(15, 13),
    _signal(15, 15),
    _signal(15, 16),
    _signal(15, 17),
    _terminal(15),
};

// Views that show the console's light from afar. View 13 is left out because it gets another
// shape.
constexpr ViewSet CONSOLE_VIEWS = viewSet(5, 10, 12, 15);

// Runs as the update of the room's effects. View 13 shows a pulsing disc, the four views above a
// diamond, and the others nothing. The fast pulse of 384 is four times the slow one of 96.
void _drawConsoleLight(Task*) {
    const bool isNear = isViewIn(viewSet(VIEW_CONSOLE));
    if (isNear || isViewIn(CONSOLE_VIEWS)) {
        glowDraw({.shape = isNear ? GLOW_PULSING_DISC : GLOW_DIAMOND,
                  .point = POINT_CONSOLE,
                  .scale = 128,
                  .pulse = _gFastGlowPulse ? s16{384} : s16{96}},
                 _gGlowPoints);
    }
}

// The pulse starts slow whenever the effects start; it takes shelterB2LaboratoryStartAmbience to
// make it fast.
constexpr RoomEffects _gEffects = {.glows = _gLamps,
                                   .points = _gGlowPoints,
                                   .start = [](Task*) { _gFastGlowPulse = false; },
                                   .update = _drawConsoleLight};

} // namespace

// May be called again while the hum is on: the running task is found and nothing is reset. It
// doesn't touch the progress, so whoever shuts her in must set that flag as well, or the doors
// stay passable.
void shelterB2LaboratoryStartAmbience() {
    if (!roomChild(_ambienceTask)) {
        _gHumHeard = {};
        _gFastGlowPulse = true;
        roomChildSpawn(_gAmbienceTaskDesc, 0, 0);
    }
}

ROOM_LOGIC(shelterB2LaboratoryTask, _gRoom);

ROOM_EFFECTS(shelterB2LaboratoryGlowTask, _gEffects);

// --- What the stage's tables name

// From the main corridor and from the operating room
DirectionWarpEntry gShelterB2LaboratoryWarpEntries[2] = {
    {.player = {.yaw = 1024, .x = 100, .z = 1800},
     .companion = {.yaw = 1024, .x = 100, .z = 1800},
     .arrivalSound = 0x541F0004,
     .departureSound = 0x541F0003,
     .initialView = 2,
     .mapFlagId = GAME_FLAG_MAP_MARK_B2_CORRIDOR_LABORATORY},
    {.player = {.yaw = 2048, .x = 6350, .z = 2900},
     .companion = {.yaw = 2048, .x = 6350, .z = 2900},
     .arrivalSound = 0x541F0002,
     .departureSound = 0x541F0001,
     .initialView = 4},
};
CY_LOCATION_TABLE(gShelterB2LaboratoryWarpEntries);

namespace {

/// Nobody is here; the terminal's file is loaded with the room.
auto _gTerminalPlacements = placements({{.entryId = 101, .clutRowOffset = 2}});
// The number 101 joins this row to the placement above, so both must be changed together.
auto _gTerminalResources =
    resources({{.entryId = 101, .fileNumber = 430, .taskTable = gActor143000TerminalTasks}});

} // namespace

ROOM_VARIANTS(gShelterB2LaboratoryAreaVariants, {1, _gTerminalPlacements, _gTerminalResources});

CY_MODEL_KEYED("model/meridane_sanctuary/_gItemBoxModel", gShelterB2LaboratoryItemBoxModel, 3);
// The list has no count and ends at AREA_OBJECT_END, so further objects belong before that row.
AreaObjectSpawn gShelterB2LaboratoryObjectSpawns[] = {
    {.kind = 0x706,
     .taskDesc = taskRowWithModel(0x62, itemPickupContainerLidTask, &gShelterB2LaboratoryItemBoxModel)},
    {.kind = AREA_OBJECT_END},
};
CY_LOCATION_TABLE(gShelterB2LaboratoryObjectSpawns);
