// Walls and boxes that a room sets into its own mesh. They lie over the mesh's first normals, places and
// faces, which the disc's data keeps free for them. The old ones come back when the room ends.
#pragma once

#include "gameplay/collision/collision_grid_types.h"

struct GridPatch {
    const SVECTOR* normals;
    const SVECTOR* vertices;
    const WorldCollisionGridFace* faces; // they count normals and places as the mesh does
    u8 firstNormal, normalCount;
    u8 firstVertex, vertexCount;
    u8 firstFace, faceCount;
};

/// Into the current room's mesh, with all places moved by `offset`. False when the mesh is too short: then
/// nothing is written.
bool gridPatchApply(const GridPatch& patch, const SVECTOR& offset);
