// What takes a foreground sprite's place: tiles of an atlas, in a chain of packets of its own.
#pragma once

#include "port/hd/hd_internal.h"

#include <vector>

namespace host {

/// A textured sprite of its own size, as the GPU gets it.
struct ForegroundSprite {
    u32 command; // with the colour
    s32 x, y;
    u16 width, height; // in texels
    u8 u, v;
    u16 clut;

    u32 columns() const { return (width + TILE_SIZE - 1u) / TILE_SIZE; }
    u32 rows() const { return (height + TILE_SIZE - 1u) / TILE_SIZE; }
    u32 cells() const { return columns() * rows(); }
    bool isWholeTiles() const { return width % TILE_SIZE == 0 && height % TILE_SIZE == 0; }
    bool isTranslucent() const { return (command & 0x02000000) != 0; }
};
ForegroundSprite foregroundSprite(const u32* words);

enum class ForegroundTiles : u8 {
    WHOLE,   // what lies beyond the sprite's edge is cut off
    CLAMPED, // the last column and row end at its edge
    STAGED,  // from a page where nothing lies beyond it
};

struct ForegroundLayout {
    struct Cell {
        AtlasSelect select;
        SPRT_16 sprite;
    };

    DR_AREA clip;
    DR_TPAGE drawMode;
    std::vector<Cell> cells; // keeps its memory from frame to frame
    DR_AREA restoreClip;

    /// Links the packets; the last one leads to `next`. Gives the first one's address. After that, no cell
    /// may join.
    u_long link(u_long next);
};

/// Null when the GPU could not draw it so, or nothing of it would show. `clip` is the drawing area in force.
ForegroundLayout* cyForegroundBuildLayout(ForegroundLayout* layout, const ForegroundSprite& sprite,
                                          u32 drawMode, const RECT& clip, s32 offsetX, s32 offsetY,
                                          u64 atlasKey, u32 firstCell, ForegroundTiles type);

/// In widescreen some sprites go on beside the native picture: adds these tiles to the layout of `source`.
void addSideExtension(ForegroundLayout& layout, const ForegroundPack& pack, const ForegroundSource& source);

} // namespace host
