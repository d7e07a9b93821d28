// Light for a creature that isn't seen where its root is.
#pragma once

#include "gameplay/light/lights.h"
#include "main/models/coord.h"

/// As relight(), by where this frame is: mostly a joint of its trunk. Composes it.
inline void relightAt(Enemy* enemy, GfxCoord& frame) {
    actorRenderComposeCoord(&frame);
    const VECTOR place = {frame.workm.t[0], frame.workm.t[1], frame.workm.t[2], 0};
    worldCoordUpdateActorColor(enemy, &place, 0, 0);
}
