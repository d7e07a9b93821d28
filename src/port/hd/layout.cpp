/*
 * Turns one textured foreground sprite into a chain of packets that draws it in squares of 16
 * pixels, each from its own atlas cell. foregroundSprite() unpacks the command's words, and
 * cyForegroundBuildLayout() checks them and fills the caller's layout, or gives null. For certain
 * backgrounds addSideExtension() then appends tiles beside the sprite. link() comes last, because
 * cells added after it are not in the chain, and the layout must stay where it is until drawn, as
 * the chain holds the addresses of its packets.
 */
#include "port/hd/layout.h"

#include "port/hd/gpu_commands.h"

#include <algorithm>
#include <cstring>

namespace host {
namespace {

// setAtlasSelect() puts the cell's number and the flags into one word; a number from here on would
// set the bit of ATLAS_BACKGROUND.
constexpr u32 CELLS_END = 0x800000;
constexpr s32 TILE = TILE_SIZE;

constexpr bool _isWithin(s32 value, s32 least, s32 most) {
    return value >= least && value <= most;
}

bool _fitsType(const ForegroundSprite& sprite, u32 drawMode, ForegroundTiles type) {
    constexpr u32 COLOR_MODE = 0x180, DIRECT_COLORS = 0x100;
    switch (type) {
    case ForegroundTiles::WHOLE:
        return true;
    case ForegroundTiles::CLAMPED: // where tiles overlap, colours would blend twice
        // A side under 16 would make the last cell's place negative, before the sprite's own edge.
        return sprite.width >= TILE && sprite.height >= TILE && !sprite.isTranslucent();
    case ForegroundTiles::STAGED:
        return (drawMode & COLOR_MODE) == DIRECT_COLORS;
    }
    return false;
}

// Flipped sprites are refused because _cell() counts texels upwards with the pixels. GRID_END
// keeps the last tile's corner below 1024: two columns from x 1000 end at 1032 and pass, with the
// last tile at 1016; from 1008 they end at 1040 and fail.
bool _canBeDrawn(const ForegroundSprite& sprite, u32 drawMode, const RECT& clip, s32 offsetX, s32 offsetY) {
    constexpr u32 FLIPS = 0x3000;
    constexpr s32 FARTHEST = 1024, GRID_END = 1040;
    return drawMode >> 24 == 0xE1 && !(drawMode & FLIPS) && isSizedSprite(sprite.command) &&
           _isWithin(sprite.width, 1, PICTURE_WIDTH) && _isWithin(sprite.height, 1, PICTURE_HEIGHT) &&
           clip.x >= 0 && clip.y >= 0 && clip.w > 0 && clip.h > 0 && clip.x + clip.w <= VRAM_WIDTH &&
           clip.y + clip.h <= VRAM_HEIGHT && _isWithin(offsetX, -FARTHEST, FARTHEST - 1) &&
           _isWithin(offsetY, -FARTHEST, FARTHEST - 1) && sprite.x >= -FARTHEST && sprite.y >= -FARTHEST &&
           sprite.x + static_cast<s32>(sprite.columns()) * TILE < GRID_END &&
           sprite.y + static_cast<s32>(sprite.rows()) * TILE < GRID_END;
}

// Width or height comes out zero or negative where the two don't meet, which the caller has to
// test: columns 0 to 320 against a sprite at 330 give -10.
RECT _overlap(const RECT& clip, s32 x, s32 y, s32 width, s32 height) {
    const s32 left = std::max<s32>(clip.x, x), top = std::max<s32>(clip.y, y);
    const s32 right = std::min(clip.x + clip.w, x + width), bottom = std::min(clip.y + clip.h, y + height);
    return {static_cast<s16>(left), static_cast<s16>(top), static_cast<s16>(right - left),
            static_cast<s16>(bottom - top)};
}

ForegroundLayout::Cell _cell(const ForegroundSprite& sprite, s32 x, s32 y) {
    ForegroundLayout::Cell cell;
    SPRT_16& tile = cell.sprite;
    SetSprt16(&tile);
    tile.r0 = static_cast<u8>(sprite.command);
    tile.g0 = static_cast<u8>(sprite.command >> 8);
    tile.b0 = static_cast<u8>(sprite.command >> 16);
    // The command's two lowest code bits, blending and raw texture, carry over to the tile.
    tile.code |= sprite.command >> 24 & 3;
    tile.x0 = static_cast<s16>(sprite.x + x);
    tile.y0 = static_cast<s16>(sprite.y + y);
    // Texture coordinates wrap at 256: u 248 with x 16 gives 8.
    tile.u0 = static_cast<u8>(sprite.u + x);
    tile.v0 = static_cast<u8>(sprite.v + y);
    tile.clut = sprite.clut;
    return cell;
}

} // namespace

// Reads four words. Position is signed, so a low half of 0xFFF0 in the second word is x -16.
ForegroundSprite foregroundSprite(const u32* words) {
    return {.command = words[0],
            .x = static_cast<s16>(words[1]),
            .y = static_cast<s16>(words[1] >> 16),
            .width = static_cast<u16>(words[3]),
            .height = static_cast<u16>(words[3] >> 16),
            .u = static_cast<u8>(words[2]),
            .v = static_cast<u8>(words[2] >> 8),
            .clut = static_cast<u16>(words[2] >> 16)};
}

// Works from the last packet to the first, since each tag needs the address of the one after it.
// Drawn order is clip, draw mode, each cell's select directly before its sprite, the restored
// clip, then `next`. Gives the address of the first packet.
u_long ForegroundLayout::link(u_long next) {
    const auto before = [&next](auto& packet) {
        packet.tag = next;
        next = reinterpret_cast<u_long>(&packet);
    };
    before(restoreClip);
    for (size_t i = cells.size(); i-- != 0;) {
        before(cells[i].sprite);
        before(cells[i].select);
    }
    before(drawMode);
    before(clip);
    return next;
}

ForegroundLayout* cyForegroundBuildLayout(ForegroundLayout* layout, const ForegroundSprite& sprite,
                                          u32 drawMode, const RECT& clip, s32 offsetX, s32 offsetY,
                                          u64 atlasKey, u32 firstCell, ForegroundTiles type) {
    // The range is tested by subtraction, as firstCell plus the count could overflow; the test
    // before it keeps the subtraction from wrapping. Up to the last null return the layout is
    // untouched.
    if (!_canBeDrawn(sprite, drawMode, clip, offsetX, offsetY) || !_fitsType(sprite, drawMode, type) ||
        firstCell >= CELLS_END || sprite.cells() > CELLS_END - firstCell) {
        return nullptr;
    }
    // The clip is in video memory, the sprite relative to the drawing offset, so the offset is
    // added first.
    const RECT shown = _overlap(clip, sprite.x + offsetX, sprite.y + offsetY, sprite.width, sprite.height);
    if (shown.w <= 0 || shown.h <= 0) {
        return nullptr;
    }
    SetDrawArea(&layout->clip, &shown);
    SetDrawArea(&layout->restoreClip, &clip);
    if (type != ForegroundTiles::WHOLE || sprite.isWholeTiles()) {
        // A length of 0 leaves both packets in the chain without any command. Cutting matters for
        // WHOLE tiles that overrun: a sprite 40 wide takes three columns, 48 pixels, and the clip
        // ends them at 40.
        layout->clip.len = layout->restoreClip.len = 0;
    }
    layout->drawMode.len = 1;
    layout->drawMode.code[0] = drawMode;

    const bool isClamped = type == ForegroundTiles::CLAMPED;
    // Clamped, a width of 40 puts columns at 0, 16 and 24, the last over 8 pixels of the one
    // before. Otherwise the limit never takes effect, as no sprite is wider than the picture.
    const s32 lastX = isClamped ? sprite.width - TILE : PICTURE_WIDTH;
    const s32 lastY = isClamped ? sprite.height - TILE : PICTURE_HEIGHT;
    layout->cells.clear();
    for (u32 i = 0; i < sprite.cells(); i++) {
        const s32 column = static_cast<s32>(i % sprite.columns()),
                  row = static_cast<s32>(i / sprite.columns());
        // Cells run row by row: with three columns, cell 4 lies at 16, 16 and takes atlas cell
        // firstCell + 4.
        layout->cells.push_back(_cell(sprite, std::min(column * TILE, lastX), std::min(row * TILE, lastY)));
        setAtlasSelect(&layout->cells.back().select, 0, firstCell + i, atlasKey);
    }
    return layout;
}

// --- Side extensions

namespace {

enum class Beside : u8 { LEFT, RIGHT, AT }; // AT: that far from the sprite's left edge

/// Where the tiles of a side extension lie once its trigger is drawn.
struct ExtensionPlace {
    u64 backgroundKey;
    u32 trigger; // a source's identifier
    bool isNext; // the tiles are those of the source behind the extension
    Beside beside;
    s16 x, y;               // x counts from there, y from the sprite's upper edge
    bool endsThere = false; // y is where the tiles end
    /// Where the pack's last source has 160 lines, the place is for an extension of this width only; 0 for
    /// any.
    u16 widthBeforeTall = 0;
};
// Each pair of key and trigger occurs once, so the order of the entries doesn't matter.
constexpr ExtensionPlace _gExtensionPlaces[] = {
    {0x064d6265a622547f, 46, true, Beside::LEFT, 0, -8},
    {0x064d6265a622547f, 7, false, Beside::LEFT, 0, -16},
    {0x152c38c815e721cd, 120, false, Beside::LEFT, 0, -8},
    {0x7b8a7db3b9adb980, 118, true, Beside::AT, 215, 7, true},
    {0x7b8a7db3b9adb980, 112, false, Beside::AT, -169, 23, true},
    {0x627f5a434f854acc, 101, true, Beside::AT, 216, 8, true},
    {0x627f5a434f854acc, 95, false, Beside::AT, -168, 24, true},
    {0x1c6929d514001ea6, 89, true, Beside::RIGHT, 0, -8},
    {0x1c6929d514001ea6, 48, false, Beside::LEFT, 0, 8},
    {0xb4abcf5a0da9d3e3, 66, true, Beside::LEFT, 0, -56, false, 64},
    {0xb4abcf5a0da9d3e3, 48, false, Beside::LEFT, 0, -96, false, 32},
    {0xb4abcf5a0da9d3e3, 45, false, Beside::LEFT, 0, -24},
    {0xa43450f64d772510, 26, true, Beside::AT, 64, -56},
    {0xa43450f64d772510, 7, false, Beside::AT, -64, -120},
    {0x7f09934f6f240f92, 31, false, Beside::RIGHT, 0, -40},
    {0x963487c0188714a3, 37, false, Beside::RIGHT, 0, 12},
    {0x31daffe3cde8b021, 14, false, Beside::RIGHT, 0, 16},
};

// On the left, the extension's right edge meets the sprite's left edge: 48 wide gives -48.
s32 _extensionX(const ExtensionPlace& place, s32 spriteWidth, s32 width) {
    return place.beside == Beside::LEFT ? -width : place.beside == Beside::RIGHT ? spriteWidth : place.x;
}

} // namespace

// Needs a layout already built for `source`, since the first cell serves as both origin and
// pattern. Without an extension or a matching place the layout stays unchanged.
void addSideExtension(ForegroundLayout& layout, const ForegroundPack& pack, const ForegroundSource& source) {
    const ForegroundSource* const extension = cyBridgeSideExtension(pack);
    if (!extension) {
        return;
    }
    constexpr u16 TALL = 160;
    const bool isBeforeTall = pack.sources[pack.sourceCount - 1].height == TALL;
    const auto* const place = std::ranges::find_if(_gExtensionPlaces, [&](const ExtensionPlace& each) {
        return each.backgroundKey == pack.backgroundKey && each.trigger == source.identifier &&
               (each.widthBeforeTall == 0 || (isBeforeTall && each.widthBeforeTall == extension->width));
    });
    if (place == std::end(_gExtensionPlaces)) {
        return;
    }
    const ForegroundSource& from = extension[place->isNext];
    // A copy, because the loop below adds to the same cells. The new tiles keep its colour,
    // palette and texture coordinates.
    const ForegroundLayout::Cell first = layout.cells.front();
    const s32 left = first.sprite.x0 + _extensionX(*place, source.width, from.width);
    const s32 top = first.sprite.y0 + place->y - (place->endsThere ? from.height : 0);
    const u32 columns = from.width / TILE_SIZE, rows = from.height / TILE_SIZE;
    for (u32 i = 0; i < columns * rows; i++) {
        ForegroundLayout::Cell& cell = layout.cells.emplace_back(first);
        // Overwrites the copied select, which still names the trigger's first cell.
        setAtlasSelect(&cell.select, ATLAS_BACKGROUND, from.firstCell + i, pack.atlasKey);
        cell.sprite.x0 = static_cast<s16>(left + static_cast<s32>(i % columns) * TILE);
        cell.sprite.y0 = static_cast<s16>(top + static_cast<s32>(i / columns) * TILE);
    }
}

} // namespace host
