// Reads files off the disc. The queue starts a read and polls gFsCdOperationStatus; the work is done in the
// drive's callbacks, sector by sector.
#include "main/disc/fs.h"

#include "main/disc/cdsync.h"
#include "main/disc/fs_read.h"
#include "main/disc/fs_sinks.h"
#include "main/flow/room_hooks.h"
#include "vantic/host_memory.h"
#include "vantic/kernel.h"
#include "vantic/libcd.h"

#include <cstdarg>
#include <cstdio>

volatile u8 gFsCdOperationStatus = FS_CD_COMPLETE;
bool gFsReadFailed;
s32 gFsNextReadSector;
s32 gFsCdErrorCount;
FsSectorBuffers gFsSectorBuffers;

namespace {

// Three seconds at 60 blanks a second.
constexpr s32 READ_TIMEOUT_BLANKS = 180;
constexpr s32 READ_ATTEMPTS = 10;
/// What the largest file could fill several times. A file without an end goes no further.
constexpr s32 FILE_SECTORS_MAX = 4 * HOST_RAM_BYTES / FS_SECTOR_BYTES;

bool _gFsReadingPayload; // false: the next sector begins a chunk
s32 _gFsFirstSector;
// The blank of the drive's last sign of life: a read's start, its accepted command or a sector.
// fsAbortTimedOutOperation() measures from it.
s32 gFsCdProgressVBlank;

char _gFsReadName[96] = "a file";
const char* _gFsFailure = "";
s32 _gFsFailedSector;
s32 _gFsFailures; // at that sector, one after another

// The callbacks are taken off before the pause, so that its completion isn't taken for that of a
// read. The status comes last, because the queue acts on it.
void _stopReading(u8 status) {
    fsClearCallbacks();
    CdControl(CdlPause, nullptr, nullptr);
    gFsCdOperationStatus = status;
}

// A failure at another sector starts the count at 1 again, so a read that gets further has all its
// attempts anew. Starting a read leaves the count alone; otherwise the limit would never be
// reached.
void _countFailure(const char* reason) {
    gFsCdErrorCount++;
    _gFsFailure = reason;
    _gFsFailures = gFsNextReadSector == _gFsFailedSector ? _gFsFailures + 1 : 1;
    _gFsFailedSector = gFsNextReadSector;
}

void _failRead(const char* reason) {
    _countFailure(reason);
    sndLoadTeardown();
    _stopReading(FS_CD_FAILED);
}

// Clears the settings that belong to one request, so that the next file isn't shifted or filtered
// by them. A read that was given up ends here too.
void _endFile() {
    _gFsPayloadPhase = FS_PHASE_SKIP;
    gFsImageHeaderYShiftRows = 0;
    gFsImageXPageOffset = 0;
    _gFsLoadBank = 0;
    gFsChunkLoadPolicy = FS_POLICY_NORMAL;
    _gFsFailures = 0;
    _stopReading(FS_CD_COMPLETE);
}

/// Brings the sector that the drive offers into the buffers. False when it isn't the one expected.
bool _takeSector() {
    // These 12 bytes come before the sector's data. CdGetSector() counts in words, so it takes 3
    // here and 512 for the data below, and each call goes on where the last one stopped.
    struct {
        u8 minute, second, sector, mode;
        u8 subHeader[8];
    } header;
    gFsCdProgressVBlank = VSync(-1);
    const CdlLOC* const position = reinterpret_cast<const CdlLOC*>(&header);
    if (!CdGetSector(&header, sizeof header / 4) || CdPosToInt(position) != gFsNextReadSector) {
        const char* const reason = "its sectors are out of order";
        const bool isSound = _gFsPayloadPhase == FS_PHASE_MUSIC || _gFsPayloadPhase == FS_PHASE_SOUND_FILE;
        // Within a chunk the same sector can be asked for again, and the decoders go on from
        // there; sound and a chunk's first sector fail the read instead. After nine failures at
        // one sector, 9 + 1 < 10 is false: the tenth goes to _failRead(), and fsRetryFailedRead()
        // gives up.
        if (_gFsReadingPayload && !isSound && _gFsFailures + 1 < READ_ATTEMPTS) {
            _countFailure(reason);
            _stopReading(FS_CD_RESUME_PAYLOAD);
        } else {
            _failRead(reason);
        }
        return false;
    }
    // The second buffer lies right behind the first, so the table stays in one piece behind its
    // chunk header.
    const bool isContinued = _gFsReadingPayload && _gFsPayloadPhase == FS_PHASE_PALETTE;
    CdGetSector(isContinued ? gFsSectorBuffers.clutContinuation : gFsSectorBuffers.sector.bytes,
                FS_SECTOR_BYTES / 4);
    return true;
}

/// A bundle replaces the caption files, and with them the text on the screen. After a movie in the midst of a
/// talk only the pictures come back: the bundle stays, and the talk can't end before.
bool _mustWaitForCaption() {
    const u8 type = gFsSectorBuffers.sector.chunk.header.type;
    return !_gFsReadingPayload && type == FS_CHUNK_BUNDLE && !fsPolicyEndsFile(type) && capIsBusy();
}

void _fsChunkReadyCallback(u8 interrupt, u8*) {
    if (interrupt == CdlDiskError) {
        _failRead("the disc can't be read");
        return;
    }
    if (interrupt != CdlDataReady || !_takeSector()) {
        return;
    }
    // The sector isn't used yet and gFsNextReadSector still names it, so the resumed read begins
    // with this same chunk.
    if (_mustWaitForCaption()) {
        _stopReading(FS_CD_RESUME_CHUNK);
        return;
    }
    const s32 sector = gFsNextReadSector;
    const char* fault = _gFsReadingPayload ? fsFeedChunk(sector) : fsBeginChunk(sector);
    if (!fault && sector - _gFsFirstSector >= FILE_SECTORS_MAX) {
        fault = "it has no end";
    }
    if (fault) {
        _failRead(fault);
        return;
    }
    gFsNextReadSector++;
    // The end sector is included: fsStartPayloadRead() from 100 to 102 takes three sectors.
    _gFsReadingPayload = sector != _gFsPayloadEndSector;
    if (!_gFsReadingPayload) {
        fsEndChunk();
        if (_gFsChunkEndMarker == FS_LAST_CHUNK) {
            _endFile();
        }
    }
}

// Runs once for each read command. Sectors are accepted only from here on, when the drive has
// taken the command.
void _fsReadNSyncCallback(u8 interrupt, u8*) {
    CdSyncCallback(nullptr);
    if (interrupt == CdlDiskError) {
        _failRead("the disc can't be read");
        return;
    }
    gFsCdProgressVBlank = VSync(-1);
    gFsCdErrorCount = 0;
    gFsCdOperationStatus = FS_CD_RUNNING;
    CdReadyCallback(_fsChunkReadyCallback);
}

/// Reads on from gFsNextReadSector.
void _startDrive(u8 status) {
    if (cdSyncHasDiscError()) {
        cdSyncWaitForReadableDisc(1);
    }
    gFsReadFailed = false;
    // Status and callbacks are set before the command is given, since _fsReadNSyncCallback() may
    // change them as soon as it is.
    gFsCdOperationStatus = status;
    gFsCdProgressVBlank = VSync(-1);
    CdReadyCallback(nullptr);
    CdSyncCallback(_fsReadNSyncCallback);
    CdlLOC position = {};
    CdIntToPos(gFsNextReadSector, &position);
    if (!CdControl(CdlReadN, &position.minute, nullptr)) {
        _failRead("the drive doesn't answer");
    }
}

} // namespace

