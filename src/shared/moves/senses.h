// What a creature hears of the heroine, and whether it sees and reaches her.
#pragma once

#include "gameplay/combat/combat.h"
#include "main/models/coord.h"

/// Whether she has just done one of these: a shot is SCENE_COMBAT_ACTION_NOISE, steps and powers have their
/// own.
inline bool hears(u8 actions) {
    return gSceneCombatState.signals.parts.actionFlags & actions;
}

/// Whether something stands between two places of the room.
bool isBlockedBetween(const VECTOR3& a, const VECTOR3& b);
/// Whether something stands between its eyes and hers.
bool isSightBlocked(const GfxCoord& root);
/// Whether the heroine is too far from a point that lies `ahead`, or on the other side; below 0 it is behind.
bool isOutOfReach(const GfxCoord& root, s32 ahead, s32 reach);
