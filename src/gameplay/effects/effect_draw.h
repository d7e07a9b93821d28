// Discs, rings, billboards and shadows that effects, rooms and creatures draw.
#pragma once

#include "gameplay/models/coord.h"

void effectDrawScreenTint(const u8* rgb, s32 blendMode);
void effectDrawGouraudDisc(GfxCoord* centreCoord, s32 radius, const u8* rgb);
/// Around the point on the screen.
void effectDrawOuterGlowBand(GfxCoord* centreCoord, s32 innerRadius, s32 width, const u8* rgb);
/// In the plane of the frame.
void effectDrawInnerGlowBand(GfxCoord* coord, s16 innerRadius, s32 width, const u8* rgb);
void effectDrawRaisedGlowBand(GfxCoord* coord, s16 innerRadius, const u8* rgb);
void effectDrawSpinningBillboard(GfxCoord* coord, s32 frame, s16 size, s32 packedAnglePalette);
void effectDrawModulatedBillboard(GfxCoord* coord, s32 frame, s32 packedSizeBank,
                                  s32 packedBrightnessPalette);
void effectDrawGroundGlow(GfxCoord* coord, s32 halfSize, s32 brightness);
void effectDrawGroundShadow(const VECTOR3* centre, s32 halfSize, s16 shade);
/// -1 for none.
s32 effectGetGroundShadowShade(s16 halfSize, s16 baseShade, s16 viewYDisplacement);
