// The texture that holds every sprite atlas, cell by cell, and how a vertex says what it takes from there.
#pragma once

#include "vantic/types.h"

/// A cell has a picture of 64 by 64 pixels in a border of 2, and stands for 16 by 16 of the console's.
constexpr s32 CELL_SIZE = 68, CELL_BORDER = 2, CELL_PICTURE = 64;
/// The pictures fill the upper half of these rows. Their references lie as far below them.
constexpr s32 CELL_COLUMNS = 240, CELL_ROWS = 120, CELL_PICTURE_ROWS = CELL_ROWS / 2;

// BatchVertex::atlasMode; the shader has the same numbers.
constexpr float ATLAS_NONE = 0;
/// In place of a texel that is still the one it was made from.
constexpr float ATLAS_CUTOUT = 1;
/// In any case, and only at a raised resolution.
constexpr float ATLAS_BACKGROUND = 2;
/// The console's own texel, within its picture.
constexpr float ATLAS_MISSING_BACKGROUND = 3;
/// In any case; at native resolution the console's own texel.
constexpr float ATLAS_MOVIE = 4;

/// Nothing of the store is left, as when the device ends.
void ForgetSpriteAtlases();
/// Drops what Vantic_GpuKeepPicture() holds.
void ReleaseKeptPictures();
