// Transforms between coordinate frames, and the angles of a rotation.
#include "main/models/coord_math.h"

#include "main/models/angles.h"
#include "main/models/gfx.h"
#include "main/models/model_object.h"
#include "vantic/libgte.h"

#include <cstdlib>
#include <cstring>

namespace {

// The sum keeps the matrix's 12 fraction bits; callers shift them out. The components must be
// small pieces, or the products overflow 32 bits.
s32 _dot(const s16* row, const s32* v) {
    return row[0] * v[0] + row[1] * v[1] + row[2] * v[2];
}

// A frame counts as hanging from itself. With a null frame or a null ancestor the answer is false.
bool _hangsFrom(const GfxCoord* coord, const GfxCoord* ancestor) {
    while (coord && coord != ancestor) {
        coord = coord->parent;
    }
    return coord;
}

/// As seen from `root`, which is an ancestor, or from the top when it is null.
void _composeBelow(const GfxCoord* node, const GfxCoord* root, MATRIX* out) {
    // Works from the `coord` matrices alone and ignores stamps and `workm`, so it needs no earlier
    // composition and changes no frame. If `root` is not met on the way up, the result is relative
    // to the top.
    if (!node || node == root) {
        *out = IDENTITY;
        return;
    }
    MATRIX parent;
    _composeBelow(node->parent, root, &parent);
    gfxComposeTransform(&parent, &node->coord, out);
}

// Brings an angle into -2048 to 2047: 3000 becomes -1096, and 2048 becomes -2048.
s16 _wrapped(s32 angle) {
    return static_cast<s16>(((angle + HALF_TURN) & (2 * HALF_TURN - 1)) - HALF_TURN);
}

s32 _sum(const SVECTOR& angles) {
    return std::abs(angles.vx) + std::abs(angles.vy) + std::abs(angles.vz);
}

} // namespace

// The console turns a long translation in three pieces, each with the translation's sign and rounded alone.
void gfxComposeTransform(const MATRIX* parent, const MATRIX* local, MATRIX* out) {
    s32 low[3], middle[3], high[3];
    for (s32 i = 0; i < 3; i++) {
        const s32 v = local->t[i];
        // The pieces add up as low + middle * 1024 + high * 1048576. For -1500 they are -476, -1
        // and 0; for 2500 they are 452, 2 and 0.
        low[i] = (v & 1023) - (v < 0 ? 1024 : 0);
        middle[i] = (v >> 10 & 1023) - (v < 0 ? 1023 : 0);
        high[i] = (v >> 20) + (v < 0 ? 1 : 0);
    }
    // The local translation has been split by now, but the parent's rotation is still read below.
    // Writing into the parent would spoil it.
    MulMatrix0(parent, local, out);
    for (s32 i = 0; i < 3; i++) {
        const s16* row = parent->m[i];
        // Each shift joins the 12 fraction bits with the weight of its piece: 12 - 10 leaves 2 for
        // the middle one, and 20 - 12 leaves a factor of 256 for the high one.
        out->t[i] = parent->t[i] + (_dot(row, low) >> 12) + (_dot(row, middle) >> 2) + _dot(row, high) * 256;
    }
}

void gfxComposeNodeWorldTransform(const GfxCoord* node, MATRIX* worldRotation, SVECTOR* worldTranslation) {
    MATRIX world;
    _composeBelow(node, &gGfxViewCoord, &world);
    // Only the rotation is copied, so the translation inside `worldRotation` stays as it was. The
    // place itself goes out in 16-bit components.
    std::memcpy(worldRotation->m, world.m, sizeof(world.m));
    *worldTranslation = shortVector(world.t[0], world.t[1], world.t[2]);
}

