// Finds the archives in the disc's root directory, when the program starts and after each change of the disc.
#include "main/disc/cdsync.h"
#include "main/disc/fs_read.h"
#include "main/frame/display.h"
#include "main/tasks/session.h"
#include "port/start/host.h"
#include "vantic/kernel.h"
#include "vantic/libcd.h"

#include <algorithm>
#include <cstring>
#include <iterator>
#include <string_view>

// Reads one sector of the disc's root directory and notes where the files it knows start, with 0
// for those not found. fsScanIsoDirectory drives this: the directory fills the tables and gives
// the disc number, at boot the startup picture follows, and last the read of STAGE0.HED begins.
// The queries at the end look only into these tables, so they answer for the last directory that
// could be read.
s32 gFsStageCdfBaseSectors[6];
s32 _gFsStage0HeaderSector;
StreamInterFile gStreamInterFile;

namespace {

constexpr s32 SCAN_ATTEMPTS = 10;
constexpr s32 STARTUP_IMAGE_SECTORS = 16;

s32 _gFsStartupImageSector;

constexpr u32 RECORD_SECTOR = 2;
constexpr u32 RECORD_NAME = 33;

void _readRecord(const u8* record, u32 length) {
    // Runs to the record's end and so takes in the version and padding behind the name. The tests
    // below therefore compare a prefix or four characters from the dot.
    const std::string_view name(reinterpret_cast<const char*>(record + RECORD_NAME), length - RECORD_NAME);
    const size_t dot = name.find('.');
    if (dot == name.npos || dot == 0) {
        return;
    }
    s32 sector;
    std::memcpy(&sector, record + RECORD_SECTOR, sizeof sector);
    const std::string_view extension = name.substr(dot, 4);
    // "STAGE4.CDF" gives 4. Characters below '0' wrap round to a huge number, so the one bound
    // check rejects them, too.
    const u32 stage = static_cast<u32>(name[dot - 1] - '0');
    if (extension == ".CDF" && stage < std::size(gFsStageCdfBaseSectors)) {
        gFsStageCdfBaseSectors[stage] = sector;
    } else if (extension == ".STR") {
        gStreamInterFile.startSector = sector;
    } else if (name.starts_with("STAGE0.HED")) {
        _gFsStage0HeaderSector = sector;
    } else if (name.starts_with("INIT.BS")) {
        _gFsStartupImageSector = sector;
    }
}

void _walkDirectory(const u8* sector) {
    for (u32 at = 0; at < FS_SECTOR_BYTES;) {
        const u32 length = sector[at];
        const bool isSkipped = length == 48 || length == 50 || length == 52 || length == 54;
        const bool isFile = length == 56 || length == 58 || length == 60 || length == 62;
        // A length of 0, as behind the last record, ends the walk here; it would otherwise never
        // move on.
        if ((!isSkipped && !isFile) || at + length > FS_SECTOR_BYTES) {
            return;
        }
        if (isFile) {
            _readRecord(sector + at, length);
        }
        at += length;
    }
}

bool _readDirectorySector(s32 sector, u8* data) {
    CdlLOC position = {};
    CdIntToPos(sector, &position);
    return CdControl(CdlSetloc, &position.minute, nullptr) && CdRead(1, data, CdlModeSpeed);
}

bool _readDirectory() {
    u8 sector[FS_SECTOR_BYTES];
    if (!_readDirectorySector(22, sector)) {
        return false;
    }
    // A directory begins with the record for itself, here 48 bytes without extended attributes. If
    // sector 22 does not, sector 20 is taken instead.
    if ((sector[0] != 48 || sector[1] != 0) && !_readDirectorySector(20, sector)) {
        return false;
    }
    // Cleared only after a successful read, so a failed attempt keeps the earlier results. Files
    // that the new disc lacks stay at 0.
    std::fill(std::begin(gFsStageCdfBaseSectors), std::end(gFsStageCdfBaseSectors), 0);
    gStreamInterFile = {};
    _gFsStage0HeaderSector = 0;
    _gFsStartupImageSector = 0;
    _walkDirectory(sector);
    const s32* const stages = gFsStageCdfBaseSectors;
    gGameMainPersistentState.discNumber = stages[1] || stages[2] ? 1 : stages[4] || stages[5] ? 2 : 0;
    return true;
}

/// Runs the read that was started until it is over. False when it failed.
bool _finishRead() {
    while (gFsCdOperationStatus != FS_CD_COMPLETE && gFsCdOperationStatus != FS_CD_FAILED) {
        if (gFsCdOperationStatus != FS_CD_RUNNING && gFsCdOperationStatus != FS_CD_RESUME_ISSUED) {
            fsResumeRequestedRead();
        }
        VSync(0);
        fsAbortTimedOutOperation();
    }
    return gFsCdOperationStatus == FS_CD_COMPLETE;
}

void _loadStartupImage() {
    fsNameRead("INIT.BS");
    if (!_gFsStartupImageSector) {
        fsWarn("missing");
        return;
    }
    do {
        // The last sector counts, too: a picture at 100 is read from 100 to 115.
        fsStartPayloadRead(_gFsStartupImageSector, _gFsStartupImageSector + STARTUP_IMAGE_SECTORS - 1,
                           nullptr, FS_PHASE_BACKGROUND);
    } while (!_finishRead() && fsRetryFailedRead());
}

} // namespace

void fsScanIsoDirectory(s32 bootMode) {
    if (!cdSyncHasDisc()) {
        gFsCdOperationStatus = FS_CD_COMPLETE;
        return;
    }
    fsNameRead("the root directory");
    // At most 11 reads, with a wait after each of the first 10 failures.
    for (s32 attempt = 0; !_readDirectory() && attempt != SCAN_ATTEMPTS; attempt++) {
        cdSyncWaitForReadableDisc(1);
    }
    if (bootMode) {
        _loadStartupImage();
    }
    if (_gFsStage0HeaderSector) {
        fsStartStage0HeaderRead();
        return;
    }
    fsNameRead("STAGE0.HED");
    fsWarn("missing");
    if (bootMode) {
        fsEndWithoutFile("STAGE0.HED");
    }
    // Undoes the number that the archives may have given in _readDirectory.
    gGameMainPersistentState.discNumber = 0;
    fsFailRequest();
}

void fsEndWithoutFile(const char* name) {
    constexpr s32 EXIT_ERROR = 2;
    if (cdSyncHasDisc()) {
        cyHostReportDamagedDisc(name);
        cyHostShutdown(EXIT_ERROR);
    }
}

s32 fsIsStageCdfAvailable(u32 stageIndex) {
    return stageIndex < std::size(gFsStageCdfBaseSectors) && gFsStageCdfBaseSectors[stageIndex];
}

// 0 means that no change is needed, but also that the stage, such as 0 or 3, belongs to neither
// disc alone.
s32 fsGetRequiredStageDisc() {
    const u32 stage = gGameSession->location.stage;
    if (fsIsStageCdfAvailable(stage)) {
        return 0;
    }
    return stage == 1 || stage == 2 ? 1 : stage == 4 || stage == 5 ? 2 : 0;
}
