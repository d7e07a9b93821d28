// What lies on the ground: pools and stains, and the glow that a dead creature leaves.
#include "gameplay/effects/ground_effects.h"

#include "gameplay/effects/effect_cells.h"
#include "gameplay/effects/effect_motion.h"
#include "main/memory/random.h"

#include <algorithm>
#include <iterator>

namespace {

// --- Pools

enum GroundDecalState : s32 {
    GROUND_DECAL_NEW = 0,
    GROUND_DECAL_SPREADS = 1,
    GROUND_DECAL_LIES = 2,
    GROUND_DECAL_FADES = 3, // asked for by its owner
};
// It joins the other fields of the same argument: the half size in bits 0 to 11 and the liquid in
// bits 16 to 19.
constexpr u32 EFFECT_GROUND_DECAL_START_FULL_BRIGHT = 0x20000000;
// Strength climbs from 4 to 128 in 31 moving turns. A fade from 128 takes 26: after 25 steps 3 is
// left, and the next one goes below zero and ends the task.
constexpr s16 DECAL_FULL = 128, DECAL_SPREAD_STEP = 4, DECAL_FADE_STEP = 5;

/// By bits 16 to 19 of the argument: what it takes from the floor, and what shines on it.
struct Liquid {
    u8 takes[3], gives[3];
};
constexpr Liquid _gLiquids[] = {
    {{56, 104, 108}, {30, 0, 0}}, // blood
    {{60, 28, 70}, {10, 26, 2}},  // poison
};

// Two sprites share one cell: one darkens the floor, one adds the shine. Both colours scale with
// strength, so at 64 blood takes 28, 52, 54 and gives 15, 0, 0.
void _drawDecal(const GfxCoord* frame, s32 halfSize, s32 cell, const Liquid& liquid, s32 strength) {
    const auto layer = [&](const u8* full, BlendMode blend) {
        const u8 rgb[3] = {static_cast<u8>(full[0] * strength / DECAL_FULL),
                           static_cast<u8>(full[1] * strength / DECAL_FULL),
                           static_cast<u8>(full[2] * strength / DECAL_FULL)};
        effectAddGroundSprite(frame->workm, halfSize,
                              effectCell(EFFECT_CELLS_POOL, cell, EFFECT_PALETTE_GREY, blend), rgb);
    };
    // What is linked later is drawn first.
    layer(liquid.gives, BLEND_ADD);
    layer(liquid.takes, BLEND_SUBTRACT);
}

// --- The glow

constexpr s16 RED_GLOW_FRAMES = 90, RED_GLOW_BRIGHT_FRAMES = 20;
constexpr s32 RED_GLOW_HALF_SIZE = 500;

} // namespace

void _effectDrawAnimatedGroundQuad(const GfxCoord* coord, s32 halfSize, u32 frame, u32 palette) {
    // By palette: x in video memory, all in one row.
    constexpr u16 _gEffectSpriteClutX[] = {0x50, 0x110, 0x60, 0x120, 0xE0, 0x130};
    constexpr u16 EFFECT_ANIMATED_GROUND_CLUT_Y = 266;
    // A palette past the end of the table falls back to the last entry, 0x130.
    const u16 x = _gEffectSpriteClutX[std::min<size_t>(palette, std::size(_gEffectSpriteClutX) - 1)];
    // The row goes in from bit 6 up and x in units of 16 pixels below it: palette 0 gives 266 << 6
    // | 5, which is 0x4285.
    effectAddGroundSprite(coord->workm, halfSize,
                          effectCell(EFFECT_CELLS_STAIN, frame & 7,
                                     static_cast<u16>(EFFECT_ANIMATED_GROUND_CLUT_Y << 6 | x >> 4),
                                     BLEND_ADD),
                          nullptr);
}

