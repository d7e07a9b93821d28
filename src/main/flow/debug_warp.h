// Takes a running program straight to a location, for developers.
#pragma once

struct GameLocationKey;

/// Goes to a location as a new game does. Carried out by the frame loop before its next walk.
void cyDebugWarp(const GameLocationKey* location);
/// Goes where cyDebugWarp() was last told to, if it was, once the disc rests. Only the frame loop can: no
/// task may be running.
void debugWarpCarryOut();
