// The keypad, and how the bridge rises: she types three digits, the right ones play a movie, and then the
// room is another one.
#include "gameplay/areas/room_records.h"
#include "gameplay/combat/combat.h"
#include "gameplay/scenes/room_quiet.h"
#include "gameplay/scenes/scene.h"
#include "gameplay/scripts/cap_player.h"
#include "gameplay/views/wanted_view.h"
#include "main/disc/cdqueue.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/sound/sound.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "main/tasks/task_banks.h"
#include "main/tasks/task_rows.h"
#include "rooms/kit/panels/close_up.h"
#include "rooms/kit/panels/panel.h"
#include "rooms/kit/room_state.h"
#include "rooms/kit/scenes/script_scene.h"
#include "rooms/kit/scenes/view_movie.h"
#include "shared/kit/creature.h"
#include "shared/scene/room_child.h"
#include "stages/meridane/rooms/bridge/bridge.h"

using namespace bridge;

// Copied from the CD queue by _riseTask, before that task takes its step. The lifted swimmers look
// up their height with it, which keeps them level with the deck in the movie.
u16 bridge::gMovieFrame;

namespace {

constexpr s32 CAPTION_KEYPAD = 7, CAPTION_EXAMINED = 9;

// --- Its display: sprites of its view, a batch for each digit at each of the three places

constexpr s32 DIGITS = 3, DIGIT_BITS = 4;
// Three nibbles of 15, each above 9, so every place is blank. It is also the 12-bit mask with
// which _press drops the oldest digit.
constexpr s32 NO_CODE = 0xFFF;
constexpr s32 BATCH_BLANK = 31, BATCH_ERROR = 34, BATCH_LAMP = 35; // a blank for each place

void _show(s32 batch, bool isShown) {
    sceneHideSprite(VIEW_KEYPAD, batch, !isShown);
}

/// The last digit's batches come first. A digit above 9 is blank.
void _showCode(s32 code) {
    // Place 0 is the lowest nibble, the digit typed last. Code 0x123 shows batch 4 for the 3,
    // batch 13 for the 2 and batch 22 for the 1, and hides the three blanks.
    for (s32 place = 0; place != DIGITS; place++) {
        const s32 digit = code >> place * DIGIT_BITS & 15;
        for (s32 i = 0; i != 10; i++) {
            _show(1 + 10 * place + i, i == digit);
        }
        _show(BATCH_BLANK + place, digit > 9);
    }
    _show(BATCH_ERROR, false);
}

void _showError() {
    // Runs over batches 1 to 33, the digits and their blanks. The lamp is left alone, as _draw
    // sets it by itself.
    for (s32 batch = 1; batch != BATCH_BLANK + DIGITS; batch++) {
        _show(batch, false);
    }
    _show(BATCH_ERROR, true);
}

// --- The keypad

constexpr s16 KEY_CLEAR = 10;
// The id of a digit key is the digit itself, since _press puts it into the code as it is. Any
// other key needs an id above 9.
constexpr ActionPromptHotspot _key(s16 x, s16 y, s16 id, s16 width = 20) {
    return {x, y, width, 21, id};
}
constexpr ActionPromptHotspot _gKeys[] = {
    _key(20, -41, 1), _key(41, -41, 2),
    _key(62, -41, 3), //
    _key(20, -20, 4), _key(41, -20, 5),
    _key(62, -20, 6), //
    _key(20, 1, 7),   _key(41, 1, 8),
    _key(62, 1, 9), //
    _key(20, 23, 0),  _key(42, 23, KEY_CLEAR, 40),
};

// The timer serves both the pause before the check and the blinking, so whoever changes the state
// must leave it at the right value for the next one.
struct Keypad : PanelWork {
    s32 code;
    s16 digits, mistakes, blinks, timer;
    bool isExamined;
};

// Numbered on from the panel's own states and in the order of _gStates. Change both together.
enum KeypadState : s32 { CHECKS_CODE = PANEL_OWN_STATES, BLINKS_CODE, BLINKS_ERROR };

enum KeypadSound : s32 { SOUND_KEY = 0x510E0003, SOUND_REFUSED = 0x510E0004, SOUND_ACCEPTED = 0x510E0009 };
void _play(KeypadSound sound) {
    sndEvtRequestScriptStart(sound);
}

// Code and count go back together, or the check would come after the wrong number of keys. The
// mistakes stay, so clearing does not win her more tries.
void _clear(Keypad& keypad) {
    keypad.code = NO_CODE;
    keypad.digits = 0;
}

// Until _answer has set isExamined a key gives false and changes nothing, not even a sound is
// played.
bool _press(Task* panel, const ActionPromptHotspot& key) {
    Keypad& keypad = workOf<Keypad>(panel);
    if (!keypad.isExamined) {
        return false;
    }
    _play(SOUND_KEY);
    if (key.id == KEY_CLEAR) {
        _clear(keypad);
    } else {
        // Shifts the digits up and adds the new one below. From 0xFFF the keys 1, 2, 3 give 0xFF1,
        // 0xF12 and 0x123, so places not yet typed stay blank.
        keypad.code = (keypad.code << DIGIT_BITS & NO_CODE) | key.id;
        keypad.digits++;
    }
    // Cancel is asked first: it closes the panel even when this key was the third digit, and the
    // code is then not checked.
    if (gActionPromptSlots[0].buttons[ACTION_PROMPT_CANCEL].state == ACTION_PROMPT_BUTTON_PRESSED) {
        panel->state = PANEL_CLOSES;
    } else if (keypad.digits == DIGITS) {
        keypad.timer = 0;
        panel->state = CHECKS_CODE;
    }
    return true;
}

void _answer(Task* panel, const ActionPromptHotspot&, bool isConfirmed) {
    if (isConfirmed) {
        workOf<Keypad>(panel).isExamined = true;
        capStartSequenceSlot(CAPTION_EXAMINED, CAP_PLAYBACK_IN_PLACE, 0);
    }
}

void _checkCode(Task* panel) {
    constexpr s16 PAUSE = 10;
    Keypad& keypad = workOf<Keypad>(panel);
    // The third digit stays in sight for a moment. Ten calls bring the timer from 0 to 10, and the
    // eleventh judges the code.
    if (keypad.timer != PAUSE) {
        keypad.timer++;
        return;
    }
    keypad.blinks = 0;
    if (keypad.code == CODE) { // its first blink begins half way, with the code
        // This must reach the swimmers before MOVIE_BEGINS does, for that one only shows those
        // which are already lifted.
        sceneCommandActors(CODE_IS_RIGHT);
        _play(SOUND_ACCEPTED);
        panel->state = BLINKS_CODE;
    } else {
        // From 0 the first half of the blink comes first, which is the one that shows the error.
        keypad.timer = 0;
        _play(SOUND_REFUSED);
        panel->state = BLINKS_ERROR;
    }
}

constexpr s16 BLINKS = 3, HALF_BLINK = 10;

/// True after the last one.
bool _blink(Keypad& keypad) {
    // A blink that starts at 0 takes 21 calls, so three take 63. The right code starts with the
    // timer at 10, and its first blink takes only 11, 53 in all. The blinks must be 0 at the
    // start, as the end is tested for equality.
    if (++keypad.timer > 2 * HALF_BLINK) {
        keypad.timer = 0;
        keypad.blinks++;
    }
    return keypad.blinks == BLINKS;
}

void _blinkCode(Task* panel) {
    if (_blink(workOf<Keypad>(panel))) {
        // The value handed over is what _rise reads as isRight when it polls this task.
        panelHandOver(panel, true);
    }
}

void _blinkError(Task* panel) {
    constexpr s16 MISTAKES = 3;
    Keypad& keypad = workOf<Keypad>(panel);
    if (_blink(keypad)) {
        _clear(keypad);
        // The first two mistakes lead back to typing with an empty code, the third closes the
        // panel.
        panel->state = ++keypad.mistakes == MISTAKES ? PANEL_CLOSES : PANEL_IS_WORKED;
    }
}

// Derives the whole display from state and timer on each call, so no state has to restore what
// another one showed. An error alternates with blanks, a right code with blanks while the lamp is
// lit.
void _draw(Task* panel) {
    const Keypad& keypad = workOf<Keypad>(panel);
    const bool isSecondHalf = keypad.timer >= HALF_BLINK;
    _show(BATCH_LAMP, panel->state == BLINKS_CODE);
    if (panel->state == BLINKS_ERROR && !isSecondHalf) {
        _showError();
    } else if (panel->state == BLINKS_ERROR || (panel->state == BLINKS_CODE && !isSecondHalf)) {
        _showCode(NO_CODE);
    } else {
        _showCode(keypad.code);
    }
}

constexpr TaskFunc _gStates[] = {_checkCode, _blinkCode, _blinkError};
constexpr RoomPanel _gPanel = {.view = VIEW_KEYPAD,
                               .viewAfter = VIEW_OVERVIEW,
                               .places = _gKeys,
                               .begin = [](Task* panel) { _clear(workOf<Keypad>(panel)); },
                               .press = _press,
                               .answer = _answer,
                               .states = _gStates,
                               .draw = _draw};

// --- What follows

PadScriptCmd _gMeridaneBridgeKeypadMovieVibrationCommands[6];
PadScriptVibrationSegment _gMeridaneBridgeKeypadMovieVibrationSegments[6];
ROOM_TABLE("meridane_bridge", _gMeridaneBridgeKeypadMovieVibrationCommands);
ROOM_TABLE("meridane_bridge", _gMeridaneBridgeKeypadMovieVibrationSegments);

// _rise goes on by adding 1, so the order here is the order of events. The last step is the
// default case there.
enum Step : s32 { STEP_READS, STEP_OPENS_KEYPAD, STEP_TYPES, STEP_BEGINS_MOVIE, STEP_WATCHES, STEP_LINGERS };

/// Its task is the scene's spawnArg2.
bool _openKeypad(Task* scene) {
    // She is held before the keypad exists and let go here only if it could not be spawned. On
    // success she stays held.
    playerActorSetScriptedControl(0);
    Task* const keypad = taskSpawn(TASK_BANK_DEVICE, DEVICE_TASK_BRIDGE_KEYPAD, 0, 0);
    scene->spawnArg2 = keypad;
    if (!keypad) {
        playerActorSetScriptedControl(1);
    }
    return keypad;
}

/// The swimmers live on, and are seen in the movie. She is still held, and the HUD hidden.
void _showMovieView() {
    wantedView() = VIEW_MOVIE;
    // The swimmers act only while this says running. Otherwise they would not follow the deck's
    // height during the movie.
    gSceneCombatState.actorControl = SCENE_COMBAT_ACTORS_RUNNING;
    playerActorSetDrawMode(1);
    sceneCommandActors(MOVIE_BEGINS);
}

void _shake(Task* scene) {
    // The movie goes on without the shaking if this cannot be spawned.
    Task* const shaking = padScriptSpawn(_gMeridaneBridgeKeypadMovieVibrationCommands,
                                         _gMeridaneBridgeKeypadMovieVibrationSegments);
    if (shaking) {
        taskReparent(scene, shaking);
    }
}

void _showRaisedBridge() {
    constexpr u8 RAISED = 2;
    taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_SCENE), SCENE_MESSAGE_BROADCAST_TO_ACTORS, 1,
                        ACTOR_MESSAGE_SET_MODEL_DRAW);
    roomSetState(RAISED);
    // From now on useKeypad only shows the caption, so the bridge cannot rise twice.
    gameFlagSetNibble(GAME_FLAG_MERIDANE_BRIDGE_PROGRESS, BRIDGE_IS_RAISED);
    showDoorAsItIs();
    gCapRestoreView = VIEW_OVERVIEW;
    closeUpEnd();
}

