// The queue of disc work: one request at a time, one step a frame, with cancel and suspend.
#include "main/disc/cdqueue_parts.h"

#include "main/disc/stream.h"
#include "main/frame/display.h"
#include "main/sound/sound.h"
#include "main/tasks/session.h"

#include <cstring>

/// Carries out the requests of the plaza, which is shown as a movie.
void meridanePlazaPollStreamCommands();

// readIdx and writeIdx run on as 16-bit counters and become slots only by the remainder of
// CD_CMD_SLOTS; when they are equal, the queue is empty. For the slots to run on across the wrap
// at 65536, CD_CMD_SLOTS must be a power of two.
CdCmdQueue gCdCmdQueue;

using namespace cdcmd;

namespace {

constexpr s32 NOTHING_STAGED = 0xFFFF;

// Kept in activeRequest.phase. Cleared state is normal dispatch, so clearing activeRequest also
// ends a cancel or a suspend.
enum Phase : s8 { PHASE_DISPATCH = 0, PHASE_CANCEL = 1, PHASE_SUSPEND = 2 };

u16 _gCdCmdIterator;
void (*_gWaitingCallback)();

bool _isEmpty() {
    return gCdCmdQueue.readIdx == gCdCmdQueue.writeIdx;
}

CdCmdEntry _makeEntry(s32 command, const FsFileLoadKey* fileKey, const void* commandArgs) {
    CdCmdEntry entry = {};
    entry.cmd = static_cast<u8>(command);
    if (commandArgs) {
        // Copies the whole size of args whatever the command needs, so the caller has to pass at
        // least that many bytes.
        std::memcpy(&entry.args, commandArgs, sizeof entry.args);
    }
    if (fileKey) {
        entry.stage = fileKey->stage;
        entry.fileGroup = fileKey->fileGroup;
        entry.fileIndex = fileKey->fileIndex;
    }
    return entry;
}

// Gives the slot, which cdCmdIsSlotEmpty accepts later to see whether the request is done.
s32 _post(const CdCmdEntry& entry) {
    CdCmdQueue& queue = gCdCmdQueue;
    if (static_cast<u16>(queue.writeIdx - queue.readIdx) == CD_CMD_SLOTS) {
        queue.step = 0; // it takes the place of the head
    }
    const s32 slot = queue.writeIdx++ % CD_CMD_SLOTS;
    queue.entries[slot] = entry;
    return slot;
}

void _handleHead() {
    switch (familyOf(head())) {
    case FILE:
        return handleFile();
    case MOUNT:
        return handleMount();
    case MOVIE:
        return handleMovie();
    case PLAZA:
        return meridanePlazaPollStreamCommands();
    case SCENE:
        return cdCmdHandleSceneAudio();
    default:
        break;
    }
    // Nobody would ever complete it.
    if (!_isEmpty()) {
        cdCmdCompleteHeadRequest();
    }
}

// --- Cancel and suspend

/// Stops the movie in `step` steps: its sound fades, then the stream ends. True once it has stopped.
bool _stopMovie(u16& step) {
    // The step belongs to the caller: cancel and suspend each keep their own, and both start it at
    // 0.
    enum : u16 { BEGIN, FADE, STOP };
    // An operation that the drive has begun is first carried on by its handler; the stop waits
    // until nothing is pending.
    if (gCdCmdQueue.cdOperationPending) {
        _handleHead();
        return false;
    }
    if (step == BEGIN) {
        step = gStreamMovieVolumeTableIndex ? FADE : STOP;
        if (step == FADE) {
            cdVolBeginFadeOut();
        }
    } else if (step == FADE) {
        if (!cdVolStepFadeOut()) {
            step = STOP;
        }
        // The movie is still served during the fade, so it can reach its end and leave the queue
        // here. The callers notice that by a changed readIdx.
        _handleHead();
    } else if (streamPollMovieStop(1)) {
        return true;
    } else {
        _handleHead();
    }
    return false;
}

void _cancelMovie() {
    const u16 request = gCdCmdQueue.readIdx;
    const bool isStopped = _stopMovie(gCdCmdQueue.cancelStep);
    if (isStopped) {
        gCdCmdQueue.movieFrameAvailable = 0;
        cdCmdCompleteHeadRequest();
    }
    // A movie that came to its end meanwhile has left the queue by itself.
    if (isStopped || gCdCmdQueue.readIdx != request) {
        gCdCmdQueue.activeRequest = {};
    }
}

// Also runs with an empty queue, because a scene's mode can be cancelled without a request. The
// completion then only resets the state and leaves readIdx alone.
void _cdCmdFinishSceneAudio() {
    CdCmdQueue& queue = gCdCmdQueue;
    queue.activeRequest = {};
    queue.replacementEntry.cmd = 0;
    queue.blockGamePause = 0;
    queue.sceneAudioMode = SCENE_AUDIO_NONE;
    queue.sceneResumeSector = 0;
    if (queue.sceneStream) {
        cdCmdResumeSceneSoundRequests(queue.sceneStream->data.scene.soundBankMask);
    }
    streamFinishScene();
    cdCmdCompleteHeadRequest();
}

// Takes one step a call: stop the sound, then load the waves found at the scene's resume offset,
// if it has one. With a start sector of 1000 and an offset of 50, they are asked for at 1050. A
// pending drive operation is served first.
void _cancelScene() {
    CdCmdQueue& queue = gCdCmdQueue;
    enum : u16 { BEGIN, SILENCE, LOAD_WAVES };
    if (queue.cdOperationPending) {
        cdCmdHandleSceneAudio();
        return;
    }
    if (queue.sceneAudioMode == SCENE_AUDIO_NONE) {
        _cdCmdFinishSceneAudio();
        return;
    }
    const StreamSlot* const scene = queue.sceneStream;
    switch (queue.cancelStep) {
    case BEGIN:
        if (gMcSaveData[0].state.demoScene) {
            sndEvtRequestScriptStart(0);
        }
        cdAudioCancel();
        queue.cancelStep = SILENCE;
        break;
    case SILENCE:
        cdAudioCancelAndWait();
        if (!scene || !scene->data.scene.resumeSectorOffset) {
            _cdCmdFinishSceneAudio();
            break;
        }
        queue.cancelStep = LOAD_WAVES;
        [[fallthrough]];
    // Reached by falling through in the frame of SILENCE, and again in each later one until the
    // waves are loaded.
    default:
        if (cdAudioLoadWaves(scene->startSector + scene->data.scene.resumeSectorOffset) == CD_WAVES_LOADED) {
            _cdCmdFinishSceneAudio();
        }
    }
}

bool _isMovie(Family family) {
    return family == 3 || family == 4 || family == MOVIE || family == PLAZA;
}

void _stepCancel() {
    // The family comes from the entry saved when the cancel was requested, not from the present
    // head.
    const Family family = familyOf(gCdCmdQueue.activeRequest.entry);
    if (_isMovie(family)) {
        _cancelMovie();
    } else if (family == SCENE) {
        _cancelScene();
    } else {
        // Files and mounts are carried out to their end.
        gCdCmdQueue.activeRequest.phase = PHASE_DISPATCH;
        // Such a scene never entered the queue, so no completed request would clear its mode.
        if (gCdCmdQueue.sceneAudioMode == SCENE_AUDIO_WITHOUT_STREAM) {
            gCdCmdQueue.sceneAudioMode = SCENE_AUDIO_NONE;
        }
    }
}

// Only movies are really suspended; anything else goes straight back to normal dispatch and is
// carried out.
void _stepSuspend() {
    CdCmdQueue& queue = gCdCmdQueue;
    if (!_isMovie(familyOf(queue.activeRequest.entry))) {
        queue.activeRequest.phase = PHASE_DISPATCH;
        queue.sceneAudioStarted = 0;
        return;
    }
    const u16 request = queue.readIdx;
    // The drive can't tell once it has stopped.
    if (const s32 sector = streamGetShownSector()) {
        // Noted anew in each frame of the stop, so the last sector other than 0 remains.
        queue.activeRequest.resumeSector = sector;
    }
    if (_stopMovie(queue.suspendResumeStep)) {
        queue.activeRequest.phase = PHASE_DISPATCH;
        queue.suspendResumeStep = 0;
        cdCmdClearBusy();
        // Requests that waited behind the movie are dropped as well. activeRequest keeps its entry
        // and sector, from which cdCmdResumeSuspendedMovie posts it again.
        std::memset(queue.entries, 0, sizeof queue.entries);
        queue.readIdx = queue.writeIdx = 0;
        queue.step = queue.cancelStep = 0;
    } else if (queue.readIdx != request) {
        // The movie ended by itself during the stop, so nothing is left to resume.
        queue.activeRequest = {};
        queue.suspendResumeStep = 0;
    }
}

// Only marks the cancel; cdCmdService carries it out. False when there is neither a request nor
// sound of a scene.
bool _startCancel() {
    CdCmdQueue& queue = gCdCmdQueue;
    if (head().cmd) {
        cdCmdSaveHeadRequest();
    } else if (queue.sceneAudioMode == SCENE_AUDIO_NONE) {
        return false;
    }
    queue.activeRequest.phase = PHASE_CANCEL;
    return true;
}

} // namespace

