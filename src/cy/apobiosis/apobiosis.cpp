// Apobiosis: lightning bursts out of the heroine and goes on striking around her.
#include "cy/shared/power_cast.h"
#include "cy/shared/power_draw.h"
#include "cy/shared/power_effects.h"
#include "gameplay/combat/attachments.h"
#include "gameplay/effects/effect_cells.h"
#include "gameplay/effects/effect_draw.h"
#include "gameplay/effects/effect_motion.h"
#include "main/frame/blend_mode.h"
#include "main/memory/random.h"
#include "main/models/model_object.h"
#include "main/tasks/task.h"
#include "vantic/libgte.h"

#include <algorithm>

namespace {

// Conducts a lightning power as a chain of states: a burst of bolts, a drift, a shower, a storm
// and a fade, where the lowest level skips the storm. One table maps the states to their
// functions, and the cast's age runs through all of them without a reset. The later phases spawn
// shards, short-lived tasks that draw their own flash and bolt; a shard spawned with another
// argument marks a hit instead. The bolts' angles and the pointer to the running cast are shared
// by the whole file.
struct ApobiosisLevelParams {
    s16 stripCount, playerSpriteScale, radiusStep;
    u16 stripScale;
};
// The bolt count times two must fit the angle array below: 8 bolts use all 16 entries.
constexpr ApobiosisLevelParams _gApobiosisLevelParams[3] = {
    {4, 1024, 192, 640}, {6, 1280, 256, 768}, {8, 1536, 320, 1024}};
constexpr s32 APOBIOSIS_LEVEL_THREE_ROW = 2;

/// Two for each bolt of the burst.
s16 _gApobiosisStripAngles[16];
/// Null when none runs.
Task* _gApobiosisCastTask;

/// At the best level one of four things has the other colour.
bool _isOtherColor(s32 row) {
    // Each call rolls again, so the flash, the sprite and the bolts of one frame can differ in
    // colour. Below the best level no random number is drawn.
    constexpr s32 APOBIOSIS_ALT_COLOR_ROLL_MASK = 3;
    return row == APOBIOSIS_LEVEL_THREE_ROW && (randomNext() & APOBIOSIS_ALT_COLOR_ROLL_MASK) == 0;
}

/// Shards also come from a hit, when the power may have changed.
s32 _levelRow() {
    // Clamping keeps the row valid for any level: 0 gives row 0, and 4 gives row 2.
    return std::clamp(attachmentCastLevel() - 1, 0, APOBIOSIS_LEVEL_THREE_ROW);
}

void _apobiosisDrawShardSprite(const GfxCoord* frame, s32 clock, s32 size, s32 angle, s32 row) {
    const u16 palette = _isOtherColor(row) ? EFFECT_PALETTE_CLOUD_SPARK : EFFECT_PALETTE_SHARD;
    drawSpriteQuad(frame, size, angle,
                   effectCell(EFFECT_CELLS_CLOUD, clock % EFFECT_CELLS_CLOUD.count, palette, BLEND_ADD));
}

void _apobiosisDrawShardStrip(const GfxCoord* frame, const SVECTOR& end, s32 width, s32 clock, s32 row) {
    constexpr u16 PALETTE = 0x4287;
    drawBoltStrip(frame, end, width, clock, _isOtherColor(row) ? u16{EFFECT_PALETTE_BOLT} : PALETTE);
}

void _apobiosisDrawScreenFlash(s32 brightness, s32 row) {
    // Brightness has to stay within 0 to 255 to survive the cast. At 240 the blue tint is 120,
    // 120, 240.
    const u8 full = static_cast<u8>(brightness), half = static_cast<u8>(brightness / 2);
    const u8 blue[3] = {half, half, full}, yellow[3] = {full, full, half};
    effectDrawScreenTint(_isOtherColor(row) ? yellow : blue, BLEND_ADD);
}

// --- The cast. Its `index` is the level from 0, `scale` the flash's brightness, `period` the bolts' length.

enum ApobiosisState : s32 {
    // These values index the state table further down, so the two must keep the same order.
    APOBIOSIS_STARTS = 0,
    APOBIOSIS_BURSTS = 1,
    APOBIOSIS_DRIFTS = 2,
    APOBIOSIS_SHOWERS = 3,
    APOBIOSIS_STORMS = 4,
    APOBIOSIS_FADES = 5,
};
constexpr s16 FLASH_BRIGHTNESS = 240;

void _drawHalos(const GfxCoord* frame, const EffectWork& cast) {
    constexpr s32 WIDTH = 128;
    const u8 quarter = static_cast<u8>(cast.scale / 4);
    const u8 rgb[3] = {quarter, quarter, static_cast<u8>(cast.scale / 2)};
    drawHaloInFront(frame, cast.period, WIDTH, rgb);
    // On odd frames a second halo is drawn with the two measures swapped, which makes the burst
    // flicker.
    if (cast.age & 1) {
        drawHaloInFront(frame, WIDTH, cast.period, rgb);
    }
}

/// Their ends wander.
void _drawBolts(const GfxCoord* frame, const EffectWork& cast) {
    const ApobiosisLevelParams& level = _gApobiosisLevelParams[cast.index];
    // Changes the stored angle itself by -127 to 128, so the wandering adds up from frame to
    // frame.
    const auto wander = [](s16& angle) {
        angle += static_cast<s16>(128 - (randomNext() & 0xFF));
        return angle;
    };
    for (s32 i = 0; i < level.stripCount; i++) {
        const s32 a = wander(_gApobiosisStripAngles[i]);
        // The first half of the array holds one angle for each bolt, the second half the other.
        const s32 c = wander(_gApobiosisStripAngles[level.stripCount + i]);
        // Sine and cosine have 4096 for 1, hence the shift by 12. With a length of 704, an a of
        // 1024 and a c of 2048 the bolt ends at 704, 0, -704.
        const s32 x = cast.period * rsin(a) >> 12;
        const SVECTOR end = shortVector(x, cast.period * rcos(a) >> 12, x * rcos(c) >> 12);
        _apobiosisDrawShardStrip(frame, end, level.stripScale, cast.age, cast.index);
    }
}

// Draws the flash, halos and bolts while the bolts lengthen and the flash dims. From 240 in steps
// of 24 it lasts nine frames, and at level 1 the length grows from 512 to 2240. The targets are
// struck at age 4, well inside that span.
void _burst(Task* task, EffectWork& cast) {
    constexpr s16 STRIKE_FRAME = 4, FLASH_STEP = 24;
    const ApobiosisLevelParams& level = _gApobiosisLevelParams[cast.index];
    if (cast.age == STRIKE_FRAME) {
        requestTargetEffects();
    }
    _apobiosisDrawScreenFlash(cast.scale, cast.index);
    cast.period += level.radiusStep;
    const Task* const player = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
    // The sprite needs the player's second model part. Without a player, a model or that part, the
    // burst goes on without it.
    if (player && player->bodyKind == TASK_BODY_MODEL && player->extra.tmd->partCount > 1) {
        GfxCoord* const chest = &player->extra.tmd->coords[1];
        actorRenderComposeCoord(chest);
        _apobiosisDrawShardSprite(chest, cast.age, level.playerSpriteScale, randomAngle(), cast.index);
    }
    // A copy, so that raising the centre doesn't move the cast's own frame, from which shards are
    // placed.
    GfxCoord middle = *effectCoordOf(task);
    effectMoveBy(&middle, {0, -1024, 0, 0});
    _drawHalos(&middle, cast);
    _drawBolts(&middle, cast);
    cast.scale -= FLASH_STEP;
    if (cast.scale <= FLASH_STEP) {
        vibrateForCast(20);
        task->state = APOBIOSIS_DRIFTS;
    }
}

void _release(Task* task) {
    // A newer cast may have put itself here already. Only the task that is still registered clears
    // the pointer.
    if (_gApobiosisCastTask == task) {
        _gApobiosisCastTask = nullptr;
    }
    effectRelease(task);
}

void _start(Task* task, EffectWork& cast) {
    // Registering and setting the release function go together: the pointer has to be cleared when
    // the task goes, or shards would attach to a dead one.
    _gApobiosisCastTask = task;
    task->release = _release;
    cast.index = static_cast<s16>(_levelRow());
    startCastSound(1, effectCoordOf(task));
    cast.period = 512;
    cast.scale = FLASH_BRIGHTNESS;
    for (s32 i = 0; i < 2 * _gApobiosisLevelParams[cast.index].stripCount; i++) {
        // Entry i starts in quarter turn i, with a random offset inside it. Entries from 4 on go
        // round again, and the largest, 15 * 1024 + 1023, still fits in 16 bits.
        _gApobiosisStripAngles[i] = static_cast<s16>((randomNext() & 1023) + 1024 * i);
    }
    vibrateForCast(10);
    task->state = APOBIOSIS_BURSTS;
    // Called directly so that the first frame already shows the burst.
    _burst(task, cast);
}

/// In any direction, up to `distance` away. Distances are powers of two.
void _apobiosisSpawnDriftingShard(const Task* task, s32 distance) {
    const s32 angle = randomAngle(), length = randomNext() & (distance - 1);
    const SVECTOR place = pointOnFloorRing(length, angle);
    // The 0 tells the shard that it drifts.
    effectSpawn(EffectRow::apobiosisShardTask, effectCoordOf(task), 0, &place);
}

/// What follows the burst: flashes that fade by a step to a least brightness, and shards.
struct Phase {
    s16 flashStep, flashMin;
    s16 shards, distance;
    // Measured on the age of the whole cast, not of the phase: a shower ends at age 30, ten frames
    // after the drift ended at 20.
    s16 lastFrame;
};
constexpr Phase DRIFT = {.flashStep = 16, .flashMin = 64, .shards = 1, .distance = 1024, .lastFrame = 20};
constexpr Phase SHOWER = {.flashStep = 12, .flashMin = 32, .shards = 1, .distance = 2048, .lastFrame = 30};
constexpr Phase STORM = {.flashStep = 8, .flashMin = 8, .shards = 2, .distance = 4096, .lastFrame = 40};

void _fadeFlash(EffectWork& cast, const Phase& phase) {
    _apobiosisDrawScreenFlash(cast.scale, cast.index);
    // The last step may pass the minimum: in the drift 100 goes to 84, 68 and 52, and stays there.
    if (cast.scale > phase.flashMin) {
        cast.scale -= phase.flashStep;
    }
}

void _spawnShards(const Task* task, const Phase& phase) {
    for (s32 i = 0; i < phase.shards; i++) {
        _apobiosisSpawnDriftingShard(task, phase.distance);
    }
}

/// True in its last frame.
bool _rage(const Task* task, EffectWork& cast, const Phase& phase) {
    _fadeFlash(cast, phase);
    _spawnShards(task, phase);
    return cast.age >= phase.lastFrame;
}

void _drift(Task* task, EffectWork& cast) {
    _fadeFlash(cast, DRIFT);
    // Unlike the later phases, the drift throws shards in only about one frame in four, each time
    // with a new flash of 96 to 223.
    if ((randomNext() & 3) == 0) {
        _spawnShards(task, DRIFT);
        cast.scale = static_cast<s16>(96 + (randomNext() & 127));
    }
    if (cast.age >= DRIFT.lastFrame) {
        cast.scale = FLASH_BRIGHTNESS;
        task->state = APOBIOSIS_SHOWERS;
    }
}

void _shower(Task* task, EffectWork& cast) {
    if (!_rage(task, cast, SHOWER)) {
        return;
    }
    // The flash isn't raised again before the fade. After a shower it fades from 120, while a
    // storm starts over from 240 and leaves 160.
    if (cast.index == 0) {
        vibrateForCast(18);
        task->state = APOBIOSIS_FADES;
    } else {
        cast.scale = FLASH_BRIGHTNESS;
        vibrateForCast(34);
        task->state = APOBIOSIS_STORMS;
    }
}

void _storm(Task* task, EffectWork& cast) {
    if (_rage(task, cast, STORM)) {
        task->state = APOBIOSIS_FADES;
    }
}

void _fade(Task* task, EffectWork& cast) {
    constexpr s16 STEP = 8;
    _apobiosisDrawScreenFlash(cast.scale, cast.index);
    cast.scale -= STEP;
    if (cast.scale <= STEP) {
        effectKillTask(&cast, task);
    }
}

constexpr void (*_gApobiosisStates[])(Task*, EffectWork&) = {_start, _burst, _drift, _shower, _storm, _fade};

} // namespace

