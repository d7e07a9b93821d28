// Another creature to come back to: one that it has summoned, say. Any scene may end it meanwhile, and its
// record with it.
//
//     work.summoned = creatureKeep(enemySpawnFromTable(table, 0, 0, enemy));
//     ...
//     if (const Enemy* const summoned = creatureIfAlive(work.summoned)) {
#pragma once

#include "gameplay/scenes/enemy.h"

/// Zeroes are none.
struct KeptCreature {
    Enemy* enemy;
    const Task* task;
    u16 mark; // another creature may have both addresses by now
};
/// Null is none.
KeptCreature creatureKeep(Enemy* enemy);
/// Null once its task has ended. One that still dies counts.
Enemy* creatureIfAlive(const KeptCreature& kept);
