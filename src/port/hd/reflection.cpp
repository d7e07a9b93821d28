// Reflections redraw a part of the picture as a textured quad. Each is cut into the picture's tiles, so that
// every piece can show its own in high definition. Water uses the same list of pieces.
#include "main/frame/ordering_tables.h"
#include "port/hd/effects.h"

#include "vantic/video.h"

namespace host {
namespace {

// Cuts a reflection's quad along the picture's tiles and queues a textured quad for each piece,
// led by a packet that selects the tile's atlas cell. cyBackgroundQueueReflection checks the quad
// and the room left, then passes the pieces to queueEffectPiece. The packets come from a fixed
// pool for each display buffer, whose fill level is kept in gHd.reflectionUsed.
constexpr u32 PIECES_MAX = 8192;

struct PiecePackets {
    AtlasSelect select;
    POLY_FT4 quad;
};
// Ordering tables link to packets rather than copy them, so these must stay in place until the GPU
// has drawn them.
PiecePackets _gPieces[2][PIECES_MAX];

// In picture coordinates from the top left corner; right and bottom are just outside the box.
struct Box {
    s32 left, top, right, bottom;

    bool isInPicture() const {
        return left >= 0 && top >= 0 && right <= PICTURE_WIDTH && bottom <= PICTURE_HEIGHT && left < right &&
               top < bottom;
    }
    s32 tiles() const {
        // Counts tiles touched, even in part: 10 to 40 touches tiles 0, 1 and 2. This holds for
        // boxes that are not empty and have no negative edge, so isInPicture is asked first.
        const auto touched = [](s32 from, s32 to) { return (to - 1) / TILE_SIZE - from / TILE_SIZE + 1; };
        return touched(left, right) * touched(top, bottom);
    }
};

bool _pictureIsShown() {
    return gHd.packAvailable && gHd.materialPresented && Vantic_VideoGetInternalResolution() > 1;
}

} // namespace

// Filling the pool to its last packet is allowed.
bool effectPiecesFit(s32 buffer, s32 count) {
    return gHd.reflectionUsed[buffer] + static_cast<u32>(count) <= PIECES_MAX;
}

// Takes the next packet without checking for room, so effectPiecesFit must have agreed before.
// Position and texture coordinates are replaced; the rest of the look, such as colour and texture
// page, stays.
void queueEffectPiece(void* otEntry, s32 buffer, const POLY_FT4& look, const EffectPiece& piece) {
    PiecePackets& packets = _gPieces[buffer][gHd.reflectionUsed[buffer]++];
    POLY_FT4& quad = packets.quad;
    quad = look;
    quad.x0 = quad.x2 = static_cast<s16>(piece.left - MIDDLE_X);
    quad.x1 = quad.x3 = static_cast<s16>(piece.right - MIDDLE_X);
    quad.y0 = quad.y1 = static_cast<s16>(piece.top - MIDDLE_Y);
    quad.y2 = quad.y3 = static_cast<s16>(piece.bottom - MIDDLE_Y);
    quad.u0 = quad.u2 = static_cast<u8>(piece.u);
    quad.u1 = quad.u3 = static_cast<u8>(piece.u + piece.right - piece.left);
    quad.v0 = quad.v1 = static_cast<u8>(piece.v);
    quad.v2 = quad.v3 = static_cast<u8>(piece.v + piece.bottom - piece.top);
    setAtlasSelect(&packets.select, piece.flags, piece.tile, gHd.currentPack.key);
    // AddPrim puts a packet at the front of its list. The selection is added last so that it is
    // drawn first and applies to this quad.
    AddPrim(otEntry, &quad);
    AddPrim(otEntry, &packets.select);
}

} // namespace host

using namespace host;

// Returns 1 when the quad is queued in pieces and 0 when nothing was queued. It reads the left,
// top, right and bottom edge from three corners, so the quad has to be an upright rectangle with
// one texel to a pixel.
s32 cyBackgroundQueueReflection(void* otEntry, s32 buffer, const POLY_FT4* quad) {
    const Box box = {quad->x0 + MIDDLE_X, quad->y0 + MIDDLE_Y, quad->x1 + MIDDLE_X, quad->y2 + MIDDLE_Y};
    // Everything is tested before the first piece is queued, so a reflection is never left half
    // done. The order matters too: the buffer is checked before it serves as an index.
    if (!_pictureIsShown() || !isDisplayBuffer(buffer) || !box.isInPicture() ||
        !effectPiecesFit(buffer, box.tiles())) {
        return 0;
    }
    eachTileStretch(box.top, box.bottom, [&](s32 top, s32 bottom) {
        eachTileStretch(box.left, box.right, [&](s32 left, s32 right) {
            // The texture moves along with the cut: a piece that starts 6 pixels right of the box
            // starts at u0 + 6.
            queueEffectPiece(otEntry, buffer, *quad,
                             {.left = left,
                              .top = top,
                              .right = right,
                              .bottom = bottom,
                              .u = quad->u0 + left - box.left,
                              .v = quad->v0 + top - box.top,
                              .flags = ATLAS_REFLECTION,
                              .tile = tileAt(left, top)});
        });
    });
    return 1;
}
