// Desert chasers: tall, on feet and knuckles. They walk, circle the heroine, wind up and leap at her, and
// throw whom they catch. All builds share the frame around that, the way they fight and how hits fell them; a
// build adds states, deaths and commands of its own, and tells all in its ChaserBuild.
#pragma once

#include "shared/clips/cues.h"
#include "shared/clips/mixer.h"
#include "shared/grips/hold_release.h"
#include "shared/kit/creature.h"
#include "shared/moves/contact.h"

namespace desert_chaser {

constexpr s32 CHASER_PARTS = 18;
enum ChaserJoint : u8 {
    CHASER_BACK = 1,
    CHASER_CHEST = 2,
    CHASER_NECK = 3,
    CHASER_HEAD = 4,
    CHASER_RIGHT_HAND = 7,
    CHASER_LEFT_HAND = 9,
    CHASER_WAIST = 10,
    CHASER_HIPS = 11,
    CHASER_RIGHT_FOOT = 14,
    CHASER_LEFT_FOOT = 17,
};

enum ChaserClip : s16 {
    CHASER_WALK,
    CHASER_IDLE,
    CHASER_WINDUP,
    CHASER_LUNGE,
    CHASER_LUNGE_END,
    CHASER_THROW,
    CHASER_LEAP_BACK,
    CHASER_STEER,
    CHASER_RESUME_PURSUIT,
    CHASER_FLINCH_LIGHT,
    CHASER_KNOCK_DOWN,
    CHASER_CLIP_11,
    CHASER_RISE,
    CHASER_LEAP, // from here to 16 each build has its own
    CHASER_FALL,
    CHASER_FLINCH,
    CHASER_STAGGER,
    CHASER_TURN_RIGHT,
    CHASER_TURN_LEFT,
    CHASER_DEATH,
    CHASER_DOWNED_HIT,
    CHASER_STUN,
    CHASER_CLIPS
};

enum ChaserSound : s32 {
    CHASER_SOUND_STEP_1 = 0x40010001,
    CHASER_SOUND_STEP_2,
    CHASER_SOUND_CUE_3,
    CHASER_SOUND_CUE_4,
    CHASER_SOUND_CUE_5,
    CHASER_SOUND_LUNGE,
    CHASER_SOUND_LIGHT_HIT,
    CHASER_SOUND_HEAVY_HIT,
    CHASER_SOUND_WALL,
    CHASER_SOUND_THROWN,
    CHASER_SOUND_CUE_F = 0x4001000F,
    CHASER_SOUND_LEAP,
    CHASER_SOUND_CUE_11,
};

enum ChaserState : s16 {
    CHASER_IS_HIDDEN = 0,
    CHASER_WAITS_IN_VIEW = 1,
    CHASER_DOES_NOTHING = 2,
    CHASER_BURSTS = 3,
    CHASER_IS_STUNNED = 4,
    CHASER_LEAPS_IN = 5,
    CHASER_FALLS_OFF = 6,
    CHASER_STAGGERS = 7,
    CHASER_TURNS_RIGHT = 8,
    CHASER_TURNS_LEFT = 9,
    CHASER_COLLAPSES = 10,
    CHASER_IS_HIT_DOWN = 11,
    CHASER_LIES = 17,
    CHASER_IS_KNOCKED_DOWN = 20,
    CHASER_DIES = 21,
    CHASER_PATROLS = 24,
    CHASER_PURSUES = 28,
    CHASER_ENDS_LUNGE = 29,
    CHASER_THROWS = 30,
    CHASER_LEAPS_BACK = 31,
    CHASER_WATCHES = 32,
    CHASER_STEERS = 33,
    CHASER_RESUMES = 34,
    CHASER_MEETS_WALL = 35,
    CHASER_RISES = 36,
    CHASER_CATCHES = 37,
    CHASER_ROAMS = 38,
    CHASER_STATES // from here on each build has its own
};

/// A bit for each state.
using ChaserStateSet = u64;
constexpr ChaserStateSet chaserStates(auto... states) {
    return (ChaserStateSet{0} | ... | (ChaserStateSet{1} << states));
}

/// What chasers tell each other, as commands with this key.
constexpr u16 CHASER_COMMANDS = 0x109;
enum ChaserCommand : u16 {
    CHASER_COMMAND_PURSUIT = 1, // one begins: the others wait
    CHASER_COMMAND_HOLD_OFF = 3,
    CHASER_COMMAND_ATTACK = 4, // one leaps or dies: nobody patrols any more
};

struct ChaserWork;
using ChaserStateFunc = void(Enemy* enemy, Task* task, ChaserWork& chaser);

/// In frames.
struct ChaserTuning {
    s16 liesFor, windsUpFor, roamsFor, holdsOffFor;
};

/// Its attacks, in this order.
enum ChaserAttack : s32 {
    CHASER_ATTACK_THROW = 0, // from the front; the next one from behind
    CHASER_ATTACK_CATCH = 2, // likewise
    CHASER_ATTACK_FALL = 4,
};

/// What hits do to it.
struct ChaserHitRules {
    /// By the attack's reaction. `turn` tells from where it came.
    void (*react)(Enemy* enemy, ChaserWork& chaser, s32 key, s32 turn);
    /// It lies or rises: hits cost twice as much.
    bool (*isOpen)(const ChaserWork& chaser);
    /// However much it takes within one flinch.
    bool (*keepsItsFeet)(const ChaserWork& chaser);
    void (*die)(Enemy* enemy, Task* task, ChaserWork& chaser, s32 reaction);
    /// After damage over time; it may have died of it.
    void (*suffer)(Enemy* enemy, ChaserWork& chaser);
    s32 factor = 1; // of all damage
};
extern const ChaserHitRules gChaserHitRules;

struct ChaserBuild {
    MixerSpec clips;
    std::span<const PoseCue> cues;
    CueRules cueRules = {};
    ChaserStateFunc* const* states; // by ChaserState
    const ChaserHitRules* hits = &gChaserHitRules;

