/*
 * Passes two requests on to the room's own functions and drops a request whose function tests as
 * null, so callers need no check of their own.
 */
#include "actors/actor_450200/observatory_room.h"

#include "main/tasks/awaited.h"
#include "stages/verdance/rooms.h"

AWAITED(verdanceObservatorySetLightBeamIntensity);
AWAITED(verdanceObservatoryUpdateCompanionObstacle);

void observatorySetLightBeams(s32 intensity) {
    if (verdanceObservatorySetLightBeamIntensity) {
        verdanceObservatorySetLightBeamIntensity(intensity);
    }
}

void observatoryUpdateObstacle() {
    if (verdanceObservatoryUpdateCompanionObstacle) {
        verdanceObservatoryUpdateCompanionObstacle(0);
    }
}
