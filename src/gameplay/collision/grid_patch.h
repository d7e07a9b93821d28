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

/// Writes the patch into the current room's mesh, with all places moved by `offset`. It may be written again
/// elsewhere, as often as one likes. False when the mesh is too short: then nothing is written, and the log
/// tells.
bool gridPatchApply(const GridPatch& patch, const SVECTOR& offset);
/// As gridPatchApply(), turned and moved as `place`: the root's matrix of a figure that nobody may walk
/// through, or of a thing that turns.
bool gridPatchApplyAround(const GridPatch& patch, const MATRIX& place);

/// Where a box begins in the mesh, unless it is the first.
struct GridPatchPlace {
    u8 normal, vertex, face;
};
/// As gridPatchApply(), with a whole box in place of a patch: over the mesh's first elements, or from `place`
/// on. The box comes from the disc, bound with CY_COLLISION, or the code holds it with its `faceCount`.
bool gridPatchApplyBox(const WorldCollisionGrid& box, const SVECTOR& offset,
                       const GridPatchPlace& place = {});
bool gridPatchApplyBoxAround(const WorldCollisionGrid& box, const MATRIX& place,
                             const GridPatchPlace& from = {});

/// Brings the disc's own values back before the room ends, everywhere the patch lies now. What another patch
/// has written there since goes, too.
void gridPatchEnd(const GridPatch& patch);
void gridPatchEndBox(const WorldCollisionGrid& box, const GridPatchPlace& place = {});
