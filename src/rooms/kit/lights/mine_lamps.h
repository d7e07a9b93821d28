// The lanterns that hang in the mine's tunnels, as their rooms draw their light.
#pragma once

#include "rooms/kit/lights/glows.h"

constexpr GlowRow mineLamp(u8 point, ViewSet views, s16 scale = 768) {
    return {.views = views, .shape = GLOW_FLARE, .point = point, .texture = 1, .scale = scale};
}
