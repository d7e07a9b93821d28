/*
 * Keeps the heroine on the point of a path that belongs to the movie's current frame, until the
 * movie ends or Start is pressed. One task does it: _step() acts by the task's state and gives the
 * state for the next run. A destination area tells the two kinds of ride apart: with one she first
 * walks on and the task starts the movie, without one it waits for the movie of the view. Input,
 * other actors and the pad's pause flag are changed on the way and given back by _letGo().
 */
#include "rooms/kit/scenes/ride.h"

#include "gameplay/areas/area.h"
#include "gameplay/combat/combat.h"
#include "gameplay/doors/leave_room.h"
#include "gameplay/heroine/pad_input.h"
#include "gameplay/heroine/player_place.h"
#include "gameplay/scripts/cap_player.h"
#include "gameplay/views/view.h"
#include "gameplay/views/wanted_view.h"
#include "main/disc/cdqueue.h"
#include "main/disc/stream.h"
#include "main/frame/display.h"
#include "main/models/coord.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/messages.h"
#include "main/tasks/session.h"
#include "main/tasks/task_rows.h"
#include "rooms/kit/scenes/script_scene.h"
#include "rooms/kit/scenes/view_movie.h"
#include "shared/scene/fade.h"
#include "shared/scene/heroine.h"
#include "shared/scene/room_child.h"

#include <algorithm>

