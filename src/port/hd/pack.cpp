// The pack folder, and what it holds for the current picture.
#include "port/hd/capture.h"
#include "port/hd/material.h"

#include "vantic/os.h"
#include "vantic/video.h"

#include <cinttypes>
#include <cstdio>
#include <cstring>
#include <fstream>
#include <thread>

namespace host {

// Finds, checks and loads the pack files for the current picture and keeps the outcome in gHd, the
// state shared with the rest of the HD code. readyPacks applies a changed configuration, after
// which loadPacks looks up the picture by key and location and stores its background and
// foreground atlases. If that leaves no pack, prepareNativePack can build one from the native
// picture. Failures are reported and leave the original graphics in use.
HdLayers gHd{
    .engine = {.modelCullSetWide = [](s32 wide) -> s32 { return wide != 0; },
               .getPartialMovieRect = [](RECT*) { return 0; }},
};

namespace {

// The whole metadata file, copied byte for byte. The fields fill 48 bytes without padding, so a
// change of order or type changes the file format.
struct FileHeader {
    char magic[8];
    u64 key;
    u32 width, height;
    s32 spanStart, spanEnd;
    u32 version, scale;
    u32 tileCount;
    u32 reserved;
};
static_assert(sizeof(FileHeader) == 48);

/// What a background, its foreground and a movie take in the store at most.
constexpr u32 VIEW_CELLS = 2 * TILES_MAX + FOREGROUND_CELLS_MAX;

/// The native picture stands in for a pack's.
bool _gIsNativePack;
/// The key of a picture of which no widescreen one could be made.
u64 _gFailedNativeKey;

/// The GPU's command 0xF8: names the atlas cell for the next primitive.
s32 selectAtlas(const u64* words, s32 remaining, void*) {
    constexpr s32 WORDS = 3;
    // Reports -1 rather than read words that aren't there; otherwise the result is the number of
    // words used up.
    if (remaining < WORDS) {
        return -1;
    }
    // The key comes in two halves, low one first: 0x15e721cd and then 0x152c38c8 give
    // 0x152c38c815e721cd. The masks drop the upper half of the 64-bit words, and the command byte
    // of the first.
    const u64 low = words[1] & 0xFFFFFFFF, high = words[2] & 0xFFFFFFFF;
    Vantic_GpuSelectSpriteAtlas(high << 32 | low, words[0] & 0xFFFFFF);
    return WORDS;
}

// --- Loading

/// Reads the picture's metadata file into `currentPack`. Gives the name that its other files share; empty
/// when the picture stays native.
std::string _readBackgroundFile(u64 key, const HdLocation& location) {
    char name[96];
    std::snprintf(name, sizeof name, "/%016" PRIx64 "-%d-%d-%d-%d", key, location.stage, location.area,
                  location.view, location.roomState);
    // The slash and 16 hex digits. Cutting the name here turns "/152c38c815e721cd-2-6-3-1" into
    // "/152c38c815e721cd".
    constexpr size_t KEY_END = 1 + 16;
    // One byte more tells a longer file.
    const auto read = [&name] {
        return readFileStart(gHd.packRoot + name + ".cy2bg", sizeof(FileHeader) + 1);
    };
    std::optional<std::string> bytes = read();
    if (!bytes) {
        // A file for this very place goes before one for the picture anywhere. The lambda holds
        // the name by reference, so it reads the shortened one, and the returned base name is
        // shortened as well.
        name[KEY_END] = '\0';
        bytes = read();
    }
    if (!bytes) {
        return {};
    }
    // An invalid file for the place ends the search; the general file is not tried after it.
    if (!cyBackgroundParsePack(&gHd.currentPack, reinterpret_cast<const u8*>(bytes->data()), bytes->size(),
                               key)) {
        std::fprintf(stderr, "[background] invalid metadata for %016" PRIx64 "; using original\n", key);
        return {};
    }
    return gHd.packRoot + name;
}

// Named by the atlas key from the foreground metadata, not by the background's key, so
// foregroundPack must have been read before.
Material _foregroundMaterial() {
    char name[32];
    std::snprintf(name, sizeof name, "/%016" PRIx64 ".fg.png", gHd.foregroundPack.atlasKey);
    return {gHd.foregroundPack.atlasKey, gHd.packRoot + name, &gHd.foregroundPack};
}

void _finishForeground(ForegroundFile file, Material& material) {
    if (file == ForegroundFile::NONE) {
        return;
    }
    if (file == ForegroundFile::INVALID) {
        std::fputs("[foreground] invalid metadata; using original sprites\n", stderr);
        return;
    }
    // An atlas still stored from an earlier view is used again without decoding.
    gHd.foregroundAvailable = materialIsStored(material) || storeMaterial(material);
    if (gHd.foregroundAvailable) {
        std::fprintf(stderr, "[foreground] loaded %u sources, %u cells\n", gHd.foregroundPack.sourceCount,
                     gHd.foregroundPack.cellCount);
    } else {
        std::fputs("[foreground] unavailable atlas; using original sprites\n", stderr);
    }
}

void _loadView(const std::string& baseName, const HdLocation& location) {
    const BackgroundPack& pack = gHd.currentPack;
    Material background{pack.key, baseName + ".png", nullptr};
    // Read first because it fills foregroundPack, from which the foreground's material is made.
    const ForegroundFile foregroundFile = readForegroundFile(location);
    Material foreground = foregroundFile == ForegroundFile::READ ? _foregroundMaterial() : Material{};

    if (!materialIsStored(background)) {
        // The native picture, or another folder's, may be there under the same key.
        if (Vantic_GpuHasSpriteAtlas(pack.key) || Vantic_GpuGetSpriteAtlasRoom() < VIEW_CELLS) {
            dropAtlases();
        }
    }
    // Asked after the atlases may have been dropped, since a foreground that was stored until then
    // has to be decoded again.
    const bool needsForeground = foregroundFile == ForegroundFile::READ && !materialIsStored(foreground);
    std::thread reader;
    if (needsForeground) {
        // Decoding is most of the time that a new view takes.
        reader = std::thread([&foreground] {
            Vantic_OsThreadBegin();
            readMaterial(foreground);
        });
    }
    // A stored background is not decoded again. Otherwise this thread decodes it while the other
    // one works on the foreground.
    gHd.packAvailable = materialIsStored(background);
    if (!gHd.packAvailable) {
        readMaterial(background);
        gHd.packAvailable = storeMaterial(background);
    }
    if (needsForeground) {
        // The thread writes to a local variable, and a std::thread that is destroyed unjoined ends
        // the program. So this comes before the early return below and before the foreground is
        // used.
        reader.join();
    }
    if (!gHd.packAvailable) {
        std::fprintf(stderr, "[background] unavailable atlas for %016" PRIx64 "; using original\n", pack.key);
        return;
    }
    std::fprintf(stderr, "[background] loaded %016" PRIx64 " span %d..%d\n", pack.key, pack.span.start,
                 pack.span.end);
    _finishForeground(foregroundFile, foreground);
}

// --- The native picture between black sides

bool _storeNativePicture() {
    // Expects currentPack to describe the native picture already, as the key is taken from it.
    const BackgroundPack& pack = gHd.currentPack;
    Material material{pack.key, "", nullptr};
    if (materialIsStored(material)) {
        return true;
    }
    // Room is asked for a whole view, not just for this picture.
    if (Vantic_GpuHasSpriteAtlas(pack.key) || Vantic_GpuGetSpriteAtlasRoom() < VIEW_CELLS) {
        dropAtlases();
    }
    material.picture = makeNativeAtlas();
    return storeMaterial(material);
}

} // namespace

// Gives at most the given number of bytes, fewer from a shorter file, and nothing when the file
// can't be read.
std::optional<std::string> readFileStart(const std::string& path, size_t most) {
    std::ifstream file(path, std::ios::binary);
    std::string bytes(most, '\0');
    file.read(bytes.data(), static_cast<std::streamsize>(most));
    // Reaching the end early sets the fail and end bits together and is no error. A file that
    // couldn't be opened has the fail bit without the end bit.
    if (!file && !file.eof()) {
        return std::nullopt;
    }
    bytes.resize(static_cast<size_t>(file.gcount()));
    return bytes;
}

// Writes to the output only when the whole file is valid, so a refused one leaves the previous
// pack in place.
bool cyBackgroundParsePack(BackgroundPack* out, const u8* bytes, size_t size, u64 key) {
    FileHeader header;
    if (size != sizeof header) {
        return false;
    }
    std::memcpy(&header, bytes, sizeof header);
    const BackgroundPack pack = {header.key, {header.spanStart, header.spanEnd}, header.tileCount};
    constexpr s32 WIDEST_SIDE = 96;
    // The literal has 8 bytes with its implicit final zero. The tile count must follow from the
    // span: -96 to 416 is 512 pixels, or 32 columns, and 32 * 15 = 480.
    if (std::memcmp(header.magic, "CY2BG1\0", sizeof header.magic) != 0 || key == 0 || header.key != key ||
        header.width != PICTURE_WIDTH || header.height != PICTURE_HEIGHT || header.version != 1 ||
        header.scale != 4 || header.reserved != 0 || pack.span.start < -WIDEST_SIDE || pack.span.start > 0 ||
        pack.span.end < PICTURE_WIDTH || pack.span.end > PICTURE_WIDTH + WIDEST_SIDE ||
        pack.span.start % TILE_SIZE != 0 || pack.span.end % TILE_SIZE != 0 ||
        pack.tileCount != static_cast<u32>(pack.columns() * TILE_ROWS)) {
        return false;
    }
    *out = pack;
    return true;
}

void readyPacks() {
    if (!gHd.configured) {
        gHd.configured = true;
        // A folder configured before the first call wins over the environment.
        if (!gHd.packConfigurationSet) {
            const char* const folder = envGet("CY2_HD_BACKGROUNDS");
            cyBackgroundConfigurePack(folder ? folder : "", 1);
        }
        constexpr u32 SELECT_ATLAS = 0xF8;
        Vantic_GpuRegisterCommandHandler(SELECT_ATLAS, selectAtlas, nullptr);
    }
    // Also runs in the first call after the environment was read, because configuring sets the
    // flag. Clearing the key makes loadPacks treat the next picture as new.
    if (gHd.packDirty) {
        gHd.packDirty = false;
        dropAtlases();
        gHd.packAvailable = gHd.foregroundAvailable = false;
        gHd.movie = {};
        gHd.previousKey = 0;
    }
}

void loadPacks(u64 key, const HdLocation& location) {
    if (key == gHd.previousKey && location.isSameView(gHd.packLocation)) {
        // It serves widescreen only.
        gHd.packAvailable &= !_gIsNativePack || gHd.requestedWidescreen;
        return;
    }
    // Remembered before anything is read, so a picture without a pack isn't looked up again while
    // the view stays the same.
    gHd.previousKey = key;
    gHd.packLocation = location;
    gHd.packAvailable = gHd.foregroundAvailable = _gIsNativePack = false;
    gHd.movie = {};
    if (!packIsWanted()) {
        return;
    }
    const std::string baseName = _readBackgroundFile(key, location);
    if (!baseName.empty()) {
        _loadView(baseName, location);
    }
}

bool isNativePack() {
    return _gIsNativePack;
}

void prepareNativePack(u64 key) {
    // The switch to widescreen is a trial and is taken back below. It stands last so that it isn't
    // made when the answer is already known.
    if (gHd.packAvailable || key == _gFailedNativeKey || Vantic_VideoSetWidescreen(1) != 0) {
        return;
    }
    Vantic_VideoSetWidescreen(0);
    constexpr HdSpan SPAN = {-64, 384};
    // 448 pixels are 28 columns, and with 15 rows 420 tiles. This must be set before the picture
    // is stored, which reads the key from it.
    gHd.currentPack = {key, SPAN, static_cast<u32>((SPAN.end - SPAN.start) / TILE_SIZE * TILE_ROWS)};
    gHd.packAvailable = _gIsNativePack = _storeNativePicture();
    // Keeps a failed picture from being built again at the next call. A success with another
    // picture clears it.
    _gFailedNativeKey = gHd.packAvailable ? 0 : key;
}

} // namespace host

using namespace host;

void cyBackgroundSetEngine(const CyBackgroundEngine& engine) {
    gHd.engine = engine;
    beginCapture();
}

// Returns 1 when the settings are taken and 0 when they are refused, with the old ones untouched.
// The atlases are not dropped here but in readyPacks, which sees the dirty flag.
s32 cyBackgroundConfigurePack(const char* path, u32 enabled) {
    constexpr size_t LONGEST_PATH = 4095;
    if (!path || std::strlen(path) > LONGEST_PATH || std::strpbrk(path, "\r\n") || enabled > 1) {
        return 0;
    }
    gHd.packRoot = path;
    gHd.packEnabled = enabled;
    gHd.packDirty = true;
    // The pictures that are shown keep their width: behind the settings no new ones come.
    gHd.packConfigurationSet = true;
    return 1;
}
