// The console's memory card calls. A card is a folder on the host, each of its files a file of whole blocks.
//
// Calls that start a request give 1, or 0 when they are refused. The request ends at the next pad poll, and
// MemCardSync() collects its result. The others give their result at once.
#pragma once

#include "vantic/types.h"

constexpr s32 MEMCARD_BLOCKS = 15;
constexpr s32 MEMCARD_BLOCK_BYTES = 8192;
constexpr s32 MEMCARD_NAME_BYTES = 20;

/// The blocks that a file takes.
constexpr s32 memCardBlocksOf(s32 bytes) {
    return (bytes + MEMCARD_BLOCK_BYTES - 1) / MEMCARD_BLOCK_BYTES;
}

enum MemCardCommand : s32 {
    MEMCARD_EXIST = 1,
    MEMCARD_ACCEPT = 2,
    MEMCARD_WRITE_FILE = 4,
    MEMCARD_READ_DATA = 5,
    MEMCARD_WRITE_DATA = 6,
};

enum MemCardResult : s32 {
    MEMCARD_BUSY = -1,
    MEMCARD_DONE = 0,
    MEMCARD_NO_CARD = 1,
    MEMCARD_ERROR = 2,
    MEMCARD_NEW_CARD = 3, // since the last MemCardAccept()
    MEMCARD_NOT_FORMATTED = 4,
    MEMCARD_NO_FILE = 5,
    MEMCARD_FILE_EXISTS = 6,
    MEMCARD_FULL = 7,
};

enum MemCardMode : s32 { MEMCARD_READ = 1, MEMCARD_WRITE = 2 };

struct McDirectoryEntry {
    char name[MEMCARD_NAME_BYTES]; // without an end when it is full
    s32 attr;
    s32 size;
    u32 next;
    s32 head;
    u8 system[4];
};
static_assert(sizeof(McDirectoryEntry) == 40);

void MemCardInit(s32 value);
void MemCardStart();
s32 MemCardExist(s32 channel);
s32 MemCardAccept(s32 channel);
/// 1 with the last request's command and result; -1 without one, 0 while it runs and `mode` is not 0.
s32 MemCardSync(s32 mode, s32* commandOut, s32* resultOut);

s32 MemCardOpen(s32 channel, const char* name, s32 mode);
/// What was written since the last cyMemoryCardStore() is forgotten.
void MemCardClose();
/// Offsets and sizes are multiples of 128.
s32 MemCardReadData(void* buffer, s32 offset, s32 bytes);
s32 MemCardWriteData(const void* buffer, s32 offset, s32 bytes);
s32 MemCardWriteFile(s32 channel, const char* name, const void* buffer, s32 offset, s32 bytes);
/// The new file reaches the card with the first cyMemoryCardStore().
s32 MemCardCreateFile(s32 channel, const char* name, s32 blockCount);
s32 MemCardFormat(s32 channel);

/// Puts the file that is open for writing on the card, whole or not at all.
s32 cyMemoryCardStore();
/// The file that is open for writing, with what was written to it; null when it is shorter than `bytes`.
const u8* cyMemoryCardImage(s32 bytes);
/// Fills `entries` with the files that match `pattern`, sorted by name, from number `skip` on.
s32 cyMemoryCardGetDirentry(s32 channel, const char* pattern, McDirectoryEntry* entries, s32* countOut,
                            s32 skip, s32 max);
/// Which of these files was written last; 0 when nobody knows.
s32 cyMemoryCardFindNewest(s32 channel, const McDirectoryEntry* entries, s32 count);
