// Plays movies: pictures come from the drive through its ring, sound by the drive itself. The sound is the
// clock: each picture is shown when its place on the disc is heard.
#include "main/disc/stream.h"

#include "main/disc/cdqueue.h"
#include "main/disc/cdsync.h"
#include "main/frame/display.h"
#include "main/frame/ordering_tables.h"
#include "main/pictures/mdec.h"
#include "main/tasks/session.h"
#include "port/hd/background.h"
#include "vantic/kernel.h"
#include "vantic/libcd.h"

#include <algorithm>
#include <cstring>

u8* gMdecMovieExpandedBuffers[2];
u8* gMdecMovieOutputBuffers[2];
s32 gMdecMovieInputSlot;
s32 gMdecMovieOutputSlot;
u8* gStreamMovieWorkspace;
u8* gStreamMovieBufferLayoutEnd;
s32 gStreamMovieWidthPixels;
s32 gStreamMovieHeightRows;
s32 gStreamMovieBackgroundPlayback;
s32 gStreamMovieReleasePauseOnStop = 1;
s32 gStreamMovieVolumeTableIndex;

// Each lays out the buffers for its stage's areas.
void meridaneStageSetupMovieBuffers(const GameLocationKey* location);
void mapSaltreachSetupMovieBuffers(const GameLocationKey* location);
void mapVerdanceSetupMovieBuffers(const GameLocationKey* location);

namespace {

constexpr s32 MACROBLOCK = 16;
constexpr s32 PIXELS_MAX = DISPLAY_WIDTH * 256;

constexpr u32 SECTOR_PICTURE_BYTES = 2016;
constexpr s32 RING_SLOT_BYTES = 2048;
constexpr s32 RING_SLOTS = 128;

alignas(16) u8 _gRing[RING_SLOTS * RING_SLOT_BYTES];
alignas(16) u16 _gStrips[PIXELS_MAX];
alignas(16) u16 _gPixels[PIXELS_MAX];

/// Whole sectors for the ring, with the sound among them left to the drive.
constexpr s32 MODE_PICTURES = CdlModeStream | CdlModeSpeed | CdlModeSize1;
constexpr s32 MODE_PICTURES_AND_SOUND = MODE_PICTURES | CdlModeRT;
/// Sound lies on every 32nd sector at least.
constexpr s32 SOUND_SEARCH_SECTORS = 32;

constexpr s32 BLANKS_PER_SILENT_FRAME = 4;
/// A picture that waited so long is shown without its sound.
constexpr s32 SOUND_LOST_BLANKS = 20;
/// Nothing more comes from the disc.
constexpr s32 DATA_END_BLANKS = 60;
/// How much more than one blank's sectors the drive reads a frame, so that a slow game finds the ring full.
/// It is a count and no time, for the sake of replays.
constexpr s32 PUMPS_PER_FRAME = 4;
constexpr s32 SKIPPED_FRAMES_MAX = 4;

enum MovieStep : s16 { MOVIE_STOPPED, MOVIE_BEGINNING, MOVIE_PLAYING };

enum class Preparation : u8 { None, Refused, Ready };

struct MoviePlayer {
    StreamSlot slot;
    Preparation preparation;
    bool keepsLastPicture;
    bool hasSound;
    volatile bool hasEnded; // the drive can't read on
    s32 firstSector;        // of frame 1

