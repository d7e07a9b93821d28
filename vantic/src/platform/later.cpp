// Stands in for the parts of the layer that are not built yet: each function does the least its callers can
// live with. A module's own definition takes the place of the weak one here, whose line can then go.
#include "platform/sdl3_gpu/drawing.h"
#include "vantic/hd_image.h"
#include "vantic/libgpu.h"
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

// Sprite atlases
STUB s32 Vantic_GpuLoadSpriteAtlas(u64, const char*) { return 0; }
STUB s32 Vantic_GpuStoreSpriteAtlas(u64, const u8*, u32, u32) { return 0; }
STUB s32 Vantic_GpuHasSpriteAtlas(u64) { return 0; }
STUB u32 Vantic_GpuGetSpriteAtlasRoom() { return 0; }
STUB void Vantic_GpuResetSpriteAtlases() {}
STUB void Vantic_GpuSelectSpriteAtlas(u64, u32) {}
STUB s32 Vantic_GpuGetSpriteAtlasesEnabled() { return 0; }
STUB void Vantic_GpuSetSpriteAtlasesEnabled(s32) {}
STUB SDL_Surface* LoadHdImage(const char*) { return nullptr; }
STUB SDL_Surface* LoadAtlasImage(const char*) { return nullptr; }
// clang-format on
