// Reads the controller of port 0 once a frame: buttons, sticks and vibration.
#include "main/pads/pad.h"

#include "main/frame/display.h"
#include "main/pads/padtrace.h"
#include "main/saves/savedata.h"
#include "main/tasks/session.h"
#include "vantic/pads.h"

#include <algorithm>
#include <cstdlib>

PadState gPadStates[2];
PadRawPort gPadRawPorts[2];
// Right for every button layout: each confirms with Cross, and goes back with Circle or Square.
u16 gPadConfirmButtonMask = PAD_CROSS;
u16 gPadCancelButtonMask = PAD_CIRCLE | PAD_SQUARE;
u16 gPadMenuButtonMask = PAD_SELECT | PAD_START;
u16 gPadSoftResetPreviousButtons;

namespace {

/// As PadGetState() reports them.
enum PadConnection : s32 {
    PAD_CONNECTION_NONE = 0,
    PAD_CONNECTION_SEARCHING = 1,
    PAD_CONNECTION_FOUND = 2,
    PAD_CONNECTION_READING_INFO = 4,
    PAD_CONNECTION_STABLE = 6,
};

constexpr s32 PAD_INFO_MODE = 1;
constexpr s32 PAD_INFO_EXTENDED_MODE = 2;
constexpr s32 PAD_MODE_MAX = 8;

constexpr u8 PAD_STICK_CENTER = 0x80;
constexpr s32 PAD_STICK_DEAD_ZONE = 24;
constexpr s32 PAD_STICK_FULL = 4096;
constexpr s32 PAD_STICK_DIRECTION = 2048;

constexpr u8 PAD_BLOCK_POLLS = 61;
constexpr u8 PAD_REPEAT_DELAY_TICKS = 30;
constexpr u8 PAD_REPEAT_TICKS = 8;
constexpr u16 PAD_DIRECTIONS = PAD_UP | PAD_RIGHT | PAD_DOWN | PAD_LEFT;
constexpr u16 PAD_SOFT_RESET = PAD_L2 | PAD_R2 | PAD_L1 | PAD_R1 | PAD_SELECT | PAD_START;

constexpr s32 PAD_VIBRATION_SLOTS = 8;
/// Which motor each byte of the command drives.
constexpr u8 _gPadActuatorAlignment[] = {0, 1, 0xFF, 0xFF, 0xFF, 0xFF};

void _releaseRawButtons(PadRawPort& raw) {
    raw.buttonsHigh = raw.buttonsLow = 0xFF;
}

/// False while the pad refuses.
bool _setUpMode(PadState& pad) {
    // Stays set after a refusal, so the next poll asks again. A pad that reports no extended mode
    // passes without being asked.
    if (pad.modeSetupPending) {
        if (PadInfoMode(0, PAD_INFO_EXTENDED_MODE, 0) && !PadSetMainMode(0, 1, 0)) {
            return false;
        }
        pad.modeSetupPending = 0;
    }
    return true;
}

/// The strongest request of a bank; each lasts one poll less from now on.
u8 _stepVibration(PadVibrationRequest (&requests)[PAD_VIBRATION_SLOTS]) {
    u8 strongest = 0;
    for (PadVibrationRequest& request : requests) {
        if (request.active) {
            strongest = std::max(strongest, request.intensity);
            // Counted down after its intensity is taken, so a request posted with 2 polls drives
            // the motor in exactly two and then frees its slot.
            request.active = --request.pollsRemaining > 0;
        }
    }
    return strongest;
}

void _driveMotors(PadState& pad, s32 connection, bool modeIsSet) {
    // The small motor is only on or off, so a nonzero intensity becomes 1. Both banks are stepped
    // even while vibration is switched off, so old requests run out instead of coming back later.
    const u8 small = _stepVibration(pad.vibrationRequests[0]) ? 1 : 0;
    const u8 large = _stepVibration(pad.vibrationRequests[1]);
    // A nonzero setting means off.
    const bool isOff = gMcSaveData[0].state.vibration;
    u8(&command)[2] = pad.actuatorCommand;
    command[0] = isOff ? 0 : small;
    command[1] = isOff ? 0 : large;

    // The pad goes on reading the command from here once its motors are aligned.
    if (pad.actuatorAlignmentReady) {
        return;
    }
    if (connection == PAD_CONNECTION_FOUND) {
        PadSetAct(0, command, sizeof command);
        // Must come before the next line, which overwrites the small motor's value. PadSetAct()
        // has the buffer's address, so these writes count after the call.
        command[1] = command[0];
        command[0] = 0x40;
    } else if (connection == PAD_CONNECTION_STABLE && modeIsSet) {
        PadSetAct(0, command, sizeof command);
        pad.actuatorAlignmentReady = PadSetActAlign(0, _gPadActuatorAlignment) != 0;
    }
}

// With center 128, bytes 104 to 152 give 0, the bytes 0 and 1 give -4096, and 254 and 255 give
// 4096.
s16 _scaleAxis(s32 axis, s32 center) {
    const s32 offset = axis - center;
    if (std::abs(offset) <= PAD_STICK_DEAD_ZONE) {
        return 0;
    }
    if (axis < 2 || axis > 253) {
        return axis < 2 ? -PAD_STICK_FULL : PAD_STICK_FULL;
    }
    const s32 travel = (std::abs(offset) - PAD_STICK_DEAD_ZONE) * PAD_STICK_FULL;
    // With center 128, a byte of 200 gives (72 - 24) * 4096 / 102 = 1927, and 56 gives -(48 * 4096
    // / 103) = -1908. 253 gives only 4055, so full tilt comes from the branch above.
    return static_cast<s16>(offset < 0 ? -(travel / (center - 25)) : travel / (230 - center));
}

void _readSticks(PadState& pad, const PadRawPort& raw) {
    // The centers are zero after padInit(), so they must be filled before the first scaling. This
    // happens whenever the pad turns analog.
    if (pad.inputFormat != PAD_KIND_ANALOG) {
        std::ranges::fill(pad.stickCenters, PAD_STICK_CENTER);
        pad.inputFormat = PAD_KIND_ANALOG;
    }
    for (s32 axis = 0; axis < 4; axis++) {
        pad.stickAxes[axis] = _scaleAxis(raw.stickAxes[axis], pad.stickCenters[axis]);
    }
}

void _readFormat(PadState& pad, PadRawPort& raw) {
    const s32 mode = PadInfoMode(0, PAD_INFO_MODE, 0);
    if (mode == 5 || mode == 7) {
        _readSticks(pad, raw);
        return;
    }
    // Without this the last tilt would stay after a change from analog.
    std::ranges::fill(pad.stickAxes, s16{0});
    if (mode == 2 || mode == 4 || mode > PAD_MODE_MAX) {
        pad.inputFormat = PAD_KIND_DIGITAL;
    } else {
        // The port may still hold the bytes of an earlier report. Released here, they read as no
        // buttons in the update that follows.
        _releaseRawButtons(raw);
        pad.inputFormat = PAD_KIND_NONE;
    }
}

u16 _stickDirections(const PadState& pad) {
    const s16 x = pad.stickAxes[2], y = pad.stickAxes[3];
    u16 directions = 0;
    // The left stick counts as a direction only beyond half its range. Each axis is judged alone,
    // so a diagonal sets two bits.
    if (std::abs(x) > PAD_STICK_DIRECTION) {
        directions |= x < 0 ? PAD_LEFT : PAD_RIGHT;
    }
    if (std::abs(y) > PAD_STICK_DIRECTION) {
        directions |= y < 0 ? PAD_UP : PAD_DOWN;
    }
    return directions;
}

/// In menus a held direction counts as pressed again and again.
void _repeatDirections(PadState& pad, u16 changed) {
    if (changed & PAD_DIRECTIONS) {
        pad.directionRepeatTicks = 0;
        return;
    }
    pad.directionRepeatTicks += gDisplayState.frameTicks;
    if (pad.directionRepeatTicks >= PAD_REPEAT_DELAY_TICKS) {
        // Back to 22, so the next repeat is 8 ticks away: at one tick a frame, a direction pressed
        // in frame 0 counts again in frames 30, 38 and 46.
        pad.directionRepeatTicks = PAD_REPEAT_DELAY_TICKS - PAD_REPEAT_TICKS;
        pad.pressedButtons |= pad.buttons & PAD_DIRECTIONS;
    }
}

} // namespace

