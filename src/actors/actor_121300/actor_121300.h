// The girl under the ring of lamps.
#pragma once

#include "vantic/types.h"

namespace actor_121300 {

constexpr s32 LAMPS = 12;
/// Throws the pieces of a lamp.
void burstLamp(s32 lamp);
/// How fast all pieces fly on, in percent: slow ones don't fall any faster.
void setDebrisSpeed(s32 percent);
/// All pieces are gone, and the next ones fly as fast as usual.
void endDebris();

} // namespace actor_121300