void effectSpriteTask46(Task* task) {
    const EffectTurn turn = effectTakeTurn(task);
    if (turn == EFFECT_TURN_ENDED || turn == EFFECT_TURN_HIDDEN) {
        return;
    }
    EffectWork& work = *effectWorkOf(task);
    const u32 argument = task->spawnArg1.unsignedValue;
    // A hidden turn returns before this, so the setup waits for the first turn that draws. The
    // cell is chosen once and kept, or the pool would change its shape from frame to frame.
    if (task->state == GROUND_DECAL_NEW) {
        work.index = static_cast<s16>(randomNext() % EFFECT_CELLS_POOL.count);
        const bool isThere = argument & EFFECT_GROUND_DECAL_START_FULL_BRIGHT;
        work.scale = isThere ? DECAL_FULL : DECAL_SPREAD_STEP;
        task->state = isThere ? GROUND_DECAL_LIES : GROUND_DECAL_SPREADS;
    }
    GfxCoord* const frame = effectCoordOf(task);
    effectRecompose(frame);
    const s32 halfSize = argument & 0xFFF;
    const bool isSpreading = task->state == GROUND_DECAL_SPREADS;
    // While it spreads, the size grows from about half to full along with the strength: a half
    // size of 512 at strength 64 is drawn as 512 * 192 / 256 = 384.
    _drawDecal(frame, isSpreading ? halfSize * (DECAL_FULL + work.scale) / (2 * DECAL_FULL) : halfSize,
               work.index, _gLiquids[std::min<size_t>(argument >> 16 & 15, std::size(_gLiquids) - 1)],
               work.scale);
    // Outside a moving turn the pool is still drawn, but its strength and state stand still.
    if (turn != EFFECT_TURN_MOVES) {
        return;
    }
    if (isSpreading) {
        work.scale += DECAL_SPREAD_STEP;
        task->state = work.scale >= DECAL_FULL ? GROUND_DECAL_LIES : GROUND_DECAL_SPREADS;
    } else if (task->state == GROUND_DECAL_FADES) {
        work.scale -= DECAL_FADE_STEP;
        // The check follows the drawing and the subtraction, so a strength of zero or less is
        // never drawn.
        if (work.scale <= 0) {
            effectKillTask(&work, task);
        }
    }
}

void effectSpriteTask9E(Task* task) {
    const EffectTurn turn = effectTakeTurn(task);
    if (turn == EFFECT_TURN_ENDED || turn == EFFECT_TURN_HIDDEN) {
        return;
    }
    EffectWork& work = *effectWorkOf(task);
    if (work.age >= RED_GLOW_FRAMES) {
        effectKillTask(&work, task);
        return;
    }
    GfxCoord* const frame = effectCoordOf(task);
    effectRecompose(frame);
    // The cap holds the red at 230 up to age 20, then it falls in a straight line: at age 55, 35
    // of 70 are left and red is 115.
    const s32 left = std::min<s32>(RED_GLOW_FRAMES - work.age, RED_GLOW_FRAMES - RED_GLOW_BRIGHT_FRAMES);
    const u8 red = static_cast<u8>(230 * left / (RED_GLOW_FRAMES - RED_GLOW_BRIGHT_FRAMES));
    // It opens from 200 by 40 a tick and stops at 500 from age 8 on.
    const s32 halfSize = std::min(RED_GLOW_HALF_SIZE, 200 + 40 * work.age);
    const auto layer = [&](const u8(&rgb)[3], BlendMode blend) {
        effectAddGroundSprite(frame->workm, halfSize,
                              effectCell(EFFECT_CELLS_GROUND_GLOW, work.age & 1, EFFECT_PALETTE_GREY, blend),
                              rgb);
    };
    // A grey floor would look pink if it kept its green and blue.
    layer({red, 0, 0}, BLEND_ADD);
    layer({0, static_cast<u8>(red / 2), static_cast<u8>(red / 2)}, BLEND_SUBTRACT);
    // Age grows only in a moving turn. As it also picks the cell, size and brightness, a paused
    // glow stays as it is.
    work.age += turn == EFFECT_TURN_MOVES;
}
