// How a creature goes that may hold the heroine just then.
#pragma once

#include "shared/grips/hold.h"
#include "shared/kit/creature.h"

/// For its task's `release`, when its work has a PlayerHold called `hold`: however it ends, she is free.
template <typename Work, PlayerActorEndScripted HOW = PLAYER_ACTOR_END_SCRIPTED_KEEP_ROOT_OFFSET>
void holdRelease(Task* task) {
    workOf<Work>(task).hold.end(HOW);
    creatureRelease<Work>(task);
}
