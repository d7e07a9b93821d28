// Keeps the copy of the video memory in step with fills, moves, loads and drawing.
#include "vantic/libgpu/vram_copy.h"

#include "vantic/libgpu/vram_rect.h"

#include <algorithm>
#include <cstdlib>
#include <cstring>

// Owned by Vantic_GpuSetVramCopy, which allocates and frees it together with vram_copy_known.
// Testing this pointer is therefore enough for both.
u16* libgpu::vram_copy;

namespace {

u8* vram_copy_known; // 1 where the copy holds the real pixel
// Both corners belong to the area, hence the + 1 in vramCopyDrawn. They are kept up to date even
// while the copy is off, so that enabling it later starts with the right area.
s32 vram_area_x0, vram_area_y0, vram_area_x1, vram_area_y1;
// Spares clearing the same flags again for each primitive. Whatever moves the area or makes pixels
// known must reset it, or later drawing would leave stale pixels marked as known.
bool vram_area_marked; // the drawing area is marked already

/// Calls row(index of the row's first pixel, pixels in it) for the part inside the video memory.
template <typename Row> void _eachRow(s32 x0, s32 y0, s32 x1, s32 y1, Row row) {
    // A row that starts at x -4 and ends at 12 is passed on as 12 pixels from column 0. The
    // callback isn't told how many were cut off at the left.
    x0 = std::max(x0, 0);
    x1 = std::min(x1, VRAM_WIDTH);
    for (s32 y = std::max(y0, 0); x0 < x1 && y < std::min(y1, VRAM_HEIGHT); y++) {
        row(y * VRAM_WIDTH + x0, x1 - x0);
    }
}

} // namespace

void libgpu::vramCopySetAreaStart(s32 x, s32 y) {
    vram_area_x0 = x;
    vram_area_y0 = y;
    vram_area_marked = false;
}

void libgpu::vramCopySetAreaEnd(s32 x, s32 y) {
    vram_area_x1 = x;
    vram_area_y1 = y;
    vram_area_marked = false;
}

void libgpu::vramCopyFill(const RECT& rect, u8 red, u8 green, u8 blue) {
    if (!vram_copy) {
        return;
    }
    vram_area_marked = false;
    // Each channel loses its low three bits and red goes lowest: full red gives 0x001F, full blue
    // 0x7C00. The top bit stays 0.
    const u16 colour = red >> 3 | green >> 3 << 5 | blue >> 3 << 10;
    _eachRow(rect.x, rect.y, rect.x + rect.w, rect.y + rect.h, [colour](s32 first, s32 count) {
        std::fill_n(vram_copy + first, count, colour);
        std::memset(vram_copy_known + first, 1, count);
    });
}

// From the top row down, as the back ends copy.
void libgpu::vramCopyMove(const RECT& from, s32 x, s32 y) {
    if (!vram_copy) {
        return;
    }
    vram_area_marked = false;
    // After limiting, both rectangles lie inside the video memory, so the rows below need no test;
    // a size of 0 copies nothing.
    const VramMove move = limitMove(from, x, y);
    for (s32 row = 0; row < move.h; row++) {
        const s32 source = (move.y + row) * VRAM_WIDTH + move.x;
        const s32 destination = (move.toY + row) * VRAM_WIDTH + move.toX;
        // Source and destination may overlap within a row, which memcpy doesn't allow.
        std::memmove(vram_copy + destination, vram_copy + source, move.w * sizeof(u16));
        // The flags travel with the pixels: moving an unknown pixel makes its destination unknown
        // too.
        std::memmove(vram_copy_known + destination, vram_copy_known + source, move.w);
    }
}

void libgpu::vramCopyLoad(const RECT& rect, const u16* pixels) {
    // Rectangles that reach outside are refused whole. The source pointer advances by the row's
    // count, which matches the caller's row length only if nothing is clipped.
    if (!vram_copy || !isInsideVram(rect)) {
        return;
    }
    vram_area_marked = false;
    _eachRow(rect.x, rect.y, rect.x + rect.w, rect.y + rect.h, [&pixels](s32 first, s32 count) {
        std::memcpy(vram_copy + first, pixels, count * sizeof(u16));
        std::memset(vram_copy_known + first, 1, count);
        pixels += count;
    });
}

void libgpu::vramCopyDrawn() {
    if (!vram_copy || vram_area_marked) {
        return;
    }
    vram_area_marked = true;
    // The whole drawing area becomes unknown, however small the primitive was.
    _eachRow(vram_area_x0, vram_area_y0, vram_area_x1 + 1, vram_area_y1 + 1,
             [](s32 first, s32 count) { std::memset(vram_copy_known + first, 0, count); });
}

s32 Vantic_GpuSetVramCopy(s32 enable) {
    vram_area_marked = false;
    // Enabling twice keeps the pixels and flags gathered so far.
    if (enable && libgpu::vram_copy) {
        return 0;
    }
    std::free(libgpu::vram_copy);
    std::free(vram_copy_known);
    libgpu::vram_copy = nullptr;
    vram_copy_known = nullptr;
    if (!enable) {
        return 0;
    }
    u16* pixels = static_cast<u16*>(std::calloc(VRAM_WIDTH * VRAM_HEIGHT, sizeof(u16)));
    // Zeroed flags mean that no pixel is known until a fill or load supplies it.
    u8* known = static_cast<u8*>(std::calloc(VRAM_WIDTH * VRAM_HEIGHT, 1));
    // If either allocation fails, both are released and the copy stays off; free accepts the null
    // one.
    if (!pixels || !known) {
        std::free(pixels);
        std::free(known);
        return -1;
    }
    libgpu::vram_copy = pixels;
    vram_copy_known = known;
    return 0;
}

// While the copy is off, both results are null. Turning it off frees both arrays, so pointers from
// an earlier call must not be used after that.
const u16* Vantic_GpuGetVramCopy(const u8** known) {
    if (known) {
        *known = vram_copy_known;
    }
    return libgpu::vram_copy;
}
