// The picture stands still for a moment, grey and inverted, while the room goes on behind it.
#pragma once

#include "vantic/types.h"

/// Lasts one frame longer than `frames`.
void roomShowGrey(s32 frames);