void fsNameRead(const char* format, ...) {
    va_list arguments;
    va_start(arguments, format);
    std::vsnprintf(_gFsReadName, sizeof _gFsReadName, format, arguments);
    va_end(arguments);
}

void fsWarn(const char* format, ...) {
    char text[160];
    va_list arguments;
    va_start(arguments, format);
    std::vsnprintf(text, sizeof text, format, arguments);
    va_end(arguments);
    std::fprintf(stderr, "[fs] %s: %s\n", _gFsReadName, text);
}

void fsClearCallbacks() {
    CdSyncCallback(nullptr);
    CdReadyCallback(nullptr);
}

void _fsStartFileRead(s32 sector) {
    fsBeginFile();
    gFsNextReadSector = _gFsFirstSector = sector;
    _gFsReadingPayload = false;
    _startDrive(FS_CD_RUNNING);
}

// Sets by hand what a chunk's header would tell: the phase, the end and that no chunk follows.
void fsStartPayloadRead(s32 startSector, s32 endSector, void* destination, s32 payloadPhase) {
    fsBeginFile();
    gFsNextReadSector = _gFsFirstSector = startSector;
    _gFsReadingPayload = true;
    _gFsPayloadPhase = payloadPhase;
    _gFsPayloadEndSector = endSector;
    _gFsChunkEndMarker = FS_LAST_CHUNK;
    gFsPayloadWriteCursor = static_cast<u8*>(destination);
    if (payloadPhase == FS_PHASE_BACKGROUND) {
        mdecRequestImageVlcRebuild();
    }
    _startDrive(FS_CD_RUNNING);
}

void fsStartSoundBankRead(s32 sector) {
    sndLoadBeginSectorLoad();
    // This end is never reached: the size limit in _fsChunkReadyCallback() refuses that very
    // sector, so the file has to end by itself before.
    fsStartPayloadRead(sector, sector + FILE_SECTORS_MAX, nullptr, FS_PHASE_SOUND_FILE);
}

// Neither fsBeginFile() nor a new first sector here: the file goes on as it was, and its size
// limit still counts from its beginning. The status must be looked at before _startDrive()
// replaces it.
void fsResumeRequestedRead() {
    _gFsReadingPayload = gFsCdOperationStatus == FS_CD_RESUME_PAYLOAD;
    _startDrive(FS_CD_RESUME_ISSUED);
}

void fsAbortTimedOutOperation() {
    const bool isWaiting =
        gFsCdOperationStatus == FS_CD_RUNNING || gFsCdOperationStatus == FS_CD_RESUME_ISSUED;
    // A read that was stopped to be resumed isn't timed, so waiting for a caption can take as long
    // as it likes.
    if (isWaiting && VSync(-1) - gFsCdProgressVBlank > READ_TIMEOUT_BLANKS) {
        gFsCdProgressVBlank = VSync(-1);
        CdFlush();
        _failRead("the drive doesn't answer");
    }
}

void fsFailRequest() {
    gFsReadFailed = true;
    gFsCdOperationStatus = FS_CD_COMPLETE;
}

bool fsRetryFailedRead() {
    if (!cdSyncCanReadDisc()) {
        _gFsFailures = 0; // the image is out of reach: it may come back
        return true;
    }
    if (_gFsFailures < READ_ATTEMPTS) {
        return true;
    }
    fsWarn("%s (sector %d); given up", _gFsFailure, _gFsFailedSector);
    _endFile();
    fsFailRequest();
    return false;
}

const u8* fsGetChunkPayload() {
    return gFsSectorBuffers.sector.chunk.payload;
}
