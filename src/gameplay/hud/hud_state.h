// What the heads-up display keeps from frame to frame.
#pragma once

#include "vantic/types.h"

struct Enemy;

/// The locked target's hit points, and where they are drawn.
struct HudTargetHpReadout {
    Enemy* enemy;
    s16 x, y;
};

struct HudState {
    s32 inBattle;
    s32 battleStep;
    s32 battleAux;
    s8 suppression;
    s8 frameAux;
    s32 previewCastCost;
    u8 queuedMenuMode;
    s8 wheelTurn;
    s8 radarRangeIcon;
    s16 radarRange;
    HudTargetHpReadout targetHpReadout;
};

/// Reads the menus' buttons, follows battles and casts, and draws what stands before the room.
void hudUpdateAndDraw(HudState* hud);
