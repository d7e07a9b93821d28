// Stalkers that hunt: the zebra and the ivory one. They crawl after whom they want, on the floor and on the
// ceiling, strike with a blade, leap back, seize her and bite. A module derives its work from Hunter, and
// tells in its HunterKind what differs:
//
//     constexpr EnemyTaskFunc _gStates[HUNTER_TASKS] = {_spawn, hunterLive, hunterDie, hunterStayGone};
//
// Its behaviours are functions that run once a frame, before its clip is ticked. Each begins with step 0.
#pragma once

#include "shared/creatures/stalker/stalker.h"
#include "shared/grips/hold.h"

struct TaskMessageEntry;

namespace stalker {

enum Behavior : s16 {
    WAITS,
    WAKES,
    WALKS,
    FLINCHES,
    RECOILS,
    IS_STUNNED,
    STRIKES_LEFT,
    STRIKES_RIGHT,
    SEIZES,
    LEAPS_BACK,
    CRAWLS_ON_BACK,
    RIGHTS_ITSELF,
    LEAPS_UP, // to the ceiling at `ceilingY`
    DROPS,
    FALLS, // hurt
    IS_FELLED,
    LEAVES_CEILING,
    HIDES,
    BEHAVIORS
};

enum Stun : u8 { STUN_NONE, STUN_IS_SHORT, STUN_AS_STATUS };

/// What it may ask of the room. The answer is there a frame later.
enum Probe : u8 {
    PROBE_TARGET,  // whether something stands in between
    PROBE_BEHIND,  // how far the next wall is
    PROBE_CEILING, // how high
};

struct HunterKind;

struct Hunter : Body {
    const HunterKind* rules;
    CreatureBody<8> hit;
    WorldCollisionBody* walls; // the body that they stop: `hit`, or one of the module's own
    CreatureCapsule<8> probe;
    Probe asked;
    bool asksForCeiling; // to leap there
    VECTOR3 wasAt;       // a frame ago
    s16 floorY;          // where it was placed
    s16 shadowY;

    VECTOR3 target;
    s32 distance; // to that, on the level
    s32 turn;     // from where it faces: to either side
    s32 herTurn;  // from where she faces to it

    s16 behavior, step; // Behavior
    s16 pause;          // until its next attack
    s16 climbPause;     // until it may change between floor and ceiling
    u16 backFrames;     // until it rights itself
    HitAnswer answer;   // stays until a behaviour takes it
    Stun stun;
    bool isHit;     // just now
    bool mayNotDie; // it holds her, or is in the air
    s16 burning;    // frames: whoever hides can be aimed at then
    s16 walkRate, turnStep;
    bool isHurried;
    s16 ceilingY;
    VECTOR3 leap; // where it ends, or a frame's step

    bool isOut[SIDES]; // its blades
    s16 swings[SIDES];

    PlayerHold hold;
    s16 holdFrames, rounds;
    bool isFree;    // she has got free, or has died
    bool hasKilled; // in its grip
    u8 roomCommand; // and 1; 0 is none

    void enter(s16 next) {
        behavior = next;
        step = 0;
    }
    void foldBlades() { isOut[RIGHT] = isOut[LEFT] = false; }
};

using HunterFunc = void(Enemy* enemy, Task* task, Hunter& hunter);

/// It comes onto her, bites round after round, and lets go.
struct BiteSpec {
    AnimationSet** clips; // hers, as PlayerHold takes them
    s16 held, released;   // among them
    s16 bites, letsGo;    // its own
    s16 presses;          // to get free
    s16 rounds, attack;
    s16 frames[3];  // of a round, in which it bites; 0 for none
    s16 above;      // its root over hers
    s16 windUp;     // frames before it tries, twice
    bool onlyAhead; // and only near; else from wherever it is
    bool hopsOff;   // backwards; else it drops down
};

struct HunterKind {
    StalkerKind stalker;
    HunterFunc* behaviors[BEHAVIORS]; // its own, or those below
    BiteSpec bite;

