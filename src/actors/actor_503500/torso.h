// Oskvar's torso: what its files share. torso.cpp has its life and its states, torso_moves.cpp how it turns,
// walks and plays its clips, torso_attacks.cpp what it orders its parts to do.
#pragma once

#include "actors/actor_503500/oskvar.h"
#include "shared/kit/creature.h"

namespace actor_503500 {

constexpr s32 TORSO_PARTS = 20;
enum TorsoPart : u8 {
    TRUNK = 1,
    CHEST = 3,
    LEFT_COLLAR = 4,
    LEFT_SHOULDER,
    LEFT_FOREARM,
    LEFT_HAND,
    HEAD,
    RIGHT_COLLAR = 10,
    RIGHT_SHOULDER,
    RIGHT_FOREARM,
    RIGHT_HAND,
    REAR = 16,
};

enum TorsoState : s16 {
    IDLES,
    ATTACKS_HER,
    LOST_A_PART,
    IS_STUNNED,
    IS_BEATEN,
    IS_HELD, // by a scene
    CHANGES_PHASE,
    COLLAPSES,
    TORSO_STATES
};

/// What scripts tell it.
enum TorsoCommand : u16 {
    TORSO_COMMAND_FIGHTS,
    TORSO_COMMAND_HOLDS_STILL,
    TORSO_COMMAND_COLLAPSES,
    TORSO_COMMAND_LEAVES,
    TORSO_COMMAND_CHANGES_PHASE, // and stands where the scene wants it
    TORSO_COMMAND_IS_BACK,       // where it stood before, and strikes
};

struct Torso;
/// Gives 0 while the attack goes on, then how long the torso rests.
using AttackFunc = s32 (*)(Torso& torso);

/// A joint that is shrunk with all that hangs from it.
struct ScaledJoint {
    GfxCoord frame; // between the joint and the one from which it hangs
    VECTOR scale;
    bool isOn;
};

struct Torso {
    AnimationContext clips;
    AnimationSlot slots[TORSO_PARTS];
    u8 poses[TORSO_PARTS][16];
    s32 clip, bank;
    bool hasStarted;
    ModelLight light;

    CreatureBody<8> body;
    HitMemory hits;

    Enemy* parts[SLOTS];
    bool hasCome[SLOTS]; // and may be gone again
    bool isBusy[SLOTS];
    s16 cooldowns[SLOTS]; // frames before it can be ordered again

    TorsoState state;
    s16 step, frames; // frames in the state or its step, as the state counts them
    s16 attackDelay;  // frames until it attacks
    s16 stunTimer;

    // Whether she can aim at it and hit it, and in how many frames that changes.
    bool becomesTarget;
    s16 targetDelay;

    // What it does once in the fight
    bool hasExposedArm[2], hasExposedYellow, hasToldRoom, isBeaten;

    // Its attacks
    AttackFunc attack;
    bool isAttackOrdered;
    Slot attackSlot;
    s16 attackFrames;
    s16 bearing; // of her, as it faces
    u16 roll;
    s8 heightBand, bearingBand;

    // The orange flash, which is its own
    bool flashes;
    s16 flashStep, flashFrames;

    // Where it is, in 16.16, and where it was before a scene placed it
    VECTOR place;
    s16 yaw, targetYaw, yawOffset; // from her direction
    s32 turnSpeed, walkSpeed;
    bool advances;
    MATRIX rootBefore;
    VECTOR placeBefore;
    s16 yawBefore;
    bool isBack; // from the scene

    ScaledJoint shoulders[2]; // left and right
    VECTOR rearScale;
    bool isRearScaled;

    MATRIX standing; // before it collapses
    s16 height;

    bool isMuted, isPutAway;
    u16 look; // of its model, before the scene hid it

    /// Defeat, collapse and change of phase end only as they are told: nothing but `isTold` leads out of
    /// them.
    void enter(TorsoState next, bool isTold = false);
    void go(s16 next) {
        step = next;
        frames = 0;
    }
};

/// Null without one.
Torso* torso();
void torsoRun(Task* task);
/// None of its parts shows anything yet.
void resetEffects();

// --- torso_moves.cpp
void torsoPlays(const Task* task, Torso& torso, const AnimationPlayRequest& request);
void torsoPlays(const Task* task, Torso& torso, TorsoClip clip, s8 rate = ANIMATION_RATE_ONE);
bool isClipOver(const Torso& torso, TorsoClip clip);
/// Ticks its clips; one that has ended leaves it standing when it idles.
void stepClips(const Task* task, Torso& torso);
void scaleJoints(const Task* task, Torso& torso);
/// Turns it towards her, or away from her by its offset.
void turnTorso(const Task* task, Torso& torso);
void walkTorso(const Task* task, Torso& torso);
s16 bearingFrom(s32 yaw, const VECTOR3& from);

// --- torso_attacks.cpp
void chooseAndAttack(const Task* task, Torso& torso);
/// The orange flash goes on, whatever the torso's state.
void stepFlash(const Task* task, Torso& torso);
/// Lets the orange flash begin at its chest, which opens.
void spawnOrangeFlash(const Task* task, s32 chargeFrames);

} // namespace actor_503500