void padInit() {
    for (s32 port = 0; port < 2; port++) {
        gPadStates[port] = {.inputFormat = PAD_KIND_NONE, .modeSetupPending = 1};
    }
    padOverrideStart();
    PadInitDirect(&gPadRawPorts[0], &gPadRawPorts[1]);
    PadStartCom();
    // Buttons are active low, so a zeroed port would read as every button held until a report
    // comes.
    _releaseRawButtons(gPadRawPorts[0]);
    _releaseRawButtons(gPadRawPorts[1]);
}

void padPollPort0() {
    PadState& pad = gPadStates[0];
    const s32 connection = PadGetState(0);
    if (connection == PAD_CONNECTION_NONE || connection == PAD_CONNECTION_SEARCHING) {
        // Makes the motors be aligned again once a pad is back. The main mode is asked for anew
        // only after PAD_CONNECTION_NONE.
        pad.actuatorAlignmentReady = 0;
        if (connection == PAD_CONNECTION_NONE) {
            pad.modeSetupPending = 1;
        }
    } else if (connection != PAD_CONNECTION_READING_INFO) {
        const bool modeIsSet = _setUpMode(pad);
        _driveMotors(pad, connection, modeIsSet);
    }
    _readFormat(pad, gPadRawPorts[0]);
}