    ChaserStateSet unseen;       // without shadows
    ChaserStateSet untouched;    // nobody meets it
    s8 pace = 0;                 // at which its clips play; 0 when each placement has its own
    u8 contacts = 5;             // of each of its bodies
    s16 heldStep = 800;          // farther apart, she is lifted to its height
    s32 steersUntil = 2000;      // she is so near
    s16 unseenIn = -1;           // this view
    bool callsOthers = false;    // with each leap
    bool forgetsInPause = false; // what has touched it before and meanwhile
    bool logsCatches = false;

    /// After its hits, before its state; null for none.
    void (*beginFrame)(Enemy* enemy, Task* task, ChaserWork& chaser) = nullptr;
    /// After its state, while it still knows whom it touches.
    void (*endFrame)(Enemy* enemy, Task* task, ChaserWork& chaser) = nullptr;
    // A room may have an edge over which she is thrown, and over which it leaps. Null without.
    bool (*isAtEdge)(const VECTOR3& place);
    bool (*leadsOverEdge)(const VECTOR3& place, s32 yaw);
};

struct ChaserWork {
    s16 state; // ChaserState
    s16 previousState;
    bool isNew; // the state's first frame
    s16 timer, counter;
    const ChaserBuild* build;
    ChaserTuning tuning;
    ModelLight light;

    ClipMixer<CHASER_PARTS> clips;
    CueLatch cues;
    s8 pace; // at which its clips play

    CreatureBody<12> front, rear, feet;
    CreatureCapsule<12> probe; // reaches ahead to find walls

    EffectSpawnArg hitEffect;
    s16 hitCooldown;
    s32 recentDamage; // within one flinch
    bool owesReward;

    PlayerHold hold;
    bool holdsFromBehind;

    SVECTOR waypoints[2];
    s16 waypoint;
    s16 placedYaw;
    VECTOR3 aim; // where it leaps
    s16 lungeDistance;
    s16 holdOff; // frames until it may pursue

