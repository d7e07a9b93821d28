// The girl under the ring of lamps.
#pragma once

#include "vantic/types.h"

namespace actor_121300 {

constexpr s32 LAMPS = 12;
/// Throws the pieces of a lamp.
void burstLamp(s32 lamp);
/// Out of 100; it counts for pieces in flight, too.
void setDebrisSpeed(s32 percent);
/// All pieces are gone.
void endDebris();

} // namespace actor_121300
