// What the heroine's attacks do to a glutton. The open mouth is soft; its hood bears almost all; the legs
// feel little, and call others.
#include "shared/creatures/glutton/glutton_hits.h"

#include "gameplay/combat/damage.h"
#include "gameplay/effects/effect.h"
#include "main/memory/random.h"
#include "shared/moves/contact.h"

#include <algorithm>

namespace glutton {

namespace {

// In these states a critical hit on the body has no special effect, and a hit on a leg calls no
// one.
constexpr u32 CALM = statesOf(BREATHES, WALKS, HOLDS_HER, CALLS, HEALS);

/// Where blood flies from what is hit.
void _splatter(GfxCoord& joint, s32 key) {
    static constexpr SVECTOR HEAVY = {0, -400, 600, 0};
    static constexpr SVECTOR LIGHT[] = {{0, 0, 900, 0}, {600, -200, 700, 0}, {-300, -800, 800, 0}};
    const s32 reaction = damageGetPlayerAttackReaction(key);
    const bool isHeavy =
        reaction == DAMAGE_PLAYER_REACTION_BUILDUP || reaction == DAMAGE_PLAYER_REACTION_BURST ||
        reaction == DAMAGE_PLAYER_REACTION_EXPLOSION || reaction == DAMAGE_PLAYER_REACTION_INCENDIARY;
    EffectSpawnArg size = {.coord = &joint, .spawnArgLo = 0x500, .spawnArgHi = 3};
    // A light hit draws one random number for its direction, a heavy one draws none.
    effectSpawnHit(damageGetPlayerAttackEffectId(key), &joint, isHeavy ? &HEAVY : &LIGHT[randomNext() % 3],
                   &size);
}

/// The hit with which all that is hit begins: how much it costs depends on her way to `from`, a point beside
/// the root.
CreatureHit _read(const Task* task, Work& glutton, const WorldCollisionContact& attack, GfxCoord& joint,
                  Region region, const VECTOR3& from) {
    _splatter(joint, attack.key);
    const auto pause = static_cast<s16>(damageGetPlayerAttackHitCooldown(attack.key));
    // Either one hit shuts out further ones everywhere, or only in the region that was struck.
    if (glutton.kind->pausesAll) {
        std::ranges::fill(glutton.cooldowns, pause);
    } else {
        glutton.cooldowns[region] = pause;
    }
    const VECTOR3 root = placeOf(rootOf(task).coord);
    return readHit(attack, distanceBetween(playerActorPlace(),
                                           {root.vx + from.vx, root.vy + from.vy, root.vz + from.vz}));
}

void _straightenNeck(Work& glutton) {
    // The swipe strikes along the neck's yaw, so a hit must not change it while that clip plays.
    // Otherwise yaw and goal are both cleared, and the neck is straight at once.
    if (!plays(glutton, CLIP_SWIPES)) {
        glutton.neckYaw = glutton.neckYawGoal = 0;
    }
}

void _flash(GfxCoord& joint, HitFlash color, const SVECTOR& at) {
    effectSpawn(EFFECT_CRITICAL_HIT, &joint, color, &at);
}

void _hitMouth(Enemy* enemy, Task* task, Work& glutton) {
    if (const WorldCollisionContact* const attack = findAttack(glutton.hits[HIT_MOUTH])) {
        CreatureHit hit = _read(task, glutton, *attack, partOf(task, MOUTH), REGION_MOUTH, {});
        // Its own flash is turned off because the mouth shows another one, at the neck, whenever
        // damage is done.
        rollCriticalHit(enemy, hit, nullptr, {.flash = HIT_FLASH_NONE});
        if (hit.damage) {
            _flash(partOf(task, NECK), HIT_FLASH_OPEN, glutton.kind->mouthFlash);
        }
        // Doubled after the critical roll, so the doubling applies to whatever damage the roll
        // leaves.
        hit.damage *= 2;
        applyHit(enemy, hit);
        _straightenNeck(glutton);
    }
    // Outside the condition, so it runs without a hit too, on each frame in which the mouth is not
    // in its cooldown.
    takeDamageOverTime(enemy);
}

bool _flinches(const Work& glutton, const CreatureHit& hit) {
    constexpr s32 CHANCE = 6; // one in
    const bool isBlast =
        hit.reaction == DAMAGE_PLAYER_REACTION_EXPLOSION || hit.reaction == DAMAGE_PLAYER_REACTION_BURST;
    // A buildup is always felt, a blast one time in six. The random number is drawn for blasts
    // only, and the kind has the last word.
    const bool isFelt =
        hit.reaction == DAMAGE_PLAYER_REACTION_BUILDUP || (isBlast && randomNext() % CHANCE == 0);
    return isFelt && glutton.kind->mayFlinch(glutton);
}

void _hitBody(Enemy* enemy, Task* task, Work& glutton) {
    static constexpr SVECTOR AHEAD = {0, 0, 1000, 0};
    const WorldCollisionContact* attack = findAttack(glutton.hits[HIT_SHUT_MOUTH]);
    // Must be chosen before `attack` falls back to the trunk, since a null here is what tells the
    // two apart. A hit on the shut mouth goes first.
    GfxCoord& joint = partOf(task, attack ? MOUTH : TRUNK);
    attack = attack ? attack : findAttack(glutton.hits[HIT_TRUNK]);
    if (!attack) {
        return;
    }
    CreatureHit hit = _read(task, glutton, *attack, joint, REGION_BODY, {});
    if (_flinches(glutton, hit)) {
        becomeAnew(glutton, DRAWS_BACK);
    }
    const bool isStun = hit.reaction == DAMAGE_PLAYER_REACTION_BUILDUP;
    // Rolled even in a calm state, where the result is not used, so the roll does not depend on
    // the state.
    const bool isCritical = damageRollCriticalHit(glutton.cover, static_cast<u32>(hit.key), 0);
    if (isCritical && !isIn(CALM, glutton.state)) {
        _flash(rootOf(glutton.cover->task), HIT_FLASH_CRITICAL, AHEAD);
        if (glutton.kind->mayFlinch(glutton)) {
            becomeAnew(glutton, DRAWS_BACK);
        }
        // The hood lets through criticals, fourfold, and stuns for kinds that feel them. A hit of
        // 10 costs 40 as a critical outside the calm states, and otherwise nothing.
        hit.damage *= 4;
    } else if (!isStun || !glutton.kind->feelsStuns) {
        hit.damage = 0;
    }
    applyHit(enemy, hit, glutton.cover);
    _straightenNeck(glutton);
}

bool _mayCall(const Work& glutton) {
    constexpr u32 BUSY = CALM | statesOf(DRAWS_BACK, SWIPES);
    return !isIn(BUSY, glutton.state) && !glutton.hold.isOn && glutton.kind->mayCall(glutton);
}

void _hitLeg(Enemy* enemy, Task* task, Work& glutton, Side side) {
    constexpr VECTOR3 FROM[] = {{-1311, 250, -607}, {1311, 250, -607}}; // by Side
    Enemy* const leg = glutton.legs[side];
    CreatureBody<5>* const hits = &glutton.hits[side == RIGHT ? HIT_RIGHT_LEG : HIT_LEFT_LEG];
    s32 joint = 0;
    // The first of the leg's three joints with a hit on it wins, and others struck in the same
    // frame are passed over. 3 means that none was hit.
    while (joint != 3 && !findAttack(hits[joint])) {
        joint++;
    }
    if (joint == 3) {
        return;
    }
    CreatureHit hit = _read(task, glutton, *findAttack(hits[joint]), partOf(leg->task, HIP + joint),
                            side == RIGHT ? REGION_RIGHT_LEG : REGION_LEFT_LEG, FROM[side]);
    const auto call = [&] {
        _flash(partOf(leg->task, HIP), HIT_FLASH_CRITICAL, glutton.kind->legFlash);
        become(glutton, CALLS);
    };
    s16& pool = glutton.legPools[side];
    const s16 fullPool = glutton.kind->legPools[side];
    // The roll stands before _mayCall so that it is made for every hit on a leg, whether or not a
    // call is possible.
    if (damageRollCriticalHit(leg, static_cast<u32>(hit.key), 0) && _mayCall(glutton)) {
        call();
        hit.damage *= 4;
        pool = glutton.kind->calmsLeft && side == LEFT ? fullPool : pool;
    }
    constexpr s32 SHARE = 6; // of what others would feel
    // A hit of 10 costs 1, and a critical raised to 40 costs 6. What would round down to nothing
    // still costs 1, but a hit without damage stays at 0.
    hit.damage = hit.damage ? std::max(hit.damage / SHARE, 1) : 0;
    applyHit(enemy, hit, leg);
    pool = static_cast<s16>(pool - hit.damage);
    // If it may not call now, the pool stays empty, and the next hit on this leg tries again. It
    // is filled up only with a call.
    if (pool <= 0 && _mayCall(glutton)) {
        call();
        pool = fullPool;
    }
    _straightenNeck(glutton);
}

} // namespace

// The order is body, mouth, right leg, left leg, and the random numbers follow it. Each cooldown
// is read when its turn comes, so for a kind that pauses all, a hit on the body can shut out the
// regions after it.
void takeHits(Enemy* enemy, Task* task, Work& glutton) {
    if (!isProtected(glutton.cooldowns[REGION_BODY])) {
        _hitBody(enemy, task, glutton);
    }
    if (!isProtected(glutton.cooldowns[REGION_MOUTH])) {
        _hitMouth(enemy, task, glutton);
    }
    for (const Side side : {RIGHT, LEFT}) {
        if (!isProtected(glutton.cooldowns[side == RIGHT ? REGION_RIGHT_LEG : REGION_LEFT_LEG])) {
            _hitLeg(enemy, task, glutton, side);
        }
    }
    // Copied after all regions are done, so that the parts end the frame with the same hp as the
    // trunk.
    if (glutton.kind->sharesHp) {
        for (Enemy* const part : {glutton.legs[RIGHT], glutton.legs[LEFT], glutton.cover}) {
            part->hp = enemy->hp;
        }
    }
}

} // namespace glutton
