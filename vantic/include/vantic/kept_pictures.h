// Finished backgrounds at the raised resolution, kept so that a view's tiles are drawn only once.
#pragma once

#include "vantic/types.h"

/// Keeps what the display buffer at `line` shows under this key, for a few pictures.
void Vantic_GpuKeepPicture(u64 key, s32 line);
/// Brings it back; 0 when it is gone, or would look different now.
s32 Vantic_GpuRestorePicture(u64 key, s32 line);
