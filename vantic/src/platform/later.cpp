// Stands in for the parts of the layer that are not built yet: each function does the least its callers can
// live with. A module's own definition takes the place of the weak one here, whose line can then go.
#include "platform/sdl3_gpu/drawing.h"
#include "vantic/libgpu/queue.h"
#include "vantic/pgxp.h"

#define STUB [[gnu::weak]]

// clang-format off

// Frame interpolation
STUB void DrawBatchBetweenFrames(const BatchVertex*) {}
STUB void ApplyPreciseVertices() {
    Vantic_PgxpSetActive(interpolation_enabled || gGpu.model_filtering || gGpu.geometry_correction || gGpu.effect_geometry_correction);
}
// clang-format on
