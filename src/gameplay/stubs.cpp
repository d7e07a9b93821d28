// Stands in for modules that the game doesn't have yet: does the least that the callers can live with. A
// module's own definition takes the place of the weak one here, which can then go.
#include "gameplay/heroine/player_weapon.h"

// The soldier who goes with her
[[gnu::weak]] void actor800100EnterReload(Task*, s32) {}
