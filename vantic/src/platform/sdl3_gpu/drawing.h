// What the files that turn GPU commands into GPU work share beside the back end's record.
#pragma once

#include "platform/backend.h"
#include "platform/sdl3_gpu/gpu_state.h"
#include "vantic/libgpu.h"

constexpr const char* LOG_SOURCE = "vantic\\src\\platform\\sdl3_gpu";

/// Widescreen makes columns this much narrower.
constexpr float SQUEEZE = 0.75f;
/// The game's two display buffers: one at the top of video memory, the other from this line on.
constexpr s32 FRAME_WIDTH = 320, FRAME_HEIGHT = 240, SECOND_FRAME_Y = 272;

/// Starts the back end when that hasn't happened. True without a GPU: operations then go to the software
/// rasterizer.
inline bool UsesSoftware() {
    return !InitPlatform() || gGpu.headless_renderer;
}

inline SDL_GPUBlitRegion BlitRegion(SDL_GPUTexture* texture, s32 x, s32 y, s32 width, s32 height) {
    SDL_GPUBlitRegion region = {};
    region.texture = texture;
    region.x = static_cast<u32>(x);
    region.y = static_cast<u32>(y);
    region.w = static_cast<u32>(width);
    region.h = static_cast<u32>(height);
    return region;
}
/// A blit's rectangle in the form that uploads and downloads take.
inline SDL_GPUTextureRegion TextureRegion(const SDL_GPUBlitRegion& from) {
    SDL_GPUTextureRegion region = {};
    region.texture = from.texture;
    region.x = from.x;
    region.y = from.y;
    region.w = from.w;
    region.h = from.h;
    region.d = 1;
    return region;
}

// upload.cpp

/// Room for data on its way to the GPU: fill it, then hand it to UploadToTexture().
struct Upload {
    SDL_GPUTransferBuffer* buffer;
    u32 offset;
    void* data; // null after a failure, which is logged
};
Upload BeginUpload(u32 bytes, const char* function);
/// Records the copy of pixels into a rectangle of the texture.
void UploadToTexture(const Upload& upload, SDL_GPUCommandBuffer* commands, SDL_GPUTexture* texture, s32 x,
                     s32 y, s32 w, s32 h);
/// Replaces what lies at the buffer's start.
[[nodiscard]] bool UploadToBuffer(SDL_GPUBuffer* buffer, const void* data, u32 bytes, const char* function);

// vram.cpp

/// Waits for the GPU, then maps the buffer with the region's pixels in it, which the caller unmaps. Null
/// after a failure.
const u8* DownloadPixels(const SDL_GPUBlitRegion& region, SDL_GPUTransferBuffer* buffer);
/// Carries pending changes of native video memory over to the enlarged one.
void CommitScaledSync();
/// Forgets the pending changes that a picture is about to cover.
void DropScaledSync(const SDL_Rect& covered);

// batch.cpp

/// The queue entry that the current primitive came from.
extern const u64* interpolation_packet_current;

/// Whether widescreen squeezes what is drawn: it does so in the displayed area only.
bool IsSqueezed();
/// The picture whose display buffer is being drawn; null without one.
const WidescreenPicture* DrawnPicture();
/// The column that stays in place when widescreen squeezes the picture.
float SqueezeCentre();

/// Draws the batch's triangles at these places into the picture between two frames.
void DrawBatchBetweenFrames(const BatchVertex* vertices);

/// Notes that the next primitive samples these pixels.
void SampleVram(const SDL_Rect& texels);
/// Draws the batch when it covers any of these pixels.
void FlushWhenCovering(const SDL_Rect& texels);

// kept_pictures.cpp

/// A texture for what a display buffer shows at the raised resolution; null after a failure.
SDL_GPUTexture* CreateFrameTexture();
/// Copies the display buffer at `line` into such a texture, or back.
[[nodiscard]] bool CopyScaledFrame(s32 line, SDL_GPUTexture* picture, bool restore);

// interpolation.cpp

/// Takes the vertices that a primitive has just written into the mirror of the batch.
void MirrorPrimitive(const BatchVertex* vertices, u32 count);
/// Draws the mirror of the batch into its own video memory.
void DrawMirroredBatch();
