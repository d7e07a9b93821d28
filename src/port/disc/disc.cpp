// The disc image reader: raw 2352-byte sectors, the ISO 9660 root directory and the stage archives' packages.
#include "port/disc/disc.h"

#include "port/assets/lzss.h"
#include "vantic/libcd/cue_sheet.h"

#include <algorithm>
#include <array>
#include <cerrno>
#include <cstdarg>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <fstream>
#include <memory>
#include <mutex>
#include <new>
#include <optional>
#include <string>
#include <string_view>

namespace {

constexpr u32 RAW_SECTOR_BYTES = 2352;
constexpr u32 SECTOR_BYTES = 2048;
// 12 + 4 + 8 bytes. The 280 bytes behind the data are skipped as well.
constexpr u32 RAW_DATA_OFFSET = 24; // sync, header and sub-header come first
constexpr u32 VOLUME_SECTOR = 16;
constexpr size_t IMAGE_PATH_MAX = 4095;

constexpr s32 STAGE_COUNT = 6;
constexpr u32 STAGE_HEADER_SECTORS = 4;
constexpr u32 STAGE_HEADER_TABLE = 120;      // the stream records before it are the engine's
// Entries of 8 bytes, an id and an offset. The end lies within the 8192 bytes of the header, so
// the search needs no further bounds check.
constexpr u32 STAGE_HEADER_TABLE_END = 7040; // 865 entries
constexpr u32 STAGE_HEADER_END_ID = 0xFFFFFFFF;
// 256 entries of 8 bytes fill one sector exactly; the 162 files of a folder take 1296 bytes of
// theirs.
constexpr u32 FOLDERS_MAX = 256;
constexpr u32 FOLDER_FILES_MAX = 162;

constexpr s32 CHAIN_ENTRIES_MAX = 64;
constexpr u32 CHAIN_HEADER_BYTES = 16;

using Sector = std::array<u8, SECTOR_BYTES>;

// Null when memory runs out, which the callers check.
CyBuffer _allocate(size_t bytes) {
    return CyBuffer(static_cast<u8*>(std::malloc(bytes)));
}

// Put together byte by byte, so the address needs no alignment: 0x34 0x12 gives 0x1234.
u32 _le16(const u8* bytes) {
    return bytes[0] | static_cast<u32>(bytes[1]) << 8;
}
u32 _le32(const u8* bytes) {
    return _le16(bytes) | _le16(bytes + 2) << 16;
}

// One text for all discs, holding the latest failure. Longer messages are cut to fit.
char _gErrorText[1024];

[[gnu::format(printf, 1, 2)]] void discFail(const char* format, ...) {
    va_list arguments;
    va_start(arguments, format);
    std::vsnprintf(_gErrorText, sizeof(_gErrorText), format, arguments);
    va_end(arguments);
}

/// A file in the root directory.
struct RootEntry {
    u32 sector;
    u32 bytes;
};

} // namespace

struct CyDisc {
    // cyDiscOpen fills in everything here. Afterwards only the file's position and state change,
    // and the lock guards those.
    std::ifstream file;
    std::mutex fileLock;
    u64 imageBytes = 0;
    u32 sectorCount = 0;
    std::array<u32, STAGE_COUNT> stageStarts = {}; // 0: not on this disc
    std::array<u8, STAGE_HEADER_SECTORS * SECTOR_BYTES> stageHeader;
    bool hasStageHeader = false;
    // The image could be opened but is of no use. Reads then return null and the disc number is 0,
    // while the error text keeps the reason.
    bool unusable = false;

    bool readBytes(u64 offset, void* bytes, size_t count) {
        // Seeking and reading have to happen under one lock, since the file has a single position.
        const std::lock_guard lock(fileLock);
        // An earlier read past the end leaves a failure flag behind, which would make the seek
        // fail.
        file.clear();
        file.seekg(static_cast<std::streamoff>(offset));
        file.read(static_cast<char*>(bytes), static_cast<std::streamsize>(count));
        return file.good();
    }

