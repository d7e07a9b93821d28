// What a cast sends out: its sounds, effects that end with it, and those that find back to the heroine.
#pragma once

#include "gameplay/effects/effect.h"

/// Starts a sound of the bank that each level of a power has, where the frame is.
void startCastSound(s32 script, const GfxCoord* frame);
/// That sound's identifier, for whoever stops it later: the next cast has another bank.
s32 castSound(s32 script);

/// Spawns an effect at a point of the power's frame. It ends with the power.
void spawnWithPower(Task* power, s32 effect, s32 argument, const SVECTOR& offset = {});
/// A point on a circle that stands upright.
SVECTOR pointOnWheel(s32 radius, s32 angle);
/// A point on a circle that lies on the floor. Angle 0 is ahead.
SVECTOR pointOnFloorRing(s32 radius, s32 angle);

/// Where the pictures of a band's segments begin, by chance: what drawRingBand() takes.
void shuffleBand(s16* phases);

/// The way from the effect to the middle of her body, in the room's axes; zero while she isn't there.
SVECTOR wayToHeroine(const GfxCoord* frame);
/// Brings each component of a velocity nearer to the target's.
void steerTowards(SVECTOR& velocity, const SVECTOR& target);
