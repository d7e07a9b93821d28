// How creatures die.
#pragma once

#include "shared/hits/pieces.h"
#include "shared/kit/creature.h"

struct FallRules {
    bool keepsColor;
    bool isUnpaid; // the creature calls sceneReleaseBattleRefWithRewards() later, or never
};
/// Nobody can touch or aim at it any more, its colours fade, and the battle gets its reward.
void creatureFall(Enemy* enemy, Task* task, const void* work, size_t workBytes, const FallRules& rules = {});
template <typename Work>
void creatureFall(Enemy* enemy, Task* task, const Work& work, const FallRules& rules = {}) {
    creatureFall(enemy, task, &work, sizeof(work), rules);
}
/// Keeps a pose for her next visit.
void creatureSaveCorpse(Enemy* enemy, u8 pose);
/// As creatureFall(), for a corpse that stays, also for her next visit: its `spawnState` is `pose` then, and
/// the creature begins lying.
template <typename Work> void creatureLeaveCorpse(Enemy* enemy, Task* task, const Work& work, u8 pose) {
    creatureFall(enemy, task, work, {.keepsColor = true});
    creatureSaveCorpse(enemy, pose);
}

/// How much flatter a frame, and down to which height.
struct Sinking {
    s16 step = 80, least = 512;
};
/// Makes a creature a little flatter than before, but never quite flat: once a frame. A height of 4096 is its
/// own.
void sinkFlat(GfxCoord& root, const MATRIX& standing, s16& height, const Sinking& how = {});

/// The creature sinks flat, turns translucent, burns and is gone. Lies in its work.
struct SquashDeath {
    MATRIX standing; // the root before it sank
    s16 height;      // 4096 is its own; 0 before it begins
    s16 frames;

    void begin(const Task* task);
    /// Goes on for a frame. The fire burns at a frame of the model, its argument says how large. False when
    /// it is over.
    bool step(const Task* task, GfxCoord& fireCoord, s32 fireArgument);
};

/// A corpse that burns where it lies: in its fire it is charred, then translucent, then gone.
struct CorpseFire {
    s16 begins, ends; // frames since its death
    s32 size;
    s32 part; // of the model
};
/// Burns it for a frame, after the gate.
void burnCorpse(Enemy* enemy, Task* task, s16 frame, const CorpseFire& fire);

/// Flat and burnt, or in pieces at once. Lies in a creature's work as `death`.
struct CreatureDeath {
    SquashDeath squash;
    bool bursts; // set it with the hit that kills
    s16 frames;
};
/// For a DeathSpec: all these pieces fly off.
template <const auto& PIECES> void burstInto(const Task* task) {
    throwPieces(task, PIECES, EFFECT_BURST_BODY_PART_BANK4, 0);
}
struct DeathSpec {
    s32 sound; // 0 for none
    s32 fireArgument;
    /// What flies off when it bursts.
    void (*burst)(const Task*);
    FallRules fall = {};
    s32 firePart = 0; // of the model
};
/// Goes on with a death for a frame. False when the creature is gone.
bool creatureDie(Enemy* enemy, Task* task, CreatureDeath& death, const DeathSpec& traits, const void* work,
                 size_t workBytes);

/// The whole death state of a creature with `rig` and `death` in its work. `clip` is its last one.
template <typename Work>
void creatureDeathState(Enemy* enemy, Task* task, const DeathSpec& traits, s16 clip, const u8* blendFrames) {
    Work& work = workOf<Work>(task);
    const CreatureGate gate = creatureGate(enemy, task);
    if (gate == CREATURE_HIDDEN) {
        return;
    }
    if (gate == CREATURE_RUNS) {
        work.rig.clip = clip;
        if (!creatureDie(enemy, task, work.death, traits, &work, sizeof(work))) {
            return;
        }
        work.rig.step(blendFrames);
    }
    relight(enemy, task);
}
