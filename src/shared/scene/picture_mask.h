// Pictures with the mask bit on every pixel. Where a wave bends the whole picture, or a copy is laid over it,
// only such pixels let the other one through: black ones, too.
#pragma once

#include "vantic/types.h"

/// When the room starts: masks the picture that is shown already, and all that come.
void pictureMaskStart();
/// In each later frame: masks a picture that has come without, as after a movie.
void pictureMaskKeep();

/// Sets the bit on all that this frame draws between two entries of the ordering table. What shares the last
/// one and is linked before this call comes without.
void pictureMaskDrawn(s32 first, s32 last);
