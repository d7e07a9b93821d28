// What a creature spits: it flies in an arc, glows, and bursts on whomever and whatever it meets. A module
// tells how its own flies, and has a row for it in its table:
//
//     constexpr SpitKind _gSpit = {.aim = _aimSpit, .sound = _soundSpit, .slowest = 30, .attack = &_gBlow};
//     taskRowWithCoord(TASK_PRIORITY_CREATURE, spitTask<_gSpit>)
//
// spitLaunch() sends one off. It belongs to its thrower, and ends with it.
#pragma once

#include "gameplay/combat/combat.h"
#include "main/tasks/task_types.h"

enum SpitSound : u8 { SPIT_LEAVES, SPIT_BURSTS };

struct SpitKind {
    /// Where it flies, in the frame of the part that it leaves from; `bearing` is the heroine's, as the
    /// thrower told it. 4096 becomes the speed. Takes one random number.
    SVECTOR (*aim)(s32 bearing);
    void (*sound)(const Task* spit, SpitSound sound);
    s16 slowest; // units a frame; chance adds up to 31
    const DamageAttack* attack;
    s16 lifetime; // frames; 0: until it meets something
};

/// Sends one off from a point in a part of the thrower's model. Does nothing when there is no memory for it.
void spitLaunch(Task* thrower, TaskDesc* table, s32 row, s32 part, const SVECTOR& point, s32 bearing);

void spitStep(Task* spit, const SpitKind& kind);
template <const SpitKind& KIND> void spitTask(Task* spit) {
    spitStep(spit, KIND);
}
