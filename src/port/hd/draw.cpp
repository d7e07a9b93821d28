// Puts the high-definition picture over the native one in a display buffer, tile by tile. A finished picture
// is kept: while a view lasts, its frames only copy it.
#include "port/hd/hd_internal.h"

#include "port/hd/margins.h"
#include "stages/meridane/meridane_areas.h"
#include "stages/shelter/shelter_areas.h"
#include "vantic/kept_pictures.h"
#include "vantic/video.h"

#include <algorithm>
#include <iterator>

namespace host {
namespace {

/// The tiles of the frame in work.
struct TileGrid {
    s32 row;
    s32 shift; // lines down, while the screen shakes
    HdSpan span;
    bool isWide; // else only the native columns are drawn
} _gGrid;

TilePacket _gTiles[TILES_MAX];

/// Links packets in the order in which they are to be drawn.
class Chain {
public:
    void add(void* packet) {
        if (mLast) {
            CatPrim(mLast, packet);
        } else {
            mFirst = packet;
        }
        mLast = packet;
    }
    void draw() const {
        TermPrim(mLast);
        DrawOTag(mFirst);
        DrawSync(0);
    }

private:
    void* mFirst = nullptr;
    void* mLast = nullptr;
};

// --- Packets

void _setTile(TilePacket& tile, s32 x, s32 y, const DRAWENV& drawing) {
    constexpr s32 PAGE_15_BITS = 0x100, PAGE_LOWER = 0x10, PAGE_COLUMNS = 256, SECOND_PAGE = 4;
    constexpr u8 NEUTRAL = 0x80;
    const bool isNative = x >= 0 && x < PICTURE_WIDTH;
    const bool isSecondPage = isNative && x >= PAGE_COLUMNS;
    SetDrawTPage(&tile.drawMode, 0, 0,
                 PAGE_15_BITS | (_gGrid.row == BUFFER_ROWS[1] ? PAGE_LOWER : 0) |
                     (isSecondPage ? SECOND_PAGE : 0));
    SPRT_16& sprite = tile.sprite;
    SetSprt16(&sprite);
    sprite.r0 = sprite.g0 = sprite.b0 = NEUTRAL;
    sprite.x0 = static_cast<s16>(x - drawing.ofs[0]);
    sprite.y0 = static_cast<s16>(y - drawing.ofs[1]);
    sprite.u0 = isNative ? static_cast<u8>(x) : 0;
    sprite.v0 = static_cast<u8>(y);
    sprite.clut = 0;
}

void _addTiles(Chain& chain, u64 atlasKey, u32 flags, const DRAWENV& drawing) {
    const HdSpan& span = _gGrid.span;
    u32 cell = 0;
    for (s32 y = 0; y < PICTURE_HEIGHT; y += TILE_SIZE) {
        for (s32 x = span.start; x < span.end; x += TILE_SIZE, cell++) {
            if (!_gGrid.isWide && (x < 0 || x >= PICTURE_WIDTH)) {
                continue;
            }
            TilePacket& tile = _gTiles[cell];
            _setTile(tile, x, _gGrid.row + _gGrid.shift + y, drawing);
            setAtlasSelect(&tile.select, flags, cell, atlasKey);
            chain.add(&tile.drawMode);
            chain.add(&tile.select);
            chain.add(&tile.sprite);
        }
    }
}

void _drawTiles(u64 atlasKey, u32 flags, DR_AREA* clip, const DRAWENV& drawing) {
    Chain chain;
    if (clip) {
        chain.add(clip);
    }
    _addTiles(chain, atlasKey, flags, drawing);
    DR_TPAGE restore;
    SetDrawTPage(&restore, drawing.dfe, drawing.dtd, drawing.tpage);
    chain.add(&restore);
    chain.draw();
}

/// The tiles count as background in widescreen alone. A clip that leaves the display keeps that from
/// squeezing them.
void _drawNarrow(u64 atlasKey, const DRAWENV& drawing) {
    RECT clip = drawing.clip;
    DR_AREA restoreClip, wider;
    SetDrawArea(&restoreClip, &clip);
    clip.w++;
    SetDrawArea(&wider, &clip);
    DrawSync(0);
    Vantic_VideoSetWidescreen(1);
    _drawTiles(atlasKey, ATLAS_BACKGROUND, &wider, drawing);
    Vantic_VideoSetWidescreen(0);
    DrawPrim(&restoreClip);
    DrawSync(0);
}

void _drawWide(u64 atlasKey, u32 flags, const DRAWENV& drawing) {
    DISPENV display;
    GetDispEnv(&display);
    const s32 lines = beginWideRender(true, display);
    _drawTiles(atlasKey, flags, nullptr, drawing);
    endWideRender(lines, display);
}

// --- What is drawn

/// False during a partial movie, which shows the native picture around it, unless the pack has its
/// surroundings.
bool _fitsMovie() {
    RECT movie;
    return !gHd.engine.getPartialMovieRect(&movie) ||
           (packIsWanted() && gHd.packAvailable && gHd.requestedWidescreen &&
            loadMovieMaterial(movie.x, movie.y, movie.w, movie.h));
}

bool _loadPicture(u64 key) {
    if (gHd.nativeFrameRequired || Vantic_VideoGetInternalResolution() <= 1) {
        return false;
    }
    loadPacks(key, gHd.location);
    if (!_fitsMovie()) {
        return false;
    }
    if (gHd.requestedWidescreen) {
        prepareNativePack(key);
    }
    return gHd.packAvailable;
}

/// Two views have foregrounds that don't reach as far as their pictures.
HdSpan _shownSpan() {
    constexpr HdLocation FIRST = {.stage = STAGE_MERIDANE,
                                  .area = area::MeridaneSquare,
                                  .view = 15,
                                  .roomState = 1,
                                  .warp = 0,
                                  .variant = 0};
    constexpr u32 SOURCES = 3, SECOND_IDENTIFIER = 4000;
    const HdLocation& at = gHd.location;
    const bool isSecond = at.stage == STAGE_SHELTER && at.area == area::ShelterR47 && at.view == 20 &&
                          gHd.foregroundPack.sources[0].identifier == SECOND_IDENTIFIER;
    const bool isNarrower = gHd.foregroundAvailable && gHd.foregroundPack.sourceCount == SOURCES &&
                            (at.isSameView(FIRST) || isSecond);
    return isNarrower ? HdSpan{-64, 384} : gHd.currentPack.span;
}

/// Whether the engine draws into this buffer in the usual way, and shows it so.
bool _isUsualFrame(s32 row, const DRAWENV& drawing) {
    const RECT& clip = drawing.clip;
    DISPENV display;
    GetDispEnv(&display);
    return std::find(std::begin(BUFFER_ROWS), std::end(BUFFER_ROWS), row) != std::end(BUFFER_ROWS) &&
           clip.x == 0 && clip.y == row && clip.w == PICTURE_WIDTH && clip.h == PICTURE_HEIGHT &&
           displayIsPlain(display);
}

/// Names the finished picture: an atlas with its tiles' places.
u64 _pictureKey(const BackgroundPack& pack) {
    return pack.key ^ (static_cast<u64>(pack.span.end) << 32 | static_cast<u32>(pack.span.start));
}

bool _drawLoadedPicture(s32 row, s32 shift) {
    const BackgroundPack& pack = gHd.currentPack;
    const HdSpan shown = _shownSpan();
    const bool isWide = cyBackgroundSetCoverage(row, shown.start, shown.end) != 0;
    DRAWENV drawing;
    GetDrawEnv(&drawing);
    if (!_isUsualFrame(row, drawing)) {
        return false;
    }
    Vantic_VideoSetWidescreenNativePolygons(!isWide || isNativePack() ||
                                            !figuresReachMargins(pack.key, gHd.location));

    _gGrid = {row, shift, pack.span, isWide};
    DrawSync(0); // what was drawn before lies beneath
    if (shift != 0 || !Vantic_GpuRestorePicture(_pictureKey(pack), row)) {
        if (isWide) {
            _drawWide(pack.key, ATLAS_BACKGROUND, drawing);
        } else {
            _drawNarrow(pack.key, drawing);
        }
        if (shift == 0) {
            Vantic_GpuKeepPicture(_pictureKey(pack), row);
        }
    }
    gHd.materialPresented = true;
    gHd.wideBackgroundTiles = isWide ? pack.tileCount : 0;
    return isWide;
}

} // namespace

void drawPicture(s32 row, u64 key, s32 shift) {
    gHd.wideBackgroundTiles = 0;
    if (!_loadPicture(key) || !_drawLoadedPicture(row, shift)) {
        cyBackgroundSetCoverage(row, 0, PICTURE_WIDTH);
    }
}

void drawTilesFrom(u64 atlasKey, u32 flags) {
    DRAWENV drawing;
    GetDrawEnv(&drawing);
    _drawWide(atlasKey, flags, drawing);
}

} // namespace host
