// Streamed scenes: the sound of a cutscene, played from the disc beside the game. Scripts take their cues
// from captions and not from the stream, so a scene whose sound is missing plays all the same.
#include "main/disc/cdqueue_parts.h"
#include "main/disc/cdsync.h"
#include "main/disc/stream.h"
#include "main/memory/random.h"
#include "vantic/libcd.h"
#include "vantic/os.h"

#include <utility>

namespace {

enum SceneStep : u16 { SCENE_BEGIN, SCENE_PLAY };

/// A scene leaves the game's random numbers as they were before it.
struct {
    bool isSaved;
    u32 game, library;
} _gRandomBefore;

void _beginScene() {
    if (!_gRandomBefore.isSaved) {
        _gRandomBefore = {true, gRandomLcgState, Vantic_RandState()};
    }
    gCdCmdQueue.sceneEnded = 0;
}

/// Where the sound ends: at the waves behind it, or where another stream begins. 0 when nothing follows.
s32 _endSector(const StreamSlot& scene) {
    if (scene.data.scene.resumeSectorOffset) {
        return scene.startSector + scene.data.scene.resumeSectorOffset;
    }
    s32 end = 0;
    const StreamSlot* other;
    for (s32 i = 0; (other = streamGetSlot(i)); i++) {
        if (other->startSector > scene.startSector && (end == 0 || other->startSector < end)) {
            end = other->startSector;
        }
    }
    return end;
}

void _completeScene() {
    gCdCmdQueue.sceneAudioStarted = 0;
    gCdCmdQueue.blockGamePause = 0;
    gCdCmdQueue.sceneAudioMode = SCENE_AUDIO_NONE;
    cdCmdCompleteHeadRequest();
}

/// Brings the drive to the scene, so that it can begin on its cue.
void _seek(const StreamSlot& scene) {
    _beginScene();
    CdlLOC position = {};
    CdIntToPos(scene.startSector, &position);
    if (!cdSyncHasDisc() || cdSyncPollLogicalSeek(&position)) {
        cdCmdCompleteHeadRequest();
    }
}

void _play(const StreamSlot& scene) {
    CdCmdQueue& queue = gCdCmdQueue;
    // The voice can't stand still with the game.
    queue.blockGamePause = 1;
    if (queue.step == SCENE_BEGIN) {
        s32 sector = std::exchange(queue.sceneResumeSector, 0);
        if (!sector) {
            _beginScene();
            sector = scene.startSector;
        }
        if (queue.sceneEnded || !cdAudioPlay(sector)) {
            cdAudioCancel();
            _completeScene();
            return;
        }
        queue.sceneAudioStarted = 1;
        queue.step = SCENE_PLAY;
        return;
    }
    const s32 end = _endSector(scene);
    if (queue.sceneEnded || !cdAudioIsPlaying() || (end && cdAudioGetSector() >= end)) {
        cdAudioCancel();
        _completeScene();
    }
}

} // namespace

void cdCmdHandleSceneAudio() {
    const CdCmdEntry& request = cdcmd::head();
    const StreamSlot* const scene = streamGetSlot(request.args.bytes[0]);
    if (!scene || !scene->startSector) {
        _completeScene();
    } else if (request.cmd == CD_CMD_SCENE_AUDIO) {
        _seek(*scene);
    } else {
        _play(*scene);
    }
}

void streamInterruptScene() {
    if (gCdCmdQueue.step == SCENE_PLAY) {
        gCdCmdQueue.sceneResumeSector = cdAudioGetSector();
        cdAudioCancel();
    }
}

void streamFinishScene() {
    CdCmdQueue& queue = gCdCmdQueue;
    queue.imageLoadStatus = CD_IMAGE_IDLE;
    queue.sceneEnded = 1; // the sound ends with the next step of its request
    queue.sceneAudioStarted = 0;
    if (queue.sceneAudioMode == SCENE_AUDIO_WITHOUT_STREAM) {
        queue.sceneAudioMode = SCENE_AUDIO_NONE;
    }
    queue.scenePayloadAvailable = queue.scenePayloadLoading = 0;
    queue.paceToSceneTiming = 0;
    if (_gRandomBefore.isSaved) {
        gRandomLcgState = _gRandomBefore.game;
        Vantic_Srand(_gRandomBefore.library);
        _gRandomBefore.isSaved = false;
    }
}

// A scene's sound takes no bank away, so there is none to give back.
void cdCmdResumeSceneSoundRequests(s32) {}

// Only the sound is played: what else a scene has on the disc is not loaded.
void streamSetExternalScenePayloadBuffer(void*) {}
