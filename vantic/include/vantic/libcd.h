// The console's CD library over the mounted disc image, with the streaming ring.
#pragma once

#include "vantic/kernel.h"
#include "vantic/types.h"

enum CdlCommand : u8 {
    CdlSync = 0,
    CdlNop = 1,
    CdlSetloc = 2,
    CdlPlay = 3,
    CdlForward = 4,
    CdlBackward = 5,
    CdlReadN = 6,
    CdlStandby = 7,
    CdlStop = 8,
    CdlPause = 9,
    CdlReset = 10,
    CdlMute = 11,
    CdlDemute = 12,
    CdlSetfilter = 13,
    CdlSetmode = 14,
    CdlGetparam = 15,
    CdlGetlocL = 16,
    CdlGetlocP = 17,
    CdlGetTN = 19,
    CdlGetTD = 20,
    CdlSeekL = 21,
    CdlSeekP = 22,
    CdlReadS = 27,
};

/// What CdSync(), CdReady() and the callbacks report.
enum CdlInterrupt : u8 {
    CdlNoIntr = 0,
    CdlDataReady = 1,
    CdlComplete = 2,
    CdlAcknowledge = 3,
    CdlDataEnd = 4,
    CdlDiskError = 5,
};

constexpr u8 CdlStatError = 0x01;
constexpr u8 CdlStatStandby = 0x02;
constexpr u8 CdlStatShellOpen = 0x10;
constexpr u8 CdlStatRead = 0x20;

// Drive modes of CdlSetmode. Without a size bit a sector is its 2048 data bytes.
constexpr u8 CdlModeDA = 0x01;    ///< CdlPlay plays CD audio
constexpr u8 CdlModeSF = 0x08;    ///< only CD-XA audio of the file and channel set with CdlSetfilter
constexpr u8 CdlModeSize0 = 0x10; ///< 2328 bytes a sector
constexpr u8 CdlModeSize1 = 0x20; ///< 2340 bytes a sector
constexpr u8 CdlModeRT = 0x40;    ///< a read plays the CD-XA audio among its sectors
constexpr u8 CdlModeSpeed = 0x80; ///< double speed
/// For CdRead2() alone: the sectors go to the streaming ring.
constexpr s32 CdlModeStream = 0x100;

constexpr s32 CD_RAW_SECTOR_BYTES = 2352;
constexpr s32 CD_LEAD_IN_SECTORS = 150;

/// A disc position in BCD.
struct CdlLOC {
    u8 minute, second, sector, track;
};
static_assert(sizeof(CdlLOC) == 4);

/// The four mix volumes: left to left, left to right, right to right, right to left.
struct CdlATV {
    u8 val0, val1, val2, val3;
};

/// `result` points to eight bytes and is valid during the call.
using CdlCB = void (*)(u8 interrupt, u8* result);

s32 CdInit();
s32 CdReset(s32 mode);
s32 CdControl(u8 command, const u8* param, u8* result);
s32 CdControlF(u8 command, const u8* param);
s32 CdControlB(u8 command, const u8* param, u8* result);
s32 CdSync(s32 mode, u8* result);
s32 CdReady(s32 mode, u8* result);
CdlCB CdSyncCallback(CdlCB callback);
CdlCB CdReadyCallback(CdlCB callback);
VanticCallback CdDataCallback(VanticCallback callback);
s32 CdGetSector(void* destination, s32 words);
s32 CdGetSector2(void* destination, s32 words);
s32 CdRead(s32 sectors, void* destination, s32 mode);
s32 CdReadSync(s32 mode, u8* result);
s32 CdRead2(s32 mode);
s32 CdReading();
s32 CdMix(const CdlATV* volumes);
CdlLOC* CdIntToPos(s32 sector, CdlLOC* position);
s32 CdPosToInt(const CdlLOC* position);
const char* CdComstr(u8 command);
const char* CdIntstr(u8 interrupt);
s32 CdStatus();
s32 CdMode();
s32 CdLastCom();
CdlLOC* CdLastPos();
s32 CdSetDebug(s32 level);
void CdFlush();
void CdDataSync(s32 mode);

// Carried out for the engine in src/main/sdkfunc.
s32 CdDiskReady(s32 mode);
s32 CdGetDiskType();

void StSetRing(void* ring, s32 slots);
void StClearRing();
void StSetStream(u32 mode, u32 startFrame, u32 endFrame, VanticCallback frameReady, VanticCallback second);
void StSetMask(u32 startFlag, u32 startFrame, u32 endFrame);
void StCdInterrupt();
/// The ready callback that CdRead2() installs; it forwards every code to StCdInterrupt().
void StCdInterrupt2(u8 interrupt, u8* result);
/// 0 with both pointers set when a whole frame is ready, else 1.
s32 StGetNext(u32** data, u32** header);
s32 StFreeRing(u32* data);
s32 StGetBackloc(CdlLOC* position);
void StUnSetRing();
extern s32 StCdIntrFlag;

/// Mounts the disc of a CUE sheet; null ejects. 0, or -1 when the sheet has no track that can be read.
s32 Vantic_CdSetDiskPath(const char* cuePath);
s32 Vantic_CdShellOpen(s32 open);

struct VanticCdReadRequest {
    s32 sector;
    s32 length;
    void* buffer;
};
/// A source that replaces the image for data sectors; a negative result is a failure.
using VanticCdReadCB = s32 (*)(VanticCdReadRequest* request);
void Vantic_CdSetReadCB(VanticCdReadCB source);

/// Delivers due callbacks on the game thread: at most four data sectors a call.
void Vantic_CdPump();
/// Called by the mixer: up to `count` stereo frames of CD audio; gives the number written.
s32 Vantic_CdPullSamples(s16* frames, s32 count);
