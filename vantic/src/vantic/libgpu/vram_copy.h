// A copy of the video memory on the CPU's side, for readers that can't wait for the GPU. It knows which of
// its pixels drawing may have changed since.
#pragma once

#include "vantic/types.h"

namespace libgpu {

extern u16* vram_copy; // null unless enabled

void vramCopySetAreaStart(s32 x, s32 y);
void vramCopySetAreaEnd(s32 x, s32 y);
void vramCopyFill(const RECT& rect, u8 red, u8 green, u8 blue);
void vramCopyMove(const RECT& from, s32 x, s32 y);
void vramCopyLoad(const RECT& rect, const u16* pixels);
/// A primitive was drawn: the drawing area is no longer known.
void vramCopyDrawn();

} // namespace libgpu
