// What rat and moth share: a file of sounds, and the row of keys by which others know what they touched.
#pragma once

#include "gameplay/collision/collision.h"

namespace actor_00700 {

enum BodyKey : s32 {
    RAT_BODY_KEY = WORLD_COLLISION_KIND_ENEMY << 16 | 7,
    MOTH_BODY_KEY,
};

enum Sound : s32 {
    RAT_SOUND_IDLE = 0x40070001,
    RAT_SOUND_HURT,
    RAT_SOUND_ALERT,
    RAT_SOUND_ATTACK_RECOVER,
    RAT_SOUND_DEATH,
    MOTH_SOUND_BURST,
    MOTH_SOUND_FLUTTER = 0x40070008,
};

} // namespace actor_00700
