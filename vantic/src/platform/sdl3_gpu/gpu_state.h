// Everything the GPU back end keeps, in one record. device.cpp makes and ends it; each other file names its
// part.
#pragma once

#include "vantic/types.h"
#include "vantic/video.h"

#include <SDL3/SDL.h>

constexpr u32 BATCH_VERTICES = 4096;
constexpr u32 BATCH_INDICES = 6144;
/// The window's first size, in pixels.
constexpr s32 WINDOW_WIDTH = 1280, WINDOW_HEIGHT = 960;

constexpr u32 VRAM_RGBA_BYTES = 1024 * 512 * 4;

/// Bits of the texture-page word above the page itself.
constexpr u16 PAGE_OPAQUE_PICTURE = 0x0200; // from an atlas without any transparency
constexpr u16 PAGE_MODEL = 0x1000;          // every corner has a precise position
constexpr u16 PAGE_POLYGON = 0x2000;
constexpr u16 PAGE_DITHERED = 0x4000;
constexpr u16 PAGE_UNTEXTURED = 0x8000;

/// One vertex as the primitive pipelines read it; the offsets are the vertex buffer's format.
struct BatchVertex {
    s16 x, y;                        // location 0: before the drawing offset
    u16 u, v, clut, page;            // 1
    u8 r, g, b, a;                   // 2: alpha 0x80 semi-transparent, 0xFF opaque
    u8 window[4];                    // 3
    float stepU, stepV;              // 4: polygons, after fixed-point stepping
    float stepRgb[3];                // 5
    float preciseX, preciseY, depth; // 6: depth 0 or less draws without perspective
    float clampUv[4];                // 7: minimum u, v, maximum u, v
    float atlasU, atlasV, atlasMode; // 8
};
static_assert(sizeof(BatchVertex) == 80);

struct VertexUniforms {
    s32 offsetX, offsetY;
    float mode;   // 1 precise model vertices, 2 more in the interpolation pass
    float raised; // 1 when the pass scale is above 1
    float factor; // 0.75 in widescreen
    float centre;
    float fieldX, fieldY;
};
static_assert(sizeof(VertexUniforms) == 32);

struct FragmentUniforms {
    s32 scale;
    s32 flags; // 1 model filtering, 2 dithering off, 4 set the mask bit
};
static_assert(sizeof(FragmentUniforms) == 8);

struct WidescreenPicture {
    s32 y = -1; // display buffer line, -1 free
    s32 left, right;
    s32 shift;
    bool field, shifted;
    float fieldX, fieldY;
    s32 origin;
};

constexpr u32 SPRITE_ATLASES_MAX = 512;
constexpr u32 KEPT_PICTURES_MAX = 8;

struct SpriteAtlas {
    u64 key;
    u32 columns, rows, firstSlot;
    u32 isOpaque;
};

/// What a display buffer showed at the raised resolution.
struct KeptPicture {
    SDL_GPUTexture* texture; // null while unused
    u64 key;
    bool isSqueezed;
    float centre; // of the squeezing
    u64 lastUse;
};

struct VramDirty {
    s32 x, y, w, h;
};

struct GpuBackend {
    // Device (device.cpp)
    bool is_platform_initialized, is_platform_init_successful;
    bool headless_renderer;   // no device: everything goes to the software rasterizer
    bool hidden_gpu_renderer; // a device, a window that is never shown, no swapchain
    SDL_GPUDevice* device;
    SDL_Window* sdl3_window;
    char window_title[256] = "VANTIC";
    s32 wnd_size_in_pixels[2];
    bool swapchain_ok;
    s32 swapchain_present_mode; // 0 VSync, 1 immediate, 2 mailbox
    u32 command_descriptor_limit;

