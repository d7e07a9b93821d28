/*
 * Builds the sound numbers of a cast, ties child effects to the power's task and computes the
 * vectors that place and steer effects. The sound bank comes from the id in gAttachmentState at
 * the moment of the call. Homing takes two steps: wayToHeroine() gives a difference of places in
 * the room's axes, and steerTowards() bends a velocity gradually towards a target made from it.
 * Angles count 4096 to a full turn.
 */
#include "cy/shared/power_effects.h"

#include "cy/shared/power_cast.h"
#include "cy/shared/power_draw.h"
#include "gameplay/combat/attachment_state.h"
#include "gameplay/sounds/placed_sound.h"
#include "main/memory/random.h"
#include "main/models/coord_math.h"
#include "main/models/tmd.h"
#include "main/tasks/task.h"
#include "vantic/libgte.h"

#include <algorithm>

namespace {

// Goes at most 16 per call and lands exactly on the target: from 0 towards 40 it gives 16, 32, 40.
s16 _approached(s32 value, s32 target) {
    constexpr s32 STEP = 16;
    return static_cast<s16>(value + std::clamp(target - value, -STEP, STEP));
}

SVECTOR _placeInRoom(const GfxCoord* frame) {
    MATRIX rotation;
    SVECTOR place;
    gfxComposeNodeWorldTransform(frame, &rotation, &place);
    return place;
}

} // namespace

// The bank fills the upper half and the script the lower: bank 3 with script 5 gives 0x30005.
s32 castSound(s32 script) {
    constexpr u32 BANK = 0x10000;
    return static_cast<s32>(attachmentSoundBank(gAttachmentState.attachId) * BANK) + script;
}

void startCastSound(s32 script, const GfxCoord* frame) {
    worldCoordPlaySound(frame, castSound(script));
}

void spawnWithPower(Task* power, s32 effect, s32 argument, const SVECTOR& offset) {
    if (const EffectWork* const work = effectSpawn(effect, effectCoordOf(power), argument, &offset)) {
        taskReparent(power, work->task);
    }
}

// Sines are scaled by 4096, hence the shift: radius 600 at angle 1024 gives {0, 600}.
SVECTOR pointOnWheel(s32 radius, s32 angle) {
    return {static_cast<s16>(radius * rcos(angle) >> 12), static_cast<s16>(radius * rsin(angle) >> 12), 0, 0};
}

SVECTOR pointOnFloorRing(s32 radius, s32 angle) {
    return {static_cast<s16>(radius * rsin(angle) >> 12), 0, static_cast<s16>(radius * rcos(angle) >> 12), 0};
}

// Writes RING_SEGMENTS entries even for a band of fewer segments, so the array needs room for 16.
void shuffleBand(s16* phases) {
    for (s32 i = 0; i < RING_SEGMENTS; i++) {
        phases[i] = static_cast<s16>(randomNext() & 0xFF);
    }
}

SVECTOR wayToHeroine(const GfxCoord* frame) {
    constexpr s32 TRUNK = 1;
    const Task* const player = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
    // The body kind is checked before `extra.tmd` is read, and the part count before part 1 is.
    if (!player || player->bodyKind != TASK_BODY_MODEL || player->extra.tmd->partCount <= TRUNK) {
        return {};
    }
    const SVECTOR from = _placeInRoom(frame), to = _placeInRoom(&player->extra.tmd->coords[TRUNK]);
    return shortVector(to.vx - from.vx, to.vy - from.vy, to.vz - from.vz);
}

void steerTowards(SVECTOR& velocity, const SVECTOR& target) {
    velocity = {_approached(velocity.vx, target.vx), _approached(velocity.vy, target.vy),
                _approached(velocity.vz, target.vz), 0};
}
