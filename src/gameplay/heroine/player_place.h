// Where the heroine stands.
#pragma once

#include "main/saves/savedata.h"
#include "vantic/gte_types.h"

/// Her root's matrix; its translation is her place in the world.
extern MATRIX* gHostPlayerCoordMtx;

/// gHostPlayerCoordMtx, or null while she isn't there.
inline MATRIX* playerStatusCoordMtx() {
    return gPlayerStatus.coordMtxRef ? gHostPlayerCoordMtx : nullptr;
}
