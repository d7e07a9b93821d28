// What lasts after a hit on a creature: a stagger, a stun that builds up, and damage over time. The
// creature's own module decides when these run.
#pragma once

#include "vantic/types.h"

struct Enemy;

/// Starts it by chance. Takes one random number, or two when it starts.
void damageTryStartEnemyDamageOverTime(Enemy* enemy, s32 attackKey, s32 unused);
/// Once a frame. Gives the damage of this frame, mostly 0.
s32 damageTickEnemyDamageOverTime(Enemy* enemy);
s32 damageIsEnemyDamageOverTimeExpired(const Enemy* enemy);

void damageStartEnemyStagger(Enemy* enemy);
/// Begins anew when one runs already.
void damageStartEnemyBuildup(Enemy* enemy, s32 attackKey, s32 unused);
/// Once a frame. Gives 1 on the frame that ends the stun.
s32 damageTickEnemyBuildup(Enemy* enemy);
