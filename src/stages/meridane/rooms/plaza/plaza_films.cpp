// Plays the plaza's films on the disc's queue, and moves the room's camera with them.
#include "stages/meridane/rooms/plaza/plaza_films.h"

#include "gameplay/areas/disc_list.h"
#include "gameplay/views/view.h"
#include "main/disc/cdqueue.h"
#include "main/disc/cdsync.h"
#include "main/disc/stream.h"
#include "main/tasks/session.h"
#include "port/assets/asset_rows.h"

#include <algorithm>

using namespace plaza;

namespace {

// --- Two cameras for each frame

ViewCamera _gTraversalCameraSamples[800], _gHelicopterWreckCameraSamples[240],
    _gOfficersTalkCameraSamples[300], _gEntranceOfficerTalkCameraSamples[32],
    _gEnteringTowerCameraSamples[100];
CY_ARRAY("rooms/meridane/plaza/traversal_camera_path", _gTraversalCameraSamples);
CY_ARRAY("rooms/meridane/plaza/helicopter_wreck_camera_path", _gHelicopterWreckCameraSamples);
CY_ARRAY("rooms/meridane/plaza/officers_talk_camera_path", _gOfficersTalkCameraSamples);
CY_ARRAY("rooms/meridane/plaza/entrance_officer_talk_camera_path", _gEntranceOfficerTalkCameraSamples);
CY_ARRAY("rooms/meridane/plaza/entering_tower_camera_path", _gEnteringTowerCameraSamples);

// Indexed by PlazaFilm, so the order must follow that enum. Both directions of the walk share one
// path, which _cameraNumber reads forwards or backwards.
ViewCamera* const _gCameras[PLAZA_FILMS] = {
    _gTraversalCameraSamples,    _gTraversalCameraSamples,           _gHelicopterWreckCameraSamples,
    _gOfficersTalkCameraSamples, _gEntranceOfficerTalkCameraSamples, _gEnteringTowerCameraSamples,
};

/// Films of the scenes are one camera ahead.
s32 _cameraNumber(PlazaFilm film) {
    const CdCmdQueue& queue = gCdCmdQueue;
    // Frames count from 1 and have two cameras each, so frame 10 begins at 18. With a substep of 1
    // the walk takes 19 forwards and 17 backwards.
    const s32 first = 2 * (queue.sceneFrame - 1), further = queue.movieFrameSubstep;
    if (plazaIsWalk(film)) {
        return queue.reverseSceneFrames ? first - further : first + further;
    }
    // Until the film has begun its first camera holds. Frame 1 goes from 0 to 1 once movieReady is
    // set.
    return queue.movieReady ? first + 1 + further : first;
}

// --- The disc's queue

enum PlazaCommand : u8 {
    // The poll accepts everything from PLAY_FROM to RESUME, so these values must stay together and
    // in this order.
    PLAY_FROM = 0x71,
    PLAY_ANEW = 0x72, // and no older picture is decoded any more
    RESUME = CD_CMD_RESUME_PLAZA,
};

s16 _slotOf(PlazaFilm film) {
    return streamFindMovieSlot(&gGameSession->location, film, 0);
}

void _enqueue(PlazaCommand command, PlazaFilm film, s32 frame) {
    // Frame 1 lies at sector 0, so the frame must not be below 1. The offset travels in two bytes,
    // high one first, and _poll joins them to an s16, which limits it to 32767.
    const u32 sector = static_cast<u32>((frame - 1) * CD_SECTORS_PER_MOVIE_FRAME);
    const u8 args[4] = {static_cast<u8>(_slotOf(film)), static_cast<u8>(sector >> 8),
                        static_cast<u8>(sector)};
    gCdCmdQueue.plazaStreamSubId = film;
    gCdCmdQueue.movieReady = 0; // the last one has left it
    cdCmdEnqueue(command, nullptr, args);
}

void _show(PlazaFilm film, bool goesOn) {
    // Both counters and the direction are set back before the command is queued, so that
    // followFilm starts at the film's first camera. playFilm leaves them to its caller.
    gCdCmdQueue.sceneFrame = gCdCmdQueue.movieFrame = 1;
    gCdCmdQueue.reverseSceneFrames = 0;
    gCdCmdQueue.continueMovie = goesOn;
    _enqueue(PLAY_ANEW, film, 1);
}

s32 _poll(const CdCmdEntry& request) {
    // A resumed film goes on from the sector kept in the active request and doesn't use this
    // offset.
    const auto& place = request.args.stream;
    return request.cmd == RESUME ? streamPollMoviePlayback(1, gCdCmdQueue.activeRequest.resumeSector)
                                 : streamPollMoviePlayback(0, static_cast<s16>(place.sectorOffsetHigh << 8 |
                                                                               place.sectorOffsetLow));
}

} // namespace

// Works on the command at the head of the queue, one step in each call: BEGIN waits for the drive
// and sets up playback, PLAY asks until the film reports that it is done. Other commands and later
// steps are left untouched.
void meridanePlazaPollStreamCommands() {
    enum : u16 { BEGIN, PLAY };
    CdCmdQueue& queue = gCdCmdQueue;
    CdCmdEntry& request = queue.entries[queue.readIdx % CD_CMD_SLOTS];
    if (request.cmd < PLAY_FROM || request.cmd > RESUME || queue.step > PLAY) {
        return;
    }
    if (queue.step == BEGIN) {
        const s32 drive = cdSyncPollCommand(0, 0);
        if (drive == CD_SYNC_PENDING) {
            return;
        }
        if (drive == CD_SYNC_DONE || drive == CD_SYNC_OTHER) {
            // The picture slots are reset once, then the request turns into PLAY_FROM, and from
            // there both commands run alike.
            if (request.cmd == PLAY_ANEW) {
                gMdecMovieInputSlot = gMdecMovieOutputSlot = 0;
                request.cmd = PLAY_FROM;
            }
            streamInitMoviePlayback(request.args.stream.slotIndex);
            _poll(request);
            queue.step = PLAY;
        }
    }
    if (_poll(request)) {
        queue.movieReady = 1; // also for who waits for a film that the disc doesn't have
        cdCmdCompleteHeadRequest();
    }
}

s32 plaza::filmFrames(PlazaFilm film) {
    return streamGetFrameLimit(_slotOf(film));
}

void plaza::playFilm(PlazaFilm film, s32 frame) {
    gCdCmdQueue.continueMovie = 1;
    _enqueue(PLAY_FROM, film, frame);
}

void plaza::showFilm(PlazaFilm film) {
    _show(film, true);
}

void plaza::showFilmStill(PlazaFilm film) {
    _show(film, false);
}

bool plaza::hasFilmBegun() {
    // With an idle queue no command is left that could still set movieReady, so waiting on would
    // have no end.
    return gCdCmdQueue.movieReady || cdCmdIsIdle();
}

void plaza::followFilm(PlazaFilm film) {
    const s32 cameras = static_cast<s32>(discArrayCount(_gCameras[film], sizeof(ViewCamera)));
    // Without cameras the view stays as it is, and std::clamp is spared an upper bound of -1.
    if (cameras) {
        // The walk backwards can ask for -1, at frame 1 with a substep of 1, and gets camera 0.
        // Past the end the last camera holds.
        viewApplyCamera(&_gCameras[film][std::clamp(_cameraNumber(film), 0, cameras - 1)]);
    }
}
