// Stands in for the game's modules that are not built yet: each function does the least its callers can live
// with. A module's own definition takes the place of the weak one here, whose line can then go.
#include "gameplay/heroine/player_weapon.h"

#define STUB [[gnu::weak]]

// clang-format off

// The soldier who goes with her
STUB void actor800100EnterReload(Task*, s32) {}

