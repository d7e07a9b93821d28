// What her attacks do to a stranger: they push it, hurt it, and end it.
#include "gameplay/combat/damage.h"
#include "main/models/angles.h"
#include "shared/creatures/stranger/stranger.h"
#include "shared/kit/joints.h"
#include "vantic/libgte.h"

#include <cstdlib>

namespace stranger {

namespace {

// Angles run to 4096 for a full turn, so this is about 113 degrees off its front: a hit square
// from the side, at 1024, doesn't count as from behind.
constexpr s32 BEHIND = 1281;
constexpr s32 BEHIND_FACTOR = 2;
constexpr s16 RECENT_FRAMES = 5;

// While one of these states lasts, a hit neither pushes it nor earns the double damage from
// behind.
bool _isDown(const StrangerWork& stranger) {
    return stranger.isIn(STRANGER_IS_STUNNED, STRANGER_RISES, STRANGER_RISES_FROM_FACE, STRANGER_LIES,
                         STRANGER_FALLS, STRANGER_FALLS_ON_FACE, STRANGER_FALLS_AGAIN,
                         STRANGER_FALLS_AGAIN_ON_FACE, STRANGER_IS_WOUNDED);
}

/// The turn from where it faces to where a hit came from. A power comes from where she stands.
s32 _turnTo(const Task* task, const WorldCollisionContact& contact) {
    if (contact.key & DAMAGE_PLAYER_ATTACK_ATTACHMENT) {
        return turnToHer(rootOf(task));
    }
    return contactTurn(rootOf(task), contact);
}

// `turn` points at the source of the hit, hence the minus signs. Sines are scaled by 4096, which
// the shift takes out: with a yaw of 0 in all and a distance of 100, t[2] falls by 100 and t[0]
// stays.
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
    if (stranger.isHoldingHer() && stranger.hold.isOn) {
        stranger.become(STRANGER_FALLS); // and lets her go
    }
    // A hit starts its approach afresh: the next dodge is again the wide first one, and
    // strangerTurnAround wants new laps before it attacks.
    stranger.laps = stranger.dodges = 0;
    const HitAnchor& anchor = hitAnchorFor(HIT_ANCHORS_UPRIGHT, turn);
    effectSpawnHit(damageGetPlayerAttackEffectId(contact.key), &partOf(task, anchor.joint), &anchor.at,
                   &stranger.hitEffect);
    stranger.clips.look = stranger.clips.lookTarget = 0;
    if (!_isDown(stranger)) {
        _pushAway(rootOf(task), turn, stranger.recentFrames > 0 ? kind.nextPush : kind.hitPush);
    }

    CreatureHit hit = readHit(enemy, contact);
    const bool isCritical = rollCriticalHit(enemy, hit, nullptr, {.flash = HIT_FLASH_NONE});
    HitFlash flash = isCritical ? HIT_FLASH_CRITICAL : HIT_FLASH_NONE;
    // The doubling comes after the critical roll and so multiplies whatever that left in
    // hit.damage. The flash for behind replaces the critical one, but not when the hit does no
    // damage.
    if (std::abs(turn) >= BEHIND && !_isDown(stranger)) {
        flash = hit.damage ? HIT_FLASH_BEHIND : flash;
        hit.damage *= BEHIND_FACTOR;
    }
    applyHit(enemy, hit);
    stranger.recentDamage = static_cast<s16>(stranger.recentDamage + hit.damage);
    if (flash != HIT_FLASH_NONE) {
        effectSpawn(EFFECT_CRITICAL_HIT, &partOf(task, STRANGER_CHEST), flash, nullptr);
    }
    if (stranger.state == STRANGER_SLEEPS) {
        strangerWakeUp(enemy);
    }
    // hp is read after applyHit, so the blow that kills plays the sound after hurtSound.
    enemySound(enemy, kind.hurtSound + (enemy->hp <= 0), rootOf(task));
    stranger.hitCooldown = static_cast<s16>(damageGetPlayerAttackHitCooldown(hit.key));
    return {hit.key, hit.reaction, turn, isCritical};
}

/// `hit` is null when something else has killed it.
void _die(StrangerWork& stranger, const StrangerHit* hit) {
    const StrangerKind& kind = *stranger.kind;
    if (hit && (hit->reaction == DAMAGE_PLAYER_REACTION_BURST ||
                (hit->reaction == DAMAGE_PLAYER_REACTION_EXPLOSION && !kind.survivesInOne))) {
        // A kind's own clips are numbered from STRANGER_CLIPS on, and the first ownRuns of them
        // are runs. With ownRuns 2, STRANGER_CLIPS and the one after it count as being on its way.
        // The clip is read before the state changes.
        const s32 clip = stranger.clips.main.clip, own = clip - STRANGER_CLIPS;
        const bool isOnItsWay =
            clip == STRANGER_WALK || clip == STRANGER_RUN || (own >= 0 && own < kind.ownRuns);
        stranger.become(isOnItsWay ? STRANGER_LEGS_WALK_ON : STRANGER_BURSTS);
    } else {
        // Every other death is left to the kind, whose function must cope with a null hit.
        kind.die(stranger, hit);
    }
}

} // namespace

