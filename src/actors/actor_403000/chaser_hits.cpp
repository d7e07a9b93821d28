// What the heroine's attacks do to the blizzard chaser, and the targets on the cavern's walls that burst
// beside it.
#include "actors/actor_403000/actor_403000.h"
#include "gameplay/combat/damage.h"
#include "gameplay/combat/object_fields.h"
#include "gameplay/scenes/scene.h"
#include "gameplay/scripts/script.h"
#include "main/memory/gameflags.h"
#include "main/memory/random.h"
#include "main/memory/story_flags.h"

#include <cstdlib>

namespace actor_403000 {

namespace {

// Turns the heroine's attacks, bursting wall targets and damage over time into lost health,
// changes of state and effects. takeHits is the way in: a blast goes before a direct hit, only one
// of the two is handled in a call, and damage over time follows if health is left. The chaser's
// state decides how it reacts, through the small predicates here, and those who ask about both
// test for down before firm. Health that reaches zero is put back to 1 where _cantDie holds;
// otherwise the chaser dissolves or is knocked down first.
bool _isRisingEarly(const Work& chaser) {
    // The bound is inclusive: on frame 17 of RISES it still counts as down, on frame 18 no longer.
    constexpr s16 VULNERABLE_FRAMES = 17;
    return chaser.state == RISES && chaser.frame <= VULNERABLE_FRAMES;
}
// IS_KNOCKED_DOWN is not among these, so callers for whom the fall itself matters must test for it
// separately.
bool _isDown(const Work& chaser) {
    return chaser.isIn(statesOf(IS_STUNNED, LIES, IS_HIT_DOWN)) || _isRisingEarly(chaser);
}
bool _isFalling(const Task* task, const Work& chaser) {
    return chaser.state == DROPS && isAboveHer(task);
}
/// Nothing throws it off its feet.
bool _isFirm(const Task* task, const Work& chaser) {
    return chaser.isIn(statesOf(HOLDS_DROPPED, LIES_IN_AMBUSH, IS_KNOCKED_DOWN)) || _isFalling(task, chaser);
}
/// As it hangs and falls, and while it has her: it mustn't take her along.
bool _cantDie(const Task* task, const Work& chaser) {
    return chaser.hold.isOn || chaser.isIn(statesOf(HOLDS_DROPPED, LIES_IN_AMBUSH)) ||
           _isFalling(task, chaser);
}

void _flinch(Work& chaser) {
    chaser.clips.mix(CLIP_HIT_FLINCH);
}
/// It stops waiting. Next time it looks the other way.
void _stir(Work& chaser) {
    // The order matters: with watchWay at 1 it patrols with 1 and keeps -1 for the next watch.
    // Negating first would send it off the other way.
    chaser.patrolWay = chaser.watchWay;
    chaser.watchWay = static_cast<RingWay>(-chaser.watchWay);
    chaser.restart(PATROLS);
}

// Leaves a downed or falling chaser alone. A waiting one is stirred without a flinch, and while
// the hold is on nothing happens.
void _takeLightHit(Work& chaser) {
    if (_isDown(chaser) || chaser.state == IS_KNOCKED_DOWN) {
        return;
    }
    if (chaser.isIn(statesOf(WATCHES, PROWLS))) {
        _stir(chaser);
    } else if (!chaser.hold.isOn) {
        _flinch(chaser);
    }
}

// Unlike a light hit, this restarts IS_HIT_DOWN on a downed chaser, and a waiting one both
// flinches and stirs.
void _takeHeavyHit(const Task* task, Work& chaser) {
    if (_isDown(chaser)) {
        chaser.restart(IS_HIT_DOWN);
    } else if (!_isFirm(task, chaser) && !chaser.hold.isOn) {
        _flinch(chaser);
        if (chaser.isIn(statesOf(WATCHES, PROWLS))) {
            _stir(chaser);
        }
    }
}

// Differs from _takeHeavyHit for a chaser on its feet, which is knocked down instead of flinching.
void _fell(const Task* task, Work& chaser) {
    if (_isDown(chaser)) {
        chaser.restart(IS_HIT_DOWN);
    } else if (!_isFirm(task, chaser) && !chaser.hold.isOn) {
        chaser.become(IS_KNOCKED_DOWN);
    }
}

void _react(Enemy* enemy, const Task* task, Work& chaser, s32 key) {
    const s32 reaction = damageGetPlayerAttackReaction(key);
    switch (reaction) {
    case DAMAGE_PLAYER_REACTION_STAGGER:
        takeReaction(enemy, ENEMY_REACTION_STAGGERED);
        _takeHeavyHit(task, chaser);
        break;
    case DAMAGE_PLAYER_REACTION_BUILDUP:
        // _fell makes nearly the same test, but the buildup itself must not start on a firm or
        // holding chaser either, so the guard stands around both calls.
        if (!chaser.hold.isOn && !_isFirm(task, chaser)) {
            damageStartEnemyBuildup(enemy, key, 0);
            _fell(task, chaser);
        }
        break;
    case DAMAGE_PLAYER_REACTION_POISON:
        damageTryStartEnemyDamageOverTime(enemy, key, 0);
        break;
    case DAMAGE_PLAYER_REACTION_BURST:
        _fell(task, chaser);
        break;
    default:
        // Depends on the order of the reaction values: those up to FLASH without a case of their
        // own count as light hits, and higher ones cause no reaction.
        if (reaction <= DAMAGE_PLAYER_REACTION_FLASH) {
            _takeLightHit(chaser);
        }
    }
}

// --- Where it shows, in two places at once

struct HitPlaces {
    // Both point into tables with static storage, so they stay valid after _choosePlaces returns.
    // The first gets the larger effect.
    const HitAnchor *first, *second;
};

/// Takes one random number, unless it came from the side.
HitPlaces _choosePlaces(s32 turn) {
    static constexpr const HitAnchors& UPRIGHT = HIT_ANCHORS_UPRIGHT;
    static constexpr HitAnchor BACK = {{-15, -50, 0, 0}, CHEST};
    // Partner of each front place, never the place itself: 0 goes with 3, 1 with 2, 2 with 0 and 3
    // with 1.
    constexpr u8 OTHERS[] = {3, 2, 0, 1};
    // Under 512 either way is the front. Exactly 512 and exactly 1536 still belong to the sides,
    // and anything beyond is the rear.
    if (std::abs(turn) < 512) {
        const s32 random = randomNext() & 3;
        return {&UPRIGHT.front[random], &UPRIGHT.front[OTHERS[random]]};
    }
    if (std::abs(turn) <= 1536) {
        const HitAnchor(&side)[2] = turn > 0 ? UPRIGHT.right : UPRIGHT.left;
        return {&side[1], &side[0]};
    }
    const bool isHigh = randomNext() & 2;
    return isHigh ? HitPlaces{&UPRIGHT.rear[0], &UPRIGHT.rear[1]} : HitPlaces{&UPRIGHT.rear[1], &BACK};
}

void _show(const Task* task, Work& chaser, s32 key, const HitAnchor& place, s16 size, s16 count) {
    GfxCoord& joint = partOf(task, place.joint);
    chaser.hitEffect = {.coord = &joint, .spawnArgLo = size, .spawnArgHi = count};
    effectSpawnHit(damageGetPlayerAttackEffectId(key), &joint, &place.at, &chaser.hitEffect);
}

// --- What comes of it

void _die(Work& chaser) {
    // Read before become() changes the state. A downed chaser dissolves at once and owes the room
    // its event; any other falls first, and _afterFall sets the debt when the fall ends.
    const bool isDown = _isDown(chaser);
    chaser.owesEvent |= isDown;
    chaser.become(isDown ? DISSOLVES : IS_KNOCKED_DOWN);
}

/// True when it has died.
bool _settle(Enemy* enemy, const Task* task, Work& chaser) {
    // Must come before the test below, so that a spared chaser takes the path of a mere hurt and
    // stays alive with 1 health.
    if (enemy->hp <= 0 && _cantDie(task, chaser)) {
        enemy->hp = 1;
    }
    if (enemy->hp > 0) {
        enemySound(enemy, SOUND_HURT, rootOf(task));
        return false;
    }
    const bool isBurnt = task->extra.tmd->texturePageOffset != 0;
    enemySound(enemy, isBurnt ? SOUND_DIES_BURNT : SOUND_DIES, rootOf(task));
    _die(chaser);
    return true;
}

void _takeHit(Enemy* enemy, const Task* task, Work& chaser, const WorldCollisionContact& contact) {
    constexpr u16 CHASER_COMMANDS = 0x109, COMMAND_HOLD_OFF = 3;
    // Noted before _react, which may stir the chaser out of WATCHES.
    chaser.wantsAmbush |= chaser.state == WATCHES;
    chaser.hitCooldown = static_cast<s16>(damageGetPlayerAttackHitCooldown(contact.key));
    // The reaction comes before the damage, so _settle judges the new state: a downed chaser in
    // IS_HIT_DOWN dissolves if the hit kills, while one just thrown into IS_KNOCKED_DOWN finishes
    // its fall.
    _react(enemy, task, chaser, contact.key);
    CreatureHit hit = readHit(enemy, contact);
    rollCriticalHit(enemy, hit, &partOf(task, CHEST));
    const HitPlaces places = _choosePlaces(contactTurn(rootOf(task), contact));
    _show(task, chaser, hit.key, *places.first, 0x500, 3);
    _show(task, chaser, hit.key, *places.second, 0x400, 2);
    chaser.clips.look = chaser.clips.lookTarget = 0;
    applyHit(enemy, hit);
    if (_settle(enemy, task, chaser)) {
        sceneCommandActors({.context = {.key = CHASER_COMMANDS}, .command = COMMAND_HOLD_OFF});
    }
}

// --- The targets

void _smoke(const Task* task, Work& chaser) {
    constexpr struct {
        // The remainder of smokeFrames at which a joint puffs, so each puffs once in 30 frames and
        // they take turns. Counting down from 160, joint 23 comes at 158, HIND at 150 and joint 11
        // at 139.
        u8 frame;
        s32 joint;
    } PUFFS[] = {{0, HIND}, {19, 11}, {8, 23}};
    constexpr s32 INTERVAL = 30;
    constexpr u32 LOOK = 0x800001FF;
    if (!chaser.smokeFrames) {
        return;
    }
    chaser.smokeFrames--;
    for (const auto& [frame, joint] : PUFFS) {
        if (chaser.smokeFrames % INTERVAL == frame) {
            effectSpawn(EFFECT_ADDITIVE_PUFF, &partOf(task, joint), LOOK, nullptr);
        }
    }
}

/// One that has burst since the last frame, and is near.
bool _isBlasted(const Task* task, Work& chaser) {
    constexpr struct { s16 x, z; } TARGETS[] = {{4550, 310}, {13670, 330}, {4340, 8710}, {13650, 8710}};
    constexpr s32 REACH = 3000;
    const s32 destroyed = gameFlagGetNibble(GAME_FLAG_MINE_CAVERN_TARGETS_DESTROYED);
    // Bit i stands for TARGETS[i]. With 0001 remembered and 0101 now, 0100 is left, which is the
    // third target.
    const s32 newOnes = destroyed & ~chaser.targetsDestroyed;
    // Stored whatever the distance, so a burst out of reach is used up and can't hurt the chaser
    // when it comes near later.
    chaser.targetsDestroyed = destroyed;
    for (s32 i = 0; i < 4; i++) {
        const auto& [x, z] = TARGETS[i];
        if (newOnes >> i & 1 && groundDistanceTo(rootOf(task), {x, 0, z}) < REACH) {
            return true;
        }
    }
    return false;
}

void _takeBlast(Enemy* enemy, const Task* task, Work& chaser) {
    constexpr s32 DAMAGE = 400, SMOKES_FOR = 160;
    constexpr s16 STANDS_FROM = 19;
    // Gives 160 to 191, which fits the u8.
    chaser.smokeFrames = static_cast<u8>(SMOKES_FOR + (randomNext() & 31));
    // Up to frame 18 of RISES a blast still throws it down again.
    const bool isUp = chaser.state == RISES && chaser.frame >= STANDS_FROM;
    const bool keepsItsFeet = chaser.hold.isOn || isUp || _isFalling(task, chaser) ||
                              chaser.isIn(statesOf(HOLDS_DROPPED, LIES_IN_AMBUSH, IS_STUNNED, LIES));
    if (!keepsItsFeet) {
        chaser.become(IS_KNOCKED_DOWN);
    }
    chaser.clips.look = chaser.clips.lookTarget = 0;
    hurtEnemy(enemy, DAMAGE);
    _settle(enemy, task, chaser);
}

// --- Poison and its like

void _suffer(Enemy* enemy, const Task* task, Work& chaser) {
    constexpr s32 BEARS = 4; // a quarter of it
    if (!takeDamageOverTime(enemy, BEARS)) {
        return;
    }
    if (enemy->hp <= 0 && _cantDie(task, chaser)) {
        enemy->hp = 1;
    }
    if (enemy->hp <= 0) {
        // Not the same set as _isDown: a chaser still falling dissolves at once, while one early
        // in RISES is knocked down first.
        const bool isDown = chaser.isIn(statesOf(IS_STUNNED, IS_KNOCKED_DOWN, LIES, IS_HIT_DOWN));
        chaser.owesEvent |= isDown;
        chaser.become(isDown ? DISSOLVES : IS_KNOCKED_DOWN);
    } else if (_isDown(chaser)) {
        chaser.restart(IS_HIT_DOWN);
    } else if (!_isFirm(task, chaser)) {
        _flinch(chaser);
    }
}

} // namespace

void takeHits(Enemy* enemy, Task* task, Work& chaser) {
    if (gPlayerStatus.hp <= 0 || enemy->hp <= 0) {
        return;
    }
    // While the cooldown protects it, smoke, blasts and damage over time wait as well.
    if (isProtected(chaser.hitCooldown)) {
        return;
    }
    const WorldCollisionContact* const hit = findAttack(chaser.torso, chaser.hind, chaser.neck, chaser.head);
    _smoke(task, chaser);
    if (_isBlasted(task, chaser)) {
        _takeBlast(enemy, task, chaser);
    } else if (hit) {
        _takeHit(enemy, task, chaser, *hit);
    }
    // Asked again because the blast or hit above may have killed it, and _suffer would then handle
    // the death a second time.
    if (enemy->hp > 0) {
        _suffer(enemy, task, chaser);
    }
}

} // namespace actor_403000
