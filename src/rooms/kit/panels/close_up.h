// A look from near by at a panel, a switch, a stone disc: the view changes, and nobody stands in it. Mostly a
// question follows:
//
//     constexpr RoomQuestion _gDisc = {.caption = 1, .no = 12, .refused = closeUpEnd};
//
//     closeUpBegin(8); // then a task with roomAsk()
#pragma once

#include "vantic/types.h"

/// Without a HUD. She, her companion and all others are hidden and held until closeUpEnd().
void closeUpBegin(u8 view);
/// Shows the view from before.
void closeUpEnd();
