// The texture that holds every sprite atlas, cell by cell, and how a vertex says what it takes from there.
#pragma once

#include "vantic/types.h"

/// A cell has a picture of 64 by 64 pixels in a border of 2, and stands for 16 by 16 of the console's.
constexpr s32 CELL_SIZE = 68, CELL_BORDER = 2, CELL_PICTURE = 64;
/// The pictures fill the upper half of these rows. Their references lie as far below them.
constexpr s32 CELL_COLUMNS = 240, CELL_ROWS = 120, CELL_PICTURE_ROWS = CELL_ROWS / 2;

// BatchVertex::atlasMode; the shader has the same numbers.
constexpr float ATLAS_NONE = 0;
/// The atlas stands for the texels that it was made from; where they have changed, they are drawn themselves.
constexpr float ATLAS_CUTOUT = 1;
/// The atlas is drawn whatever the texels are; at native resolution, nothing is.
constexpr float ATLAS_BACKGROUND = 2;
/// The atlas lacks this piece: the texels are drawn, as far as the console's own picture reaches.
constexpr float ATLAS_MISSING_BACKGROUND = 3;
/// The atlas is drawn over the texels, which show through it; at native resolution, they are drawn alone.
constexpr float ATLAS_MOVIE = 4;

/// Forgets every atlas without a look at the device, which may be about to end.
void ForgetSpriteAtlases();
/// Drops what Vantic_GpuKeepPicture() holds.
void ReleaseKeptPictures();