    u32* frame; // taken from the ring and not shown yet, or null
    u32 frameBytes;
    s32 frameNumber;
    s32 shownFrame; // 0 for none
    s32 shownAt;    // the blank
};
MoviePlayer _gPlayer;

/// The picture that is shown, and where: on the screen, or elsewhere in video memory as a texture.
struct {
    RECT rect;
    bool isOnScreen;
} _gPicture;

RECT _movieRect(const StreamSlot& slot) {
    const auto& movie = slot.data.movie;
    return {static_cast<s16>(movie.vramX), static_cast<s16>(movie.vramY), static_cast<s16>(movie.width),
            static_cast<s16>(movie.height)};
}

bool _fitsScreen(const RECT& rect) {
    return rect.x >= 0 && rect.y >= 0 && rect.x + rect.w <= DISPLAY_WIDTH &&
           rect.y + rect.h <= DISPLAY_HEIGHT;
}

bool _isFull(const RECT& rect) {
    return rect.w == DISPLAY_WIDTH && rect.h == DISPLAY_HEIGHT;
}

/// Pictures are decoded in full macroblocks.
s32 _decodedSize(s32 pixels) {
    return (pixels + MACROBLOCK - 1) / MACROBLOCK * MACROBLOCK;
}

bool _canBeShown(const RECT& rect) {
    return rect.w > 0 && rect.h > 0 && _decodedSize(rect.w) * _decodedSize(rect.h) <= PIXELS_MAX &&
           rect.x >= 0 && rect.y >= 0 && rect.x + rect.w <= VRAM_WIDTH && rect.y + rect.h <= VRAM_HEIGHT;
}

/// The areas tell with their layouts how the movie goes with the game, too. Its pictures are decoded in
/// memory of their own, which no layout can reach.
void _streamAssignMovieBuffers(const GameLocationKey* location) {
    gMdecMovieExpandedBuffers[0] = gMdecMovieExpandedBuffers[1] = gStreamMovieRingBuffer;
    gMdecMovieOutputBuffers[0] = gMdecMovieOutputBuffers[1] = gStreamMovieWorkspace;
    gStreamMovieBackgroundPlayback = 0;
    gStreamMovieReleasePauseOnStop = 1;
    using Setup = void (*)(const GameLocationKey*);
    constexpr s32 STAGES = 6;
    const Setup setups[STAGES] = {
        nullptr, meridaneStageSetupMovieBuffers, mapSaltreachSetupMovieBuffers, nullptr,
        nullptr, mapVerdanceSetupMovieBuffers};
    if (location->stage < STAGES && setups[location->stage]) {
        setups[location->stage](location);
    }
}

// --- The drive

bool _findSound(s32 sector) {
    constexpr u8 SUBMODE_AUDIO = 0x04;
    constexpr s32 SUBMODE = 6; // behind the sector's address
    u8 data[2340];
    for (s32 i = 0; i != SOUND_SEARCH_SECTORS; i++) {
        CdlLOC position = {};
        CdIntToPos(sector + i, &position);
        CdControl(CdlSetloc, &position.minute, nullptr);
        if (!CdRead(1, data, CdlModeSize1)) {
            return false;
        }
        if (data[SUBMODE] & SUBMODE_AUDIO) {
            return true;
        }
    }
    return false;
}

/// The ring takes sectors alone. The sound's end is no data, though it comes the same way.
void _movieReadyCallback(u8 interrupt, u8* result) {
    if (interrupt == CdlDataReady) {
        StCdInterrupt2(interrupt, result);
    } else if (interrupt == CdlDiskError) {
        _gPlayer.hasEnded = true;
    }
}

bool _startDrive(s32 sector) {
    MoviePlayer& player = _gPlayer;
    player.hasEnded = false;
    player.hasSound = _findSound(sector);
    player.frame = nullptr;
    player.shownFrame = 0;
    player.shownAt = VSync(-1);
    StSetRing(_gRing, RING_SLOTS);
    StSetStream(0, 1, 0, nullptr, nullptr);
    CdlLOC position = {};
    CdIntToPos(sector, &position);
    const bool isReading = CdControl(CdlSetloc, &position.minute, nullptr) &&
                           CdRead2(player.hasSound ? MODE_PICTURES_AND_SOUND : MODE_PICTURES);
    CdReadyCallback(_movieReadyCallback);
    return isReading;
}

void _stopDrive() {
    StUnSetRing();
    cdAudioCancel();
}

// --- Pictures

void _toRows(const RECT& rect) {
    const s32 rows = _decodedSize(rect.h);
    for (s32 y = 0; y != rect.h; y++) {
        for (s32 x = 0; x < rect.w; x += MACROBLOCK) {
            const u16* const strip = _gStrips + x * rows;
            std::memcpy(_gPixels + y * rect.w + x, strip + y * MACROBLOCK,
                        static_cast<size_t>(std::min<s32>(MACROBLOCK, rect.w - x)) * 2);
        }
    }
}

/// A display task that draws nothing but itself leaves the screen to the movie: it then flips the buffers on
/// its own, with each new picture.
bool _ownsScreen() {
    return gDisplayState.displayOwner && gDisplayState.control.flags.flipMode == DISPLAY_FLIP_TASK_ONLY;
}

void _showOnOwnScreen() {
    if (gDisplayState.mdecActive) {
        gDisplayState.frameBuffer ^= 1;
        displayBeginTaskOrderingTable();
    }
    gDisplayState.mdecActive = 1;
    const s16 row = gDisplayState.dispEnv[gDisplayState.frameBuffer].disp.y;
    RECT rect = _gPicture.rect;
    if (rect.w != DISPLAY_WIDTH || rect.h != DISPLAY_HEIGHT) {
        RECT screen = {0, row, DISPLAY_WIDTH, DISPLAY_HEIGHT};
        ClearImage(&screen, 0, 0, 0);
    }
    rect.y = static_cast<s16>(rect.y + row);
    LoadImage(&rect, _gPixels);
}

/// Counts the frames for the game, which follows the movie with its camera.
void _countFrame(s32 number) {
    CdCmdQueue& queue = gCdCmdQueue;
    const s32 limit = _gPlayer.slot.data.movie.frameLimit;
    queue.movieFrame = static_cast<u16>(number);
    queue.sceneFrame = static_cast<u16>(queue.reverseSceneFrames && limit ? limit + 1 - number : number);
    queue.movieFrameSubstep = 0;
    queue.movieFrameAvailable = queue.movieFrameChanged = queue.movieReady = 1;
}

void _showFrame() {
    MoviePlayer& player = _gPlayer;
    const RECT rect = _movieRect(player.slot);
    const bool isWhole =
        mdecDecodePicture(player.frame, player.frameBytes, rect.w, rect.h, MDEC_IMAGE_MODE_RGB16, _gStrips);
    if (isWhole) {
        _toRows(rect);
        _gPicture = {rect, _fitsScreen(rect)};
        if (!_gPicture.isOnScreen) {
            LoadImage(&rect, _gPixels);
        } else if (_ownsScreen()) {
            _showOnOwnScreen();
        }
    }
    player.shownFrame = player.frameNumber;
    player.shownAt = VSync(-1);
    _countFrame(player.frameNumber);
}

// --- Time

/// The frame that the movie has come to.
s32 _dueFrame() {
    const MoviePlayer& player = _gPlayer;
    const s32 waited = VSync(-1) - player.shownAt;
    if (!player.hasSound) {
        return player.shownFrame + waited / BLANKS_PER_SILENT_FRAME;
    }
    const s32 heard = (cdAudioGetSector() - player.firstSector) / CD_SECTORS_PER_MOVIE_FRAME;
    return waited < SOUND_LOST_BLANKS ? heard : std::max(heard, player.shownFrame + 1);
}

/// Takes the next frame from the ring, unless one is waiting. False while there is none.
bool _takeFrame() {
    struct Header {
        u16 status, type, sectorIndex, sectorCount;
        u32 frameNumber;
    };
    MoviePlayer& player = _gPlayer;
    u32* header = nullptr;
    if (!player.frame) {
        if (StGetNext(&player.frame, &header)) {
            player.frame = nullptr;
            return false;
        }
        const Header& first = *reinterpret_cast<const Header*>(header);
        player.frameBytes = first.sectorCount * SECTOR_PICTURE_BYTES;
        player.frameNumber = static_cast<s32>(first.frameNumber);
    }
    return true;
}

void _freeFrame() {
    StFreeRing(_gPlayer.frame);
    _gPlayer.frame = nullptr;
}

enum class Progress { Goes, Holds, AtEnd };

/// Shows the picture that is due; late ones are left out.
Progress _stepPictures() {
    MoviePlayer& player = _gPlayer;
    const s32 limit = player.slot.data.movie.frameLimit;
    const s32 due = _dueFrame();
    if (limit && player.shownFrame >= limit) {
        return due > limit ? Progress::AtEnd : Progress::Goes;
    }
    for (s32 skipped = 0; _takeFrame(); skipped++) {
        const bool isFirst = player.shownFrame == 0;
        if (!isFirst && player.frameNumber <= player.shownFrame) {
            return Progress::AtEnd; // another movie begins here
        }
        if (!isFirst && player.frameNumber > due) {
            return Progress::Goes;
        }
        // The drive plays sound by the sector, which may be longer than a frame.
        const bool isLate = !isFirst && player.frameNumber + 1 < due && player.frameNumber != limit;
        if (!isLate || skipped == SKIPPED_FRAMES_MAX) {
            _showFrame();
            _freeFrame();
            return gCdCmdQueue.continueMovie ? Progress::Goes : Progress::Holds;
        }
        _freeFrame();
    }
    return player.hasEnded || VSync(-1) - player.shownAt >= DATA_END_BLANKS ? Progress::AtEnd
                                                                            : Progress::Goes;
}

void _stop(bool keepsPicture) {
    _stopDrive();
    _gPlayer.preparation = Preparation::None;
    gCdCmdQueue.movieStep = MOVIE_STOPPED;
    gCdCmdQueue.movieFrameAvailable &= keepsPicture;
    gCdCmdQueue.movieReady = 1; // also for whoever waits for a movie that shows nothing
    gDisplayState.mdecActive = 0;
    gStreamMovieVolumeTableIndex = 0;
    if (gStreamMovieReleasePauseOnStop && !gStreamMovieBackgroundPlayback) {
        gCdCmdQueue.blockGamePause = 0;
    }
}

s32 _start(s32 sector) {
    CdCmdQueue& queue = gCdCmdQueue;
    queue.movieStep = MOVIE_BEGINNING;
    queue.movieReady = queue.movieAtEnd = 0;
    if (!gStreamMovieBackgroundPlayback) {
        queue.blockGamePause = 1;
    }
    cdVolReset();
    if (!_startDrive(sector)) {
        _stop(false);
        return 1;
    }
    return 0;
}

void _prepare(const StreamSlot& slot, bool keepsLastPicture) {
    MoviePlayer& player = _gPlayer;
    player.slot = slot;
    player.preparation = Preparation::Ready;
    player.keepsLastPicture = keepsLastPicture;
    const bool isInterleaved = slot.source.interSectorOffset && gStreamInterFile.startSector;
    player.firstSector =
        isInterleaved ? gStreamInterFile.startSector + slot.source.interSectorOffset : slot.startSector;
    gStreamMovieWidthPixels = slot.data.movie.width;
    gStreamMovieHeightRows = slot.data.movie.height;
    gStreamMovieVolumeTableIndex = slot.data.movie.volumeTableIndex;
    _streamAssignMovieBuffers(&gGameSession->location);
}

} // namespace

