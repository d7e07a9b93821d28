// The M93R, a pistol that Kesra carries from the start: three rounds at a time, or one with the second
// button.
#include "gameplay/effects/effect_ids.h"
#include "gameplay/heroine/player_weapon.h"
#include "weapons/shared/firearm.h"

namespace {

constexpr Firearm _gM93r = {
    .flash = EFFECT_HANDGUN_MUZZLE_FLASH,
    .readyBlend = 6,
    .cancelTicks = 10,
    .cooldown = 10,
    .burstInterval = 1,
};
constexpr s16 BURST_ROUNDS = 3;
constexpr u16 M93R_RECOVERS = FIREARM_FIRES + 1;

void _begin(GameActor& actor, Task* task) {
    const bool isBurst = actor.attackButton == PLAYER_ACTOR_ATTACK_BUTTON_PRIMARY;
    beginFirearm(task, _gM93r);
    actor.stateTimer = 0;
    actor.actionValue = isBurst ? BURST_ROUNDS : 1;
    playerActorSetWeaponAttackFlags(task, 0, isBurst);
    actor.collisionBodies[GAME_ACTOR_BODY_WEAPON].flags |=
        WORLD_COLLISION_BODY_PROBE | WORLD_COLLISION_BODY_SINGLE_CONTACT;
}

} // namespace

void m93rAttackState(Task* task) {
    GameActor& actor = *gameActorOf(task);
    switch (actor.statePhase) {
    case FIREARM_READIES:
        _begin(actor, task);
        break;
    case FIREARM_AWAITS_POSE:
        awaitFirearmPose(actor);
        break;
    case FIREARM_FIRES:
        if (!stepBurst(task, _gM93r)) {
            actor.statePhase = M93R_RECOVERS;
        }
        break;
    case M93R_RECOVERS:
        if (const FirearmRecovery recovery = recoverFirearm(task)) {
            actor.attackControl.cooldownTicks = recovery == FIREARM_CUT_SHORT ? _gM93r.cooldown : s16{};
            playerActorFinishWeaponAttack(task);
        }
        break;
    }
}
