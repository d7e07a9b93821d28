// The game's flags: 504 values of four bits each.
#pragma once

#include "vantic/types.h"

s32 gameFlagGetNibble(s32 flagId);
void gameFlagSetNibble(s32 flagId, s32 value);
