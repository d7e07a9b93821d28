// A tile of one colour over the whole picture, blended with what is drawn before it.
#pragma once

#include "main/frame/blend_mode.h"
#include "main/frame/display.h"
#include "main/frame/ordering_tables.h"

constexpr u32 GPU_DRAW_MODE = 0xE1000000;
constexpr u32 GPU_DRAW_MODE_DITHER = 0x200;
constexpr u32 GPU_DRAW_MODE_TO_DISPLAY = 0x400;

struct ScreenOverlay {
    DR_TPAGE drawMode; // comes before the tile
    TILE tile;
};

inline void screenOverlaySet(ScreenOverlay* overlay, u32 drawMode, u8 red, u8 green, u8 blue) {
    constexpr u8 CODE_SEMI_TRANSPARENT_TILE = 0x62;
    overlay->drawMode.len = 1;
    overlay->drawMode.code[0] = GPU_DRAW_MODE | drawMode;
    TILE& tile = overlay->tile;
    tile.len = 3;
    tile.r0 = red;
    tile.g0 = green;
    tile.b0 = blue;
    tile.code = CODE_SEMI_TRANSPARENT_TILE;
    tile.x0 = -DISPLAY_WIDTH / 2;
    tile.y0 = static_cast<s16>(-DISPLAY_HEIGHT / 2 - gDisplayState.vramYOffset);
    tile.w = DISPLAY_WIDTH;
    tile.h = DISPLAY_HEIGHT;
}

/// Adds one to this frame, into an entry of the current ordering table.
inline void screenOverlayDraw(s32 depth, BlendMode blend, u8 red, u8 green, u8 blue) {
    ScreenOverlay* overlay = allocPrim<ScreenOverlay>();
    screenOverlaySet(overlay, GPU_DRAW_MODE_DITHER | u32{blend} << 5, red, green, blue);
    // What is linked later is drawn earlier.
    addPrim(otEntry(depth), &overlay->tile);
    addPrim(otEntry(depth), &overlay->drawMode);
}

/// The same over all of a room; `blendMode` is a BlendMode.
void fadeDrawOverlay(u32 red, u32 green, u32 blue, s32 blendMode);
/// Level 0 changes nothing, 255 is black.
void fadeDrawDark(s32 level);

/// Nothing that lies behind this entry is seen.
inline void screenBlackDraw(s32 depth) {
    TILE* const tile = allocPrim<TILE>();
    SetTile(tile);
    tile->r0 = tile->g0 = tile->b0 = 0;
    tile->x0 = -DISPLAY_WIDTH / 2;
    tile->y0 = -128; // a little more than the picture
    tile->w = DISPLAY_WIDTH;
    tile->h = 256;
    addPrim(otEntry(depth), tile);
}