    /// The state's timer begins anew.
    void become(s16 next) {
        timer = next == state ? timer : s16{0};
        state = next;
    }
    /// Even when it is in this state already.
    void restart(s16 next) {
        state = next;
        timer = 0;
        previousState = -1;
    }
    bool isDown() const {
        return state == CHASER_IS_STUNNED || state == CHASER_STAGGERS || state == CHASER_IS_HIT_DOWN ||
               state == CHASER_LIES;
    }
    bool isIn(ChaserStateSet states) const { return states >> state & 1; }
};

// --- The frame

void chaserBegin(Enemy* enemy, Task* task, ChaserWork& chaser, const ChaserBuild& build);
/// What all builds begin with; null when there was no memory. The build then chooses the first state.
template <typename Work = ChaserWork> Work* chaserSpawn(Enemy* enemy, Task* task, const ChaserBuild& build) {
    Work* const chaser = enemyAllocWork<Work>(enemy, task);
    if (chaser) {
        task->release = holdRelease<Work>;
        chaserBegin(enemy, task, *chaser, build);
    }
    return chaser;
}
/// One frame, with its state.
void chaserUpdate(Enemy* enemy, Task* task);
/// Its task's last state but one: the battle gets its reward, then it is gone.
void chaserLeave(Enemy* enemy, Task* task);
/// Whether a dead one may go: not while it holds her, or a menu lies over the room.
bool chaserMayLeave(const ChaserWork& chaser);

/// Its clips, the turns of its head and waist, and what its steps set off. Each state calls it once a frame.
void chaserAnimate(Enemy* enemy, Task* task, ChaserWork& chaser);
/// How most states begin: it can be seen, aimed at and stopped by walls, and takes up a clip.
void chaserTakeUp(Enemy* enemy, Task* task, ChaserWork& chaser, ChaserClip clip);
/// Takes up a clip in the state's first frame, where a flinch is over, and plays a frame of it. True when it
/// has ended.
bool chaserPlays(Enemy* enemy, Task* task, ChaserWork& chaser, ChaserClip clip);
/// Sets how far its probe looks ahead; below 0 behind.
void chaserProbe(ChaserWork& chaser, s16 reach);
/// Or still falls.
inline bool chaserIsOnTheGround(const ChaserWork& chaser) {
    return chaser.isDown() || chaser.state == CHASER_IS_KNOCKED_DOWN;
}
bool chaserProbeTouches(const ChaserWork& chaser);
void chaserTellAll(u16 command);

// --- Hits and the hold

void chaserTakeHits(Enemy* enemy, Task* task, ChaserWork& chaser);
/// Leads her through its hold: once a frame.
void chaserDriveHold(Enemy* enemy, Task* task, ChaserWork& chaser);
/// Seizes her when it faces her closely enough, and takes its next state. False when she isn't caught.
bool chaserTryCatch(Enemy* enemy, Task* task, ChaserWork& chaser);
/// Seizes her from any side. `towardsIt` is the way that she faces then, or has behind her.
bool chaserCatch(Enemy* enemy, ChaserWork& chaser, s32 towardsIt, s32 pressesToGetFree);

/// What falls is farther away in a view from above.
void chaserSoundBelow(const Enemy* enemy, s32 sound, const GfxCoord& from);

// --- States that all builds share

ChaserStateFunc chaserHide, chaserStunned, chaserStagger, chaserCollapse, chaserKnockDown, chaserTurnRight,
    chaserTurnLeft;
/// Walks to and fro between its waypoints.
void chaserWalkRound(Enemy* enemy, Task* task, ChaserWork& chaser);
bool chaserNotices(const GfxCoord& root);
void chaserPatrol(Enemy* enemy, Task* task, ChaserWork& chaser);
/// Sets the waypoint that it goes to next. In the state's first frame, and whenever it has come to one.
using ChaserWaypointFunc = void (*)(const Task* task, ChaserWork& chaser);
/// Walks from waypoint to waypoint, with its eyes on her.
void chaserStroll(Enemy* enemy, Task* task, ChaserWork& chaser, ChaserWaypointFunc choose);
void chaserZigzag(Enemy* enemy, Task* task, ChaserWork& chaser);
/// Whether she looks away.
bool chaserIsUnseen(const GfxCoord& root);
/// Whether she is near, or it has roamed for long.
bool chaserIsEager(const GfxCoord& root, const ChaserWork& chaser);
void chaserRoam(Enemy* enemy, Task* task, ChaserWork& chaser);
/// Leaps on for a frame, in a cloud of dust.
void chaserRushOn(Task* task, ChaserWork& chaser, s32 step);
ChaserStateFunc chaserPursue, chaserThrow, chaserCloseCatch, chaserSteer;
/// A lunge has ended at a wall, which hurts but never kills.
constexpr s32 CHASER_WALL_DAMAGE = 15;
void chaserMeetWall(Enemy* enemy, Task* task, ChaserWork& chaser);
/// Lies on for a frame. True when it has lain long enough. Takes a random number in the state's first frame.
bool chaserLieOn(Enemy* enemy, Task* task, ChaserWork& chaser);
/// The state after a fall: dead, stunned, or `otherwise`.
s16 chaserAfterFall(const Enemy* enemy, ChaserState otherwise);

// --- What deaths are made of

/// It stays where it is, out of walls.
void chaserStand(Task* task, const ChaserWork& chaser);
/// Nobody can aim at it any more, and no wall stops it.
void chaserDropOut(Enemy* enemy, Task* task, ChaserWork& chaser);
/// As chaserDropOut(), charred and translucent.
void chaserBurnOut(Enemy* enemy, Task* task, ChaserWork& chaser);
/// Presses it flatter with each frame.
void chaserSink(GfxCoord& root, s16 frame);
/// Throws its legs, its torso and its head, each in a frame of its own.
void chaserThrowPieces(const Task* task, const s16 (&frames)[4], s16 frame);

} // namespace desert_chaser