u8* gStreamMovieRingBuffer = _gRing;

void streamInitMoviePlayback(s32 slot) {
    streamPollMovieStop(1);
    const StreamSlot* const movie = streamGetSlot(slot);
    _gPlayer.preparation = Preparation::Refused;
    if (movie && movie->startSector && _canBeShown(_movieRect(*movie))) {
        _prepare(*movie, true);
    }
}

s32 streamPrepareMoviePlayback(s32 slot) {
    streamInitMoviePlayback(slot);
    _gPlayer.keepsLastPicture = false;
    return _gPlayer.preparation != Preparation::Ready;
}

s32 streamPrepareViewMovie(s32 slot) {
    streamInitMoviePlayback(slot);
    gStreamMovieBackgroundPlayback = 1;
    return _gPlayer.preparation != Preparation::Ready;
}

s32 streamPollMoviePlayback(s32 absolute, s32 offset) {
    MoviePlayer& player = _gPlayer;
    if (player.preparation != Preparation::Ready) {
        return player.preparation == Preparation::Refused;
    }
    if (gCdCmdQueue.movieStep == MOVIE_STOPPED) {
        return _start(absolute ? offset : player.firstSector + offset);
    }
    for (s32 i = 0; i != PUMPS_PER_FRAME; i++) {
        Vantic_CdPump();
    }
    gCdCmdQueue.movieFrameSubstep = 1;
    const Progress progress = _stepPictures();
    if (player.shownFrame) {
        gCdCmdQueue.movieStep = MOVIE_PLAYING;
    }
    if (progress == Progress::Goes) {
        return 0;
    }
    // On a screen of its own, nobody could end it but by skipping.
    const bool repeats = player.slot.data.movie.loopMode && player.shownFrame && !streamFillsScreen();
    if (progress == Progress::AtEnd && repeats) {
        _stopDrive();
        return _start(player.firstSector);
    }
    // Nothing follows the last frame, also when the movie was to hold there.
    const s32 limit = player.slot.data.movie.frameLimit;
    gCdCmdQueue.movieAtEnd = progress == Progress::AtEnd || (limit && player.shownFrame >= limit);
    _stop(player.keepsLastPicture);
    return 1;
}

