// The panel at the lower edge of the menus: it explains what is chosen, and puts one screen in the place of
// another.
#pragma once

#include "gameplay/menus/item_menu.h"

void itemMenuCaptionTask(Task* task);
/// The main screen's list of commands.
void itemMenuMainPanelTask(Task* task);
