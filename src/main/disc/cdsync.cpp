// Waits for the drive: its commands, its lid and the change to the other disc.
#include "main/disc/cdsync.h"

#include "main/disc/cdqueue.h"
#include "main/tasks/session.h"
#include "port/start/host.h"
#include "vantic/libcd.h"

namespace {

constexpr u8 MODE_PLAIN = CdlModeSpeed;
// Size1 makes the drive deliver a sector's header along with its data.
constexpr u8 MODE_SECTOR_HEADER = CdlModeSpeed | CdlModeSize1;

constexpr s32 MODE_SETTLE_BLANKS = 3;
constexpr s32 CONTENTS_RETRY_BLANKS = 30;
// ISO 9660 puts the first volume descriptor in sector 16, so a data disc has something to read
// there.
constexpr s32 VOLUME_DESCRIPTOR_SECTOR = 16;
constexpr s32 DISC_REFUSED = 0xFF;

void _setMode(u8 mode) {
    CdControl(CdlSetmode, &mode, nullptr);
}

/// The drive's status byte, an open lid's bit among them.
u8 _driveStatus() {
    // Zeroed, so that a command that writes no answer reads as a closed lid and a resting motor.
    u8 result[8] = {};
    CdControl(CdlNop, nullptr, result);
    return result[0];
}

bool _readContents() {
    u8 result[8];
    return CdControl(CdlGetTN, nullptr, result);
}

bool _readSector(s32 sector) {
    u8 data[2048];
    CdlLOC position = {};
    CdIntToPos(sector, &position);
    return CdControl(CdlSetloc, &position.minute, nullptr) && CdRead(1, data, MODE_PLAIN);
}

/// Begins disc recovery when the lid is open.
bool _lidIsOpen() {
    if (!cdSyncHasShellOpenStatus()) {
        return false;
    }
    // From here on the polls run disc recovery instead of asking for the command's result, until
    // it succeeds.
    gCdCmdQueue.syncRecoveryStep = 1;
    return true;
}

/// How far a command of several steps got: the outcome of the one before.
enum class Waiting { Pending, Done, Failed };

// Never blocks. After a recovery it answers Failed even though the drive works again: the command
// under way was lost with the disc, and the caller must start its sequence anew.
Waiting _awaitCommand() {
    if (gCdCmdQueue.syncRecoveryStep) {
        if (!cdSyncPollDiscRecovery()) {
            return Waiting::Pending;
        }
        gCdCmdQueue.syncRecoveryStep = 0;
        return Waiting::Failed;
    }
    if (cdSyncHasDiscError()) {
        return _lidIsOpen() ? Waiting::Pending : Waiting::Failed;
    }
    return CdSync(1, nullptr) == CdlNoIntr ? Waiting::Pending : Waiting::Done;
}

} // namespace

s32 cdSyncHasShellOpenStatus() {
    return (_driveStatus() & CdlStatShellOpen) != 0;
}

bool cdSyncHasDiscError() {
    // Asked for its effect alone: the status command gives CdSync() a fresh result to report.
    _driveStatus();
    return CdSync(1, nullptr) == CdlDiskError;
}

bool cdSyncHasDisc() {
    return cdSyncHasShellOpenStatus() || _readContents();
}

bool cdSyncCanReadDisc() {
    return _readSector(VOLUME_DESCRIPTOR_SECTOR);
}

// Blocks until a disc can be read. The drive is first put into mode 0, then the lid must be
// closed, the drive ready and the disc's type known, all in the same pass, before the working mode
// is set.
void cdSyncWaitForReadableDisc(s32 includeSectorHeader) {
    while (CdSync(0, nullptr) == CdlNoIntr) {
        VSync(0);
    }
    _setMode(0);
    VSync(MODE_SETTLE_BLANKS);
    while (cdSyncHasShellOpenStatus() || CdDiskReady(0) != CdlComplete || !CdGetDiskType()) {
        VSync(0);
    }
    _setMode(includeSectorHeader ? MODE_SECTOR_HEADER : MODE_PLAIN);
    VSync(MODE_SETTLE_BLANKS);
}

void cdSyncWaitForCommandCompletion() {
    while (cdSyncHasDiscError() || CdSync(0, nullptr) != CdlComplete) {
        if (CdSync(0, nullptr) == CdlDiskError) {
            cdSyncWaitForReadableDisc(1);
        } else {
            VSync(0);
        }
    }
}

void cdSyncSetFileMode() {
    _setMode(MODE_SECTOR_HEADER);
}

void cdSyncStopDisc() {
    _setMode(0);
    VSync(MODE_SETTLE_BLANKS);
    CdControl(CdlStop, nullptr, nullptr);
}

