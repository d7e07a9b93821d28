// What the heads-up display keeps from frame to frame.
#pragma once

#include "vantic/types.h"

struct Enemy;

/// The locked target's hit points, and where they are drawn.
struct HudTargetHpReadout {
    Enemy* enemy;
    s16 x, y;
};

enum HudBattleStep : s32 {
    HUD_BATTLE_STEP_START = 0,
    HUD_BATTLE_STEP_FIGHT = 1,
    HUD_BATTLE_STEP_END_ACTION = 2,
    HUD_BATTLE_STEP_WAIT_END_ACTION = 3,
    HUD_BATTLE_STEP_RESULTS = 4,
};

/// HudState.suppression: how much is hidden in this frame.
enum HudSuppression : s8 {
    HUD_SUPPRESS_NONE = 0,
    HUD_SUPPRESS_CINDRAL_ENERGY = 16, // health and energy are still shown
    HUD_SUPPRESS_ALL = 32,
};

struct HudState {
    s32 inBattle;
    s32 battleStep; // HudBattleStep
    s32 battleAux;  // nothing reads it here, nor frameAux
    s8 suppression;
    s8 frameAux;
    s32 previewCastCost;
    u8 queuedMenuMode;
    s8 wheelTurn;
    s8 radarRangeIcon;
    s16 radarRange;
    HudTargetHpReadout targetHpReadout;
};

/// The last creature has fallen, and what that brings is still to come.
bool hudHasVictoryToTell();
