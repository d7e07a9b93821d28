// The two halves of a platform that slide out of the boss chamber's wall, meet over its middle, and carry the
// heroine down. Scripts know them as actors 32 and 33.
#pragma once

#include "gameplay/areas/area.h"
#include "shared/kit/creature_states.h"

extern TmdSource gActor503500Model14DA0, gActor503500Model15820;

namespace actor_503500 {

void sliderTask(Task*);

constexpr u16 SLIDER_FIRST = 32, SLIDER_SECOND = 33; // numbers of the stage's things
constexpr u16 SLIDER_KIND_FIRST = 0x20B, SLIDER_KIND_SECOND = 0x20C;

/// For the room's models of things.
constexpr AreaObjectSpawn sliderSpawn(u16 kind) {
    constexpr u16 AFTER_CREATURES = TASK_PRIORITY_CREATURE + 2;
    TmdSource* const model = kind == SLIDER_KIND_FIRST ? &gActor503500Model14DA0 : &gActor503500Model15820;
    return {kind, unseenAtFirst(taskRowWithModel(AFTER_CREATURES, sliderTask, model))};
}

} // namespace actor_503500
