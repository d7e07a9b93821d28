// Puts a file's data where its chunks tell: the console's memory, video memory, the picture and sound
// decoders.
#include "main/disc/cdqueue.h"
#include "main/disc/fs_read.h"
#include "main/disc/fs_sinks.h"
#include "main/memory/mem.h"
#include "port/assets/captions.h"
#include "port/assets/lzss.h"
#include "vantic/host_memory.h"

#include <algorithm>
#include <cstring>
#include <iterator>

u8 gFsChunkLoadPolicy;
s32 _gFsLoadBank;
s32 _gFsPayloadPhase = FS_PHASE_SKIP;
s32 _gFsPayloadEndSector;
u8 _gFsChunkEndMarker;

FsResourceSlot gFsResourceSlots[FS_RESOURCE_SLOTS];

alignas(16) u8 gFsActorBuffer0Base[FS_ACTOR_BUFFER_BYTES];
alignas(16) u8 gFsActorBuffer1Base[FS_ACTOR_BUFFER_BYTES];
alignas(16) u8 gFsActorBuffer2Base[FS_ACTOR_BUFFER_BYTES];
s32 gFsActorBufferWrittenBytes[FS_ACTOR_BUFFERS] = {-1, -1, -1};

namespace {

alignas(16) u8 _gFsImageWorkspace[FS_IMAGE_WORKSPACE_BYTES];
u32 _gFsWorkspaceBytes;

/// No chunk can fill more than the console's memory.
constexpr u32 CHUNK_SECTORS_MAX = HOST_RAM_BYTES / FS_SECTOR_BYTES;

/// What lies behind a chunk's end: the stream decoder holds a sector's last byte back until more comes.
constexpr u8 NOTHING_MORE[2] = {};

/// Where compressed data ends in each of the chunk's sectors.
const u8* _gFsSectorDataEnd;
s32 _gFsChunkFirstSector;

// --- The console's memory

/// Null for address 0.
u8* _hostAddress(u32 address) {
    return address ? gHostRam + address % HOST_RAM_BYTES : nullptr;
}

/// Copies to the write cursor and moves it on. In the console's memory it leaves out the primitives of the
/// frame that is being drawn, which hold pointers, and what lies beyond the end.
void _store(const u8* data, u32 bytes) {
    u8*& cursor = gFsPayloadWriteCursor;
    if (!cursor) {
        return;
    }
    const s64 left = gHostRam + HOST_RAM_BYTES - cursor;
    if (left < 0 || left > HOST_RAM_BYTES) {
        std::memcpy(cursor, data, bytes);
        cursor += bytes;
        return;
    }
    const s64 fitting = std::min<s64>(bytes, left);
    const s64 primitives = gGpuPrimitiveBufferBase - cursor;
    const s64 primitivesEnd = primitives + static_cast<s64>(gGpuPrimitiveBufferBytes);
    const s64 before = std::clamp<s64>(primitives, 0, fitting);
    const s64 behind = std::clamp<s64>(primitivesEnd, before, fitting);
    std::memcpy(cursor, data, static_cast<size_t>(before));
    std::memcpy(cursor + behind, data + behind, static_cast<size_t>(fitting - behind));
    cursor += fitting;
}

// --- Packages

/// Which actor buffer a bank's package fills. The buffers behind it may be its own, too.
struct BankRule {
    s32 bank;
    s32 buffer;
    s32 buffers = 1;
};
constexpr BankRule _gFsBankRules[] = {
    {.bank = 1, .buffer = 0},
    {.bank = 2, .buffer = 1},
    {.bank = 3, .buffer = 2},
    {.bank = 4, .buffer = 0, .buffers = 2},
    {.bank = 5, .buffer = 0, .buffers = 3},
    {.bank = 8, .buffer = 2},
};

/// Where the file's first package began: at the start of its buffer.
const u8* _gFsPackageBase;

/// Packages of one sector lie beside the buffers' own.
void _countActorBytes(s32 sector) {
    if (sector == _gFsChunkFirstSector) {
        return;
    }
    for (const BankRule& rule : _gFsBankRules) {
        if (rule.bank == _gFsLoadBank) {
            std::fill_n(gFsActorBufferWrittenBytes + rule.buffer, rule.buffers, -1);
            gFsActorBufferWrittenBytes[rule.buffer] =
                static_cast<s32>(gFsPayloadWriteCursor - _gFsPackageBase);
        }
    }
}

/// True at the package's end.
bool _storePackage(const u8* data, const u8* end) {
    // A token of 13 bits copies 17 bytes; two more can be left over from the sector before.
    static u8 decoded[(FS_SECTOR_BYTES * 8 / 13 + 2) * 17];
    u8* const cursor = gFsPayloadWriteCursor;
    gFsLzssInputCursor = data;
    gFsLzssInputEnd = end;
    gFsLzssDecodeStatus = 0;
    gFsPayloadWriteCursor = decoded;
    gFsPayloadWriteEnd = std::end(decoded);
    fsDecompressStream();
    const u32 bytes = static_cast<u32>(gFsPayloadWriteCursor - decoded);
    gFsPayloadWriteCursor = cursor;
    gFsPayloadWriteEnd = nullptr;
    _store(decoded, bytes);
    return gFsLzssDecodeStatus != 0;
}

// --- Bundles

struct FsCdfResourceEntry {
    u8 kind;
    u8 pad;
    u16 sectorsBeforeRedirect;
    u32 byteSize;
    u32 destination;
    u32 redirectDestination;
};
static_assert(sizeof(FsCdfResourceEntry) == 16);

/// The last part of a bundle may go elsewhere.
struct {
    u8* destination; // null for none
    u32 sectorsBefore;
    u32 sectorsStored;
} _gFsRedirect;

void _readResourceTable(const u8* payload) {
    cyCapResourcesReset();
    _gFsRedirect = {};
    for (u32 i = 0; i != FS_RESOURCE_SLOTS; i++) {
        FsCdfResourceEntry entry;
        std::memcpy(&entry, payload + i * sizeof entry, sizeof entry);
        gFsResourceSlots[i] = {entry.kind, _hostAddress(entry.destination)};
        cyCapSetResourceSize(i, entry.byteSize);
        if (entry.redirectDestination) {
            _gFsRedirect = {_hostAddress(entry.redirectDestination), entry.sectorsBeforeRedirect, 0};
        }
    }
}

void _storeBundle(const u8* data) {
    if (_gFsRedirect.destination && _gFsRedirect.sectorsStored == _gFsRedirect.sectorsBefore) {
        gFsPayloadWriteCursor = _gFsRedirect.destination;
    }
    _gFsRedirect.sectorsStored++;
    _store(data, FS_SECTOR_BYTES);
}

// --- All kinds

const char* _storeBackground(const u8* data, u32 bytes) {
    if (bytes > FS_IMAGE_WORKSPACE_BYTES - _gFsWorkspaceBytes) {
        return "its picture is too large";
    }
    std::memcpy(gFsImageWorkspacePtr + _gFsWorkspaceBytes, data, bytes);
    _gFsWorkspaceBytes += bytes;
    return nullptr;
}

const char* _storeSound(const u8* data, u32 bytes) {
    const s32 result = sndLoadFeedChunkSector(data, bytes);
    if (result == SND_LOAD_DONE) {
        _gFsPayloadPhase = FS_PHASE_SKIP;
    }
    return result == SND_LOAD_FAILED ? "its sound is broken" : nullptr;
}

const char* _uploadImage() {
    gFsLzssInputEnd = _gFsSectorDataEnd;
    const s32 result = fsUploadImageStrips(0);
    if (result == 1) {
        _gFsPayloadPhase = FS_PHASE_SKIP;
    }
    return result > 1 ? "its picture is broken" : nullptr;
}

const char* _uploadPalette() {
    _gFsPayloadPhase = FS_PHASE_SKIP;
    return fsUploadImageChunk(gFsSectorBuffers.sector.chunk.payload, 0) ? "its colours are broken" : nullptr;
}

/// Gives the next bytes of the chunk to whom they belong.
const char* _feed(const u8* data, u32 bytes, s32 sector) {
    switch (_gFsPayloadPhase) {
    case FS_PHASE_RAW:
        _store(data, bytes);
        return nullptr;
    case FS_PHASE_PACKAGE:
        if (_storePackage(data, _gFsSectorDataEnd)) {
            _gFsPayloadPhase = FS_PHASE_SKIP;
            _countActorBytes(sector);
        }
        return nullptr;
    case FS_PHASE_IMAGE:
        return _uploadImage();
    case FS_PHASE_PALETTE:
        return _uploadPalette();
    case FS_PHASE_BUNDLE:
        _storeBundle(data);
        return nullptr;
    case FS_PHASE_BACKGROUND:
        return _storeBackground(data, bytes);
    case FS_PHASE_MUSIC:
        return _storeSound(data, bytes);
    case FS_PHASE_SOUND_FILE: {
        const char* const fault = _storeSound(data, bytes);
        if (_gFsPayloadPhase == FS_PHASE_SKIP) {
            _gFsPayloadEndSector = sector;
        }
        return fault;
    }
    case FS_PHASE_HEADER:
        if (fsTakeStage0Header(data)) {
            _gFsPayloadEndSector = sector;
        }
        return nullptr;
    default:
        return nullptr;
    }
}

/// What is done with a chunk; prepares for its data.
FsPayloadPhase _beginPhase(const FsCdfChunk& chunk) {
    switch (chunk.header.type) {
    case FS_CHUNK_PACKAGE:
        if (!gFsPayloadWriteCursor) {
            return FS_PHASE_SKIP; // for the host alone
        }
        if (!_gFsPackageBase) {
            _gFsPackageBase = gFsPayloadWriteCursor;
        }
        fsResetStreamDecoder();
        return FS_PHASE_PACKAGE;
    case FS_CHUNK_IMAGE:
        fsBeginImageColumns(chunk.payload);
        return FS_PHASE_IMAGE;
    case FS_CHUNK_PALETTE:
        return FS_PHASE_PALETTE;
    case FS_CHUNK_RAW:
        return FS_PHASE_RAW;
    case FS_CHUNK_BUNDLE:
        _readResourceTable(chunk.payload);
        return FS_PHASE_BUNDLE;
    case FS_CHUNK_BACKGROUND:
        if (gFsChunkLoadPolicy == FS_POLICY_SKIP_BACKGROUND) {
            return FS_PHASE_SKIP;
        }
        mdecRequestImageVlcRebuild();
        _gFsWorkspaceBytes = 0;
        return FS_PHASE_BACKGROUND;
    case FS_CHUNK_MUSIC:
        if (gFsChunkLoadPolicy == FS_POLICY_IMAGES_ONLY || gFsChunkLoadPolicy == FS_POLICY_SKIP_SOUND) {
            return FS_PHASE_SKIP;
        }
        sndLoadBeginSectorLoad();
        return FS_PHASE_MUSIC;
    case FS_CHUNK_TEXT:
        gFsSectorBuffers.clutContinuation[0] = 0; // readers go on to the text's end
        return FS_PHASE_SKIP;
    default:
        return FS_PHASE_SKIP;
    }
}

} // namespace

