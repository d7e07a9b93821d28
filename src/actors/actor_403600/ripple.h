// Waves that run outwards on a disc, and bend the picture behind it. Whoever shows one counts them on by
// actor403600TickRipple(), once a frame, and draws them on a frame of its own.
#pragma once

#include "main/models/coord.h"

constexpr s32 RIPPLE_SAMPLES = 32;

/// Zeroed it is still.
struct Actor403600Ripple {
    s16 phase[RIPPLE_SAMPLES]; // of the waves that have left the middle, from `head` on
    s16 strength[RIPPLE_SAMPLES];
    s32 head;
    s32 sourcePhase, sourceStrength; // of the next one
    s16 wasEmitting, emitting;
    s32 shallow; // 1: a thin sheet of water, whose waves are lower
};

void actor403600TickRipple(Actor403600Ripple& ripple);
/// Draws it on the x-z plane of the disc. Six fit into a frame: what comes after them isn't drawn.
void actor403600DrawRipple(const Actor403600Ripple& ripple, GfxCoord& disc);

/// The flying boss is drawn as if nothing of it were below this frame's x-z plane; null for all of it.
extern GfxCoord* gActor403600RipplePlaneCoord;
