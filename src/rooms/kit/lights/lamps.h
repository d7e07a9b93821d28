// Lamps as many rooms have them. A tube shines from its point in the room's list to the one behind it.
#pragma once

#include "rooms/kit/lights/glows.h"

/// `color` as for a disc.
constexpr GlowRow discLamp(ViewSet views, s32 point, s16 scale, u16 color) {
    return {
        .views = views, .shape = GLOW_DISC, .point = static_cast<u8>(point), .scale = scale, .color = color};
}

/// Of the desert town's houses, seen from far away, too.
constexpr GlowRow houseLantern(ViewSet views, s32 point) {
    return {.views = views,
            .shape = GLOW_CLIPPED_FLARE,
            .point = static_cast<u8>(point),
            .texture = 1,
            .scale = 896};
}

/// White, with the soft ends of a shaft.
constexpr GlowRow softTube(ViewSet views, s32 point, s16 scale = 384) {
    return {.views = views, .shape = GLOW_SHAFT, .point = static_cast<u8>(point), .scale = scale};
}
/// `color` as for a capsule.
constexpr GlowRow capsuleTube(ViewSet views, s32 point, s16 scale = 512, u16 color = 0x444) {
    return {.views = views,
            .shape = GLOW_CAPSULE,
            .point = static_cast<u8>(point),
            .scale = scale,
            .color = color};
}
/// By its number, for a list that has nothing before its tubes. `color` as for a capsule.
constexpr GlowRow litTube(ViewSet views, s32 number, s16 scale, u16 color) {
    return capsuleTube(views, 2 * number, scale, color);
}

// `angle` is that of one side on the screen, which the view decides.

/// `color` as for a beam.
constexpr GlowRow beamTube(ViewSet views, s32 point, s16 angle, u16 color = 0x111) {
    return {.views = views,
            .shape = GLOW_BEAM,
            .point = static_cast<u8>(point),
            .scale = 512,
            .angle = angle,
            .color = color};
}
constexpr GlowRow dimTube(ViewSet views, s32 point, s16 angle) {
    return {.views = views,
            .shape = GLOW_DIM_CAPSULE,
            .point = static_cast<u8>(point),
            .scale = 512,
            .angle = angle};
}
