// The areas of mine and shelter, by the names of their tables: area::MineMesa for gMineMesaWarpEntries.
#pragma once

#include "main/memory/stages.h"

// The stage's tables may be about to read the same list, with a meaning of their own.
#pragma push_macro("ROOM")
#undef ROOM
#define ROOM(area, name, ...) constexpr Area name = area;
#define NO_ROOM(area)
namespace area {
#include "stages/shelter/rooms.def"
}
#undef NO_ROOM
#undef ROOM
#pragma pop_macro("ROOM")
