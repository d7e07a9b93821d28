// Those who wait in the dilapidated house: the Ostrane golem with its gunblade, and a woman who goes before
// it. The golem rests until ACTOR_MESSAGE_ACTIVATE wakes it, and never dies: with its last hit point it
// answers ACTOR_MESSAGE_IS_PRESENT with 0 and fights on, until the room's script takes it out of the battle.
#pragma once

#include "shared/creatures/golem/golem_body.h"
#include "shared/creatures/golem/golem_grip.h"
#include "shared/grips/hold.h"
#include "shared/hits/twist.h"
#include "shared/kit/creature.h"

/// To the golem: it wakes, and the battle counts it from now on.
constexpr s32 ACTOR_MESSAGE_ACTIVATE = 2007;

// ActorCommand::command
enum Actor521100Command : u16 {
    ACTOR_521100_COMMAND_START_FIRE = 0, // it burns while scenes run
    ACTOR_521100_COMMAND_HIDE_WEAPON = 1,
};
enum Actor521100ZelkWomanCommand : u16 {
    ACTOR_521100_ZELK_WOMAN_COMMAND_UPDATE = 0,
    ACTOR_521100_ZELK_WOMAN_COMMAND_EFFECT_WOMAN = 1, // she bleeds for two seconds
    ACTOR_521100_ZELK_WOMAN_COMMAND_FLATTEN = 2,
    ACTOR_521100_ZELK_WOMAN_COMMAND_STOP_EFFECTS = 3,
    ACTOR_521100_ZELK_WOMAN_COMMAND_EFFECT_PLAYER = 4, // the heroine does
};

namespace actor_521100 {

using golem::GOLEM_PARTS;

constexpr u8 GUNBLADE_HAND = 8;
constexpr SVECTOR GUNBLADE_TIP = {-800, 100, 0, 0}; // in that hand

enum Clip : s16 {
    CLIP_REST = 1,
    CLIP_STANCE_ENTER = 3,
    CLIP_STANCE_HOLD,
    CLIP_SLASH,
    CLIP_LONG_SLASH,
    CLIP_STANCE_RECOVER,
    CLIP_STANCE_SWING,
    CLIP_SEIZE = 10,
    CLIP_HOLD,
    CLIP_DIES_IN_FIRE = 13,
    CLIP_GUARD,
    CLIP_GUARD_END,
    CLIP_STAGGER,
    CLIP_FLINCH,
    CLIP_WALK,
    CLIP_THROW,
    CLIP_KILL,
    CLIP_SPAWN,
    CLIP_FIRST_OF_SCENES,
    CLIPS = 36
};
/// How long each clip takes to take over.
constexpr u8 BLEND_FRAMES[CLIPS] = {0, 8, 0, 8, 0, 8, 8, 0, 0, 0, 0, 0, 0, 0, 3, 0, 3, 8, 0, 1, 1};

enum Sound : s32 {
    SOUND_LEFT_STEP = 0x401C0001,
    SOUND_RIGHT_STEP,
    SOUND_GUARD,
    SOUND_STAGGER,
    SOUND_STAGGER_DEEP,
    SOUND_FLINCH,
    SOUND_STANCE,
    SOUND_SLASH,
    SOUND_SWING,
    SOUND_DIES_IN_FIRE = 0x401C000C,
    SOUND_FIRE = 0x401C000E,
    SOUND_THROW,
};

enum Attack : s16 { ATTACK_NONE = -1, ATTACK_SLASH, ATTACK_LONG_SLASH, ATTACK_STANCE, ATTACK_SQUEEZE };

enum Behavior : s16 {
    APPROACHES,
    ATTACKS,
    HAS_HER,
    STAGGERS,
    GUARDS,
    FLINCHES,
    WALKS_ITS_WAY, // in view 2, where the furniture stands between them
};
enum ApproachStep : s16 { APPROACH_WAITS, APPROACH_WALKS };
enum AttackStep : s16 {
    ATTACK_IS_CHOSEN,
    ATTACK_SLASHES,
    ATTACK_SLASHES_FAR,
    ATTACK_TAKES_STANCE,
    ATTACK_HOLDS_STANCE,
    ATTACK_SWINGS,
    ATTACK_RECOVERS
};
enum WayStep : s16 { WAY_FIRST, WAY_SECOND, WAY_BACK };

struct Work {
    ModelLight light;
    ClipPlayer<GOLEM_PARTS> rig;
    CreatureBody<5> ground;
    CreatureBody<3> hurt;
    CreatureBody<1> blade, forearm; // they strike
    // They look for walls: before it, and where it would hold her.
    CreatureCapsule<1> wayToHer;
    CreatureBody<1> placeForHer;
    HitMemory hits;
    HitTwist twist;
    CreatureGait gait;
    u8 stepMarks;

    // The fight
    Behavior behavior;
    s16 step;
    s16 timer;
    s16 flinchPause;
    s16 distance; // to her, on the level
    Attack attack, previousAttack;
    s16 leapSpeed;   // with its blow, to whom no step brings it; 0: it steps
    bool isSwinging; // a hit brings it out of that
    bool meetsWall;  // before it, in this frame
    bool returnsToWay;
    s16 wayStep; // to which it returns

    // While it has her
    PlayerHold hold;
    golem::GolemGripStep fist;
    s16 heldFrames;
    bool holdsFromAhead, hasGotFree;

    // What the room's script wants
    bool isAwake, isBeaten;
    bool isInScene;
    bool hidesWeapon;
    u8 shown; // WalkerDrawFlags, as the last ACTOR_MESSAGE_SET_MODEL_DRAW had them
    struct {
        s16 stage, timer, frames;
    } fire;

    void become(Behavior next, s16 nextStep = 0) {
        behavior = next;
        step = nextStep;
    }
};

// --- What its files call of each other

/// It waits a while, and comes. Takes one random number.
void approach(Work& golem);
using BehaviorFunc = void(Enemy* enemy, Task* task, Work& golem);
BehaviorFunc runBehavior, runGrab;
void takeHit(Enemy* enemy, Task* task, Work& golem, const WorldCollisionContact& contact);
/// Both of its weapons hurt, or don't.
void setArmed(Work& golem, bool isArmed);
/// She stands close before it: it turns to her, and seizes her once it faces her.
bool trySeize(Work& golem);

} // namespace actor_521100