// `newParent` must not hang from `coord`, or the chain becomes a loop that the walks never leave.
// A null parent is fine: the frame then keeps its place as seen from the top.
void gfxReparentCoord(GfxCoord* newParent, GfxCoord* coord) {
    if (coord->parent == newParent) {
        return;
    }
    // Nothing in the room needs to go by way of the camera, which would cost precision.
    const GfxCoord* const room = &gGfxViewCoord;
    const GfxCoord* const root = _hangsFrom(newParent, room) && _hangsFrom(coord, room) ? room : nullptr;
    MATRIX parent, own;
    // Both places are measured before the link changes, since the second depends on the old
    // parent.
    _composeBelow(newParent, root, &parent);
    _composeBelow(coord, root, &own);
    gfxMakeRelativeTransform(&parent, &own, &coord->coord);
    coord->parent = newParent;
    coord->composeStamp = 0;
}

s32 gfxExtractEulerAngles(const MATRIX* matrix, SVECTOR* angles) {
    gfxMatrixToEuler(matrix, angles);
    return angles->vz;
}

SVECTOR* gfxExtractSmallestEuler(SVECTOR* angles, const MATRIX* matrix) {
    gfxMatrixToEuler(matrix, angles);
    // Half a turn on x and z with y mirrored gives the same rotation. The set (2000, 1900, 2000),
    // with sum 5900, becomes (-48, 148, -48), with sum 244. On a tie the first set stays.
    const SVECTOR other = {_wrapped(angles->vx + HALF_TURN), _wrapped(HALF_TURN - angles->vy),
                           _wrapped(angles->vz + HALF_TURN), 0};
    if (_sum(other) < _sum(*angles)) {
        *angles = other;
    }
    return angles;
}

void gfxBlendOrthonormalRotation(const MATRIX* fromRotation, const MATRIX* toRotation, MATRIX* destination,
                                 s32 blendWeight) {
    MATRIX mixed;
    for (s32 row = 0; row < 3; row++) {
        for (s32 column = 0; column < 3; column++) {
            const s32 from = fromRotation->m[row][column], to = toRotation->m[row][column];
            // Moves each element by its share of the difference: from 4096 towards 0 at weight
            // 1024 gives 3072.
            mixed.m[row][column] = static_cast<s16>(from + ((to - from) * blendWeight >> 12));
        }
    }
    // Mixed elements no longer form axes of full length at right angles, so the basis is built
    // again from the mixed z and y. The destination's translation is not touched.
    SVECTOR yAxis, zAxis;
    gfxReadMatrixYAxis(&mixed, &yAxis);
    gfxReadMatrixZAxis(&mixed, &zAxis);
    gfxBuildOrthonormalBasis(&mixed, &zAxis, &yAxis);
    std::memcpy(destination->m, mixed.m, sizeof(mixed.m));
}

VECTOR3 gfxPointOfFrame(const GfxCoord& frame, const SVECTOR* point) {
    const VECTOR local = point ? VECTOR{point->vx, point->vy, point->vz, 0} : VECTOR{};
    VECTOR turned;
    ApplyMatrixLV(&frame.workm, &local, &turned);
    const s32* const t = frame.workm.t;
    return {t[0] + turned.vx, t[1] + turned.vy, t[2] + turned.vz};
}

void actorRenderPlaceCoordOffset(GfxCoord* source, GfxCoord* placed, const SVECTOR* localOffset) {
    // Must come first, because the matrix and the point below are both read from the source's
    // `workm`.
    actorRenderComposeCoord(source);
    MATRIX place = source->workm;
    placeAt(place, gfxPointOfFrame(*source, localOffset));
    // The place is known as the camera sees it; this takes the camera out again, so that the frame
    // can hang from the view.
    gfxMakeRelativeTransform(&gGfxViewCoord.workm, &place, &placed->coord);
    placed->parent = &gGfxViewCoord;
    placed->composeStamp = 0;
    actorRenderComposeCoord(placed);
}

Task* actorRenderCopyCoordBodyTransform(Task* task, GfxCoord* sourceCoord, const SVECTOR* localOffset) {
    GfxCoord* const frame = task ? modelObjectFrameOf(task) : nullptr;
    if (frame) {
        actorRenderPlaceCoordOffset(sourceCoord, frame, localOffset);
        // Asks for another composition at the next walk, although the frame has just been
        // composed.
        frame->composeStamp = 0;
    }
    return task;
}
