// The car of the shelter's lift, for its plan and its tests.
#pragma once

#include "vantic/types.h"

namespace b2_elevator {

enum Message : s32 { MESSAGE_OPEN_DOORS = 5100, MESSAGE_CLOSE_DOORS };
enum View : u8 { VIEW_OF_PANEL = 1, VIEW_OF_DOORS, VIEW_OF_HER };

} // namespace b2_elevator
