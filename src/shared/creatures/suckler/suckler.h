// Sucklers: small creatures that walk up and down, nap, run at the heroine, and burst. A kind tells one of
// them from another: its numbers, its clips, and what it does besides. A module has its task, its states and
// its orders.
#pragma once

#include "shared/clips/clip_rig.h"
#include "shared/clips/cues.h"
#include "shared/kit/creature_states.h"

namespace suckler {

constexpr s32 PARTS = 6, CONTACTS_MAX = 8;
enum SucklerJoint : u8 { SUCKLER_TRUNK = 1, SUCKLER_HEAD = 2, SUCKLER_LEFT = 4, SUCKLER_RIGHT = 5 };

enum SucklerClip : s16 {
    SUCKLER_HANG = 1,
    SUCKLER_WALK,
    SUCKLER_RUN,
    SUCKLER_SETTLE, // ends, as the way out of its sleep does
    SUCKLER_SLEEP,
    SUCKLER_ROUSE,
    SUCKLER_BURST = 10,
};

/// What all kinds do. A kind's own states begin behind them.
enum SucklerStateNumber : s16 {
    SUCKLER_IS_HIDDEN,
    SUCKLER_SETTLES,
    SUCKLER_SLEEPS,
    SUCKLER_ROUSES,
    SUCKLER_CHASES,
    SUCKLER_SWELLS, // and bursts
    SUCKLER_DIES,   // and bursts at once
    SUCKLER_PATROLS,
    SUCKLER_RETURNS,
    SUCKLER_OWN_STATES,
};
struct SucklerState {
    EnemyTaskFunc run;
    bool showsItself; // else it is shown in each frame, with its shadow
};

/// How it bursts. The blow hurts the heroine, the wave other creatures.
struct SucklerBlast {
    s32 attack; // row of its attacks
    s32 waveKey;
    u16 reach, waves[3]; // frame by frame
    // When it has swollen first: until when it can still be hit and its blow lasts, and when it pays
    s16 canBeHitUntil, blowEnds, pays;
};

struct SucklerWork;

struct SucklerKind {
    const EnemyParams* params;
    AnimationSet* const* clips;
    const SucklerState* states;
    const TaskMessageEntry* messages;
    PoseCue steps[4];
    s32 hurtSound, burstSound; // 0 for none
    SucklerBlast blast;
    s32 contacts;     // of the bodies that can be touched
    s16 shadow;       // half its side
    bool givesLife;   // to a power that drains
    bool snores;      // else it is heard as it lies down
    bool dreadsTouch; // bursts when the heroine touches it
    /// Once a frame while it runs at her, from so far away.
    void (*meetsHer)(const Task*, SucklerWork&, s32 distance);
    /// Perhaps: as it goes off.
    void (*goesOff)(Task*);
    /// Perhaps: after its state, in each frame.
    void (*afterState)(Enemy*, Task*);
};

/// Of the clips that all kinds have.
constexpr SucklerKind withSteps(SucklerKind kind, s32 sound) {
    constexpr struct {
        s16 clip, pose;
    } STEPS[] = {{SUCKLER_WALK, 17}, {SUCKLER_WALK, 21}, {SUCKLER_RUN, 13}, {SUCKLER_RUN, 18}};
    for (s32 i = 0; i < 4; i++) {
        kind.steps[i] = {.clip = STEPS[i].clip, .pose = STEPS[i].pose, .dust = {}, .sound = sound};
    }
    return kind;
}

struct SucklerWork {
    const SucklerKind* kind;
    ClipRig clips;
    AnimationSlot slots[PARTS];
    u8 poses[PARTS][16];
    CueLatch steps;
    s16 rate, rateBias; // of its clips: its own pace, and what its state adds
    s16 loops;          // of the clip that it plays

    s16 state, previousState;
    bool isNew; // the first frame of a state
    s16 timer;
    s16 nearFrames, farFrames; // of the heroine, while it runs at her

    ModelLight light;
    CreatureBody<CONTACTS_MAX> grid, hit;
    CreatureBody<1> blow, wave;
    EffectSpawnArg hitEffect;
    VECTOR3 home, patrol[2];
    s16 patrolPoint;
    bool isAirborne;
    bool isSpent;    // it has begun to burst, and never comes back
    bool owesReward; // for that
    MATRIX colors;   // before it

