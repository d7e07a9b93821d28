// Lights and flames that a weapon carries as long as it is held.
#pragma once

#include "gameplay/models/coord.h"

/// False while the holder is hidden, or all effects are. `holder` is his task's slot.
bool isWeaponGlowSeen(s32 holder);

/// Flickers where it is, for a few frames.
struct FlickeringLight {
    s32 slot;  // of the transient lights
    s16 least; // its brightness; 4096 is 1.0
    s32 inner, outer;
};
void flickerOrange(const GfxCoord* frame, const FlickeringLight& light);
void flickerBlue(const GfxCoord* frame, const FlickeringLight& light);
/// A step of the flicker.
s16 drawFlicker();
