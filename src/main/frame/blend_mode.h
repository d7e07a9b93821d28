// How what is translucent is mixed with the picture behind it.
#pragma once

#include "vantic/types.h"

enum BlendMode : u8 { BLEND_AVERAGE = 0, BLEND_ADD = 1, BLEND_SUBTRACT = 2, BLEND_ADD_QUARTER = 3 };
