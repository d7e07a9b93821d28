// What touches a golem: hits, its shield against them, and what it sees.
#include "gameplay/combat/damage.h"
#include "gameplay/combat/object_fields.h"
#include "shared/creatures/golem/golem.h"
#include "shared/moves/senses.h"

#include <algorithm>
#include <initializer_list>

namespace golem {

namespace {

// Turns a frame's contacts into shield loss, damage and a change of behavior. golemTakeContacts
// makes a new FrameHits for the frame, which its hits share, so that a single hit may pierce the
// shield and a weaker reaction can't replace a stronger one. A hit goes to the shield first; what
// gets through is multiplied, applied and answered with a reaction or a flinch. Sight is read at
// the end and left in golem.seesHer for the behaviors.
constexpr u32 ATTACK_NUMBER_MASK = 0x3F;

// --- Its shield

struct Attacks {
    u8 first, last;
};
constexpr u64 _attacks(std::initializer_list<Attacks> ranges) {
    u64 set = 0;
    for (const Attacks& range : ranges) {
        // Both ends belong to the range: {4, 6} sets bits 4, 5 and 6. Numbers must stay below 64,
        // the width of the set.
        for (u8 number = range.first; number <= range.last; number++) {
            set |= u64{1} << number;
        }
    }
    return set;
}
// By the number of their row: the shield doesn't stop these.
constexpr u64 PIERCING_WEAPONS = _attacks({{0, 0}, {4, 6}, {19, 20}, {22, 22}, {45, 45}});
constexpr u64 PIERCING_POWERS = _attacks({{0, 0}, {19, 33}, {37, 45}, {47, 48}, {50, 55}});

bool _piercesShield(s32 key) {
    const u64 set = key & DAMAGE_PLAYER_ATTACK_ATTACHMENT ? PIERCING_POWERS : PIERCING_WEAPONS;
    // The mask keeps the shift within 0 to 63. Number 5 as a weapon finds its bit set and pierces;
    // number 7 does not.
    return set >> (key & ATTACK_NUMBER_MASK) & 1;
}

/// What this frame's hits have done so far.
struct FrameHits {
    bool hasPiercedShield; // once a frame
    s16 reaction = -1;     // the strongest
};

/// A stronger one takes the place of those before it.
void _react(GolemWork& golem, FrameHits& hits, GolemBehavior reaction) {
    // The numeric order of GolemBehavior is the order of strength, so moving its entries changes
    // which reaction wins. An equal one is entered again.
    if (reaction < hits.reaction) {
        return;
    }
    hits.reaction = reaction;
    golem.enter(reaction, golem.rig.clip);
    golemStopAttack(golem);
    if (reaction == GOLEM_IS_FELLED) {
        golemLieDown(golem);
    }
}

/// Whether the shield has taken the hit.
bool _shield(Enemy* enemy, GolemWork& golem, FrameHits& hits, const CreatureHit& hit) {
    // hitFromAhead must already be set for this contact, which _takeHit does before it asks.
    if (!golem.isShieldUp || !golem.hitFromAhead || golem.pose != GOLEM_STANDS) {
        return false;
    }
    // A second piercing hit in the same frame is absorbed like an ordinary one.
    if (_piercesShield(hit.key) && !hits.hasPiercedShield) {
        hits.hasPiercedShield = true;
        return false;
    }
    // Damage beyond what the shield has left is not passed on: 10 left against 25 gives 0, and the
    // golem is charged nothing.
    golem.shieldHp = static_cast<s16>(std::max(golem.shieldHp - hit.damage, 0));
    hurtEnemy(enemy, 0);
    // The longer cooldown wins, so a quick attack can't shorten one that is already running.
    golem.hits.cooldown =
        static_cast<s16>(std::max(damageGetPlayerAttackHitCooldown(hit.key), s32{golem.hits.cooldown}));
    if (golem.shieldHp == 0) {
        golem.isShieldUp = false;
        // golemShieldTask picks this up, clears it and shows the burst.
        golem.shieldBursts = true;
        _react(golem, hits, GOLEM_RECOILS);
    }
    return true;
}

// --- Hits

/// GOLEM_GUARDS for none.
GolemBehavior _reactionTo(Enemy* enemy, const GolemWork& golem, const CreatureHit& hit) {
    if (golem.isFalling()) {
        return GOLEM_GUARDS;
    }
    // A golem that isn't standing is felled by whatever gets through. The quarter is rounded down:
    // with a maximum of 103, it falls below 25.
    if (golem.pose != GOLEM_STANDS || enemy->hp < enemy->hpMax / 4) {
        return GOLEM_IS_FELLED;
    }
    switch (hit.reaction) {
    case DAMAGE_PLAYER_REACTION_NONE:
        return GOLEM_GUARDS;
    case DAMAGE_PLAYER_REACTION_STAGGER:
        return golem.isStunned ? GOLEM_GUARDS : GOLEM_RECOILS;
    case DAMAGE_PLAYER_REACTION_BUILDUP:
        if (golem.isStunned) {
            return GOLEM_GUARDS;
        }
        damageStartEnemyBuildup(enemy, hit.key, 0);
        return GOLEM_STAGGERS;
    default:
        return GOLEM_STAGGERS;
    }
}

void _flinch(GolemWork& golem) {
    if (golem.behavior == GOLEM_GUARDS || golem.behavior == GOLEM_PATROLS) {
        golem.pursue();
        sceneEngageBattle();
    }
    golem.twist.start();
}

void _takeHit(Enemy* enemy, Task* task, GolemWork& golem, FrameHits& hits,
              const WorldCollisionContact& contact) {
    constexpr SVECTOR FRONT = {0, 300, 0, 0}, BACK = {0, -150, 0, 0};
    GfxCoord& chest = partOf(task, GOLEM_CHEST);
    golem.hitFromAhead = isHitFromAhead(enemy, contact.key);
    CreatureHit hit = readHit(enemy, contact);
    if (_shield(enemy, golem, hits, hit)) {
        return;
    }
    golemMultiplyHit(enemy, task, hit);
    if (golem.isStunned && hit.key & DAMAGE_PLAYER_ATTACK_ATTACHMENT) {
        // A stunned golem takes a quarter of such a hit, rounded down: 50 becomes 12.
        hit.damage >>= 2;
    }
    applyHit(enemy, hit);
    // Added up in 32 bits and capped before it is narrowed, so the sum can't turn negative.
    // Charge, burst and scream compare it with their breaking limits.
    golem.attackDamage = static_cast<s16>(std::min<s32>(golem.attackDamage + hit.damage, INT16_MAX));
    showHit(golem.hits, hit, &chest, golem.hitFromAhead ? &FRONT : &BACK);

    // This works because GOLEM_GUARDS is zero and so counts as no reaction.
    if (const GolemBehavior reaction = _reactionTo(enemy, golem, hit)) {
        _react(golem, hits, reaction);
    } else {
        _flinch(golem);
    }
}

void _see(const Task* task, GolemWork& golem) {
    // Just the first contact counts, and the line of sight is tested only if that contact is the
    // heroine.
    golem.seesHer = golem.sight.contacts[0].parts.kind == WORLD_COLLISION_KIND_PLAYER &&
                    !isBlockedBetween(playerActorPlace(), placeOf(rootOf(task).coord));
    worldCollisionClearContacts(golem.sight.contacts);
}

} // namespace

void golemTakeContacts(Enemy* enemy, Task* task, GolemWork& golem) {
    FrameHits hits = {};
    golemGiveWay(task, golem);
    takeHits(golem.hits, golem.hurt,
             [&](const WorldCollisionContact& contact) { _takeHit(enemy, task, golem, hits, contact); });
    pushOffCreatures(rootOf(task), partOf(task, GOLEM_CHEST), golem.hurt);
    worldCollisionClearContacts(golem.hurt.contacts);
    landsOnce(golem.strike);
    _see(task, golem);
}

} // namespace golem