    SDL_GPUTexture* vram_render; // alpha holds the mask bit
    SDL_GPUTexture* vram_sample;
    SDL_GPUTexture* blend_sample;
    SDL_GPUSampler* vram_sampler;
    SDL_GPUBuffer *vbuf, *ibuf, *clear_vbuf;
    SDL_GPUTransferBuffer *vtx_transfer, *tex_upload_transfer, *tex_download_transfer;
    SDL_GPUGraphicsPipeline *pipe_plain, *pipe_refined; // of primitives
    SDL_GPUGraphicsPipeline* pipe_clear;

    // Recording and present (present.cpp)
    SDL_GPUCommandBuffer* pending_cmd;
    u32 command_descriptors;
    SDL_GPUFence* frame_fences[2];
    s32 frame_fence_idx;
    bool frame_presented, present_skip;
    u64 finish_time; // when the last picture was recorded, by gHostClock
    SDL_GPUTexture* rgb24_display;
    SDL_GPUTexture* presentation_display;
    s32 presentation_width, presentation_height;
    SDL_GPUTexture* antialias_display;
    s32 antialias_width, antialias_height;

    // Display
    bool disp_on;
    s32 display_area[2];
    s32 display_size[2] = {256, 240};
    bool display_rgb24, is_pal, display_double_height, debug_show_vram, is_window_visible;
    s32 set_disp_horiz = 256, set_disp_vert = 240;
    s32 cur_display_size[2];

    // Draw state (draw_state.cpp)
    u16 cur_tpage;
    s32 s_dither;
    u32 cur_twin = 0xFFFF; // and-mask u, v, or-value u, v
    s32 draw_area_start[2], draw_area_end[2];
    SDL_Rect scissor_rect;
    s32 draw_offset[2];
    bool gpu_set_mask_bit;
    u32 draw_grid_source_width = 1, draw_grid_target_width = 1;
    VramDirty vram_dirty;

    // Batch (batch.cpp)
    BatchVertex vertex_buf[BATCH_VERTICES];
    u16 index_buf[BATCH_INDICES];
    u32 n_vertices, n_indices;
    BatchVertex* vertex_cur = vertex_buf;
    u16* index_cur = index_buf;
    bool descriptor_rollover_reported;

    // Settings (settings.cpp): set_* is asked for, the other in force
    u32 set_internal_res = 1, internal_res = 1;
    bool set_antialiasing, antialiasing;
    bool set_geometry_correction, geometry_correction;
    bool set_effect_geometry_correction, effect_geometry_correction;
    bool set_model_filtering, model_filtering;
    s32 dither_mode;
    bool dynamic_lighting;
    s32 aspect_mode;
    SDL_GPUTexture *scaled_vram_render, *scaled_blend_sample;
    SDL_GPUTexture* menu_snapshot;
    u32 menu_scale;

    // Widescreen (widescreen.cpp)
    bool widescreen, ws_display_only, ws_native_polygons, ws_centred, ws_field;
    WidescreenPicture ws_picture[2];
    SDL_GPUTexture* prescale_display;
    s32 prescale_width, prescale_height;
    SDL_GPUTexture* ws_capture;
    s32 ws_capture_width, ws_capture_height;
    bool ws_capture_active;

    // Frame interpolation (interpolation.cpp)
    SDL_GPUTexture* interpolated_vram;
    u32 interpolated_scale;
    s32 interp_next_y = -1;  // display buffer line that the in-between picture shows
    bool interp_present_mid; // the present in work, or the last one, shows that picture

    // Sprite atlases (atlas.cpp): the selection counts for one primitive
    const SpriteAtlas* next_sprite_atlas;
    u32 next_sprite_cell;
    bool next_sprite_extension, next_sprite_movie, next_reflection_tile;
    SDL_GPUTexture* sprite_atlas_texture;
    SDL_GPUSampler* sprite_atlas_sampler;
    bool sprite_atlases_enabled = true;
    SpriteAtlas sprite_atlases[SPRITE_ATLASES_MAX]; // in the order of loading
    u32 sprite_atlas_count;
    u32 sprite_atlas_cells; // slots in use
    u64 sprite_atlas_bytes; // of the pictures as they came

