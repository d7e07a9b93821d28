// Lamps as many rooms have them. A tube shines from its point in the room's list to the one behind it.
#pragma once

#include "rooms/kit/lights/glows.h"

/// `color` as for a disc.
constexpr GlowRow discLamp(ViewSet views, s32 point, s16 scale, u16 color) {
    return {
        .views = views, .shape = GLOW_DISC, .point = static_cast<u8>(point), .scale = scale, .color = color};
}

/// By its number, for a list that has nothing before its tubes. `color` as for a capsule.
constexpr GlowRow litTube(ViewSet views, s32 number, s16 scale, u16 color) {
    return {.views = views,
            .shape = GLOW_CAPSULE,
            .point = static_cast<u8>(2 * number),
            .scale = scale,
            .color = color};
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
