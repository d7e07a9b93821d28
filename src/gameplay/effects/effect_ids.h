// The effects by name: what effectSpawn() takes.
#pragma once

#include "main/tasks/task_banks.h"

/// Each effect by the name of its task.
struct EffectRow {
    // The enumerators come from including the task table with the row macros defined to suit.
    // Their values are written out, so the order of the rows doesn't matter, and a row whose macro
    // is empty leaves no name behind.
    enum : s32 {
#define NO_EFFECT(number, priority)
// Gives no enumerator: a task that another row already names would be declared twice, which
// doesn't compile.
#define SAME_EFFECT(number, task)
// The bank fills the upper half and the number the lower, as effectsLiving() takes them apart
// again. Number 0x55 leaves 0x55 in the low 16 bits. The comma at the end separates the rows.
#define EFFECT(number, task) task = TASK_BANK_EFFECT << 16 | number,
// An enumerator has no use for the priority, so it is dropped here.
#define EFFECT_WITHOUT_COORD(number, priority, task) EFFECT(number, task)
// Rows with a model get no name in EffectRow, so an id for one has to be written as a number.
#define EFFECT_WITH_MODEL(number, task, model)
#include "main/tasks/banks/effect_tasks.def"
#undef NO_EFFECT
#undef SAME_EFFECT
#undef EFFECT
#undef EFFECT_WITHOUT_COORD
#undef EFFECT_WITH_MODEL
    };
};

/// Joined to an effect, spawns it however many there are.
constexpr s32 EFFECT_WITHOUT_LIMIT = static_cast<s32>(0x80000000);

/// Those that all of the game uses. Rooms and their creatures have more, in room_effect_ids.h.
enum EffectId : s32 {
    // These take their values from EffectRow, so a renumbered row is followed without a change
    // here, and a renamed task stops the build.
    EFFECT_BERSERKER_SHOT_GLOW = EffectRow::effectControlTask0E,
    EFFECT_STATUS_AILMENT_SCREEN_TINT = EffectRow::_effectStatusScreenTintTaskF,
    EFFECT_HANDGUN_MUZZLE_FLASH = EffectRow::effectControlTask2B,
    EFFECT_030 = EffectRow::effectGravityParticleTask,
    EFFECT_MUZZLE_FLARE = EffectRow::effectSpriteTask34,
    EFFECT_IMPACT_SPARK = EffectRow::effectControlTask3B,
    EFFECT_GROUND_DECAL = EffectRow::effectSpriteTask46,
    EFFECT_PLAYER_GROUND_SHADOW = EffectRow::effectSpriteTask53,
    EFFECT_DUST_PUFF = EffectRow::effectSpriteTask54,
    // Four kinds of hit in effectSpawnHit() share this effect and differ in the argument they
    // pass.
    EFFECT_HIT_PUFF = EffectRow::effectSpriteTask55,
    EFFECT_EXPLOSION = EffectRow::effectSpriteTask5C,
    EFFECT_ACTOR_MUZZLE_FLASH = EffectRow::effectControlTask6A,
    EFFECT_RIFLE_MUZZLE_FLASH = EffectRow::effectControlTask6B,
    EFFECT_GRENADE_MUZZLE_FLASH = EffectRow::effectControlTask6C,
    EFFECT_RELOAD_CASINGS_DROP = EffectRow::effectControlTask6D,
    EFFECT_RELOAD_EMITTER = EffectRow::effectControlTask6E,
    EFFECT_SMOKE_PUFF = EffectRow::effectSpriteTask70,
    EFFECT_MUZZLE_FLARE_ADDITIVE = EffectRow::effectSpriteTask72,
    EFFECT_IMPACT_FLASH = EffectRow::effectSpriteTask76,
    EFFECT_BOUNCING_SPARK = EffectRow::effectSpriteTask7C,
    EFFECT_HIT_BLAST = EffectRow::effectControlTask7F,
    EFFECT_ADDITIVE_PUFF = EffectRow::effectSpriteTask80,
    EFFECT_PROJECTILE_GLOW_SPRITE = EffectRow::effectProjectileGlowTask,
    EFFECT_HIT_SPARK_BURST = EffectRow::effectHitSparkBurstTask,
    EFFECT_HIT_PARTICLE_EMITTER = EffectRow::effectHitPuffEmitterTask,
    EFFECT_HIT_SPLATTER_SPRAY = EffectRow::effectHitSplatterSprayTask,
    EFFECT_CRITICAL_HIT = EffectRow::effectPolyTask9C,
    EFFECT_RED_GROUND_GLOW = EffectRow::effectSpriteTask9E,
    EFFECT_PIXEL_SPARK = EffectRow::effectTileTaskA4,
    EFFECT_CORPSE_BURN = EffectRow::effectCorpseBurnTask,
    // effectSpawnHit() joins this to EFFECT_WITHOUT_LIMIT, which is bit 31, so the bank must leave
    // that bit clear.
    EFFECT_LIFE_DRAIN_MOTE = EffectRow::lifedrainMoteTask,
    EFFECT_FLASH_BURST = EffectRow::effectSpriteTaskE0,
    EFFECT_SPARK_FADE = EffectRow::effectSpriteTaskE1,
    EFFECT_FIRE_BURST = EffectRow::effectSpriteTaskE2,
    EFFECT_DARKNESS_SCREEN_DIM = EffectRow::_effectDarknessScreenDimTaskE8,
    EFFECT_RISING_ENERGY_SPARK = EffectRow::effectSpriteTaskF4,
    EFFECT_APOBIOSIS_SHARD = EffectRow::apobiosisShardTask,
    EFFECT_M4A1_PYKE_FLAME = EffectRow::m4a1PykeFlameTask,
    EFFECT_COMPANION_WEAPON_FLARE = EffectRow::actor800100PykeEmitterTask,
    EFFECT_ACTOR_800100_PYKE_FLAME = EffectRow::actor800100PykeFlameTask,
    EFFECT_M4A1_HAMMER_IMPACT_FLASH = EffectRow::m4a1HammerImpactFlashTask,

    // Thrown models
    EFFECT_BULLET_CASING = 0x60036,
    // Written out in full: bank 6 in the upper half, number 0x66 in the lower.
    EFFECT_P229_CASING = 0x60066,
    EFFECT_RIFLE_CASING = 0x60067,
    EFFECT_SHOTGUN_SHELL_CASING = 0x60068,

    // Pieces of a body. Their model is written into the task's row before each spawn.
    EFFECT_BODY_CHUNK = TASK_BANK_DEVICE << 16 | TASK_BANK2_BURST_MODEL_PART_SLOT,
    // The slot has a meaning only within its own bank, so bank and slot constants must be changed
    // as a pair.
    EFFECT_BURST_BODY_PART_BANK4 = TASK_BANK_WORLD << 16 | TASK_BANK4_BURST_MODEL_PART_SLOT,
    EFFECT_BURST_BODY_PART_BANK8 = TASK_BANK_BURST_8 << 16 | TASK_BANK8_BURST_MODEL_PART_SLOT,
    EFFECT_BURST_BODY_PART_BANK10 = TASK_BANK_BURST_10 << 16 | TASK_BANK10_BURST_MODEL_PART_SLOT,
};
