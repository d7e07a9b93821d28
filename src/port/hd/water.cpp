// Water redraws the picture line by line, each from another one near it. The tunnels' own lines end at the
// console's picture: there only what lies beside it is added.
#include "main/frame/ordering_tables.h"
#include "port/hd/effects.h"

#include "vantic/video.h"

#include <algorithm>
#include <iterator>

namespace host {
namespace {

constexpr u64 SURFACE_PICTURES[] = {
    0x064d6265a622547f, 0x152c38c815e721cd, 0x48a3a1ab8f99d12b, 0x627f5a434f854acc, 0x7b8a7db3b9adb980,
    0x7f09934f6f240f92, 0xa43450f64d772510, 0xb4abcf5a0da9d3e3, 0xb8b60798c06d8be6,
};

bool verdanceSurfaceWaterPlate(u64 key) {
    return std::find(std::begin(SURFACE_PICTURES), std::end(SURFACE_PICTURES), key) !=
           std::end(SURFACE_PICTURES);
}

bool _waterIsDrawn(s32 buffer) {
    return widePictureIsShown() && isDisplayBuffer(buffer) && Vantic_GpuGetSpriteAtlasesEnabled() &&
           Vantic_VideoGetInternalResolution() > 1;
}

bool _isLine(s32 line) {
    return line >= 0 && line < PICTURE_HEIGHT;
}

/// Draws the columns from `left` up to `right` of line `source` over those of `line`.
void _queueLine(void* otEntry, s32 buffer, s32 line, s32 source, s32 left, s32 right) {
    constexpr u16 PAGE_15_BITS = 0x108;
    POLY_FT4 look = {};
    SetPolyFT4(&look);
    SetShadeTex(&look, 1);
    look.tpage = PAGE_15_BITS;
    eachTileStretch(left, right, [&](s32 from, s32 to) {
        queueEffectPiece(otEntry, buffer, look,
                         {.left = from,
                          .top = line,
                          .right = to,
                          .bottom = line + 1,
                          .u = from & (TILE_SIZE - 1),
                          .v = source,
                          .flags = ATLAS_WATER,
                          .tile = tileAt(from, source)});
    });
}

/// Refraction moves the sharp picture by a line at most.
s32 _surfaceShift(s32 delta) {
    constexpr s32 FURTHEST_UP = -7, FURTHEST_DOWN = 32;
    return delta < FURTHEST_UP ? -1 : delta >= FURTHEST_DOWN ? 1 : (delta - 12) / 10;
}

// --- Tunnels

/// One side of a tunnel. Columns are counted away from the console's picture.
struct TunnelSide {
    s32 first;  // there is a walkway before it
    s32 lowest; // below this line there is no water
    s32 slope;  // of the far shore: it rises so many lines in 100 columns
};

struct Tunnel {
    u64 key;
    TunnelSide left, right;
};

constexpr u64 FLOODED_TUNNEL = 0x9d86451905097616;
constexpr u64 TUNNEL_WITH_KERBS = 0x5df4c98391d50c18;
constexpr Tunnel TUNNELS[] = {
    {.key = 0x34f5ad2fdb759e88, .left = {5, 94, 38}, .right = {7, 38, 94}},
    {.key = 0xd672f32774d90b36, .left = {7, 38, 91}, .right = {5, 80, 53}},
};

/// Whether the line meets the kerb between water and wall in the column that begins here.
bool _meetsKerb(s32 line, s32 x) {
    constexpr s32 MARGIN = 6;
    const bool isLeft = x < 0;
    const s32 upper = isLeft ? 58 - 65 * -x / 100 : 78 - 145 * (x - PICTURE_WIDTH) / 100 - 24;
    const s32 lower = upper + (isLeft ? 11 : 24);
    return line >= upper - MARGIN && line <= lower + MARGIN;
}

/// The part of a tile's column beside the console's picture that has water in this line; it may be empty.
HdSpan _tunnelWater(s32 line, s32 lowestLine, s32 x) {
    const HdSpan column = {x, x + TILE_SIZE};
    const u64 key = gHd.currentPack.key;
    if (key == FLOODED_TUNNEL) {
        return column;
    }
    if (key == TUNNEL_WITH_KERBS) {
        return _meetsKerb(line, x) ? HdSpan{x, x} : column;
    }
    const bool isLeft = x < 0;
    const Tunnel& tunnel = *std::find_if(std::begin(TUNNELS), std::end(TUNNELS),
                                         [key](const Tunnel& each) { return each.key == key; });
    const TunnelSide& side = isLeft ? tunnel.left : tunnel.right;
    const s32 last = (side.lowest - lowestLine) * 100 / side.slope;
    const HdSpan water =
        isLeft ? HdSpan{-last, -side.first} : HdSpan{PICTURE_WIDTH + side.first, PICTURE_WIDTH + last};
    return {std::max(column.start, water.start), std::min(column.end, water.end)};
}

bool _isTunnel(u64 key) {
    return key == FLOODED_TUNNEL || key == TUNNEL_WITH_KERBS ||
           std::any_of(std::begin(TUNNELS), std::end(TUNNELS),
                       [key](const Tunnel& tunnel) { return tunnel.key == key; });
}

} // namespace
} // namespace host

using namespace host;

s32 cyBackgroundQueueSurfaceWater(void* otEntry, s32 buffer, s32 row, s32 sourceRow, s32 left, s32 right) {
    const BackgroundPack& pack = gHd.currentPack;
    if (!verdanceSurfaceWaterPlate(pack.key) || !_waterIsDrawn(buffer) || left >= right || !_isLine(row) ||
        !_isLine(sourceRow)) {
        return 0;
    }
    // What reaches the console's edges goes on beside them.
    const HdSpan strip = {left == -MIDDLE_X ? pack.span.start : left + MIDDLE_X,
                          right == MIDDLE_X ? pack.span.end : right + MIDDLE_X};
    if (strip.start < pack.span.start || strip.end > pack.span.end ||
        !effectPiecesFit(buffer, pack.columns())) {
        return 0;
    }
    const s32 source = std::clamp(row + _surfaceShift(sourceRow - row), 0, PICTURE_HEIGHT - 1);
    _queueLine(otEntry, buffer, row, source, strip.start, strip.end);
    return 1;
}

void cyBackgroundQueueTunnelWater(void* otEntry, s32 buffer, s32 top, s32 bottom) {
    const BackgroundPack& pack = gHd.currentPack;
    constexpr s32 NATIVE_COLUMNS = PICTURE_WIDTH / TILE_SIZE;
    if (!_isTunnel(pack.key) || !_waterIsDrawn(buffer) || !_isLine(top) || !_isLine(bottom) ||
        !effectPiecesFit(buffer, pack.columns() - NATIVE_COLUMNS)) {
        return;
    }
    const s32 source = std::max(top + (bottom - top - 8) / 3, 0);
    if (!_isLine(source)) {
        return;
    }
    for (s32 x = pack.span.start; x < pack.span.end; x += TILE_SIZE) {
        if (x < 0 || x >= PICTURE_WIDTH) {
            const HdSpan water = _tunnelWater(top, std::max(source, top), x);
            _queueLine(otEntry, buffer, top, source, water.start, water.end);
        }
    }
}