/// Gives the next step, or the same one to wait; below 0 it is over.
s32 _rise(Task* scene) {
    constexpr s32 OVER = -1, LINGERS = 31; // frames
    const s32 here = scene->state, next = here + 1;
    switch (here) {
    case STEP_READS:
        capStartSequenceSlot(CAPTION_KEYPAD, CAP_PLAYBACK_DISPLAY_TRANSITION, 1);
        return next;
    case STEP_OPENS_KEYPAD:
        if (capIsBusy()) {
            return here;
        }
        return _openKeypad(scene) ? next : OVER;
    case STEP_TYPES:
        s32 isRight;
        // isRight is read only after the poll has succeeded. Until then the step waits.
        if (!taskPollKill(static_cast<Task*>(scene->spawnArg2.pointer), &isRight)) {
            return here;
        }
        if (isRight) {
            _showMovieView();
        }
        return isRight ? next : OVER;
    case STEP_BEGINS_MOVIE:
        if (gGameSession->location.view != VIEW_MOVIE || !roomIsQuiet()) {
            return here; // the view that comes would end it
        }
        viewMovieStart();
        return next;
    case STEP_WATCHES:
        // The countdown is used as a mark that the shaking has begun, so it starts once, when the
        // movie is ready.
        if (gCdCmdQueue.movieReady && !scene->killCountdown) {
            _shake(scene);
            scene->killCountdown = 1;
        }
        if (!viewMovieIsOver()) {
            return here;
        }
        viewMovieHoldPicture(); // or the bridge would lie in the water again
        return next;
    default:
        // Goes on from the 1 that the shaking left: the values 1 to 30 wait, and the 31st call
        // shows the raised bridge.
        if (scene->killCountdown++ < LINGERS) {
            return here;
        }
        _showRaisedBridge();
        return OVER;
    }
}

void _riseTask(Task* scene) {
    gMovieFrame = gCdCmdQueue.movieFrame;
    scene->state = _rise(scene);
    if (scene->state < 0) {
        taskKill(scene);
    }
}
TaskDesc _gRiseTaskDesc = taskRow(TASK_PRIORITY_PROP, _riseTask);

} // namespace

// A wrong code leaves the progress as it was, so she can come back and try again.
void bridge::useKeypad() {
    if (gameFlagGetNibble(GAME_FLAG_MERIDANE_BRIDGE_PROGRESS) == BRIDGE_IS_RAISED) {
        capStartSequenceSlot(CAPTION_KEYPAD, CAP_PLAYBACK_DISPLAY_TRANSITION, 2);
    } else {
        roomChildSpawn(_gRiseTaskDesc, 0, 0);
    }
}

void meridaneBridgeKeypadTask(Task* task) {
    panelTask<Keypad, _gPanel>(task);
}
