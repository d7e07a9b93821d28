// A battle in which the heroine casts her powers, for tests and pictures.
#pragma once

#include "gameplay/hud/hud_state.h"

/// In a room that has begun: a fight with the display over it, which conducts her casts.
void startPowerBattle(HudState& hud);
/// The power's first frame is the second one from now; it isn't charged before.
void releasePower(s32 index, s32 level);
