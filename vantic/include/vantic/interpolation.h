// A picture between two frames, for games that draw every second one. The game tells at which two addresses
// it builds the same primitive by turns; what moved little between them is also drawn halfway, into a video
// memory of its own. Addresses are those of a packet's first command word.
#pragma once

#include "vantic/types.h"

s32 Vantic_GpuSetFrameInterpolation(s32 on);
s32 Vantic_GpuGetFrameInterpolation();
u64 Vantic_GpuGetInterpolatedPresentCount();

void Vantic_GpuRegisterInterpolationPair(const void* first, const void* second);
/// Registers a pair of the background's. Where its two primitives don't match, it moves with the camera.
void Vantic_GpuRegisterInterpolationBackgroundPair(const void* first, const void* second);
/// Registers the pair unless it is registered already.
void Vantic_GpuEnsureInterpolationPair(const void* first, const void* second);
/// Forgets the last frame, as after a cut.
void Vantic_GpuResetInterpolation();
/// Forgets the last frame and all pairs.
void Vantic_GpuClearInterpolationPackets();

void Vantic_GpuBeginInterpolationFrame();
/// Tells where the camera is in this frame, in pixels.
void Vantic_GpuSetInterpolationCamera(s32 x, s32 y);
/// The second present from now shows the picture between the last two frames, of the display buffer at
/// `line`. 0 when there are no such pictures.
s32 Vantic_GpuPrepareInterpolatedPresent(s32 line);
