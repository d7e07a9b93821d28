#include "actors/actor_450200/observatory_room.h"

[[gnu::weak]] void verdanceObservatorySetLightBeamIntensity(s32 intensity);
[[gnu::weak]] void verdanceObservatoryUpdateCompanionObstacle(s32);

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
