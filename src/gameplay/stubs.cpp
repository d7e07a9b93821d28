// Stands in for the game's modules that are not built yet: each function does the least its callers can live
// with. A module's own definition takes the place of the weak one here, whose line can then go.
#include "gameplay/heroine/player_weapon.h"
#include "gameplay/menus/item_menu.h"

#define STUB [[gnu::weak]]

// clang-format off

// The soldier who goes with her
STUB void actor800100EnterReload(Task*, s32) {}

// Screens of the item menu (item_menu.h tells which file has each)
STUB void itemMenuDrawAbilityDescription(UiObject*, s32) {}