    /// The data of `count` sectors in a row.
    bool readSectors(u32 first, u32 count, u8* data) {
        // Subtracting instead of adding keeps the sum from wrapping. With 1000 sectors, 20 from
        // 990 on are refused because only 10 are left.
        if (first > sectorCount || count > sectorCount - first) {
            return false;
        }
        // The file is read without a buffer, so batches save calls. One batch takes 150528 bytes
        // of stack.
        constexpr u32 BATCH = 64;
        std::array<u8, BATCH * RAW_SECTOR_BYTES> raw;
        while (count != 0) {
            const u32 batch = std::min(count, BATCH);
            // In 32 bits the offset would wrap beyond sector 1826091.
            if (!readBytes(u64{first} * RAW_SECTOR_BYTES, raw.data(), size_t{batch} * RAW_SECTOR_BYTES)) {
                return false;
            }
            for (u32 i = 0; i != batch; ++i, data += SECTOR_BYTES) {
                std::memcpy(data, &raw[i * RAW_SECTOR_BYTES + RAW_DATA_OFFSET], SECTOR_BYTES);
            }
            first += batch;
            count -= batch;
        }
        return true;
    }
    bool readSector(u32 number, Sector& sector) { return readSectors(number, 1, sector.data()); }
};

namespace {

/// Whether `bytes` from `sector` on lie inside the image.
bool _extentFits(const CyDisc& disc, u32 sector, u32 bytes) {
    // The order matters: the first test keeps the subtraction from wrapping. With 1000 sectors, an
    // extent at 998 may have up to 4096 bytes; an empty one never fits.
    return sector < disc.sectorCount && bytes != 0 && bytes <= u64{disc.sectorCount - sector} * SECTOR_BYTES;
}

/// Looks for `name` in one sector of the root directory. False when the directory is damaged.
bool _findInDirectorySector(const Sector& sector, std::string_view name, std::optional<RootEntry>& found) {
    constexpr u32 RECORD_BYTES_MIN = 34;
    constexpr u32 RECORD_NAME = 33;
    constexpr u32 NAME_BYTES_MAX = 63;
    u32 at = 0;
    // Records don't cross into the next sector, so a length of 0 ends this sector only and the
    // caller goes on with the next.
    while (at < SECTOR_BYTES && sector[at] != 0) {
        const u8* const record = &sector[at];
        const u32 length = record[0];
        // The first two tests make sure that byte 32, the name's length, lies inside the record
        // and the sector. The third keeps the name inside the record: a record of 48 bytes has
        // room for a name of 15.
        if (length < RECORD_BYTES_MIN || length > SECTOR_BYTES - at || record[32] > length - RECORD_NAME) {
            return false;
        }
        const std::string_view fullName(reinterpret_cast<const char*>(record + RECORD_NAME), record[32]);
        // The version is left out of the comparison, so "STAGE0.HED;1" matches "STAGE0.HED".
        // Without a semicolon the whole name is compared. Upper and lower case differ.
        if (fullName.size() <= NAME_BYTES_MAX && fullName.substr(0, fullName.find(';')) == name) {
            // The format stores both numbers in both byte orders; these are the little-endian
            // halves.
            found = {_le32(record + 2), _le32(record + 10)};
            return true;
        }
        at += length;
    }
    return true;
}

std::optional<RootEntry> isoFind(CyDisc& disc, std::string_view name) {
    Sector sector;
    // The identifier follows a type byte, hence index 1.
    if (!disc.readSector(VOLUME_SECTOR, sector) || std::memcmp(&sector[1], "CD001", 5) != 0) {
        return {};
    }
    // The root directory's own record sits at byte 156 of the volume, so its sector and size are
    // at 156 + 2 and 156 + 10, as in any other record.
    const u32 rootSector = _le32(&sector[158]);
    const u32 rootBytes = _le32(&sector[166]);
    if (!_extentFits(disc, rootSector, rootBytes)) {
        return {};
    }
    std::optional<RootEntry> found;
    // An unreadable or damaged sector ends the search with nothing found, so a caller can't tell
    // it from a missing name.
    for (u32 i = 0; i * u64{SECTOR_BYTES} < rootBytes; ++i) {
        if (!disc.readSector(rootSector + i, sector) || !_findInDirectorySector(sector, name, found) ||
            found) {
            break;
        }
    }
    return found;
}

/// Says what is wrong with an image that has no volume where a raw image has it.
void _explainWrongFormat(CyDisc& disc, const char* path) {
    // Works on plain file offsets, because the sector layout is the very thing in doubt. It looks
    // at 32769 for 2048-byte sectors, then at 37649 for MODE1, whose data starts 16 bytes into the
    // sector. The caller has already tried MODE2.
    const auto volumeAt = [&](u32 offset) {
        char identifier[5];
        return disc.readBytes(offset, identifier, sizeof(identifier)) &&
               std::memcmp(identifier, "CD001", 5) == 0;
    };
    if (disc.sectorCount <= VOLUME_SECTOR) {
        discFail("\"%s\" is too small to be a disc image (%ld bytes); it may be incomplete", path,
                 static_cast<long>(disc.imageBytes));
    } else if (volumeAt(VOLUME_SECTOR * SECTOR_BYTES + 1)) {
        discFail("\"%s\" is an ISO with 2048-byte sectors; a raw BIN with 2352-byte MODE2 sectors is needed",
                 path);
    } else if (volumeAt(VOLUME_SECTOR * RAW_SECTOR_BYTES + 16 + 1)) {
        discFail("\"%s\" has MODE1 sectors; a disc image of the console has MODE2/2352 sectors", path);
    } else {
        discFail("\"%s\" has no ISO 9660 volume; it is damaged or not a disc image of the console", path);
    }
}

/// A download or a copy that has stopped halfway begins like a whole one: only the volume tells how long it
/// is. Empty for a whole one, else how much of it is there.
std::string _missingPart(CyDisc& disc) {
    constexpr u32 GAP_SECTORS = 150; // of silence at a disc's end, which some copies leave out
    constexpr double MEGABYTE = 1e6;
    Sector volume;
    if (!disc.readSector(VOLUME_SECTOR, volume)) {
        return {};
    }
    // The volume's own count of its sectors.
    const u32 sectors = _le32(&volume[80]);
    // A volume of 300000 sectors passes with 299850 in the image; with one fewer it counts as
    // incomplete.
    if (sectors <= u64{disc.sectorCount} + GAP_SECTORS) {
        return {};
    }
    char text[100];
    std::snprintf(text, sizeof(text), " (%.1f of %.1f MB): copy or download it again",
                  static_cast<double>(disc.imageBytes) / MEGABYTE,
                  static_cast<double>(u64{sectors} * RAW_SECTOR_BYTES) / MEGABYTE);
    return text;
}

/// Opens the image itself; false when there is nothing to read.
bool _openImage(CyDisc& disc, const char* cuePath, const std::string& path) {
    // Turns the stream's buffer off. This has to come before the file is opened to take effect.
    disc.file.rdbuf()->pubsetbuf(nullptr, 0);
    // Cleared first, so that the message can't show the error of some earlier call.
    errno = 0;
    disc.file.open(path, std::ios::binary);
    if (!disc.file) {
        discFail(
            "the CUE sheet \"%s\" names \"%s\", which cannot be opened: %s (keep the BIN next to its CUE)",
            cuePath, path.c_str(), std::strerror(errno));
        return false;
    }
    disc.file.seekg(0, std::ios::end);
    const std::streamoff bytes = disc.file.tellg();
    if (bytes < 0) {
        discFail("cannot determine the size of \"%s\"", path.c_str());
        return false;
    }
    disc.imageBytes = static_cast<u64>(bytes);
    // An incomplete sector at the end doesn't count. The clamp keeps a huge file from wrapping to
    // a small number.
    disc.sectorCount = static_cast<u32>(std::min<u64>(disc.imageBytes / RAW_SECTOR_BYTES, 0xFFFFFFFF));
    return true;
}

/// The first sector of a package in archive 0 and the sectors that may belong to it.
struct Chain {
    u32 sector;
    u32 limit; // the first sector behind it
};

// Searches the table that cyDiscOpen has loaded from STAGE0.HED, without touching the disc.
// Offsets count from the start of STAGE0.CDF. The search takes no length from the table, so the
// chain's limit is the end of the image.
std::optional<Chain> _findCommonFile(const CyDisc& disc, u32 file) {
    const u32 start = disc.stageStarts[0];
    if (!disc.hasStageHeader || start == 0 || start >= disc.sectorCount) {
        return {};
    }
    for (u32 at = STAGE_HEADER_TABLE; at != STAGE_HEADER_TABLE_END; at += 8) {
        const u32 id = _le32(&disc.stageHeader[at]);
        if (id == STAGE_HEADER_END_ID) {
            break;
        }
        if (id == file) {
            const u32 offset = _le32(&disc.stageHeader[at + 4]);
            if (offset >= disc.sectorCount - start) {
                break;
            }
            return Chain{start + offset, disc.sectorCount};
        }
    }
    return {};
}

// The archive's first sector lists ids and lengths but no positions. The folders follow it in the
// order of the list, so a folder's place is the sum of the lengths before it: with the archive at
// 1000 and lengths 10 and 5, the second folder starts at 1011 and its limit is 1016.
std::optional<Chain> _findStageFolder(CyDisc& disc, s32 archive, u32 folder) {
    const u32 start = disc.stageStarts[archive];
    Sector folders;
    if (start == 0 || !disc.readSector(start, folders)) {
        return {};
    }
    u32 sector = start + 1;
    for (u32 i = 0; i != FOLDERS_MAX; ++i) {
        const u32 length = _le32(&folders[i * 8 + 4]);
        // A length of 0 ends the list. A folder that would reach beyond the image ends the search
        // too, since no later position could be relied on.
        if (length == 0 || sector >= disc.sectorCount || length > disc.sectorCount - sector) {
            break;
        }
        if (_le32(&folders[i * 8]) == folder) {
            return Chain{sector, sector + length};
        }
        sector += length;
    }
    return {};
}

// The folder's first sector lists its files as ids and offsets from that same sector. Offset 0
// would be the list itself and so marks its end. The limit stays that of the whole folder.
std::optional<Chain> _findStageFile(CyDisc& disc, s32 archive, u32 folder, u32 file) {
    const std::optional<Chain> area = _findStageFolder(disc, archive, folder);
    Sector files;
    if (!area || !disc.readSector(area->sector, files)) {
        return {};
    }
    for (u32 i = 0; i != FOLDER_FILES_MAX; ++i) {
        const u32 offset = _le32(&files[i * 8 + 4]);
        if (offset == 0) {
            break;
        }
        if (_le32(&files[i * 8]) == file) {
            if (offset >= area->limit - area->sector) {
                break;
            }
            return Chain{area->sector + offset, area->limit};
        }
    }
    return {};
}

/// Decodes the payload of one entry, whose sectors carry `used` bytes each.
u8* _decodeEntry(CyDisc& disc, u32 first, u32 sectors, u32 used, size_t* size) {
    const CyBuffer data = _allocate(size_t{sectors} * SECTOR_BYTES);
    if (!data || !disc.readSectors(first, sectors, data.get())) {
        return nullptr;
    }
    // Closes the gaps between the used parts. With 3 sectors of 2000 used bytes, those at 2048 and
    // 4096 move to 2000 and 4000, which makes 6000 in a row. The caller has made sure that there
    // is at least one sector and that `used` is at most 2048, so no move overwrites a sector still
    // to come.
    size_t length = used;
    for (u32 i = 1; i != sectors; ++i, length += used) {
        std::memmove(data.get() + length, data.get() + size_t{i} * SECTOR_BYTES, used);
    }
    // Stops at the header, so the length given to the decoder can't fall below 0.
    while (length > CHAIN_HEADER_BYTES && data.get()[length - 1] == 0) {
        --length;
    }
    return cyLzssDecode(data.get() + CHAIN_HEADER_BYTES, length - CHAIN_HEADER_BYTES, size);
}

/// Decodes the first entry of the chain that is meant for the host.
u8* readFilePackage(CyDisc& disc, Chain chain, size_t* size) {
    // An entry has at least one sector, so the chain moves on each time; the count bounds how many
    // headers are read.
    for (s32 i = 0; i != CHAIN_ENTRIES_MAX; ++i) {
        Sector header;
        if (chain.sector >= chain.limit || !disc.readSector(chain.sector, header)) {
            break;
        }
        const u32 used = _le16(&header[2]);
        const u32 sectors = _le32(&header[4]);
        // A damaged header ends the walk here, before its numbers are used for a read or an
        // allocation.
        if (used <= CHAIN_HEADER_BYTES || used > SECTOR_BYTES || sectors == 0 ||
            sectors > chain.limit - chain.sector) {
            break;
        }
        // Tested before the end mark below, so the last entry of a chain can be the wanted one.
        if (header[0] == 0) {
            return _decodeEntry(disc, chain.sector, sectors, used, size);
        }
        if (header[1] == 0xFF) {
            break;
        }
        chain.sector += sectors;
    }
    return nullptr;
}

/// For data that the disc lists. What it doesn't list may be on the other disc.
u8* _reportUnreadable(const char* name) {
    std::fprintf(stderr, "[disc] %s can't be read; the image is damaged\n", name);
    return nullptr;
}

} // namespace

