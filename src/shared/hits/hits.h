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

/// Once a frame, before the contacts are read.
void beginHits(HitMemory& hits);
/// Whether this contact is an attack that counts now.
inline bool isHit(const HitMemory& hits, const WorldCollisionContact& contact) {
    return contact.parts.kind == WORLD_COLLISION_KIND_PLAYER_ATTACK && hits.cooldown == 0;
}
/// For an attack that doesn't count now.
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
/// Once a frame: beginHits(), then `take` for each contact that is a hit now. Whoever feels one attack in a
/// frame gives true: the other contacts don't count then. Blasts of the room's own always count;
/// damageGetHazardDamage() tells what they cost. `takeLate` gets attacks that the last one still protects
/// from.
template <typename Body, typename Take, typename TakeBlast = NoContacts, typename TakeLate = NoContacts>
void takeHits(HitMemory& hits, const Body& body, Take take, TakeBlast takeBlast = {},
              TakeLate takeLate = {}) {
    beginHits(hits);
    takeMoreHits(hits, body, take, takeBlast, takeLate);
}

/// For whom one attack at a time counts, on whichever body: once a frame, and true while the last one still
/// protects it. Else findAttack() gives the next one.
inline bool isProtected(s16& cooldown) {
    const bool isOn = cooldown > 0;
    cooldown = static_cast<s16>(cooldown - isOn);
    return isOn;
}

/// The damage falls with the distance of whoever attacks. Draws once.
CreatureHit readHit(const Enemy* enemy, const WorldCollisionContact& contact);
/// The same from another distance: on the level, to another point, or 0 for the full damage.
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
/// By chance several times the damage, with a flash at `coord`. Draws once at most.
bool rollCriticalHit(const Enemy* enemy, CreatureHit& hit, GfxCoord* coord, const CriticalHit& how = {});
/// Always, when the creature is open to it. What does no damage doesn't flash.
void multiplyHit(CreatureHit& hit, s32 factor, HitFlash flash, GfxCoord* coord);

/// Off its hit points, with the number over it, or over a part of it that has a record of its own. A blast or
/// a fall hurts like this, too; below 0 it heals.
void hurtEnemy(Enemy* enemy, s32 damage, Enemy* shownOver = nullptr);
/// The same for an attack, with what the heroine drains from it.
void applyHit(Enemy* enemy, const CreatureHit& hit, Enemy* shownOver = nullptr);
/// What flies off, from a point in the frame, and the pause until the next attack counts.
void showHit(HitMemory& hits, const CreatureHit& hit, GfxCoord* coord, const SVECTOR* at = nullptr);

// --- What lasts after a hit. It begins in the next frame.

/// Stagger, stun and poison as most creatures take them; nothing for other reactions. Draws for poison.
void startReaction(Enemy* enemy, const CreatureHit& hit);
/// ENEMY_REACTION_STAGGERED or ENEMY_REACTION_BUILDUP: whether one waits. It is taken then.
bool takeReaction(Enemy* enemy, u8 reaction);
/// Once a frame while the creature lies stunned. True when it can get up.
bool isStunOver(Enemy* enemy);
/// Poison and its like, once a frame. Gives whether it hurt just now. Who bears much feels a part of it.
bool takeDamageOverTime(Enemy* enemy, s32 divisor = 1);
