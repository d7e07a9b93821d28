// The shape in which the console's display area is seen.
#pragma once

#include "platform/sdl3_gpu/gpu_state.h"

// Derives the picture's aspect ratio from its size in pixels in aspect mode 1, otherwise from the
// display ranges, and falls back to 4:3 when a size is missing.
constexpr float STANDARD_ASPECT = 4.0f / 3;
constexpr float WIDE_ASPECT = 16.0f / 9;

inline float DisplayAspect() {
    const auto [width, height] = gGpu.display_size;
    if (gGpu.aspect_mode == 1) {
        return height < 1 ? STANDARD_ASPECT : static_cast<float>(width) / static_cast<float>(height);
    }
    if (gGpu.set_disp_horiz < 1 || gGpu.set_disp_vert < 1) {
        return STANDARD_ASPECT;
    }
    const float lines = gGpu.is_pal ? 288 : 240;
    // Without PAL, a range of 256 by 240 gives 4:3, and 256 by 224 about 1.43.
    return static_cast<float>(gGpu.set_disp_horiz) * STANDARD_ASPECT / 256 /
           (static_cast<float>(gGpu.set_disp_vert) / lines);
}
