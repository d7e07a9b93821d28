// The horned stranger: what its files share.
#pragma once

#include "shared/creatures/stranger/stranger.h"

namespace actor_401300 {

using namespace stranger;

/// Those in which it runs come first.
enum OwnClip : s16 {
    CLIP_CHARGE = STRANGER_CLIPS,
    CLIP_RAM,
    CLIP_SLOW_DOWN,
    CLIP_RECOIL,
    CLIP_CROUCH,
    CLIP_LEAP,
    CLIP_LAND,
    CLIP_OTHER_STRIKE,
    CLIPS
};
constexpr s16 CLIPS_OF_RUNS = CLIP_RECOIL - CLIP_CHARGE;

enum OwnState : s16 {
    STATE_STRIKES_OTHERWISE = STRANGER_STATES,
    STATE_CHARGES,
    STATE_LEAPS,
    STATE_LEAPS_IN,   // out of the trees, when its room calls it
    STATE_LEAPS_AWAY, // runs to where it can, and does
    STATES
};

/// Rows of its attacks; the next one is that from behind.
enum Attack : s32 { ATTACK_STRIKE, ATTACK_OTHER_STRIKE, ATTACK_LEAP, ATTACK_CHARGE = 4 };

enum Sound : s32 {
    SOUND_STEP_18 = 0x400D0001, // of the foot on joint 18
    SOUND_STEP_15,
    SOUND_RUNS_18,
    SOUND_RUNS_15,
    SOUND_FALLS,
    SOUND_NOTICES,
    SOUND_HURT,
    SOUND_LEAPS = 0x400D000A,
    SOUND_LANDS,
    SOUND_STRIKES,
    SOUND_RECOILS = 0x400D0012,
    SOUND_SHE_LANDS,
    SOUND_SPLASH = 0x551D0005,
    SOUND_WET_STEP_18,
    SOUND_WET_STEP_15,
    SOUND_RUSTLES
};

constexpr s16 ARMS_HANG = 512;

struct Work : StrangerWork {
    s16 arms, armsTarget, armsStep; // from 0, spread out, to ARMS_HANG
    s16 armsOf;                     // the state that moves them

    VECTOR3 leapFrom;
    s16 leapStep;
    const struct WayOut* wayOut;
};

/// Whether it stands in the brook on the woodland path.
bool isInBrook(const Task* task);

/// StrangerKind::followClips
void followClips(Enemy* enemy, Task* task, StrangerWork& stranger);

/// Whether she is in nobody's hands, and in no scene.
bool isHeroineFree();

/// It has touched her: she is carried off her feet, away from a place. False when she slips away.
bool knockHerDown(Enemy* enemy, StrangerWork& stranger, const VECTOR3& from, s32 speed, Attack attack);
/// Goes on with her flight: once a frame, whatever it does meanwhile.
void carryHer(const Task* task, StrangerWork& stranger);
/// Lets it slide on after a leap.
void slideOut(Task* task, StrangerWork& stranger);

// By StrangerState and OwnState
StrangerStateFunc notice, chase, stalk, strike, charge, leap, leapIn, leapAway;

} // namespace actor_401300
