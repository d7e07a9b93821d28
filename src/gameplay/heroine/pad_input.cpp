// From the controller to the heroine's buttons: the stick as directions, the player's layout, and what scenes
// have switched off.
#include "gameplay/heroine/pad_input.h"

#include "gameplay/areas/room.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/scripts/pad_script.h"
#include "main/flow/room_hooks.h"
#include "main/frame/display.h"
#include "main/frame/displaymode.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"

// Turns the state of the controller into the session's logical buttons: held, pressed and
// released. The stick is first added to the held buttons as directions, then the layout translates
// the result, and last the suppressed buttons are taken out. The suppression mask is shared:
// commands from outside change it, and the menu lock sets and clears two bits of it as the
// heroine's state changes. Comparing the mask with that of the last update tells when the
// display's menu holds are taken or given back.
s16 gPadInputMenuUnlockUpdates;

namespace {

constexpr s16 PAD_INPUT_WHEEL_BLOCK_UPDATES = 4;
constexpr s16 PAD_INPUT_INTERACTION_REARM_DELAY = 10;

constexpr s32 PAD_STICK_LEFT_X = 2, PAD_STICK_LEFT_Y = 3;
constexpr s16 PAD_STICK_DIRECTION_THRESHOLD = 2048;
constexpr s16 PAD_INPUT_STICK_RUN_THRESHOLD = 3712;

u16 _gPadInputSuppressionMask;
u16 _gPadInputPreviousSuppressionMask;
u16 _gPadInputSuppressionCleared; // since the last frame
u16 _gPadInputMenuHoldCount;      // holds taken of the display
s16 _gPadInputWheelBlockUpdates;
u8 _gPadInputPreviousMenuLocked;
u8 _gPadInputAutomaticMenuLockHeld;

// --- The menus' lock

bool _locksMenus(const GameActor& heroine) {
    const GameSession& session = *gGameSession;
    return heroine.mode != GAME_ACTOR_MODE_NORMAL || session.eventState || session.cutsceneHold ||
           heroine.state == PLAYER_ACTOR_NORMAL_CY_STATE || gPlayerStatus.hp <= 0 || session.deathVariant;
}

void _updateMenuLock(const GameActor& heroine) {
    bool isLocked = _locksMenus(heroine);
    if (isLocked) {
        // The delays start afresh on each locked frame, so the two counted here run out only once
        // the cause of the lock is gone.
        _gPadInputWheelBlockUpdates = PAD_INPUT_WHEEL_BLOCK_UPDATES;
        gPadInputMenuUnlockUpdates = PAD_INPUT_MENU_UNLOCK_UPDATES;
        gDirectionInteractionRearmUpdates = PAD_INPUT_INTERACTION_REARM_DELAY;
    } else {
        gPadInputMenuUnlockUpdates -= gPadInputMenuUnlockUpdates > 0;
        // The lock outlasts its cause. From 8, the first free frame leaves 7 and still locks, the
        // seventh leaves 1, and the eighth reaches 0 and unlocks.
        isLocked = gPadInputMenuUnlockUpdates > 0;
    }
    // The bits change only when the lock itself does, so a command that clears them during a lock
    // stands until the next lock begins.
    if (isLocked && !_gPadInputPreviousMenuLocked) {
        _gPadInputSuppressionMask |= PAD_INPUT_SUPPRESS_MENU;
    } else if (!isLocked && _gPadInputPreviousMenuLocked) {
        _gPadInputSuppressionMask &= static_cast<u16>(~PAD_INPUT_SUPPRESS_MENU);
    }
    _gPadInputPreviousMenuLocked = isLocked;
}

/// The display holds its menus shut as long as their buttons are off.
void _updateMenuHolds(u16 newlySet) {
    if (gDisplayState.demoScene) {
        return;
    }
    if (newlySet & PAD_INPUT_SUPPRESS_MENU) {
        displayAcquireMenuHold();
        _gPadInputMenuHoldCount++;
    }
    if (_gPadInputSuppressionCleared & PAD_INPUT_SUPPRESS_MENU) {
        // The two menu bits may have been set in different frames, each time taking a hold, so all
        // holds are given back together.
        for (; _gPadInputMenuHoldCount; _gPadInputMenuHoldCount--) {
            displayReleaseMenuHold();
        }
    }
}

// --- Buttons

/// From the aim stance on.
bool _isAiming(const GameActor& heroine) {
    return heroine.mode == GAME_ACTOR_MODE_NORMAL && heroine.state >= PLAYER_ACTOR_NORMAL_AIM_STATE;
}

/// By layout, what the eight lowest bits of the pad mean, from L2 to square.
constexpr u16 _gLayouts[][8] = {
    {PAD_L2, PAD_R2, PAD_L1, PAD_R1, PAD_TRIANGLE, PAD_CROSS, PAD_CIRCLE, PAD_SQUARE},
    {PAD_L2, PAD_R2, PAD_L1, PAD_R1, PAD_TRIANGLE, PAD_SQUARE, PAD_CIRCLE, PAD_CROSS},
    {PAD_L2, PAD_TRIANGLE, PAD_L1, PAD_SQUARE, PAD_SQUARE, PAD_CROSS, PAD_CIRCLE, PAD_SQUARE},
    {PAD_L2, PAD_TRIANGLE, PAD_L1, PAD_SQUARE, PAD_R2, PAD_CROSS, PAD_CIRCLE, PAD_R1}, // aiming
};

u16 _padInputRemapButtons(u16 physical, bool isAiming) {
    const s8 layout = gMcSaveData[0].state.buttonLayout;
    // An unknown layout gives no buttons at all, not even directions, and must not become an index
    // into the table.
    if (layout < MEMORY_CARD_OPTION_BUTTON_LAYOUT_A || layout > MEMORY_CARD_OPTION_BUTTON_LAYOUT_C) {
        return 0;
    }
    const bool isOtherC = layout == MEMORY_CARD_OPTION_BUTTON_LAYOUT_C && isAiming;
    const u16(&meanings)[8] = _gLayouts[isOtherC ? 3 : layout];
    u16 logical = physical & 0xFF00;
    for (s32 bit = 0; bit < 8; bit++) {
        // Several buttons may share a meaning, hence the OR. Under layout C triangle, R1 and
        // square all give PAD_SQUARE; while she aims, triangle gives PAD_R2 and square PAD_R1
        // instead.
        logical |= physical >> bit & 1 ? meanings[bit] : 0;
    }
    return logical;
}

u16 _sideOf(s16 x) {
    return x < -PAD_STICK_DIRECTION_THRESHOLD ? PAD_LEFT : x > PAD_STICK_DIRECTION_THRESHOLD ? PAD_RIGHT : 0;
}

/// A strong push runs and a weak one walks under either option.
u16 _adjustRunButton(u16 held, bool isStrong) {
    const u16 button = padInputRunButton(gMcSaveData[0].state.buttonLayout);
    if (gMcSaveData[0].state.moveMode == MEMORY_CARD_OPTION_MOVEMENT_RUN) {
        // Under this option the button makes her walk, so a weak push adds it and a strong one
        // removes it even if the player holds it.
        return static_cast<u16>(isStrong ? held & ~button : held | button);
    }
    return isStrong ? held | button : held;
}

u16 _addStick(u16 held, const PadState& pad, bool isAiming) {
    const s16 x = pad.stickAxes[PAD_STICK_LEFT_X], y = pad.stickAxes[PAD_STICK_LEFT_Y];
    if (y > PAD_STICK_DIRECTION_THRESHOLD) {
        held |= PAD_DOWN;
    } else if (y < -PAD_STICK_DIRECTION_THRESHOLD) {
        held |= PAD_UP;
        // Runs before the layout is applied, so it changes the pad's own button. While she aims,
        // that button stays as the player has it.
        held = isAiming ? held : _adjustRunButton(held, y < -PAD_INPUT_STICK_RUN_THRESHOLD);
    }
    return held | _sideOf(x);
}

} // namespace

