// Effects: short-lived tasks that draw sparks, smoke, glows and the rooms' own lights.
#pragma once

#include "gameplay/effects/effect_ids.h"
#include "main/models/coord.h"
#include "main/tasks/task_types.h"

/// An effect's record, in its task's `spawnArg2`.
struct EffectWork {
    Task* task;
    s32 field_4;
    GfxCoord* parent;       // null once it is gone
    const SVECTOR* field_C; // the offset it was spawned with
    SVECTOR move;
    SVECTOR pos;
    s16 index, age, scale, angle, period, step;
};

inline EffectWork* effectWorkOf(const Task* task) {
    return static_cast<EffectWork*>(task->spawnArg2.pointer);
}
/// The frame of an effect with a coordinate body or a model.
GfxCoord* effectCoordOf(const Task* task);

/// What is hit, and how hard.
struct EffectSpawnArg {
    GfxCoord* coord;
    s16 spawnArgLo; // size
    s16 spawnArgHi; // number of particles
};

enum EffectHitKind : s32 {
    EFFECT_HIT_KIND_PUFF = 1,
    EFFECT_HIT_KIND_TINTED_PUFF = 2,
    EFFECT_HIT_KIND_BLAST = 3,
    EFFECT_HIT_KIND_PARTICLES = 4,
    EFFECT_HIT_KIND_SPLATTER = 5,
    EFFECT_HIT_KIND_IMPACT = 6,
    EFFECT_HIT_KIND_SPARK_BURST = 7,
    EFFECT_HIT_KIND_PUFF_CLOUD = 8,
    EFFECT_HIT_KIND_SPLATTER_9 = 9, // the same as 5
    EFFECT_HIT_KIND_SMOKE = 10,
    EFFECT_HIT_KIND_INFERNO = 11,
    EFFECT_HIT_KIND_APOBIOSIS = 12,
    EFFECT_HIT_KIND_LIFE_DRAIN_MOTES = 13,
    EFFECT_HIT_KIND_HAMMER = 15,
    EFFECT_HIT_KIND_SMALL_BLAST = 16,
};

constexpr s32 EFFECT_SPAWN_TYPE_MASK = 0xFFFF;
constexpr s32 EFFECT_SPAWN_BANK_SHIFT = 16;
constexpr s32 EFFECT_SPAWN_BANK_MASK = 0x7FFF;

/// At `offset` in the parent's frame. Null when there is no such effect, no memory, or too many live. The
/// record is good for this frame: any scene may end all effects. Who needs it later keeps a KeptEffect.
EffectWork* effectSpawn(s32 effectId, GfxCoord* parentCoord, TaskSpawnArg spawnArg, const SVECTOR* offset);

/// An effect to come back to. Zeroes are none.
struct KeptEffect {
    EffectWork* effect;
    u32 number; // another effect may have its memory by now
};
/// `effect` is what effectSpawn() gave, null included.
KeptEffect effectKeep(EffectWork* effect);
/// Null once it has ended:
///
///     if (const EffectWork* const flash = effectIfAlive(work.flash)) {
///         flash->task->state = FLASH_ENDS;
///     }
EffectWork* effectIfAlive(const KeptEffect& kept);
/// For an effect that ends itself; its record is gone afterwards.
void effectKillTask(void* effectWork, Task* task);
/// The task's release function. An effect that has more to give back puts its own there, which calls this
/// one.
void effectRelease(Task* task);
/// `effectKind` is an EffectHitKind; others show nothing. `localOffset` and `spawnRecord` may be null; a
/// record without a frame gets `coord`.
void effectSpawnHit(s32 effectKind, GfxCoord* coord, const SVECTOR* localOffset, EffectSpawnArg* spawnRecord);
/// Makes a primitive translucent that was just linked at this depth.
void gpuSetPrimitiveBlendMode(void* primitive, s32 blendMode, s32 depth);

/// What an effect does in this frame.
enum RoomEffectControl : s16 {
    ROOM_EFFECT_CONTROL_RUNNING = 0,
    ROOM_EFFECT_CONTROL_PAUSED = 1, // drawn where it is
    ROOM_EFFECT_CONTROL_HIDDEN = 2,
    ROOM_EFFECT_CONTROL_CANCEL_MIN = 4, // from here on it ends
};
constexpr u16 ROOM_EFFECT_CANCEL_CY = 0x80;
constexpr u16 ROOM_EFFECT_CANCEL_ALL = 0x100;

constexpr s16 ROOM_EFFECT_GROUND_SHADOW_UNMODULATED = 0;
constexpr s16 ROOM_EFFECT_GROUND_SHADOW_MAX_SHADE = 255;
constexpr s16 ROOM_EFFECT_GROUND_SHADOW_DISABLED = -1;
constexpr s16 ROOM_EFFECT_VIEW_DISABLED = 0;
constexpr s16 ROOM_EFFECT_VIEW_ENABLED = 2; // feet raise dust
constexpr s16 ROOM_EFFECT_SCREEN_FADE_QUAD = 0x01;
constexpr s16 ROOM_EFFECT_SCREEN_BURST_GUARD = 0x80;
constexpr s16 ROOM_EFFECT_CY_ANTIBODY_AURA = 0x200;
constexpr s16 ROOM_EFFECT_CY_ENERGY_SHOT_AURA = 0x400;
constexpr s16 ROOM_EFFECT_CY_STATUS_BURST = 0x800;
constexpr s16 ROOM_EFFECT_BATTLE_ENGAGED = 1;

struct RoomEffectState {
    s16 effectCount;
    s16 rumbleCount;
    s16 effectControl; // RoomEffectControl
    s16 groundTraceEnabled;
    s16 groundShadowShade;
    s16 roomEffectMode;
    s16 lastAnimationSoundCue; // nothing reads it here
    s16 cyEffectControl;       // RoomEffectControl of the powers
    s16 screenFxFlags;
    s16 cyFxFlags;
    s16 burstRequest;
    s16 battleState;
    s16 cyFadeMask;
    u16 pendingCancelFlags;
};
static_assert(sizeof(RoomEffectState) == 28);
/// Never null: before a room's first frame and after its last it holds zeros.
extern RoomEffectState* const gRoomEffectState;

/// From the next frame on all effects end that obey a control word.
void roomEffectRequestCancelAll();
void roomEffectRequestCancelCy();
void roomEffectRecordAnimationSoundCue(s32 cueIndex);
void roomEffectStartDarknessDim();
void roomEffectStartStatusTint(s32 statusMask);
void roomEffectStartBerserkerGlow();

// Effects that a room installs, for whoever wants them there; 0 for none.
extern s32 gRoomEffectFlashId, gRoomEffectTwinTrailId, gRoomEffectSparkBurstId, gRoomEffectFlyingSparkId,
    gRoomEffectGlowDiscId, gRoomEffectOrangeBurst2Id, gRoomEffectMoteId, gRoomEffectHaloId,
    gRoomEffectOrangeBurstId, gRoomEffectSparkEmitterId, gRoomEffectWaterRippleId, gRoomEffectWaterSprayId;
extern s32 gEnergyBallInFlightCount;

// The charge and release of the power that is being cast: from state 0 to 1, then once a frame.
void _effectControlTask07State0(Task* task);
void _effectControlTask07State1(Task* task);
