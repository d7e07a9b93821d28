// Walls and boxes that a room sets into its own mesh. They lie over the mesh's first normals, places and
// faces, which the disc's data keeps free for them. The old ones come back when the room ends.
#pragma once

#include "gameplay/collision/collision_grid_types.h"

struct GridPatch {
    const SVECTOR* normals;
    const SVECTOR* vertices;
    const WorldCollisionGridFace* faces; // they count normals and places as the mesh does, or:
    u8 firstNormal, normalCount;
    u8 firstVertex, vertexCount;
    u8 firstFace, faceCount;
    bool countsFromItself; // from the patch's own first ones
};

/// Into the current room's mesh, with all places moved by `offset`; again and elsewhere as often as one
/// likes. False when the mesh is too short: then nothing is written, and the log tells.
bool gridPatchApply(const GridPatch& patch, const SVECTOR& offset);
/// The same around a figure that nobody may walk through, or with a thing that turns: turned and moved as
/// `place`, the matrix of its root.
bool gridPatchApplyAround(const GridPatch& patch, const MATRIX& place);

/// Where a box begins in the mesh that isn't the first.
struct GridPatchPlace {
    u8 normal, vertex, face;
};
/// The same with a whole box in place of a patch, over the mesh's first elements or from `place` on: one from
/// the disc, bound with CY_COLLISION, or one that the code holds with its `faceCount`.
bool gridPatchApplyBox(const WorldCollisionGrid& box, const SVECTOR& offset,
                       const GridPatchPlace& place = {});
bool gridPatchApplyBoxAround(const WorldCollisionGrid& box, const MATRIX& place,
                             const GridPatchPlace& from = {});

/// The disc's own values come back before the room ends: where the patch lies now, also those that another
/// one has written there since.
void gridPatchEnd(const GridPatch& patch);
void gridPatchEndBox(const WorldCollisionGrid& box, const GridPatchPlace& place = {});
