// Where she can be: the stages, and all rooms by the names of their tables, area::MeridanePatio for
// gMeridanePatioWarpEntries. An area's number counts within its stage.
#pragma once

#include "vantic/types.h"

enum Stage : u8 {
    STAGE_MERIDANE = 1, // the tower, and the agency's rooms
    STAGE_SALTREACH = 2,
    STAGE_SALTREACH_NIGHT = 3, // the same areas
    STAGE_SHELTER = 4,         // with the mine, down to the fourth basement
    STAGE_VERDANCE = 5,        // the park island, the shelter's first floor and its sixth basement
};

namespace area {

// A stage's tables may be about to read the same lists, with a meaning of their own.
#pragma push_macro("ROOM")
#pragma push_macro("SALTREACH_ROOM")
#undef ROOM
#undef SALTREACH_ROOM
// clang-format off
enum Area : u8 {
#define NO_ROOM(area)
#define ROOM(area, name, ...) name = area,
#define SALTREACH_ROOM(area, name, ...) Saltreach##name = area,
#include "stages/meridane/rooms.def"
#include "stages/saltreach/rooms.def"
#include "stages/shelter/rooms.def"
#include "stages/verdance/rooms.def"
#undef SALTREACH_ROOM
#undef ROOM
#undef NO_ROOM
};
// clang-format on
#pragma pop_macro("SALTREACH_ROOM")
#pragma pop_macro("ROOM")

} // namespace area
