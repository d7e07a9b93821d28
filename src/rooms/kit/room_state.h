// What changes in a room while she is in it.
#pragma once

#include "vantic/types.h"

/// Another state of the same room: from the next frame on its walls, places and things are those of the new
/// one, and all of its places are on. A view that has another picture there shows it when she next comes to
/// it, or at once.
void roomSetState(u8 state, bool isSeenAtOnce = false);
/// For scripts: the state that the room has when she next comes.
void roomSetNextState(s32 state);
/// For scripts: a state that is seen at once.
void roomShowState(s32 state);

/// Whether anything happens at a place on the floor, by its number in the list of the room's state, from 0
/// on. It does again when she comes back, and in a new state. Nothing in a room without such a place.
void roomSetPlaceOn(u32 place, bool isOn);

/// Brings the figures of another variant, now and whenever she comes back. Who is here already stays.
void roomPlaceFigures(u8 variant);
