/*
 * Darkens or tints the room with a single blended tile linked in front of its entries; darkening
 * subtracts the same shade from every channel.
 */
#include "main/frame/screen_overlay.h"

void fadeDrawOverlay(u32 red, u32 green, u32 blue, s32 blendMode) {
    constexpr s32 FADE_OT_ENTRY = -16; // over the room's own
    screenOverlayDraw(FADE_OT_ENTRY, static_cast<BlendMode>(blendMode & 3), static_cast<u8>(red),
                      static_cast<u8>(green), static_cast<u8>(blue));
}

void fadeDrawDark(s32 level) {
    const u32 shade = static_cast<u32>(level);
    fadeDrawOverlay(shade, shade, shade, BLEND_SUBTRACT);
}
