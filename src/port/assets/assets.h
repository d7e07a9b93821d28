// Binds the program's named data arrays to the packages on the disc.
#pragma once

#include "vantic/types.h"

struct CyDisc;

/// Fills every row that is not filled yet; gives how many this call filled, or -1 without memory for its
/// state. Without a disc it only gives models, clips and collision meshes their empty arrays, for tests and
/// tools.
s32 cyAssetsLoad(CyDisc* disc);
/// Writes one line with key and fingerprint for each row; 1 on success.
s32 cyAssetsDump(const char* path);
/// The size of the array bound at this address, 0 when none is.
u64 cyAssetBindingBytes(const void* array);
/// The bound array that a mesh's table of cells points into; null when the table isn't bound.
void* cyAssetGridCells(const void* table);
/// Whether the array bound at this address has its data.
bool cyAssetIsFilled(const void* array);
