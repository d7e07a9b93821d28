// The pad as the player has laid it out, for the session; scenes switch buttons off here.
#pragma once

#include "main/pads/pad.h"
#include "vantic/types.h"

/// McSaveState::buttonLayout. The others are none, and give no buttons.
enum MemoryCardOptionButtonLayout : s8 {
    MEMORY_CARD_OPTION_BUTTON_LAYOUT_A = 0,
    MEMORY_CARD_OPTION_BUTTON_LAYOUT_B = 1,
    MEMORY_CARD_OPTION_BUTTON_LAYOUT_C = 2,
};
/// McSaveState::moveMode: what she does while the run button is not held.
enum MemoryCardOptionMovement : u8 {
    MEMORY_CARD_OPTION_MOVEMENT_WALK = 0,
    MEMORY_CARD_OPTION_MOVEMENT_RUN = 1,
};
/// The button of the pad that reaches her as PAD_CROSS.
constexpr u16 padInputRunButton(s32 layout) {
    return layout == MEMORY_CARD_OPTION_BUTTON_LAYOUT_B ? PAD_SQUARE : PAD_CIRCLE;
}
constexpr s32 PAD_INPUT_FORMAT_ANALOG = 0x73, PAD_INPUT_FORMAT_DIGITAL = 0x41;

enum PadInputSuppression : u8 {
    PAD_INPUT_SUPPRESSION_CLEAR = 0,
    PAD_INPUT_SUPPRESSION_SET = 1,
    PAD_INPUT_SUPPRESSION_CLEAR_ALIAS = 2,
    PAD_INPUT_SUPPRESSION_SET_AND_HOLD = 3, // and the menus stay as they are until the next command
    PAD_INPUT_SUPPRESSION_KEEP = 4,
    PAD_INPUT_SUPPRESSION_SET_ALIAS = 5,
};
constexpr s32 PAD_INPUT_SUPPRESS_MENU = 0x900;
constexpr s32 PAD_INPUT_SUPPRESS_ACTIONS_AND_MENU = 0x9FF;
constexpr s32 PAD_INPUT_SUPPRESS_GAMEPLAY = 0xF9FF;

/// Of logical buttons (PadButton).
void padInputChangeSuppression(u8 command, s32 buttonMask);
/// All buttons are hers again: when a room starts.
void padInputResetSuppression();
u16 cyFieldInputSuppression();

/// Frames until the menus open again after a scene.
constexpr s16 PAD_INPUT_MENU_UNLOCK_UPDATES = 8;
extern s16 gPadInputMenuUnlockUpdates;
