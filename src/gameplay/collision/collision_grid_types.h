// A room's collision mesh as the engine queries it.
#pragma once

#include "vantic/gte_types.h"

struct GfxCoord;

struct WorldCollisionGridFace {
    u16 vertexIndices[4]; // a triangle has 0xFFFF as its fourth; a face that begins with 0, 0 is ignored
    u16 normalIndex;
    s16 surfaceClass; // 0 to 7
};
static_assert(sizeof(WorldCollisionGridFace) == 12);

struct WorldCollisionGrid {
    GfxCoord* viewCoord; // set when the room starts
    SVECTOR* normals;
    SVECTOR* vertices;
    WorldCollisionGridFace* faces;
    s16** cellFaceIds; // by z + x * cellCountZ: null, or face numbers that end with -1
    s32 xBias, zBias;  // added to a place before it is divided into cells
    u16 cellCountX, cellCountZ;
    u16 cellSize;
    u16 faceCount; // 256 at most
};
