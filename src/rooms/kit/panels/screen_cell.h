// A piece of a texture page on the screen, as large as it is there and in its own colours.
#pragma once

#include "vantic/types.h"

/// In texels.
struct ScreenCell {
    u8 u, v, width, height;
    u16 clut, page;
};

/// `x` and `y` are its corner, from the screen's centre; `entry` counts as otEntry() does.
void screenCellDraw(s32 x, s32 y, const ScreenCell& cell, s32 entry);
