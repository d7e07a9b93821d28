// Lights, flames and trails that hang from a weapon.
#pragma once

#include "gameplay/effects/effect.h"

/// Spawns an effect that ends with the weapon. Null when there is none, or no room for another effect.
EffectWork* spawnOnWeapon(Task* weapon, s32 effect, s32 argument);

/// False while the holder is hidden, or all effects are. `holder` is his task's slot.
bool isWeaponGlowSeen(s32 holder);

/// A light that flickers where it is, for a few frames.
struct FlickeringLight {
    s32 slot;  // of the transient lights
    s16 least; // its brightness; 4096 is 1.0
    s32 inner, outer;
};
void flickerOrange(const GfxCoord* frame, const FlickeringLight& light);
void flickerBlue(const GfxCoord* frame, const FlickeringLight& light);
/// One step of the flicker. Takes one random number.
s16 drawFlicker();
