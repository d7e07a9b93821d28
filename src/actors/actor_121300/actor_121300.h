// The girl under the ring of lamps.
#pragma once

#include "vantic/types.h"

namespace actor_121300 {

constexpr s32 LAMPS = 12;
/// Throws the pieces of a lamp.
void burstLamp(s32 lamp);
/// All pieces are gone.
void endDebris();

} // namespace actor_121300
