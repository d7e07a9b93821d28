// Transforms between coordinate frames, and the angles of a rotation.
#pragma once

#include "main/models/coord.h"

struct Task;

/// `local` as seen from where `parent` is seen; `out` is neither of them.
void gfxComposeTransform(const MATRIX* parent, const MATRIX* local, MATRIX* out);
/// Where the frame is in the room, from the `coord` of its ancestors as they are now.
void gfxComposeNodeWorldTransform(const GfxCoord* node, MATRIX* worldRotation, SVECTOR* worldTranslation);
/// The frame hangs from another one and stays where it is.
void gfxReparentCoord(GfxCoord* newParent, GfxCoord* coord);

/// The angles from which RotMatrix() makes the rotation; gives that about z.
s32 gfxExtractEulerAngles(const MATRIX* matrix, SVECTOR* angles);
/// The same, out of the two sets of angles the one with the smaller sum.
SVECTOR* gfxExtractSmallestEuler(SVECTOR* angles, const MATRIX* matrix);
/// A weight of 4096 gives `toRotation`.
void gfxBlendOrthonormalRotation(const MATRIX* fromRotation, const MATRIX* toRotation, MATRIX* destination,
                                 s32 blendWeight);

/// Places a frame in the room as `source` is turned, at a point of its; null is its origin.
void actorRenderPlaceCoordOffset(GfxCoord* source, GfxCoord* placed, const SVECTOR* localOffset);
/// The same for the task's body. Gives the task.
Task* actorRenderCopyCoordBodyTransform(Task* task, GfxCoord* sourceCoord, const SVECTOR* localOffset);
/// At a point of the frame. The room tells how dark shadows are.
void actorRenderDrawGroundShadow(GfxCoord* frame, u32 side, const SVECTOR* centreOffset);