void padInputUpdate() {
    const Task* const player = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
    if (!player || !player->work) {
        return;
    }
    const GameActor& heroine = *gameActorOf(player);
    padScriptClearHalt();
    if (!_gPadInputAutomaticMenuLockHeld) {
        _updateMenuLock(heroine);
    }
    // Read after the menu lock has had its turn, so that a new lock works in this same frame. The
    // cleared bits must be stored before the holds are updated, which reads them.
    const u16 mask = _gPadInputSuppressionMask, previous = _gPadInputPreviousSuppressionMask;
    _gPadInputSuppressionCleared = static_cast<u16>(previous & ~mask);
    _gPadInputPreviousSuppressionMask = mask;
    _updateMenuHolds(static_cast<u16>(mask & ~previous));

    const PadState& pad = gPadStates[0];
    const bool isAiming = _isAiming(heroine);
    const u16 held =
        pad.inputFormat == PAD_INPUT_FORMAT_ANALOG ? _addStick(pad.buttons, pad, isAiming) : pad.buttons;
    u16 off = mask;
    if (_gPadInputWheelBlockUpdates > 0) {
        // A locked frame sets 4 and already uses one up here, so three more frames are blocked
        // after the cause has gone.
        _gPadInputWheelBlockUpdates--;
        off |= PAD_TRIANGLE;
    }
    const auto publish = [off, isAiming](u16 physical) {
        // The mask is in logical buttons and so comes after the layout: under layout C a blocked
        // PAD_TRIANGLE silences R2, not the triangle button.
        return static_cast<u16>(_padInputRemapButtons(physical, isAiming) & ~off);
    };
    gGameSession->padHeld = publish(held);
    gGameSession->padPressed = publish(pad.pressedButtons);
    gGameSession->padReleased = publish(pad.releasedButtons);
}

