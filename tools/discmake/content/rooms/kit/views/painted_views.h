// Views whose picture is painted, and not seen through the room's camera: panels that fill the screen. A
// room's plan needs nothing for them:
//
//     const PaintedView _gKeypad(4, 31, 11, keypadScreen); // stage, area, view
#pragma once

#include "vantic/types.h"

#include <vector>

/// 320 by 240 pixels, row by row.
using PaintView = std::vector<u16> (*)();

struct PaintedView {
    PaintedView(s32 stage, s32 area, s32 view, PaintView paint);
};

/// Null for a view of the room itself.
PaintView paintOfView(s32 stage, s32 area, s32 view);
