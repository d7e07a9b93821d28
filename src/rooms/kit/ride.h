// An arrival by a ride: while the view's movie plays, the heroine stands on what moves in it, along a path
// that the disc has for its frames. Start ends it behind a short fade. Without the movie she is at its end at
// once.
//
//     constexpr RoomRide _gArrival = {.path = _gArrivalPath, .firstPoint = 69, .pointsAFrame = -1, ...};
//
//     roomRideStart(_gArrival);
#pragma once

#include "gameplay/scripts/pad_script.h"
#include "vantic/gte_types.h"

struct RoomRide {
    const SVECTOR* path;
    s16 firstPoint;  // at frame 0 of the movie
    s8 pointsAFrame; // 1, or -1 for the way back
    s16 zOffset;     // from the path
    s16 lastFrame;   // with it she walks off
    SVECTOR end;     // where to: x and y; z is that of the path
    s16 endYaw;      // when the ride was skipped
    u8 endView;
    const PadScriptCmd* shakes;
    const PadScriptVibrationSegment* shakeSegments;
};

/// Whether the disc has rides at all; doors that begin one lead to the stairs without.
bool roomRideIsPossible();
/// The record has to outlive the ride.
void roomRideStart(const RoomRide& ride);