void apobiosisCastTask(Task* task) {
    if (endCutOffPower(task)) {
        return;
    }
    EffectWork& cast = *effectWorkOf(task);
    cast.age++;
    effectRecompose(effectCoordOf(task));
    _gApobiosisStates[task->state](task, cast);
}

/// A flash with a bolt into the sky. The argument is 0 for one that drifts; others stay where something was
/// hit.
void apobiosisShardTask(Task* task) {
    constexpr s16 DRIFT_FRAMES = 16, HIT_FRAMES = 24;
    if (endCutOffPower(task)) {
        return;
    }
    EffectWork& shard = *effectWorkOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    const bool drifts = task->spawnArg1.value == 0;
    if (task->state == 0) {
        task->state = 1;
        // A shard from a hit may appear when no cast is running, and then keeps the parent it was
        // spawned with.
        if (_gApobiosisCastTask) {
            taskReparent(_gApobiosisCastTask, task);
        }
        shard.index = static_cast<s16>(_levelRow());
        const s32 scale = _gApobiosisLevelParams[shard.index].stripScale;
        // A shard at a hit is twice as large: 1280 instead of 640 at level 1.
        shard.scale = static_cast<s16>(drifts ? scale : 2 * scale);
        if (drifts) {
            // Between -63 and 64 a frame along each floor axis. Its height isn't touched.
            shard.move.vx = static_cast<s16>(64 - (randomNext() & 127));
            shard.move.vz = static_cast<s16>(64 - (randomNext() & 127));
        } else {
            effectStayWithParent(task, false);
        }
    }
    shard.age++;
    effectMoveBy(frame, shard.move);
    // Drawn only at odd ages, so it flickers. Halving the age keeps the pictures in sequence: ages
    // 1, 3 and 5 show 0, 1 and 2.
    if (shard.age & 1) {
        const s16 x = static_cast<s16>(2048 - (randomNext() & 4095));
        const s16 z = static_cast<s16>(2048 - (randomNext() & 4095));
        const s32 picture = shard.age / 2;
        _apobiosisDrawShardSprite(frame, picture, shard.scale, randomAngle(), shard.index);
        _apobiosisDrawShardStrip(frame, {x, -4096, z, 0}, shard.scale, picture, shard.index);
    }
    if (shard.age >= (drifts ? DRIFT_FRAMES : HIT_FRAMES)) {
        effectKillTask(&shard, task);
    }
}