// --- Posting

s32 cdCmdEnqueue(s32 command, const FsFileLoadKey* fileKey, const void* commandArgs) {
    return _post(_makeEntry(command, fileKey, commandArgs));
}

// With a scene at the head the request is dropped, and the caller isn't told.
void cdCmdEnqueueUnlessSceneAudioPending(s32 command, const FsFileLoadKey* fileKey, const void* commandArgs) {
    if (familyOf(head()) != SCENE) {
        cdCmdEnqueue(command, fileKey, commandArgs);
    }
}

void cdCmdEnqueueAreaFile(u8 file, FsLoadMode loadMode) {
    const GameLocationKey& location = gGameSession->location;
    // In stage 0 nothing is posted.
    if (location.stage != 0) {
        const FsFileLoadKey key = {.fileIndex = file, .fileGroup = location.area, .stage = location.stage};
        const CdCmdFileLoadArgs args = {.fileIdHundreds = static_cast<u8>(gGameSession->spriteVariant),
                                        .loadMode = loadMode};
        cdCmdEnqueue(CD_CMD_LOAD_FILE, &key, &args);
    }
}

void cdCmdStageReplacement(s32 command, const FsFileLoadKey* fileKey, const void* commandArgs) {
    // There is room for one; staging again overwrites the one before.
    gCdCmdQueue.replacementEntry = _makeEntry(command, fileKey, commandArgs);
}

