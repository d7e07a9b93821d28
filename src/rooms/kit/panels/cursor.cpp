/*
 * Turns the sticks, direction keys and buttons of two pads into pointers that others read from
 * gActionPromptSlots. In each frame the task moves a pointer in 1/512 pixel, judges its buttons by
 * the place it had so far, then derives the new whole pixel and draws it. Others steer it through
 * cursorSpeed and mode in the same slots. The task's first run does nothing but reset both slots,
 * so what is set there before is lost.
 */
#include "rooms/kit/panels/cursor.h"

#include "main/frame/display.h"
#include "main/pads/pad.h"
#include "main/tasks/task_rows.h"
#include "rooms/kit/panels/screen_cell.h"
#include "vantic/libgte.h"

#include <algorithm>

ActionPrompt gActionPromptSlots[2];

namespace {

constexpr s32 FRACTION_BITS = 9;
constexpr s32 LEFT = -160, RIGHT = 159, TOP = -110, BOTTOM = 110;
constexpr s16 INPUT_ANALOG = 0x73;

void _reset(ActionPrompt& prompt) {
    prompt.fixedX = prompt.fixedY = 0;
    prompt.cursorSpeed = 256;
    prompt.doublePressWindow = 15;
    prompt.mode = ACTION_PROMPT_MODE_NORMAL;
    for (ActionPromptButton& button : prompt.buttons) {
        button.framesSinceArm = 0;
    }
}

// --- Its way

/// The farther the stick is tilted, the faster by far.
s32 _tilt(s16 axis) {
    // An axis of 4096 gives 2^24 >> 21 = 8, which at speed 256 and one tick is 2048, or 4 pixels a
    // frame. Tilts up to 1448 come out as 0, so a stick that rests a little off its middle doesn't
    // move the pointer.
    const s32 square = static_cast<s32>(static_cast<u32>(axis * axis) >> 21);
    return axis < 0 ? -square : square;
}

/// By the four direction bits, from up clockwise; -1 for those that lead nowhere.
constexpr s16 _gAngles[16] = {-1,   0,    1024, 512, 2048, -1, 1536, -1, //
                              3072, 3584, -1,   -1,  2560, -1, -1,   -1};

void _move(ActionPrompt& prompt, const PadState& pad) {
    const s32 reach = prompt.cursorSpeed * gDisplayState.frameTicks;
    if (pad.inputFormat == INPUT_ANALOG) {
        prompt.fixedX += _tilt(pad.stickAxes[2]) * reach;
        prompt.fixedY += _tilt(pad.stickAxes[3]) * reach;
    }
    if (const s16 angle = _gAngles[pad.buttons >> 12]; angle >= 0) {
        // rsin() and rcos() give 4096 for one, so the shift by 9 leaves 8 * reach: a direction key
        // is as fast as an axis at 4096. A diagonal gets 2896 on both axes and so covers the same
        // distance.
        prompt.fixedX += reach * rsin(angle) >> 9;
        prompt.fixedY += -(reach * rcos(angle)) >> 9;
    }
    // Clamped before the shift to pixels, so pushing on against an edge piles up no distance that
    // the way back would have to use up first.
    prompt.fixedX = std::clamp(prompt.fixedX, LEFT << FRACTION_BITS, RIGHT << FRACTION_BITS);
    prompt.fixedY = std::clamp(prompt.fixedY, TOP << FRACTION_BITS, BOTTOM << FRACTION_BITS);
}

// --- Its buttons

constexpr s32 _gButtonMasks[ACTION_PROMPT_BUTTONS] = {PAD_CROSS, PAD_CIRCLE | PAD_SQUARE};

void _readButton(ActionPrompt& prompt, s32 port, s32 slot) {
    ActionPromptButton& button = prompt.buttons[slot];
    const auto is = [=](PadCheck check) { return padCheckButtons(port, check, _gButtonMasks[slot]) != 0; };
    if (is(PAD_CHECK_PRESSED)) {
        // With a window of 15 and one tick a frame, a press 14 frames after the first still counts
        // as the second; one 15 frames after it doesn't.
        if (button.framesSinceArm < prompt.doublePressWindow && button.lastPos == prompt.screen) {
            button.state = ACTION_PROMPT_BUTTON_PRESSED_AGAIN;
            button.framesSinceArm = prompt.doublePressWindow; // a third press begins anew
        } else {
            button.state = ACTION_PROMPT_BUTTON_PRESSED;
            button.framesSinceArm = 0;
            button.lastPos = prompt.screen;
        }
    } else if (is(PAD_CHECK_RELEASED)) {
        button.state = ACTION_PROMPT_BUTTON_RELEASED;
    } else {
        button.state = is(PAD_CHECK_HELD) ? ACTION_PROMPT_BUTTON_HELD : ACTION_PROMPT_BUTTON_UP;
    }
    button.framesSinceArm = static_cast<u16>(button.framesSinceArm + gDisplayState.frameTicks);
}

// --- Its task

constexpr s32 POINT = 2;    // texels from the picture's corner to the point that counts
constexpr s32 IN_FRONT = 0; // of all that the room draws

void _draw(const ActionPrompt& prompt) {
    constexpr u16 CLUT_NORMAL = 0x3C88, CLUT_HIGHLIGHTED = 0x3C87;
    const u16 clut = prompt.mode == ACTION_PROMPT_MODE_HIGHLIGHTED ? CLUT_HIGHLIGHTED : CLUT_NORMAL;
    screenCellDraw(prompt.screen.x - POINT, prompt.screen.y - POINT, {0, 232, 16, 23, clut, 0x1E}, IN_FRONT);
}

void _update(ActionPrompt& prompt, s32 port) {
    _move(prompt, gPadStates[port]);
    for (s32 slot = 0; slot != ACTION_PROMPT_BUTTONS; slot++) {
        _readButton(prompt, port, slot); // where it was in the last frame
    }
    // The shift rounds down, also below 0: -4240 / 512 is -8.28 and becomes -9.
    prompt.screen = {static_cast<s16>(prompt.fixedX >> FRACTION_BITS),
                     static_cast<s16>(prompt.fixedY >> FRACTION_BITS)};
    if (prompt.mode != ACTION_PROMPT_MODE_HIDDEN) {
        _draw(prompt);
    }
}

void _actionPromptTask(Task* task) {
    if (task->state == 0) {
        std::ranges::for_each(gActionPromptSlots, _reset);
        task->state = 1;
        return;
    }
    const s32 pads = task->spawnArg1.value;
    if (pads != ACTION_PROMPT_SECOND_PAD) {
        _update(gActionPromptSlots[0], 0);
    }
    if (pads != ACTION_PROMPT_FIRST_PAD) {
        _update(gActionPromptSlots[1], 1);
    }
}

} // namespace

TaskDesc gActionPromptTaskDesc = taskRow(TASK_PRIORITY_PROP, _actionPromptTask);
