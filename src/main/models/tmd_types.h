// A model as the disc stores it: shared by every instance, filled at start from the disc.
#pragma once

#include "vantic/gte_types.h"

struct TmdBone {
    MATRIX local;    // rest transform relative to the parent
    s32 parentIndex; // its own index marks a root
};
static_assert(sizeof(TmdBone) == 36);

/// How far a stored model has been made ready.
enum TmdSourceState : s32 {
    TMD_AS_STORED = 0,
    TMD_RESOLVED = 1, // the stream names its handlers
    TMD_LAID_OUT = 2, // its buffer has room for this machine's packets
};

struct TmdSource {
    s32 handlersResolved; // TmdSourceState
    s32 bufferHalfBytes;
    s32 preXformRegionBytes;
    s32 partCount;
    const u32* partVertexCounts;
    SVECTOR* verts;
    SVECTOR* normals;
    const TmdBone* skeleton;
    u32* stream;
};
