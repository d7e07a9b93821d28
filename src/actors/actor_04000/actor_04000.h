// The blood suckler: what its files share.
#pragma once

#include "shared/creatures/suckler/suckler.h"
#include "shared/grips/hold.h"

namespace actor_04000 {

/// Its clips behind those that all sucklers have.
enum BloodClip : s16 {
    CLIP_LEAP_IN = 12,
    CLIP_LUNGE, // its body flies ahead, and stays there while it drinks
    CLIP_LET_GO,
    CLIP_RECOVER, // ends
    CLIP_LAND = 17,
};

enum BloodState : s16 {
    AWAITS_BATTLE = suckler::SUCKLER_OWN_STATES,
    LUNGES,
    DRINKS,
    RECOVERS,
    IS_THROWN_OFF, // and bursts
    HANGS,
    DROPS,
    THRASHES,
    FALLS_IN,
    LEAPS_IN,
    STATES
};

/// Rows of its attacks.
enum BloodAttack : s32 { ATTACK_DRINK, ATTACK_BURST };

struct Work : suckler::SucklerWork {
    PlayerHold hold;
    suckler::SucklerDropIn dropIn;
    s16 missedLunges;
    s16 fallSpeed, fallGrowth, roll; // as it drops from the ceiling
};

// --- How it latches on to her

void lunges(Enemy* enemy, Task* task);
void drinks(Enemy* enemy, Task* task);
void recovers(Enemy* enemy, Task* task);
void isThrownOff(Enemy* enemy, Task* task);
/// Sees to it in each frame that she is free, whatever has taken it out of drinking. Orders and its end call
/// letHerGo() at once.
void watchHold(Enemy* enemy, Task* task);
void letHerGo(Task* task);
s32 releaseHold(Task* task);
/// Frees her from all of them as one bursts.
void freeFromAll(Task* task);

// --- How it comes

void hangs(Enemy* enemy, Task* task);
void drops(Enemy* enemy, Task* task);
/// Hangs it into the pool, which lets it drop when it wants to.
void joinPool(Enemy* enemy, Task* task);

void awaitsBattle(Enemy* enemy, Task* task);
void thrashes(Enemy* enemy, Task* task);
void fallsIn(Enemy* enemy, Task* task);
void leapsIn(Enemy* enemy, Task* task);

} // namespace actor_04000
