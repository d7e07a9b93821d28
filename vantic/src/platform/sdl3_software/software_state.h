// What the software rasterizer's own files share: its video memory and the drawing state.
#pragma once

#include "vantic/libgpu.h"

namespace software {

constexpr const char* LOG_SOURCE = "vantic\\src\\platform\\sdl3_software";

constexpr u16 MASK_BIT = 0x8000;

/// Rows of 16-bit pixels: red in the lowest 5 bits, then green and blue, and the mask bit on top.
extern u16 vram[VRAM_WIDTH * VRAM_HEIGHT];

inline u16* vramRow(s32 y) {
    return vram + y * VRAM_WIDTH;
}

struct Point {
    s32 x, y;
};

struct DrawState {
    u32 cur_tpage = 0; // 4 bits x / 64, 1 bit y / 256, 2 bits blend mode, 2 bits depth
    bool dither_enabled = false;
    Point draw_offset = {0, 0};
    Point draw_area_start = {0, 0};
    Point draw_area_end = {VRAM_WIDTH - 1, VRAM_HEIGHT - 1}; // inclusive
    bool set_mask_bit = false;
    bool preserve_masked = false;
    u8 twin_and_x = 0xFF, twin_and_y = 0xFF;
    u8 twin_or_x = 0, twin_or_y = 0;
    u32 grid_source = 1, grid_target = 1; // columns and widths are scaled by target / source
};
extern DrawState state;

} // namespace software