void strangerTopple(StrangerWork& stranger, s32 turn) {
    const bool isFromBehind = stranger.kind->fallsOnFace && std::abs(turn) >= QUARTER_TURN;
    stranger.become(isFromBehind ? STRANGER_FALLS_ON_FACE : STRANGER_FALLS);
}

// A blow early in the rise throws it back the way it lay, whatever the turn. risesFor[0] is the
// limit for rising from its back, risesFor[1] for rising from its face.
void strangerFell(StrangerWork& stranger, s32 turn) {
    const StrangerKind& kind = *stranger.kind;
    if (stranger.state == STRANGER_RISES && stranger.timer < kind.risesFor[0]) {
        stranger.become(STRANGER_FALLS_AGAIN);
    } else if (stranger.state == STRANGER_RISES_FROM_FACE && stranger.timer < kind.risesFor[1]) {
        stranger.become(STRANGER_FALLS_AGAIN_ON_FACE);
    } else {
        strangerTopple(stranger, turn);
    }
}

void strangerBleed(const Task* task) {
    constexpr s32 WOUND = 0x1001; // as by this attack
    EffectSpawnArg look = {&partOf(task, STRANGER_HIPS), 512, 2};
    effectSpawnHit(damageGetPlayerAttackEffectId(WOUND), &partOf(task, STRANGER_HEAD), nullptr, &look);
}

// Protection ends the call early, so during it neither recentFrames runs down nor damage over time
// is taken.
void strangerTakeHits(Enemy* enemy, Task* task, StrangerWork& stranger) {
    if (isProtected(stranger.hitCooldown)) {
        return;
    }
    // What is hidden can't fall: the battle would never end.
    if (stranger.isDead || stranger.state == STRANGER_IS_HIDDEN) {
        return;
    }
    StrangerHit hit;
    const WorldCollisionContact* const attack =
        stranger.kind->feetTakeHits ? findAttack(stranger.body, stranger.feet) : findAttack(stranger.body);
    if (attack) {
        hit = _takeHit(enemy, task, stranger, *attack);
        stranger.kind->takeHit(enemy, stranger, hit);
        // The next five unprotected frames count as a series: a hit in them gets nextPush instead
        // of hitPush. Once they have passed without one, the following quiet frame clears
        // recentDamage.
        stranger.recentFrames = RECENT_FRAMES;
    } else if (stranger.recentFrames > 0) {
        stranger.recentFrames--;
    } else {
        stranger.recentDamage = 0;
    }
    const bool isSuffering = takeDamageOverTime(enemy);
    if (isSuffering) {
        stranger.kind->suffer(stranger);
    }
    // Low hp alone doesn't kill here: an attack or damage over time must have come in this very
    // frame. isDead then turns later calls away above, so _die runs once. It comes after takeHit
    // and suffer, so its choice of state is made last.
    if (enemy->hp <= 0 && (attack || isSuffering)) {
        stranger.isDead = true;
        // `hit` is filled in only when there was an attack, so it must not be passed on otherwise.
        _die(stranger, attack ? &hit : nullptr);
    }
}

} // namespace stranger
