// Rides: while a view's movie plays, the heroine stands on what moves in it, along a path that the disc has
// for its frames. Start ends them.
//
// An arrival begins with the room, whose first view plays the movie. At its end she walks off; without the
// movie she is there at once:
//
//     constexpr RoomRide _gArrival = {.path = _gArrivalPath, .firstPoint = 69, .pointsAFrame = -1, ...};
//
//     roomRideStart(_gArrival);
//
// A departure begins with the heroine stepping on, and leads to another room: `leadsTo`.
#pragma once

#include "gameplay/scripts/pad_script.h"
#include "main/saves/savedata.h"
#include "vantic/gte_types.h"

struct RoomRide {
    const SVECTOR* path;
    s16 firstPoint;  // at frame 0 of the movie
    s8 pointsAFrame; // 1, or -1 for the way back
    s16 zOffset;     // from the path
    s16 lastFrame;   // with it she walks off, or is gone
    // Of an arrival
    SVECTOR end;    // where to; z 0 is that of the path
    s16 endYaw;     // when the ride was skipped
    u8 endView;     // by the number of its picture
    u8 blankFrames; // the screen stays black when the movie begins
    // Of a departure: where she steps on from, as seen from the path's beginning
    s16 stepsOnFromX;
    s16 stepsOnYaw;
    GameLocationKey leadsTo;

    bool hidesOthers;           // else they stand still
    const PadScriptCmd* shakes; // of the pad; null for none
    const PadScriptVibrationSegment* shakeSegments;
};

/// Whether the disc has rides at all; doors that begin one lead to the stairs without.
bool roomRideIsPossible();
/// The record has to outlive the ride.
void roomRideStart(const RoomRide& ride);
