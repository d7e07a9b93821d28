// Stands in for the parts of the layer that are not built yet: each function does the least its callers can
// live with. A module's own definition takes the place of the weak one here, whose line can then go.
#include "platform/sdl3_gpu/drawing.h"
#include "vantic/libgpu/queue.h"

#define STUB [[gnu::weak]]

// clang-format off

// Frame interpolation
STUB bool interpolation_enabled;
STUB void Vantic_GpuCopyInterpolationPacket(const void*, const void*) {}
STUB void MirrorPrimitive(const BatchVertex*, u32) {}
STUB void DrawMirroredBatch() {}
STUB bool BeginInBetweenPresent() { return false; }
STUB void ResetInterpolation() {}

// High-definition backdrops
STUB SDL_GPUTexture* UpdateBackdropTexture(const u8*, s32*, s32*) { return nullptr; }
STUB void ReleaseBackdrop() {}
// clang-format on