// Posts the staged request once: a second call without new staging gives NOTHING_STAGED.
s32 cdCmdCommitReplacement() {
    if (!gCdCmdQueue.replacementEntry.cmd) {
        return NOTHING_STAGED;
    }
    const s32 slot = _post(gCdCmdQueue.replacementEntry);
    gCdCmdQueue.replacementEntry = {};
    return slot;
}

s32 cdCmdSelectScene(s32 group, s32 streamId, s32 subId) {
    // Kept for the three functions that follow; a negative index means that there is no stream to
    // play.
    gCdCmdQueue.sceneSlotIndex = static_cast<s16>(streamSelectScene(group, streamId, subId, 0));
    return gCdCmdQueue.sceneSlotIndex;
}

void cdCmdEnqueueScenePlayback() {
    if (gCdCmdQueue.sceneSlotIndex < 0) {
        gCdCmdQueue.sceneAudioMode = SCENE_AUDIO_WITHOUT_STREAM;
        return;
    }
    const u8 args[4] = {static_cast<u8>(gCdCmdQueue.sceneSlotIndex)};
    cdCmdEnqueue(CD_CMD_SCENE_PLAY, nullptr, args);
    gCdCmdQueue.sceneAudioMode = SCENE_AUDIO_QUEUED;
}

void cdCmdEnqueueSceneAudioStart() {
    if (gCdCmdQueue.sceneSlotIndex >= 0) {
        const u8 args[4] = {static_cast<u8>(gCdCmdQueue.sceneSlotIndex)};
        cdCmdEnqueue(CD_CMD_SCENE_AUDIO, nullptr, args);
    }
}

