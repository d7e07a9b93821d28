// A high-definition picture in the place of a still one that the console shows in its 24-bit mode.
#pragma once

#include "vantic/types.h"

/// Replaces a picture of `width` by `top + height + bottom` pixels. `reference` has its middle lines, three
/// bytes a pixel; what is drawn over them stays visible. 1 when the picture at `path` is in place; 0 without
/// a picture, which also ends the last one's use; -1 for impossible sizes.
s32 Vantic_VideoSetRgb24Backdrop(const char* path, const u8* reference, s32 width, s32 height, s32 top,
                                 s32 bottom);
