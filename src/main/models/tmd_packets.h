// What a record of a model's primitive stream holds: the bits of its kind tell the shape of its elements and
// of the packets that they fill.
#pragma once

#include "vantic/types.h"

constexpr u32 TMD_STREAM_END = 0xFFFFFFFF;
constexpr u32 TMD_STREAM_GROUP_END = 0xFFFFFFFE;
constexpr u32 TMD_RECORD_HEADER_WORDS = 3; // kind, handler id, then stride in words | count << 16

/// The bits of a record's kind.
enum TmdKindBits : u32 {
    TMD_KIND_PRE_TRANSFORMED = 0x01, // vertex blocks place its corners; its packets lie in the first region
    TMD_KIND_SEMI_TRANSPARENT = 0x02,
    TMD_KIND_UNLIT = 0x04,
    TMD_KIND_NEUTRAL = 0x08, // 0x808080 instead of colours of its own
    TMD_KIND_TEXTURED = 0x10,
    TMD_KIND_CORNER_NORMALS = 0x20, // one for each corner instead of one in all
    TMD_KIND_QUAD = 0x40,
    TMD_KIND_CORNER_COLORS = 0x100,
    TMD_KIND_LAYERED = 0x4000,   // two packets an element
    TMD_KIND_VARIANTS = 0x38000, // drawn by a creature of its own
};

/// Blocks of vertices, which hold no polygons. Of the other bits only those for the light have a meaning.
constexpr bool tmdIsVertexBlock(u32 kind) {
    const u32 plain = kind & ~(TMD_KIND_VARIANTS | TMD_KIND_LAYERED);
    return plain == 0xC0 || plain == 0xC4 || plain == 0xC8;
}

/// An element holds the 16-bit byte offsets of its vertices and then of its normals, filled up to a whole
/// word, then its colours, then what places it: the texture words of a polygon, the packet positions of a
/// vertex.
struct TmdElement {
    u32 corners, normals, colors;
    u32 colorWord, placeWord, words;
};

constexpr TmdElement tmdElement(u32 kind) {
    if (tmdIsVertexBlock(kind)) {
        // The one position of an unlit vertex shares the word of the vertex's offset.
        const u32 normals = kind & TMD_KIND_UNLIT ? 0 : 1;
        const u32 colors = kind & (TMD_KIND_UNLIT | TMD_KIND_NEUTRAL) ? 0 : 1;
        return {1, normals, colors, 1, normals + colors, normals + colors + 1};
    }
    TmdElement e = {};
    const bool isPlaced = kind & TMD_KIND_PRE_TRANSFORMED;
    e.corners = kind & TMD_KIND_QUAD ? 4 : 3;
    e.normals = isPlaced || kind & TMD_KIND_UNLIT ? 0 : kind & TMD_KIND_CORNER_NORMALS ? e.corners : 1;
    if (!(kind & TMD_KIND_NEUTRAL || (isPlaced && !(kind & TMD_KIND_UNLIT)))) {
        e.colors = kind & TMD_KIND_CORNER_COLORS ? e.corners : 1;
    }
    e.colorWord = (e.corners + e.normals + 1) / 2;
    e.placeWord = e.colorWord + e.colors;
    e.words = e.placeWord + (kind & TMD_KIND_TEXTURED ? 3 : 0);
    return e;
}

/// A polygon's packet, as its command byte tells. In bytes, the colour of corner i lies at 16, its screen
/// point at 20 and its texture place at 24, each plus i times `cornerBytes`; a flat polygon has one colour.
struct PolygonPacket {
    u32 corners, cornerBytes, words;
};

constexpr u32 POLYGON_CODE = 0x20;
constexpr u32 POLYGON_GOURAUD = 0x10;
constexpr u32 POLYGON_QUAD = 0x08;
constexpr u32 POLYGON_TEXTURED = 0x04;
constexpr u32 POLYGON_SEMI_TRANSPARENT = 0x02;

constexpr PolygonPacket polygonPacket(u32 code) {
    const u32 corners = code & POLYGON_QUAD ? 4 : 3;
    const u32 isGouraud = code & POLYGON_GOURAUD ? 1 : 0;
    const u32 cornerWords = 1 + isGouraud + (code & POLYGON_TEXTURED ? 1 : 0);
    return {corners, cornerWords * 4, corners * cornerWords + 1 - isGouraud};
}

/// Three kinds are opaque all the same.
constexpr bool tmdIsSemiTransparent(u32 kind) {
    return kind & TMD_KIND_SEMI_TRANSPARENT && kind != 0x22 && kind != 0x62 && kind != 0x156;
}

constexpr u32 tmdPolygonCode(u32 kind) {
    // Unlit polygons are flat but for those with textures and colours.
    const bool isFlat =
        kind & TMD_KIND_UNLIT && (kind & (TMD_KIND_TEXTURED | TMD_KIND_NEUTRAL)) != TMD_KIND_TEXTURED;
    return POLYGON_CODE | (isFlat ? 0 : POLYGON_GOURAUD) | (kind & TMD_KIND_QUAD ? POLYGON_QUAD : 0) |
           (kind & TMD_KIND_TEXTURED ? POLYGON_TEXTURED : 0) |
           (tmdIsSemiTransparent(kind) ? POLYGON_SEMI_TRANSPARENT : 0);
}

struct TmdPacketBytes {
    u32 console; // with a link of 4 bytes, as the disc's buffer sizes count
    u32 host;    // with a header of 16 bytes, aligned to 8
};

/// Of one packet; zeros for kinds without packets.
constexpr TmdPacketBytes tmdPacketBytes(u32 kind) {
    constexpr u32 FREE_BITS = TMD_KIND_VARIANTS | TMD_KIND_LAYERED | TMD_KIND_CORNER_COLORS |
                              TMD_KIND_SEMI_TRANSPARENT | TMD_KIND_PRE_TRANSFORMED;
    switch (kind & ~FREE_BITS) {
    case 0x00:
    case 0x04:
    case 0x18:
    case 0x1C:
    case 0x20:
    case 0x30:
    case 0x38:
    case 0x40:
    case 0x44:
    case 0x54:
    case 0x58:
    case 0x5C:
    case 0x60:
    case 0x70:
    case 0x78: {
        const u32 words = polygonPacket(tmdPolygonCode(kind)).words;
        return {4 + words * 4, (16 + words * 4 + 7) & ~7u};
    }
    default:
        return {0, 0};
    }
}
static_assert(tmdPacketBytes(0x04).console == 20 && tmdPacketBytes(0x04).host == 32);
static_assert(tmdPacketBytes(0x39).console == 40 && tmdPacketBytes(0x39).host == 56);
static_assert(tmdPacketBytes(0x156).console == 52 && tmdPacketBytes(0x156).host == 64);

constexpr u32 tmdPacketsPerElement(u32 kind) {
    return kind & TMD_KIND_LAYERED ? 2 : 1;
}
