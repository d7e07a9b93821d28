// What the water hole has by day and by night.
#pragma once

#include "gameplay/areas/room.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/lights/room_effects.h"

namespace water_hole {

constexpr s32 COMMAND_HATCH = 2; // of the captions

/// The hatch to the shelter is shut: she says so, and the map remembers it.
void tryHatch(s32 sound);

/// Water stands in the pool as long as the room is played.
void fillPool();

/// One of two tubes over a switch. `end` is the number of its first point: 4 for each switch, of which there
/// are three from the west to the east.
constexpr GlowRow tube(GlowShape shape, u8 view, u8 end) {
    return {.view = view, .shape = shape, .point = end, .scale = 256};
}
struct Effects {
    GlowRows tubes; // which shine when the underpass has switched them on
    GlowViews glowViews;
};
void showEffects(Task* task, const Effects& effects, bool hasWater);

} // namespace water_hole
