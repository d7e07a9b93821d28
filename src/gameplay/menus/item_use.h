// What the panels share that open on "Use": each acts in its first frame, then tells what has happened.
#pragma once

#include "gameplay/menus/panel_kit.h"

/// One of the item under the cursor is gone.
void itemUseUpSelected();
/// In the middle of the screen, its own middle `raised` pixels above it.
void panelCentre(UiPanel* panel, s32 raised);
/// For small lists beside a row: they leave the prompt free.
void panelKeepAbovePrompt(UiPanel* panel);

/// "Really discard?", about the item under the cursor.
extern const UiObjectDesc gItemMenuDiscardPanelDesc;