s32 streamPollMovieStop(s32) {
    if (gCdCmdQueue.movieStep != MOVIE_STOPPED) {
        _stop(true);
    }
    return 1;
}

void streamPresentMovieFrame() {
    const CdCmdQueue& queue = gCdCmdQueue;
    if (!queue.movieFrameAvailable || queue.suppressMoviePresentation || !_gPicture.isOnScreen) {
        return;
    }
    DRAWENV buffer;
    GetDrawEnv(&buffer);
    RECT rect = _gPicture.rect;
    rect.y = static_cast<s16>(rect.y + buffer.clip.y);
    LoadImage(&rect, _gPixels);
    // Also while the movie rests: its picture is still there.
    const RECT& part = _gPicture.rect;
    if (!_isFull(part)) {
        cyBackgroundPresentMovie(buffer.clip.y, part.x, part.y, part.w, part.h);
    }
}

s32 streamGetShownSector() {
    const MoviePlayer& player = _gPlayer;
    return gCdCmdQueue.movieStep != MOVIE_STOPPED && player.shownFrame
               ? player.firstSector + (player.shownFrame - 1) * CD_SECTORS_PER_MOVIE_FRAME
               : 0;
}

bool streamFillsScreen() {
    return gCdCmdQueue.movieOwnsScreen || _ownsScreen();
}

s32 streamGetPartialMovieRect(RECT* rect) {
    const RECT movie = _movieRect(_gPlayer.slot);
    if (gCdCmdQueue.movieStep == MOVIE_STOPPED || movie.w == 0 || movie.h == 0 || _isFull(movie) ||
        !_fitsScreen(movie)) {
        return 0;
    }
    *rect = movie;
    return 1;
}
