// Gluttons: a mouth that fills its room. The body stands on two legs that can be hit by themselves, and a
// limb shoots out of the mouth. Two rooms have one; a module tells in its GluttonKind what is its own:
//
//     constexpr GluttonKind _gGlutton = {.params = &_gParams, .states = _gStates, .guard = _guard, ...};
//     TaskDesc gActor403200GluttonHostTaskDesc = gluttonRow<_gGlutton>();
//
// Each frame runs one state of the kind's table, by Work::state. The kit has those that both do alike: see
// glutton_states.h. A state runs animate() once, and goes on by become(). glutton_missiles.h has what it
// throws. Its figure, its clips and those that it gives the heroine are the same in both rooms.
//
// It faces along its z axis. Poses are counted as clipPose() does: reaches() tells when one comes.
#pragma once

#include "main/tasks/message_ids.h"
#include "main/tasks/on_message.h"
#include "main/tasks/task_rows.h"
#include "shared/clips/clip_rig.h"
#include "shared/grips/hold.h"
#include "shared/kit/creature.h"
#include "shared/kit/creature_messages.h"
#include "shared/kit/others.h"

#include <span>

extern TmdSource gGluttonBody;

namespace glutton {

constexpr s32 BODY_PARTS = 8, LEG_PARTS = 4, LIMB_PARTS = 7;
enum Joint : u8 { ROOT, TRUNK, BELLY, NECK, MOUTH };
enum LegJoint : u8 { HIP = 1, KNEE, FOOT };
enum Side : u8 { RIGHT, LEFT };

enum Clip : s16 {
    CLIP_STANDS = 1,
    CLIP_WALKS,
    CLIP_BREATHES,
    CLIP_RAINS,
    CLIP_SWIPES,
    CLIP_SWIPE_ENDS,
    CLIP_SPITS,
    CLIP_LURKS, // behind the incinerator's doors
    CLIP_SLINGS,
    CLIP_SPITS_AGAIN,
    CLIP_DRAWS_BACK, // its limb
    CLIP_CHEWS,
    CLIP_SWALLOWS,
    CLIP_RETCHES,
    CLIP_PUSHES_THROUGH, // them
    CLIP_BREAKS_DOWN,
    CLIP_CALLS,
    CLIP_BURSTS_OUT, // of the garbage
    CLIPS
};

/// Where it says nothing else, both have them. Numbers that are free in one room are the other's own.
enum State : s16 {
    IS_HIDDEN = 0,
    STANDS = 1,
    RAINS = 2, // dumping hole
    BREATHES = 3,
    POSES = 5, // dumping hole: in a scene
    SPITS = 6, // dumping hole
    SLINGS = 7,
    DRAWS_BACK = 8,
    WALKS = 9,
    CHOOSES = 10,
    SWIPES = 11,
    BREAKS_DOWN = 12, // dumping hole
    HOLDS_HER = 13,   // in its mouth
    CALLS = 14,       // mad chasers
    HEALS = 15,
    STANDS_ON_LIFT = 16, // incinerator
    COMES_BACK = 17,     // incinerator
    FALLS_APART = 18,    // incinerator; in the dumping hole it is over then
    IS_MELTED = 19,      // incinerator
    STATES
};
/// For GluttonKind::aimless and its like.
constexpr u32 statesOf(auto... states) {
    return (0u | ... | (1u << states));
}
inline bool isIn(u32 states, s16 state) {
    return states >> state & 1;
}

/// Rows of its attacks.
enum Attack : s32 { ATTACK_RAIN = 1, ATTACK_WRECKAGE, ATTACK_SWALLOW, ATTACK_SWIPE, ATTACK_REMAINS, ATTACKS };
extern const DamageAttack gGluttonAttacks[ATTACKS];

enum Sound : s32 {
    SOUND_STEP = 0x40200001,
    SOUND_BURSTS_OUT,
    SOUND_FALLS_61, // in CLIP_BREAKS_DOWN, by its pose
    SOUND_CRIES,
    SOUND_BREATH = 0x4020000A, // as long as it lasts
    SOUND_FLIES,
    SOUND_SPLASHES,
    SOUND_SLINGS, // as long as it lasts
    SOUND_STAMPS = 0x40200010,
    SOUND_GULPS,
    SOUND_CHEWS,
    SOUND_FALLS_51,
    SOUND_FALLS_78,
    SOUND_FALLS_113,
    SOUND_DIGS,
    SOUND_GROWLS,
    SOUND_LIMB_SHOOTS,
    SOUND_LIMB_STRIKES,
    SOUND_LIMB_CRACKS,
    SOUND_LIMB_DROPS,
    SOUND_SLIME,
};

/// What of it can be hit. Its hit points are the same for all.
enum Region : u8 { REGION_MOUTH, REGION_BODY, REGION_RIGHT_LEG, REGION_LEFT_LEG, REGIONS };
/// Its bodies: the open mouth; the shut one and the trunk; three for each leg.
enum HitBody : u8 { HIT_MOUTH, HIT_SHUT_MOUTH, HIT_TRUNK, HIT_RIGHT_LEG, HIT_LEFT_LEG = 6, HIT_BODIES = 9 };

enum Quake : u8 { QUAKE_NONE, QUAKE_SHORT, QUAKE_MEDIUM, QUAKE_LONG };

/// Its limb bends otherwise in each.
enum LimbPose : s16 { LIMB_DROOPS, LIMB_REARS, LIMB_LASHES, LIMB_LIES, LIMB_SINKS, LIMB_COMES_DOWN };

struct Work {
    const struct GluttonKind* kind;
    ModelLight light;

