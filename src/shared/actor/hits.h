// The heroine's attacks on a creature. The creature's own function puts these steps in its order and adds its
// rules: which reaction does what, what shields it, what hurts it more. Replays depend on the order, since
// most steps draw random numbers.
#pragma once

#include "gameplay/collision/collision.h"
#include "gameplay/effects/effect.h"

struct Enemy;

/// A reaction beside those of DamagePlayerReaction that makes most creatures stagger, too.
constexpr s32 HIT_REACTION_HEAVY_STAGGER = 9;

struct CreatureHit {
    s32 key; // of the attack
    s32 damage;
    s32 reaction; // DamagePlayerReaction
};

/// What a creature remembers of its hits, in its work.
struct HitMemory {
    EffectSpawnArg effect; // how much flies off, and where
    s32 shownKey;          // an attack that touches twice in a frame is seen once
    s16 cooldown;          // frames in which no attack counts
};

/// Once a frame, before the contacts are read.
void beginHits(HitMemory& hits);
/// Whether this contact is an attack that counts now.
inline bool isHit(const HitMemory& hits, const WorldCollisionContact& contact) {
    return contact.parts.kind == WORLD_COLLISION_KIND_PLAYER_ATTACK && hits.cooldown == 0;
}

/// Once a frame: beginHits(), then `take` for each contact that is a hit now.
template <typename Body, typename Take> void takeHits(HitMemory& hits, Body& body, Take take) {
    beginHits(hits);
    for (const WorldCollisionContact& contact : body.contacts) {
        if (isHit(hits, contact)) {
            take(contact);
        }
    }
}

/// The damage falls with the distance of whoever attacks. Draws once.
CreatureHit readHit(const Enemy* enemy, const WorldCollisionContact& contact);
/// By chance four times the damage, with a flash at `coord`. Draws once at most.
void rollCriticalHit(const Enemy* enemy, CreatureHit& hit, GfxCoord* coord);
/// Off its hit points, with the number over it and what the heroine drains from it.
void applyHit(Enemy* enemy, const CreatureHit& hit);
/// What flies off, and the pause until the next attack counts.
void showHit(HitMemory& hits, const CreatureHit& hit, GfxCoord* coord);

/// Poison and its like, once a frame while reactionFlags has them. Gives whether it hurt just now.
bool takeDamageOverTime(Enemy* enemy);
