// Discs, rings, billboards and shadows that effects, rooms and creatures draw. Frames must be composed.
#pragma once

#include "main/models/coord.h"

void effectDrawScreenTint(const u8* rgb, s32 blendMode);
/// Draws a disc, bright in the middle.
void effectDrawGouraudDisc(const GfxCoord* centreCoord, s32 radius, const u8* rgb);
/// Draws two discs, one twice as large.
void effectDrawHalo(const GfxCoord* centreCoord, s32 radius, const u8* rgb);
/// Draws a ring around the point on the screen, bright at its outer edge.
void effectDrawOuterGlowBand(const GfxCoord* centreCoord, s32 innerRadius, s32 width, const u8* rgb);
/// Draws a ring in the x-z plane of the frame, bright at its inner edge.
void effectDrawInnerGlowBand(const GfxCoord* coord, s16 innerRadius, s32 width, const u8* rgb);
/// Draws a ring around the z axis of the frame, open towards it like a funnel.
void effectDrawRaisedGlowBand(const GfxCoord* coord, s16 innerRadius, const u8* rgb);
/// Draws thin rays at random angles.
void effectDrawRadialTriangles(const GfxCoord* coord, s32 radius, s32 rayCount, const u8* rgb);
/// `packedAnglePalette`: the angle, and from bit 12 on one of six palettes.
void effectDrawSpinningBillboard(const GfxCoord* coord, s32 frame, s16 size, s32 packedAnglePalette);
/// `packedSizeBank`: the size, and from bit 12 on the strip of pictures. `packedBrightnessPalette`: the
/// brightness, and from bit 12 on the palette.
void effectDrawModulatedBillboard(const GfxCoord* coord, s32 frame, s32 packedSizeBank,
                                  s32 packedBrightnessPalette);
void effectDrawGroundGlow(const GfxCoord* coord, s32 halfSize, s32 brightness);
/// Shade 255 is the darkest, 1 the lightest; 0 counts as 128, and below 0 there is none.
void effectDrawGroundShadow(const VECTOR3* centre, s32 halfSize, s16 shade);
/// The shadow below a point of the frame, which it composes. The room tells how dark shadows are.
void actorRenderDrawGroundShadow(GfxCoord* frame, u32 side, const SVECTOR* centreOffset);
/// The shade for a thing so far above its shadow, or ROOM_EFFECT_GROUND_SHADOW_DISABLED.
s32 effectGetGroundShadowShade(s16 halfSize, s16 baseShade, s16 viewYDisplacement);