// The mask keeps no counts: one clear frees a button however often it was set. Commands without a
// case, such as PAD_INPUT_SUPPRESSION_KEEP, change neither the mask nor the held lock.
void padInputChangeSuppression(u8 command, s32 buttonMask) {
    const u16 buttons = static_cast<u16>(buttonMask);
    switch (command) {
    case PAD_INPUT_SUPPRESSION_CLEAR:
    case PAD_INPUT_SUPPRESSION_CLEAR_ALIAS:
        _gPadInputSuppressionMask &= static_cast<u16>(~buttons);
        _gPadInputAutomaticMenuLockHeld = 0;
        break;
    case PAD_INPUT_SUPPRESSION_SET:
    case PAD_INPUT_SUPPRESSION_SET_ALIAS:
    case PAD_INPUT_SUPPRESSION_SET_AND_HOLD:
        _gPadInputSuppressionMask |= buttons;
        _gPadInputAutomaticMenuLockHeld = command == PAD_INPUT_SUPPRESSION_SET_AND_HOLD;
        break;
    }
}

// The previous mask is emptied too, so the next update sees no buttons as just cleared. With the
// full delay set, the menus open at the eighth free update, not at once.
void padInputResetSuppression() {
    _gPadInputSuppressionMask = _gPadInputPreviousSuppressionMask = _gPadInputSuppressionCleared = 0;
    _gPadInputMenuHoldCount = 0;
    _gPadInputPreviousMenuLocked = _gPadInputAutomaticMenuLockHeld = 0;
    gPadInputMenuUnlockUpdates = PAD_INPUT_MENU_UNLOCK_UPDATES;
    _gPadInputWheelBlockUpdates = PAD_INPUT_WHEEL_BLOCK_UPDATES;
}

u16 cyFieldInputSuppression() {
    return _gPadInputSuppressionMask;
}
