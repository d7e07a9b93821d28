// Golems that fight in the open: pawns and rooks, with a beam sword or a grenade launcher. All four are one
// creature. A module binds its models and clips (golem_clips.h) and tells what differs in its GolemKind.
// Rooks have a shield, and their scream silences the heroine's powers.
#pragma once

#include "gameplay/effects/effect.h"
#include "main/tasks/task_rows.h"
#include "shared/creatures/golem/golem_body.h"
#include "shared/hits/twist.h"

namespace golem {

enum GolemClip : s16 {
    GOLEM_CLIP_NONE,
    GOLEM_CLIP_REST,
    GOLEM_CLIP_WALK,
    GOLEM_CLIP_TURN,
    GOLEM_CLIP_LISTEN,
    GOLEM_CLIP_STAGGER,
    GOLEM_CLIP_RECOIL_FRONT,
    GOLEM_CLIP_RECOIL_BEHIND, // it also ends a stun
    GOLEM_CLIP_STUNNED,
    GOLEM_CLIP_FALL_ON_BACK,
    GOLEM_CLIP_HIT_ON_BACK,
    GOLEM_CLIP_WRITHE_ON_BACK,
    GOLEM_CLIP_LIE_ON_BACK,
    GOLEM_CLIP_FALL_ON_FACE,
    GOLEM_CLIP_HIT_ON_FACE,
    GOLEM_CLIP_WRITHE_ON_FACE,
    GOLEM_CLIP_LIE_ON_FACE,
    // With a sword
    GOLEM_CLIP_WIND_UP,
    GOLEM_CLIP_CHARGE,
    GOLEM_CLIP_SLASH,
    GOLEM_CLIP_SWING,
    GOLEM_CLIP_SWING_END,
    // With a launcher
    GOLEM_CLIP_TAKE_AIM,
    GOLEM_CLIP_BACK_OFF,
    GOLEM_CLIP_FIRE,
    GOLEM_CLIP_LOWER,
    GOLEM_CLIP_RELOAD,
    GOLEM_CLIP_STRIKE,
    // Rooks
    GOLEM_CLIP_GATHER_SCREAM,
    GOLEM_CLIP_SCREAM,
    GOLEM_CLIP_SCREAM_BROKEN,
    GOLEM_CLIPS
};

/// How long each clip takes to take over.
constexpr u8 GOLEM_BLEND_FRAMES[GOLEM_CLIPS] = {
    0, 8, 8, 0, 8, 4, 4, 4, 4, // it rests, walks, turns, listens, and is hit
    4, 0, 0, 0, 4, 0, 0, 0,    // it lies
    8, 0, 0, 8, 0,             // its sword
    0, 0, 0, 0, 0, 8,          // its launcher
    8, 0, 4,                   // its scream
};

/// A reaction to a hit takes the place of those before it in the same frame. Each begins with step 0.
enum GolemBehavior : s16 {
    GOLEM_GUARDS,
    GOLEM_PATROLS,
    GOLEM_PURSUES,
    GOLEM_CHARGES,
    GOLEM_SWINGS,
    GOLEM_FIRES,
    GOLEM_STRIKES,
    GOLEM_SCREAMS,
    GOLEM_STAGGERS,
    GOLEM_RECOILS,
    GOLEM_IS_STUNNED,
    GOLEM_IS_FELLED,
    GOLEM_BEHAVIORS
};
enum GolemPursuitStep : s16 { GOLEM_APPROACHES, GOLEM_CHOOSES, GOLEM_LISTENS, GOLEM_TURNS_ABOUT };

/// Rows of a kind's task table. GolemKind tells that of its shield.
enum GolemRow : u8 { GOLEM_ROW_BODY, GOLEM_ROW_WEAPON, GOLEM_ROW_GRENADE };
/// Rows of its attacks.
enum GolemAttack : s32 {
    GOLEM_ATTACK_SWING = 0,
    GOLEM_ATTACK_SLASH = 1,
    GOLEM_ATTACK_GRENADE = 3,
    GOLEM_ATTACK_STRIKE = 4,
};

constexpr DamageAttack GOLEM_SWORD_ATTACKS[] = {
    {.power = 28, .reaction = GAME_ACTOR_REACTION_HIT_FLASHES}, // its swing
    {.power = 24, .reaction = GAME_ACTOR_REACTION_HIT_FLASHES}, // the slash of its charge
    {.power = 0, .reaction = GAME_ACTOR_REACTION_SILENCE},      //
    {.power = 15, .reaction = GAME_ACTOR_REACTION_PARALYSIS},   //
    {.power = 5, .reaction = GAME_ACTOR_REACTION_ORDINARY},     //
};
constexpr EnemyParams golemPawnParams(const DamageAttack* attacks) {
    return {.attacks = attacks,
            .hpMax = 425,
            .exp = 125,
            .bp = 100,
            .mp = 5,
            .critChance = 50,
            .buildupSteps = 6};
}
constexpr EnemyParams golemRookParams(const DamageAttack* attacks) {
    return {.attacks = attacks, .hpMax = 482, .exp = 250, .bp = 400, .mp = 8, .buildupSteps = 6};
}

struct GolemKind {
    GolemTraits traits;
    AnimationSet* const* clips; // by GolemClip
    const EnemyParams* params;
    TaskDesc* tasks;
    u8 shieldRow; // 0 for pawns: they have none, and don't scream
    bool hasLauncher;
};

struct GolemWork : GolemBody {
    const GolemKind* kind;
    CreatureCapsule<1> sight, laser;
    CreatureBody<1> strike; // of its weapon
    HitTwist twist;         // of its chest

