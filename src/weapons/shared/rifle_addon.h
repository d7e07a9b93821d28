// The M4A1 with something below its barrel. The first button fires the rifle, three rounds at a time; the
// second one is the add-on's:
//
//     void m4a1BayonetAttackState(Task* task) {
//         addOnAttack(task, {.begin = _thrust, .work = _stab});
//     }
#pragma once

#include "gameplay/combat/damage_tables.h"
#include "weapons/shared/firearm.h"

/// GameActor::statePhase
enum AddOnPhase : u16 {
    ADD_ON_RIFLE_FIRES = FIREARM_FIRES + 1,
    ADD_ON_RECOVERS,
    ADD_ON_WORKS, // from here on the phases are the add-on's own
};

struct RifleAddOn {
    TaskFunc begin;          // for the second button; the next frame is in ADD_ON_WORKS
    TaskFunc work = nullptr; // once a frame, until it sets ADD_ON_RECOVERS
};
void addOnAttack(Task* task, const RifleAddOn& addOn);

/// Tells how the add-on hits: with which attack, how far ahead and how wide. Nobody stops it.
void aimAddOn(GameActor& actor, WeaponAttack attack, s32 reach, s16 radius);
/// Spends one charge of the second load, with its sound and clip. The creatures hear it. The clip moves the
/// weapon: what it sends out is spawned before.
void spendCharge(Task* task, s32 sound, s32 blendFrames);
bool isAddOnCharged();
