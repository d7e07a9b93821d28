// Transforms between coordinate frames, and the angles of a rotation.
#pragma once

#include "main/models/coord.h"

struct Task;

/// `local` as seen from where `parent` is seen; `out` is neither of them.
void gfxComposeTransform(const MATRIX* parent, const MATRIX* local, MATRIX* out);
/// Where the frame is in the room, from the `coord` of its ancestors as they are now.
void gfxComposeNodeWorldTransform(const GfxCoord* node, MATRIX* worldRotation, SVECTOR* worldTranslation);
/// Hangs the frame from another one. It stays where it is.
void gfxReparentCoord(GfxCoord* newParent, GfxCoord* coord);

/// The angles from which RotMatrix() makes the rotation; gives that about z.
s32 gfxExtractEulerAngles(const MATRIX* matrix, SVECTOR* angles);
/// Two sets of angles make each rotation: gives the one with the smaller sum.
SVECTOR* gfxExtractSmallestEuler(SVECTOR* angles, const MATRIX* matrix);
/// A weight of 4096 gives `toRotation`.
void gfxBlendOrthonormalRotation(const MATRIX* fromRotation, const MATRIX* toRotation, MATRIX* destination,
                                 s32 blendWeight);

/// A point of a composed frame, as the frame itself is seen. Null is the frame's origin.
VECTOR3 gfxPointOfFrame(const GfxCoord& frame, const SVECTOR* point);
/// Places a frame in the room: turned as `source` is, at a point of `source`. Null is the origin.
void actorRenderPlaceCoordOffset(GfxCoord* source, GfxCoord* placed, const SVECTOR* localOffset);
/// As actorRenderPlaceCoordOffset(), for the task's body. Gives the task.
Task* actorRenderCopyCoordBodyTransform(Task* task, GfxCoord* sourceCoord, const SVECTOR* localOffset);
