// Movies that play in a part of the picture. A pack may have a picture of that part, too: what surrounds the
// movement there, transparent where the movie is to be seen.
#include "main/frame/ordering_tables.h"
#include "port/hd/effects.h"

#include "port/hd/material.h"

#include <cinttypes>
#include <cstdio>

namespace host {
namespace {

struct MovieTile {
    AtlasSelect select;
    SPRT_16 sprite;
};
// Shared by all blocks queued for one buffer in a frame. A block of 160 by 96 takes 10 * 6 = 60
// tiles, so eight of them fill it.
constexpr u32 MOVIE_TILES_MAX = 480;

/// The tiles of one display buffer, for the frame in which they were queued.
struct MovieTiles {
    u32 frame, used;
    // The ordering table links to these packets where they lie, so each buffer has its own list
    // and filling one leaves the other's packets alone.
    MovieTile tiles[MOVIE_TILES_MAX];
} _gMovieTiles[2];

bool _isInPicture(s32 x, s32 y, s32 width, s32 height) {
    // Subtracting from the picture's size, after x and y are known not to be negative, keeps a
    // huge width or height from overflowing a sum.
    return x >= 0 && y >= 0 && width > 0 && height > 0 && width <= PICTURE_WIDTH - x &&
           height <= PICTURE_HEIGHT - y;
}

u64 _movieKey(s32 x, s32 y, s32 width, s32 height) {
    // Each number gets 16 bits of its own: 16, 32, 64 and 48 give 0x0010002000400030. A negative
    // one would spill into its neighbours, so callers test the rectangle first.
    const u64 place = static_cast<u64>(x) << 48 ^ static_cast<u64>(y) << 32 ^ static_cast<u64>(width) << 16 ^
                      static_cast<u64>(height);
    return ~(place ^ gHd.currentPack.key);
}

bool _loadAtlas(const std::string& path, u64 key) {
    constexpr size_t HEADER_BYTES = 24;
    const std::optional<std::string> header = readFileStart(path, HEADER_BYTES);
    const bool isWhole = header && cyBackgroundCheckPngHeader(reinterpret_cast<const u8*>(header->data()),
                                                              header->size(), gHd.currentPack.tileCount);
    // The plain file goes straight to the store. If its header doesn't fit or loading fails, the
    // release forms get their turn.
    return (isWhole && Vantic_GpuLoadSpriteAtlas(key, path.c_str()) == 1) ||
           loadReleaseMaterial(path, key, nullptr);
}

/// Tiles for another `count` blocks of this frame; null when the list is full.
MovieTile* _takeTiles(s32 buffer, u32 count) {
    MovieTiles& list = _gMovieTiles[buffer];
    if (list.frame != gHd.drawFrameIndex) {
        list.frame = gHd.drawFrameIndex;
        list.used = 0;
    }
    // All or nothing: with 450 used, a request for 60 is refused and takes nothing, so one for 30
    // still fits.
    if (list.used + count > MOVIE_TILES_MAX) {
        return nullptr;
    }
    MovieTile* const tiles = list.tiles + list.used;
    list.used += count;
    return tiles;
}

} // namespace

bool loadMovieMaterial(s32 x, s32 y, s32 width, s32 height) {
    MovieMaterial& movie = gHd.movie;
    // Remembers one rectangle, failures included. State 0 means not yet tried, and makes the next
    // call look for the file.
    if (movie.state != 0 && movie.x == x && movie.y == y && movie.width == width && movie.height == height) {
        return movie.state > 0;
    }
    // Counts as failed until the atlas is in, so a missing file isn't searched for again on each
    // frame.
    movie = {x, y, width, height, _movieKey(x, y, width, height), -1};
    char name[80];
    std::snprintf(name, sizeof name, "/%016" PRIx64 "-%d-%d-%d-%d.movie.png", gHd.currentPack.key, x, y,
                  width, height);
    constexpr size_t LONGEST_PATH = 4351;
    const std::string path = gHd.packRoot + name;
    const u64 key = movie.atlasKey;
    // Under a key that already belongs to the background or foreground, the movie's atlas would be
    // confused with theirs.
    const bool isTaken = key == 0 || key == gHd.currentPack.key ||
                         (gHd.foregroundAvailable && key == gHd.foregroundPack.atlasKey);
    if (path.size() <= LONGEST_PATH && !isTaken && _loadAtlas(path, key)) {
        movie.state = 1;
    }
    return movie.state > 0;
}

} // namespace host

using namespace host;

void cyBackgroundPresentMovie(s32 row, s32 x, s32 y, s32 w, s32 h) {
    const FrameSlot* const slot = findFrameSlot(row);
    // Loading comes last, since it may read files.
    if (widePictureIsShown() && slot && slot->key == gHd.currentPack.key && _isInPicture(x, y, w, h) &&
        loadMovieMaterial(x, y, w, h)) {
        drawTilesFrom(gHd.movie.atlasKey, ATLAS_MOVIE);
    }
}

void cyBackgroundQueueMovieTiles(void* otEntry, s32 buffer, s32 x, s32 y, s32 width, s32 height) {
    // The sprites have a fixed size, so a block must consist of whole tiles.
    if (!widePictureIsShown() || !isDisplayBuffer(buffer) || !_isInPicture(x, y, width, height) ||
        width % TILE_SIZE != 0 || height % TILE_SIZE != 0 || !loadMovieMaterial(x, y, width, height)) {
        return;
    }
    const u32 count = static_cast<u32>(width / TILE_SIZE * (height / TILE_SIZE));
    MovieTile* tile = _takeTiles(buffer, count);
    if (!tile) {
        return;
    }
    // At this brightness the GPU leaves texture colours unchanged.
    constexpr u8 NEUTRAL = 0x80;
    for (s32 v = 0; v < height; v += TILE_SIZE) {
        for (s32 u = 0; u < width; u += TILE_SIZE, tile++) {
            setAtlasSelect(&tile->select, ATLAS_MOVIE, tileAt(x + u, y + v), gHd.movie.atlasKey);
            SPRT_16& sprite = tile->sprite;
            SetSprt16(&sprite);
            sprite.r0 = sprite.g0 = sprite.b0 = NEUTRAL;
            // The packets count from the middle of the picture, the arguments from its upper left
            // corner.
            sprite.x0 = static_cast<s16>(x + u - MIDDLE_X);
            sprite.y0 = static_cast<s16>(y + v - MIDDLE_Y);
            sprite.u0 = static_cast<u8>(u);
            sprite.v0 = static_cast<u8>(v);
            sprite.clut = 0;
            // AddPrim puts a packet in front of those already in the entry. The selection is
            // therefore added second, to be processed before its sprite.
            AddPrim(otEntry, &sprite);
            AddPrim(otEntry, &tile->select);
        }
    }
}
