// The scavenger: it hops about and attacks (scavenger_moves.cpp), looks for a clear way (scavenger_way.cpp),
// holds on to the heroine or her companion (scavenger_grab.cpp), is hit and dies (scavenger_hits.cpp), and
// comes in waves (scavenger_waves.cpp).
#pragma once

#include "shared/grips/hold.h"
#include "shared/hits/twist.h"
#include "shared/kit/creature_states.h"

struct ActorCommand;

namespace actor_01600 {

constexpr s32 PARTS = 9;
constexpr s32 BODY = 1;

/// In the order of the module's table.
enum ScavengerClip : s16 {
    CLIP_REST = 1,
    CLIP_WAKE,
    CLIP_ROAM_IDLE,
    CLIP_HOP,
    CLIP_ADVANCE,
    CLIP_ZIGZAG,
    CLIP_TURN_RIGHT,
    CLIP_TURN_LEFT,
    CLIP_SETTLE,
    CLIP_STARTLE,
    CLIP_THROWN_FORWARD,
    CLIP_STAGGER = 14,
    CLIP_POSED = 17,
    CLIP_STUNNED = 19,
    CLIP_RISE_FORWARD = 21,
    CLIP_RISE_BACK,
    CLIP_HOP_ON,
    CLIP_HOP_ENDS,
    CLIP_LOOK_ABOUT,
    CLIP_LUNGE,
    CLIP_LUNGE_LANDS,
    CLIP_SEIZE,
    CLIP_HOLD,
    CLIP_LET_GO,
};

enum ScavengerSound : s32 {
    SOUND_LANDS = 0x40100001,
    SOUND_TAKES_OFF,
    SOUND_RIGHT_FEET,
    SOUND_LEFT_FEET,
    SOUND_FALLS,
    SOUND_MUTTERS, // three of them
    SOUND_IS_GONE = 0x4010000A,
    SOUND_LETS_GO,
    SOUND_DIES,
    SOUND_BITES,
    SOUND_RUSTLES,
};

enum ScavengerAttack : s32 { ATTACK_HOLD, ATTACK_LUNGE };

enum State : u8 {
    // It hasn't noticed anybody yet
    SLEEPS,
    WAKES,
    LOOKS_ABOUT,
    TURNS,
    HOPS,
    HOPS_ON,
    STOPS,
    IS_STARTLED,
    // It attacks
    ADVANCES,
    ZIGZAGS,
    TURNS_TO_HER,
    SETTLES,
    LUNGES,
    LEAPS,
    LANDS,
    RISES,
    SEIZES,
    HOLDS,
    LETS_GO,
    IS_KNOCKED_BACK,
    // Something holds it up
    STAGGERS,
    IS_STUNNED,
    IS_FLOORED,
    POSES,
    STATES
};
enum DeathStep : u8 {
    DEATH_BEGINS,
    DEATH_SINKS,
    DEATH_REPORTS, // the last of a scene
    DEATH_LEAVES,
    DEATH_IS_REPORTED, // the room takes it away
};
constexpr bool isAttack(State state) {
    return state >= ADVANCES && state <= IS_KNOCKED_BACK;
}

/// Turns by `rate` a frame until it faces a way; without one it faces whom it is after.
struct Turn {
    s16 left, rate;
    bool isWanted;
};

/// Looks along a line, or around for a gap.
struct WaySearch {
    CreatureCapsule<1> probe;
    struct {
        s16 from, to; // yaws from where it faces; never folded
    } gaps[8];
    u8 phase; // SearchPhase
    u8 gapCount;
    bool isInGap;
    s16 yaw;
    s16 wanted; // the answer: where the way leads, from where it faces
};

/// What targets follow: it doesn't jump when the scavenger does.
struct CalmTarget {
    GfxCoord frame;
    s16 timer; // frames until it is where the scavenger is; 0 when it is there
};

struct Work {
    ClipPlayer<PARTS> rig;
    ModelLight light;
    CreatureCapsule<1> sight;
    CreatureBody<4> hit, grid;
    CreatureBody<1> bite;
    WaySearch way;
    CalmTarget target;
    HitMemory hits;
    HitTwist twist;
    PlayerHold hold;
    SquashDeath squash;
    VECTOR3 previousPosition;
    Turn turn;
    s32 mode; // of its placement: ScavengerPlace

    State state;
    s16 yaw;
    s16 speed;                  // ahead
    s16 climbSpeed, jumpHeight; // below 0 is up
    s16 delay;                  // frames until it wakes, or comes
    s16 timer;
    s16 mutterTimer;
    s16 hopBegins; // by frames earlier than its clip
    s16 deathTimer;
    u8 hops, bites;
    DeathStep deathStep;
    u8 stagedClip; // what a script has it play next
    u8 shotFrames; // since a scene has shot it; 0 when none has
    bool isActive; // it has come, if it had to
    bool isShown;  // by a script, before that
    bool isInAir;
    bool isHeldUp; // it doesn't fall
    bool hasHeard, hasNoticed;
    bool hasBitten;
    bool entersLeaping; // out of hiding: that doesn't hurt
    bool leapsFar;
    bool isFloored; // by what stuns it
    bool isDead, hasBurst;
    bool isUnpaid; // until its room is told
    bool hidesShadow;
    bool isAfterCompanion;

