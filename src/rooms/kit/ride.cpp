/*
 * Runs a ride as a task that follows the disc's movie frame by frame. _step() takes it from
 * holding the game, through waiting for the movie, to moving the heroine along the path. It leaves
 * by the last frame, by Start behind a fade, or at once when no movie is loaded. Whichever way it
 * goes, RIDE_IS_LEFT waits for her scripted motion and _end() gives back what _begin() and
 * _shake() took, so a new exit has to pass through that state too.
 */
#include "rooms/kit/ride.h"

#include "gameplay/areas/area.h"
#include "gameplay/combat/combat.h"
#include "gameplay/heroine/pad_input.h"
#include "gameplay/heroine/player_place.h"
#include "main/disc/cdqueue.h"
#include "main/disc/stream.h"
#include "main/frame/display.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/messages.h"
#include "main/tasks/session.h"
#include "main/tasks/task_rows.h"
#include "rooms/kit/fade.h"
#include "rooms/kit/room_child.h"
#include "rooms/kit/scene.h"

#include <algorithm>

namespace {

enum RideState : s32 { RIDE_BEGINS, RIDE_WAITS, RIDE_MOVES, RIDE_IS_SKIPPED, RIDE_IS_LEFT };

constexpr s32 FADE_FRAMES = 8;
constexpr RoomFade _gToBlack = {.from = 0, .to = 255, .step = 256 / FADE_FRAMES};
// 256 / 8 gives steps of 32, so the fade takes as many frames as RIDE_IS_SKIPPED counts.
constexpr RoomFade _gFromBlack = {.from = 255, .to = 0, .step = 256 / FADE_FRAMES};

s32 _tellHeroine(s32 messageId, const void* request = nullptr) {
    return taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_PLAYER), messageId, taskMessageWord(request),
                               0);
}
void _tellCaptions(s32 messageId) {
    taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_CAP_CONTROL), messageId, 0, 0);
}

VECTOR _placeOn(const RoomRide& ride, s32 frame) {
    // With firstPoint 69 and -1 a frame, frame 20 gives point 49. An index below 0 stays at the
    // first point, but nothing bounds the upper end: a forward path needs a point for each frame
    // that is shown.
    const SVECTOR& point = ride.path[std::max(ride.firstPoint + ride.pointsAFrame * frame, 0)];
    return {point.vx, point.vy, point.vz + ride.zOffset, 0};
}

void _moveAlong(const RoomRide& ride) {
    // Her matrix is written directly, from the movie's own frame, so she keeps to the picture even
    // when frames are dropped. Without a matrix the frame is passed over.
    if (MATRIX* const heroine = playerStatusCoordMtx()) {
        const VECTOR at = _placeOn(ride, gCdCmdQueue.movieFrame);
        heroine->t[0] = at.vx;
        heroine->t[1] = at.vy;
        heroine->t[2] = at.vz;
    }
}

ActorTransform _endOf(const RoomRide& ride, s32 frame) {
    // Depth comes from the path at the given frame, so end.vz is not read.
    return {.pos = {ride.end.vx, ride.end.vy, _placeOn(ride, frame).vz, 0}, .rot = {0, ride.endYaw, 0, 0}};
}

void _begin() {
    _tellCaptions(CAP_CONTROL_MESSAGE_HIDE_HUD);
    scenePlayerStands(0);
    padInputChangeSuppression(PAD_INPUT_SUPPRESSION_SET_AND_HOLD, PAD_INPUT_SUPPRESS_ACTIONS_AND_MENU);
    gSceneCombatState.actorControl = SCENE_COMBAT_ACTORS_PAUSED;
}

void _shake(Task* task, const RoomRide& ride) {
    if (Task* const shaking = padScriptSpawn(ride.shakes, ride.shakeSegments)) {
        taskReparent(task, shaking);
    }
    // The actors are paused during the ride; _end() clears this flag again, also when the movie
    // never came and it was not set.
    gGameSession->padScriptFlags |= PAD_SCRIPT_WHILE_PAUSED;
}

void _end(const RoomRide& ride) {
    _tellHeroine(GAME_ACTOR_MESSAGE_END_SCRIPTED);
    _tellCaptions(CAP_CONTROL_MESSAGE_SHOW_HUD);
    gMcSaveData[0].state.location.view = ride.endView;
    padInputChangeSuppression(PAD_INPUT_SUPPRESSION_CLEAR_ALIAS, PAD_INPUT_SUPPRESS_ACTIONS_AND_MENU);
    gSceneCombatState.actorControl = SCENE_COMBAT_ACTORS_RUNNING;
    gGameSession->padScriptFlags &= static_cast<u8>(~PAD_SCRIPT_WHILE_PAUSED);
}

/// Gives the next state, or the same one to wait.
s32 _step(Task* task, const RoomRide& ride) {
    const CdCmdQueue& disc = gCdCmdQueue;
    switch (task->state) {
    case RIDE_BEGINS:
        _begin();
        return RIDE_WAITS;
    case RIDE_WAITS:
        // Asked before the check for a loaded movie, so a movie that is ready starts the ride in
        // any case.
        if (disc.movieReady) {
            _shake(task, ride);
            return RIDE_MOVES;
        }
        if (!streamHasLoadedViewMovie(&gGameSession->location)) {
            // No frame has been played, so the path's depth is taken where the ride would have
            // ended.
            const ActorTransform end = _endOf(ride, ride.lastFrame);
            _tellHeroine(GAME_ACTOR_MESSAGE_PLACE, &end);
            return RIDE_IS_LEFT;
        }
        return RIDE_WAITS;
    case RIDE_MOVES:
        _moveAlong(ride);
        if (padIsStartPressed()) {
            roomFadeStart(_gToBlack, 0);
            return RIDE_IS_SKIPPED;
        }
        // An idle disc ends the ride as well, or a movie that stops before lastFrame would hold
        // her for good.
        if (disc.movieFrame >= ride.lastFrame || cdCmdIsIdle()) {
            const ActorTransform end = _endOf(ride, disc.movieFrame);
            _tellHeroine(GAME_ACTOR_MESSAGE_MOVE_TO, &end);
            return RIDE_IS_LEFT;
        }
        return RIDE_MOVES;
    case RIDE_IS_SKIPPED:
        // She rides on while the screen darkens; the jump to the end comes when it is black.
        _moveAlong(ride);
        // Counted from 0, seven calls wait and the eighth places her.
        if (++task->killCountdown < FADE_FRAMES) {
            return RIDE_IS_SKIPPED;
        } else {
            const ActorTransform end = _endOf(ride, disc.movieFrame);
            _tellHeroine(GAME_ACTOR_MESSAGE_PLACE, &end);
            roomFadeStart(_gFromBlack, 0);
            return RIDE_IS_LEFT;
        }
    default:
        return task->state;
    }
}

void _roomRideTask(Task* task) {
    const RoomRide& ride = *static_cast<const RoomRide*>(task->spawnArg1.pointer);
    if (task->state != RIDE_IS_LEFT) {
        task->state = _step(task, ride);
    } else if (!_tellHeroine(GAME_ACTOR_MESSAGE_IS_SCRIPTED_MOTION_PENDING)) {
        _end(ride);
        taskKill(task);
    }
}
TaskDesc _gRideTaskDesc = taskRow(TASK_PRIORITY_PROP, _roomRideTask);

} // namespace

bool roomRideIsPossible() {
    return gDisplayState.debugMode >= 0 && gStreamInterFile.startSector;
}

void roomRideStart(const RoomRide& ride) {
    // The task gets the record's address and reads it again in each frame.
    roomChildSpawn(_gRideTaskDesc, &ride, 0);
}
