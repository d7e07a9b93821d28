// How models with a second layer draw a polygon, for the handlers of their streams.
#pragma once

#include "main/models/tmd_stream.h"

/// Completes and links both packets of a polygon: the model's own, which holds its light in neutral colours,
/// and the layer's right behind it. The last byte of each corner's colour says how it bends what lies behind.
using ModelLayer = void (*)(TmdStreamWorkspace* work, s32 depth, u8* packet, u32 code);

/// The picture behind the model, as captured in this frame.
void modelLightingDrawEnvironmentLayer(TmdStreamWorkspace* work, s32 depth, u8* packet, u32 code);
/// The model's other texture, into which it turns as its `shading` falls.
void modelLightingDrawOffsetLayer(TmdStreamWorkspace* work, s32 depth, u8* packet, u32 code);
/// One room shows a figure that changes; the models made there have the second kind of layer for good.
bool modelLightingUsesOffsetLayer();

/// For a corner with this normal, in the space of the matrix that is loaded.
u8 modelLightingBend(const SVECTOR& normal);
