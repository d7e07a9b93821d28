// The places of the second basement's main corridor where its code acts.
#pragma once

#include "vantic/types.h"

namespace b2_main_corridor {

enum Action : u8 { ACTION_BEFORE_PLATFORM = 1, ACTION_PLATFORM = 10 };
/// ACTION_PLATFORM's argument
enum Platform : u8 { PLATFORM_TO_OBSERVATORY = 7, PLATFORM_TO_TUNNEL };

} // namespace b2_main_corridor
