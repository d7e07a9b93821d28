// The watcher: what its files share.
#pragma once

#include "shared/kit/creature_states.h"
#include "shared/kit/others.h"

namespace actor_02100 {

enum Sound : s32 {
    SOUND_CHARGES = 0x40150001,
    SOUND_LOCKS,
    SOUND_BEAM, // the first of four
    SOUND_PATROLS = 0x40150007,
    SOUND_STOPS,
    SOUND_HURT,
    SOUND_DIES,
    SOUND_SHOT,
};

/// A placement names one by the last digit of its variant.
enum WeaponNumber : s16 { WEAPON_GUN = 4, WEAPONS };
extern const DamageAttack WEAPON_ATTACKS[WEAPONS];

enum Mode : s16 {
    WATCHES,
    // It has somebody in sight
    AIMS,
    LOCKS,
    FIRES,
    RECOVERS,
};

constexpr SVECTOR MUZZLE = {0, 0, 300, 0};
constexpr s16 REACH = 10000;

struct Work {
    ModelLight light;
    CreatureBody<1> hit;
    HitMemory hits;
    s16 sparkTimer; // until a hit shows again
    bool isHit;     // just now

    // Its beam, as she meets it and as creatures do. Both write into one contact, which tells where it ends.
    WorldCollisionBody atHer, atCreatures;
    WorldCollisionCapsule atHerShape, atCreaturesShape;
    WorldCollisionContact met[1];
    MATRIX aim; // in its root's frame, as the next one
    SVECTOR beamEnd;
    s32 beamLength;

    s16 weapon;
    s16 mode, frame; // since it began; modes last a number of frames
    s16 shots;
    s16 scanTimer;
    bool aimsAtHer;
    KeptCreature target; // or a creature

    s16 patrolFrames; // one way; 0: it stays where it is
    s16 patrolStep, patrolTimer;
    SVECTOR patrolWay; // a frame
    s32 loop;          // the sound that goes on, or 0
};

inline void enter(Work& watcher, Mode mode) {
    watcher.mode = mode;
    watcher.frame = 0;
}

/// Plays a sound that goes on: one at a time, and 0 ends it.
void loopSound(const Enemy* enemy, const GfxCoord& root, Work& watcher, s32 sound);

void linkBeam(const Task* task, Work& watcher);
/// Finds where its beam ends, by what it met.
void measureBeam(const Task* task, Work& watcher);
/// Looks for her or a creature ahead of it, whoever is nearest. Who has just hit it is seen from any
/// distance.
void lookAround(Enemy* enemy, Task* task, Work& watcher);
/// Does what its modes say, from AIMS on.
void attack(Enemy* enemy, Task* task, Work& watcher);

} // namespace actor_02100
