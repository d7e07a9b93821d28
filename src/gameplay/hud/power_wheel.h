// The wheel on which the player picks a Cindral power, and the cast from there to its end.
#pragma once

#include "gameplay/hud/hud_state.h"

/// Once in each frame in which the display takes part, after the status block and before the frame's
/// countdowns: opens, turns and draws the wheel, charges the cast and pays for it, and shows the weapon's
/// load whenever neither is there.
void powerWheelUpdate(HudState* hud);
/// Breaks off whatever is chosen or charges, and lets everybody move again.
void powerWheelCancel();

/// 1 when the player may open a menu or the wheel now.
s32 _hudCanSwitchCategory(s32 ignoreSwapLock);
