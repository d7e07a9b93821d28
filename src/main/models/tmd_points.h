// What all who project the polygons of a model do with its arrays and the unit's last points.
#pragma once

#include "vantic/gte_moves.h"
#include "vantic/pgxp.h"

#include <cstring>

/// Registers of the last three screen points are SXY0 to SXY2.
constexpr u32 SXY0 = 12, SXY2 = 14;

inline const SVECTOR& tmdVector(const SVECTOR* array, u16 byteOffset) {
    return *reinterpret_cast<const SVECTOR*>(reinterpret_cast<const u8*>(array) + byteOffset);
}

inline void tmdStorePoint(u32 reg, u8* at) {
    if (pgxp_active) [[unlikely]] {
        Vantic_GteStoreSxyTo(reg, at);
    } else {
        std::memcpy(at, &gte.sxy[reg - SXY0], sizeof(DVECTOR));
    }
}
