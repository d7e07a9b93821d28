// The lists in which the player chooses a weapon, ammunition, an armour or an attachment: above the list lie
// the picture and the figures of the selected item; what is equipped stands in a panel of its own.
#pragma once

#include "gameplay/menus/panel_kit.h"

struct Choice {
    const char* title;
    EquipmentDetailKind detail;
    bool hasFigures; // compared with what is equipped
    /// The item of a row of the list, or 0.
    s32 (*itemAt)(s32 row);
};

/// In the panel's first frame, once `list` has its rows: fits the panel to them, hides its parent and opens
/// the panel of what is equipped.
void choiceOpen(const Choice& choice, UiList* list, UiObject* object);
/// The parts of choiceOpen(), for lists that may also open without a picture.
void choiceFitPanel(UiList* list, UiPanel* panel);
void choiceAddPicture(const Choice& choice, UiList* list, UiObject* object);
/// Every frame. Runs the list; answers `done` when something was chosen, or on cancel.
void choiceUpdate(const Choice& choice, UiList* list, UiObject* object, s16 done = UI_RESULT_CONFIRMED);
/// Opens the panel of a choice, at its place and with the focus.
UiObject* choiceSpawn(UiObject* parent, ItemMenuPanel row, TaskSpawnArg argument);
