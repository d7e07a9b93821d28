// The light of blows in the training room: arcs that leap from the stinger's shield, a flash where something
// is hit, the spiral that heals the stinger, and Yrel's glow.
#include "cy/shared/power_draw.h"
#include "gameplay/effects/effect_cells.h"
#include "gameplay/effects/effect_draw.h"
#include "gameplay/effects/effect_motion.h"
#include "main/memory/random.h"
#include "main/tasks/task.h"
#include "rooms/kit/lights/hit_flash.h"
#include "rooms/kit/lights/yrel_glow.h"
#include "rooms/shelter_b6_corridor/machine_pictures.h"
#include "rooms/shelter_b6_training_room/training_room.h"
#include "shared/kit/creature.h"
#include "shared/kit/others.h"
#include "vantic/libgte.h"

namespace {

// --- Yrel

constexpr s32 YRELS_HIPS = 1;

// Refreshed by Yrel's glow on each moving frame and read by the arcs, which ask whether she is
// alive before they use it. Until the glow has been drawn once, they have nobody to leap to.
KeptCreature _gYrel; // to whom the arcs leap

} // namespace

void shelterB6TrainingRoomDrawBodyGlow(Task* yrel) {
    if (effectsMove()) {
        _gYrel = creatureKeep(enemyOf(yrel));
        yrelGlowDraw(yrel);
    }
}

void shelterB6TrainingRoomSetPartDestroyedSprites(u8 machine, u8 isBroken) {
    static constexpr BrokenMachinePicture PICTURES[] = {{0, 3, 2}, {0, 7, 1}, {1, 3, 1}, {1, 7, 2}};
    showMachine(PICTURES, machine, isBroken);
}

// --- Arcs

void shelterB6TrainingRoomSpawnShieldArcs(Task* stinger) {
    constexpr s32 CHANCE = 8, PARTS = 18;
    // On average one moving frame in eight spawns an arc, on one of the parts 1 to 18; part 0 is
    // never chosen.
    if (effectsMove() && randomNext() % CHANCE == 0) {
        effectSpawn(EffectRow::shelterB6TrainingRoomEnergyArcTask, &partOf(stinger, 1 + randomNext() % PARTS),
                    0, nullptr);
    }
}

/// `scale` is its size, `angle` its turn, `period` how long it lives.
void shelterB6TrainingRoomEnergyArcTask(Task* task) {
    if (!effectsMove()) {
        return;
    }
    EffectWork& work = *effectWorkOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    work.age++;
    if (task->state == 0) {
        effectStayWithParent(task, false);
        // The size falls between 256 and 767.
        work.scale = static_cast<s16>(256 + (randomNext() & 511));
        // One random number serves twice: its low 12 bits are the turn, its low 4 bits add 0 to 15
        // to a life of at least 6.
        const s32 lot = randomNext();
        work.angle = static_cast<s16>(lot & 0xFFF);
        work.period = static_cast<s16>(6 + (lot & 15));
        task->state = 1;
    }
    effectRecompose(frame);
    EffectPoint spark;
    if (effectProject(frame, &spark)) {
        const EffectCell cell = effectCell(EFFECT_CELLS_CLOUD, work.age % EFFECT_CELLS_CLOUD.count,
                                           EFFECT_PALETTE_CLOUD_SPARK, BLEND_ADD);
        effectAddSprite(spark, work.scale * cell.span / spark.depth, work.angle, cell, nullptr);
        const Enemy* const yrel = creatureIfAlive(_gYrel);
        EffectPoint hers;
        // The bolt is drawn at odd ages only, so it flickers. Half the age then counts 0, 1, 2
        // from one bolt to the next.
        if (work.age & 1 && yrel) {
            GfxCoord& hips = partOf(yrel->task, YRELS_HIPS);
            // Her hips are composed before they are projected, so that the bolt ends where they
            // are now.
            actorRenderComposeCoord(&hips);
            if (effectProject(&hips, &hers)) {
                drawBoltStrip(spark, hers, work.scale, work.age / 2, EFFECT_PALETTE_BOLT);
            }
        }
    }
    // The test follows the drawing, so an arc with period 6 is last drawn at age 7.
    if (work.age > work.period) {
        effectKillTask(&work, task);
    }
}

