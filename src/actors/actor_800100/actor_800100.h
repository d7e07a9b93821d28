// Darro, who fights beside the heroine: what his files share.
#pragma once

#include "gameplay/heroine/companion.h"
#include "gameplay/heroine/player_actor.h"
#include "shared/companion/moves.h"

namespace actor_800100 {

/// Of GameActor::state while nothing is scripted.
enum DarroState : u16 {
    DARRO_IDLE = COMPANION_IDLE,
    DARRO_FOLLOW = COMPANION_FOLLOW,
    DARRO_TURN = COMPANION_TURN,
    DARRO_RAISE_WEAPON = 3,
    DARRO_DECIDE = 4,
    DARRO_ATTACK = 5,
    DARRO_RETREAT = 6,
    DARRO_APPROACH = 7,
    DARRO_LOWER_WEAPON = 8,
    DARRO_RELOAD = 9,
    DARRO_SCAN = COMPANION_WAY_OUT, // for a way round what stands before him
    DARRO_WANDER = 11,
};

/// The clips of his banks that follow CompanionClip.
enum DarroClip : s16 {
    DARRO_CLIP_AIM_ENTER = 7,
    DARRO_CLIP_AIM_EXIT = 8,
    DARRO_CLIP_AIM = 9,
    DARRO_CLIP_FIRE = 10,
    DARRO_CLIP_PYKE_END = 11, // in the rifle's bank
    DARRO_CLIP_AIM_FORWARD = 12,
    DARRO_CLIP_RELOAD = 14,
    DARRO_CLIP_IDLE_VARIATION = 23,
};

/// Eyes and mouth, while a sequence runs: face.cpp.
void tickFace(Task* task);

// --- On the way: field.cpp

void enterScan(Task* task);

void idle(Task* task);
void follow(Task* task);
void scan(Task* task);
void wander(Task* task);

// --- Battle: combat.cpp

void raiseWeapon(Task* task);
void decide(Task* task);
void attack(Task* task);
void retreat(Task* task);
void approach(Task* task);
void reload(Task* task);

// --- What he fires: attacks.cpp

/// One frame of an attack with the weapon of his variant.
void fire(Task* task);
/// Begins an attack, also when the one before has just ended.
void enterAttack(Task* task);

} // namespace actor_800100
