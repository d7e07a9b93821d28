// The console's video memory as a texture: images go in and out, move about and are cleared. Where there is
// an enlarged copy of it, these changes are carried over at native resolution.
#include "drawing.h"
#include "vantic/libgpu/draw_ops.h"
#include "vantic/libgpu/vram_rect.h"
#include "vantic/log.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <memory>
#include <new>
#include <utility>

namespace {

// Spreads 0 to 31 over 0 to 255, rounded to the nearest: 1 gives (255 + 15) / 31 = 8, 16 gives 132
// and 31 gives 255.
constexpr u8 _widen(u32 channel) {
    return static_cast<u8>((channel * 255 + 15) / 31);
}

constexpr auto RGBA_OF_CHANNEL = [] {
    struct {
        u8 value[32];
    } table = {};
    for (u32 i = 0; i < 32; i++) {
        table.value[i] = _widen(i);
    }
    return table;
}();

// The native area that has changed but isn't in the enlarged copies yet. Empty means that they are
// up to date.
SDL_Rect _gPendingSync;

/// Calls visit(texture) for each enlarged copy of video memory.
template <typename Visit> void _eachScaled(Visit visit) {
    if (gGpu.scaled_vram_render) {
        visit(gGpu.scaled_vram_render);
    }
    // A texture of another scale is left out, because the callers work out their coordinates with
    // internal_res.
    if (gGpu.interpolated_vram && gGpu.interpolated_scale == gGpu.internal_res) {
        visit(gGpu.interpolated_vram);
    }
}

bool _isInside(const RECT& rect, const char* function, const char* skipped) {
    if (isInsideVram(rect)) {
        return true;
    }
    LOG_AS(function, VANTIC_WARN, "rect (%d,%d %dx%d) is out of bound %dx%d, %s", rect.x, rect.y, rect.w,
           rect.h, VRAM_WIDTH, VRAM_HEIGHT, skipped);
    return false;
}

/// True when the two form one rectangle together, which then replaces the first.
bool _join(SDL_Rect& rect, const SDL_Rect& more) {
    SDL_Rect both;
    SDL_GetRectUnion(&rect, &more, &both);
    // The union is no taller than both together only if they touch or overlap. Rows 0 to 7 and 8
    // to 15 make 16 <= 16 and join, but rows 0 to 7 and 10 to 17 make 18 > 16 and don't, as the
    // gap would be taken along.
    const bool sameColumns = rect.x == more.x && rect.w == more.w && both.h <= rect.h + more.h;
    const bool sameRows = rect.y == more.y && rect.h == more.h && both.w <= rect.w + more.w;
    // Also covers an empty first rectangle: the union is then the second one, which simply takes
    // its place.
    const bool contained = SDL_RectsEqual(&both, &rect) || SDL_RectsEqual(&both, &more);
    if (sameColumns || sameRows || contained) {
        rect = both;
        return true;
    }
    return false;
}

/// Copies through `staging`. Rows that the copy itself has written are read again further down.
void _moveRows(SDL_GPUCopyPass* pass, SDL_GPUTexture* texture, SDL_GPUTexture* staging,
               const VramMove& move) {
    const bool overlaps = std::abs(move.toX - move.x) < move.w && std::abs(move.toY - move.y) < move.h;
    // Moving 10 rows down by 4 goes in bands of 4, 4 and 2. The second band reads what the first
    // has written, so the first four rows repeat downwards. Other moves go in one band and read
    // the picture as it was.
    const s32 band = overlaps && move.toY > move.y ? move.toY - move.y : move.h;
    for (s32 row = 0; row < move.h; row += band) {
        const s32 rows = std::min(band, move.h - row);
        // The staging texture takes the pixels at the place they came from, so it has to be as
        // large as the texture itself.
        CopyPixels(pass, texture, move.x, move.y + row, staging, move.x, move.y + row, move.w, rows);
        CopyPixels(pass, staging, move.x, move.y + row, texture, move.toX, move.toY + row, move.w, rows);
    }
}

// Matches a whole frame copied from one display buffer to the other, in either direction: the
// upper one begins at row 0, the other at SECOND_FRAME_Y.
bool _isFrameSwap(const VramMove& move) {
    return gGpu.ws_display_only && move.x == 0 && move.toX == 0 && move.w == FRAME_WIDTH &&
           move.h == FRAME_HEIGHT && std::min(move.y, move.toY) == 0 &&
           std::max(move.y, move.toY) == SECOND_FRAME_Y;
}

// The two rows are the source and the target. Both have to lie wholly inside the scissor
// rectangle.
bool _isLineScroll(const VramMove& move) {
    const SDL_Rect lines = {move.x, move.y, move.w, 2};
    SDL_Rect drawn;
    return move.h == 1 && move.toY == move.y + 1 && move.toX == move.x &&
           SDL_GetRectIntersection(&lines, &gGpu.scissor_rect, &drawn) && SDL_RectsEqual(&lines, &drawn);
}

/// Two kinds of move keep the raised resolution: the copy of a whole frame, and a line moved down by one.
bool _keepsScaled(const VramMove& move) {
    return gGpu.scaled_vram_render && gGpu.scaled_blend_sample && !gGpu.display_rgb24 &&
           (_isLineScroll(move) || _isFrameSwap(move));
}

void _moveScaled(SDL_GPUCopyPass* pass, const VramMove& move) {
    const s32 scale = static_cast<s32>(gGpu.internal_res);
    VramMove scaled = {move.x * scale,   move.y * scale, move.toX * scale,
                       move.toY * scale, move.w * scale, move.h * scale};
    if (_isLineScroll(move)) {
        // A line scroll has to follow the picture where it is squeezed towards its centre. With a
        // centre of 160 and a factor of 0.75, say, x = 0 at scale 2 lands on ((0 - 160) * 0.75 +
        // 160) * 2 = 80. Unsqueezed, the factor 1 leaves x * scale.
        const float centre = SqueezeCentre(), factor = IsSqueezed() ? SQUEEZE : 1;
        const auto column = [&](s32 x) {
            const float squeezed = (static_cast<float>(x) - centre) * factor + centre;
            return std::clamp(static_cast<s32>(std::lround(squeezed * static_cast<float>(scale))), 0,
                              VRAM_WIDTH * scale);
        };
        scaled.x = scaled.toX = column(move.x);
        // Taken from the two rounded edges rather than rounded by itself, so that lines side by
        // side meet without a gap or an overlap.
        scaled.w = column(move.x + move.w) - scaled.x;
    }
    _eachScaled([&](SDL_GPUTexture* texture) { _moveRows(pass, texture, gGpu.scaled_blend_sample, scaled); });
}

} // namespace

