// What hits do to the flying boss and to its double.
#include "actors/actor_403600/flying_boss.h"
#include "gameplay/combat/damage.h"
#include "gameplay/combat/object_fields.h"
#include "gameplay/effects/effect.h"
#include "gameplay/heroine/player_status.h"
#include "main/memory/random.h"
#include "main/sound/sound.h"
#include "main/tasks/session.h"
#include "shared/kit/joints.h"

#include <algorithm>

namespace actor_403600 {

namespace {

constexpr SVECTOR STRUCK_AT = {0, -500, 200, 0};

/// She aims at what hangs over her, so the distance counts from there.
CreatureHit _read(const Flyer& flyer, const WorldCollisionContact& attack) {
    constexpr s32 OVER_HER = 2000;
    VECTOR3 from = playerActorPlace(attack.key);
    from.vy -= OVER_HER;
    return readHit(attack, distanceTo(flyer.frame, from));
}

bool _isStruckFromBehind(const Flyer& flyer) {
    return std::abs(turnTo(flyer.frame, playerActorPlace())) > QUARTER_TURN;
}

/// Twice from behind, and it drifts the other way.
void _flinch(Flyer& flyer) {
    // 128, 160, 192 or 224.
    const s16 nod = static_cast<s16>(128 + (randomNext() & 3) * 32);
    const bool isFromBehind = _isStruckFromBehind(flyer);
    flyer.nod = isFromBehind ? static_cast<s16>(-nod) : nod;
    // _takeHit calls this after _recoil, so a fresh recoil is turned round too. A hit too weak for
    // a new one turns round what is left of the last.
    flyer.recoil = isFromBehind ? static_cast<s16>(-flyer.recoil) : flyer.recoil;
}

void _recoil(Boss& boss, s32 damage) {
    constexpr struct {
        s16 damage, speed, holds;
    } RECOILS[] = {{120, 50, 15}, {100, 40, 15}, {80, 30, 15}, {60, 20, 10}, {40, 10, 5}};
    // The rows fall in damage and the first match wins, so their order matters: 90 takes the row
    // of 80, with speed 30 for 15 holds. Below 40 the present recoil stays.
    const auto* const recoil =
        std::ranges::find_if(RECOILS, [damage](const auto& row) { return damage >= row.damage; });
    if (boss.mode == FIGHTS && recoil != std::end(RECOILS)) {
        boss.recoil = recoil->speed;
        boss.recoilHolds = recoil->holds;
    }
}

// --- It turns pale

void _weaken(Enemy* enemy, Boss& boss) {
    // It closes even when the test below refuses. That test keeps a boss who is already weak,
    // below the floor or defeated from starting over.
    boss.isOpen = false;
    if (boss.weakness == NOT_WEAK && !boss.isBelow && !boss.isDefeated) {
        boss.weakFrames = 0;
        become(boss, WEAKENS);
        boss.rig.restart(CLIP_STAGGERS);
        takeReaction(enemy, ENEMY_REACTION_STAGGERED);
    }
}
void _weakenIfNearlyDead(Enemy* enemy, Boss& boss) {
    // Judged by the hit points before the present hit, as _takeHit takes the damage off only after
    // _react. The division rounds down: with 3505 at most, it begins at 349.
    if (enemy->hp < enemy->hpMax / 10) {
        _weaken(enemy, boss);
    }
}

void _freeze(Boss& boss) {
    constexpr s16 BREAKS_DRAIN = 200, FRAMES = 70, FOLDED = 29;
    // Half of the cold hits do nothing here.
    if (!(randomNext() & 1)) {
        return;
    }
    // Counts as 200 damage taken whatever clip is playing; being frozen also needs a folding or
    // unfolding clip at frame 29 or earlier.
    boss.damageTaken = BREAKS_DRAIN;
    if (boss.plays(CLIP_FOLDS) || boss.plays(CLIP_UNFOLDS)) {
        boss.isOpen = false;
        if (boss.rig.frame <= FOLDED) {
            become(boss, IS_FROZEN);
            boss.stunFrames = FRAMES;
        }
    }
}

void _react(Enemy* enemy, Boss& boss, const CreatureHit& hit) {
    constexpr s32 IS_COLD = 8, ONE_IN = 10;
    constexpr s16 CAN_BE_POISONED_FROM = 501;
    switch (hit.reaction) {
    case DAMAGE_PLAYER_REACTION_STAGGER:
    case DAMAGE_PLAYER_REACTION_BURST:
        // Only an open boss is staggered, and that closes her, so she has to open again before the
        // next stagger. One time in ten she weakens as well.
        if (boss.isOpen) {
            damageStartEnemyStagger(enemy);
            boss.isOpen = false;
            if (randomNext() % ONE_IN == 0) {
                _weaken(enemy, boss);
            }
        }
        return _weakenIfNearlyDead(enemy, boss);
    case DAMAGE_PLAYER_REACTION_EXPLOSION:
    case DAMAGE_PLAYER_REACTION_INCENDIARY:
    case DAMAGE_PLAYER_REACTION_FLASH:
        return _weakenIfNearlyDead(enemy, boss);
    case DAMAGE_PLAYER_REACTION_BUILDUP:
        if (!boss.isDiving) {
            boss.isOpen = false;
            damageStartEnemyBuildup(enemy, hit.key, 0);
        }
        return;
    case DAMAGE_PLAYER_REACTION_POISON:
        if (!boss.isDiving && enemy->hp >= CAN_BE_POISONED_FROM) {
            damageTryStartEnemyDamageOverTime(enemy, hit.key, 0);
        }
        // Tested apart from the poison, so cold can freeze her even when she can't be poisoned.
        if (hit.key & IS_COLD) {
            _freeze(boss);
        }
        return;
    }
}

/// Powers that bring it down in the middle of a dive.
bool _stopsDive(s32 key) {
    constexpr s32 POWERS[] = {0x28003, 0x28006, 0x2800F};
    return std::ranges::count(POWERS, key) != 0;
}

// The order matters: the damage is doubled before it is taken off, chooses the recoil and is added
// to damageTaken, and _react runs while the boss still has the hit points from before.
void _takeHit(Enemy* enemy, Task* task, Boss& boss, const WorldCollisionContact& attack) {
    constexpr s16 OPEN_FOR = 200; // hit points
    GfxCoord* const middle = &partOf(task, MIDDLE);
    CreatureHit hit = _read(boss, attack);
    rollCriticalHit(enemy, hit, middle, {.flash = boss.isOpen ? HIT_FLASH_NONE : HIT_FLASH_CRITICAL});
    if (boss.isOpen) {
        multiplyHit(hit, 2, HIT_FLASH_OPEN, middle);
        // Looks at the damage before this hit. With 150 taken, a hit of 60 counts as 120 and makes
        // 270, yet this test leaves her open; the next hit is still doubled and closes her.
        boss.isOpen = boss.damageTaken <= OPEN_FOR;
    }
    _react(enemy, boss, hit);
    if (boss.isVulnerable && _stopsDive(hit.key)) {
        _weaken(enemy, boss);
    }
    damageAccumulateLifeDrainHp(enemy, hit.key, hit.damage, 0);
    hurtBoss(enemy, task, boss, hit.damage);
    _recoil(boss, hit.damage);
    // Held at the largest s16, so the sum can't turn negative.
    boss.damageTaken = static_cast<s16>(std::min(boss.damageTaken + hit.damage, 0x7FFF));
    if (enemy->hp > 0) {
        showHit(boss.hits, hit, &boss.frame, &STRUCK_AT);
    }
    _flinch(boss);
}

void _giveWay(Boss& boss) {
    WorldCollisionDelta push = {};
    // The contacts must still be there, so takeHitsOfBoss calls this before it clears them. Only
    // the whole units of the push are added.
    if (!boss.passesWalls && worldCollisionResolvePushback(boss.hit.contacts, &push, 4, nullptr)) {
        s32(&place)[3] = boss.frame.coord.t;
        place[0] += push.fixed.vx.parts.whole;
        place[1] += push.fixed.vy.parts.whole;
        place[2] += push.fixed.vz.parts.whole;
    }
}

// Undoes whatever the fight has under way: the double, the victim she holds, the draining, the
// recharging sound and the whiteout. hurtBoss leaves a defeated boss alone, so this doesn't run
// twice through it.
void _die(Enemy* enemy, Boss& boss) {
    endDouble(boss.summoned);
    boss.summoned = {};
    roomEffectRequestCancelCy();
    gGameSession->eventState = 1;
    letHerGo(boss.victim);
    reset(boss);
    wear(SKIN_NORMAL);
    stopDraining(boss);
    sndEvtRequestScriptStop(SOUND_RECHARGES, 20);
    worldTargetDisableNodeLockOn(&enemy->node);
    boss.whiteout = 0;
    boss.isDefeated = true;
    boss.cutsToClip = true;
    boss.play(CLIP_HANGS);
    become(boss, DIES);
}

} // namespace

void hurtBoss(Enemy* enemy, Task*, Boss& boss, s32 damage) {
    constexpr s16 OUTLIVES_HER_WITH = 10;
    if (boss.isDefeated) {
        return;
    }
    hurtEnemy(enemy, damage);
    if (enemy->hp > 0) {
        return;
    }
    // If the player has no hit points left either, the boss stays alive with 10, so that both
    // don't fall together.
    if (gPlayerStatus.hp <= 0) {
        enemy->hp = OUTLIVES_HER_WITH;
    } else {
        _die(enemy, boss);
    }
}

void takeHitsOfBoss(Enemy* enemy, Task* task, Boss& boss) {
    _giveWay(boss);
    takeHits(boss.hits, boss.hit, [&](const WorldCollisionContact& attack) {
        _takeHit(enemy, task, boss, attack);
        return boss.isDefeated;
    });
    worldCollisionClearContacts(boss.hit.contacts);
    landsOnce(boss.strike);
    if (enemy->hp <= 0) {
        // Damage of 0 takes nothing more but goes through the same end as a hit, including the
        // case where the player is dead. If a hit above has already defeated her, it returns at
        // once.
        hurtBoss(enemy, task, boss, 0); // something else has taken the last of it
    }
}

void takeHitsOfDouble(Enemy* enemy, Task* task, Flyer& flyer) {
    constexpr s32 DISSOLVES = 8, ALL = 999;
    takeHits(flyer.hits, flyer.hit, [&](const WorldCollisionContact& attack) {
        GfxCoord* const middle = &partOf(task, MIDDLE);
        CreatureHit hit = _read(flyer, attack);
        rollCriticalHit(enemy, hit, middle);
        // The bit test binds before the &&. One such hit in four takes 999, more than the 350 the
        // double starts with, and skips the normal damage, cooldown and flinch.
        if (hit.key & DISSOLVES && (randomNext() & 3) == 0) {
            effectSpawn(EFFECT_CRITICAL_HIT, middle, HIT_FLASH_OPEN, nullptr);
            hurtEnemy(enemy, ALL);
        } else {
            applyHit(enemy, hit);
            // The longer cooldown wins, so a quick attack can't shorten one that is still running.
            flyer.hits.cooldown =
                std::max(flyer.hits.cooldown, static_cast<s16>(damageGetPlayerAttackHitCooldown(hit.key)));
            _flinch(flyer);
        }
        // _live reads this right after the hits and lets the double sink; returning it also tells
        // takeHits that it is defeated.
        flyer.isDefeated = enemy->hp <= 0;
        return flyer.isDefeated;
    });
    worldCollisionClearContacts(flyer.hit.contacts);
    landsOnce(flyer.strike);
}

} // namespace actor_403600