// There are three results: null when nothing could be set up, a disc marked unusable, and a usable
// one. The error text explains the first two. The caller gives a disc back through cyDiscClose.
CyDisc* cyDiscOpen(const char* cuePath) {
    _gErrorText[0] = '\0';
    std::unique_ptr<CyDisc> disc(new (std::nothrow) CyDisc);
    if (!disc) {
        discFail("out of memory");
        return nullptr;
    }
    if (cuePath == nullptr || cuePath[0] == '\0') {
        discFail("no disc image was given");
        return nullptr;
    }
    CueSheet sheet;
    std::string error;
    if (!cueSheetRead(cuePath, sheet, error)) {
        discFail("%s", error.c_str());
        return nullptr;
    }
    // Only the first file that the sheet names is read.
    const std::string& path = sheet.files.front();
    if (path.size() > IMAGE_PATH_MAX) {
        discFail("the image path named by \"%s\" is too long", cuePath);
        return nullptr;
    }
    if (!_openImage(*disc, cuePath, path)) {
        return nullptr;
    }
    // One type byte and then the five characters of the identifier.
    char identifier[6];
    if (!disc->readBytes(VOLUME_SECTOR * RAW_SECTOR_BYTES + RAW_DATA_OFFSET, identifier,
                         sizeof(identifier)) ||
        std::memcmp(identifier + 1, "CD001", 5) != 0) {
        _explainWrongFormat(*disc, path.c_str());
        // The disc is returned all the same. cyDiscNumber then gives 0 without replacing the text
        // just set.
        disc->unusable = true;
        return disc.release();
    }
    // An archive that isn't found gets 0. That can't be a real position, since the volume itself
    // is at sector 16.
    for (s32 stage = 0; stage != STAGE_COUNT; ++stage) {
        const std::string name = "STAGE" + std::to_string(stage) + ".CDF";
        disc->stageStarts[stage] = isoFind(*disc, name).value_or(RootEntry{}).sector;
    }
    const std::string missing = _missingPart(*disc);
    // A disc without this file still opens, but lookups in archive 0 then find nothing.
    if (const std::optional<RootEntry> header = isoFind(*disc, "STAGE0.HED")) {
        if (!disc->readSectors(header->sector, STAGE_HEADER_SECTORS, disc->stageHeader.data())) {
            discFail("\"%s\" ends inside STAGE0.HED; the image is incomplete%s", path.c_str(),
                     missing.c_str());
            // Unlike the other incomplete images this one gives null, and the unique_ptr closes
            // it.
            return nullptr;
        }
        disc->hasStageHeader = true;
    }
    if (!missing.empty()) {
        discFail("\"%s\" ends too early; the image is incomplete%s", path.c_str(), missing.c_str());
        disc->unusable = true;
    }
    return disc.release();
}

