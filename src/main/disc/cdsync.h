// The drive between two reads: waiting for it, for its lid and for another disc.
#pragma once

#include "vantic/types.h"

struct CdlLOC;

// These wait until the drive has done it.
void cdSyncWaitForReadableDisc(s32 includeSectorHeader);
void cdSyncWaitForCommandCompletion();
void cdSyncStopDisc();
/// Sectors then come with their headers, by which the file system knows them.
void cdSyncSetFileMode();
/// 0 once the other disc is in, 0xFF when it was refused or can't be read.
s32 cdSyncWaitForDiscSwap();

/// What cdSyncPollCommand() gives.
enum CdSyncResult : s32 {
    CD_SYNC_PENDING = 0,
    CD_SYNC_DONE = 1,
    CD_SYNC_OTHER = 2, // flush, then go on
    CD_SYNC_REFUSED = 3,
};

// These take one step a call.
s32 cdSyncPollCommand(s32 diskErrorValue, s32 acceptedDiskErrorValue);
/// Waits after an error; 1 once the disc can be read again.
s32 cdSyncPollDiscRecovery();
/// Moves the head there; 1 once it has arrived.
s32 cdSyncPollLogicalSeek(const CdlLOC* location);
/// Pauses the drive; 1 once it has stopped.
s32 cdSyncPollPause();

s32 cdSyncHasShellOpenStatus();
/// CdSync() alone repeats an old error until a command with a result succeeds; this asks the drive anew.
bool cdSyncHasDiscError();
/// Without a disc there are no files, and nothing waits for any: tests and tools run the engine like that.
bool cdSyncHasDisc();
/// False while nothing at all can be read, as when the image's drive is unplugged.
bool cdSyncCanReadDisc();
