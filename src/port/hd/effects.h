// What the effects that sample the picture share. Their rectangles count native pixels from the picture's top
// left corner; columns beside the console's picture lie below 0 or from 320 on.
#pragma once

#include "main/frame/ordering_tables.h"
#include "port/hd/hd_internal.h"

#include <algorithm>

namespace host {

/// This frame shows the pack's picture, and more of it than the console could.
inline bool widePictureIsShown() {
    return gHd.materialPresented && gHd.wideBackgroundTiles > 0 && packIsWanted() && gHd.requestedWidescreen;
}

inline bool isDisplayBuffer(s32 buffer) {
    return buffer == 0 || buffer == 1;
}

/// Drawing counts from the middle of the screen.
constexpr s32 MIDDLE_X = PICTURE_WIDTH / 2, MIDDLE_Y = PICTURE_HEIGHT / 2;

/// The number of the tile that holds this pixel.
inline u32 tileAt(s32 x, s32 y) {
    const BackgroundPack& pack = gHd.currentPack;
    return static_cast<u32>(pack.columns() * (y / TILE_SIZE) + (x - pack.span.start) / TILE_SIZE);
}

/// Calls `visit(from, to)` for each stretch that lies within one tile.
template <typename Visit> void eachTileStretch(s32 from, s32 to, const Visit& visit) {
    for (s32 next; from < to; from = next) {
        next = std::min((from & -TILE_SIZE) + TILE_SIZE, to);
        visit(from, next);
    }
}

/// A part of an effect that shows one tile. `right` and `bottom` no longer belong to it.
struct EffectPiece {
    s32 left, top, right, bottom;
    s32 u, v; // at the top left corner
    u32 flags, tile;
};

// reflection.cpp

/// Whether the frame's list has room for so many pieces.
bool effectPiecesFit(s32 buffer, s32 count);
/// Links the piece in front of what the entry holds. `look` gives its command, colour and texture page.
void queueEffectPiece(void* otEntry, s32 buffer, const POLY_FT4& look, const EffectPiece& piece);

} // namespace host
