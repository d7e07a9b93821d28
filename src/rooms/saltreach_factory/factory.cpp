// The factory: a switch brings power back, a lever frees the steel door to the garage, and a grille parts one
// half from the other. The lift and its panel have files of their own.
#include "rooms/saltreach_factory/factory.h"

#include "gameplay/scripts/cap_player.h"
#include "main/memory/gameflags.h"
#include "main/memory/objectives.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/question.h"
#include "rooms/kit/room_captions.h"
#include "rooms/kit/room_state.h"
#include "rooms/kit/scenes/script_scene.h"
#include "rooms/kit/sounds.h"
#include "shared/scene/fade.h"
#include "shared/scene/heroine.h"
#include "shared/scene/room_child.h"
#include "stages/saltreach/saltreach_areas.h"

#include <algorithm>

using namespace factory;

namespace {

// CAPTION_BOLT follows on from 13 and so is 14. Commands are caption numbers too, which is why
// some are handed straight to captionSay.
enum Caption : s32 { CAPTION_STEEL_DOOR = 4, CAPTION_HAMMERING = 11, CAPTION_GATE_LOCKED = 13, CAPTION_BOLT };

constexpr s32 SOUND_HAMMERING = 0x5217000A, SOUND_GRILLE_OPEN = 0x5217000B, SOUND_GRILLE_MOVES = 0x5217000C,
              SOUND_DOOR_FREE = 0x52170015;

// One nibble is both the colour of the lamp and the lock of the steel door, which opens from
// LAMP_IS_GREEN on.
s32 _doorLamp() {
    return gameFlagGetNibble(GAME_FLAG_FACTORY_LAMP_PROGRESS);
}
/// Nothing takes a light back.
void _lightDoorLamp(DoorLamp lamp) {
    // If the lever has already made it green (2) and the power then asks for red (1), the larger
    // value stays and the door remains free.
    gameFlagSetNibble(GAME_FLAG_FACTORY_LAMP_PROGRESS, std::max<s32>(_doorLamp(), lamp));
}

// --- Its doors

constexpr ShutDoor _gShutDoors[] = {{.area = area::SaltreachGarage,
                                     .openFlag = GAME_FLAG_FACTORY_LAMP_PROGRESS,
                                     .caption = CAPTION_STEEL_DOOR,
                                     .openFrom = LAMP_IS_GREEN},
                                    {.area = area::SaltreachBreezeway,
                                     .openFlag = GAME_FLAG_BREEZEWAY_FACTORY_DOOR_UNLOCKED,
                                     .caption = CAPTION_GATE_LOCKED}};
/// Bolted from this side.
constexpr GatedDoor _gGatedDoors[] = {{.area = area::SaltreachDriveway,
                                       .shutFlag = GAME_FLAG_DRIVEWAY_FACTORY_DOOR_LOCKED,
                                       .caption = CAPTION_BOLT,
                                       .sounds = {0x52170013, 0x52170003}}};

// --- The switch and the lever. A caption shows them from near by, without her, while there is something to
// do.

constexpr u8 VIEW_WITH_SWITCH = 9, VIEW_SWITCH = 11;
constexpr s32 BATCH_POWER = 1; // what only stands in both pictures when there is power
constexpr s32 ANSWER_PULL = 3;

/// By night there always is.
void _showPower(u8 view, bool isOn) {
    // The sprites are touched in the day stage alone.
    if (gGameSession->location.stage == STAGE_SALTREACH) {
        sceneHideSprite(view, BATCH_POWER, !isOn);
    }
}

// Whoever hides her must see that she is drawn again on each way out: _letGo does it after a yes,
// and the question's refused callback after a no.
void _hideHer() {
    tellHeroine(GAME_ACTOR_MESSAGE_SET_MODEL_DRAW, 0);
}
void _showHer() {
    tellHeroine(GAME_ACTOR_MESSAGE_SET_MODEL_DRAW, 1);
}
void _letGo(Task* scene) {
    _showHer();
    roomReleaseHeroine();
    taskKill(scene);
}

/// In the frame after the question has begun: the picture has changed.
bool _isSeenFromNearBy(Task* scene) {
    // The counter goes up after the comparison. Starting from 0, the first call compares 0, the
    // second compares 1 and is true, and later ones are false. Callers put this first in their
    // condition, so that it counts in each frame whatever the rest says.
    return scene->killCountdown++ == 1;
}

// Both pictures are changed: the near one she is looking at, and the one the room goes back to.
// Running this twice leaves the flags and sprites as running it once does.
void _switchPowerOn() {
    constexpr s32 TEXT_POWER_IS_BACK = 2;
    gameFlagSetNibble(GAME_FLAG_FACTORY_POWER_ON, 1);
    _lightDoorLamp(LAMP_IS_RED);
    _showPower(VIEW_SWITCH, true);
    _showPower(VIEW_WITH_SWITCH, true);
    capStartSequenceSlot(COMMAND_POWER, CAP_PLAYBACK_DISPLAY_TRANSITION, TEXT_POWER_IS_BACK);
    gCapPreserveActorControl = 1;
}

void _powerTask(Task* task) {
    constexpr RoomQuestion QUESTION = {.caption = COMMAND_POWER, .yes = ANSWER_PULL, .refused = _showHer};
    constexpr s32 TIMES_ANSWERED = 2; // in both frames after it
    // With the power already on she stays visible, but the question is still run.
    if (_isSeenFromNearBy(task) && !isPowered()) {
        _showPower(VIEW_SWITCH, false);
        _hideHer();
    }
    if (!roomAsk(task, QUESTION)) {
        return;
    }
    // The state goes 0, 1, 2. The first two passes after a yes both switch the power on, and from
    // the third the task waits for the caption to end before it lets her go.
    if (task->state != TIMES_ANSWERED) {
        _switchPowerOn();
        task->state++;
    } else if (!capIsBusy()) {
        _letGo(task);
    }
}

void _leverTask(Task* task) {
    constexpr RoomQuestion QUESTION = {.caption = COMMAND_LEVER, .yes = ANSWER_PULL, .refused = _showHer};
    // Once the lamp is green there is nothing left to pull, so she is not hidden.
    if (_isSeenFromNearBy(task) && _doorLamp() < LAMP_IS_GREEN) {
        _hideHer();
    }
    // A yes finishes everything in one frame, with no caption to wait for.
    if (roomAsk(task, QUESTION)) {
        _lightDoorLamp(LAMP_IS_GREEN);
        _letGo(task);
    }
}

// --- The grille opens in the dark

constexpr u8 STATE_WITHOUT_BARRIER = 2;

bool _isBarrierOpen() {
    return gameFlagGetNibble(GAME_FLAG_FACTORY_BARRIER_CLEARED) != 0;
}

// In any other stage the grille moves without these sounds.
void _playByDay(s32 sound) {
    if (gGameSession->location.stage == STAGE_SALTREACH) {
        sndEvtRequestStageScriptStart(sound, 0, 0);
    }
}

constexpr s16 FADE_FRAMES = 30;
constexpr s32 DARK_FRAMES = 3; // until the new picture is there
constexpr RoomFade _gToBlack = {.from = 0, .to = 255, .frames = FADE_FRAMES},
                   _gFromBlack = {.from = 255, .to = 0, .frames = FADE_FRAMES};

enum BarrierState : s32 { BARRIER_IS_PUSHED, BARRIER_DARKENS, BARRIER_IS_SEEN_AGAIN };

// roomAsk is called in each frame and must go on returning true after the yes, or the steps below
// would stop. A new task starts in state 0, BARRIER_IS_PUSHED.
void _barrierTask(Task* task) {
    constexpr RoomQuestion QUESTION = {
        .caption = COMMAND_OPEN_BARRIER, .yes = 1, .playback = CAP_PLAYBACK_DISPLAY_TRANSITION};
    if (!roomAsk(task, QUESTION)) {
        return;
    }
    switch (task->state) {
    case BARRIER_IS_PUSHED:
        _playByDay(SOUND_GRILLE_MOVES);
        roomFadeStart(_gToBlack, 0);
        task->state = BARRIER_DARKENS;
        break;
    case BARRIER_DARKENS:
        // Everything changes while the screen is fully black. The flag is set first because
        // placeBarrier is not told which way the grille stands. The fade back then waits
        // DARK_FRAMES, so that the old picture is not seen again.
        if (roomFadeIsOver()) {
            gameFlagSetNibble(GAME_FLAG_FACTORY_BARRIER_CLEARED, 1);
            placeBarrier();
            roomSetState(STATE_WITHOUT_BARRIER, true);
            _playByDay(SOUND_GRILLE_OPEN);
            roomFadeStart(_gFromBlack, DARK_FRAMES);
            task->state = BARRIER_IS_SEEN_AGAIN;
        }
        break;
    case BARRIER_IS_SEEN_AGAIN:
        // She is held until the picture is fully back.
        if (roomFadeIsOver()) {
            roomReleaseHeroine();
            taskKill(task);
        }
        break;
    }
}

// --- The hatch, which can be reached only while the lift is down and turned

void _openHatch(bool isOpen) {
    gameFlagSetNibble(GAME_FLAG_FACTORY_HATCH_OPEN, isOpen);
}

enum HatchState : s32 { HATCH_IS_PULLED, HATCH_OPENS, HATCH_IS_SEARCHED, HATCH_SHUTS };

void _hatchTask(Task* task) {
    constexpr s16 OPENS_FOR = 60, SHUTS_FOR = 30;
    switch (task->state) {
    case HATCH_IS_PULLED:
        // No question comes before this scene, so the task has to hold her itself.
        roomHoldHeroine();
        _openHatch(true);
        task->killCountdown = OPENS_FOR;
        task->state = HATCH_OPENS;
        break;
    case HATCH_OPENS:
        // The count is lowered before it is tested, so 60 lasts 61 passes: 59 after the first, 0
        // after the sixtieth, -1 after the next. Shutting works the same way with 30.
        if (--task->killCountdown < 0) {
            captionSay(COMMAND_HATCH, CAPTION_STOPS_ALL);
            gCapPreserveActorControl = 1;
            task->state = HATCH_IS_SEARCHED;
        }
        break;
    case HATCH_IS_SEARCHED:
        // The hatch stays open as long as the caption runs.
        if (!capIsBusy()) {
            _openHatch(false);
            task->killCountdown = SHUTS_FOR;
            task->state = HATCH_SHUTS;
        }
        break;
    case HATCH_SHUTS:
        if (--task->killCountdown < 0) {
            roomReleaseHeroine();
            taskKill(task);
        }
        break;
    }
}

// --- Messages

enum Scene : s32 { SCENE_POWER, SCENE_LEVER, SCENE_BARRIER, SCENE_HATCH };
// The rows are picked by Scene, so the order here must be that of the enum.
TaskDesc _gScenes[] = {
    taskRow(TASK_PRIORITY_PROP, _powerTask),
    taskRow(TASK_PRIORITY_PROP, _leverTask),
    taskRow(TASK_PRIORITY_PROP, _barrierTask),
    taskRow(TASK_PRIORITY_PROP, _hatchTask),
};

s32 _obey(s32 command) {
    switch (command) {
    case COMMAND_LOOK_AT_BARRIER:
        if (!_isBarrierOpen()) {
            captionSay(command, CAPTION_STOPS_ALL);
        }
        break;
    case COMMAND_OPEN_BARRIER:
        // An open grille starts no scene, so the fade and the change of state are not played over
        // again.
        if (!_isBarrierOpen()) {
            roomChildSpawn(_gScenes[SCENE_BARRIER], 0, 0);
        }
        break;
    case COMMAND_LEVER:
        roomChildSpawn(_gScenes[SCENE_LEVER], 0, 0);
        break;
    case COMMAND_POWER:
        roomChildSpawn(_gScenes[SCENE_POWER], 0, 0);
        break;
    case COMMAND_PANEL:
        openPanel();
        break;
    case COMMAND_HATCH:
        // This compares the whole position, not one bit: 1 is turned and down. A lift that is
        // turned and raised stands at 3, and the command does nothing.
        if (gameFlagGetNibble(GAME_FLAG_FACTORY_LIFT_POSITION) == LIFT_IS_TURNED) {
            roomChildSpawn(_gScenes[SCENE_HATCH], 0, 0);
        }
        break;
    }
    return 0;
}

s32 _hearCue(s32 cue) {
    constexpr s32 CUE_DOOR_FREE = 21;
    // The list is a template argument of playCue, so it needs static storage.
    constexpr static RoomSound SOUNDS[] = {{.cue = 7, .sound = 0x52170007},
                                           {.cue = CUE_DOOR_FREE, .sound = SOUND_DOOR_FREE}};
    // This cue frees the steel door as well as making its sound. A second one changes nothing,
    // since the lamp can't go back.
    if (cue == CUE_DOOR_FREE) {
        _lightDoorLamp(LAMP_IS_GREEN);
    }
    return playCue<SOUNDS>(cue);
}

s32 _act(const DirectionActionRequest& action) {
    constexpr u8 ACTION_HEARS_HAMMERING = 1;
    // The flag is set together with the caption, so she hears the hammering once. Setting it
    // beforehand silences the place altogether.
    if (action.actionId == ACTION_HEARS_HAMMERING && !gameFlagGetNibble(GAME_FLAG_FACTORY_HINT_GIVEN)) {
        captionSay(CAPTION_HAMMERING, CAPTION_HOLDS_ACTORS);
        gameFlagSetNibble(GAME_FLAG_FACTORY_HINT_GIVEN, 1);
        objectiveSet(OBJECTIVE_FACTORY_LOOKED_AT);
        sndEvtRequestStageScriptStart(SOUND_HAMMERING, 0, 0);
    }
    return 0;
}

// The room is put together from flags here, so coming back finds the power and the grille as she
// left them. The near view of the switch is left out, because _powerTask sets it when it is
// needed.
void _begin(Task*) {
    spawnLift();
    placeBarrier();
    _showPower(VIEW_WITH_SWITCH, isPowered());
}

// --- Lamps: that of the panel, and one over the other beside the way to the steel door

constexpr ViewSet SEES_PANEL = viewSet(3, 5, 6, 12, 14, 16),
                  SEES_DOOR_LAMP = viewSet(2, 6, 7, 9, 10, 13, 16, 17, 18, 19);
// Height grows towards the negative: point 2, the green lamp, hangs 96 above point 1, the red one.
// Point 0 is the panel's.
constexpr SVECTOR _gLampPoints[] = {{395, -1630, 846, 0}, {5910, -1308, 5649, 0}, {5910, -1404, 5649, 0}};
constexpr GlowRow _gPanelLamp = {.shape = GLOW_TINTED_DISC, .scale = 256, .color = 0x660, .flicker = 8};
/// By DoorLamp.
constexpr GlowRow _gDoorLamps[] = {{},
                                   {.shape = GLOW_TINTED_DISC, .point = 1, .scale = 128, .color = 0xA00},
                                   {.shape = GLOW_TINTED_DISC, .point = 2, .scale = 128, .color = 0x0A0}};

void _drawLamps(Task*) {
    const u8 view = gGameSession->location.view;
    if (isPowered() && hasView(SEES_PANEL, view)) {
        glowDraw(_gPanelLamp, _gLampPoints);
    }
    // A dark lamp has an empty row and is not drawn. The nibble can hold more than the table has
    // rows, so the index stops at green.
    if (_doorLamp() != LAMP_IS_DARK && hasView(SEES_DOOR_LAMP, view)) {
        glowDraw(_gDoorLamps[std::min<s32>(_doorLamp(), LAMP_IS_GREEN)], _gLampPoints);
    }
}

} // namespace

// Filled in at compile time, so the room tasks in other files can refer to it without depending on
// the order of start-up.
constinit const RoomLogic factory::gFactory = {
    .doors = onMessage<openDoors<resolveInSaltreach, _gGatedDoors, _gShutDoors>>,
    .action = onMessage<_act>,
    .command = onMessage<_obey>,
    .sound = onMessage<_hearCue>,
    .start = _begin};
constinit const RoomEffects factory::gEffects = {.update = _drawLamps};
