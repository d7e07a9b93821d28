// The light on the hammer while its battery holds charge, the bolts of a discharge, and those that strike
// back from whoever is hit.
#include "cy/shared/power_draw.h"
#include "gameplay/effects/effect.h"
#include "gameplay/effects/effect_cells.h"
#include "gameplay/effects/effect_motion.h"
#include "gameplay/heroine/weapon_effect.h"
#include "main/memory/random.h"
#include "main/models/coord_math.h"
#include "main/tasks/task.h"
#include "vantic/libgte.h"
#include "weapons/shared/weapon_glow.h"

namespace {

// Draws the hammer's light in two kinds of effect task. The glow stays with its parent and does
// what its first spawn argument asks, which the attack changes while it runs. It also keeps its
// place in the room in _gM4a1HammerAttachmentOrigin, and the impact flash draws its bolt from
// whoever is hit back to that point. Both kinds set themselves up at state 0 and draw their
// pictures on every other frame.
constexpr u16 PALETTE_CHARGE = 0x430C, PALETTE_BOLT = 0x4287;
constexpr s32 M4A1_HAMMER_BEAM_WIDTH_SCALE = 640, M4A1_HAMMER_LIGHT_SLOT = 1;

/// Null while there is no glow.
Task* _gM4a1HammerGlowTask;
SVECTOR _gM4a1HammerAttachmentOrigin; // where the glow is in the room

/// Bolts around the muzzle: where they end.
struct Strand {
    // The angle is in 4096ths of a turn around the y axis, the height runs along that axis and the
    // radius away from it.
    s16 angle, height, radius;
};
Strand _gM4a1HammerSparkState[8];

void _drawFlash(const GfxCoord* frame, s32 age, s32 size, s32 angle) {
    drawSpriteQuad(
        frame, size, angle,
        effectCell(EFFECT_CELLS_CLOUD, age % EFFECT_CELLS_CLOUD.count, EFFECT_PALETTE_SHARD, BLEND_ADD));
}

void _drawCharge(const GfxCoord* frame, s32 age, s32 size, s32 angle) {
    drawSpriteQuad(frame, size, angle,
                   effectCell(EFFECT_CELLS_SPARK, age % EFFECT_CELLS_SPARK.count, PALETTE_CHARGE, BLEND_ADD));
}

// --- The glow. EffectWork: `index` counts the frames of a discharge, `angle` is the picture's turn, and
// `period` its size.

constexpr SVECTOR GLOW_PLACE = {0, 640, 32, 0}; // of the weapon
constexpr s32 PICTURE_TURN_FRAMES = 16;
constexpr s16 M4A1_HAMMER_CHARGED_TICKS = 5;

void _releaseGlow(Task* task) {
    // Compared first, so that an old glow released after a new one has started does not wipe the
    // new one's pointer.
    if (_gM4a1HammerGlowTask == task) {
        _gM4a1HammerGlowTask = nullptr;
    }
    effectRelease(task);
}

void _turnPicture(EffectWork& work) {
    if (work.age % PICTURE_TURN_FRAMES == 0) {
        work.angle = randomAngle();
    }
}

void _startStrands() {
    s16 angle = 0;
    for (Strand& strand : _gM4a1HammerSparkState) {
        // Eight strands in steps of 512 share the 4096 of a full turn, and the random 0 to 511
        // keeps each in its own eighth.
        strand.angle = static_cast<s16>(angle + (randomNext() & 511));
        strand.height = static_cast<s16>(512 + (randomNext() & 2047));
        strand.radius = static_cast<s16>(randomNext() & 1023);
        angle += 512;
    }
}

void _drawStrands(const GfxCoord* frame, s32 age) {
    for (Strand& strand : _gM4a1HammerSparkState) {
        // Between 255 back and 256 on, so a strand sways either way, while its height only grows
        // and carries the end away from the muzzle.
        strand.angle += static_cast<s16>(256 - (randomNext() & 511));
        strand.height += static_cast<s16>(randomNext() & 255);
        // rsin and rcos give 4096 for one, hence the shift: a radius of 800 at angle 1024 gives
        // 800 * 4096 >> 12 = 800 in x and 0 in z.
        const SVECTOR end = {static_cast<s16>(strand.radius * rsin(strand.angle) >> 12), strand.height,
                             static_cast<s16>(strand.radius * rcos(strand.angle) >> 12), 0};
        drawBoltStrip(frame, end, M4A1_HAMMER_BEAM_WIDTH_SCALE, age, PALETTE_BOLT);
    }
}

void _discharge(EffectWork& work, const GfxCoord* frame, s32& request) {
    if (work.index == 0) {
        _startStrands();
    }
    _turnPicture(work);
    // Size and angle are kept in the work, so that _holdStill can show the same picture again
    // during a pause.
    work.period = static_cast<s16>(1024 + (randomNext() & 1023));
    if (work.age % 2 == 0) {
        _drawFlash(frame, work.age / 2, work.period, work.angle);
        _drawStrands(frame, work.age);
    }
    flickerBlue(frame, {M4A1_HAMMER_LIGHT_SLOT, 2048, 1024, 16384});
    // The request is the task's own spawn argument, so after the fifth frame the next call goes to
    // _glow.
    if (++work.index >= M4A1_HAMMER_CHARGED_TICKS) {
        request = HAMMER_GLOW_IDLE;
    }
}

void _glow(EffectWork& work, const GfxCoord* frame) {
    _turnPicture(work);
    work.period = static_cast<s16>(192 + (randomNext() & 255));
    if (work.age % 2 == 0) {
        _drawCharge(frame, work.age / 2, work.period, work.angle);
    }
    flickerBlue(frame, {M4A1_HAMMER_LIGHT_SLOT, 1024, 128, 1024});
    // New strands are made only at index 0, so the idle glow makes the next discharge start
    // afresh.
    work.index = 0;
}

void _holdStill(const EffectWork& work, const GfxCoord* frame, s32 request) {
    // Draws no random numbers and changes nothing in the work, so the picture stands still until
    // the pause ends.
    if (work.age % 2 == 0 && request == HAMMER_GLOW_DISCHARGES) {
        _drawFlash(frame, work.age / 2, work.period, work.angle);
    } else if (work.age % 2 == 0 && request == HAMMER_GLOW_IDLE) {
        _drawCharge(frame, work.age / 2, work.period, work.angle);
    }
}

} // namespace

