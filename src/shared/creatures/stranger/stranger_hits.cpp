// What her attacks do to a stranger: they push it, hurt it, and end it.
#include "gameplay/combat/damage.h"
#include "shared/actor/joints.h"
#include "shared/creatures/stranger/stranger.h"
#include "vantic/libgte.h"

#include <cstdlib>

namespace stranger {

namespace {

constexpr s32 BEHIND = 1281;
constexpr s32 CRITICAL_FACTOR = 4, BEHIND_FACTOR = 2;
constexpr s32 NO_FLASH = -1, FLASH_CRITICAL = 0, FLASH_BEHIND = 4;
constexpr s16 RECENT_FRAMES = 5;
constexpr s16 EARLY_RISE = 12; // until then it falls again out of its rise

bool _isDown(const StrangerWork& stranger) {
    return stranger.isIn(STRANGER_IS_STUNNED, STRANGER_RISES, STRANGER_LIES, STRANGER_FALLS,
                         STRANGER_FALLS_AGAIN);
}

/// From where it faces to where that came from. A power comes from where she stands.
s32 _turnTo(const Task* task, const WorldCollisionContact& contact) {
    if (contact.key & DAMAGE_PLAYER_ATTACK_ATTACHMENT) {
        return turnTo(rootOf(task), playerActorPlace());
    }
    const MATRIX& root = rootOf(task).workm;
    return yawDifference(headingOf(root), ratan2(contact.point.vx - root.t[0], contact.point.vz - root.t[2]));
}

void _pushAway(GfxCoord& root, s32 turn, s32 distance) {
    const s32 yaw = headingOf(root.coord) + turn;
    root.coord.t[0] -= rsin(yaw) * distance >> 12;
    root.coord.t[2] -= rcos(yaw) * distance >> 12;
    root.composeStamp = 0;
}

/// Replays depend on the order: where it shows, the damage, the chance of four times as much.
StrangerHit _takeHit(Enemy* enemy, Task* task, StrangerWork& stranger, const WorldCollisionContact& contact) {
    const StrangerKind& kind = *stranger.kind;
    const s32 turn = _turnTo(task, contact);
    stranger.laps = stranger.dodges = 0;
    const HitAnchor& anchor = hitAnchorFor(HIT_ANCHORS_UPRIGHT, turn);
    effectSpawnHit(damageGetPlayerAttackEffectId(contact.key), &partOf(task, anchor.joint), &anchor.at,
                   &stranger.hitEffect);
    stranger.clips.look = stranger.clips.lookTarget = 0;
    if (!_isDown(stranger)) {
        _pushAway(rootOf(task), turn, stranger.recentFrames > 0 ? kind.nextPush : kind.hitPush);
    }

    CreatureHit hit = readHit(enemy, contact);
    const bool isCritical = damageRollCriticalHit(enemy, hit.key, 0);
    s32 flash = NO_FLASH;
    if (isCritical) {
        hit.damage *= CRITICAL_FACTOR;
        flash = FLASH_CRITICAL;
    }
    if (std::abs(turn) >= BEHIND && !_isDown(stranger)) {
        flash = hit.damage ? FLASH_BEHIND : flash;
        hit.damage *= BEHIND_FACTOR;
    }
    applyHit(enemy, hit);
    stranger.recentDamage = static_cast<s16>(stranger.recentDamage + hit.damage);
    if (flash != NO_FLASH) {
        effectSpawn(EFFECT_CRITICAL_HIT, &partOf(task, STRANGER_CHEST), flash, nullptr);
    }
    enemySound(enemy, enemy->hp > 0 ? STRANGER_SOUND_HURT : STRANGER_SOUND_DIES, rootOf(task));
    stranger.hitCooldown = static_cast<s16>(damageGetPlayerAttackHitCooldown(hit.key));
    return {hit.key, hit.reaction, turn, isCritical};
}

/// `hit` is null when something else has killed it.
void _die(StrangerWork& stranger, const StrangerHit* hit) {
    if (hit && (hit->reaction == DAMAGE_PLAYER_REACTION_BURST ||
                hit->reaction == DAMAGE_PLAYER_REACTION_EXPLOSION)) {
        const s16 clip = stranger.clips.main.clip;
        stranger.become(clip == STRANGER_WALK || clip == STRANGER_RUN ? STRANGER_LEGS_WALK_ON
                                                                      : STRANGER_BURSTS);
    } else if (hit && stranger.state == STRANGER_IS_STUNNED) {
        stranger.become(stranger.kind->diesStunned);
    } else if (!stranger.isIn(STRANGER_LIES, STRANGER_FALLS, STRANGER_FALLS_AGAIN)) {
        strangerFell(stranger);
    }
}

} // namespace

void strangerFell(StrangerWork& stranger) {
    const bool risesEarly = stranger.state == STRANGER_RISES && stranger.timer < EARLY_RISE;
    stranger.become(risesEarly ? STRANGER_FALLS_AGAIN : STRANGER_FALLS);
}

void strangerTakeHits(Enemy* enemy, Task* task, StrangerWork& stranger) {
    if (stranger.hitCooldown > 0) {
        stranger.hitCooldown--;
        return;
    }
    if (enemy->hp <= 0) {
        return;
    }
    StrangerHit hit;
    const WorldCollisionContact* const attack = findAttack(stranger.body);
    if (attack) {
        hit = _takeHit(enemy, task, stranger, *attack);
        stranger.kind->takeHit(enemy, stranger, hit);
        stranger.recentFrames = RECENT_FRAMES;
    } else if (stranger.recentFrames > 0) {
        stranger.recentFrames--;
    } else {
        stranger.recentDamage = 0;
    }
    // What is hidden can't fall: the battle would never end.
    if (stranger.state != STRANGER_IS_HIDDEN && takeDamageOverTime(enemy)) {
        stranger.kind->suffer(stranger);
    }
    if (enemy->hp <= 0) {
        _die(stranger, attack ? &hit : nullptr);
    }
}

} // namespace stranger
