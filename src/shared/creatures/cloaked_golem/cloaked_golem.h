// Golems that can't be seen: the knight and the bishop. Both are one creature. It waits until the heroine
// comes to one of the places that it knows (haunts.h); then it seizes her from behind, strikes beside her, or
// charges along a red beam, and is gone again. A module binds its clips (cloaked_golem_module.h) and tells
// what differs in its Kind.
#pragma once

#include "shared/creatures/cloaked_golem/cloak.h"
#include "shared/creatures/cloaked_golem/haunts.h"
#include "shared/creatures/golem/golem_body.h"
#include "shared/creatures/golem/golem_grip.h"
#include "shared/grips/hold.h"

struct TaskMessageEntry;

namespace cloaked_golem {

/// In the order of its module's list.
enum Clip : s16 {
    CLIP_NONE,
    CLIP_SEIZE,
    CLIP_HOLD,
    CLIP_CLOSE_FIST,
    CLIP_STAND,
    CLIP_STRIKE,
    CLIP_ADVANCE,
    CLIP_CHARGE,
    CLIP_STAGGER,
    CLIP_RECOIL_FRONT,
    CLIP_RECOIL_BEHIND,
    CLIP_RECOVER,
    CLIP_BACK_AWAY,
    CLIP_FALL_ON_BACK,
    CLIP_HIT_ON_BACK,
    CLIP_WRITHE_ON_BACK,
    CLIP_LIE_ON_BACK,
    CLIP_FALL_ON_FACE,
    CLIP_HIT_ON_FACE,
    CLIP_WRITHE_ON_FACE,
    CLIP_LIE_ON_FACE,
    CLIP_DROP_HER,
    CLIPS
};
/// Hers, while it has her.
enum HeldClip : s32 { HELD_IS_SEIZED = 1, HELD_HANGS, HELD_DIES, HELD_IS_RELEASED };

/// Rows of its attacks.
enum Attack : s32 { ATTACK_SQUEEZE, ATTACK_STRIKE, ATTACK_CHARGE, ATTACKS = 4 };

struct Kind {
    golem::GolemTraits traits;
    const HauntedRoom* (*findHaunts)(); // of the room where she is; null when it doesn't know that
    AnimationSet* const* clips;         // by Clip
    AnimationSet** heldClips;           // by HeldClip, as long as her own banks
    const EnemyParams* params;
    s16 breaksCharge;   // so much damage
    s16 recoverFrames;  // at least
    s16 attacksCounted; // with each it waits less, up to so many
    s16 aimFrames;
    s16 squeezePause;
    u8 waits[16]; // frames between two attacks, by chance
    // Chances out of 16
    u8 honestStrikes; // that are no decoys
    u8 counterHolds;  // against whoever touched a decoy; else it strikes
};
extern const Kind KNIGHT, BISHOP;

enum Behavior : s16 {
    WAITS,
    SEIZES,
    STRIKES,
    CHARGES,
    RECOVERS,
    STAGGERS,
    RECOILS,
    LIES,
    LOOKS_OUT, // until she comes to one of its places
    BEHAVIORS
};
enum WaitStep : s16 {
    WAIT_BEGINS,
    WAIT_LASTS,
    WAIT_CHOOSES,
    WAIT_TRIES_HOLD,
    WAIT_TRIES_STRIKE,
    WAIT_CHARGES
};
/// Some hits make its cloak fail: once it recovers in view, the next flinch hides it again.
enum Exposure : u8 { NOT_EXPOSED, IS_EXPOSED, WAS_EXPOSED };
enum HoldState : u8 { HOLD_NONE, HOLD_LASTS, HOLD_ENDS };
enum HoldBreak : u8 { BREAK_NONE, BREAK_BY_HER, BREAK_BY_HIT };

struct Work : golem::GolemBody {
    const Kind* kind;
    const HauntedRoom* room; // null for one that it doesn't know
    Cloak cloak;
    CreatureBody<1> strike; // of a hand, or of all of it
    CreatureCapsule<1> beam;
    // Whether there is room for it beside her. Both leave their contacts in the first one.
    CreatureCapsule<1> wayProbe;
    WorldCollisionBody placeProbe;
    s32 appearSound, vanishSound; // ids of those that may still be heard

    s16 behavior, step; // Behavior
    s16 timer;
    bool isNew;       // the attack: its body can't be hit before the next frame
    bool isAttacking; // light hits don't stop it
    s16 attackDamage; // that it has taken since its attack began
    bool isDecoy, decoyIsTorn;
    bool isCountering;
    Exposure exposed;
    s16 attacks;
    s16 lastAttack, repeats; // Behavior
    const Haunt* haunt;      // from where it charges
    s16 aimFrames;

    VECTOR3 comesTo;
    s16 comesFacing;

    PlayerHold hold;
    HoldState holdState;
    HoldBreak holdBreak;
    golem::GolemGripStep fist;
    s16 graceFrames, squeezes, releaseFrames;
    bool hasSqueezed; // ever: the first time never kills

    void enter(Behavior next) {
        behavior = next;
        step = 0;
    }
};

enum TaskState : s32 { TASK_SPAWNS, TASK_LIVES, TASK_LIES_DEAD, TASK_STAYS_AWAY };
void bodyTask(Task* task, const Kind& kind);
template <const Kind& KIND> void bodyTask(Task* task) {
    bodyTask(task, KIND);
}

// --- What its files call of each other

enum Sound : s32 {
    SOUND_APPEARS = 0x7,
    SOUND_VANISHES = 0x8,
    SOUND_IS_GONE = 0xF,
    SOUND_STRIKES = 0x10,
    SOUND_DROPS_HER = 0x11,
};
void sound(const Enemy* enemy, const Task* task, const Work& golem, Sound number);
/// It comes out of its cloak, or goes back, with a sound that cutOff() ends.
void appear(const Enemy* enemy, const Task* task, Work& golem, s16 forGlass, s16 forOutline);
void vanish(const Enemy* enemy, const Task* task, Work& golem, s16 forGlass, s16 forOutline);
void cutOff(s32& soundId);

/// It can be hit from now on, unless it was just now. A decoy is in nobody's way.
void showBody(Work& golem, bool isDecoy = false);
void standAt(const Task* task, const VECTOR3& place, s16 yaw);
/// Its strike hurts from now on, around a point of part `frame`; 0 is the whole golem.
void arm(const Task* task, Work& golem, Attack attack, s32 frame, const SVECTOR& at, u16 radius);

void takeContacts(Enemy* enemy, Task* task, Work& golem);
/// Chooses what it does about so much damage.
void react(const Enemy* enemy, Work& golem, s32 damage);
/// She is let go and gets her control back, whatever else it does.
void finishRelease(const Enemy* enemy, const Task* task, Work& golem);

/// The box in which she is; null for none.
const Haunt* boxAroundHer(const Work& golem);
void linkProbes(const Task* task, Work& golem);
void linkBeam(const Task* task, Work& golem);

using BehaviorFunc = void(Enemy* enemy, Task* task, Work& golem);
BehaviorFunc wait, seize, strike, charge, recover, stagger, recoil, lie, lookOut;

} // namespace cloaked_golem
