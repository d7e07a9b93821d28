// A ball of fire that a creature throws: it flies ahead on the level, lights the room, and bursts on whomever
// it touches, at a wall, or when its time is over. A module tells how its own flies, and has a row for it in
// its table:
//
//     constexpr FireballKind _gFireball = {.attack = _fireballAttack, .speed = 200, .lifetime = 90, ...};
//     taskRowWithCoord(TASK_PRIORITY_CREATURE, fireballTask<_gFireball>)
//
// Its thrower spawns it with enemySpawnFromTable() as its child. It belongs to nobody then, and outlives him.
#pragma once

#include "main/tasks/task_types.h"
#include "vantic/gte_types.h"

/// The keys that others read when they touch it. Without the second one it flies through creatures.
struct FireballAttack {
    s32 onHer, onCreatures;
};

struct FireballKind {
    FireballAttack (*attack)(const Task* thrower);
    VECTOR leaves; // in the frame of its thrower
    s16 speed;     // units a frame; a thrower who is larger throws it faster
    s16 lifetime;  // frames
    s16 turnRate;  // towards her, in a frame; 0: it flies straight
    s16 radius;
    s16 probe;        // how far back it feels for walls: as far as it flies in a frame
    s16 glow;         // half the side of its light on the ground
    const s32* burst; // the room's effect
};

void fireballStep(Task* fireball, const FireballKind& kind);
template <const FireballKind& KIND> void fireballTask(Task* fireball) {
    fireballStep(fireball, KIND);
}
