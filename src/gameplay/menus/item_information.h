// The text that comes with an item's picture.
#pragma once

#include "vantic/types.h"

/// Null while the disc is busy, and where it has no such file. Ends with "\z" at the latest.
const u8* itemMenuLoadedText();
