// The rides between the forked road and the observatory: an escalator carries her up, and later down.
#include "gameplay/areas/room_records.h"
#include "gameplay/scripts/script.h"
#include "gameplay/views/view.h"
#include "gameplay/views/wanted_view.h"
#include "main/tasks/session.h"
#include "rooms/kit/scenes/ride.h"
#include "stages/meridane/meridane_areas.h"
#include "stages/meridane/rooms/forked_road/forked_road.h"

namespace {

// Both rides use this one path: the way up runs through it forwards, the way down backwards from
// point 59. A change to its points moves both.
SVECTOR _gMoviePlayerPositions[300];
PadScriptCmd _gMeridaneForkedRoadOutboundMovieVibrationCommands[6],
    _gMeridaneForkedRoadReturnMovieVibrationCommands[6];
PadScriptVibrationSegment _gMeridaneForkedRoadOutboundMovieVibrationSegments[2],
    _gMeridaneForkedRoadReturnMovieVibrationSegments[2];
CY_ARRAY("rooms/meridane/forked_road/movie_player_path", _gMoviePlayerPositions);
ROOM_TABLE("meridane_forked_road", _gMeridaneForkedRoadOutboundMovieVibrationCommands);
ROOM_TABLE("meridane_forked_road", _gMeridaneForkedRoadReturnMovieVibrationCommands);
ROOM_TABLE("meridane_forked_road", _gMeridaneForkedRoadOutboundMovieVibrationSegments);
ROOM_TABLE("meridane_forked_road", _gMeridaneForkedRoadReturnMovieVibrationSegments);

constexpr u8 VIEW_OF_RIDE = 7;
// Starting at -1 with one point a frame, frame 1 falls on point 0 and frame 121 on point 120.
constexpr RoomRide _gToObservatory = {
    .path = _gMoviePlayerPositions,
    .firstPoint = -1,
    .pointsAFrame = 1,
    .lastFrame = 121,
    .stepsOnFromX = -1620,
    .stepsOnYaw = 1024,
    .leadsTo = {.roomState = 1, .area = area::MeridaneObservatory, .stage = STAGE_MERIDANE, .warp = 4},
    .hidesOthers = true,
    .shakes = _gMeridaneForkedRoadOutboundMovieVibrationCommands,
    .shakeSegments = _gMeridaneForkedRoadOutboundMovieVibrationSegments,
};

constexpr u8 WARP_FROM_OBSERVATORY = 2;
// Starting at 59 and going back one point a frame, frame 49 falls on point 10. She is then put at
// x -400, facing 3072, three quarters of a turn of 4096, in view 5.
constexpr RoomRide _gFromObservatory = {
    .path = _gMoviePlayerPositions,
    .firstPoint = 59,
    .pointsAFrame = -1,
    .lastFrame = 49,
    .end = {-400, 1, 0, 0},
    .endYaw = 3072,
    .endView = 5,
    .blankFrames = 2,
    .hidesOthers = true,
    .shakes = _gMeridaneForkedRoadReturnMovieVibrationCommands,
    .shakeSegments = _gMeridaneForkedRoadReturnMovieVibrationSegments,
};
/// Stays set until the game begins anew.
bool _gHasReturned;

} // namespace

void forked_road::rideToObservatory() {
    wantedView() = VIEW_OF_RIDE;
    playerActorSetScriptedControl(0);
    roomRideStart(_gToObservatory);
}

// Other ways in return at once and leave the flag alone. The flag is set as the ride starts, so a
// ride that she cuts short counts as taken too.
void forked_road::arriveByRide() {
    if (gGameSession->location.warp != WARP_FROM_OBSERVATORY) {
        return;
    }
    if (_gHasReturned) { // she is there already, and the ride's view leads nowhere
        // The view to ask for is looked up from endView. A result of 0 counts as no match, and
        // then 5 itself is used.
        const s8 view = viewFindLogicalIndex(_gFromObservatory.endView);
        wantedView() = view ? static_cast<u8>(view) : _gFromObservatory.endView;
        return;
    }
    _gHasReturned = true;
    roomRideStart(_gFromObservatory);
}

// The flag is a plain variable of this file, not a game flag, so clearing the game flags does not
// reset it.
void forked_road::forgetRide() {
    _gHasReturned = false;
}
