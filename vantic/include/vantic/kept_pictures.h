// Finished backgrounds at the raised resolution, kept so that a view's tiles are drawn only once.
#pragma once

#include "vantic/types.h"

/// Keeps a copy of what the display buffer at `line` shows. There is room for a few: the one unused longest
/// goes.
void Vantic_GpuKeepPicture(u64 key, s32 line);
/// Puts the copy with this key into the display buffer at `line`; 0 when it is gone, or would look different
/// by now.
s32 Vantic_GpuRestorePicture(u64 key, s32 line);