void cyDiscClose(CyDisc* disc) {
    delete disc;
}

// Points to the shared text, so the next failure changes what the caller holds.
const char* cyDiscError() {
    return _gErrorText[0] != '\0' ? _gErrorText : "unknown error";
}

s32 cyDiscNumber(CyDisc* disc) {
    if (disc == nullptr || disc->unusable) {
        return 0;
    }
    const auto holds = [disc](const char* name) { return isoFind(*disc, name).has_value(); };
    const std::array<u32, STAGE_COUNT>& stages = disc->stageStarts;
    // The stage positions are already in memory and come first; each call of holds() reads the
    // directory from the image again.
    if (stages[1] != 0 && stages[2] != 0 && holds("CY_DISK.01") && holds("SLUS_073.86")) {
        return 1;
    }
    if (stages[4] != 0 && stages[5] != 0 && holds("CY_DISK.02") && holds("SLUS_073.99")) {
        return 2;
    }
    // The second message needs SYSTEM.CNF and neither of the CY_DISK files; everything else gets
    // the first.
    if (!holds("SYSTEM.CNF") || holds("CY_DISK.01") || holds("CY_DISK.02")) {
        discFail(
            "this is not the North American Cindral Yrel II (SLUS-07386/SLUS-07399); other regions are not "
            "supported");
    } else {
        discFail("this is a disc of the console, but not Cindral Yrel II");
    }
    return 0;
}

