// The game's flags: 504 values of four bits each.
#pragma once

#include "vantic/types.h"

s32 gameFlagGetNibble(s32 flagId);
void gameFlagSetNibble(s32 flagId, s32 value);
/// Flag 0 stands for none.
void gameFlagSetNibbleIfPresent(s32 flagId, s32 value);
/// The flag together with the other one of its byte.
s32 gameFlagGetPackedByte(s32 flagId);
void gameFlagSetPackedByte(s32 flagId, s32 value);
