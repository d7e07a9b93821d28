// A model as the disc stores it: shared by every instance, filled at start from the disc.
#pragma once

#include "vantic/gte_types.h"

struct TmdBone {
    MATRIX local;    // rest transform relative to the parent
    s32 parentIndex; // its own index marks a root
};
static_assert(sizeof(TmdBone) == 36);

struct TmdSource {
    s32 handlersResolved; // 0 as stored, 2 packet layout converted, 1 handlers resolved
    s32 bufferHalfBytes;
    s32 preXformRegionBytes;
    s32 partCount;
    const u32* partVertexCounts;
    SVECTOR* verts;
    SVECTOR* normals;
    const TmdBone* skeleton;
    u32* stream;
};
