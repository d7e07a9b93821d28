// The smaller effects of a power.
#pragma once

#include "gameplay/effects/effect.h"

/// At a point of the spawner's frame, null for its origin. It ends with its spawner, if it hasn't before. Null
/// when there are too many effects already.
EffectWork* spawnWithPower(Task* spawner, s32 effectId, TaskSpawnArg argument, const SVECTOR* at = nullptr);
