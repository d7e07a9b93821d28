// Pictures read back from the GPU as 24-bit RGB, and the menus' copy of a display buffer at the raised
// resolution.
#include "drawing.h"
#include "platform/sdl3_common/hooks.h"
#include "vantic/libgpu/draw_ops.h"
#include "vantic/libgpu/vram_copy.h"
#include "vantic/log.h"
#include "vantic/video.h"

#include <cstdlib>
#include <cstring>
#include <memory>

namespace {

// A row of 24-bit pixels takes three bytes a pixel out of 1024 two-byte words: 682 pixels need
// 1023 words, 683 would need 1025.
constexpr s32 WIDEST_RGB24 = 682;

struct Free {
    void operator()(void* memory) const { std::free(memory); }
};
using Pixels = std::unique_ptr<u8, Free>;

// The memory comes from malloc because finished pictures leave through release() and are freed
// with std::free. The result is null when malloc fails, so callers test it before use.
template <typename T> std::unique_ptr<T, Free> _allocate(s32 count) {
    return std::unique_ptr<T, Free>(static_cast<T*>(std::malloc(static_cast<size_t>(count) * sizeof(T))));
}

// Both pointers may name the same block. Writing never gets ahead of reading: pixel 1 is read from
// bytes 4 to 6 and written to bytes 3 to 5, an overlap that memmove allows and memcpy does not.
void _dropAlpha(const u8* rgba, u8* rgb, s32 count) {
    for (s32 i = 0; i < count; i++, rgba += 4, rgb += 3) {
        std::memmove(rgb, rgba, 3);
    }
}

/// Copies the words out of the copy on the CPU's side; false when it doesn't have them all.
bool _readKnown(const RECT& rect, u16* words) {
    const u8* known;
    const u16* copy = Vantic_GpuGetVramCopy(&known);
    for (s32 y = 0; copy && y < rect.h; y++) {
        const s32 first = (rect.y + y) * VRAM_WIDTH + rect.x;
        // A single zero flag in a row means the copy lacks a word, and the whole read is given up.
        // Rows copied before that stay in the output, so the caller has to overwrite all of it.
        if (std::memchr(known + first, 0, static_cast<size_t>(rect.w))) {
            return false;
        }
        std::memcpy(words + y * rect.w, copy + first, static_cast<size_t>(rect.w) * sizeof(u16));
    }
    return copy != nullptr;
}

/// Movies are shown in 24 bits: waiting for the GPU at each present would cost them frames.
bool _readWords(const RECT& rect, u16* words) {
    if (UsesSoftware()) {
        return Draw_StoreImage(&rect, words);
    }
    if (_readKnown(rect, words)) {
        return true;
    }
    if (!Draw_StoreImage(&rect, words)) {
        return false;
    }
    // The words just fetched are put into the copy, so that the next read of the same area can be
    // met by _readKnown. If this step is skipped the caller still gets its words.
    if (Vantic_GpuSetVramCopy(1) == 0) {
        libgpu::vramCopyLoad(rect, words);
    }
    return true;
}

// Returns a malloc'd picture of region.w by region.h pixels, three bytes each, which the caller
// must free, or null.
u8* _download(const SDL_GPUBlitRegion& region) {
    const u32 count = region.w * region.h;
    Pixels rgb = _allocate<u8>(static_cast<s32>(count * 3));
    SDL_GPUTransferBufferCreateInfo info = {};
    info.usage = SDL_GPU_TRANSFERBUFFERUSAGE_DOWNLOAD;
    info.size = count * 4;
    SDL_GPUTransferBuffer* buffer = SDL_CreateGPUTransferBuffer(gGpu.device, &info);
    const u8* rgba = rgb && buffer ? DownloadPixels(region, buffer) : nullptr;
    if (rgba) {
        _dropAlpha(rgba, rgb.get(), static_cast<s32>(count));
        // Only a successful download leaves the buffer mapped, so it is unmapped here and not on
        // the failure path.
        SDL_UnmapGPUTransferBuffer(gGpu.device, buffer);
    }
    SDL_ReleaseGPUTransferBuffer(gGpu.device, buffer);
    // The mapping is gone by now: rgba serves only as the sign that the download worked.
    return rgba ? rgb.release() : nullptr;
}

/// The high-definition picture in place of the 24-bit one.
u8* _captureBackdrop(s32* width, s32* height) {
    const Pixels live(Sdl3Common_ReadRgb24(gGpu.display_area[0], gGpu.display_area[1], gGpu.display_size[0],
                                           gGpu.display_size[1]));
    // The reported size is that of the backdrop texture, not of the display. Null makes the caller
    // fall back to the plain 24-bit picture.
    SDL_GPUTexture* backdrop = live ? UpdateBackdropTexture(live.get(), width, height) : nullptr;
    return backdrop ? _download(BlitRegion(backdrop, 0, 0, *width, *height)) : nullptr;
}

/// Presents into a texture of this height, 16 to 9.
bool _presentWide(SDL_GPUBlitRegion* region, u32 height) {
    // Adding 4 before dividing by 9 rounds to the nearest pixel: height 240 gives 3844 / 9 = 427,
    // where 3840 / 9 would be cut to 426.
    const u32 width = (height * 16 + 4) / 9;
    if (!EnsureTexture(gGpu.ws_capture, gGpu.ws_capture_width, gGpu.ws_capture_height, width, height,
                       SDL_GPU_TEXTUREUSAGE_SAMPLER | SDL_GPU_TEXTUREUSAGE_COLOR_TARGET)) {
        return false;
    }
    // The flag is up for this one present only, so that later presents are not taken for captures.
    gGpu.ws_capture_active = true;
    PlatformBackend_Present();
    gGpu.ws_capture_active = false;
    *region = BlitRegion(gGpu.ws_capture, 0, 0, gGpu.ws_capture_width, gGpu.ws_capture_height);
    return true;
}

/// The display area as it was drawn, halved when antialiasing doubled it.
bool _prepareDisplay(SDL_GPUBlitRegion* region, u32 width, u32 height) {
    const s32 scale = static_cast<s32>(gGpu.internal_res);
    // A present halfway between two frames has its own picture, which goes before the others; the
    // native texture is the last resort.
    SDL_GPUTexture* vram = gGpu.interp_present_mid   ? gGpu.interpolated_vram
                           : gGpu.scaled_vram_render ? gGpu.scaled_vram_render
                                                     : gGpu.vram_render;
    const s32 line = gGpu.interp_present_mid ? gGpu.interp_next_y : gGpu.display_area[1];
    *region = BlitRegion(vram, gGpu.display_area[0] * scale, line * scale, gGpu.display_size[0] * scale,
                         gGpu.display_size[1] * scale);
    if (gGpu.antialiasing) {
        SDL_GPUCommandBuffer* commands = AcquireCmd();
        if (!commands) {
            return false;
        }
        PrepareDisplayTexture(region, commands, region);
    }
    // A region of any other size is refused. A 320 by 240 display at resolution 2 must end as 640
    // by 480, also when antialiasing drew it larger.
    return region->w == width && region->h == height;
}

u8* _captureRendered(s32* width, s32* height) {
    const auto [x, y] = gGpu.display_area;
    const auto [nativeWidth, nativeHeight] = gGpu.display_size;
    if (nativeWidth < 1 || nativeHeight < 1 || x + nativeWidth > VRAM_WIDTH ||
        y + nativeHeight > VRAM_HEIGHT) {
        return nullptr;
    }
    // This is the resolution asked for, while internal_res also holds the doubling for
    // antialiasing. The expected size must be free of that doubling.
    const u32 factor = Vantic_VideoGetInternalResolution();
    const u32 high = static_cast<u32>(nativeHeight) * factor;
    const bool isWide = gGpu.widescreen && !gGpu.debug_show_vram;
    SDL_GPUBlitRegion region = {};
    if (!(isWide ? _presentWide(&region, high)
                 : _prepareDisplay(&region, static_cast<u32>(nativeWidth) * factor, high))) {
        return nullptr;
    }
    *width = static_cast<s32>(region.w);
    *height = static_cast<s32>(region.h);
    return _download(region);
}

} // namespace

