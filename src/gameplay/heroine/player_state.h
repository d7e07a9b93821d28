// The heroine's hit points, energy and ailments.
#pragma once

#include "vantic/types.h"

struct Task;

/// 1 when it kills her.
s32 playerStateApplyHpDamage(s16 damagePoints);
/// Starts what a hit's reaction (GameActorReaction) brings, unless she resists.
void playerStateApplyReactionEffect(Task* task, s32 reaction);
/// Once a frame: poison hurts her, and her ailments wear off.
void playerStateTickStatusEffects(Task* task);

/// Starts the effects of the mask (player_status.h), or ends them.
void playerStateSetStatusEffects(s32 clearEffects, s32 statusMask);
/// Whoever has fallen stays down.
void playerStateHeal(s32 hitPoints);
void playerStateRestoreFullHpMp();
void companionRestoreFullHp();
