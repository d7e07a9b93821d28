// The glow on a projectile that a creature spits, and what is seen where it lands.
#include "gameplay/effects/projectile_glow.h"

#include "gameplay/effects/effect_cells.h"
#include "gameplay/effects/effect_motion.h"
#include "main/memory/random.h"

namespace {

// One task shows a projectile's glow and then its landing, with spawnArg1 as the step. Flight goes
// on until something outside the task sets another step, and either burst finishes by setting the
// kill step, which is carried out on a later turn. The quad burst plays a flat, growing splash
// over several frames; the particle burst spawns its puffs in a single turn.
constexpr s32 GLOW_SIZE = 448;
constexpr u8 GLOW_RGB[3] = {120, 190, 70};
constexpr s16 SPLASH_FRAMES_PER_CELL = 2;
constexpr s32 SPLASH_HALF_SIZE = 90, SPLASH_GROWTH = 14;
/// Where its drops begin; the puffs keep the place.
constexpr SVECTOR _gDrops[] = {{0, 0, 0, 0},     {90, 30, 40, 0},    {-80, 50, -50, 0}, {30, 110, -90, 0},
                               {-40, 90, 90, 0}, {120, 130, -20, 0}, {-120, 140, 20, 0}};
constexpr s32 PARTICLE_ARGUMENT = 0x10112300; // that of creatures with another blood

// A random cell and a random angle in every frame make the glow flicker. Dividing by depth shrinks
// it with distance, and nothing is drawn when effectProject fails.
void _drawGlow(const GfxCoord* frame) {
    EffectPoint at;
    if (effectProject(frame, &at)) {
        const EffectCell cell =
            effectCell(EFFECT_CELLS_MOTE, static_cast<s32>(randomNext() % 6), EFFECT_PALETTE_GREY, BLEND_ADD);
        effectAddSprite(at, GLOW_SIZE * cell.span / at.depth, randomAngle(), cell, GLOW_RGB);
    }
}

} // namespace

void effectProjectileGlowTask(Task* task) {
    const EffectTurn turn = effectTakeTurn(task);
    if (turn == EFFECT_TURN_ENDED || turn == EFFECT_TURN_HIDDEN) {
        return;
    }
    EffectWork& work = *effectWorkOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    switch (task->spawnArg1.value) {
    case EFFECT_PROJECTILE_GLOW_NEW:
        effectStayWithParent(task, false);
        task->spawnArg1 = EFFECT_PROJECTILE_GLOW_FLIGHT;
        [[fallthrough]];
    case EFFECT_PROJECTILE_GLOW_FLIGHT:
        effectRecompose(frame);
        _drawGlow(frame);
        break;
    case EFFECT_PROJECTILE_GLOW_QUAD_BURST: {
        const s32 cell = work.age / SPLASH_FRAMES_PER_CELL;
        if (cell >= EFFECT_CELLS_STAIN.count) {
            task->spawnArg1 = EFFECT_PROJECTILE_GLOW_KILL;
            break;
        }
        effectRecompose(frame);
        effectAddGroundSprite(frame->workm, SPLASH_HALF_SIZE + SPLASH_GROWTH * work.age,
                              effectCell(EFFECT_CELLS_STAIN, cell, EFFECT_PALETTE_GREY, BLEND_ADD), GLOW_RGB);
        // A turn that is shown but doesn't move redraws the same splash. Ages 0 and 1 show cell 0,
        // ages 2 and 3 cell 1; at age 5 the half size is 90 + 14 * 5 = 160.
        work.age += turn == EFFECT_TURN_MOVES;
        break;
    }
    case EFFECT_PROJECTILE_GLOW_PARTICLE_BURST:
        for (const SVECTOR& drop : _gDrops) {
            effectSpawn(EFFECT_HIT_PUFF, frame, PARTICLE_ARGUMENT, &drop);
        }
        task->spawnArg1 = EFFECT_PROJECTILE_GLOW_KILL;
        break;
    default:
        effectKillTask(&work, task);
        break;
    }
}