// Copies pixels one to one, without scaling. Coordinates must not be negative, as they become
// unsigned here. The rest of the target keeps its contents.
void CopyPixels(SDL_GPUCopyPass* pass, SDL_GPUTexture* from, s32 x, s32 y, SDL_GPUTexture* to, s32 toX,
                s32 toY, s32 w, s32 h) {
    SDL_GPUTextureLocation source = {}, destination = {};
    source.texture = from;
    source.x = static_cast<u32>(x);
    source.y = static_cast<u32>(y);
    destination.texture = to;
    destination.x = static_cast<u32>(toX);
    destination.y = static_cast<u32>(toY);
    SDL_CopyGPUTextureToTexture(pass, &source, &destination, static_cast<u32>(w), static_cast<u32>(h), 1,
                                false);
}

void ConvertRgb5551ToRgba8888(const u16* source, u8* destination, s32 count) {
    for (s32 i = 0; i < count; i++) {
        const u32 pixel = source[i];
        const u8* widened = RGBA_OF_CHANNEL.value;
        // Red sits in the lowest five bits and ends in the lowest byte, and bit 15 becomes an
        // alpha of 255 or 0: 0x801F turns into 0xFF0000FF.
        const u32 rgba = widened[pixel & 31] | widened[pixel >> 5 & 31] << 8 |
                         widened[pixel >> 10 & 31] << 16 | (pixel & 0x8000 ? 0xFF000000 : 0);
        std::memcpy(destination + i * 4, &rgba, sizeof rgba);
    }
}