s32 cdSyncWaitForDiscSwap() {
    if (!cyHostSwapDisc(fsGetRequiredStageDisc())) {
        return DISC_REFUSED;
    }
    // The host opened the lid for the new disc.
    while (!cdSyncHasShellOpenStatus()) {
        VSync(0);
    }
    Vantic_CdShellOpen(0);
    // Standby is the bit of a turning motor, so a closed lid alone does not end the wait.
    while (cdSyncHasShellOpenStatus() || !(_driveStatus() & CdlStatStandby)) {
        VSync(0);
    }
    while (!_readContents()) {
        VSync(CONTENTS_RETRY_BLANKS);
    }
    _setMode(MODE_PLAIN);
    if (!_readSector(VOLUME_DESCRIPTOR_SECTOR) || cdSyncHasDiscError()) {
        return DISC_REFUSED;
    }
    CdControl(CdlPause, nullptr, nullptr);
    _setMode(MODE_SECTOR_HEADER);
    return 0;
}

// The two values matter only after a disc error with the lid closed. With 0, 0 the answer is
// CD_SYNC_OTHER; with 5, 5 it is CD_SYNC_DONE, and with 3, 5 CD_SYNC_REFUSED.
s32 cdSyncPollCommand(s32 diskErrorValue, s32 acceptedDiskErrorValue) {
    if (gCdCmdQueue.syncRecoveryStep) {
        if (!cdSyncPollDiscRecovery()) {
            return CD_SYNC_PENDING;
        }
        gCdCmdQueue.syncRecoveryStep = 0;
        // Given once after a recovery, so that the caller doesn't take the interrupted command for
        // a finished one.
        return CD_SYNC_OTHER;
    }
    const bool failed = cdSyncHasDiscError();
    const s32 interrupt = CdSync(1, nullptr);
    if (failed) {
        gCdCmdQueue.diskError = 1;
        if (_lidIsOpen()) {
            return CD_SYNC_PENDING;
        }
        if (!acceptedDiskErrorValue) {
            return CD_SYNC_OTHER;
        }
        return diskErrorValue == acceptedDiskErrorValue ? CD_SYNC_DONE : CD_SYNC_REFUSED;
    }
    if (interrupt == CdlComplete) {
        gCdCmdQueue.diskError = 0;
        return CD_SYNC_DONE;
    }
    return interrupt == CdlNoIntr ? CD_SYNC_PENDING : CD_SYNC_OTHER;
}

// Gives 1 once the disc answers again. A failed probe sets the step, and later calls then only
// watch the lid; the call that finds it closed clears the step and still gives 0, so the next
// probe waits for another call.
s32 cdSyncPollDiscRecovery() {
    constexpr u8 PROBE_FAILED = 0x40;
    if (gCdCmdQueue.diskRecoveryStep) {
        if (cdSyncHasShellOpenStatus()) {
            gCdCmdQueue.movieStep = 0; // what played from the old disc is over
        } else {
            gCdCmdQueue.diskRecoveryStep = 0;
        }
        return 0;
    }
    if (CdDiskReady(1) != CdlComplete || !_readContents()) {
        return 0;
    }
    _setMode(MODE_SECTOR_HEADER);
    VSync(MODE_SETTLE_BLANKS);
    u8 result[8] = {};
    // Only a refusal that also has this bit in its second result byte leads back to watching the
    // lid.
    if (!CdControl(CdlReadN, nullptr, result) && (result[1] & PROBE_FAILED)) {
        gCdCmdQueue.diskRecoveryStep = 1;
        return 0;
    }
    return 1;
}

// Call it until it gives 1, which takes at least three calls: the first sends the position, the
// second the seek, and the third finds the seek done. A refused command or a failure goes back to
// the position, since a seek goes to the one last set.
s32 cdSyncPollLogicalSeek(const CdlLOC* location) {
    const Waiting waiting = _awaitCommand();
    if (waiting == Waiting::Pending) {
        return 0;
    }
    u16& step = gCdCmdQueue.seekStep;
    if (waiting == Waiting::Failed) {
        CdFlush();
        // The switch below then sends the position again in this same call.
        step = 0;
    }
    switch (step) {
    case 0:
        step = CdControl(CdlSetloc, &location->minute, nullptr) ? 1 : 0;
        return 0;
    case 1:
        step = CdControl(CdlSeekL, nullptr, nullptr) ? 2 : 0;
        return 0;
    default:
        step = 0;
        return 1;
    }
}

s32 cdSyncPollPause() {
    const Waiting waiting = _awaitCommand();
    if (waiting == Waiting::Pending) {
        return 0;
    }
    u16& step = gCdCmdQueue.pauseStep;
    if (waiting == Waiting::Failed) {
        CdFlush();
        gCdCmdQueue.pauseRetryCount++;
        step = 0;
    }
    if (step == 0) {
        step = CdControl(CdlPause, nullptr, nullptr) ? 1 : 0;
        // Sending the command is not its end: a later call must find it done before this gives 1.
        return 0;
    }
    step = 0;
    gCdCmdQueue.pauseRetryCount = 0;
    return 1;
}
