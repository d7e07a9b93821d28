// Scavengers and bats of the desert lie in wait until a scene sends them. Who has left them comes back to
// those that are here already.
#pragma once

#include "gameplay/combat/combat.h"

enum ScavengerWave : u8 { SCAVENGERS_COME = 1, SCAVENGERS_ARE_HERE };
inline void sendScavengers(s32 wave) {
    gSceneCombatState.actor01600Wave = static_cast<u8>(wave);
}

/// Lower numbers send the waves of which their modes tell.
enum BatWave : u8 { BATS_COME = 20, BATS_ARE_HERE };
inline void sendBats(s32 wave) {
    gSceneCombatState.actor03700Wave = static_cast<u8>(wave);
}
