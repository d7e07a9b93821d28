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
            u16 width, height, vramX, vramY, frameLimit, loopMode, viewStream, reserved, displayMode,
                volumeTableIndex, uploadMode;
        } movie;
        struct {
            u16 subId2, resumeSectorOffset, soundBankMask, vlcTableMode, vlcBufferKind, timingBytes,
                timingBufferBytes;
            u8 reserved[8];
        } scene;
    } data;
};
static_assert(sizeof(StreamSlot) == 40);

/// What a resource slot holds.
enum FileSystemResourceKind : u8 {
    FILE_SYSTEM_RESOURCE_IMAGE = 2, // for fsUploadImageChunk()
    FILE_SYSTEM_RESOURCE_DATA = 3,  // a caption file
};

struct FsResourceSlot {
    u8 kind;
    void* data; // in the console's memory, null for none
};
constexpr s32 FS_RESOURCE_SLOTS = 50;

/// Polled by the queue. The other values are the file system's own.
enum FsCdOperationStatus : u8 {
    FS_CD_RUNNING = 0,
    FS_CD_RESUME_CHUNK = 0x20,   // stopped before a chunk: ask for fsResumeRequestedRead()
    FS_CD_RESUME_PAYLOAD = 0x40, // the same, within one
    FS_CD_RESUME_ISSUED = 0x41,
    FS_CD_FAILED = 0x80,
    FS_CD_COMPLETE = 0xFF,
};

/// How much of a file is loaded, and where its pictures go.
enum FsLoadMode : s8 {
    FS_LOAD_NORMAL = 0,
    FS_LOAD_SEEK = 1,            // only goes to the file's place
    FS_LOAD_SOUND_FIRST = 2,     // all before the data; the area's sound scripts begin anew
    FS_LOAD_RELOCATE = 3,        // pictures go 128 rows lower, colour tables one
    FS_LOAD_SKIP_BACKGROUND = 4, // the view's picture stays
    FS_LOAD_IMAGES = 5,          // only pictures and colour tables
    FS_LOAD_SKIP_SOUND = 6,
};

/// Blocks until the disc's tables are being read. With `bootMode` the start-up picture is loaded first.
void fsScanIsoDirectory(s32 bootMode);
void fsStartStage0HeaderRead();
void fsStartStageFolderListRead(s32 stage);
void fsInitFolderTable(s32 stage);
/// Whether the disc has the stage's archive.
s32 fsIsStageCdfAvailable(u32 stageIndex);
/// The disc that the current stage needs, 0 when its archive is here.
s32 fsGetRequiredStageDisc();
void fsStartFolderDirectoryRead(s32 stage, s32 fileGroup, s32 folderIndex);
void fsBuildFolderTables(s32 stage, s32 fileGroup, s32 folderIndex);
/// The low half of the file's first sector, which may be 0 too; 0 when no table has it. gFsReadFailed tells.
s32 fsLoadFile(const FsFileLoadKey* fileKey, s32 loadMode, s32 imageXPageOffset, s32 imageYOffset);
/// Reads sectors without chunk headers. `payloadPhase` is one of FsPayloadPhase.
void fsStartPayloadRead(s32 startSector, s32 endSector, void* destination, s32 payloadPhase);
void fsResumeRequestedRead();
void fsAbortTimedOutOperation();
/// Ends the callbacks of a read that is over.
void fsClearCallbacks();
/// After FS_CD_FAILED: whether to start the read again. When it has failed too often, the player is told and
/// it counts as complete, with gFsReadFailed set.
bool fsRetryFailedRead();
/// Ends the program, which can't do without that file. Does nothing when there is no disc at all.
void fsEndWithoutFile(const char* name);
/// The 2,032 bytes behind the last chunk's header: the text of a text file, always with an end.
const u8* fsGetChunkPayload();

/// 0 once uploaded, 127 when it can't be decoded.
s32 fsUploadImageChunk(const void* imageChunk, s32 ignoreGpuTimeLimit);
void fsBeginImageColumns(const void* columns);
/// Uploads what the input holds: 0 when more is needed, 1 at the end of the picture, 127 when it is broken.
/// Input mode 0 is the sector being read, 1 the picture of fsBeginImageColumns().
s32 fsUploadImageStrips(s32 inputMode);

extern s32 gFsStageCdfBaseSectors[6];
extern StreamSlot gFsStage0StreamSlots[10];
extern StreamSlot gStreamSlots[15];
extern FsResourceSlot gFsResourceSlots[FS_RESOURCE_SLOTS];
extern volatile u8 gFsCdOperationStatus;
/// The last read was given up, or its file is on no table.
extern bool gFsReadFailed;
extern s32 gFsNextReadSector;
extern s32 gFsCdErrorCount;
/// Moves colour tables in the rows from 245 to 255; set around a call of fsUploadImageChunk().
extern s8 gFsImageHeaderYShiftRows;

struct StreamInterFile {
    s32 startSector; // 0 when the disc has none
};
extern StreamInterFile gStreamInterFile;

/// 320x240 pixels in strips or rows: the view's picture. While it is loaded, its compressed data.
extern u8* gFsImageWorkspacePtr;
constexpr s32 FS_IMAGE_WORKSPACE_BYTES = 0x26000;

/// Three fixed areas that streams, rooms and creatures borrow.
constexpr s32 FS_ACTOR_BUFFERS = 3;
constexpr s32 FS_ACTOR_BUFFER_BYTES = 0x40000;
extern u8 gFsActorBuffer0Base[FS_ACTOR_BUFFER_BYTES];
extern u8 gFsActorBuffer1Base[FS_ACTOR_BUFFER_BYTES];
extern u8 gFsActorBuffer2Base[FS_ACTOR_BUFFER_BYTES];
u8* fsGetActorBuffer(s32 index);
/// How much of each buffer the console's files fill; -1 for one that another buffer's file takes too.
extern s32 gFsActorBufferWrittenBytes[FS_ACTOR_BUFFERS];
