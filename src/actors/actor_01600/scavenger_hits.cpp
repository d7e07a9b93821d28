// What hits do to a scavenger, and how it dies.
#include "actors/actor_01600/actor_01600.h"

#include "gameplay/combat/damage.h"
#include "gameplay/combat/object_fields.h"
#include "main/memory/random.h"
#include "port/assets/asset_rows.h"

namespace actor_01600 {

namespace {

// Turns contacts and lasting effects into new states, and plays the death. Each frame
// sufferReactions acts on flags raised earlier, then sufferHits reads new contacts, takes off
// health and may raise flags for the next frame. _checkLife sets isDead once, after which further
// hits are ignored and the task goes over to die when the body is on the ground. die follows
// deathStep from the fall through the sinking to the report and the removal.
CY_MODEL("actor_101600", _gScavengerBurstHead, 1);
CY_MODEL("actor_101600", _gScavengerBurstLeg, 1);
CY_MODEL("actor_101600", _gScavengerBurstEar, 1);

constexpr s32 REACTION_SCORCH = 5;
// From this damage on a hit staggers it, whatever its reaction.
constexpr s32 HEAVY_DAMAGE = 40;
constexpr s8 FAST = 20; // a clip's rate

// Leaves out STAGGERS, which callers test on its own where it matters.
bool _isDown(const Work& scavenger) {
    return scavenger.state == IS_STUNNED || scavenger.state == IS_FLOORED;
}

} // namespace

// --- It bursts

void burst(Task* task, Work& scavenger, bool isWhole) {
    constexpr SVECTOR ABOVE = {0, -100, 0, 0};
    constexpr BodyPiece HEAD = {.model = &_gScavengerBurstHead, .joint = 1},
                        LEG = {.model = &_gScavengerBurstLeg, .joint = 2},
                        OTHER_LEG = {.model = &_gScavengerBurstLeg, .joint = 3},
                        EAR = {.model = &_gScavengerBurstEar, .joint = 1};
    static constexpr BodyPiece ALL[] = {HEAD, LEG, OTHER_LEG}, SOME[] = {HEAD, LEG, EAR};
    std::span<const BodyPiece> pieces = ALL;
    if (!isWhole) {
        const s32 random = randomNext();
        // One piece: the head half of the time, the leg and the ear a quarter each. The low bit is
        // looked at first and the second bit only when it is 0.
        pieces = {&SOME[random & 1 ? 0 : random & 2 ? 1 : 2], 1};
    }
    throwPieces(task, pieces, EFFECT_BURST_BODY_PART_BANK8, 0);
    effectSpawn(EFFECT_030, &partOf(task, BODY), isWhole ? 768 : 80, &ABOVE);
    // Read later to hide the model and to skip the jerk, the knock back and the slide.
    scavenger.hasBurst = true;
    // _live starts the death only on the ground, so clearing this lets it begin in the same frame.
    scavenger.isInAir = false;
}

namespace {

// --- A hit

void _react(Enemy* enemy, Task* task, Work& scavenger, const CreatureHit& hit) {
    switch (hit.reaction) {
    case DAMAGE_PLAYER_REACTION_STAGGER:
    case REACTION_SCORCH:
        if (!_isDown(scavenger)) {
            damageStartEnemyStagger(enemy);
        }
        break;
    case DAMAGE_PLAYER_REACTION_BUILDUP:
    case DAMAGE_PLAYER_REACTION_FLASH:
    case DAMAGE_PLAYER_REACTION_REPEL:
        if (!_isDown(scavenger)) {
            // Remembers which of two stuns follows: a repelling hit ends in IS_STUNNED, the other
            // two in IS_FLOORED.
            scavenger.isFloored = hit.reaction != DAMAGE_PLAYER_REACTION_REPEL;
            damageStartEnemyBuildup(enemy, hit.key, 0);
        }
        break;
    case DAMAGE_PLAYER_REACTION_POISON:
        damageTryStartEnemyDamageOverTime(enemy, hit.key, 0);
        break;
    case DAMAGE_PLAYER_REACTION_BURST:
    case DAMAGE_PLAYER_REACTION_EXPLOSION:
        // This can only be the hit that has just killed it, as _takeHit turns away later ones. So
        // _checkLife has to run before this function.
        if (scavenger.isDead) {
            burst(task, scavenger, hit.reaction == DAMAGE_PLAYER_REACTION_EXPLOSION);
        } else {
            damageStartEnemyStagger(enemy);
        }
        break;
    }
}

void _checkLife(Enemy* enemy, const Task* task, Work& scavenger) {
    // The test of isDead keeps the sound to one time, and setting hp to 0 drops any excess damage.
    if (enemy->hp <= 0 && !scavenger.isDead) {
        enemy->hp = 0;
        scavenger.isDead = true;
        scavengerSound(enemy, task, SOUND_DIES);
    }
}

/// What doesn't stagger it jerks its body, and throws it out of a lunge.
void _jerk(Task* task, Work& scavenger) {
    scavenger.twist.startNod();
    if (isAttack(scavenger.state) && scavenger.isInAir) {
        knockBack(task, scavenger);
    } else if (scavenger.state == SLEEPS || scavenger.state == WAKES) {
        scavenger.become(IS_STARTLED);
    }
}

/// Twice as much while it rises to her.
void _takeHit(Enemy* enemy, Task* task, Work& scavenger, const WorldCollisionContact& contact) {
    if (scavenger.isDead) {
        return;
    }
    GfxCoord& body = partOf(task, BODY);
    CreatureHit hit = readHit(enemy, contact);
    rollCriticalHit(enemy, hit, &body);
    // A negative climbSpeed means that it is rising. The doubling comes before the damage is
    // applied, so a hit of 20 counts as 40 and already staggers.
    if (isAttack(scavenger.state) && scavenger.isInAir && scavenger.climbSpeed < 0) {
        multiplyHit(hit, 2, HIT_FLASH_OPEN, &body);
    }
    applyHit(enemy, hit);
    _checkLife(enemy, task, scavenger);
    _react(enemy, task, scavenger, hit);
    // When this hit has just floored it, a stagger on top would push the stun back, so the
    // build-up is left to itself.
    if (hit.damage >= HEAVY_DAMAGE &&
        !(scavenger.isFloored && enemy->reactionFlags & ENEMY_REACTION_BUILDUP)) {
        damageStartEnemyStagger(enemy);
    } else if (!scavenger.hasBurst) {
        _jerk(task, scavenger);
    }
    if (!isAttack(scavenger.state)) {
        scavenger.land();
    }
    showHit(scavenger.hits, hit, &body);
}

void _readBite(Task* task, Work& scavenger) {
    constexpr s16 BOUNCES_UNTIL = 14;
    if (isAttack(scavenger.state) && touchesAnything(scavenger.bite)) {
        // _lunge sees this and stops steering. With the body switched off, one lunge bites once.
        scavenger.hasBitten = true;
        setBodyOn(scavenger.bite.body, false);
        // Early in the leap it bounces off what it bit; later it flies on and lands by itself.
        if (scavenger.rig.frame <= BOUNCES_UNTIL) {
            knockBack(task, scavenger);
        }
    }
    // Cleared in every state, so that an old contact can't count as a bite in the next lunge.
    worldCollisionClearContacts(scavenger.bite.contacts);
}

} // namespace

void sufferReactions(Enemy* enemy, Task* task, Work& scavenger) {
    // The flags are left standing in the air and are looked at again after landing.
    if (scavenger.isInAir) {
        return;
    }
    if (takeReaction(enemy, ENEMY_REACTION_STAGGERED)) {
        endGrab(scavenger);
        // stagger counts with this timer, and a hold uses the same one, so it may hold an old
        // count.
        scavenger.timer = 0;
        scavenger.become(STAGGERS);
        // Has to follow become(), which sets the rate back to one.
        scavenger.rig.setRate(FAST);
    }
    // It lasts until the stun is over.
    if (enemy->reactionFlags & ENEMY_REACTION_BUILDUP && scavenger.state != STAGGERS && !_isDown(scavenger)) {
        endGrab(scavenger);
        scavenger.become(scavenger.isFloored ? IS_FLOORED : IS_STUNNED);
    }
    if (enemy->reactionFlags & ENEMY_REACTION_DAMAGE_OVER_TIME) {
        // A scavenger that suffers from a lasting effect lets go of whom it holds, even in a frame
        // without damage.
        if (scavenger.hold.isOn) {
            endGrab(scavenger);
            scavenger.become(SETTLES);
        }
        if (takeDamageOverTime(enemy)) {
            _checkLife(enemy, task, scavenger);
            if (scavenger.state != STAGGERS && !_isDown(scavenger)) {
                scavenger.become(IS_STARTLED);
            }
        }
    }
}

void sufferHits(Enemy* enemy, Task* task, Work& scavenger) {
    GfxCoord& root = rootOf(task);
    settleOnGrid(root, scavenger.grid, scavenger.previousPosition);
    takeHits<_takeHit>(enemy, task, scavenger);
    // In these states it walks or hops of its own accord and would otherwise pass through others.
    // The contacts are needed here, so they are cleared after it.
    if (scavenger.state == ADVANCES || scavenger.state == ZIGZAGS || scavenger.state == HOPS_ON) {
        pushOffCreatures(root, root, scavenger.hit);
    }
    worldCollisionClearContacts(scavenger.hit.contacts);
    _readBite(task, scavenger);
}

// --- It dies

namespace {

/// From the staged wave on each death calls the next ones in.
void _beginDeath(Enemy* enemy, Task* task, Work& scavenger) {
    endGrab(scavenger);
    // A body that has burst, lies stunned or is being staggered keeps its pose; any other is
    // thrown as by a hit.
    if (!scavenger.hasBurst && !_isDown(scavenger) && scavenger.state != STAGGERS) {
        knockBack(task, scavenger);
    }
    scavenger.isUnpaid = countsForRoom(scavenger);
    creatureFall(enemy, task, scavenger, {.isUnpaid = scavenger.isUnpaid});
    // Raises the wave only while some other scavenger still waits, so the last death calls nobody.
    if (scavenger.isUnpaid && anyOther(task, [](const Work& other) { return !other.isActive; })) {
        gSceneCombatState.actor01600Wave++;
    }
    scavenger.squash.begin(task);
    scavenger.deathStep = DEATH_SINKS;
}

void _sink(Task* task, Work& scavenger) {
    constexpr s32 FIRE = 1;
    constexpr s16 SLIDES = 15;
    SquashDeath& squash = scavenger.squash;
    if (squash.frames < SLIDES && !scavenger.hasBurst) {
        GfxCoord& root = rootOf(task);
        // squash changes the coordinates to flatten the body. The upright ones are put back for
        // the step over the ground and then saved again, or the slide would work on the flattened
        // body.
        root.coord = squash.standing;
        stepGround(root, scavenger.speed, scavenger.previousPosition, 0);
        squash.standing = root.coord;
        // Starting from 40 the speed goes 30, 22, 16 and so on; the division rounds towards zero,
        // so a slide backwards dies away likewise.
        scavenger.speed = static_cast<s16>(scavenger.speed * 3 / 4);
    }
    if (!squash.step(task, rootOf(task), FIRE)) {
        endInRoom(task, scavenger);
    }
}

} // namespace

void die(Enemy* enemy, Task* task) {
    constexpr s16 STAYS = 60;
    Work& scavenger = workOf<Work>(task);
    // A pause holds up the whole death, its timer included.
    if (modelGate(task) != CREATURE_RUNS) {
        return;
    }
    switch (scavenger.deathStep) {
    case DEATH_BEGINS:
        _beginDeath(enemy, task, scavenger);
        break;
    case DEATH_SINKS:
        _sink(task, scavenger);
        break;
    case DEATH_REPORTS: // its room may take it away at once
        // Hidden before the report and left at once, so that nothing touches the task after its
        // room has heard of the death.
        task->extra.tmd->flags = TMD_HIDDEN;
        reportLast(task, scavenger);
        return;
    case DEATH_LEAVES:
        if (++scavenger.deathTimer > STAYS) {
            // The task is gone after this, so it returns without reaching the drawing below.
            enemyDestroy(enemy, task);
            return;
        }
        break;
    case DEATH_IS_REPORTED:
        break;
    }
    // Compares the step as it stands after the switch, so the order of the enum matters: whatever
    // follows DEATH_SINKS is hidden.
    if (scavenger.hasBurst || scavenger.deathStep > DEATH_SINKS) {
        task->extra.tmd->flags = TMD_HIDDEN;
    }
    scavengerShow(enemy, task, scavenger, false);
}

} // namespace actor_01600