void ConvertRgba8888ToRgb5551(const u8* source, u16* destination, s32 count) {
    // Rounds to the nearest, which undoes _widen exactly: 16 became 132, and (132 * 31 + 127) /
    // 255 is 16 again. Images can therefore go in and out without drifting.
    const auto narrow = [](u32 channel) { return (channel * 31 + 127) / 255; };
    for (s32 i = 0; i < count; i++, source += 4) {
        destination[i] = static_cast<u16>(narrow(source[0]) | narrow(source[1]) << 5 |
                                          narrow(source[2]) << 10 | (source[3] & 0x80) << 8);
    }
}

// Keeps one box around all changes, so it may take in pixels that didn't change: 8x8 at (0,0) and
// 8x8 at (100,0) become 108x8. What lies outside video memory is cut off first.
void MarkVramDirty(const RECT* rect) {
    const SDL_Rect all = {0, 0, VRAM_WIDTH, VRAM_HEIGHT};
    const SDL_Rect changed = {rect->x, rect->y, rect->w, rect->h};
    SDL_Rect box;
    if (!SDL_GetRectIntersection(&changed, &all, &box)) {
        return;
    }
    const SDL_Rect before = {gGpu.vram_dirty.x, gGpu.vram_dirty.y, gGpu.vram_dirty.w, gGpu.vram_dirty.h};
    if (!SDL_RectEmpty(&before)) {
        SDL_GetRectUnion(&before, &box, &box);
    }
    gGpu.vram_dirty = {box.x, box.y, box.w, box.h};
}

// Only notes the area, in native pixels. Neighbouring changes grow into one blit, and an area that
// doesn't join sends the pending one on its way first.
void SyncNativeVramToScaled(s32 x, s32 y, s32 w, s32 h) {
    if (w <= 0 || h <= 0 || (!gGpu.scaled_vram_render && !gGpu.interpolated_vram)) {
        return;
    }
    const SDL_Rect rect = {x, y, w, h};
    if (!_join(_gPendingSync, rect)) {
        CommitScaledSync();
        _gPendingSync = rect;
    }
}

void CommitScaledSync() {
    const SDL_Rect rect = std::exchange(_gPendingSync, {});
    if (SDL_RectEmpty(&rect)) {
        return;
    }
    const s32 scale = static_cast<s32>(gGpu.internal_res);
    SDL_GPUBlitInfo blit = {};
    blit.source = BlitRegion(gGpu.vram_render, rect.x, rect.y, rect.w, rect.h);
    blit.load_op = SDL_GPU_LOADOP_LOAD;
    // Nearest makes each native pixel a plain block of scale * scale equal pixels, with no
    // blending at its edges.
    blit.filter = SDL_GPU_FILTER_NEAREST;
    _eachScaled([&](SDL_GPUTexture* texture) {
        if (SDL_GPUCommandBuffer* commands = ReserveDrawDescriptors(1)) {
            blit.destination =
                BlitRegion(texture, rect.x * scale, rect.y * scale, rect.w * scale, rect.h * scale);
            SDL_BlitGPUTexture(commands, &blit);
        }
    });
}

// For a caller about to cover this area in the enlarged copy: a pending sync wholly inside it is
// no longer worth doing. With an interpolated copy about, the sync stays, since that one still
// needs it.
void DropScaledSync(const SDL_Rect& covered) {
    SDL_Rect both;
    SDL_GetRectUnion(&covered, &_gPendingSync, &both);
    if (SDL_RectsEqual(&both, &covered) && !gGpu.interpolated_vram) {
        _gPendingSync = {};
    }
}

