// Reads the picture file of an atlas in each of its forms, tests it, and brings it into the store.
#include "port/hd/material.h"

#include "port/hd/texel.h"

#include <algorithm>
#include <bitset>
#include <cstring>
#include <filesystem>
#include <map>
#include <vector>

namespace host {
namespace {

constexpr u64 LARGEST_FILE = 64 << 20;
constexpr size_t PNG_HEADER_BYTES = 24;
constexpr u32 OPAQUE = 0xFF000000;

/// An atlas's cells are squares of this many pixels: a tile four times as sharp and a border of two.
constexpr s32 CELL_SIZE = 68;
constexpr s32 CELLS_A_ROW = 16;
constexpr s32 ATLAS_WIDTH = CELL_SIZE * CELLS_A_ROW;
/// The lines of one of the two halves.
constexpr s32 _atlasHalf(u32 cells) {
    return CELL_SIZE * static_cast<s32>((cells + CELLS_A_ROW - 1) / CELLS_A_ROW);
}

/// The file that each atlas in the store comes from. The native picture has none.
std::map<u64, std::string> _gStoredFiles;

// --- Cells

/// All transparent.
Surface _makeAtlas(u32 cells) {
    return Surface(SDL_CreateSurface(ATLAS_WIDTH, 2 * _atlasHalf(cells), SDL_PIXELFORMAT_RGBA32));
}

using CellLine = std::array<u32, CELL_SIZE>;
/// The colours of a tile, row by row.
using Tile = std::array<u32, TILE_SIZE * TILE_SIZE>;

/// The texel that a cell shows at this distance from its edge: the outermost ones fill the border.
constexpr s32 _texelAt(s32 cellPixel) {
    constexpr s32 BORDER = 2, SCALE = 4;
    return std::min(std::max(cellPixel - BORDER, 0) / SCALE, TILE_SIZE - 1);
}

/// An opaque colour as the atlas holds it.
constexpr u32 _widen(u16 color) {
    constexpr auto channel = [](u32 value) { return (value & 31) * 255 / 31; };
    return channel(color) | channel(color >> 5) << 8 | channel(color >> 10) << 16 | OPAQUE;
}

Tile _nativeTile(s32 x, s32 y) {
    Tile tile;
    for (s32 row = 0; row < TILE_SIZE; row++) {
        const u16* const pixels = &gHd.nativeRows[(y + row) * PICTURE_WIDTH + x];
        std::transform(pixels, pixels + TILE_SIZE, &tile[row * TILE_SIZE], _widen);
    }
    return tile;
}

u32* _pixels(const SDL_Surface& atlas, s32 x, s32 y) {
    return reinterpret_cast<u32*>(static_cast<u8*>(atlas.pixels) + y * atlas.pitch) + x;
}

/// Hands each line of a cell to `take`, with the colours that stand for the tile there, until that gives
/// false.
template <typename Take>
bool _eachLine(const SDL_Surface& atlas, s32 cellX, s32 cellY, const Tile& tile, const Take& take) {
    CellLine expected;
    for (s32 y = 0; y < CELL_SIZE; y++) {
        if (y == 0 || _texelAt(y) != _texelAt(y - 1)) {
            for (s32 x = 0; x < CELL_SIZE; x++) {
                expected[x] = tile[_texelAt(y) * TILE_SIZE + _texelAt(x)];
            }
        }
        if (!take(_pixels(atlas, cellX, cellY + y), expected)) {
            return false;
        }
    }
    return true;
}

void _drawTile(SDL_Surface& atlas, s32 cellX, s32 cellY, const Tile& tile) {
    _eachLine(atlas, cellX, cellY, tile, [](u32* line, const CellLine& expected) {
        std::copy(expected.begin(), expected.end(), line);
        return true;
    });
}

bool _showsTile(const SDL_Surface& atlas, s32 cellX, s32 cellY, const Tile& tile) {
    return _eachLine(atlas, cellX, cellY, tile, [](const u32* line, const CellLine& expected) {
        return std::equal(expected.begin(), expected.end(), line);
    });
}

/// Whether every pixel of the cell has this alpha.
bool _hasAlpha(const SDL_Surface& atlas, s32 cellX, s32 cellY, u32 alpha) {
    u32 differing = 0;
    for (s32 y = 0; y < CELL_SIZE; y++) {
        const u32* const line = _pixels(atlas, cellX, cellY + y);
        for (s32 x = 0; x < CELL_SIZE; x++) {
            differing |= line[x] ^ alpha;
        }
    }
    return (differing & OPAQUE) == 0;
}

struct CellPlace {
    s32 x, y;
};
CellPlace _cellPlace(u32 cell) {
    return {static_cast<s32>(cell) % CELLS_A_ROW * CELL_SIZE,
            static_cast<s32>(cell) / CELLS_A_ROW * CELL_SIZE};
}

/// Calls `visit(place, x, y)` with each background tile's place in the upper half and on the native screen,
/// until that gives false.
template <typename Visit> bool _eachTile(const BackgroundPack& pack, const Visit& visit) {
    for (u32 tile = 0; tile < pack.tileCount; tile++) {
        const s32 column = static_cast<s32>(tile) % pack.columns(),
                  row = static_cast<s32>(tile) / pack.columns();
        if (!visit(_cellPlace(tile), pack.span.start + column * TILE_SIZE, row * TILE_SIZE)) {
            return false;
        }
    }
    return true;
}

constexpr bool _isNative(s32 x) {
    return x >= 0 && x < PICTURE_WIDTH;
}

// --- The content test

/// The key alone does not vouch for the content: the references must show the very picture that is replaced.
bool _backgroundIsValid(const SDL_Surface& atlas) {
    const s32 half = atlas.h / 2;
    return _eachTile(gHd.currentPack, [&](CellPlace place, s32 x, s32 y) {
        return _hasAlpha(atlas, place.x, place.y, OPAQUE) &&
               (_isNative(x) ? _showsTile(atlas, place.x, half + place.y, _nativeTile(x, y))
                             : _hasAlpha(atlas, place.x, half + place.y, 0));
    });
}

using CellSet = std::bitset<FOREGROUND_CELLS_MAX>;
/// One picture's foreground has gratings, which are meant to be seen through.
CellSet _transparentCells(const ForegroundPack& pack) {
    CellSet cells;
    if (pack.backgroundKey != 0x963487c0188714a3) {
        return cells;
    }
    for (u32 i = 0; i < pack.sourceCount; i++) {
        const ForegroundSource& source = pack.sources[i];
        if (source.identifier == 36 || source.identifier == 37 || source.identifier == 44) {
            for (u32 cell = 0; cell < source.cells(); cell++) {
                cells.set(source.firstCell + cell);
            }
        }
    }
    return cells;
}

bool _foregroundIsValid(const SDL_Surface& atlas, const ForegroundPack& pack) {
    const ForegroundSource* const extension = cyBridgeSideExtension(pack);
    const u32 limit = extension ? extension->firstCell : pack.cellCount;
    const CellSet transparent = _transparentCells(pack);
    for (u32 cell = 0; cell < limit; cell++) {
        const CellPlace place = _cellPlace(cell);
        if (!transparent[cell] && !_hasAlpha(atlas, place.x, place.y, OPAQUE)) {
            return false;
        }
    }
    return true;
}

bool materialIsValid(const SDL_Surface& atlas, const ForegroundPack* foreground) {
    return foreground ? _foregroundIsValid(atlas, *foreground) : _backgroundIsValid(atlas);
}

// --- Files

bool _isPngHeader(std::string_view bytes, s32 width, s32 height) {
    const auto bigEndian = [](s32 value) {
        std::string text;
        for (s32 shift = 24; shift >= 0; shift -= 8) {
            text += static_cast<char>(value >> shift);
        }
        return text;
    };
    return bytes.substr(0, PNG_HEADER_BYTES) ==
           "\x89PNG\r\n\x1a\n" + bigEndian(13) + "IHDR" + bigEndian(width) + bigEndian(height);
}

bool _isPng(const std::string& path, s32 width, s32 height) {
    const std::optional<std::string> start = readFileStart(path, PNG_HEADER_BYTES);
    return start && _isPngHeader(*start, width, height);
}

Surface _ofSize(SDL_Surface* picture, s32 height) {
    Surface surface(picture);
    return surface && surface->w == ATLAS_WIDTH && surface->h == height ? std::move(surface) : nullptr;
}

Surface _readPlain(const Material& material) {
    const s32 height = 2 * _atlasHalf(material.cells());
    std::error_code error;
    if (!_isPng(material.pngPath, ATLAS_WIDTH, height) ||
        std::filesystem::file_size(material.pngPath, error) > LARGEST_FILE || error) {
        return nullptr;
    }
    Surface atlas = _ofSize(LoadHdImage(material.pngPath.c_str()), height);
    return atlas && materialIsValid(*atlas, material.foreground) ? std::move(atlas) : nullptr;
}

/// The form that packs are downloaded in, or one that holds the upper half only.
void _readRelease(Material& material) {
    constexpr std::string_view EXTENSION = ".png";
    if (!material.pngPath.ends_with(EXTENSION)) {
        return;
    }
    const std::string stem = material.pngPath.substr(0, material.pngPath.size() - EXTENSION.size());
    const s32 half = _atlasHalf(material.cells());
    if (_isPng(stem + ".ref.png", ATLAS_WIDTH, half)) {
        material.picture = _ofSize(LoadAtlasImage((stem + ".webp").c_str()), 2 * half);
    }
    const std::string upperHalf = stem + ".material.png";
    if (material.picture || !_isPng(upperHalf, ATLAS_WIDTH, half)) {
        return;
    }
    const Surface upper = _ofSize(LoadHdImage(upperHalf.c_str()), half);
    material.picture = upper ? _makeAtlas(material.cells()) : nullptr;
    if (material.picture) {
        for (s32 y = 0; y < half; y++) {
            std::memcpy(_pixels(*material.picture, 0, y), _pixels(*upper, 0, y), ATLAS_WIDTH * sizeof(u32));
        }
        material.lacksReferences = true;
    }
}

// --- References for a picture that came without them

void _addBackgroundReferences(SDL_Surface& atlas) {
    _eachTile(gHd.currentPack, [&](CellPlace place, s32 x, s32 y) {
        if (_isNative(x)) {
            _drawTile(atlas, place.x, atlas.h / 2 + place.y, _nativeTile(x, y));
        }
        return true;
    });
}

/// The texels that a cell of the source stands for.
Tile _sourceTile(const ForegroundSource& source, u32 cell, const std::vector<u16>& vram) {
    u32 left = cell % source.columns() * TILE_SIZE, top = cell / source.columns() * TILE_SIZE;
    if (source.isClamped) {
        left = std::min<u32>(left, source.width - TILE_SIZE);
        top = std::min<u32>(top, source.height - TILE_SIZE);
    }
    const auto read = [&](u32 x, u32 y) { return vram[y * VRAM_WIDTH + x % VRAM_WIDTH]; };
    Tile tile;
    for (u32 i = 0; i < tile.size(); i++) {
        const u32 x = left + i % TILE_SIZE, y = top + i / TILE_SIZE;
        const bool isInside = x < source.width && y < source.height;
        tile[i] =
            _widen(isInside ? fetchTexel(source.texturePage, source.clut, source.u + x, source.v + y, read)
                            : u16{0});
    }
    return tile;
}

bool _addForegroundReferences(SDL_Surface& atlas, const ForegroundPack& pack) {
    std::vector<u16> vram(VRAM_WIDTH * VRAM_HEIGHT);
    const RECT everything = {0, 0, VRAM_WIDTH, VRAM_HEIGHT};
    if (StoreImage(&everything, vram.data()) != 0) {
        return false;
    }
    for (u32 i = 0; i < pack.sourceCount; i++) {
        const ForegroundSource& source = pack.sources[i];
        for (u32 cell = 0; cell < source.cells(); cell++) {
            const CellPlace place = _cellPlace(source.firstCell + cell);
            _drawTile(atlas, place.x, atlas.h / 2 + place.y, _sourceTile(source, cell, vram));
        }
    }
    return true;
}

} // namespace

bool cyBackgroundCheckPngHeader(const u8* bytes, size_t size, u32 cells) {
    return size >= PNG_HEADER_BYTES && _isPngHeader({reinterpret_cast<const char*>(bytes), PNG_HEADER_BYTES},
                                                    ATLAS_WIDTH, 2 * _atlasHalf(cells));
}

Surface makeNativeAtlas() {
    Surface atlas = _makeAtlas(gHd.currentPack.tileCount);
    if (!atlas) {
        return nullptr;
    }
    Tile black;
    black.fill(OPAQUE);
    _eachTile(gHd.currentPack, [&](CellPlace place, s32 x, s32 y) {
        _drawTile(*atlas, place.x, place.y, _isNative(x) ? _nativeTile(x, y) : black);
        return true;
    });
    _addBackgroundReferences(*atlas);
    return atlas;
}

void readMaterial(Material& material) {
    material.picture = _readPlain(material);
    if (!material.picture) {
        _readRelease(material);
    }
}

bool materialIsStored(const Material& material) {
    const auto file = _gStoredFiles.find(material.atlasKey);
    return file != _gStoredFiles.end() && file->second == material.pngPath &&
           Vantic_GpuHasSpriteAtlas(material.atlasKey);
}

bool storeMaterial(Material& material) {
    const Surface picture = std::move(material.picture);
    // The store would keep another file's atlas under this key.
    if (!picture || Vantic_GpuHasSpriteAtlas(material.atlasKey)) {
        return false;
    }
    if (material.lacksReferences && !material.foreground) {
        _addBackgroundReferences(*picture);
    } else if (material.lacksReferences && !_addForegroundReferences(*picture, *material.foreground)) {
        return false;
    }
    if (Vantic_GpuStoreSpriteAtlas(material.atlasKey, static_cast<const u8*>(picture->pixels),
                                   static_cast<u32>(picture->w), static_cast<u32>(picture->h)) != 1) {
        return false;
    }
    _gStoredFiles[material.atlasKey] = material.pngPath;
    return true;
}

void dropAtlases() {
    if (!_gStoredFiles.empty()) {
        _gStoredFiles.clear();
        Vantic_GpuResetSpriteAtlases();
    }
}

bool loadReleaseMaterial(const std::string& pngPath, u64 atlasKey, const ForegroundPack* foreground) {
    Material material{atlasKey, pngPath, foreground};
    if (materialIsStored(material)) {
        return true;
    }
    _readRelease(material);
    return storeMaterial(material);
}

} // namespace host
