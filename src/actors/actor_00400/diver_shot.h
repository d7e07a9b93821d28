// A ball of energy that flies over water, for whoever spits one.
#pragma once

#include "shared/actor/bodies.h"

enum DiverBurst : s32 { DIVER_BURST_LEAVES, DIVER_BURST_TRAIL, DIVER_BURST_HITS };
/// What is seen of it in a frame. `spray` is the size of its drops, and from bit 12 on how long each of their
/// pictures lasts.
void diverBurst(GfxCoord& at, s32 frame, DiverBurst kind, s32 spray = 0x1301);
/// Whether it has met somebody, or a surface that isn't water. Leaves its contacts.
bool diverShotHasHit(const CreatureBody<2>& strike);
/// One of six pictures that face the camera.
void diverDrawSpark(GfxCoord& at, s32 picture, s32 size);
