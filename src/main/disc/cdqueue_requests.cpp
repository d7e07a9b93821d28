// Carries out the queue's requests, a step a frame: loading files, mounting stages, playing movies.
#include "main/disc/cdqueue_parts.h"
#include "main/disc/cdsync.h"
#include "main/disc/stream.h"
#include "main/flow/room_hooks.h"
#include "main/frame/display.h"
#include "main/pictures/mdec.h"
#include "port/start/host.h"
#include "vantic/libcd.h"

using namespace cdcmd;

namespace {

/// While a file is read the drive works faster than the console's, which gave 4 sectors a blank. It is a
/// count and no time, so that a replay sees every file complete in the same frame.
constexpr s32 PUMPS_PER_FRAME = 64;

bool _gDamageIsTold;

// --- Reads

/// False while the drive is at work.
bool _driveIsDone() {
    const s32 result = cdSyncPollCommand(0, 0);
    if (result == CD_SYNC_OTHER) {
        CdFlush();
    }
    return result != CD_SYNC_PENDING;
}

enum class Read {
    Running,
    Complete, // or given up: gFsReadFailed tells
    Again,    // to be started anew
};

bool _isReading() {
    return gFsCdOperationStatus == FS_CD_RUNNING || gFsCdOperationStatus == FS_CD_RESUME_ISSUED;
}

/// The game goes on without the file, perhaps in a black room: the player must know why, but only once.
void _tellOfDamage() {
    if (gDisplayState.gameRunning && !_gDamageIsTold) {
        _gDamageIsTold = true;
        cyHostReportDamagedDisc("a file of this room");
    }
}

Read _stepRead() {
    if (cdSyncHasDiscError()) {
        fsClearCallbacks();
        cdSyncWaitForReadableDisc(1);
        return Read::Again;
    }
    for (s32 i = 0; i != PUMPS_PER_FRAME && _isReading(); i++) {
        Vantic_CdPump();
    }
    fsAbortTimedOutOperation();
    switch (gFsCdOperationStatus) {
    case FS_CD_RESUME_CHUNK:
    case FS_CD_RESUME_PAYLOAD:
        if (_driveIsDone()) {
            fsResumeRequestedRead();
        }
        return Read::Running;
    case FS_CD_FAILED:
        if (!_driveIsDone()) {
            return Read::Running;
        }
        if (fsRetryFailedRead()) {
            return Read::Again;
        }
        _tellOfDamage();
        return Read::Complete;
    case FS_CD_COMPLETE:
        fsClearCallbacks();
        return Read::Complete;
    default:
        return Read::Running;
    }
}

// --- Files

enum FileStep : u16 {
    FILE_BEGIN,
    FILE_OPEN_FOLDER,
    FILE_READ_FOLDER,
    FILE_BUILD_FOLDER,
    FILE_START,
    FILE_READ,
};

/// File 0 of a folder opens it.
bool _opensFolder(const CdCmdEntry& entry) {
    return entry.args.file.loadMode == FS_LOAD_NORMAL && entry.stage != 0 && entry.fileIndex == 0;
}

bool _isTitle(const CdCmdEntry& entry) {
    return entry.stage == 0 && entry.fileGroup == 0 && entry.fileIndex == 1;
}

void _startFile(const CdCmdEntry& entry) {
    const CdCmdFileLoadArgs& args = entry.args.file;
    const FsFileLoadKey key = {.fileIndex = entry.fileIndex,
                               .fileIdHundreds = args.fileIdHundreds,
                               .fileGroup = entry.fileGroup,
                               .stage = entry.stage};
    fsLoadFile(&key, args.loadMode, args.imageXPageOffset, args.imageYOffset);
}

void _completeFile(const CdCmdEntry& entry) {
    if (gFsReadFailed && _isTitle(entry)) {
        fsEndWithoutFile("the title's file");
    }
    cdCmdCompleteHeadRequest();
}

/// True when the next step can follow at once.
bool _stepFile(const CdCmdEntry& entry, u16& step) {
    switch (step) {
    case FILE_BEGIN:
        gCdCmdQueue.pausePlayClock = 1;
        cdCmdSetBusy();
        if (!_driveIsDone()) {
            return false;
        }
        cdSyncSetFileMode();
        step = _opensFolder(entry) ? FILE_OPEN_FOLDER : FILE_START;
        return true;
    case FILE_OPEN_FOLDER:
        if (capIsBusy()) {
            return false; // a new folder takes the caption's text away
        }
        fsStartFolderDirectoryRead(entry.stage, entry.fileGroup, entry.args.file.fileIdHundreds);
        step = FILE_READ_FOLDER;
        return true;
    case FILE_READ_FOLDER:
        switch (_stepRead()) {
        case Read::Running:
            return false;
        case Read::Again:
            step = FILE_OPEN_FOLDER;
            return false;
        case Read::Complete:
            if (gFsReadFailed) {
                _completeFile(entry);
                return false;
            }
            step = FILE_BUILD_FOLDER;
            return true;
        }
        return false;
    case FILE_BUILD_FOLDER:
        if (!_driveIsDone()) {
            return false;
        }
        fsBuildFolderTables(entry.stage, entry.fileGroup, entry.args.file.fileIdHundreds);
        forgetMovies();
        step = FILE_START;
        return true;
    case FILE_START:
        _startFile(entry);
        step = FILE_READ;
        return true;
    default:
        break;
    }
    const Read read = _stepRead();
    if (read == Read::Again) {
        step = FILE_START;
    } else if (read == Read::Complete && gCdCmdQueue.imageLoadStatus == CD_IMAGE_IDLE) {
        _completeFile(entry);
    }
    return false;
}

// --- Stages

enum MountStep : u16 { MOUNT_START, MOUNT_READ, MOUNT_BUILD };

void _stepMount(const CdCmdEntry& entry, u16& step) {
    if (step == MOUNT_START) {
        cdCmdSetBusy();
        fsStartStageFolderListRead(entry.stage);
        step = MOUNT_READ;
    }
    if (step == MOUNT_READ) {
        const Read read = _stepRead();
        if (read != Read::Complete) {
            step = read == Read::Again ? MOUNT_START : MOUNT_READ;
            return;
        }
        step = MOUNT_BUILD;
    }
    if (_driveIsDone()) {
        if (!gFsReadFailed) {
            fsInitFolderTable(entry.stage);
        }
        cdCmdCompleteHeadRequest();
    }
}

/// The read was started when the disc was scanned.
void _stepHeader() {
    const Read read = _stepRead();
    if (read == Read::Again) {
        fsStartStage0HeaderRead();
    } else if (read == Read::Complete) {
        if (gFsReadFailed) {
            fsEndWithoutFile("STAGE0.HED");
        }
        cdCmdCompleteHeadRequest();
    }
}

// --- Movies

enum MovieStep : u16 { MOVIE_BEGIN, MOVIE_PLAY };

s32 _pollMovie() {
    return streamPollMoviePlayback(0, (gCdCmdQueue.movieFrame - 1) * CD_SECTORS_PER_MOVIE_FRAME);
}

/// Who shows a movie in the room sets the frame to begin with. On a screen of its own nobody does, and the
/// frame is that of the last movie.
void _chooseFirstFrame(s32 slot) {
    u16& frame = gCdCmdQueue.movieFrame;
    const s32 limit = streamGetFrameLimit(slot);
    if (streamFillsScreen() || frame == 0 || (limit && frame >= limit)) {
        frame = 1;
    }
}

/// False when there is nothing to play.
bool _beginMovie(CdCmdEntry& entry) {
    if (entry.cmd == CD_CMD_RESUME_MOVIE) {
        entry.cmd = CD_CMD_PLAY_MOVIE;
    } else {
        gMdecMovieInputSlot = gMdecMovieOutputSlot = 0;
        _chooseFirstFrame(entry.args.stream.slotIndex);
    }
    if (streamPrepareMoviePlayback(entry.args.stream.slotIndex)) {
        gCdCmdQueue.movieReady = gCdCmdQueue.movieFrameChanged = 1;
        return false;
    }
    gCdCmdQueue.continueMovie = 1;
    _pollMovie();
    gCdCmdQueue.step = MOVIE_PLAY;
    return true;
}

} // namespace

void cdcmd::handleFile() {
    while (_stepFile(head(), gCdCmdQueue.step)) {
    }
    if (gCdCmdQueue.imageDecodePending) {
        mdecStepImageDecode();
    }
}

void cdcmd::handleMount() {
    if (head().cmd == CD_CMD_WAIT_HEADER) {
        _stepHeader();
    } else {
        _stepMount(head(), gCdCmdQueue.step);
    }
}

void cdcmd::handleMovie() {
    if (gCdCmdQueue.step == MOVIE_BEGIN) {
        if (takeViewMovie(head().args.stream.slotIndex)) {
            cdCmdCompleteHeadRequest();
            return;
        }
        cdCmdSetBusy();
        const s32 drive = cdSyncPollCommand(0, 0);
        if (drive == CD_SYNC_PENDING) {
            return;
        }
        if (drive == CD_SYNC_DONE && !_beginMovie(head())) {
            cdCmdCompleteHeadRequest();
            return;
        }
    }
    if (_pollMovie()) {
        cdCmdCompleteHeadRequest();
    }
}