void Draw_ClearImage(const RECT* rect, u8 red, u8 green, u8 blue) {
    if (UsesSoftware()) {
        Software_ClearImage(rect, red, green, blue);
        return;
    }
    // The area is cut to video memory, and what remains is drawn as a rectangle. Clearing on load
    // would wipe the whole texture instead.
    const ClippedRect area(*rect);
    if (area.empty()) {
        return;
    }
    // Polygons queued earlier have to land beneath the cleared area, not on top of it.
    Draw_FlushBuffer();
    SDL_GPUCommandBuffer* commands = ReserveDrawDescriptors(1);
    if (!commands) {
        return;
    }
    BatchVertex corners[4] = {};
    for (s32 i = 0; i < 4; i++) {
        // Bit 0 of i picks right or left and bit 1 bottom or top, so the corners run upper left,
        // upper right, lower left, lower right.
        corners[i].x = static_cast<s16>(i & 1 ? area.right : area.left);
        corners[i].y = static_cast<s16>(i & 2 ? area.bottom : area.top);
        // Cut to the five bits the console keeps, then widened like any other pixel: 0x87 becomes
        // 16 and then 132.
        corners[i].r = _widen(red >> 3);
        corners[i].g = _widen(green >> 3);
        corners[i].b = _widen(blue >> 3);
    }
    // This records a copy pass, which can't lie inside a render pass, so it comes before the
    // drawing begins.
    if (!UploadToBuffer(gGpu.clear_vbuf, corners, sizeof corners, __func__)) {
        return;
    }

    SDL_GPUColorTargetInfo info = {};
    info.texture = gGpu.vram_render;
    info.load_op = SDL_GPU_LOADOP_LOAD;
    SDL_GPURenderPass* draw = SDL_BeginGPURenderPass(commands, &info, 1, nullptr);
    const SDL_GPUBufferBinding vertices = {gGpu.clear_vbuf, 0};
    SDL_BindGPUGraphicsPipeline(draw, gGpu.pipe_clear);
    SDL_BindGPUVertexBuffers(draw, 0, &vertices, 1);
    SDL_DrawGPUPrimitives(draw, 4, 1, 0, 0);
    SDL_EndGPURenderPass(draw);

    MarkVramDirty(rect);
    SyncNativeVramToScaled(area.left, area.top, area.right - area.left, area.bottom - area.top);
}

void Draw_LoadImage(const RECT* rect, const u16* pixels) {
    if (UsesSoftware()) {
        Software_LoadImage(rect, pixels);
        return;
    }
    // An empty image is passed over silently. One that reaches outside is skipped as a whole with
    // a warning, not cut as in Draw_ClearImage.
    if (rect->w == 0 || rect->h == 0 || !_isInside(*rect, __func__, "skipping upload")) {
        return;
    }
    if (gGpu.n_vertices > 0) {
        Draw_FlushBuffer();
    }
    SDL_GPUCommandBuffer* commands = AcquireCmd();
    if (!commands) {
        return;
    }
    const s32 count = rect->w * rect->h;
    const Upload upload = BeginUpload(static_cast<u32>(count) * 4, __func__);
    if (!upload.data) {
        return;
    }
    ConvertRgb5551ToRgba8888(pixels, static_cast<u8*>(upload.data), count);
    // Also unmaps the buffer that BeginUpload has mapped, so the pixels have to be converted
    // before this.
    UploadToTexture(upload, commands, gGpu.vram_render, rect->x, rect->y, rect->w, rect->h);
    MarkVramDirty(rect);
    SyncNativeVramToScaled(rect->x, rect->y, rect->w, rect->h);
}

// Reads the native texture, so detail of the enlarged copy doesn't come back. An empty area counts
// as success. On false, pixels is left as it was.
bool Draw_StoreImage(const RECT* rect, u16* pixels) {
    if (UsesSoftware()) {
        Software_StoreImage(rect, pixels);
        return true;
    }
    if (rect->w == 0 || rect->h == 0) {
        return true;
    }
    if (!_isInside(*rect, __func__, "skipping download")) {
        return false;
    }
    Draw_FlushBuffer();
    const s32 count = rect->w * rect->h;
    const std::unique_ptr<u8[]> rgba(new (std::nothrow) u8[static_cast<size_t>(count) * 4]);
    if (!rgba || !DownloadVramRegionAsRGBA8888(rect->x, rect->y, rect->w, rect->h, rgba.get())) {
        return false;
    }
    ConvertRgba8888ToRgb5551(rgba.get(), pixels, count);
    return true;
}

// Returns the buffer still mapped, and the caller has to unmap it after reading. Null means that
// there is nothing to unmap.
const u8* DownloadPixels(const SDL_GPUBlitRegion& region, SDL_GPUTransferBuffer* buffer) {
    SDL_GPUCommandBuffer* commands = AcquireCmd();
    if (!commands) {
        return nullptr;
    }
    const SDL_GPUTextureRegion source = TextureRegion(region);
    SDL_GPUTextureTransferInfo target = {};
    target.transfer_buffer = buffer;
    SDL_GPUCopyPass* copy = SDL_BeginGPUCopyPass(commands);
    SDL_DownloadFromGPUTexture(copy, &source, &target);
    SDL_EndGPUCopyPass(copy);
    // The buffer holds the pixels only once the GPU has finished, so this waits for everything
    // recorded so far.
    if (!SubmitCmdAndWait()) {
        return nullptr;
    }
    const void* pixels = SDL_MapGPUTransferBuffer(gGpu.device, buffer, false);
    if (!pixels) {
        LOG(VANTIC_ERROR, "SDL_MapGPUTransferBuffer: %s", SDL_GetError());
    }
    return static_cast<const u8*>(pixels);
}