    s16 behavior, step; // GolemBehavior
    s16 timer;
    s16 attackDamage; // that it has taken since its attack began
    s16 patrolLeft;   // units to the end of its line
    bool seesHer;     // in this frame, or hears her close by
    bool hasTurned;   // about, to find her
    bool isStunned;

    s16 shieldHp;
    bool isShieldUp, shieldBursts;
    KeptEffect scream;
    s16 screams, screamsLeft;

    s16 shots; // since it has reloaded
    s16 sparkFrames;
    s16 trailDelay;

    /// A new clip takes over from the one before.
    void enter(GolemBehavior next, s16 clip, s16 nextStep = 0) {
        behavior = next;
        step = nextStep;
        rig.clip = clip;
    }
    /// It has lost her, or is done with its attack.
    void listen() { enter(GOLEM_PURSUES, GOLEM_CLIP_LISTEN, GOLEM_LISTENS); }
    void pursue() { enter(GOLEM_PURSUES, GOLEM_CLIP_WALK); }
};

constexpr GolemFloor GOLEM_FLOOR_SOUNDS[GOLEM_FLOORS] = {
    {.knees = 14, .lands = 13},
    {.rightStep = 2, .leftStep = 1, .knees = 15, .lands = 9},
    {.rightStep = 4, .leftStep = 3, .knees = 16, .lands = 10},
    {.rightStep = 6, .leftStep = 5, .knees = 17, .lands = 11},
    {.rightStep = 13, .leftStep = 12, .knees = 18, .lands = 14},
};
enum GolemSound : s32 {
    GOLEM_SOUND_WEAPON = 7, // the sword, or a shot
    GOLEM_SOUND_GRENADE_BURSTS,
    GOLEM_SOUND_SCREAM = 19,
    GOLEM_SOUND_SILENCES_HER,
    GOLEM_SOUND_SHIELD_BURSTS,
};

constexpr GolemTraits golemTraits(u8 number) {
    constexpr u8 FLOOR_FILES = 10;
    return {.number = number,
            .floorFiles = FLOOR_FILES,
            .floors = &GOLEM_FLOOR_SOUNDS,
            .lying = {{},
                      {GOLEM_CLIP_FALL_ON_BACK, GOLEM_CLIP_HIT_ON_BACK, GOLEM_CLIP_WRITHE_ON_BACK,
                       GOLEM_CLIP_LIE_ON_BACK},
                      {GOLEM_CLIP_FALL_ON_FACE, GOLEM_CLIP_HIT_ON_FACE, GOLEM_CLIP_WRITHE_ON_FACE,
                       GOLEM_CLIP_LIE_ON_FACE}}};
}

// --- Its tasks

enum GolemTaskState : s32 { GOLEM_TASK_SPAWN, GOLEM_TASK_UPDATE, GOLEM_TASK_CORPSE };
void golemBodyTask(Task* task, const GolemKind& kind);
template <const GolemKind& KIND> void golemBodyTask(Task* task) {
    golemBodyTask(task, KIND);
}
void golemSwordTask(Task* sword);
void golemShieldTask(Task* shield);
void golemGrenadeTask(Task* grenade);

// --- What its files call of each other

void golemTakeContacts(Enemy* enemy, Task* task, GolemWork& golem);
/// Breaks off whatever it was about to do, and its scream.
void golemStopAttack(GolemWork& golem);

/// Its sight is on while it looks for her.
void golemLook(GolemWork& golem, bool isLooking);
/// Turns towards her from now on. Gives how far it has to turn.
s32 golemFaceHer(const Task* task, GolemWork& golem);
void golemArm(GolemWork& golem, GolemAttack attack);

/// Ends its scream, however far it was.
void golemEndScream(GolemWork& golem);
/// Readies a launcher: its laser, and a clip that the module has for itself.
void golemLauncherBegin(const Task* task, GolemWork& golem);
/// Throws its next grenade.
void golemLaunchGrenade(Enemy* golem);
void golemAnimate(GolemWork& golem);

using GolemBehaviorFunc = void(Enemy* enemy, Task* task, GolemWork& golem);
GolemBehaviorFunc golemGuard, golemPatrol, golemPursue, golemCharge, golemSwing, golemFire, golemStrike,
    golemScream;

} // namespace golem
