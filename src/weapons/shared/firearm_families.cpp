/*
 * Two attack cycles, each a switch on the actor's statePhase that runs once a frame. Both ready
 * the weapon and wait for the pose through the shared firearm helpers, then part: one lets
 * stepBurst() count off a set number of rounds, the other loops through wait, hit and recover
 * while a button and the load allow. Both leave through endFirearm().
 */
#include "weapons/shared/firearm_families.h"

#include "gameplay/heroine/player_actor.h"
#include "gameplay/heroine/player_target.h"

namespace {

constexpr s16 BURST_ROUNDS = 3;
constexpr u16 BURST_RECOVERS = FIREARM_FIRES + 1;

void _beginBurst(GameActor& actor, Task* task, const Firearm& firearm) {
    beginFirearm(task, firearm);
    limitShot(actor);
    actor.rumblePosted = 0;
    actor.stateTimer = 0;
    // The count is settled here, before she has the pose: 3 for the first button, otherwise 1.
    actor.actionValue = actor.attackButton == PLAYER_ACTOR_ATTACK_BUTTON_PRIMARY ? BURST_ROUNDS : 1;
}

enum AutomaticPhase : u16 {
    AUTOMATIC_WAITS = FIREARM_FIRES + 1,
    AUTOMATIC_HITS,
    AUTOMATIC_RECOVERS,
};

// Goes back into the loop without beginFirearm(), so a further shot needs no new pose. With a
// burstInterval of 3 the timer reads 2, 1, 0, and the round goes off in the third frame after this
// one.
void _loadNext(GameActor& actor, Task* task, const Firearm& firearm) {
    actor.statePhase = AUTOMATIC_WAITS;
    actor.attackControl.cooldownTicks = 0;
    actor.rumblePosted = 0;
    actor.stateTimer = firearm.burstInterval;
    chooseFirearmKey(task, firearm); // she may have changed the button
}

} // namespace

void burstAttack(Task* task, const Firearm& firearm) {
    GameActor& actor = *gameActorOf(task);
    switch (actor.statePhase) {
    case FIREARM_READIES:
        _beginBurst(actor, task, firearm);
        break;
    case FIREARM_AWAITS_POSE:
        awaitFirearmPose(actor);
        break;
    case FIREARM_FIRES:
        if (!stepBurst(task, firearm)) {
            actor.statePhase = BURST_RECOVERS;
        }
        break;
    case BURST_RECOVERS:
        endFirearm(task, firearm);
        break;
    }
}

void automaticAttack(Task* task, const Firearm& firearm) {
    GameActor& actor = *gameActorOf(task);
    playerActorTrackLockTarget(task);
    switch (actor.statePhase) {
    case FIREARM_READIES:
        beginFirearm(task, firearm);
        limitShot(actor);
        break;
    case FIREARM_AWAITS_POSE:
        awaitFirearmPose(actor);
        break;
    case FIREARM_FIRES:
        _loadNext(actor, task, firearm);
        break;
    case AUTOMATIC_WAITS:
        if (--actor.stateTimer <= 0) {
            actor.statePhase = AUTOMATIC_HITS;
            fireRound(task, firearm);
            playerActorPlayChildSlotsWithBlend(task, PLAYER_ANIMATION_FIRE, 0, 2);
        }
        break;
    case AUTOMATIC_HITS:
        actor.statePhase = AUTOMATIC_RECOVERS;
        actor.attackCancelTicks = firearm.cancelTicks;
        resolveShot(task);
        [[fallthrough]];
    case AUTOMATIC_RECOVERS:
        // Reached in the very frame that resolves the shot, so a held button adds one frame to
        // burstInterval. The load asked for is the first button's, whichever is held.
        if (playerActorReadAttackButton(task) &&
            playerActorQueryWeaponLoads(PLAYER_ACTOR_ATTACK_BUTTON_PRIMARY)) {
            _loadNext(actor, task, firearm);
        } else {
            endFirearm(task, firearm);
        }
        break;
    }
}
