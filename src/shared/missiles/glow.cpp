// Draws fireballs.
#include "shared/missiles/glow.h"

#include "gameplay/collision/collision.h"
#include "gameplay/effects/effect.h"
#include "gameplay/effects/effect_cells.h"
#include "gameplay/effects/effect_motion.h"
#include "main/frame/display.h"
#include "main/memory/random.h"

namespace {

// Shows a fireball as a flickering light on the room, two additive billboards and a glow on the
// ground. fireballDrawGlow() runs them in that order, and the parity of the animation frame
// switches cells, palettes and tint together.
constexpr s32 FIREBALL_LIGHT = 2;    // all fireballs share it: the last one drawn has it
constexpr u16 PALETTE_GLOW = 0x4312; // and the next one
constexpr u8 INNER_COLOR[] = {160, 128, 96}, GROUND_COLOR[] = {48, 32, 32};

void _fireballRefreshGlowLight(const GfxCoord& coord) {
    // Three random bits give 0 to 7, so red runs from 2048 to 3840 in steps of 256. Green is half
    // of it and blue a quarter, which keeps the hue.
    const s16 red = static_cast<s16>(2048 + 256 * (randomNext() >> 8 & 7));
    effectLightRoom(FIREBALL_LIGHT, &coord, 2,
                    {.red = red,
                     .green = static_cast<s16>(red / 2),
                     .blue = static_cast<s16>(red / 4),
                     .inner = 768,
                     .outer = 12288});
}

void _fireballDrawGroundGlow(const GfxCoord& coord, s32 halfExtent, s32 frame) {
    GfxCoord ground = {};
    // The ground coord is used only when the projection returns 1.
    if (gRoomEffectState->groundTraceEnabled &&
        worldCollisionProjectGroundCoord(const_cast<GfxCoord*>(&coord), &ground) == 1) {
        effectAddGroundSprite(
            ground.workm, halfExtent,
            effectCell(EFFECT_CELLS_GROUND_GLOW, frame, EFFECT_PALETTE_FLARE_HOT, BLEND_ADD), GROUND_COLOR);
    }
}

} // namespace

void fireballDrawGlow(const GfxCoord& coord, s32 halfExtent) {
    // Comes before the projection, so the room is lit even when the ball itself can't be
    // projected. The return below skips the ground glow too.
    _fireballRefreshGlowLight(coord);
    EffectPoint centre;
    if (!effectProject(&coord, &centre)) {
        return;
    }
    const bool isTinted = gDisplayState.animFrame & 1;
    const EffectCell inner = isTinted
                                 ? effectCell(EFFECT_CELLS_FLARE, 0, EFFECT_PALETTE_FLARE, BLEND_ADD)
                                 : effectCell(EFFECT_CELLS_FLARE, 1, EFFECT_PALETTE_FLARE_HOT, BLEND_ADD);
    // Sizes fall with depth: a half extent of 300 at depth 1000 gives 5 here and 8 for the outer
    // sprite.
    effectAddUprightSprite(centre, halfExtent * 55 / 3 / centre.depth, inner,
                           isTinted ? INNER_COLOR : nullptr);
    effectAddUprightSprite(
        centre, halfExtent * 55 / 2 / centre.depth,
        effectCell(EFFECT_CELLS_GLOW, 0, static_cast<u16>(PALETTE_GLOW + isTinted), BLEND_ADD), nullptr);
    // The flag serves as a number here, 0 or 1, and picks the ground cell.
    _fireballDrawGroundGlow(coord, halfExtent, isTinted);
}
