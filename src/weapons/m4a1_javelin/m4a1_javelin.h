// What the javelin's attack tells its beam.
#pragma once

#include "vantic/gte_types.h"

struct JavelinImpact {
    SVECTOR point; // in the room
    bool isValid;  // else the beam is as long as it can be
};
extern JavelinImpact gM4a1JavelinImpact;