u8* Sdl3Common_ReadRgb24(s32 x, s32 y, s32 width, s32 height) {
    // An odd width rounds up to a whole word: 5 pixels are 15 bytes, read as 8 words.
    const s32 words = (3 * width + 1) / 2;
    if (x < 0 || y < 0 || width < 1 || width > WIDEST_RGB24 || height < 1 || height > VRAM_HEIGHT - y ||
        words > VRAM_WIDTH - x) {
        return nullptr;
    }
    const RECT rect = {static_cast<s16>(x), static_cast<s16>(y), static_cast<s16>(words),
                       static_cast<s16>(height)};
    const auto packed = _allocate<u16>(words * height);
    Pixels rgb = _allocate<u8>(3 * width * height);
    if (!packed || !rgb || !_readWords(rect, packed.get())) {
        return nullptr;
    }
    // Rows are copied one at a time because at odd widths each packed row ends in a spare byte
    // that the picture must not have.
    for (s32 line = 0; line < height; line++) {
        std::memcpy(rgb.get() + line * 3 * width, packed.get() + line * words,
                    static_cast<size_t>(3 * width));
    }
    return rgb.release();
}

u8* AllocRgb888Region(s32 x, s32 y, s32 width, s32 height) {
    if (!UsesSoftware() && !gGpu.vram_render) {
        LOG(VANTIC_ERROR, "GPU device not initialized");
        return nullptr;
    }
    Pixels pixels = _allocate<u8>(width * height * 4);
    if (!pixels || !DownloadVramRegionAsRGBA8888(x, y, width, height, pixels.get())) {
        return nullptr;
    }
    // The picture is packed within its own block, which keeps its size of four bytes a pixel; the
    // last quarter is left over.
    _dropAlpha(pixels.get(), pixels.get(), width * height);
    return pixels.release();
}

