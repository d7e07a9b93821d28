// The stage archives: folders, files made of chunks, and the streams that movies and scenes play from.
#pragma once

#include "vantic/types.h"

struct FsFileLoadKey {
    u8 fileIndex;
    u8 fileIdHundreds;
    u8 fileGroup;
    u8 stage;
};
static_assert(sizeof(FsFileLoadKey) == 4);

/// A stream as the disc stores it.
struct StreamSlot {
    s16 kind; // 1 movie
    union {
        u16 word;
        struct {
            u8 volumeIndex;
            u8 timingBufferKind;
        } scene;
    } control;
    s32 startSector;
    union {
        s32 interSectorOffset;
        s32 decodeBufferBytes;
    } source;
    union {
        s32 word;
        struct {
            u16 group;
            u16 id;
        } fields;
    } key;
    u16 subId;
    union {
        struct {
            u16 width, height, vramX, vramY, frameLimit, loopMode, viewStream, reserved, displayMode, volumeTableIndex,
                uploadMode;
        } movie;
        struct {
            u16 subId2, resumeSectorOffset, soundBankMask, vlcTableMode, vlcBufferKind, timingBytes, timingBufferBytes;
            u8 reserved[8];
        } scene;
    } data;
};
static_assert(sizeof(StreamSlot) == 40);

struct FsResourceSlot {
    u8 kind; // 3: a caption file
    void* data;
};
constexpr s32 FS_RESOURCE_SLOTS = 50;

/// Polled by the queue.
enum FsCdOperationStatus : u8 {
    FS_CD_RUNNING = 0,
    FS_CD_RESUME_ISSUED = 0x41,
    FS_CD_FAILED = 0x80,
    FS_CD_COMPLETE = 0xFF,
};

void fsScanIsoDirectory(s32 bootMode);
void fsStartStage0HeaderRead();
void fsStartStageFolderListRead(s32 stage);
void fsInitFolderTable(s32 stage);
void fsStartFolderDirectoryRead(s32 stage, s32 fileGroup, s32 folderIndex);
void fsBuildFolderTables(s32 stage, s32 fileGroup, s32 folderIndex);
/// The low half of the file's first sector, or 0 when no table has it; nothing is started then.
s32 fsLoadFile(const FsFileLoadKey* fileKey, s32 loadMode, s32 imageXPageOffset, s32 imageYOffset);
void fsStartPayloadRead(s32 startSector, s32 endSector, void* destination, s32 payloadPhase);
void fsResumeRequestedRead();
void fsAbortTimedOutOperation();
const u8* fsGetChunkPayload();

s32 fsUploadImageChunk(const void* imageChunk, s32 ignoreGpuTimeLimit);
void fsBeginImageColumns(const void* columns);
s32 fsUploadImageStrips(s32 inputMode);

void cdSyncWaitForReadableDisc(s32 includeSectorHeader);
void cdSyncWaitForCommandCompletion();
void cdSyncStopDisc();
/// The disc that the current stage needs, 0 when it is present.
s32 fsGetRequiredStageDisc();
/// 0 once the other disc is in, 0xFF when it was refused or can't be read.
s32 cdSyncWaitForDiscSwap();

extern s32 gFsStageCdfBaseSectors[6];
extern StreamSlot gFsStage0StreamSlots[10];
extern StreamSlot gStreamSlots[15];
extern FsResourceSlot gFsResourceSlots[FS_RESOURCE_SLOTS];
extern volatile u8 gFsCdOperationStatus;
extern s32 gFsNextReadSector;
extern s32 gFsCdErrorCount;
/// 320x240 pixels in strips or rows: the view's picture.
extern u8* gFsImageWorkspacePtr;

/// Three fixed areas that streams, rooms and creatures borrow; buffer 0 has 196,608 bytes.
constexpr s32 FS_ACTOR_BUFFERS = 3;
u8* fsGetActorBuffer(s32 index);
