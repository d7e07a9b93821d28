// The stinger: what its files share.
#pragma once

#include "shared/actor/death.h"

namespace actor_00300 {

constexpr s32 STINGER_PARTS = 19;
enum StingerJoint : u8 {
    STINGER_BURST_PART = 1, // where its pieces fly from
    ACTOR_00300_SIGHT_PART = 2,
    ACTOR_00300_HIT_PART = 3,
    STINGER_ARM_PART = 7, // the drain arm hangs from it
};

enum StingerTask : s32 { STINGER_TASK_BODY, STINGER_TASK_DRAIN_ARM, STINGER_TASK_FIREBALL, STINGER_TASKS };
enum StingerTaskState : s32 { ACTOR_00300_TASK_INITIALIZE, ACTOR_00300_TASK_ACTIVE, ACTOR_00300_TASK_DEATH };

enum StingerAnim : s16 {
    ACTOR_00300_ANIM_STAND = 1,
    ACTOR_00300_ANIM_MOVE,
    ACTOR_00300_ANIM_TURN,
    ACTOR_00300_ANIM_CHARGE,
    ACTOR_00300_ANIM_RELEASE,
    ACTOR_00300_ANIM_RECOVER,
    ACTOR_00300_ANIM_DRAIN,
    ACTOR_00300_ANIM_FLINCH_BACK = 9,
    ACTOR_00300_ANIM_FLINCH_FRONT,
    ACTOR_00300_ANIM_KNOCK_DOWN_BACK,
    ACTOR_00300_ANIM_KNOCK_DOWN_FRONT,
    ACTOR_00300_ANIM_GET_UP_BACK,
    ACTOR_00300_ANIM_GET_UP_FRONT,
    ACTOR_00300_ANIM_BUILDUP,
    ACTOR_00300_ANIM_BUILDUP_END = 18,
    ACTOR_00300_ANIM_EVENT_BASE, // three for scenes
    STINGER_ANIMS = 22
};

/// Each begins with step 0.
enum StingerAction : s16 {
    ACTOR_00300_ACTION_PATROL,
    ACTOR_00300_ACTION_PURSUE,
    ACTOR_00300_ACTION_FIREBALL,
    ACTOR_00300_ACTION_DRAIN,
    ACTOR_00300_ACTION_HEAL,
    ACTOR_00300_ACTION_HURT,
    ACTOR_00300_ACTION_BUILDUP,
    ACTOR_00300_ACTION_RECHARGE,
    ACTOR_00300_ACTION_DEAD, // the task's death state has taken over
    STINGER_ACTIONS
};
enum StingerHurtStep : s16 {
    STINGER_HURT_BEGIN,
    STINGER_HURT_FLINCH,
    STINGER_HURT_DOWN,
    STINGER_HURT_GET_UP
};

enum StingerSound : s32 {
    STINGER_SOUND_STEP_1 = 0x40030001,
    STINGER_SOUND_STEP_2,
    STINGER_SOUND_FLINCH,
    STINGER_SOUND_KNOCK_DOWN,
    STINGER_SOUND_FIREBALL,
    STINGER_SOUND_FIREBALL_CHARGE,
    STINGER_SOUND_HURT,
    STINGER_SOUND_DEATH,
    ACTOR_00300_SOUND_CHARGE,
    STINGER_SOUND_DRAIN,
    ACTOR_00300_SOUND_RESTORE,
};

/// Rows of its attacks.
enum StingerAttack : s16 {
    ACTOR_00300_ATTACK_DRAIN,
    ACTOR_00300_ATTACK_FIREBALL_POISON,
    ACTOR_00300_ATTACK_FIREBALL_PARALYSIS,
    ACTOR_00300_ATTACK_FIREBALL_DARKNESS,
};

/// How long it looks for her after it has seen or felt her.
constexpr s16 ALERT_FRAMES = 450;

struct PatrolPoint {
    s16 x, z;
};

struct StingerWork {
    ClipPlayer<STINGER_PARTS> rig;
    bool blendsReaction; // into any clip

    ModelLight light;
    CreatureCapsule<1> sight;
    CreatureBody<1> drain;
    CreatureBody<3> hit;
    CreatureBody<4> grid;
    HitMemory hits;
    SquashDeath death;
    VECTOR3 previousPosition;
    MATRIX armAtRest;
    s16 drainScaleY; // of the drain arm; 4096 is its own length, 0 hides it

    const PatrolPoint* patrolPoints; // null: it does nothing
    s16 patrolPointCount, patrolPoint;

    s16 action, step;
    s16 timer, attackTimer;
    s16 speed, turnRate, yaw, targetYaw;
    s16 mp;
    s16 fireballAttack;    // a StingerAttack
    s16 chargeEffectTimer; // frames in which a hit ends the halo and its sound
    s16 alertTimer;
    bool playerSeen; // just now

    s16 hitDamage; // the last
    bool hitFromFront, knockDown, burstRequested;
    bool isFalling, isLying; // for the last time
    SVECTOR hitTwist;        // of its chest; fades

    u16 eventDrawFlags; // what a scene wants
    u8 lastCueFlags;
    bool isNotLockable;

    void enter(StingerAction next, s16 nextStep = 0) {
        action = next;
        step = nextStep;
    }
};

/// What hangs from the body is gone when there was no memory.
Task* drainArmOf(const Task* stinger);
void stopCharge(const Enemy* enemy, const Task* task, StingerWork& stinger);

/// By where the game is and by the mode of its placement.
void choosePatrol(const Enemy* enemy, StingerWork& stinger);
/// One frame of what it does.
void act(Enemy* enemy, Task* task, StingerWork& stinger);
/// What touches it, and what it sees.
void resolveContacts(Enemy* enemy, Task* task, StingerWork& stinger);
/// Poison and stuns.
void takeStatus(Enemy* enemy, StingerWork& stinger);
void twistChest(Task* task, StingerWork& stinger);

void drainArmTask(Task* arm);
void fireballTask(Task* task);

} // namespace actor_00300
