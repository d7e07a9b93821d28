// Sounds that come from a place in the room.
#pragma once

#include "vantic/types.h"

struct GfxCoord;

/// With `signalNoise` 1 the creatures hear it, too.
void worldCoordPlaySound(const GfxCoord* coord, s32 soundEvent, s32 signalNoise = 0);

/// How a sound from there is heard: its pan from -16 to 15, and its attenuation from -128 to 127.
s32 worldCoordGetOriginAudioPan(const GfxCoord* coord);
s32 worldCoordGetOriginAudioDepth(const GfxCoord* coord);
