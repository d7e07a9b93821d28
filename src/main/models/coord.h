// Coordinate frames: a local transform, its parent, and the composed one of the current pass.
#pragma once

#include "main/models/angles.h"
#include "vantic/gte_types.h"

struct VECTOR3 {
    s32 vx, vy, vz;
};
static_assert(sizeof(VECTOR3) == 12);

struct GfxCoord {
    u32 composeStamp; // pass of the last composition, its parity in bit 31; 0 asks for a new one
    MATRIX coord;     // relative to the parent
    MATRIX workm;     // composed
    union {
        SVECTOR rot;
        s16 clearFlags;
        struct {
            s16 viewId; // the only view in which a light counts, or 0
            s16 reserved[2];
            s16 attenuation; // 4096 is full
        } light;
    } param;
    GfxCoord* parent;
};

/// The matrix of what stands there, turned nowhere.
constexpr MATRIX unturnedAt(s32 x, s32 y, s32 z) {
    return {{{ONE, 0, 0}, {0, ONE, 0}, {0, 0, ONE}}, {x, y, z}};
}
constexpr MATRIX IDENTITY = unturnedAt(0, 0, 0);

inline void placeAt(MATRIX& place, s32 x, s32 y, s32 z) {
    place.t[0] = x;
    place.t[1] = y;
    place.t[2] = z;
}
/// Any vector will do.
template <typename Vector> void placeAt(MATRIX& place, const Vector& where) {
    placeAt(place, where.vx, where.vy, where.vz);
}
inline void moveBy(MATRIX& place, s32 x, s32 y, s32 z) {
    placeAt(place, place.t[0] + x, place.t[1] + y, place.t[2] + z);
}
template <typename Vector> void moveBy(MATRIX& place, const Vector& way) {
    moveBy(place, way.vx, way.vy, way.vz);
}

/// Puts a frame there, and has it composed anew.
inline void placeAt(GfxCoord& frame, s32 x, s32 y, s32 z) {
    placeAt(frame.coord, x, y, z);
    frame.composeStamp = 0;
}
template <typename Vector = VECTOR3> void placeAt(GfxCoord& frame, const Vector& where) {
    placeAt(frame, where.vx, where.vy, where.vz);
}

/// Brings `workm` up to date, with those of all ancestors. Set `composeStamp` to 0 after writing to `coord`.
void actorRenderComposeCoord(GfxCoord* coord);
/// `workm` becomes relative to `excludedAncestor`. A frame without a parent has its `coord` made relative to
/// the view.
void actorRenderComposeCoordRelative(GfxCoord* coord, GfxCoord* excludedAncestor);
/// The walk up ends below `root`, or at the top when it is null.
void actorRenderComposeCoordChain(GfxCoord* coord, u32 stamp, u32 parity, GfxCoord* root);
/// `target` as seen from `reference`; `out` may be either of them.
void gfxMakeRelativeTransform(const MATRIX* reference, const MATRIX* target, MATRIX* out);

void actorRenderComposeAndDrawActiveModels(void* unusedOt);
void actorRenderComposeAndDrawFlaggedModels(void* unusedOt);
void actorRenderResetLists();

// Each hangs from the one before; all that is drawn hangs from the last.
extern GfxCoord gGfxViewOffsetCoord;
extern GfxCoord gGfxViewRotCoord;
extern GfxCoord gGfxViewCoord;
extern s32 gActorRenderCoordPassCounter;
