// Tubes that shine. A room's list of points has both ends of each, one tube after the other.
#pragma once

#include "rooms/kit/lights/glows.h"

/// `color` as for a capsule.
constexpr GlowRow litTube(ViewSet views, s32 number, s16 scale, u16 color) {
    return {.views = views,
            .shape = GLOW_CAPSULE,
            .point = static_cast<u8>(2 * number),
            .scale = scale,
            .color = color};
}
