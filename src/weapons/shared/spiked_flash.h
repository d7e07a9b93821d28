// A burst of light with spikes all around: a battery's shot, the combat light.
#pragma once

#include "gameplay/effects/effect.h"

struct SpikedFlash {
    const s16* spikes; // their angles
    s32 spikeCount;
    s16 reach;      // from the middle to their tips
    s32 depthMin;   // nothing is drawn nearer to the camera
    s32 depthShift; // where it is sorted, from its own depth: -1 is in front
};

/// EffectWork::scale is its size, `angle` its turn and `period` its brightness, in which the screen is lit,
/// too. The frame must be composed.
void drawSpikedFlash(const GfxCoord* frame, const EffectWork& work, const SpikedFlash& flash);

/// Lights the room in the flash's first frame. That light is to be dimmed once a frame.
void lightSpikedFlash(const GfxCoord* frame, s32 frames);
void dimSpikedFlash();

/// Any angle in the given quarter turn. Takes one random number.
s16 drawSpikeAngle(s32 quarter);
