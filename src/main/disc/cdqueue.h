// The queue of disc work: file loads, stage mounts, movies and scenes, one request at a time.
#pragma once

#include "main/disc/fs.h"
#include "vantic/types.h"

struct CdCmdFileLoadArgs {
    u8 fileIdHundreds;
    s8 loadMode;
    s8 imageXPageOffset;
    s8 imageYOffset;
};

struct CdCmdEntry {
    union {
        u8 bytes[4];
        CdCmdFileLoadArgs file;
        struct {
            s8 slotIndex;
            u8 sectorOffsetHigh;
            u8 sectorOffsetLow;
        } stream;
    } args;
    u8 cmd; // 0 for an empty slot; the high nibble is the family
    u8 stage;
    u8 fileGroup;
    u8 fileIndex;
};
static_assert(sizeof(CdCmdEntry) == 8);

enum CdCommand : u8 {
    CD_CMD_LOAD_FILE = 0x21,
    CD_CMD_MOUNT_STAGE = 0x54,
    CD_CMD_WAIT_HEADER = 0x55,
    CD_CMD_PLAY_MOVIE = 0x61,
    CD_CMD_RESUME_MOVIE = 0x62,
    CD_CMD_RESUME_PLAZA = 0x73,
    CD_CMD_SCENE_PLAY = 0x81,
    CD_CMD_SCENE_AUDIO = 0x82,
};

constexpr s32 CD_CMD_SLOTS = 8;
constexpr s32 CD_SECTORS_PER_MOVIE_FRAME = 10;

struct CdCmdActiveRequest {
    CdCmdEntry entry;
    s32 resumeSector;
    s8 phase; // 0 dispatch, 1 cancel, 2 suspend
};

/// A movie that repeats in its view, such as a fountain's water. It never ends, so it is no request: it plays
/// while nothing else is asked of the disc, and the queue counts as idle.
struct CdViewMovie {
    bool isThere, isPlaying;
    bool returns; // a mode waits for its picture before it gives the screen back
    u8 slot;
    u16 frame; // counted from 1
};

constexpr u8 CD_IMAGE_IDLE = 0xFF;

enum CdSceneAudioMode : s16 {
    SCENE_AUDIO_NONE = 0,
    SCENE_AUDIO_WITHOUT_STREAM = 1,
    SCENE_AUDIO_QUEUED = 2,
};

struct CdCmdQueue {
    CdCmdEntry entries[CD_CMD_SLOTS];
    CdCmdActiveRequest activeRequest;
    CdCmdEntry replacementEntry;
    CdViewMovie viewMovie;

    // Scene playback
    StreamSlot* sceneStream;
    u8* decodeBuffer;
    u32 decodeBufferBytes;
    u16* vlcTable;
    u8* timingBuffer;
    u8* timingCursor;

    u16 writeIdx, readIdx; // modulo CD_CMD_SLOTS
    u16 step;              // of the head request's handler
    u16 suspendResumeStep, cancelStep;

    // Movies, shared with the player
    u16 movieFrame; // counted from 1
    u16 continueMovie, movieFrameAvailable, movieReady;
    u16 movieAtEnd, movieFrameSubstep;
    s16 movieStep;       // 1 to 5 while one plays
    u16 movieOwnsScreen; // the room has lent it its memory

    u8 imageLoadStatus; // CD_IMAGE_IDLE: no picture is being decoded
    u16 imageDecodePending;
    u8 imageMdecMode; // 2 sets the mask bit

    s16 sceneAudioMode; // a CdSceneAudioMode
    u16 sceneAudioStarted;
    s16 blockGamePause;
    s16 sceneSlotIndex;
    s32 sceneResumeSector; // where its sound was interrupted, or 0
    u16 vlcTableBuilt;
    u16 sceneFrame, sceneEnded;
    u16 reverseSceneFrames;
    u16 paceToSceneTiming, timingElapsedLines;
    s16 plazaStreamSubId;

    u16 pausePlayClock;
    u16 releasePauseBlockAfterFade;
    u16 bootLoadActive;
    u16 diskRecoveryStep, syncRecoveryStep, seekStep, pauseStep;
    s16 cdOperationPending;
    s16 busy;

    // The console's own. Nothing here turns these on, so what they lead to never happens:
    u16 sceneBuffersNeeded, sceneVlcTableMode, scenePayloadAvailable, scenePayloadLoading;
    u16 suspendNormalDispatch, suppressMoviePresentation;
    // and nothing reads these.
    u16 diskError, pauseRetryCount;
    u16 movieFrameChanged, movieIsBesideGame, movieVramStaging;
    s16 movieStagingX, movieStagingY;
};
extern CdCmdQueue gCdCmdQueue;

/// Gives the slot; test it with cdCmdIsSlotEmpty(). `commandArgs` points to four bytes, also where a command
/// needs but one. A null key or null arguments read as zeros.
s32 cdCmdEnqueue(s32 command, const FsFileLoadKey* fileKey, const void* commandArgs);
void cdCmdEnqueueUnlessSceneAudioPending(s32 command, const FsFileLoadKey* fileKey, const void* commandArgs);
/// A file of the session's area: 0 holds its pictures, the others the views. The title has none.
void cdCmdEnqueueAreaFile(u8 file, FsLoadMode loadMode);
void cdCmdStageReplacement(s32 command, const FsFileLoadKey* fileKey, const void* commandArgs);
s32 cdCmdCommitReplacement();
s32 cdCmdSelectScene(s32 group, s32 streamId, s32 subId);
void cdCmdEnqueueScenePlayback();
void cdCmdEnqueueSceneAudioStart();
void cdCmdStageSceneAudioStart();

s32 cdCmdIsIdle();
s32 cdCmdIsIdleOrSceneAudioPending();
s32 cdCmdIsSlotEmpty(s32 slot);
/// 1 once nothing but a scene's sound is left in the queue. What stands behind the sound is carried out
/// first; then the sound goes on from where it was.
s32 cdCmdPollBesideScene();
void cdCmdResetEntryIterator();
CdCmdEntry* cdCmdNextQueuedEntry();

void cdCmdResetState();
s32 cdCmdDropQueuedTail();
s32 cdCmdRequestCancel();
s32 cdCmdRequestSuspend();
s32 cdCmdResumeSuspendedMovie();
void cdCmdCancelScene();
void cdCmdCompleteHeadRequest();
void cdCmdSaveHeadRequest();
void cdCmdSetBusy();
void cdCmdClearBusy();
void cdCmdSceneControlNoOp();
void cdCmdSceneViewChangeNoOp();

/// One step of the head request; the frame loop calls it once a frame.
void cdCmdService();
/// Called at the end of each step while gCdCmdQueue.bootLoadActive is set: it shows that the disc works.
void cdCmdSetWaitingCallback(void (*callback)());

/// Takes what a view's movie and scene need from the heap; gives the movie's workspace, or null.
void* cdCmdReservePlaybackBuffers();
void cdCmdSelectMovieWorkspace();
s32 cdCmdPrepareViewMovie();
/// Plays the movie of the session's view, if it has one.
void cdCmdPlayViewMovie();
/// Ends the one that repeats, with its picture.
void cdCmdEndViewMovie();
s32 cdCmdEnsurePlaybackBuffers();
/// Kind is the hundreds digit of the file; profiles 0 to 2 are picture slots, 3 is plain.
s32 cdCmdEnqueueDisplayResource(s32 kind, s32 index, s32 profile);
