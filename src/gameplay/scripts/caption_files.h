// The caption files that are loaded with a room, for those who read them beside the caption player.
#pragma once

#include "port/assets/captions.h"

/// Counted from 0; null when there are fewer, or when it is none.
CapFile* capLoadedFile(s32 number);