// The size is written even when the result is null, so it says nothing about success.
// Vantic_VideoAllocRenderedFrame sets it back to 0 itself.
u8* Vantic_VideoAllocCapturedFrame(s32* width, s32* height) {
    const auto [x, y] = gGpu.display_area;
    *width = gGpu.display_size[0];
    *height = gGpu.display_size[1];
    return gGpu.display_rgb24 ? Sdl3Common_ReadRgb24(x, y, *width, *height)
                              : AllocRgb888Region(x, y, *width, *height);
}

u8* Vantic_VideoAllocVramDump(s32* width, s32* height) {
    *width = VRAM_WIDTH;
    *height = VRAM_HEIGHT;
    return AllocRgb888Region(0, 0, VRAM_WIDTH, VRAM_HEIGHT);
}

u8* Vantic_VideoAllocRenderedFrame(s32* width, s32* height) {
    // Both sizes are cleared before any check, so a caller that passes one null pointer still
    // finds 0 in the other.
    for (s32* size : {width, height}) {
        if (size) {
            *size = 0;
        }
    }
    if (!width || !height || !InitPlatform()) {
        return nullptr;
    }
    // Drawing still queued has to reach video memory before it is read.
    Draw_FlushBuffer();
    u8* pixels = nullptr;
    if (!gGpu.headless_renderer) {
        ApplyPendingInternalRes();
        pixels = gGpu.display_rgb24 ? _captureBackdrop(width, height) : nullptr;
    }
    if (!pixels) {
        // A 24-bit display gets here only when there is no backdrop, and is then read as it is.
        // Otherwise the scaled path is taken as soon as one feature makes the shown picture differ
        // from native video memory.
        const bool isNative = gGpu.headless_renderer || gGpu.display_rgb24 ||
                              (!gGpu.scaled_vram_render && !gGpu.widescreen && !gGpu.interp_present_mid);
        pixels = isNative ? Vantic_VideoAllocCapturedFrame(width, height) : _captureRendered(width, height);
    }
    if (!pixels) {
        *width = *height = 0;
    }
    return pixels;
}

// Saves one of the two display buffers when restore is 0 and puts it back otherwise; returns 1 on
// success, else 0. Both buffers share one snapshot, so a new save replaces the last.
s32 Vantic_VideoCopyMenuFrame(s32 bufferLine, s32 restore) {
    if (!gGpu.device || !gGpu.scaled_vram_render || (bufferLine != 0 && bufferLine != SECOND_FRAME_Y)) {
        return 0;
    }
    Draw_FlushBuffer();
    // Only a save may make a new snapshot. A restore at another resolution must fail, since the
    // saved picture no longer fits.
    if (!restore && (!gGpu.menu_snapshot || gGpu.menu_scale != gGpu.internal_res)) {
        ReleaseTexture(gGpu.menu_snapshot);
        gGpu.menu_snapshot = CreateFrameTexture();
        gGpu.menu_scale = gGpu.internal_res;
    }
    return gGpu.menu_snapshot && gGpu.menu_scale == gGpu.internal_res &&
           CopyScaledFrame(bufferLine, gGpu.menu_snapshot, restore != 0);
}
