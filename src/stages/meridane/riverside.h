// What the promenade and the bridge share, since they lie at the same river: its surface, and their lights.
#pragma once

#include "gameplay/effects/effect_cells.h"
#include "rooms/kit/lights/glows.h"
#include "rooms/kit/things/scenery.h"

// --- The water

constexpr RoomScenery riverSurface(ViewSet hiddenIn) {
    return {.place = {-9200, 300, -2800, 0}, .hiddenIn = hiddenIn};
}
/// Call it when the room starts. The record has to outlive the room.
void riverBegin(const RoomScenery& surface);

// --- The lights, whose pictures lie on each room's own page of effects

enum RiverLamp : u8 { RIVER_LAMP_DIM, RIVER_LAMP_BRIGHT, RIVER_LAMP_FAINT };

constexpr EffectStrip RIVER_LAMPS = {704, 40, 16, 40, 40, 3, 3};
constexpr u16 RIVER_LAMP_PALETTE = 0x4382;
inline constexpr EffectCell gRiverLampCells[] = {
    effectCell(RIVER_LAMPS, 0, RIVER_LAMP_PALETTE, BLEND_ADD),
    effectCell(RIVER_LAMPS, 1, RIVER_LAMP_PALETTE + 1, BLEND_ADD),
    effectCell(RIVER_LAMPS, 2, RIVER_LAMP_PALETTE + 2, BLEND_ADD)};

/// `point` is the lamp's number in the room, whose disc tells the views.
constexpr GlowRow riverLamp(u8 point, RiverLamp lamp) {
    constexpr u8 LEVELS[] = {32, 96, 32}, FLICKERS[] = {8, 16, 12};
    return {.shape = GLOW_CLIPPED_FLARE,
            .point = point,
            .scale = 640,
            .level = LEVELS[lamp],
            .flicker = FLICKERS[lamp],
            .cell = &gRiverLampCells[lamp]};
}

/// A star that twinkles, and the patch of light below it. Both live for one frame; the star's argument is its
/// time.
void riverStarRun(Task* task, s32 flareHalfDiagonal);
void riverGroundGlowRun(Task* task);