    void become(s16 next) { state = next; }
    bool hasEnded() const { return slots[1].status.fields.flags & ANIMATION_SLOT_REACHED_BOUNDARY; }
    bool hasLooped() const { return slots[1].status.fields.flags & ANIMATION_SLOT_FOLLOWED_JUMP; }
};

// --- The frame around its states

void sucklerBegin(Enemy* enemy, Task* task, SucklerWork& suckler, const SucklerKind& kind);
void sucklerUpdate(Enemy* enemy, Task* task);

/// Begins a clip.
void sucklerPlay(SucklerWork& suckler, s16 clip, s16 rateBias = 0);
/// Goes on with it for a frame.
void sucklerAnimate(SucklerWork& suckler);
/// Lets it be seen, aimed at and touched, in a new clip.
void sucklerTakeUp(Enemy* enemy, Task* task, s16 clip, s16 rateBias = 0);
/// `areOn` for those that can be touched and stand on the ground; those of its burst are off either way.
void sucklerSetBodies(SucklerWork& suckler, bool areOn);

/// Turns it towards a place, by `most` at most, and takes a step. True when a wall has pushed it back.
bool sucklerWalk(Task* task, const VECTOR3& place, s32 most, s32 step);
/// Moves it away from whom it touches. Some kinds burst when that is the heroine.
void sucklerGiveWay(Task* task);

// --- Messages

/// One that has burst stays hidden.
s32 sucklerSetVisibility(Task* task, u32 mode);

// --- States

void sucklerHides(Enemy* enemy, Task* task);
void sucklerSettles(Enemy* enemy, Task* task);
void sucklerSleeps(Enemy* enemy, Task* task);
void sucklerRouses(Enemy* enemy, Task* task);
void sucklerChases(Enemy* enemy, Task* task);
void sucklerPatrols(Enemy* enemy, Task* task);
void sucklerReturns(Enemy* enemy, Task* task);
void sucklerSwells(Enemy* enemy, Task* task);
void sucklerDies(Enemy* enemy, Task* task);
/// As sucklerSwells(), in another clip.
void sucklerSwellsIn(Enemy* enemy, Task* task, s16 clip);
/// The frame in which one that swells goes off, as its `timer` counts them.
constexpr s16 SUCKLER_GOES_OFF = 42;

// --- How one comes down from a wall or a ceiling

enum SucklerDropPlace : u8 { SUCKLER_ON_LEFT_WALL, SUCKLER_ON_RIGHT_WALL, SUCKLER_ABOVE_FLOOR };
struct SucklerDropIn {
    s16 leap, land; // clips, which end
    SucklerDropPlace place;
};
/// Places it where it waits, in the first frame: there it walks on the spot.
void sucklerBeginDropIn(SucklerWork& suckler, const SucklerDropIn& how);
/// Moves it for a frame. True when it stands on the floor.
bool sucklerDropsIn(Task* task, SucklerWork& suckler, const SucklerDropIn& how);

// What it shares with one that only walks through a scene

/// The frame of a leap in which it begins to fall.
constexpr s32 SUCKLER_FALLS = 40;
/// Moves it for a frame of a leap, down to the floor. From a wall it also flies ahead.
void sucklerFall(GfxCoord& root, s32 frame, s32 speed, bool isFromWall);

struct SucklerRoll {
    s32 aside, angle; // how far it slides in this frame; of its trunk
};
/// How it rolls, `frame` frames after it has landed. One that struggles jerks back now and then.
SucklerRoll sucklerRoll(s32 frame, bool struggles);

// In the order of their numbers; a kind adds its own.
#define SUCKLER_STATES                                                                                       \
    {sucklerHides, true}, {sucklerSettles}, {sucklerSleeps}, {sucklerRouses}, {sucklerChases},               \
        {sucklerSwells, true}, {sucklerDies, true}, {sucklerPatrols}, {                                      \
        sucklerReturns                                                                                       \
    }

} // namespace suckler