// --- Hits

void shelterB6TrainingRoomHitFlashTask(Task* task) {
    hitFlashRun(task);
}

// --- The stinger is healed: small lights rise around it in a spiral, and sink

/// `scale` is the spiral's angle.
void shelterB6TrainingRoomHealSpiralTask(Task* task) {
    // The middle is a fixed place in the room; the spiral doesn't follow the stinger.
    constexpr SVECTOR MIDDLE = {2500, -1000, 7750, 0};
    constexpr s32 RADIUS = 1000, RISES_BY = 200;
    constexpr s16 LIGHTS = 21;
    if (!effectsMove()) {
        return;
    }
    EffectWork& work = *effectWorkOf(task);
    // One light is spawned per moving frame, 21 in all, at heights from -1200 to -5200.
    if (work.age >= LIGHTS) {
        effectKillTask(&work, task);
        return;
    }
    work.age++;
    // Each light is an eighth to nearly a quarter of a turn past the last. The mask keeps the
    // angle within one turn of 4096.
    work.scale = static_cast<s16>((work.scale + 512 + (randomNext() & 511)) & 4095);
    // Sine and cosine have 4096 for one, so the product is shifted down by 12 only after
    // multiplying; shifting first would lose the fraction.
    const SVECTOR place =
        shortVector(MIDDLE.vx + (RADIUS * rcos(work.scale) >> 12), MIDDLE.vy - RISES_BY * work.age,
                    MIDDLE.vz + (RADIUS * rsin(work.scale) >> 12));
    effectSpawn(EffectRow::shelterB6TrainingRoomDescendingSpriteTask, nullptr, 0, &place);
}

void shelterB6TrainingRoomDescendingSpriteTask(Task* task) {
    constexpr SVECTOR SINKS = {0, 32, 0, 0};
    constexpr s16 FRAMES = 60;
    constexpr s32 SIZE = 768, BRIGHTNESS = 128;
    if (!effectsMove()) {
        return;
    }
    EffectWork& work = *effectWorkOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    effectMoveBy(frame, SINKS);
    // The light sinks 32 on every moving frame but is drawn on odd ones, 30 times before it dies
    // at age 60.
    if (++work.age >= FRAMES) {
        effectKillTask(&work, task);
    } else if (work.age & 1) {
        // The picture number cycles through 0 to 3. About one drawing in four leaves a sinking
        // sprite behind.
        effectDrawModulatedBillboard(frame, ++work.index & 3, SIZE, BRIGHTNESS);
        if ((randomNext() & 3) == 0) {
            effectSpawn(EffectRow::shelterB6TrainingRoomSinkingSpriteTask, frame, 0, nullptr);
        }
    }
}

void shelterB6TrainingRoomSinkingSpriteTask(Task* task) {
    constexpr SVECTOR SINKS = {0, 8, 0, 0};
    constexpr s16 SIZE = 1024, PICTURES = 8;
    constexpr s32 PALETTE = 1 << 12;
    if (!effectsMove()) {
        return;
    }
    EffectWork& work = *effectWorkOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    if (task->state == 0) {
        // The palette bit lies just above the 12 bits of the angle, so both share one number
        // without overlapping.
        work.angle = static_cast<s16>(PALETTE | (randomNext() & 0xFFF));
        task->state = 1;
    }
    effectMoveBy(frame, SINKS);
    // Odd ages draw and even ages go on to the next picture. The eighth advance, at age 16, ends
    // the sprite after it has sunk 128.
    if (++work.age & 1) {
        effectDrawSpinningBillboard(frame, work.index, SIZE, work.angle);
    } else if (++work.index == PICTURES) {
        effectKillTask(&work, task);
    }
}
