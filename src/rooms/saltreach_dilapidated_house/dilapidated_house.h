// What the dilapidated house has by day and by night, and what its last scene by day shows.
#pragma once

#include "gameplay/areas/room.h"
#include "rooms/kit/lights/glows.h"

namespace dilapidated_house {

constexpr s32 WINDOWS = 3;
/// Draws what falls through the windows, each in views of its own. `effects` is the task of the room's
/// effects.
void drawWindowLight(Task* effects, const ViewSet (&views)[WINDOWS], u8 view, GlowPrism light);

/// Wings of light grow out of her back, or are gone. For scripts.
void setWings(s32 areThere);

} // namespace dilapidated_house