namespace {

// Only departures pass through RIDE_IS_TAKEN, only arrivals through RIDE_IS_SKIPPED. RIDE_IS_LEFT
// is handled by _roomRideTask() and not by _step().
enum RideState : s32 {
    RIDE_BEGINS,
    RIDE_IS_TAKEN, // she steps on
    RIDE_WAITS,
    RIDE_MOVES,
    RIDE_IS_SKIPPED,
    RIDE_IS_LEFT,
};

// Also the number of runs that _skip() waits, so that the step of 32 has covered 0 to 255 by then.
constexpr s32 FADE_FRAMES = 8;
constexpr RoomFade _gToBlack = {.from = 0, .to = 255, .step = 256 / FADE_FRAMES};
constexpr RoomFade _gFromBlack = {.from = 255, .to = 0, .step = 256 / FADE_FRAMES};
constexpr RoomFade _gBlank = {.from = 255, .to = 0, .step = 255};

// Area 0 stands for no destination, which makes the ride an arrival.
bool _leads(const RoomRide& ride) {
    return ride.leadsTo.area;
}

/// The path has points up to the last frame.
VECTOR _placeOn(const RoomRide& ride, s32 frame) {
    // Later frames stay on the last point, and an index below 0 becomes 0. With firstPoint -1 and
    // one point a frame, frame 0 gives point 0 and frame 20 point 19; with 60 and -1, frame 20
    // gives point 40.
    frame = std::min<s32>(frame, ride.lastFrame);
    const SVECTOR& point = ride.path[std::max(ride.firstPoint + ride.pointsAFrame * frame, 0)];
    return {point.vx, point.vy, point.vz + ride.zOffset, 0};
}

void _moveAlong(const RoomRide& ride) {
    if (MATRIX* const heroine = playerStatusCoordMtx()) {
        const VECTOR at = _placeOn(ride, gCdCmdQueue.movieFrame);
        placeAt(*heroine, at);
    }
}

ActorTransform _endOf(const RoomRide& ride, s32 frame) {
    // A z of 0 can't be asked for as such: it takes the path's z at the given frame.
    const s32 z = ride.end.vz ? ride.end.vz : _placeOn(ride, frame).vz;
    return {.pos = {ride.end.vx, ride.end.vy, z, 0}, .rot = {0, ride.endYaw, 0, 0}};
}

void _begin(const RoomRide& ride) {
    capTell(CAP_CONTROL_MESSAGE_HIDE_HUD);
    padInputChangeSuppression(PAD_INPUT_SUPPRESSION_SET_AND_HOLD, PAD_INPUT_SUPPRESS_ACTIONS_AND_MENU);
    gSceneCombatState.actorControl =
        ride.hidesOthers ? SCENE_COMBAT_ACTORS_HIDDEN : SCENE_COMBAT_ACTORS_PAUSED;
}

void _stepOn(const RoomRide& ride) {
    ActorTransform place = {.pos = _placeOn(ride, 1), .rot = {0, ride.stepsOnYaw, 0, 0}};
    // Copied before the shift below: she is placed stepsOnFromX away from the point of frame 1 and
    // walks back to it.
    const ActorTransform goal = place;
    place.pos.vx += ride.stepsOnFromX;
    tellHeroine(GAME_ACTOR_MESSAGE_PLACE, &place);
    tellHeroine(GAME_ACTOR_MESSAGE_MOVE_TO, &goal);
}

void _shake(Task* task, const RoomRide& ride) {
    Task* const shaking = ride.shakes ? padScriptSpawn(ride.shakes, ride.shakeSegments) : nullptr;
    if (shaking) {
        taskReparent(task, shaking);
    }
    // Set with or without shaking; _letGo() clears it.
    gGameSession->padScriptFlags |= PAD_SCRIPT_WHILE_PAUSED;
}

void _letGo() {
    padInputChangeSuppression(PAD_INPUT_SUPPRESSION_CLEAR_ALIAS, PAD_INPUT_SUPPRESS_ACTIONS_AND_MENU);
    gSceneCombatState.actorControl = SCENE_COMBAT_ACTORS_RUNNING;
    gGameSession->padScriptFlags &= static_cast<u8>(~PAD_SCRIPT_WHILE_PAUSED);
}

void _end(const RoomRide& ride) {
    tellHeroine(GAME_ACTOR_MESSAGE_END_SCRIPTED);
    capTell(CAP_CONTROL_MESSAGE_SHOW_HUD);
    const s8 view = viewFindLogicalIndex(ride.endView);
    // Index 0 falls back to the number in the record.
    wantedView() = view ? static_cast<u8>(view) : ride.endView;
    _letGo();
}

s32 _leaveIt(const RoomRide& ride, s32 messageId, s32 frame) {
    const ActorTransform end = _endOf(ride, frame);
    tellHeroine(messageId, &end);
    return RIDE_IS_LEFT;
}

s32 _wait(Task* task, const RoomRide& ride) {
    // Comes before the checks for a missing movie, since a ready one decides the matter. Otherwise
    // an idle drive ends a departure, and an arrival without a loaded movie puts her at its end at
    // once.
    if (gCdCmdQueue.movieReady) {
        _shake(task, ride);
        if (ride.blankFrames) {
            roomFadeStart(_gBlank, ride.blankFrames);
        }
        return RIDE_MOVES;
    }
    if (_leads(ride)) {
        return cdCmdIsIdle() ? RIDE_IS_LEFT : RIDE_WAITS;
    }
    return streamHasLoadedViewMovie(&gGameSession->location)
               ? RIDE_WAITS
               : _leaveIt(ride, GAME_ACTOR_MESSAGE_PLACE, ride.lastFrame);
}

s32 _move(const RoomRide& ride) {
    _moveAlong(ride);
    // A movie shorter than lastFrame ends the ride too, by the idle drive.
    const bool isOver = gCdCmdQueue.movieFrame >= ride.lastFrame || cdCmdIsIdle();
    if (_leads(ride)) {
        // A departure needs no fade of its own here: Start leads straight to the other room.
        return isOver || padIsStartPressed() ? RIDE_IS_LEFT : RIDE_MOVES;
    }
    if (padIsStartPressed()) {
        roomFadeStart(_gToBlack, 0);
        return RIDE_IS_SKIPPED;
    }
    // Seen to its end, the ride lets her walk to the goal; _skip() places her there instead.
    return isOver ? _leaveIt(ride, GAME_ACTOR_MESSAGE_MOVE_TO, gCdCmdQueue.movieFrame) : RIDE_MOVES;
}

s32 _skip(Task* task, const RoomRide& ride) {
    // The movie is still on screen while it darkens, so she has to keep up with it. Runs 1 to 7
    // wait, the eighth moves her and fades in.
    _moveAlong(ride);
    if (++task->killCountdown < FADE_FRAMES) {
        return RIDE_IS_SKIPPED;
    }
    roomFadeStart(_gFromBlack, 0);
    return _leaveIt(ride, GAME_ACTOR_MESSAGE_PLACE, gCdCmdQueue.movieFrame);
}

/// Gives the next state, or the same one to wait.
s32 _step(Task* task, const RoomRide& ride) {
    switch (task->state) {
    case RIDE_BEGINS:
        _begin(ride);
        if (_leads(ride)) {
            _stepOn(ride);
            return RIDE_IS_TAKEN;
        }
        scenePlayerStands(0);
        return RIDE_WAITS;
    case RIDE_IS_TAKEN:
        if (isHeroineOnHerWay()) {
            return RIDE_IS_TAKEN;
        }
        // Without a movie the departure goes on to its destination all the same.
        return viewMovieStart() ? RIDE_WAITS : RIDE_IS_LEFT;
    case RIDE_WAITS:
        return _wait(task, ride);
    case RIDE_MOVES:
        return _move(ride);
    case RIDE_IS_SKIPPED:
        return _skip(task, ride);
    default:
        return task->state;
    }
}

void _roomRideTask(Task* task) {
    const RoomRide& ride = *static_cast<const RoomRide*>(task->spawnArg1.pointer);
    if (task->state != RIDE_IS_LEFT) {
        task->state = _step(task, ride);
    } else if (_leads(ride)) {
        _letGo();
        roomLeave(ride.leadsTo);
        // An arrival stays in this state until her walk is over, for _end() takes her out of the
        // scripted movement.
        taskKill(task);
    } else if (!isHeroineOnHerWay()) {
        _end(ride);
        taskKill(task);
    }
}
TaskDesc _gRideTaskDesc = taskRow(TASK_PRIORITY_PROP, _roomRideTask);

} // namespace

bool roomRideIsPossible() {
    // Both have to hold: a debugMode that isn't negative and an inter file with a start sector.
    return gDisplayState.debugMode >= 0 && gStreamInterFile.startSector;
}

void roomRideStart(const RoomRide& ride) {
    roomChildSpawn(_gRideTaskDesc, &ride, 0);
}
