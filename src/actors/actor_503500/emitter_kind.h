// What the parts without arms or chains do alike: they rest, attack when the torso orders it, and die where
// they hang. Each kind tells how it differs.
#pragma once

#include "actors/actor_503500/part.h"
#include "actors/actor_503500/part_life.h"

namespace actor_503500 {

enum EmitterState : u8 {
    EMITTER_RESTS,
    EMITTER_ATTACKS,
    EMITTER_DIES,
    EMITTER_IS_COVERED, // nobody can aim at it or hit it, and an order to attack waits
};

struct Emitter {
    CreatureBody<8> body;
    HitMemory hits;
    EmitterState state;
    u8 step;    // of the state
    s16 frames; // of the state, or of the step

    s16 openFrames;        // of a chain base, since it lies open
    s16 length, shrinking; // of the rear part as it dies
    LooseFlight flight;    // of the pink flash emitter
    s16 puffs;
};

struct EmitterKind {
    PartTraits right; // the left one is its mirror image
    s16 reach;        // from its middle to where a hit shows
    EmitterState begins = EMITTER_RESTS;
    /// Each frame in which it rests or is covered, before it reads its orders.
    void (*rest)(Enemy*, Task*, Emitter&) = nullptr;
    /// One frame of its attack. False when that is over.
    bool (*attack)(Task*, Emitter&) = nullptr;
    /// One frame of its death, from that of the last hit on. False when nothing is left of it.
    bool (*die)(Enemy*, Task*, Emitter&) = nullptr;
};

/// The task of an emitter.
void emitterStep(Task* task, const EmitterKind& kind);
void emitterEnter(Task* task, Emitter& emitter, EmitterState state);

// --- Deaths

/// For one that stays where it is, and sprays.
struct SprayingDeath {
    s16 frames;                           // so long it sprays
    s16 last;                             // the frame in which it is gone; 0 for at once
    void (*spray)(const Task*, Emitter&); // a frame
};
bool emitterSprays(Enemy* enemy, Task* task, Emitter& emitter, const SprayingDeath& death);
/// One of 18 points within 600 of its middle, in its frame.
SVECTOR emitterPoint(const Task* task, s32 number);
/// What the torso's mesh shows there looks burnt from now on: its picture lies beside the first one.
void emitterRepaint(const RECT& burnt, s32 x, s32 y);

} // namespace actor_503500
