// The tent's views.
#pragma once

#include "vantic/types.h"

namespace tent {

enum View : u8 {
    VIEW_OF_PICTURE = 1, // that the squads have sent
    VIEW_SOUTH,
    VIEW_NORTH,
    VIEW_OF_HER,
    VIEW_CALL,
    VIEW_NEAR_HER,
    VIEW_OF_SERGEANT,
    VIEW_OF_MAP,
    VIEW_OF_GUARD,
    VIEW_OF_OPERATOR,
};

} // namespace tent
