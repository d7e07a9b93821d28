// The generators of the two power plants: what the machine and its life support share.
#pragma once

#include "rooms/kit/services/room_ambience.h"
#include "shared/kit/creature_states.h"

#include <span>

namespace actor_105300 {

constexpr s32 PARTS = 10;

enum Row : s32 { ROW_GENERATOR, ROW_LIFE_SUPPORT };

/// Added to the plant's `sounds`.
enum Sound : s32 {
    SOUND_SUPPORT_IS_HIT = 3,
    SOUND_SUPPORT_BREAKS,
    SOUND_IS_HIT,
    SOUND_THROBS = 8,
    SOUND_HUMS, // until its life support breaks
};

/// What differs from one plant to the other.
struct Plant {
    TaskDesc* tasks;
    AnimationSet* const* clips;
    EnemyParams params;
    VECTOR3 heart;   // what she aims at
    SVECTOR shownAt; // hits
    s32 key;         // of all bodies
    s32 sounds;
    std::span<const AmbienceLevel> hum; // by view
    VECTOR3 supportPlace;
    s16 supportIsDown; // flag of the story
    void (*hideBrokenSupport)(u8 isHidden);
};

void supportSpawn(Enemy* enemy, Task* task, const Plant& plant);
void supportUpdate(Enemy* enemy, Task* task);
void supportDie(Enemy* enemy, Task* task);

} // namespace actor_105300