void cdCmdStageSceneAudioStart() {
    if (gCdCmdQueue.sceneSlotIndex >= 0) {
        const u8 args[4] = {static_cast<u8>(gCdCmdQueue.sceneSlotIndex)};
        cdCmdStageReplacement(CD_CMD_SCENE_AUDIO, nullptr, args);
    }
}

// --- Tests

s32 cdCmdIsIdle() {
    // The phase counts too: a cancel or suspend under way isn't idle, even with an empty queue.
    return _isEmpty() && gCdCmdQueue.activeRequest.phase == PHASE_DISPATCH;
}

s32 cdCmdIsIdleOrSceneAudioPending() {
    return cdCmdIsIdle() || familyOf(head()) == SCENE;
}

s32 cdCmdIsSlotEmpty(s32 slot) {
    return gCdCmdQueue.entries[slot % CD_CMD_SLOTS].cmd == 0;
}

// True when nothing but scenes is queued and no cancel or suspend runs. A playing scene at the
// head gives way to other work by going to the tail: scene, file becomes file, scene. The answer
// is still false in that call, so the caller asks again.
s32 cdCmdPollBesideScene() {
    const CdCmdQueue& queue = gCdCmdQueue;
    bool hasOthers = false;
    for (u16 i = queue.readIdx; i != queue.writeIdx; i++) {
        hasOthers |= familyOf(queue.entries[i % CD_CMD_SLOTS]) != SCENE;
    }
    const bool isDispatching = queue.activeRequest.phase == PHASE_DISPATCH;
    if (hasOthers && isDispatching && head().cmd == CD_CMD_SCENE_PLAY) {
        // A copy, because completing the request clears the command in its slot.
        const CdCmdEntry scene = head();
        streamInterruptScene();
        cdCmdCompleteHeadRequest();
        _post(scene);
    }
    return !hasOthers && isDispatching;
}

void cdCmdResetEntryIterator() {
    _gCdCmdIterator = gCdCmdQueue.readIdx;
}

// There is one iterator for all callers, so cdCmdResetEntryIterator has to come first. It gives
// pointers into the queue itself, then null at the end.
CdCmdEntry* cdCmdNextQueuedEntry() {
    return _gCdCmdIterator == gCdCmdQueue.writeIdx ? nullptr
                                                   : &gCdCmdQueue.entries[_gCdCmdIterator++ % CD_CMD_SLOTS];
}

// --- Control

void cdCmdResetState() {
    gCdCmdQueue = {};
}

s32 cdCmdDropQueuedTail() {
    if (_isEmpty()) {
        return 1;
    }
    // Clears from the back, so the head keeps its progress. With readIdx 5 and writeIdx 8, entries
    // 7 and 6 go and writeIdx ends at 6.
    while (gCdCmdQueue.writeIdx != static_cast<u16>(gCdCmdQueue.readIdx + 1)) {
        gCdCmdQueue.entries[--gCdCmdQueue.writeIdx % CD_CMD_SLOTS] = {};
    }
    return 0;
}

// Gives 1 when a cancel was begun. Otherwise it ends the view movie and tells whether there was
// one.
s32 cdCmdRequestCancel() {
    if (_startCancel()) {
        return 1;
    }
    const bool hadMovie = gCdCmdQueue.viewMovie.isThere;
    cdCmdEndViewMovie();
    return hadMovie;
}

