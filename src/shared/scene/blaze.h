// Kesra burns: fire on her, and a picture that turns red and then white. For rooms that she has to leave in
// time.
#pragma once

#include "gameplay/models/coord.h"

/// Until the room ends, or she does. `everywhere` else only her chest, head and arms.
void blazeBurnPlayer(s32 everywhere);

/// Each goes on from the one before.
enum BlazeFade : s32 { BLAZE_GLOWS = 2, BLAZE_REDDENS = 3, BLAZE_WHITENS = 4 };
void blazeFade(s32 fade);

/// The end of the script: the picture stays white when the room has gone, and the game is over.
void blazeKillPlayer();

/// Fires of the room burn at these places.
void blazeBurnAt(const VECTOR3& place);
