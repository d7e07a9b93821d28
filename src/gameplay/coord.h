// Coordinate frames: a local transform, its parent, and the composed one of the current pass.
#pragma once

#include "vantic/gte_types.h"

struct GfxCoord {
    u32 composeStamp; // pass of the last composition, its parity in bit 31; 0 asks for a new one
    MATRIX coord;     // relative to the parent
    MATRIX workm;     // composed
    union {
        SVECTOR rot;
        s16 clearFlags;
    } param;
    GfxCoord* parent;
};

void actorRenderComposeCoord(GfxCoord* coord);
void actorRenderComposeCoordRelative(GfxCoord* coord, GfxCoord* excludedAncestor);
void actorRenderComposeCoordChain(GfxCoord* coord, u32 stamp, u32 parity, GfxCoord* root);
void _actorRenderRefreshCoord(GfxCoord* coord, u32 stamp, u32 parity);
void gfxMakeRelativeTransform(const MATRIX* reference, const MATRIX* target, MATRIX* out);
void actorRenderComposeAndDrawActiveModels(void* unusedOt);
void actorRenderComposeAndDrawFlaggedModels(void* unusedOt);
void actorRenderResetLists();

extern GfxCoord gGfxViewOffsetCoord;
extern GfxCoord gGfxViewRotCoord;
extern GfxCoord gGfxViewCoord;
extern s32 gActorRenderCoordPassCounter;
