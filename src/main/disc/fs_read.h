// What the file system's sources share: the read under way, its data, and how messages name it.
#pragma once

#include "main/disc/fs.h"
#include "main/disc/fs_lzss.h"
#include "vantic/types.h"

constexpr u32 FS_SECTOR_BYTES = 2048;

/// What becomes of the sectors that follow.
enum FsPayloadPhase : s32 {
    FS_PHASE_RAW = 0,
    FS_PHASE_PACKAGE = 1,
    FS_PHASE_IMAGE = 2,
    FS_PHASE_PALETTE = 3,
    FS_PHASE_BUNDLE = 4,
    FS_PHASE_BACKGROUND = 5,
    FS_PHASE_MUSIC = 6,
    FS_PHASE_SOUND_FILE = 7, // without chunks; it knows its own end
    FS_PHASE_HEADER = 8,     // STAGE0.HED
    FS_PHASE_SKIP = 0xFF,
};

enum FsLoadPolicy : u8 {
    FS_POLICY_NORMAL = 0,
    FS_POLICY_INIT_SOUND = 1,
    FS_POLICY_RELOCATE_IMAGES = 2,
    FS_POLICY_SKIP_BACKGROUND = 3,
    FS_POLICY_IMAGES_ONLY = 4,
    FS_POLICY_SKIP_SOUND = 5,
};

enum FsCdfChunkType : u8 {
    FS_CHUNK_PACKAGE = 0,
    FS_CHUNK_IMAGE = 1,
    FS_CHUNK_PALETTE = 2,
    FS_CHUNK_RAW = 3,
    FS_CHUNK_BUNDLE = 4,
    FS_CHUNK_BACKGROUND = 5,
    FS_CHUNK_MUSIC = 6,
    FS_CHUNK_TEXT = 7,
};

struct FsCdfChunkHeader {
    u8 type;
    u8 endFlag;      // FS_LAST_CHUNK, or another chunk follows
    u16 sectorLen;   // where compressed data ends in each sector
    u32 sectorCount; // this one included
    u32 loadAddr;    // in the console's memory, 0 for none
    u32 unused;
};
static_assert(sizeof(FsCdfChunkHeader) == 16);
constexpr u8 FS_LAST_CHUNK = 0xFF;
constexpr u32 FS_PAYLOAD_BYTES = FS_SECTOR_BYTES - sizeof(FsCdfChunkHeader);

struct FsCdfChunk {
    FsCdfChunkHeader header;
    u8 payload[FS_PAYLOAD_BYTES];
};

struct FsCdfFolderEntry {
    u32 folderId;
    u32 sectorCount;
};
constexpr u32 FS_FOLDER_LIST_ENTRIES = FS_SECTOR_BYTES / sizeof(FsCdfFolderEntry);

struct FsCdfFileEntry {
    u32 fileIndex;
    u32 sectorOffset;
};
constexpr u32 FS_FILE_LIST_ENTRIES = 162;

struct FsSectorBuffers {
    union {
        u8 bytes[FS_SECTOR_BYTES];
        FsCdfFolderEntry folders[FS_FOLDER_LIST_ENTRIES];
        FsCdfFileEntry files[FS_FILE_LIST_ENTRIES];
        FsCdfChunk chunk;
    } sector;
    u8 clutContinuation[FS_SECTOR_BYTES]; // a colour table goes on here
};
static_assert(sizeof(FsSectorBuffers) == 2 * FS_SECTOR_BYTES);
extern FsSectorBuffers gFsSectorBuffers;

extern u8 gFsChunkLoadPolicy;
extern s8 gFsImageXPageOffset;
extern s32 _gFsLoadBank;
extern s32 _gFsPayloadPhase;
extern s32 _gFsPayloadEndSector;
extern u8 _gFsChunkEndMarker;

// --- fs.cpp: the drive's side

/// Names the file for messages, before its read begins.
[[gnu::format(printf, 1, 2)]] void fsNameRead(const char* format, ...);
/// Tells something about the file being read.
[[gnu::format(printf, 1, 2)]] void fsWarn(const char* format, ...);
/// Ends a request for which nothing can be read.
void fsFailRequest();
void _fsStartFileRead(s32 sector);
void fsStartSoundBankRead(s32 sector);

// --- fschunks.cpp: what becomes of the data. These give the reason why data can't be used, or null.

void fsBeginFile();
/// Takes the sector in gFsSectorBuffers, which has that number.
const char* fsBeginChunk(s32 sector);
/// Some policies want only what comes before a file's data: a chunk of this type is not loaded then.
bool fsPolicyEndsFile(u8 type);
const char* fsFeedChunk(s32 sector);
void fsEndChunk();

// --- fsimage.cpp

void fsResetStreamDecoder();

// --- fsdirectory.cpp

extern s32 _gFsStage0HeaderSector; // 0 when the disc has no STAGE0.HED

// --- fstables.cpp

/// True at the end of the table. Takes the sectors in order.
bool fsTakeStage0Header(const u8* sector);
