// The software rasterizer's state, and everything that moves whole rectangles of its video memory.
#include "platform/sdl3_software/software_state.h"
#include "vantic/libgpu/draw_ops.h"
#include "vantic/libgpu/vram_rect.h"

#include <algorithm>
#include <cstring>

namespace software {
u16 vram[VRAM_WIDTH * VRAM_HEIGHT];
DrawState state;
} // namespace software

using namespace software;

// Clears the picture and every setting, unlike Software_Reset(), which keeps the pixels, the
// dithering flag, the texture window and the grid.
void SoftwareRasterizer_Reset() {
    std::ranges::fill(vram, 0);
    state = {};
}

u16* SoftwareRasterizer_GetVram() {
    return vram;
}

void Software_Reset() {
    // The defaults come from DrawState itself, so they are written down in one place. A new field
    // survives this reset until it is added to the list.
    const DrawState initial;
    state.cur_tpage = initial.cur_tpage;
    state.draw_offset = initial.draw_offset;
    state.draw_area_start = initial.draw_area_start;
    state.draw_area_end = initial.draw_area_end;
    state.set_mask_bit = initial.set_mask_bit;
    state.preserve_masked = initial.preserve_masked;
}

s32 Software_SetTexpageMode(u32 word) {
    // Nine bits of page and the dithering flag above them: 0x2A5 gives page 0x0A5 and dithering
    // on.
    state.cur_tpage = word & 0x1FF;
    state.dither_enabled = word >> 9 & 1;
    return state.dither_enabled;
}

void Software_SetTextureWindow(u32 maskX, u32 maskY, u32 offsetX, u32 offsetY) {
    // Masks and offsets count in steps of eight texels. Mask 3 with offset 5 gives 0xE7 to keep
    // and (3 & 5) * 8 = 8 to set. Offset bits outside the mask are dropped, so the two values
    // never overlap.
    state.twin_and_x = static_cast<u8>(~(maskX * 8));
    state.twin_and_y = static_cast<u8>(~(maskY * 8));
    state.twin_or_x = static_cast<u8>((maskX & offsetX) * 8);
    state.twin_or_y = static_cast<u8>((maskY & offsetY) * 8);
}

void Software_SetAreaStart(s32 x, s32 y) {
    state.draw_area_start = {x, y};
}

void Software_SetAreaEnd(s32 x, s32 y) {
    state.draw_area_end = {x, y};
}

void Software_SetOffset(s32 x, s32 y) {
    state.draw_offset = {commandCoordinate(x), commandCoordinate(y)};
}

s32 Software_SetHorizontalGrid(u32 source, u32 target) {
    // A refused call leaves the former grid in place, so neither value is ever set to zero here.
    if (source == 0 || target == 0) {
        return -1;
    }
    state.grid_source = source;
    state.grid_target = target;
    return 0;
}

void Software_SetMask(s32 setBit, s32 checkBit) {
    state.set_mask_bit = setBit != 0;
    state.preserve_masked = checkBit != 0;
}

// Returns the colour as it is stored, five bits per channel with red lowest and bit 15 clear: 255,
// 128, 8 becomes 31 | 16 << 5 | 1 << 10 = 0x61F. An empty area returns 0, the same as black.
u16 Software_ClearImage(const RECT* rect, u8 red, u8 green, u8 blue) {
    const ClippedRect area(*rect);
    if (area.empty()) {
        return 0;
    }
    // It masks no pixel, whatever SetMask() says: neither does the GPU's fill.
    const u16 colour = static_cast<u16>(red >> 3 | green >> 3 << 5 | blue >> 3 << 10);
    for (s32 y = area.top; y < area.bottom; y++) {
        u16 *first = vramRow(y) + area.left, *end = vramRow(y) + area.right;
        if (state.preserve_masked) {
            std::replace_if(
                first, end, [](u16 pixel) { return !(pixel & MASK_BIT); }, colour);
        } else {
            std::fill(first, end, colour);
        }
    }
    return colour;
}

void Software_LoadImage(const RECT* rect, const u16* pixels) {
    const ClippedRect area(*rect);
    if (area.empty()) {
        return;
    }
    for (s32 y = area.top; y < area.bottom; y++) {
        // The source keeps the full width of the rectangle even where clipping cuts it, so rows
        // and columns are counted from the unclipped corner. With x = -4 and w = 16, the first
        // four pixels of each row are skipped.
        const u16* row = pixels + (y - rect->y) * rect->w;
        std::copy(row + (area.left - rect->x), row + (area.right - rect->x), vramRow(y) + area.left);
    }
}

// Pixels outside video memory read as 0.
void Software_StoreImage(const RECT* rect, u16* pixels) {
    // Must come before the fill: two negative sizes multiply to a positive count, -2 * -3 = 6, and
    // would write to the caller's buffer.
    if (rect->w <= 0 || rect->h <= 0) {
        return;
    }
    const ClippedRect area(*rect);
    // Only a clipped rectangle needs the zeros; otherwise the copy below fills every pixel.
    if (area.right - area.left != rect->w || area.bottom - area.top != rect->h) {
        std::fill_n(pixels, rect->w * rect->h, 0);
    }
    // A rectangle wholly outside leaves the zeros alone: its empty area has no range that could be
    // copied.
    for (s32 y = area.top; y < area.bottom && !area.empty(); y++) {
        std::copy(vramRow(y) + area.left, vramRow(y) + area.right,
                  pixels + (y - rect->y) * rect->w + (area.left - rect->x));
    }
}

// From the top row down; a row is copied as a whole, whatever it overlaps.
void Software_MoveImage(const RECT* rect, s32 x, s32 y) {
    const VramMove move = limitMove(*rect, x, y);
    for (s32 row = 0; row < move.h; row++) {
        // memmove, because source and target may overlap sideways within a row. Between rows the
        // order counts: three rows moved down by one read what was just written, so the top row
        // repeats.
        std::memmove(vramRow(move.toY + row) + move.toX, vramRow(move.y + row) + move.x,
                     move.w * sizeof(u16));
    }
}

// Drawing is immediate: there is nothing to gather or to wait for.
void Software_ResetBuffer() {}
void Software_FlushBuffer() {}
s32 Software_ExequeSync() {
    return 0;
}