    // What it does
    s16 state;  // a State
    s16 before; // that of the last frame; -1: it begins anew
    bool isNew; // its first frame
    s16 frame;  // since then
    s16 lastAttack;
    s16 phase; // how far it has come: the kind's own
    u16 look;  // the flags of its model while it isn't hidden

    // Its clips: body, right leg, left leg
    ClipRig rigs[3];
    AnimationSlot bodySlots[BODY_PARTS], legSlots[2][LEG_PARTS];
    u8 bodyPoses[BODY_PARTS][16], legPoses[2][LEG_PARTS][16];
    s8 rate;
    bool hasEnded;                // its clip, with the last animate()
    s16 cues[4], cuesBefore[4];   // poses, by slot
    bool nodsNeck, turnsNeck;     // on top of its clip
    s16 neckPitch, neckPitchGoal; // 0 to 1280
    s16 neckYaw, neckYawGoal;     // from where it faces

    // Its limb
    s16 reach; // how long it is
    bool isLimbPosed;
    s16 limbPose;
    s16 limbAngles[LIMB_PARTS];

    // Its parts. They end with it
    Enemy* legs[2];
    Enemy* cover; // its body while the mouth is shut: what one aims at then
    Task* limb;

    // Hits
    bool isOpen, wasOpen; // the mouth
    CreatureBody<5> hits[HIT_BODIES];
    s16 cooldowns[REGIONS];
    s16 legPools[2]; // what a leg bears until it calls

    // She
    GfxCoord swipeFrame;
    CreatureCapsule<5> swipe;
    PlayerHold hold;
    AnimationSet** holdClips; // facing the mouth or away from it
    s16 heldFrames;           // PlayerHold::frames begins anew each time
    bool isSwipeFatal;
    bool isInSlime; // a lump holds her, until she has pressed enough
    bool knowsLegs; // she has been told what hits on them do

    // Those that it calls
    KeptCreature called[2];
    u8 calledSoFar;
    u8 toHeal;    // eaten, and not yet digested
    s16 mayDieIn; // frames

    // What its wreckage sprays hang from
    GfxCoord sprays[3];
    u8 spray;

    // The room
    s16 wallDistance; // of the wall that nobody sees, ahead of it
    Quake quake, quakes;
    u8 quakeFrames;
    bool isOver; // its fight: it is dead
    s16 deadFrames;
    VECTOR3 drawsTo; // what its breath takes along

    // The dumping hole's
    u8 viewChoice;
    bool keepsView;
    bool isJunkLaidOut;
    u8 rainGroup;
    s16 skips; // frames of CLIP_BREAKS_DOWN that the scene has shown
};

using Step = void(Enemy* enemy, Task* task, Work& glutton);

/// Wreckage from under its right leg, in frames of SLINGS.
struct Slinging {
    u8 puffEach;
    s32 puff; // an effect
    u32 puffLook;
    u8 pieceEach, pieceAt; // frames that leave `pieceAt` when divided by `pieceEach`
};

constexpr s32 PHASES = 7;
struct GluttonKind {
    const EnemyParams* params; // with gGluttonAttacks
    const TaskMessageEntry* messages;
    std::span<Step* const> states; // by State; null for what it doesn't do
    Step* begin;                   // last in its first frame
    Step* guard;                   // first in each frame, also while all stand still: where she may be
    Step* judge;                   // after its hits: whether it is dead
    Step* end = nullptr;           // last in each frame
    u8 unseenIn[2];                // views; 0 for none
    bool liesInGarbage;            // some of it moves along
    s8 lashDepth;                  // of its limb in the ordering table, once that is long
    u8 thud;                       // of its limb, in the pad
    bool shutsWithThud;            // its mouth, which it opens to swipe

    // Hits
    u32 aimless;                            // states in which nobody can aim at it
    u32 untouchable;                        // and in which nothing hits it
    VECTOR3 coverAim;                       // where one aims at its covered body
    SVECTOR mouthFlash, legFlash;           // critical hits flash there, from its neck and from a hip
    bool pausesAll;                         // a hit protects all regions for a while, else its own
    bool feelsStuns;                        // its covered body, without a critical hit
    bool sharesHp;                          // legs and cover have its hit points, too
    s16 legPools[2];                        // until one calls
    bool calmsLeft;                         // a critical hit fills the left leg's pool again
    bool (*mayCall)(const Work& glutton);   // whether a hit leg does now
    bool (*mayFlinch)(const Work& glutton); // whether a hit makes it draw back now

