// The way out of a room.
#pragma once

#include "main/saves/savedata.h"

/// From the next frame on this room is given up and the other one loaded. Of `to` the area, the warp, the
/// room state and the stage count; stage 0 stays in this one.
void roomLeave(const GameLocationKey& to);
/// The same through a door: the foreground sprites stay those of the story so far.
void roomLeaveByDoor(const GameLocationKey& to);
