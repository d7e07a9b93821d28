// The stinger: what its files share.
#pragma once

#include "shared/hits/twist.h"
#include "shared/kit/creature_states.h"

namespace actor_00300 {

constexpr s32 PARTS = 19;
enum Joint : u8 {
    BURST_PART = 1, // where its pieces fly from
    SIGHT_PART = 2,
    CHEST = 3,
    ARM = 7, // the drain arm hangs from it
};

enum Row : s32 { ROW_BODY, ROW_DRAIN_ARM, ROW_FIREBALL, ROWS };

enum Clip : s16 {
    CLIP_STAND = 1,
    CLIP_MOVE,
    CLIP_TURN,
    CLIP_CHARGE,
    CLIP_RELEASE,
    CLIP_RECOVER,
    CLIP_DRAIN,
    CLIP_FLINCH_BACK = 9,
    CLIP_FLINCH_FRONT,
    CLIP_KNOCK_DOWN_BACK,
    CLIP_KNOCK_DOWN_FRONT,
    CLIP_GET_UP_BACK,
    CLIP_GET_UP_FRONT,
    CLIP_BUILDUP,
    CLIP_BUILDUP_END = 18,
    CLIP_EVENT_BASE, // three for scenes
    CLIPS = 22
};

/// Each begins with step 0.
enum Action : s16 {
    ACTION_PATROL,
    ACTION_PURSUE,
    ACTION_FIREBALL,
    ACTION_DRAIN,
    ACTION_HEAL,
    ACTION_HURT,
    ACTION_BUILDUP,
    ACTION_RECHARGE,
    ACTION_DEAD, // the task's death state has taken over
    ACTIONS
};
enum HurtStep : s16 { HURT_BEGIN, HURT_FLINCH, HURT_DOWN, HURT_GET_UP };

enum Sound : s32 {
    SOUND_STEP_1 = 0x40030001,
    SOUND_STEP_2,
    SOUND_FLINCH,
    SOUND_KNOCK_DOWN,
    SOUND_FIREBALL,
    SOUND_FIREBALL_CHARGE,
    SOUND_HURT,
    SOUND_DEATH,
    SOUND_CHARGE,
    SOUND_DRAIN,
    SOUND_RESTORE,
};

/// Rows of its attacks.
enum Attack : s16 {
    ATTACK_DRAIN,
    ATTACK_FIREBALL_POISON,
    ATTACK_FIREBALL_PARALYSIS,
    ATTACK_FIREBALL_DARKNESS,
};

/// How long it looks for her after it has seen or felt her.
constexpr s16 ALERT_FRAMES = 450;

struct PatrolPoint {
    s16 x, z;
};

struct Work {
    ClipPlayer<PARTS> rig;
    bool blendsReaction; // into any clip

    ModelLight light;
    CreatureCapsule<1> sight;
    CreatureBody<1> drain;
    CreatureBody<3> hit;
    CreatureBody<4> grid;
    HitMemory hits;
    CreatureDeath death;
    CreatureGait gait;
    MATRIX armAtRest;
    s16 drainScaleY; // of the drain arm; 4096 is its own length, 0 hides it

    const PatrolPoint* patrolPoints; // null: it does nothing
    s16 patrolPointCount, patrolPoint;

    s16 action, step;
    s16 timer, attackTimer;
    s16 mp;
    s16 fireballAttack;    // an Attack
    s16 chargeEffectTimer; // frames in which a hit ends the halo and its sound
    s16 alertTimer;
    bool playerSeen; // just now

    s16 hitDamage; // the last
    bool hitFromFront, knockDown;
    bool isFalling, isLying; // for the last time
    HitTwist twist;          // of its chest

    u16 eventDrawFlags; // what a scene wants
    u8 lastCueFlags;
    bool isNotLockable;

    void enter(Action next, s16 nextStep = 0) {
        action = next;
        step = nextStep;
    }
};

/// The arm that hangs from its body. Null when there was no memory for it.
Task* drainArmOf(const Task* stinger);
void stopCharge(const Enemy* enemy, const Task* task, Work& stinger);

/// Chooses its round by where the game is and by the mode of its placement.
void choosePatrol(const Enemy* enemy, Work& stinger);
/// Does what its action says, for a frame.
void act(Enemy* enemy, Task* task, Work& stinger);
/// Takes what touches it, and looks for her.
void resolveContacts(Enemy* enemy, Task* task, Work& stinger);
/// Takes what earlier hits have left it with: poison and stuns.
void takeStatus(Enemy* enemy, Work& stinger);

void drainArmTask(Task* arm);
void fireballTask(Task* task);

} // namespace actor_00300
