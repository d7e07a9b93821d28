// The state that GPU commands set for drawing and for the display. The batch is drawn before any of it
// changes, since it was collected under the old state.
#include "drawing.h"
#include "platform/sdl3_common/hooks.h"
#include "vantic/libgpu/draw_ops.h"
#include "vantic/log.h"

#include <algorithm>
#include <iterator>

namespace {

// Keeps drawing and display settings in gGpu, or hands the drawing settings to the software
// rasterizer when there is no GPU. Area, offset, mask and grid flush the batch when their value
// changes; texture page, dither and texture window are stored without a flush. Display area,
// vertical range and mode are recorded even under the software rasterizer, but
// ApplyDisplayPendingChanges() is then left out. The display's width and height come from
// different commands and meet in gGpu.display_size.
constexpr s32 DISPLAY_WIDTHS[] = {256, 320, 512, 640};
constexpr s32 DOTS_PER_PIXEL = 10;

enum DisplayModeBit : u32 {
    MODE_DOUBLE_HEIGHT = 0x04,
    MODE_PAL = 0x08,
    MODE_RGB24 = 0x10,
    MODE_WIDTH_368 = 0x40,
    MODE_REVERSE = 0x80,
};

/// Stores a pair of coordinates, behind the batch when they change.
bool _change(s32 (&pair)[2], s32 x, s32 y) {
    // Repeated values return early, so they don't split the batch.
    if (pair[0] == x && pair[1] == y) {
        return false;
    }
    Draw_FlushBuffer();
    pair[0] = x;
    pair[1] = y;
    return true;
}

void _setDisplayHeight() {
    // The shift doubles only while the flag is 0 or 1: 240 lines become 480. Vertical range and
    // mode both feed this, so both commands recompute it.
    gGpu.display_size[1] = gGpu.set_disp_vert << gGpu.display_double_height;
}

void _updateScissor() {
    const auto [left, top] = gGpu.draw_area_start;
    const auto [right, bottom] = gGpu.draw_area_end;
    // The end is inclusive: 20 to 29 gives 10 pixels. An end before the start, such as 30 to 20,
    // gives an empty rectangle instead of a negative size.
    gGpu.scissor_rect = {left, top, std::max(right - left + 1, 0), std::max(bottom - top + 1, 0)};
}

} // namespace

void Draw_Reset() {
    if (UsesSoftware()) {
        Software_Reset();
    }
}

void Draw_SetTexpageMode(u32 word) {
    if (UsesSoftware()) {
        Software_SetTexpageMode(word);
        return;
    }
    gGpu.cur_tpage = word & 0x1FF;
    gGpu.s_dither = word >> 9 & 1;
}

void Draw_SetTextureWindow(u32 maskX, u32 maskY, u32 offsetX, u32 offsetY) {
    if (UsesSoftware()) {
        Software_SetTextureWindow(maskX, maskY, offsetX, offsetY);
        return;
    }
    // Arguments count in steps of 8 texels. The low half keeps the coordinate bits outside the
    // mask, and the high half holds the bits put in their place: maskX 1 and offsetX 1 with no Y
    // give 0x0008FFF7.
    const u32 masks = (maskX * 8 & 0xFF) | (maskY * 8 & 0xFF) << 8;
    const u32 offsets = ((maskX & offsetX) * 8 & 0xFF) | ((maskY & offsetY) * 8 & 0xFF) << 8;
    gGpu.cur_twin = (masks ^ 0xFFFF) | offsets << 16;
}

void Draw_SetAreaStart(s32 x, s32 y) {
    if (UsesSoftware()) {
        Software_SetAreaStart(x, y);
    } else if (_change(gGpu.draw_area_start, x, y)) {
        _updateScissor();
    }
}

void Draw_SetAreaEnd(s32 x, s32 y) {
    if (UsesSoftware()) {
        Software_SetAreaEnd(x, y);
    } else if (_change(gGpu.draw_area_end, x, y)) {
        _updateScissor();
    }
}

void Draw_SetOffset(s32 x, s32 y) {
    if (UsesSoftware()) {
        Software_SetOffset(x, y);
    } else {
        _change(gGpu.draw_offset, commandCoordinate(x), commandCoordinate(y));
    }
}

void Draw_SetMask(s32 setBit, s32 checkBit) {
    if (UsesSoftware()) {
        Software_SetMask(setBit, checkBit);
    } else if (gGpu.gpu_set_mask_bit != (setBit != 0)) {
        Draw_FlushBuffer();
        gGpu.gpu_set_mask_bit = setBit != 0;
    }
}

s32 Draw_SetHorizontalGrid(u32 source, u32 target) {
    if (UsesSoftware()) {
        return Software_SetHorizontalGrid(source, target);
    }
    if (source == 0 || target == 0) {
        return -1;
    }
    if (gGpu.draw_grid_source_width != source || gGpu.draw_grid_target_width != target) {
        Draw_FlushBuffer();
        gGpu.draw_grid_source_width = source;
        gGpu.draw_grid_target_width = target;
    }
    return 0;
}

void Draw_DisplayEnable(s32 on) {
    if (!UsesSoftware()) {
        gGpu.disp_on = on != 0;
        if (gGpu.disp_on) {
            ApplyDisplayPendingChanges();
        }
    }
}

void Draw_DisplayArea(s32 x, s32 y) {
    // UsesSoftware() may start the back end, so it runs before the flush in _change().
    const bool usesSoftware = UsesSoftware();
    // Read before _change() overwrites it, since the pictures are found by the old line.
    const s32 before = gGpu.display_area[1];
    if (_change(gGpu.display_area, x, y) && y != before) {
        for (WidescreenPicture& picture : gGpu.ws_picture) {
            // Pictures recorded for the line shown until now lose it and get -1. A move in x alone
            // leaves them as they are.
            if (picture.y == before) {
                picture.y = -1;
            }
        }
    }
    if (!usesSoftware) {
        ApplyDisplayPendingChanges();
    }
}

void Draw_DisplayHorizontalRange(s32 x1, s32 x2) {
    if (!UsesSoftware()) {
        // Ten dots make a pixel: 608 to 3168 gives 256.
        gGpu.set_disp_horiz = (x2 - x1) / DOTS_PER_PIXEL;
        ApplyDisplayPendingChanges();
    }
}

void Draw_DisplayVerticalRange(s32 y1, s32 y2) {
    const bool usesSoftware = UsesSoftware();
    Draw_FlushBuffer();
    gGpu.set_disp_vert = y2 - y1;
    _setDisplayHeight();
    if (!usesSoftware) {
        ApplyDisplayPendingChanges();
    }
}

void Draw_SetDisplayMode(u32 mode) {
    const bool usesSoftware = UsesSoftware();
    Draw_FlushBuffer();
    if (mode & MODE_REVERSE) {
        LOG(VANTIC_WARN, "reverse mode not supported");
    }
    const bool wasPal = gGpu.is_pal;
    gGpu.display_rgb24 = mode & MODE_RGB24;
    gGpu.is_pal = mode & MODE_PAL;
    gGpu.display_double_height = mode & MODE_DOUBLE_HEIGHT;
    // Bit 0x40 overrides the two low bits: mode 0x41 gives 368, mode 0x01 gives 320.
    gGpu.display_size[0] = mode & MODE_WIDTH_368 ? 368 : DISPLAY_WIDTHS[mode & 3];
    _setDisplayHeight();
    if (!usesSoftware) {
        ApplyDisplayPendingChanges();
    }
    if (gGpu.is_pal != wasPal) {
        SetTelevisionRate(gGpu.is_pal);
    }
}