// The caller owns the returned memory. On null the size is 0. A name that isn't listed gives null
// without a message, one that is listed but can't be read also prints a line.
u8* cyDiscReadFile(CyDisc* disc, const char* name, size_t* size) {
    if (size == nullptr) {
        return nullptr;
    }
    *size = 0;
    if (disc == nullptr || disc->unusable || name == nullptr) {
        return nullptr;
    }
    const std::optional<RootEntry> entry = isoFind(*disc, name);
    if (!entry) {
        return nullptr;
    }
    // Also limits the allocation below to what the image can hold, whatever size a damaged
    // directory claims.
    if (!_extentFits(*disc, entry->sector, entry->bytes)) {
        return _reportUnreadable(name);
    }
    // Rounds up: 5000 bytes need 3 sectors, so the buffer has 6144 bytes while the size reported
    // is 5000.
    const u32 sectors = static_cast<u32>((u64{entry->bytes} + SECTOR_BYTES - 1) / SECTOR_BYTES);
    CyBuffer data = _allocate(size_t{sectors} * SECTOR_BYTES);
    if (!data || !disc->readSectors(entry->sector, sectors, data.get())) {
        return _reportUnreadable(name);
    }
    *size = entry->bytes;
    return data.release();
}

// Archive 0 has no folders, so `folder` is ignored there. The lookup only finds where the chain
// starts; reading and decoding it is left to readFilePackage.
u8* cyDiscReadPackage(CyDisc* disc, s32 archive, s32 folder, s32 file, size_t* size) {
    if (size == nullptr) {
        return nullptr;
    }
    *size = 0;
    if (disc == nullptr || disc->unusable || archive < 0 || archive >= STAGE_COUNT) {
        return nullptr;
    }
    const std::optional<Chain> chain =
        archive == 0 ? _findCommonFile(*disc, static_cast<u32>(file))
                     : _findStageFile(*disc, archive, static_cast<u32>(folder), static_cast<u32>(file));
    // Not listed, which is no error and so prints nothing.
    if (!chain) {
        return nullptr;
    }
    u8* const package = readFilePackage(*disc, *chain, size);
    if (package) {
        return package;
    }
    const std::string place = archive == 0 ? "" : "folder " + std::to_string(folder) + " in ";
    return _reportUnreadable(
        ("file " + std::to_string(file) + " of " + place + "STAGE" + std::to_string(archive) + ".CDF")
            .c_str());
}