bool DownloadVramRegionAsRGBA8888(s32 x, s32 y, s32 w, s32 h, u8* out) {
    if (x < 0 || y < 0 || w < 1 || h < 1 || x + w > VRAM_WIDTH || y + h > VRAM_HEIGHT) {
        return false;
    }
    const s32 count = w * h;
    // The software renderer hands over 16 bit pixels. They are widened with the same table, so
    // both ways give the same bytes for the same colour.
    if (UsesSoftware()) {
        const std::unique_ptr<u16[]> pixels(new (std::nothrow) u16[static_cast<size_t>(count)]);
        if (!pixels) {
            return false;
        }
        const RECT rect = {static_cast<s16>(x), static_cast<s16>(y), static_cast<s16>(w),
                           static_cast<s16>(h)};
        Software_StoreImage(&rect, pixels.get());
        ConvertRgb5551ToRgba8888(pixels.get(), out, count);
        return true;
    }
    const u8* rgba = DownloadPixels(BlitRegion(gGpu.vram_render, x, y, w, h), gGpu.tex_download_transfer);
    if (!rgba) {
        return false;
    }
    std::memcpy(out, rgba, static_cast<size_t>(count) * 4);
    SDL_UnmapGPUTransferBuffer(gGpu.device, gGpu.tex_download_transfer);
    return true;
}

void Draw_MoveImage(const RECT* rect, s32 x, s32 y) {
    if (UsesSoftware()) {
        Software_MoveImage(rect, x, y);
        return;
    }
    if (x == rect->x && y == rect->y) {
        return;
    }
    const VramMove move = limitMove(*rect, x, y);
    // A move that was cut still goes ahead with what is left of it, after this warning.
    if (move.x != rect->x || move.y != rect->y || move.toX != x || move.toY != y || move.w != rect->w ||
        move.h != rect->h) {
        LOG(VANTIC_WARN, "params out of bounds: src=(%d,%d,%d,%d)->(%d,%d,%d,%d) dst=(%d,%d)->(%d,%d)",
            rect->x, rect->y, rect->w, rect->h, move.x, move.y, move.w, move.h, x, y, move.toX, move.toY);
    }
    if (move.w == 0 || move.h == 0) {
        LOG(VANTIC_WARN, "nothing to copy");
        return;
    }
    // Without a batch, a pending enlargement may grow: some rooms move a picture line by line.
    if (gGpu.n_vertices > 0) {
        Draw_FlushBuffer();
    }
    const bool keepsScaled = _keepsScaled(move);
    if (keepsScaled) {
        // The enlarged copy is about to be read as a source, so what is pending has to be in it
        // first. It must happen before the copy pass begins, as the blit can't be recorded inside
        // one.
        CommitScaledSync();
    }
    SDL_GPUCommandBuffer* commands = AcquireCmd();
    if (!commands) {
        return;
    }
    SDL_GPUCopyPass* pass = SDL_BeginGPUCopyPass(commands);
    _moveRows(pass, gGpu.vram_render, gGpu.vram_sample, move);
    if (keepsScaled) {
        _moveScaled(pass, move);
    }
    SDL_EndGPUCopyPass(pass);
    const RECT written = {static_cast<s16>(move.toX), static_cast<s16>(move.toY), static_cast<s16>(move.w),
                          static_cast<s16>(move.h)};
    MarkVramDirty(&written);
    // Other moves bring the moved native pixels into the enlarged copy and lose the finer detail
    // there. A move that kept its detail mustn't be synced, or the native pixels would replace it.
    if (!keepsScaled) {
        SyncNativeVramToScaled(move.toX, move.toY, move.w, move.h);
    }
}
