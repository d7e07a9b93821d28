// How the parts of Oskvar's body are hit, die, come off and burn: emitters, arms and chains alike.
#pragma once

#include "actors/actor_503500/oskvar.h"
#include "shared/kit/creature.h"

namespace actor_503500 {

// --- Hits

struct PartHit : CreatureHit {
    HitFlash flash; // HIT_FLASH_NONE for an ordinary one
};

/// Reads an attack, with random numbers as readHit() and rollCriticalHit() take them.
PartHit readPartHit(const Enemy* part, const WorldCollisionContact& contact);
/// `reach` from the middle of its sphere, on the side where it was touched.
void showPartHit(const Enemy* part, HitMemory& hits, const WorldCollisionContact& contact, s32 reach,
                 const PartHit& hit);
/// Whether an earlier contact of the frame is of the same attack.
bool isSameAttackAgain(const WorldCollisionContact* contacts, const WorldCollisionContact& contact);

/// Once a frame, for the sphere that can be hit. `answer` takes the hit points, and tells what becomes of the
/// part:
///
///     takePartHits(enemy, chain.hits, chain.body, 800, [&](PartHit& hit) {
///         applyHit(enemy, hit);
///         enemy->hp < 1 ? _enter(task, chain, DYING) : startReaction(enemy, hit);
///     });
///
/// Once the torso is beaten nothing counts.
template <typename Body, typename Answer>
void takePartHits(Enemy* part, HitMemory& hits, Body& body, s32 reach, Answer answer);

// --- Death

/// Its hit points are gone: nobody can touch or aim at it, it pays, its slot is free, and the torso recoils.
/// Poison and stagger end.
void partDies(Enemy* part, Task* task, const void* work, size_t workBytes);
template <typename Work> void partDies(Enemy* part, Task* task, const Work& work) {
    partDies(part, task, &work, sizeof(work));
}

/// Whether a scene has begun and takes away what has come off. Its fire falls silent.
bool isClearedByScene();
/// Burns what has come off, from frame 0 on: once a frame, after partRuns(). False when nothing is left.
bool partBurns(Enemy* part, Task* task, s16 frame);

// --- What comes off

/// The root stays where it is, but no longer follows the torso.
void partComesOff(GfxCoord& root);

/// A part that flies off, turns over and falls. Lies in its work; all zero it hangs still.
struct LooseFlight {
    // In 16.16: units, or angles with 4096 to the turn
    VECTOR speed, spin; // a frame
    VECTOR rest;        // of the last step
    ModelLight light;

    /// From now on it has a light of its own: call relight() once a frame.
    void comeOff(const Task* task, const VECTOR& speedInItsFrame);
    /// Once a frame. What still hangs turns, too.
    void step(GfxCoord& root);
    void fall() { speed.vy += 0x8000; }
};

template <typename Body, typename Answer>
void takePartHits(Enemy* part, HitMemory& hits, Body& body, s32 reach, Answer answer) {
    if (!isDefeated()) {
        takeHits(hits, body, [&](const WorldCollisionContact& contact) {
            if (!isSameAttackAgain(body.contacts, contact)) {
                PartHit hit = readPartHit(part, contact);
                answer(hit);
                showPartHit(part, hits, contact, reach, hit);
            }
        });
    }
    worldCollisionClearContacts(body.contacts);
}

} // namespace actor_503500
