// What hits do to a mossback: the more it has lost lately, the harder it takes the next one.
#include "actors/actor_01100/actor_01100.h"

#include "gameplay/combat/damage.h"
#include "main/models/angles.h"
#include "main/saves/savedata.h"
#include "shared/kit/joints.h"
#include "shared/moves/contact.h"

#include <cstdlib>

namespace actor_01100 {

namespace {

// A hit with this reaction counts as fire in _takeHit, as an incendiary one does, but its smoke
// comes from the 30 frames set in _react.
constexpr s32 REACTION_SCORCH = 5; // burns it nearly as well as fire does

// The order matters to no comparison here: the blows are tested by name, and BLOW_NONE tells
// _suffer that nothing was felt.
enum Blow : s32 { BLOW_NONE, BLOW_TWITCHES, BLOW_FLINCHES, BLOW_FELLS };

/// Its last hit smokes on.
void _smoke(Work& mossback) {
    // The test reads the count before it drops, so puffs come at 1, 9, 17 and so on. From 30 that
    // makes four pairs, at 25, 17, 9 and 1. At 0 the first test stops the count from going
    // negative.
    if (mossback.effectFrames > 0 && (mossback.effectFrames-- & 7) == 1) {
        for (s32 i = 0; i < 2; i++) {
            effectSpawnHit(mossback.effectKind, mossback.hits.effect.coord, nullptr, &mossback.hits.effect);
        }
    }
}

void _puff(const Task* task, s32 effect, u32 look) {
    effectSpawn(effect, &partOf(task, CHEST), static_cast<s32>(look), nullptr);
}
constexpr u32 POISON_PUFF = 0x11112200;

/// What poison takes in this frame.
s32 _sufferPoison(Enemy* enemy, const Task* task) {
    // The tick itself answers just whether it struck, so the amount is worked out from the hp on
    // either side of it.
    const s32 before = enemy->hp;
    if (!takeDamageOverTime(enemy)) {
        return 0;
    }
    _puff(task, EFFECT_HIT_PUFF, POISON_PUFF);
    return before - enemy->hp;
}

Blow _weigh(Work& mossback, s32 damage) {
    constexpr s32 HEAVY = 29, FLINCHES_FROM = 61, FALLS_FROM = 101;
    // The sum is held at INT16_MAX because a wrapped s16 would turn negative and make the worst
    // beating count as none.
    mossback.recentDamage = static_cast<s16>(std::min<s32>(mossback.recentDamage + damage, INT16_MAX));
    // The sum is tested for a fall before the single hit is looked at. Two hits of 60, two frames
    // apart, show both rules: the first flinches it, since 60 is at least 29; the second finds 58
    // left, makes 118 and fells it.
    return mossback.recentDamage >= FALLS_FROM                         ? BLOW_FELLS
           : damage >= HEAVY || mossback.recentDamage >= FLINCHES_FROM ? BLOW_FLINCHES
                                                                       : BLOW_TWITCHES;
}

/// What the attack leaves behind. True when it has just stunned it.
bool _react(Enemy* enemy, const Task* task, Work& mossback, const CreatureHit& hit) {
    constexpr u32 SMOKE = 0x80023300;
    // Read before startReaction, which can raise the flag; otherwise a stun that already ran would
    // pass for a new one and fell it again.
    const bool wasStunned = enemy->reactionFlags & ENEMY_REACTION_BUILDUP;
    switch (hit.reaction) {
    case DAMAGE_PLAYER_REACTION_POISON:
        _puff(task, EFFECT_HIT_PUFF, POISON_PUFF);
        break;
    case REACTION_SCORCH:
        mossback.effectFrames = 30;
        break;
    case DAMAGE_PLAYER_REACTION_INCENDIARY:
        _puff(task, EFFECT_SMOKE_PUFF, SMOKE);
        _puff(task, EFFECT_SMOKE_PUFF, SMOKE);
        break;
    }
    startReaction(enemy, hit);
    return !wasStunned && enemy->reactionFlags & ENEMY_REACTION_BUILDUP;
}

/// While it rests it feels all but powers twice. Fire hurts it more at any time.
Blow _takeHit(Enemy* enemy, Task* task, Work& mossback, const WorldCollisionContact& attack, s32 poison) {
    // This is a working copy: the changes to damage below reach the enemy when applyHit gets it.
    CreatureHit hit = readHit(enemy, attack);
    const bool isOpen = mossback.state == RESTS && !(hit.key & DAMAGE_PLAYER_ATTACK_ATTACHMENT);
    const bool isFire = hit.reaction == REACTION_SCORCH || hit.reaction == DAMAGE_PLAYER_REACTION_INCENDIARY;
    // The roll is given no flash, since the flash is picked further down, where being open or
    // burning outranks a critical hit.
    const bool isCritical =
        rollCriticalHit(enemy, hit, nullptr, {.flash = HIT_FLASH_NONE, .chance = isOpen ? 5 : 0});
    if (isOpen) {
        // Poison has already left the hp in _sufferPoison, so one more share doubles it. A hit of
        // 10 with poison 3 becomes 23, and with the 3 already gone it loses 26, twice 13.
        hit.damage = 2 * hit.damage + poison; // which has been taken once
    }
    Blow blow = BLOW_NONE;
    if (hit.damage > 0) {
        mossback.effectKind = damageGetPlayerAttackEffectId(hit.key);
        // Old smoke is stopped before _react, which may start 30 new frames; cleared after it, a
        // scorch would not smoke.
        mossback.effectFrames = 0;
        // The blow is weighed by what has been lost so far this frame, poison included. The extra
        // for fire comes later, so it costs hp but doesn't make it fall sooner.
        blow = _weigh(mossback, hit.damage + poison);
        // _react stands first because it must run even for one that is stunned already; the other
        // way round its reaction would be skipped.
        if (_react(enemy, task, mossback, hit) && mossback.state != IS_STUNNED) {
            blow = BLOW_FELLS;
        }
        if (isFire) {
            // Fire doubles a hit of 20 to 40. On an open one the 20 is 40 by now and half of that
            // is added, so it loses 60.
            hit.damage += isOpen ? hit.damage / 2 : hit.damage;
        }
        if (isOpen || isCritical) {
            const HitFlash flash = isOpen ? HIT_FLASH_OPEN : isFire ? HIT_FLASH_WEAKNESS : HIT_FLASH_CRITICAL;
            effectSpawn(EFFECT_CRITICAL_HIT, &partOf(task, CHEST), flash, nullptr);
        }
    }
    applyHit(enemy, hit);
    showHit(mossback.hits, hit, mossback.hits.effect.coord);
    // Kept for _die, which chooses the manner of death by it.
    mossback.lastReaction = hit.reaction;
    return blow;
}

// --- What it does then

void _throwOver(Work& mossback, State state) {
    // Its hands are dropped before the new state begins, so no thrown state starts with them still
    // in use.
    dropHands(mossback);
    mossback.mood = REACTING;
    mossback.become(state);
}

/// It falls first, and dies at the end of that. What blows it up doesn't wait.
void _die(Enemy* enemy, Task* task, Work& mossback) {
    constexpr s16 BURNS_FOR = 90;
    // In a place that reports the death, the battle reference is kept and the debt noted.
    // Elsewhere the reference and rewards go at once, at the start of the fall.
    if (isReportedHere()) {
        mossback.owesReport = true;
    } else {
        sceneReleaseBattleRefWithRewards(task, 0);
    }
    mossbackSound(enemy, task, SOUND_DIES);
    mossback.isFlinching = false;
    switch (mossback.lastReaction) {
    case DAMAGE_PLAYER_REACTION_BURST:
    case DAMAGE_PLAYER_REACTION_EXPLOSION:
        mossback.hasBurst = true;
        return _throwOver(mossback, LIES_DEAD);
    case DAMAGE_PLAYER_REACTION_INCENDIARY:
        mossback.burns = true;
        // This replaces the count _takeHit cleared. _smoke runs in sufferHits whether it lives or
        // not, so the body smokes on.
        mossback.effectFrames = BURNS_FOR;
        break;
    }
    // One in mid-fall is left to finish it; starting over would make it drop twice.
    if (mossback.pose != FALLS) {
        _throwOver(mossback, mossback.pose == RISES ? IS_FELLED_AGAIN : IS_FALLING);
    }
}

/// One that gets up is thrown down again, or doesn't mind.
void _answer(Enemy* enemy, const Task* task, Work& mossback, Blow blow) {
    mossbackSound(enemy, task, SOUND_HURT);
    if (mossback.pose == RISES) {
        if (blow != BLOW_TWITCHES) {
            _throwOver(mossback, IS_FELLED_AGAIN);
        }
    } else if (blow == BLOW_TWITCHES) {
        // A twitch plays beside the current state, which goes on undisturbed. A stronger blow ends
        // the twitch and changes the state.
        mossback.isFlinching = true;
        mossback.flinch.start(mossback.rig.context.sets, task,
                              mossback.bySide(CLIP_FLINCH_FRONT, CLIP_FLINCH_BACK));
    } else {
        mossback.isFlinching = false;
        _throwOver(mossback, blow == BLOW_FELLS ? IS_FALLING : IS_FLINCHING);
    }
}

/// True when it tells on it.
bool _suffer(Enemy* enemy, Task* task, Work& mossback, const WorldCollisionContact* attack) {
    const s32 poison = _sufferPoison(enemy, task);
    // Cleared each time so that a death by poison alone doesn't burst or burn because of an older
    // hit.
    mossback.lastReaction = DAMAGE_PLAYER_REACTION_NONE;
    // With an attack, poison is weighed together with it inside _takeHit; weighing it here too
    // would count it twice.
    Blow blow = attack   ? _takeHit(enemy, task, mossback, *attack, poison)
                : poison ? _weigh(mossback, poison)
                         : BLOW_NONE;
    if (blow == BLOW_NONE) {
        return false;
    }
    // Poison, or a hit it didn't see coming, makes even a light blow interrupt it.
    if (blow == BLOW_TWITCHES && (poison || mossback.mood == UNAWARE)) {
        blow = BLOW_FLINCHES;
    }
    // Poison has no direction, so without an attack the side of the last one stands. It is also
    // kept during a fall.
    if (attack && mossback.pose != FALLS) {
        const VECTOR3 from = playerActorPlace(attack->key);
        mossback.isHitFromBehind = std::abs(turnTo(rootOf(task), from)) > QUARTER_TURN;
    }
    // Death is tested first, so it wins over a stun or a fall. A stunned one just cries out, and
    // one that is falling has lost the hp but answers with nothing.
    if (enemy->hp <= 0) {
        _die(enemy, task, mossback);
    } else if (mossback.state == IS_STUNNED) {
        mossbackSound(enemy, task, SOUND_HURT);
    } else if (mossback.pose == FALLS) {
        return false;
    } else {
        _answer(enemy, task, mossback, blow);
    }
    return true;
}

} // namespace

// Meant to run once a frame, as the decay and the smoke count calls. Since _suffer is skipped at 0
// hp, a death is handled once and paid for once.
bool sufferHits(Enemy* enemy, Task* task, Work& mossback) {
    // One point is forgotten per call, so a loss of 60 is gone after 60 frames.
    mossback.recentDamage = std::max<s16>(mossback.recentDamage - 1, 0);
    _smoke(mossback);
    // Read before beginHits works on the same record. During the cooldown attacks are not looked
    // for, but poison still bites.
    const bool attacksCount = mossback.hits.cooldown == 0;
    beginHits(mossback.hits);
    const bool hasSuffered =
        enemy->hp > 0 && _suffer(enemy, task, mossback, attacksCount ? findAttack(mossback.chest) : nullptr);
    leaveWalls(task, mossback);
    // Contacts are emptied after findAttack has read them, or the next frame would meet the same
    // ones again.
    worldCollisionClearContacts(mossback.chest.contacts);
    worldCollisionClearContacts(mossback.left.hand.contacts);
    worldCollisionClearContacts(mossback.right.hand.contacts);
    if (enemy->reactionFlags & ENEMY_REACTION_BUILDUP) {
        isStunOver(enemy);
    }
    return hasSuffered;
}

void leaveWalls(Task* task, Work& mossback) {
    const bool isFrozen = gMcSaveData[0].state.actorsFrozen == 1;
    const bool isPushed = !isFrozen && pushOffWalls(rootOf(task), mossback.ground);
    // Counts frames in a row against a wall, stopping at 255 so that the u8 doesn't wrap to 0. One
    // free or frozen frame starts it over.
    mossback.blockedFrames = isPushed ? static_cast<u8>(std::min(mossback.blockedFrames + 1, 255)) : u8{0};
    worldCollisionClearContacts(mossback.ground.contacts);
}

} // namespace actor_01100
