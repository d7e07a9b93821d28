// The colours in which the light falls on a creature, by what ails it.
#include "gameplay/light/actor_color.h"

#include "gameplay/light/lights.h"
#include "gameplay/scenes/enemy.h"
#include "main/frame/display.h"
#include "main/models/angles.h"
#include "main/tasks/session.h"
#include "vantic/libgte.h"

#include <algorithm>

namespace {

// Bits 0-1 of colorMode are the mode, bits 2-3 the mode it replaces, bit 7 a pending flash. A
// change of mode rewrites the low four bits and keeps the rest.
constexpr u8 MODE_MASK = 3, PREVIOUS_MODE_SHIFT = 2, COLOR_FLASH = 0x80, KEPT_BITS = 0xF0;
constexpr s8 BLEND_STEPS = 16;

/// Each light in shades of its own brightness.
void _tintByBrightness(MATRIX* colors, s32 red, s32 green, s32 blue) {
    for (s32 i = 0; i < 3; i++) {
        // The three channels are read before they are overwritten. The weights add up to 16, so a
        // white light of 3300 gives 16 * 3300 / 33 = 1600, and the factors 4, 2, 1 make that 6400,
        // 3200, 1600.
        const s32 grey = (7 * colors->m[0][i] + 6 * colors->m[1][i] + 3 * colors->m[2][i]) / 33;
        colors->m[0][i] = static_cast<s16>(red * grey);
        colors->m[1][i] = static_cast<s16>(green * grey);
        colors->m[2][i] = static_cast<s16>(blue * grey);
    }
}

void _worldCoordRemapActorColor(Enemy* enemy, s32 mode, MATRIX* colors) {
    // A flash outranks the mode and uses up its bit, so it lasts for one call. The dying mode or a
    // nonzero spawnState leaves the bit set.
    if (mode != ACTOR_COLOR_DYING && enemy->colorMode & COLOR_FLASH && enemy->spawnState == 0) {
        actorColorFlash(colors);
        enemy->colorMode &= static_cast<u8>(~COLOR_FLASH);
        return;
    }
    switch (mode) {
    case ACTOR_COLOR_PLAIN:
        if (enemy->reactionFlags & ENEMY_REACTION_DAMAGE_OVER_TIME) {
            _tintByBrightness(colors, 3, 1, 3);
        }
        return;
    case ACTOR_COLOR_DYING:
        _tintByBrightness(colors, 4, 2, 1);
        return;
    case ACTOR_COLOR_BLACK:
        actorColorFill(colors, 0, 0, 0);
        return;
    case ACTOR_COLOR_REDDISH:
        actorColorFill(colors, 384, 256, 256);
        return;
    }
}

void _blend(MATRIX* colors, const MATRIX& previous, s32 stepsLeft) {
    // With 16 steps left the weight is 4096 and the previous colour shows alone; with 8 it is
    // 2048, an even mix.
    const s32 weight = stepsLeft * ONE / BLEND_STEPS;
    for (s32 row = 0; row < 3; row++) {
        for (s32 i = 0; i < 3; i++) {
            colors->m[row][i] = static_cast<s16>(colors->m[row][i] * (ONE - weight) / ONE +
                                                 previous.m[row][i] * weight / ONE);
        }
    }
}

} // namespace

void actorColorFill(MATRIX* colors, s32 red, s32 green, s32 blue) {
    std::ranges::fill(colors->m[0], static_cast<s16>(red));
    std::ranges::fill(colors->m[1], static_cast<s16>(green));
    std::ranges::fill(colors->m[2], static_cast<s16>(blue));
}

void actorColorFlash(MATRIX* colors) {
    // The sine takes 64 loops for a turn and keeps green between 2048 and 10240; even loops halve
    // it, which makes the flicker.
    const s32 green = rsin(gDisplayState.loopCount * 64) + 6144;
    actorColorFill(colors, 512, gDisplayState.loopCount & 1 ? green : green / 2, 512);
}

void worldCoordUpdateActorColor(Enemy* enemy, const VECTOR* worldPosition, s32, s32) {
    if (enemy->task->bodyKind != TASK_BODY_MODEL) {
        return;
    }
    const TmdObject* const model = enemy->task->extra.tmd;
    if ((model->flags & TMD_HIDDEN || !model->buffer) && gGameSession->sceneUpdatesPaused == 1) {
        return;
    }
    worldCoordSetModelLighting(model, worldPosition, 0, 3);
    // Copied after the lighting and before the remap, so that both modes start from the same
    // light.
    MATRIX previous = *model->colorMtx;
    _worldCoordRemapActorColor(enemy, enemy->colorMode & MODE_MASK, model->colorMtx);
    if (enemy->colorBlend > 0) {
        _worldCoordRemapActorColor(enemy, enemy->colorMode >> PREVIOUS_MODE_SHIFT & MODE_MASK, &previous);
        _blend(model->colorMtx, previous, enemy->colorBlend);
        // The blend stands still while actorControl is not 0.
        enemy->colorBlend = static_cast<s8>(enemy->colorBlend - (gSceneCombatState.actorControl == 0));
    }
}

void worldCoordSetActorColorMode(Enemy* enemy, s32 colorMode) {
    // Setting the mode it already has must not restart the blend.
    if (!enemy || (enemy->colorMode & MODE_MASK) == colorMode) {
        return;
    }
    const s32 previous = enemy->colorMode & MODE_MASK;
    // For example, 0x81 changed to mode 2 gives 0x80 | 1 << 2 | 2 = 0x86.
    enemy->colorMode = static_cast<u8>((enemy->colorMode & KEPT_BITS) | previous << PREVIOUS_MODE_SHIFT |
                                       (colorMode & MODE_MASK));
    // A change during a blend starts over from the full colour of the mode being left, not from
    // the mixture on show.
    enemy->colorBlend = BLEND_STEPS;
}
