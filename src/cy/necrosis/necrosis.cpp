// Necrosis: a cloud drifts from her hand, ever faster, and hurts whoever is inside again and again.
#include "cy/shared/power_cast.h"
#include "cy/shared/power_draw.h"
#include "cy/shared/power_effects.h"
#include "cy/shared/shot_body.h"
#include "cy/shared/shot_flight.h"
#include "gameplay/combat/attachments.h"
#include "gameplay/effects/effect_cells.h"
#include "gameplay/effects/effect_motion.h"
#include "main/memory/random.h"
#include "vantic/libgte.h"

namespace {

// Moves a damaging body ahead of her and dresses it in two generations of puffs. The cast starts
// once it gets a shot body, travels for the frames of its level, unlinks its bodies and lingers
// briefly before it ends. Each travelling frame leaves a trail puff, and each trail puff in turn
// sheds mist. The cloud itself draws nothing, so what is seen comes from the puffs, while the
// hurting depends on the linked damage body alone.
struct NecrosisLevelTuning {
    s16 startRadius, travelFrames;
};
constexpr NecrosisLevelTuning _gNecrosisLevelTuning[3] = {{960, 10}, {1152, 15}, {1344, 20}};
// --- The cloud. Its `index` is the level from 0, `move` its velocity.

enum CloudState : s32 { CLOUD_STARTS = 0, CLOUD_TRAVELS = 1, CLOUD_LINGERS = 2 };

// Without a shot body the state stays CLOUD_STARTS and the age goes back to 0, so the next frame
// tries again and no travel time is lost.
bool _start(Task* task, EffectWork& cloud, GfxCoord* frame) {
    constexpr s16 SPEED = 144, WALL_RADIUS = 128;
    constexpr s32 AFTER_TRAVEL = 12;
    if (!makeShotBody(task)) {
        cloud.age = 0;
        return false;
    }
    // Aiming turns the frame, and the velocity below is taken from that frame, so the aim has to
    // come first.
    aimShotAhead(task);
    cloud.index = static_cast<s16>(attachmentCastLevel() - 1);
    cloud.move = effectTurned(frame, {0, 0, SPEED, 0});
    const NecrosisLevelTuning& tuning = _gNecrosisLevelTuning[cloud.index];
    armShot(task, tuning.startRadius, attachmentAttackKey());
    watchWalls(task, WALL_RADIUS);
    startCastSound(1, frame);
    vibrateForCast(tuning.travelFrames + AFTER_TRAVEL);
    task->state = CLOUD_TRAVELS;
    return true;
}

// Each frame multiplies the speed by 4352 / 4096, or 1.0625: 144 becomes 153 on the first. The
// puffs grow with the age and the damage radius by 32, also after a wall has stopped the cloud.
void _travel(Task* task, EffectWork& cloud) {
    constexpr s32 ACCELERATION = 4352; // of 4096
    constexpr s32 PUFF_SIZE_STEP = 96, RADIUS_STEP = 32;
    const NecrosisLevelTuning& tuning = _gNecrosisLevelTuning[cloud.index];
    ShotBody& body = *shotBodyOf(task);
    cloud.move = effectScaled(cloud.move, ACCELERATION);
    const u16 touched = flyShot(task, cloud.move);
    // The largest size is at level 3 on frame 21: 1344 + 96 * 21 = 3360. It must stay below 4096,
    // because the puff keeps just the lowest 12 bits.
    spawnWithPower(task, EffectRow::necrosisTrailPuffTask, tuning.startRadius + PUFF_SIZE_STEP * cloud.age);
    body.damage.radius += RADIUS_STEP;
    // Level 1 travels through frame 11, the first above 10. From here on it hurts nobody.
    if (cloud.age > tuning.travelFrames) {
        worldCollisionUnlinkBody(&body.damage);
        worldCollisionUnlinkBody(&body.wall);
        task->state = CLOUD_LINGERS;
    } else if (touched == WORLD_COLLISION_KIND_GRID) {
        // It stays before the wall and goes on hurting.
        cloud.move = {};
        worldCollisionUnlinkBody(&body.wall);
    }
}

// --- Puffs

constexpr s32 SIZE_MASK = 0xFFF;
/// In a puff's argument, beside its size: it shines instead of darkening.
constexpr s32 NECROSIS_PUFF_BLEND_ADD_FLAG = 4096;
constexpr u16 GLOWING_PALETTE = 0x428F, DARKENING_PALETTE = 0x42C2;

/// What a drifting puff looks like.
struct MistLook {
    EffectStrip cells;
    u16 palette;
    BlendMode blend;
};
constexpr MistLook GLOWING_MIST = {EFFECT_CELLS_PUFF, GLOWING_PALETTE, BLEND_ADD};
constexpr MistLook DARK_MIST = {EFFECT_CELLS_PUFF, DARKENING_PALETTE, BLEND_SUBTRACT};
constexpr MistLook THICK_MIST = {EFFECT_CELLS_MOTE, DARKENING_PALETTE, BLEND_SUBTRACT};

// The shining flag wins over the level; among the darkening puffs, level 3 gets the thicker look.
const MistLook& _mistLook(s32 argument, s32 level) {
    return argument & NECROSIS_PUFF_BLEND_ADD_FLAG ? GLOWING_MIST : level == 3 ? THICK_MIST : DARK_MIST;
}

// Sine and cosine are scaled by 4096, hence the shifts. x and y together have the given speed and
// z adds up to the size of x, so the whole may be up to 1.4 times as fast: speed 50 with both
// angles at 1024 gives 50, 0, 50.
SVECTOR _anyDirection(s32 speed) {
    const s32 angle = randomAngle(), elevation = randomAngle();
    const s32 x = speed * rsin(angle) >> 12;
    return shortVector(x, speed * rcos(angle) >> 12, x * rsin(elevation) >> 12);
}

} // namespace

