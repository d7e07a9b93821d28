// Water that bends what lies under it: rows of the picture just drawn are laid over it again, each from a
// little lower. They take the depth of the water there, so whoever stands before it stays whole.
//
//     constexpr Refraction _gPool = {.firstRow = 80, .planeY = 1810};
//
//     refractionDraw(_gPool, phase); // each frame
//
// At a higher resolution than the console's the rows stay as coarse as they were there.
#pragma once

#include "vantic/types.h"

struct Refraction {
    s16 firstRow, rowEnd = 240; // of the screen, from the top
    s16 planeY;                 // the water's height in the room
    s16 strength = 4096;        // at 4096 a row comes from up to 32 rows below
    s16 nearer = 0;             // entries of the ordering table, added to the water's own
    s16 left = -160, right = 160;
};

/// `phase` grows by 32 a frame.
void refractionDraw(const Refraction& water, s16 phase);
