// What all who project the polygons of a model do with its arrays and the unit's last points.
#pragma once

#include "vantic/gte_commands.h"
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

/// Twice the area of the last three points, which lie at these places of a packet, too.
inline s32 tmdArea(const u8* a, const u8* b, const u8* c) {
    Vantic_GteNclip();
    if (!pgxp_active) [[likely]] {
        return gte.mac[0];
    }
    const auto word = [](const u8* at) {
        u32 value;
        std::memcpy(&value, at, sizeof(value));
        return value;
    };
    return Vantic_GtePgxpNclip3(a, word(a), b, word(b), c, word(c), gte.mac[0]);
}
