// The stages. Their rooms have names, too: area::SaltreachGarage in stages/saltreach/saltreach_areas.h.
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
using Area = u8; // counts within its stage
}