    // Finished backgrounds (kept_pictures.cpp)
    KeptPicture kept_pictures[KEPT_PICTURES_MAX];
    u64 kept_picture_uses;
};
extern GpuBackend gGpu;

// device.cpp: null after a failure, which SDL_GetError() names.
SDL_GPUTexture* CreateRgbaTexture(u32 width, u32 height, SDL_GPUTextureUsageFlags usage);
/// Releases the texture and forgets it.
void ReleaseTexture(SDL_GPUTexture*& texture);
/// Makes the texture one of the wanted size, unless it is already; false, and no texture, when it can't be
/// had.
[[nodiscard]] bool EnsureTexture(SDL_GPUTexture*& texture, s32& width, s32& height, u32 wantedWidth,
                                 u32 wantedHeight, SDL_GPUTextureUsageFlags usage);

// present.cpp
SDL_GPUCommandBuffer* AcquireCmd();
[[nodiscard]] bool SubmitCmdAndWait();
void ApplyDisplayPendingChanges();
void FitGameToWindow(SDL_FRect* out, float aspect, s32 windowWidth, s32 windowHeight);
void PrepareDisplayTexture(SDL_GPUBlitRegion* out, SDL_GPUCommandBuffer* commands,
                           const SDL_GPUBlitRegion* in);

// vram.cpp
/// Copies a rectangle from one texture to another.
void CopyPixels(SDL_GPUCopyPass* pass, SDL_GPUTexture* from, s32 x, s32 y, SDL_GPUTexture* to, s32 toX,
                s32 toY, s32 w, s32 h);
void MarkVramDirty(const RECT* rect);
void SyncNativeVramToScaled(s32 x, s32 y, s32 w, s32 h);
[[nodiscard]] bool DownloadVramRegionAsRGBA8888(s32 x, s32 y, s32 w, s32 h, u8* out);
void ConvertRgb5551ToRgba8888(const u16* source, u8* destination, s32 count);
void ConvertRgba8888ToRgb5551(const u8* source, u16* destination, s32 count);

// batch.cpp
void Draw_EnqueueBuffer(u32 vertices, u32 indices);
SDL_GPUCommandBuffer* ReserveDrawDescriptors(u32 count);

// settings.cpp
void ApplyPendingInternalRes();
[[nodiscard]] bool CreateScaledVramTarget(u32 factor);
void ReleaseTransientDisplayTextures();
/// Has precise vertices computed while any feature reads them.
void ApplyPreciseVertices();

// widescreen.cpp
s32 WidescreenDrawPicture();
void WidescreenFieldStep(s32 slot, float scale, float* x, float* y);
/// The same for the picture between two frames, and how far its view lies aside.
void WidescreenStepBetween(s32 slot, float* shift, float* x, float* y);
/// Places the widescreen picture: `blit` comes with the whole display as its source and the whole target as
/// its destination. `line` is the display buffer's first line.
void FitWidescreenPicture(SDL_GPUBlitInfo* blit, SDL_GPUCommandBuffer* commands, float aspect, s32 line);
void PrescaleWidescreen(SDL_GPUBlitRegion* out, SDL_GPUCommandBuffer* commands, const SDL_GPUBlitRegion* in,
                        float left, float top, float right, float bottom, u32 kx, u32 ky);

// capture.cpp
u8* AllocRgb888Region(s32 x, s32 y, s32 width, s32 height);

// interpolation.cpp
/// Counts the present; true when it shows the picture between two frames.
[[nodiscard]] bool BeginInBetweenPresent();
void ResetInterpolation();

// backdrop.cpp
/// The high-definition picture that stands for this 24-bit one, with its size; null without one.
SDL_GPUTexture* UpdateBackdropTexture(const u8* live, s32* width, s32* height);
void ReleaseBackdrop();