void necrosisCastTask(Task* task) {
    constexpr s16 LINGER_FRAMES = 16;
    // A held cloud returns before its age is counted, so it resumes where it stopped.
    if (endCutOffPower(task) || powerIsHeld()) {
        return;
    }
    EffectWork& cloud = *effectWorkOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    cloud.age++;
    // A successful start goes on to travel in the same frame.
    if (task->state == CLOUD_STARTS && !_start(task, cloud, frame)) {
        return;
    }
    if (task->state == CLOUD_TRAVELS) {
        // At level 1 the cloud ends on frame 27, the first above 10 + 16.
        _travel(task, cloud);
    } else if (cloud.age > _gNecrosisLevelTuning[cloud.index].travelFrames + LINGER_FRAMES) {
        effectKillTask(&cloud, task);
    }
}

/// Marks the cloud's way and shrinks. The argument is its size.
void necrosisTrailPuffTask(Task* task) {
    constexpr s32 STEPS = 16, FRAMES_PER_MIST = 3, MIST_SMALLER = 256;
    // Under any other control value the puff neither ages nor draws, but it isn't killed either.
    if (gRoomEffectState->cyEffectControl != ROOM_EFFECT_CONTROL_RUNNING) {
        return;
    }
    EffectWork& puff = *effectWorkOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    const s32 fullSize = task->spawnArg1.value & SIZE_MASK, step = fullSize / STEPS;
    if (puff.age == 0) {
        puff.angle = randomAngle();
    }
    // The first frame has the full size. With 1056 the step is 66, so sizes run from 1056 down to
    // 66 and frame 17 ends it. The size must be at least 16, or the step would be 0 and the puff
    // would never end.
    const s32 size = fullSize - step * puff.age++;
    if (size < step) {
        effectKillTask(&puff, task);
        return;
    }
    effectRecompose(frame);
    drawSpriteQuad(
        frame, size, puff.angle,
        effectCell(EFFECT_CELLS_CLOUD, puff.age % EFFECT_CELLS_CLOUD.count, GLOWING_PALETTE, BLEND_ADD));
    // Happens at ages 3, 6, 9, 12 and 15, so a puff sheds five mists. The smallest puff, 1056,
    // gives mists of 800.
    if (puff.age % FRAMES_PER_MIST == 0) {
        spawnWithPower(task, EffectRow::necrosisMistPuffTask, fullSize - MIST_SMALLER);
    }
}

/// Drifts away from the cloud. The argument is its size.
void necrosisMistPuffTask(Task* task) {
    constexpr s32 FRAMES_FOR_SIZE = 20;
    if (gRoomEffectState->cyEffectControl != ROOM_EFFECT_CONTROL_RUNNING) {
        return;
    }
    EffectWork& puff = *effectWorkOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    if (task->state == 0) {
        const s32 level = attachmentCastLevel(), size = task->spawnArg1.value & SIZE_MASK;
        // The level serves as the state: it is never 0 once started, and it keeps the look steady
        // if the cast level changes later.
        task->state = level;
        puff.move = _anyDirection(size / FRAMES_FOR_SIZE);
        puff.scale = static_cast<s16>(size);
        // Level 1 never shines, level 2 one time in four, level 3 half the time. The flag is the
        // first bit above the size, so it leaves the size as it was.
        if ((randomNext() & 3) < level - 1) {
            task->spawnArg1.value |= NECROSIS_PUFF_BLEND_ADD_FLAG;
        }
        puff.angle = randomAngle();
    }
    const MistLook& look = _mistLook(task->spawnArg1.value, task->state);
    effectMoveBy(frame, puff.move);
    drawSpriteQuad(frame, puff.scale, puff.angle,
                   effectCell(look.cells, puff.age++, look.palette, look.blend));
    // The strip is shown once, a cell a frame, and the puff ends with its last cell.
    if (puff.age == look.cells.count) {
        effectKillTask(&puff, task);
    }
}