u8* gFsImageWorkspacePtr = _gFsImageWorkspace;

u8* fsGetActorBuffer(s32 index) {
    u8* const buffers[FS_ACTOR_BUFFERS] = {gFsActorBuffer0Base, gFsActorBuffer1Base, gFsActorBuffer2Base};
    return buffers[index];
}

void fsBeginFile() {
    _gFsPackageBase = nullptr;
    _gFsWorkspaceBytes = 0;
    _gFsSectorDataEnd = std::end(gFsSectorBuffers.sector.bytes);
    fsResetStreamDecoder();
}

bool fsPolicyEndsFile(u8 type) {
    return (gFsChunkLoadPolicy == FS_POLICY_INIT_SOUND || gFsChunkLoadPolicy == FS_POLICY_IMAGES_ONLY) &&
           (type == FS_CHUNK_PACKAGE || type == FS_CHUNK_RAW || type == FS_CHUNK_BUNDLE);
}

const char* fsBeginChunk(s32 sector) {
    const FsCdfChunk& chunk = gFsSectorBuffers.sector.chunk;
    const FsCdfChunkHeader& header = chunk.header;
    const bool isCompressed = header.type == FS_CHUNK_PACKAGE || header.type == FS_CHUNK_IMAGE;
    if (header.sectorCount == 0 || header.sectorCount > CHUNK_SECTORS_MAX ||
        (isCompressed && (header.sectorLen <= sizeof header || header.sectorLen > FS_SECTOR_BYTES))) {
        return "one of its chunks has an impossible length";
    }
    _gFsChunkEndMarker = header.endFlag;
    _gFsChunkFirstSector = sector;
    _gFsPayloadEndSector = sector + static_cast<s32>(header.sectorCount) - 1;
    if (fsPolicyEndsFile(header.type)) {
        _gFsChunkEndMarker = FS_LAST_CHUNK;
        _gFsPayloadEndSector = sector;
        _gFsPayloadPhase = FS_PHASE_SKIP;
        return nullptr;
    }
    _gFsSectorDataEnd = gFsSectorBuffers.sector.bytes + (isCompressed ? header.sectorLen : FS_SECTOR_BYTES);
    gFsPayloadWriteCursor = _hostAddress(header.loadAddr);
    _gFsPayloadPhase = _beginPhase(chunk);
    if (_gFsPayloadPhase == FS_PHASE_BUNDLE ||
        (_gFsPayloadPhase == FS_PHASE_PALETTE && header.sectorCount > 1)) {
        return nullptr; // these need the next sector first
    }
    return _feed(chunk.payload, FS_PAYLOAD_BYTES, sector);
}

const char* fsFeedChunk(s32 sector) {
    gFsLzssInputCursor = gFsSectorBuffers.sector.bytes;
    return _feed(gFsSectorBuffers.sector.bytes, FS_SECTOR_BYTES, sector);
}

void fsEndChunk() {
    bool isWhole = true;
    switch (_gFsPayloadPhase) {
    case FS_PHASE_PACKAGE:
        isWhole = _storePackage(NOTHING_MORE, std::end(NOTHING_MORE));
        _countActorBytes(_gFsPayloadEndSector);
        break;
    case FS_PHASE_IMAGE:
        gFsLzssInputCursor = NOTHING_MORE;
        gFsLzssInputEnd = std::end(NOTHING_MORE);
        isWhole = fsUploadImageStrips(0) == 1;
        break;
    case FS_PHASE_BACKGROUND:
        mdecRequestImageDecode(gFsImageWorkspacePtr);
        break;
    case FS_PHASE_MUSIC:
        sndLoadTeardown();
        isWhole = false;
        break;
    default:
        break;
    }
    if (!isWhole) {
        fsWarn("some of its data has no end");
    }
}
