// The areas of the park island, of the shelter's first floor and of its sixth basement, by the names of their
// tables: area::VerdanceAltar for gVerdanceAltarWarpEntries.
#pragma once

#include "main/memory/stages.h"

// The stage's tables may be about to read the same list, with a meaning of their own.
#pragma push_macro("ROOM")
#undef ROOM
#define ROOM(area, name, ...) constexpr Area name = area;
#define NO_ROOM(area)
namespace area {
#include "stages/verdance/rooms.def"
}
#undef NO_ROOM
#undef ROOM
#pragma pop_macro("ROOM")