void padUpdatePort0() {
    PadState& pad = gPadStates[0];
    u16 buttons = static_cast<u16>(padReadRawButtons(0));
    // A block of 61 makes 60 updates that report nothing; the 61st takes over the real buttons
    // without a press, and the next one compares normally.
    if (pad.inputBlockPolls) {
        pad.inputBlockPolls = pad.inputBlockPolls - 1;
        // What is still held when the block ends was not pressed just then.
        pad.buttons = pad.inputBlockPolls ? 0 : buttons;
        pad.pressedButtons = pad.releasedButtons = 0;
        return;
    }
    if (pad.inputFormat == PAD_KIND_ANALOG) {
        buttons |= _stickDirections(pad);
    }
    if (gGameDebugState->inputOverrideMode && !gDisplayState.displayOwner) {
        std::ranges::fill(pad.stickAxes, s16{0});
        gameDebugApplyInputOverride(gGameDebugState->inputOverrideMode, &buttons);
    }
    // Cross held before and Cross with Left now: 0x0040 ^ 0x8040 = 0x8000, so only Left is
    // pressed.
    const u16 changed = buttons ^ pad.buttons;
    pad.pressedButtons = buttons & changed;
    pad.releasedButtons = pad.buttons & changed;
    pad.buttons = buttons;
    if (gGameSession->uiOpen) {
        _repeatDirections(pad, changed);
    }
}

// A mask of 0 gives 1 in mode 2 and 0 in the others. An unknown mode is treated as held.
s32 padCheckButtons(s32 port, s32 mode, s32 mask) {
    const PadState& pad = gPadStates[port];
    switch (mode) {
    case 1:
        return (pad.pressedButtons & mask) != 0;
    case 2:
        return (pad.buttons & mask) == mask;
    case 3:
        return (pad.releasedButtons & mask) != 0;
    default:
        return (pad.buttons & mask) != 0;
    }
}

s32 padIsStartPressed() {
    return padCheckButtons(0, 1, PAD_START);
}

s32 padReadRawButtons(s32 port) {
    const PadRawPort& raw = gPadRawPorts[port];
    return (raw.buttonsHigh << 8 | raw.buttonsLow) ^ 0xFFFF;
}

void padStartInputBlock(s32 port) {
    gPadStates[port].inputBlockPolls = PAD_BLOCK_POLLS;
}

void padClearInputBlock(s32 port) {
    gPadStates[port].inputBlockPolls = 0;
}

// One unit of duration lasts two polls. A demo scene starts no new requests but leaves running
// ones alone.
void padPostVibrationRequest(s32 port, s32 motorBank, s32 intensity, s32 durationUnits) {
    if (gDisplayState.demoScene) {
        return;
    }
    PadState& pad = gPadStates[port];
    PadVibrationRequest* request = nullptr;
    const auto goOn = [&pad] { pad.nextVibrationSlot = (pad.nextVibrationSlot + 1) % PAD_VIBRATION_SLOTS; };
    // Both banks share nextVibrationSlot, so the search may start anywhere. If all eight slots are
    // taken, it wraps round to where it began, and the slot looked at last is overwritten.
    for (s32 probe = 0; probe < PAD_VIBRATION_SLOTS; probe++) {
        request = &pad.vibrationRequests[motorBank][pad.nextVibrationSlot];
        if (!request->active) {
            break;
        }
        goOn();
    }
    *request = {.active = 1,
                .intensity = static_cast<u8>(intensity),
                .pollsRemaining = static_cast<s16>(2 * durationUnits)};
    goOn();
}

void padClearVibrationRequests(s32 port) {
    PadState& pad = gPadStates[port];
    for (auto& bank : pad.vibrationRequests) {
        std::ranges::fill(bank, PadVibrationRequest{});
    }
    pad.nextVibrationSlot = 0;
}

s32 padCheckSoftResetCombo() {
    const PadState& pad = gPadStates[0];
    // The comparison is exact, so one more button held spoils it. An input block counts as nothing
    // held, so two fresh matches are needed after it.
    const u16 previous = gPadSoftResetPreviousButtons;
    gPadSoftResetPreviousButtons = pad.inputBlockPolls ? 0 : pad.buttons;
    return previous == PAD_SOFT_RESET && gPadSoftResetPreviousButtons == PAD_SOFT_RESET;
}
