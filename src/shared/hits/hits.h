// What the heroine's attacks do to every creature alike. A creature calls these in its order and adds its
// rules: which reaction does what, what shields it, what hurts it more. Replays depend on the order, since
// most steps draw random numbers.
#pragma once

#include "gameplay/collision/collision.h"
#include "gameplay/effects/effect.h"

struct Enemy;

struct CreatureHit {
    s32 key; // of the attack
    s32 damage;
    s32 reaction; // DamagePlayerReaction
};

/// What a creature remembers of its hits, in its work.
struct HitMemory {
    EffectSpawnArg effect; // how much flies off, and where
    GfxCoord* motes;       // where drained life shows between two hits; null for not at all
    s32 shownKey;          // an attack that touches twice in a frame is seen once
    s16 cooldown;          // frames in which no attack counts
};

/// Counts the cooldown down: once a frame, before the contacts are read.
void beginHits(HitMemory& hits);
/// Whether this contact is an attack that counts now.
inline bool isHit(const HitMemory& hits, const WorldCollisionContact& contact) {
    return contact.parts.kind == WORLD_COLLISION_KIND_PLAYER_ATTACK && hits.cooldown == 0;
}
/// Shows what an attack drains that doesn't count now.
void showMotes(HitMemory& hits, const WorldCollisionContact& contact);

struct NoContacts {
    void operator()(const WorldCollisionContact&) const {}
};
/// takeHits() for another body of the same creature, later in the same frame.
template <typename Body, typename Take, typename TakeBlast = NoContacts, typename TakeLate = NoContacts>
void takeMoreHits(HitMemory& hits, const Body& body, Take take, TakeBlast takeBlast = {},
                  TakeLate takeLate = {}) {
    for (const WorldCollisionContact& contact : body.contacts) {
        if (contact.parts.kind == WORLD_COLLISION_KIND_HAZARD) {
            takeBlast(contact);
        } else if (!isHit(hits, contact)) {
            showMotes(hits, contact);
            if (contact.parts.kind == WORLD_COLLISION_KIND_PLAYER_ATTACK) {
                takeLate(contact);
            }
        } else if constexpr (requires { bool{take(contact)}; }) {
            if (take(contact)) {
                return;
            }
        } else {
            take(contact);
        }
    }
}
/// Calls beginHits(), then `take` for each contact that is a hit now: once a frame. Whoever feels one attack
/// in a frame gives true: the other contacts don't count then. Blasts of the room's own always count;
/// damageGetHazardDamage() tells what they cost. `takeLate` gets attacks that the last one still protects
/// from.
template <typename Body, typename Take, typename TakeBlast = NoContacts, typename TakeLate = NoContacts>
void takeHits(HitMemory& hits, const Body& body, Take take, TakeBlast takeBlast = {},
              TakeLate takeLate = {}) {
    beginHits(hits);
    takeMoreHits(hits, body, take, takeBlast, takeLate);
}

/// takeHits() for most: `TAKE` gets the hits on the body that is called `hit`, with the creature.
template <auto TAKE, typename Work> void takeHits(Enemy* enemy, Task* task, Work& work) {
    takeHits(work.hits, work.hit,
             [&](const WorldCollisionContact& contact) { return TAKE(enemy, task, work, contact); });
}

/// Whether the last attack still protects a creature for whom one at a time counts, on whichever body. Ask
/// once a frame; else findAttack() gives the next one.
inline bool isProtected(s16& cooldown) {
    const bool isOn = cooldown > 0;
    cooldown = static_cast<s16>(cooldown - isOn);
    return isOn;
}

/// Reads an attack. Its damage falls with the distance of whoever attacks. Takes one random number.
CreatureHit readHit(const Enemy* enemy, const WorldCollisionContact& contact);
/// As above, from another distance: on the level, to another point, or 0 for the full damage.
CreatureHit readHit(const WorldCollisionContact& contact, s32 distance);
/// Whether whoever attacks stands on the side that the creature faces.
bool isHitFromAhead(const Enemy* enemy, s32 key);

/// Colours of the flash over a hit that hurts more.
enum HitFlash : s32 {
    HIT_FLASH_NONE = -1,
    HIT_FLASH_CRITICAL = 0,
    HIT_FLASH_WEAKNESS = 2, // it can't bear this kind of attack
    HIT_FLASH_OPEN = 3,     // it rests, leaps or lies
    HIT_FLASH_BEHIND = 4,   // from behind, or on its back
};
struct CriticalHit {
    s32 factor = 4;
    HitFlash flash = HIT_FLASH_CRITICAL;
    s32 chance = 0; // times the usual; 0 is once, too
};
/// Multiplies the damage by chance, with a flash at `coord`. Takes one random number at most.
bool rollCriticalHit(const Enemy* enemy, CreatureHit& hit, GfxCoord* coord, const CriticalHit& how = {});
/// Multiplies the damage of an attack to which the creature is open. What does no damage doesn't flash.
void multiplyHit(CreatureHit& hit, s32 factor, HitFlash flash, GfxCoord* coord);

/// Takes hit points from a creature and shows the number over it, or over a part of it that has a record of
/// its own. A blast or a fall hurts like this, too; below 0 it heals.
void hurtEnemy(Enemy* enemy, s32 damage, Enemy* shownOver = nullptr);
/// As hurtEnemy(), for an attack: the heroine gets what she drains with it.
void applyHit(Enemy* enemy, const CreatureHit& hit, Enemy* shownOver = nullptr);
/// readHit(), rollCriticalHit() and applyHit(): an attack as most creatures bear it.
CreatureHit sufferHit(Enemy* enemy, const WorldCollisionContact& contact, GfxCoord* coord,
                      const CriticalHit& how = {});
/// Shows what flies off, from a point in the frame, and begins the pause until the next attack counts.
void showHit(HitMemory& hits, const CreatureHit& hit, GfxCoord* coord, const SVECTOR* at = nullptr);

// --- What lasts after a hit. It begins in the next frame.

/// Begins a stagger, a stun or poison as most creatures take them, and nothing for other reactions. Poison
/// takes random numbers.
void startReaction(Enemy* enemy, const CreatureHit& hit);
/// Whether a reaction waits, such as ENEMY_REACTION_STAGGERED. It is taken then.
bool takeReaction(Enemy* enemy, u8 reaction);
/// Whether a stunned creature can get up. Ask once a frame while it lies.
bool isStunOver(Enemy* enemy);
/// Lets poison and its like work for a frame. Gives whether it hurt just now. Who bears much feels a part of
/// it.
bool takeDamageOverTime(Enemy* enemy, s32 divisor = 1);
