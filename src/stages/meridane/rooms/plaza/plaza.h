// What the plaza's sources share: the scenes that interrupt her way.
#pragma once

#include "vantic/types.h"

namespace plaza {

constexpr s32 SOUND_WALK_AMBIENCE = 0x51050005, SOUND_ENTRY_AMBIENCE = 0x51050002;

// Each begins while the film of her way still runs, and ends with its task.
enum Scene : s32 {
    SCENE_WRECK,
    SCENE_SERGEANT,
    SCENE_ENTRANCE,
    SCENE_SERGEANT_AGAIN, // the argument is how often it was
    SCENE_CAPTION,        // the argument is its command
    SCENES,
};
void startScene(Scene scene, s32 argument);
bool isSceneOver(Scene scene);

} // namespace plaza