void m4a1HammerGlowTask(Task* task) {
    // While this is false, the set-up, the age and even a request to end have to wait.
    if (!isWeaponGlowSeen(GAME_TASK_SLOT_PLAYER)) {
        return;
    }
    EffectWork& work = *effectWorkOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    if (task->state == 0) {
        task->state = 1;
        task->release = _releaseGlow;
        _gM4a1HammerGlowTask = task;
        work.pos = GLOW_PLACE;
        effectStayWithParent(task, false);
        return;
    }
    s32& request = task->spawnArg1.value;
    // Looked at before the pause, so the glow can end while the room's effects are held.
    if (request == HAMMER_GLOW_ENDS) {
        effectKillTask(&work, task);
        return;
    }
    effectRecompose(frame);
    MATRIX rotation;
    // Kept up to date during a pause too, since the impact flash aims its bolt at this point.
    gfxComposeNodeWorldTransform(frame, &rotation, &_gM4a1HammerAttachmentOrigin);
    if (gRoomEffectState->effectControl == ROOM_EFFECT_CONTROL_PAUSED) {
        _holdStill(work, frame, request);
        return;
    }
    // Wraps from 32767 to 0 and so never turns negative. Both 2 and 16 divide 32768, so the rhythm
    // of drawing and turning runs on across the wrap.
    work.age = (work.age + 1) & 0x7FFF;
    // HAMMER_GLOW_OFF fits neither branch: the task lives on and draws nothing until it is asked
    // for something else.
    if (request == HAMMER_GLOW_DISCHARGES) {
        _discharge(work, frame, request);
    } else if (request == HAMMER_GLOW_IDLE) {
        _glow(work, frame);
    }
}

/// Whoever is hit shows it, whatever becomes of the other effects.
void m4a1HammerImpactFlashTask(Task* task) {
    constexpr s16 M4A1_HAMMER_IMPACT_LIFETIME = 25, M4A1_HAMMER_IMPACT_BEAM_END_AGE = 8;
    constexpr s32 M4A1_HAMMER_IMPACT_SPRITE_SIZE = 1024;
    EffectWork& work = *effectWorkOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    // Counted before the drawing, so a flash that begins at age 0 is seen in its first call, at
    // age 1.
    work.age++;
    if (task->state == 0) {
        task->state = 1;
        if (_gM4a1HammerGlowTask) {
            taskReparent(_gM4a1HammerGlowTask, task);
        }
        if (task->spawnArg1.value) {
            effectStayWithParent(task, false);
        }
        work.angle = randomAngle();
    }
    if (work.age % 2 == 1) {
        effectRecompose(frame);
        work.index++;
        _drawFlash(frame, work.index, M4A1_HAMMER_IMPACT_SPRITE_SIZE, work.angle);
        EffectPoint from, to;
        // Bolts appear at ages 1, 3, 5 and 7 only, and only if both ends can be projected; the
        // flash itself goes on until age 25.
        if (work.age < M4A1_HAMMER_IMPACT_BEAM_END_AGE && effectProject(frame, &from) &&
            effectProject(gGfxViewCoord.workm, &_gM4a1HammerAttachmentOrigin, &to)) {
            drawBoltStrip(from, to, M4A1_HAMMER_BEAM_WIDTH_SCALE, work.index, PALETTE_BOLT);
        }
    }
    if (work.age >= M4A1_HAMMER_IMPACT_LIFETIME) {
        effectKillTask(&work, task);
    }
}
