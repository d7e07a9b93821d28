/*
 * Borrows pages of video memory for sprites that are rebuilt in whole tiles. While a table's
 * commands are observed, the pages they use are collected as bits, and the texels they may draw
 * over are cleared in a map of known bytes. Sprites are copied from a snapshot into page buffers,
 * and are refused where that map has a gap. Once all are added, each buffer in use is given a page
 * that the observation left free. Uploading then goes before the table's drawing and restoring
 * after it.
 */
#include "port/hd/staging.h"

#include "port/hd/gpu_commands.h"
#include "port/hd/texel.h"
#include "vantic/libgpu/vram_copy.h"

#include <algorithm>
#include <cstring>

namespace host {
namespace {

// Stands for a command that can't be followed: with every page marked, no page can be chosen.
constexpr u32 ALL_PAGES = 0xFFFFFFFF;
// Bits 0 to 4 and 16 to 20: five pages of 64 columns in each row of 16 pages.
constexpr u32 DISPLAY_PAGES = 0x1F001F; // the 320 columns of both buffers
constexpr s32 PAGES_ACROSS = VRAM_WIDTH / STAGE_PAGE_WIDTH;

struct Area {
    s32 x, y, w, h;

    bool operator==(const Area&) const = default;
    bool isInVram() const { return x >= 0 && y >= 0 && x + w <= VRAM_WIDTH && y + h <= VRAM_HEIGHT; }
};

/// The last area that drawing took out of the known texels: most commands draw into the same one.
Area _gLastDrawn;

// Marks each page that the area touches, after cutting it to video memory; an empty area marks
// none. Columns 60 to 69 touch pages 0 and 1. With `clearKnown` the area's texels also stop being
// known.
void occupy(StageObservation& observation, const Area& area, bool clearKnown) {
    const s32 left = std::max(area.x, 0), right = std::min(area.x + area.w, VRAM_WIDTH);
    const s32 top = std::max(area.y, 0), bottom = std::min(area.y + area.h, VRAM_HEIGHT);
    if (area.w <= 0 || area.h <= 0 || left >= right || top >= bottom) {
        return;
    }
    for (s32 y = top / STAGE_PAGE_HEIGHT; y <= (bottom - 1) / STAGE_PAGE_HEIGHT; y++) {
        for (s32 x = left / STAGE_PAGE_WIDTH; x <= (right - 1) / STAGE_PAGE_WIDTH; x++) {
            observation.pages |= 1u << (y * PAGES_ACROSS + x);
        }
    }
    // An area equal to the last one is already cleared. This holds because nothing sets known
    // bytes again during an observation.
    if (clearKnown && observation.known && _gLastDrawn != area) {
        _gLastDrawn = area;
        for (s32 y = top; y < bottom; y++) {
            std::fill_n(observation.known + y * VRAM_WIDTH + left, right - left, u8{0});
        }
    }
}

// Marks the texture page and, for texels with a palette, the palette's row.
void texture(StageObservation& observation, u32 texturePage, u32 clut) {
    const u32 depth = texturePage >> 7 & 3;
    if (depth > TEXELS_15_BIT) {
        observation.pages = ALL_PAGES;
        return;
    }
    const s32 x = static_cast<s32>(texturePage & 15) * STAGE_PAGE_WIDTH;
    const s32 y = static_cast<s32>(texturePage >> 4 & 1) * STAGE_PAGE_HEIGHT;
    // Depths 0, 1 and 2 take 64, 128 and 256 columns, since the smaller texels are packed four or
    // two to a pixel.
    occupy(observation, {x, y, STAGE_PAGE_WIDTH << depth, STAGE_PAGE_HEIGHT}, false);
    if (depth != TEXELS_15_BIT && clut < 0x8000) {
        const s32 colors = depth == TEXELS_4_BIT ? 16 : 256;
        // The low six bits count steps of 16 columns and the rest is the row: 0x7C05 is column 80
        // of row 496.
        occupy(observation, {static_cast<s32>(clut & 63) * 16, static_cast<s32>(clut >> 6), colors, 1},
               false);
    }
}

/// What a drawing command reads, and where it may draw.
void _observeDrawing(StageObservation& observation, const u32* words, const GpuState& state) {
    const u32 command = words[0];
    if (state.clipX0 < 0 || state.clipY0 < 0 || state.clipX1 < state.clipX0 || state.clipX1 >= VRAM_WIDTH ||
        state.clipY1 < state.clipY0 || state.clipY1 >= VRAM_HEIGHT) {
        observation.pages = ALL_PAGES;
        return;
    }
    if (command & GPU_TEXTURED) {
        // The top three bits tell the kind of command. A rectangle carries no texture page of its
        // own, so the one in the draw mode counts.
        switch (command >> 29) {
        case 1: // polygon
            texture(observation, polygonTexturePage(words), words[2] >> 16);
            break;
        case 2: // line
            observation.pages = ALL_PAGES;
            break;
        default:
            texture(observation, state.drawMode & TEXTURE_PAGE_BITS, words[2] >> 16);
        }
    }
    const s32 lines = state.clipY1 - state.clipY0 + 1;
    // A clip that ends within the display's columns counts as their full width. Clips that differ
    // only in their columns then give the same area, and occupy() needn't clear it again.
    const bool isBeyondDisplay = state.clipX1 >= PICTURE_WIDTH;
    occupy(observation,
           isBeyondDisplay ? Area{state.clipX0, state.clipY0, state.clipX1 - state.clipX0 + 1, lines}
                           : Area{0, state.clipY0, PICTURE_WIDTH, lines},
           true);
}

/// A rectangle's place and size; for copies, 0 stands for the most.
Area _area(u32 place, u32 size) {
    // Each word holds two signed halves, so 0xFFFF is -1, not 65535.
    return {static_cast<s16>(place), static_cast<s16>(place >> 16), static_cast<s16>(size),
            static_cast<s16>(size >> 16)};
}
Area _copiedArea(u32 place, u32 size) {
    Area area = _area(place, size);
    area.w = area.w == 0 ? VRAM_WIDTH : area.w;
    area.h = area.h == 0 ? VRAM_HEIGHT : area.h;
    return area;
}

// A copy that would run over the edge of video memory is not followed; all pages count as used
// then.
void _observeCopy(StageObservation& observation, const Area& area, bool isWritten) {
    if (area.w < 0 || area.h < 0 || !area.isInVram()) {
        observation.pages = ALL_PAGES;
    } else {
        occupy(observation, area, isWritten);
    }
}

} // namespace

void cyForegroundStageBegin(StageObservation& observation, u8* known) {
    observation = {DISPLAY_PAGES, known};
    // The new map has nothing cleared yet. An area left over from the last table would keep
    // occupy() from clearing it.
    _gLastDrawn = {};
}

void cyForegroundStageObserve(const void*, u32, const u32* words, u32, const GpuState& state, void* context) {
    StageObservation& observation = *static_cast<StageObservation*>(context);
    const u32 code = words[0] >> 24;
    if (code >= 0x20 && code < 0x80) {
        _observeDrawing(observation, words, state);
        return;
    }
    // These touch no pixels; what they set arrives here in `state`.
    if (isStateCommand(words[0])) {
        return;
    }
    switch (code) {
    case 0xF8:
        break;
    case 0x02:
        occupy(observation, _area(words[1], words[2]), true);
        break;
    // The source is only read and stays known; the destination does not.
    case 0x80:
        _observeCopy(observation, _copiedArea(words[1], words[3]), false);
        _observeCopy(observation, _copiedArea(words[2], words[3]), true);
        break;
    case 0xC0:
        _observeCopy(observation, _copiedArea(words[1], words[2]), false);
        break;
    default:
        observation.pages = ALL_PAGES;
    }
}

// Takes the first page that is neither marked nor has an unknown texel. The second condition
// matters to upload(), whose backup comes from the snapshot: a page drawn over since would be put
// back with old pixels.
bool cyForegroundStageChoose(const StageObservation& observation, const u8* known, s32* x, s32* y) {
    for (s32 page = 0; page < 32; page++) {
        const s32 left = page % PAGES_ACROSS * STAGE_PAGE_WIDTH;
        const s32 top = page / PAGES_ACROSS * STAGE_PAGE_HEIGHT;
        const auto isKnown = [&](s32 line) {
            const u8* const first = known + (top + line) * VRAM_WIDTH + left;
            return std::find(first, first + STAGE_PAGE_WIDTH, 0) == first + STAGE_PAGE_WIDTH;
        };
        if (observation.pages >> page & 1) {
            continue;
        }
        s32 line = 0;
        while (line < STAGE_PAGE_HEIGHT && isKnown(line)) {
            line++;
        }
        if (line == STAGE_PAGE_HEIGHT) {
            *x = left;
            *y = top;
            return true;
        }
    }
    return false;
}

bool cyForegroundStageCopy(const ForegroundSource& source, const u16* snapshot, const u8* known,
                           u32 cellOffset, StagePage& page) {
    // `cellOffset` is checked before the subtraction, which therefore can't wrap below 0.
    if (source.width < 1 || source.width > PICTURE_WIDTH || source.height < 1 ||
        source.height > PICTURE_HEIGHT || source.texturePage > TEXTURE_PAGE_BITS ||
        (source.texturePage >> 7 & 3) > TEXELS_15_BIT || source.clut >= 0x8000 || source.isClamped ||
        cellOffset >= STAGE_PAGE_CELLS || source.cells() > STAGE_PAGE_CELLS - cellOffset) {
        return false;
    }
    bool isKnown = true;
    // The first unknown texel makes the whole copy fail, and later reads give 0. By then `page`
    // may be partly written.
    const auto read = [&](u32 x, u32 y) -> u16 {
        const u32 at = y * VRAM_WIDTH + x;
        isKnown = isKnown && x < VRAM_WIDTH && known[at];
        return isKnown ? snapshot[at] : 0;
    };
    for (u32 i = 0; i < source.cells(); i++) {
        const u32 cell = cellOffset + i;
        // Cells run four across: cell 5 is the second in the second row.
        u16* const pixels = &page[cell / 4 * TILE_SIZE * STAGE_PAGE_WIDTH + cell % 4 * TILE_SIZE];
        for (u32 y = 0; y < TILE_SIZE; y++) {
            for (u32 x = 0; x < TILE_SIZE; x++) {
                const u32 right = i % source.columns() * TILE_SIZE + x,
                          down = i / source.columns() * TILE_SIZE + y;
                // The last tiles reach beyond the sprite. They are filled with 0, a texel that the
                // GPU doesn't draw.
                const bool isInside = right < source.width && down < source.height;
                pixels[y * STAGE_PAGE_WIDTH + x] =
                    isInside
                        ? fetchTexel(source.texturePage, source.clut, source.u + right, source.v + down, read)
                        : u16{0};
            }
        }
    }
    return isKnown;
}

// --- One table's staged sprites

namespace {

/// Whether all is known that the display buffers leave for textures and palettes.
bool _knowsTexels(const u8* known) {
    for (s32 y = 0; y < VRAM_HEIGHT; y++) {
        const bool isDisplay = y < PICTURE_HEIGHT || y >= BUFFER_ROWS[1];
        const u8* const line = known + y * VRAM_WIDTH;
        // The display buffers' own columns are skipped, as frames draw there and would make the
        // copy look incomplete.
        const s32 first = isDisplay ? PICTURE_WIDTH : 0;
        if (std::memchr(line + first, 0, static_cast<size_t>(VRAM_WIDTH - first))) {
            return false;
        }
    }
    return true;
}

/// The library's copy of video memory, which spares waiting for the GPU while it knows enough; else it is
/// filled anew. Null when that can't be had.
const u16* _takeSnapshot(const u8** known) {
    const u16* const copy = Vantic_GpuGetVramCopy(known);
    if (copy && _knowsTexels(*known)) {
        return copy;
    }
    constexpr RECT EVERYTHING = {0, 0, VRAM_WIDTH, VRAM_HEIGHT};
    std::vector<u16> pixels(VRAM_WIDTH * VRAM_HEIGHT);
    // Reads all of video memory back from the GPU, then turns the library's copy on before loading
    // it. If either fails there is no snapshot.
    if (StoreImage(&EVERYTHING, pixels.data()) != 0 || Vantic_GpuSetVramCopy(1) != 0) {
        return nullptr;
    }
    libgpu::vramCopyLoad(EVERYTHING, pixels.data());
    return Vantic_GpuGetVramCopy(known);
}

} // namespace

bool ForegroundStage::begin() {
    // Drawing still under way would be missing from the snapshot.
    DrawSync(0);
    const u8* known = nullptr;
    mSnapshot = _takeSnapshot(&known);
    mIsReady = mSnapshot != nullptr;
    if (mIsReady) {
        // A copy of its own, since observing a table clears bytes in it.
        mKnown.assign(known, known + VRAM_WIDTH * VRAM_HEIGHT);
    }
    mCells = mPages = 0;
    return mIsReady;
}

// Needs a begin() that gave true. A sprite is not split over two pages: with 60 cells in use, one
// of 6 begins at cell 64 and four stay empty.
s32 ForegroundStage::add(const ForegroundSource& source) {
    const u32 inPage = mCells % STAGE_PAGE_CELLS;
    const u32 first =
        inPage + source.cells() > STAGE_PAGE_CELLS ? mCells - inPage + STAGE_PAGE_CELLS : mCells;
    // The limit is tested first, so `mPixels` isn't indexed past its last page. A refused sprite
    // leaves `mCells` as it was, and the next one overwrites its cells.
    if (first >= STAGE_PAGES * STAGE_PAGE_CELLS ||
        !cyForegroundStageCopy(source, mSnapshot, mKnown.data(), first % STAGE_PAGE_CELLS,
                               mPixels[first / STAGE_PAGE_CELLS])) {
        return -1;
    }
    mCells = first + source.cells();
    return static_cast<s32>(first);
}

// Works on its own copy of the observation, in which each chosen page is marked so that the next
// search passes over it. When none is left, the pages without a place get -1 from pageOf().
void ForegroundStage::choosePages(StageObservation observation) {
    for (mPages = 0; mPages * STAGE_PAGE_CELLS < mCells; mPages++) {
        Place& place = mPlaces[mPages];
        if (!cyForegroundStageChoose(observation, mKnown.data(), &place.x, &place.y)) {
            return;
        }
        occupy(observation, {place.x, place.y, STAGE_PAGE_WIDTH, STAGE_PAGE_HEIGHT}, false);
    }
}

s32 ForegroundStage::pageOf(s32 cell) const {
    const u32 page = static_cast<u32>(cell) / STAGE_PAGE_CELLS;
    if (cell < 0 || page >= mPages) {
        return -1;
    }
    const Place& place = mPlaces[page];
    // Sixteen pages to a row: a place at 640, 256 is page 26.
    return place.y / STAGE_PAGE_HEIGHT * PAGES_ACROSS + place.x / STAGE_PAGE_WIDTH;
}

/// Whatever was drawn before is finished first.
void ForegroundStage::load(const Place& place, const u16* pixels) const {
    const RECT page = {static_cast<s16>(place.x), static_cast<s16>(place.y), STAGE_PAGE_WIDTH,
                       STAGE_PAGE_HEIGHT};
    LoadImage(&page, pixels);
}

void ForegroundStage::upload() {
    for (u32 i = 0; i < mPages; i++) {
        const Place& place = mPlaces[i];
        for (s32 y = 0; y < STAGE_PAGE_HEIGHT; y++) {
            // The page is saved from the snapshot, without waiting for the GPU. That is exact
            // because only pages whose texels are all known were chosen.
            std::copy_n(mSnapshot + (place.y + y) * VRAM_WIDTH + place.x, STAGE_PAGE_WIDTH,
                        &mBackup[i][static_cast<size_t>(y * STAGE_PAGE_WIDTH)]);
        }
        load(place, mPixels[i].data());
    }
}

// Belongs behind the table's drawing, which still reads the staged texels.
void ForegroundStage::restore() const {
    for (u32 i = 0; i < mPages; i++) {
        load(mPlaces[i], mBackup[i].data());
    }
}

} // namespace host
