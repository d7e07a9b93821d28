// What hits do to a cloaked golem. It flinches and is gone, or flickers where all can see it; with a tenth of
// its hit points left it falls for good.
#include "gameplay/combat/damage.h"
#include "main/memory/random.h"
#include "shared/creatures/cloaked_golem/cloaked_golem.h"

#include <algorithm>

namespace cloaked_golem {

using namespace golem;

namespace {

/// Steps of whatever it does about a hit.
enum ReactionStep : s16 { REACTION_BEGINS, REACTION_LASTS };

// A decoy only notes that it was hit and loses no hit points. Otherwise the hit is applied first
// and the reaction chosen last, because react() goes by the hit points that are left.
void _takeHit(Enemy* enemy, const Task* task, Work& golem, const WorldCollisionContact& contact) {
    constexpr SVECTOR FRONT = {0, 0, 200, 0}, BACK = {0, 0, -150, 0};
    if (golem.isDecoy) {
        golem.decoyIsTorn = true;
        return;
    }
    golem.hitFromAhead = isHitFromAhead(enemy, contact.key);
    CreatureHit hit = readHit(enemy, contact);
    golemMultiplyHit(enemy, task, hit);
    applyHit(enemy, hit);
    s32 damage = golem.attackDamage + hit.damage;
    switch (hit.reaction) {
    case DAMAGE_PLAYER_REACTION_STAGGER:
    case DAMAGE_PLAYER_REACTION_BUILDUP:
        // Such a hit makes the cloak fail only from NOT_EXPOSED. After the flinch the state is
        // WAS_EXPOSED, so another one doesn't do it again.
        if (golem.exposed == NOT_EXPOSED) {
            golem.exposed = IS_EXPOSED;
            golem.cloak.fail();
        }
        break;
    case DAMAGE_PLAYER_REACTION_FLASH:
        // Adds the whole threshold of _breakChargeOff, so a single flash stops a charge however
        // little it hurts.
        damage += golem.kind->breaksCharge;
        break;
    }
    // Summed in 32 bits and capped, since a wrapped sum would be negative and break nothing off:
    // 32000 + 1000 is kept as 32767.
    golem.attackDamage = static_cast<s16>(std::min<s32>(damage, INT16_MAX));
    showHit(golem.hits, hit, &partOf(task, GOLEM_CHEST), golem.hitFromAhead ? &FRONT : &BACK);
    if (golem.cloak.isFailing()) {
        golem.cloak.tint = TINT_FLASH;
    }
    if (golem.holdState == HOLD_LASTS) {
        golem.holdBreak = BREAK_BY_HIT; // first it lets her go
    } else {
        react(enemy, golem, hit.damage);
    }
}

/// It is gone meanwhile, unless its cloak has failed.
void _flinch(const Enemy* enemy, const Task* task, Work& golem, Clip clip) {
    golem.rig.clip = clip;
    golem.step = REACTION_LASTS;
    golem.gait.stand();
    if (golem.exposed != IS_EXPOSED) {
        vanish(enemy, task, golem, 30, 15);
    }
}
// Whoever was exposed stays in sight and recovers, and the exposure is used up. Otherwise it has
// vanished during the flinch and can wait for its next turn at once.
void _flinchUntil(Work& golem, s16 frame) {
    if (golem.rig.frame < frame) {
        return;
    }
    if (golem.exposed == IS_EXPOSED) {
        golem.exposed = WAS_EXPOSED;
        golem.enter(RECOVERS);
    } else {
        golem.enter(WAITS);
    }
}

} // namespace

// Contacts are read twice, for her touching the decoy and for hits, so they are cleared only after
// both.
void takeContacts(Enemy* enemy, Task* task, Work& golem) {
    golemGiveWay(task, golem);
    if (golem.hits.cooldown == 1) { // it is over now
        golem.hits.cooldown = 0;
        showBody(golem);
    }
    if (golem.isDecoy &&
        worldCollisionCountContactsByKind(golem.hurt.contacts, WORLD_COLLISION_KIND_PLAYER << 16)) {
        golem.decoyIsTorn = true;
    }
    takeHits(golem.hits, golem.hurt,
             [&](const WorldCollisionContact& contact) { _takeHit(enemy, task, golem, contact); });
    worldCollisionClearContacts(golem.hurt.contacts);
    landsOnce(golem.strike);
}

// A fall comes before all else, so even an attack doesn't hold it up. With 500 hit points it falls
// at 49, not at 50. Above that, an attacking golem that isn't exposed carries on, and any other
// recoils from 80 damage and staggers from less.
void react(const Enemy* enemy, Work& golem, s32 damage) {
    constexpr s32 HEAVY = 80;
    if (enemy->hp <= 0) {
        cutOff(golem.appearSound);
        cutOff(golem.vanishSound);
    }
    if (enemy->hp < enemy->hpMax / 10) {
        // Entering LIES again would start the fall anew. lie() looks at the hit points itself and
        // so notices a deadly hit.
        if (golem.isFalling()) {
            return;
        }
        golem.enter(LIES);
        golemLieDown(golem);
    } else if (golem.isAttacking && golem.exposed == NOT_EXPOSED) {
        return;
    } else {
        golem.enter(damage >= HEAVY ? RECOILS : STAGGERS);
    }
    golem.isAttacking = false;
    setBodyOn(golem.strike.body, false);
}

void stagger(Enemy* enemy, Task* task, Work& golem) {
    constexpr s16 FRAMES = 55;
    if (golem.step == REACTION_BEGINS) {
        _flinch(enemy, task, golem, CLIP_STAGGER);
    } else {
        _flinchUntil(golem, FRAMES);
    }
}

void recoil(Enemy* enemy, Task* task, Work& golem) {
    constexpr s16 FRAMES_FRONT = 80, FRAMES_BEHIND = 59;
    if (golem.step == REACTION_BEGINS) {
        _flinch(enemy, task, golem, golem.hitFromAhead ? CLIP_RECOIL_FRONT : CLIP_RECOIL_BEHIND);
    } else {
        // Goes by the clip chosen at the start and not by hitFromAhead, which another hit may have
        // changed since.
        _flinchUntil(golem, golem.rig.clip == CLIP_RECOIL_FRONT ? FRAMES_FRONT : FRAMES_BEHIND);
    }
}

// It stays in sight for recoverFrames and up to 31 frames more, then vanishes while it already
// waits.
void recover(Enemy* enemy, Task* task, Work& golem) {
    if (golem.step == REACTION_BEGINS) {
        golem.rig.clip = CLIP_RECOVER;
        golem.step = REACTION_LASTS;
        golem.timer = static_cast<s16>((randomNext() & 31) + golem.kind->recoverFrames);
        showBody(golem);
    } else if (--golem.timer <= 0) {
        golem.enter(WAITS);
        vanish(enemy, task, golem, 10, 5);
    }
}

// The cloak is dealt with before golemLie, by the step this frame starts with. A dying golem's
// cloak opens; one that goes down alive has its cloak fail instead.
void lie(Enemy* enemy, Task* task, Work& golem) {
    const bool dies = enemy->hp <= 0;
    if (golem.lyingStep == GOLEM_GOES_DOWN) {
        if (dies) {
            golem.cloak.change(CLOAK_OPENS, 20, 10);
        } else {
            golem.cloak.fail();
        }
    } else if (golem.lyingStep == GOLEM_IS_HIT && dies) {
        golem.cloak.change(CLOAK_OPENS, 10, 5);
    }
    if (!golemLie(enemy, task, golem)) {
        task->state = TASK_LIES_DEAD;
    }
}

} // namespace cloaked_golem
