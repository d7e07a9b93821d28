// The areas of the desert town, by the names of their tables: area::SaltreachGarage for
// gSaltreachGarageWarpEntries.
#pragma once

#include "main/memory/stages.h"

// The stage's tables may be about to read the same list, with a meaning of their own.
#pragma push_macro("SALTREACH_ROOM")
#undef SALTREACH_ROOM
#define SALTREACH_ROOM(area, name, ...) constexpr Area Saltreach##name = area;
#define NO_ROOM(area)
namespace area {
#include "stages/saltreach/rooms.def"
}
#undef NO_ROOM
#undef SALTREACH_ROOM
#pragma pop_macro("SALTREACH_ROOM")
