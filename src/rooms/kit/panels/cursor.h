// The pointer with which panels are worked: a pad moves it over the screen, and it tells what its two buttons
// do. Panels have it by themselves (panel.h).
#pragma once

#include "main/tasks/task_types.h"

/// Whole pixels from the screen's centre.
struct ActionPromptCursorPos {
    s16 x, y;

    bool operator==(const ActionPromptCursorPos&) const = default;
};

enum ActionPromptMode : u8 {
    ACTION_PROMPT_MODE_HIDDEN = 0, // it still moves, and its buttons count
    ACTION_PROMPT_MODE_NORMAL = 1,
    ACTION_PROMPT_MODE_HIGHLIGHTED = 2, // over something that can be pressed
};

enum ActionPromptButtonState : u16 {
    ACTION_PROMPT_BUTTON_UP = 0,
    ACTION_PROMPT_BUTTON_HELD = 1,
    ACTION_PROMPT_BUTTON_PRESSED = 2,
    ACTION_PROMPT_BUTTON_RELEASED = 3,
    ACTION_PROMPT_BUTTON_PRESSED_AGAIN = 4, // at once, and at the same place
};

struct ActionPromptButton {
    u16 state; // ActionPromptButtonState
    u16 framesSinceArm;
    ActionPromptCursorPos lastPos; // of the last single press
};

enum ActionPromptButtonSlot : u8 { ACTION_PROMPT_CONFIRM, ACTION_PROMPT_CANCEL, ACTION_PROMPT_BUTTONS };

struct ActionPrompt {
    s32 fixedX, fixedY; // 1/512 pixel
    ActionPromptCursorPos screen;
    s16 cursorSpeed;       // 0 holds it
    u16 doublePressWindow; // frames
    u8 mode;               // ActionPromptMode
    ActionPromptButton buttons[ACTION_PROMPT_BUTTONS];
};

/// By pad.
extern ActionPrompt gActionPromptSlots[2];

/// The first argument of the pointer's task; anything else stands for both pads.
enum ActionPromptPads : s32 { ACTION_PROMPT_FIRST_PAD = 1, ACTION_PROMPT_SECOND_PAD = 2 };
extern TaskDesc gActionPromptTaskDesc;
