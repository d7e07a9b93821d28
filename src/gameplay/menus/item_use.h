// What the panels share that open on "Use": each acts in its first frame, then tells what has happened.
#pragma once

#include "gameplay/menus/panel_kit.h"

/// Takes one of the item under the cursor away.
void itemUseUpSelected();
/// Puts the panel's middle so many pixels above that of the screen.
void panelCentre(UiPanel* panel, s32 raised);
/// For small lists beside a row: they leave the prompt free.
void panelKeepAbovePrompt(UiPanel* panel);

/// "Really discard?", about the item under the cursor.
extern const UiObjectDesc gItemMenuDiscardPanelDesc;
