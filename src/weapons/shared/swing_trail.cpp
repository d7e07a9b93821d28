/*
 * Records where two points of a weapon are in each frame and joins the last eight records into a
 * fading ribbon. The step functions raise the effect's age and call drawSwingTrail(), which
 * allocates the ring of samples in its first call and afterwards stores one sample and draws. The
 * age picks the place in the ring, so it must go up by one between draws. The two step functions
 * differ in how they treat pauses and when they end the task.
 */
#include "weapons/shared/swing_trail.h"

#include "gameplay/effects/effect_glow.h"
#include "gameplay/effects/effect_motion.h"
#include "main/memory/mem.h"
#include "main/models/coord_math.h"
#include "main/tasks/task.h"
#include "vantic/libgte.h"

namespace {

// Has to be a power of two, as SAMPLES - 1 serves as the mask that wraps indices.
constexpr s32 SAMPLES = 8;

/// Where the weapon's two points were in a frame, in the room.
struct Sample {
    SVECTOR edges[2];
};
/// The task's work. Frame n is sample n & 7.
struct SwingWork {
    Sample samples[SAMPLES];
};

Sample _sample(const GfxCoord* weapon, const SwingTrail& trail) {
    MATRIX turn;
    SVECTOR place;
    gfxComposeNodeWorldTransform(weapon, &turn, &place);
    Sample sample;
    for (s32 i = 0; i < 2; i++) {
        SVECTOR& edge = sample.edges[i];
        ApplyMatrixSV(&turn, &trail.edges[i], &edge);
        edge.vx += place.vx;
        edge.vy += place.vy;
        edge.vz += place.vz;
    }
    return sample;
}

/// A sample on the screen.
struct Rung {
    EffectPoint edges[2];
    bool isShown;
};

Rung _project(const Sample& sample) {
    Rung rung;
    rung.isShown = effectProject(gGfxViewCoord.workm, &sample.edges[0], &rung.edges[0]);
    // Not short-circuited: both points are projected, and the rung is shown only if both succeed.
    rung.isShown &= effectProject(gGfxViewCoord.workm, &sample.edges[1], &rung.edges[1]);
    return rung;
}

void _drawBetween(const Rung& newer, const Rung& older, const u8* color, s32 newerLight, s32 olderLight) {
    u8 newerRgb[3], olderRgb[3];
    for (s32 i = 0; i < 3; i++) {
        // With color at most 3 and light at most 64 the product is at most 192; a color of 4 would
        // make 256 and wrap to 0.
        newerRgb[i] = static_cast<u8>(color[i] * newerLight);
        olderRgb[i] = static_cast<u8>(color[i] * olderLight);
    }
    const s32 depth =
        (newer.edges[0].depth + newer.edges[1].depth + older.edges[0].depth + older.edges[1].depth) / 4;
    effectAddGlowQuad({newer.edges[0], newerRgb}, {newer.edges[1], newerRgb}, {older.edges[0], olderRgb},
                      {older.edges[1], olderRgb}, depth);
}

void _draw(const SwingWork& swing, s32 newest, const u8* color) {
    constexpr s32 LIGHT = 64, LIGHT_STEP = 9;
    Rung newer = _project(swing.samples[newest & (SAMPLES - 1)]);
    for (s32 age = 1; age < SAMPLES; age++) {
        // The mask wraps negative numbers, too: newest 1 and age 7 give -6, which is sample 2.
        const Rung older = _project(swing.samples[(newest - age) & (SAMPLES - 1)]);
        if (newer.isShown && older.isShown) {
            // The light falls from 64 at the newest rung to 1 at the oldest. Each strip starts
            // with the light that the one before ended with, so no seam shows.
            const s32 light = LIGHT - LIGHT_STEP * age;
            _drawBetween(newer, older, color, light + LIGHT_STEP, light);
        }
        newer = older;
    }
}

} // namespace

bool drawSwingTrail(Task* task, const SwingTrail& trail) {
    EffectWork& work = *effectWorkOf(task);
    const Sample sample = _sample(work.parent, trail);
    if (task->state == 0) {
        auto* const swing = static_cast<SwingWork*>(memCalloc(sizeof(SwingWork), false));
        if (!swing) {
            return false;
        }
        task->work = swing;
        task->state = 1;
        // All samples start at the present place, so the streak grows out of it and not out of
        // places where the weapon has never been. Nothing is drawn in this call.
        for (Sample& earlier : swing->samples) {
            earlier = sample;
        }
        return true;
    }
    SwingWork& swing = *static_cast<SwingWork*>(task->work);
    swing.samples[work.age & (SAMPLES - 1)] = sample;
    _draw(swing, work.age, trail.color);
    return true;
}

bool stepSwingTrail(Task* task, const SwingTrail& trail) {
    if (effectTakeTurn(task) != EFFECT_TURN_MOVES) {
        return false;
    }
    EffectWork& work = *effectWorkOf(task);
    work.age++;
    // Draws before it looks at the age, so the last frame is still seen. Running out of memory
    // ends the effect here, unlike in stepCreatureSwingTrail().
    if (!drawSwingTrail(task, trail) || work.age >= trail.frames) {
        effectKillTask(&work, task);
        return false;
    }
    return true;
}

void stepCreatureSwingTrail(Task* task, const SwingTrail& trail) {
    if (gRoomEffectState->effectControl > ROOM_EFFECT_CONTROL_PAUSED) {
        return;
    }
    EffectWork& work = *effectWorkOf(task);
    // Has to come before the drawing, which takes its sample from the parent.
    if (!work.parent) {
        effectKillTask(&work, task);
        return;
    }
    work.age++;
    if (!drawSwingTrail(task, trail)) {
        // The state is still 0 after a failure, so the next frame tries to allocate again and the
        // count of frames starts over.
        work.age = 0;
    } else if (work.age == task->spawnArg1.value) {
        effectKillTask(&work, task);
    }
}