    /// Whom or what it is after.
    VECTOR3 (*findTarget)(const Task* task, Hunter& hunter);
    /// Out of its cloak; nothing when it is to be seen.
    HunterFunc* show;
    /// Its cloak, once a frame.
    HunterFunc* changeCloak;
    HitAnswer (*answerTo)(Enemy* enemy, Hunter& hunter, const CreatureHit& hit);
    /// Out of walls, and of whom it touches. The contacts are cleared after that.
    HunterFunc* giveWay;
    /// Last in each frame, also of a paused or dying one: its shadows, its blades, the picture behind it.
    HunterFunc* draw;
    /// How it looks once it is dead: at first CORPSE_LIES, then as corpseStep() tells. One that bursts is
    /// CORPSE_IS_HIDDEN at once.
    void (*showCorpse)(Enemy* enemy, Task* task, Hunter& hunter, CorpseStep step);

    size_t workBytes;        // of the module's own record
    bool burns;              // for a while, when fire has hit it
    s16 bladeOnAt;           // the frame of its strike from which the blade hurts: up to the 27th
    s16 strikePause;         // after that, at least; 0 for none
    bool flinchesStriking;   // light hits end its strike
    s16 leapsBack;           // so far
    bool landsSoftly;        // it slows down on its way back
    s16 climbPause;          // after it has come to the ceiling or the floor,
    s16 climbPauseMore;      // and by chance so much more: 2^n - 1. 0 takes no random number
    bool shadowFadesInAir;   // between floor and ceiling
    bool hidesBlades;        // when they are folded
    bool rightsItselfOnFoot; // which stays where it is
    s16 diesFallen;          // its last clip when it was killed on the ceiling
};

// --- The states of its task

enum HunterTask : s32 { TASK_SPAWNS, TASK_LIVES, TASK_DIES, TASK_IS_GONE, HUNTER_TASKS };

/// Readies bodies, blades, target and battle, after enemyAllocWork(). It is where it was placed, and WAITS.
void hunterBegin(Enemy* enemy, Task* task, Hunter& hunter, const HunterKind& kind, const BodySpec& hit);
void hunterLive(Enemy* enemy, Task* task);
void hunterDie(Enemy* enemy, Task* task);
void hunterStayGone(Enemy* enemy, Task* task);

/// The rooms' commands 0 to 3, and the end of her hold.
extern const TaskMessageEntry HUNTER_MESSAGES[];

// --- What behaviours call

/// Finds its target, distance and turns: first in each frame.
void track(const Task* task, Hunter& hunter);
/// What the last hit wants, whenever that was. False when it wants nothing.
bool takeAnswer(Hunter& hunter);
/// As takeAnswer(), for one that was hit just now.
inline bool takeHitAnswer(Hunter& hunter) {
    return hunter.isHit && takeAnswer(hunter);
}
/// Crawls on, on its feet or on its back.
inline void goOn(Hunter& hunter) {
    hunter.enter(hunter.isOnBack ? CRAWLS_ON_BACK : WALKS);
}
inline bool isAhead(s32 turn) {
    return turn > -512 && turn < 512;
}

void ask(const Task* task, Hunter& hunter, Probe what);
/// 0 for nothing there.
s32 askedFor(const Task* task, Hunter& hunter);
inline void setWallsOn(WorldCollisionBody& body, bool areOn) {
    body.flags = static_cast<u16>(areOn ? body.flags | WORLD_COLLISION_BODY_GRID_ENABLED
                                        : body.flags & ~WORLD_COLLISION_BODY_GRID_ENABLED);
}
inline void stopAsking(Hunter& hunter) {
    setWallsOn(hunter.probe.body, false);
}

/// It waits for its next attack, `least` frames and up to 78 more. Takes two random numbers.
void pauseAttacks(Hunter& hunter, s16 least);

/// Walks to its target, hand over hand: the first frame, and each other one. On long ways it hurries, which
/// takes a random number.
void startWalk(const Enemy* enemy, const Task* task, Hunter& hunter);
void walkOn(const Enemy* enemy, const Task* task, Hunter& hunter);
/// Goes on with the gait alone for a frame.
void stepOn(const Enemy* enemy, const Task* task, Hunter& hunter, s16 rate);

/// Shows a ripple, where the room has water.
void ripple(const Task* task, s32 size, s16 height);
/// A ring of spray around it, and a ripple.
void splash(const Task* task, s16 height);

// --- Behaviours that both share

HunterFunc flinch, recoil, stayStunned, lieFelled;
HunterFunc crawlOnBack, rightItself;
HunterFunc leapUp, drop, fallDown, leaveCeiling;
HunterFunc strikeLeft, strikeRight, leapBack, seize;

} // namespace stalker