    void become(State next);
    /// From its start.
    void play(ScavengerClip clip) { rig.restart(clip); }
    void jump(s16 climb) {
        isInAir = true;
        isHeldUp = false;
        climbSpeed = jumpHeight = climb;
    }
    void land() {
        isInAir = false;
        climbSpeed = jumpHeight = 0;
    }
};

using StateFunc = void(Enemy* enemy, Task* task, Work& scavenger);
// scavenger_moves.cpp
StateFunc sleep, wake, lookAbout, turnAbout, hop, hopOn, stop, startle, advance, zigzag, settle, lunge, leap,
    landHard, getUp, flyBack, stagger, lieStunned, lieFloored, turnToHer;
// scavenger_grab.cpp
StateFunc seize, holdOn, letGo;

// --- Shared by its files

void scavengerTask(Task* task);
/// One of the module's others; `test` tells which.
template <typename Test> bool anyOther(const Task* task, Test test) {
    const Task* const first = task->parent ? task->parent->firstChild : nullptr;
    const Task* other = first;
    while (other) {
        if (other != task && other->callback == scavengerTask && other->work && test(workOf<Work>(other))) {
            return true;
        }
        other = other->nextSibling == first ? nullptr : other->nextSibling;
    }
    return false;
}

void scavengerSound(const Enemy* enemy, const Task* task, s32 sound);
/// Plays its clip, lights it and draws its shadow.
void scavengerShow(Enemy* enemy, Task* task, Work& scavenger, bool hasShadow);
/// Lets it roam again. It looks for a way first.
void roam(Work& scavenger);
/// Begins the battle, unless a scene lets them in: that does it itself.
void engage();
void attack(Work& scavenger);
void face(const Task* task, Work& scavenger, s32 yaw);
void turnStep(Task* task, Work& scavenger);
void sidestep(GfxCoord& root, s32 distance);
void knockBack(Task* task, Work& scavenger);
/// Lets it see as far as it does awake, or nothing.
void enableSight(Work& scavenger, bool isOn);

/// Whom it is after: the nearer of the heroine and her companion.
struct Quarry {
    Task* task; // null when nobody is there
    s32 yaw;    // from where it faces, -2048 to 2048
    s32 distance, height;
};
Quarry quarryOf(const Task* task, Work& scavenger);

// scavenger_way.cpp
enum WayAnswer : s32 { WAY_UNKNOWN, WAY_FOUND, WAY_BLOCKED };
void wayBegin(Work& scavenger);
void wayEnd(Work& scavenger);
/// Looks for a way all around it: once a frame.
WayAnswer waySearch(Work& scavenger, const Quarry& quarry);
/// Whether something stood between it and its quarry in the last frame. Ask once a frame.
bool wayIsBlocked(Work& scavenger, const Quarry& quarry);

// scavenger_grab.cpp
bool mayGrab(const Task* task, const Quarry& quarry);
/// Lets go of whom it holds, however that comes. Does nothing when it holds nobody.
void endGrab(Work& scavenger);

// scavenger_hits.cpp
void sufferHits(Enemy* enemy, Task* task, Work& scavenger);
void sufferReactions(Enemy* enemy, Task* task, Work& scavenger);
/// Throws its pieces, or only one of them.
void burst(Task* task, Work& scavenger, bool isWhole);
void die(Enemy* enemy, Task* task);

// scavenger_waves.cpp
enum ScavengerPlace : s32 { PLACE_HERE, PLACE_FIRST_WAVE, PLACE_JOINS_FIRST_WAVE, PLACE_STAGED };
constexpr u8 WAVE_STAGED = 3; // from there on its room is told when all are dead
void hideForWave(Enemy* enemy, Task* task, Work& scavenger);
void waitForWave(Enemy* enemy, Task* task, Work& scavenger);
void linkBodies(Enemy* enemy, Task* task, Work& scavenger);
s32 obeyCommand(Task* task, const ActorCommand& command);
/// Whether its room is told when all are dead, and so its battle goes on until then.
bool countsForRoom(const Work& scavenger);
/// Pays for one of which nothing is left to be seen, unless it is the last and reports to the room.
void endInRoom(Task* task, Work& scavenger);
/// Tells the room that all are dead, as soon as no scene runs.
void reportLast(Task* task, Work& scavenger);
/// Ends one that has fallen out of the room.
void vanish(Enemy* enemy, Task* task, Work& scavenger);

} // namespace actor_01600