s32 cdCmdRequestSuspend() {
    // A cancel or suspend already under way is reported as begun and isn't started again.
    if (gCdCmdQueue.activeRequest.phase != PHASE_DISPATCH) {
        return 1;
    }
    if (!head().cmd || familyOf(head()) == SCENE) {
        return 0;
    }
    cdCmdSaveHeadRequest();
    // The sector is noted afresh while the movie stops. A plaza that was just being resumed keeps
    // its old one until then.
    if (head().cmd != CD_CMD_RESUME_PLAZA) {
        gCdCmdQueue.activeRequest.resumeSector = 0;
    }
    gCdCmdQueue.activeRequest.phase = PHASE_SUSPEND;
    return 1;
}

s32 cdCmdResumeSuspendedMovie() {
    CdCmdQueue& queue = gCdCmdQueue;
    if (familyOf(queue.activeRequest.entry) < MOVIE) {
        return returnViewMovie();
    }
    if (queue.suspendResumeStep == 0) {
        CdCmdEntry entry = queue.activeRequest.entry;
        // One that had shown no picture yet begins as it was asked to.
        if (queue.activeRequest.resumeSector) {
            entry.cmd = familyOf(entry) == MOVIE ? CD_CMD_RESUME_MOVIE : CD_CMD_RESUME_PLAZA;
        }
        queue.movieReady = 0;
        _post(entry);
        // Called until it gives 1. This step keeps later calls from posting the movie again; they
        // wait until it is ready, or until the queue is idle because it has gone.
        queue.suspendResumeStep = 1;
        return 0;
    }
    if (!queue.movieReady && !cdCmdIsIdle()) {
        return 0;
    }
    queue.activeRequest = {};
    queue.suspendResumeStep = 0;
    return 1;
}

void cdCmdCancelScene() {
    // A staged replacement mustn't be committed after the scene is cancelled.
    gCdCmdQueue.replacementEntry.cmd = 0;
    _startCancel();
    streamFinishScene();
}

void cdCmdCompleteHeadRequest() {
    CdCmdQueue& queue = gCdCmdQueue;
    cdCmdClearBusy();
    queue.step = queue.cancelStep = 0;
    queue.pausePlayClock = 0;
    queue.cdOperationPending = 0;
    if (!_isEmpty()) {
        // The command is cleared before the index moves on, since a slot with command 0 is what
        // counts as empty.
        head().cmd = 0;
        queue.readIdx++;
    }
}

void cdCmdSaveHeadRequest() {
    gCdCmdQueue.activeRequest.entry = head();
}

void cdCmdSetBusy() {
    // The display's value is written only on a change, so repeated calls don't touch it.
    if (!gCdCmdQueue.busy) {
        gCdCmdQueue.busy = 1;
        gDisplayState.cdBusy = 255;
    }
}

void cdCmdClearBusy() {
    if (gCdCmdQueue.busy) {
        gCdCmdQueue.busy = 0;
        gDisplayState.cdBusy = 0;
    }
}

// These fill rows of a table.
void cdCmdSceneControlNoOp() {}
void cdCmdSceneViewChangeNoOp() {}

void cdCmdSetWaitingCallback(void (*callback)()) {
    // Null switches it off.
    _gWaitingCallback = callback;
}

// A cancel or suspend takes the place of normal dispatch and calls the head's handler itself where
// needed. suspendNormalDispatch therefore holds back only the last case. The waiting callback runs
// after the step, and only during the boot load.
void cdCmdService() {
    serveViewMovie();
    switch (gCdCmdQueue.activeRequest.phase) {
    case PHASE_CANCEL:
        _stepCancel();
        break;
    case PHASE_SUSPEND:
        _stepSuspend();
        break;
    default:
        if (!gCdCmdQueue.suspendNormalDispatch) {
            _handleHead();
        }
    }
    if (gCdCmdQueue.bootLoadActive && _gWaitingCallback) {
        _gWaitingCallback();
    }
}