    TaskDesc* chasers; // the room's mad chasers
    u16 (*chooseSpot)(const Work& glutton,
                      s32 slot); // the command that calls a chaser out. Takes random numbers

    // Its breath, by phase
    u8 rumbleEach[PHASES]; // frames
    u8 pull[PHASES];       // more than 25
    s16 tameFrom = PHASES; // from this phase on it neither swallows nor calls

    Slinging slinging;
};

// --- What it does next

inline void become(Work& glutton, s16 state) {
    glutton.state = state;
}
/// Begins a state, also the one that it is in.
inline void becomeAnew(Work& glutton, s16 state) {
    glutton.state = state;
    glutton.before = -1;
}

// --- How it moves: glutton_pose.cpp

/// Blends into a clip from the pose shown now; one that plays already goes on.
void play(Work& glutton, Clip clip);
void restart(Work& glutton, Clip clip);
/// Moves clips, neck and limb: once in each frame of a state that moves.
void animate(const Task* task, Work& glutton);
inline bool plays(const Work& glutton, Clip clip) {
    return glutton.rigs[0].clip == clip;
}
/// Whether this pose has come just now. Slots 1 to 3 of its body.
inline bool reaches(const Work& glutton, s32 slot, s16 pose) {
    return glutton.cues[slot] == pose && glutton.cuesBefore[slot] != pose;
}
/// Its neck follows her.
void watchHer(const Task* task, Work& glutton);
void moveNeck(Work& glutton, bool nods, bool turns, s16 pitch = 0);
/// Draws its limb in by so much a frame, as long as that is longer than 400.
void drawLimbIn(Work& glutton, s16 step = 200);

// --- What one hears, feels and sees of it: glutton.cpp

void sound(const Enemy* enemy, Sound id, const GfxCoord& from, s32 divisor = 1);
/// What is heard of it as it breaks down, by the pose of its neck.
void soundBreakdown(const Enemy* enemy, const Task* task, const Work& glutton);
void stopSound(const Enemy* enemy, Sound id);
/// The picture shakes. One of another strength takes the place of the last.
void quake(Work& glutton, Quake strength);
/// A footfall: the picture shakes, and the pad.
void stamp(Work& glutton);
/// Stamps with the poses of CLIP_WALKS.
void walkHeavily(const Enemy* enemy, const Task* task, Work& glutton);
/// Sets its colour: 0 as it is, 1 and 2 ever darker.
void setColors(Enemy* enemy, const Work& glutton, s32 mode);

// --- Where she may be

/// Of the two faces that the room's mesh keeps for it.
struct WallPlace {
    u8 firstNormal, firstVertex, firstFace;
    s16 surface;
};
/// A wall from one point to the other, seen from its right side.
struct WallLine {
    VECTOR3 from, to;
};
constexpr s16 WALL_HEIGHT = 400;
/// Puts up the walls, in each frame. Where there is only one, both lines are the same.
void setWalls(const WallPlace& where, const WallLine& first, const WallLine& second);
/// They lie below the floor.
void lowerWalls(const WallPlace& where);
/// Moves the wall by 50 a frame, to this distance.
void moveWall(Work& glutton, s16 goal);
/// A point so far ahead of it, and to its right.
VECTOR3 pointAhead(const Task* task, s32 ahead, s32 aside = 0);

// --- Those that it calls

enum ChaserCommand : u16 { CHASERS_ARE_PULLED = 2, CHASERS_VANISH = 3 };
/// Tells all mad chasers of the room.
void tellChasers(u16 command);
/// How many of the called ones live.
s32 countCalled(const Work& glutton);
/// Its model has the colours that the room's placement of mad chasers names.
void takeChaserColors(const Task* task);

// --- Its messages. A kind puts its own in front: messageTable({...}, glutton::ANSWERS)

/// Places it, and turns it.
s32 msgPlace(Task* task, const ActorTransform& place);
/// Hidden, it waits for a command.
s32 msgShow(Task* task, u32 mode);
/// A chaser of the room is eaten, or gone.
s32 msgChaserEnds(Task* task, s32 event);
s32 msgFreeHer(Task* task);

inline constexpr TaskMessageEntry ANSWERS[] = {
    {ACTOR_MESSAGE_PLACE, onMessage<msgPlace>},
    {ACTOR_MESSAGE_SET_MODEL_DRAW, onMessage<msgShow>},
    {ROOM_MESSAGE_ACTOR_EVENT, onMessage<msgChaserEnds>},
    {ACTOR_MESSAGE_RELEASE_HOLD, onMessage<msgFreeHer>},
};

// --- Its task

void live(Enemy* enemy, Task* task, const GluttonKind& kind);

template <const GluttonKind& KIND> void gluttonTask(Task* task) {
    live(enemyOf(task), task, KIND);
}

} // namespace glutton

template <const glutton::GluttonKind& KIND> constexpr TaskDesc gluttonRow() {
    return taskRowWithModel(TASK_PRIORITY_CREATURE, glutton::gluttonTask<KIND>, &gGluttonBody);
}
