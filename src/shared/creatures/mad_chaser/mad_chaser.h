// Mad chasers: they crawl through the shelter, hang from its ceilings, and come out of its walls where a room
// tells them to. When one cries, all others of the room come. Several rooms have a build of their own; a
// module tells in its MadChaserKind what it brings, and has a row for each way in which one may wait:
//
//     MAD_CHASER_CLIPS("actor_104400");
//     constexpr MadChaserKind _gMadChaser = madChaserWith(_gClips);
//     TaskDesc gActor04400MadChaserTaskDescs[] = {madChaserRow<_gMadChaser>(&gChaserMadBody), ...};
//
// A mad chaser walks backwards in its own frame: its head is at the far end of the z axis. `yaw` is that of
// the frame.
#pragma once

#include "gameplay/scripts/script.h"
#include "shared/clips/clip_list.h"
#include "shared/clips/paced_clips.h"
#include "shared/hits/hit_answer.h"
#include "shared/hits/pieces.h"
#include "shared/kit/creature_states.h"

/// Of the first build. Another one shares them.
extern TmdSource gChaserMadBody, gChaserMadBurstHead, gChaserMadBurstArm, gChaserMadBurstTail;

namespace mad_chaser {

constexpr s32 PARTS = 9;
enum Joint : u8 { TRUNK = 1, TAIL = 2, CHEST = 3, NECK = 5, GRIP = 6, HIPS = 7, FOOT = 8 };

enum Clip : s16 {
    CLIP_IDLE = 1,
    CLIP_STEP_LEFT = 3,
    CLIP_STEP_RIGHT,
    CLIP_SINK, // from its belly, and from where it stands
    CLIP_COLLAPSE,
    CLIP_WALK,
    CLIP_LEAP,
    CLIP_CRY,
    CLIP_FLINCH = 11,
    CLIP_RECOIL,
    CLIP_TURN_AROUND,
    CLIP_LOOK_ABOUT,
    CLIP_RISE,
    CLIP_REBOUND,
    CLIP_RECOIL_LOW,
    CLIP_LAND,
    CLIP_LAND_REBOUND,
    CLIPS
};

enum Sound : s32 {
    SOUND_STEP = 0x402C0001,
    SOUND_CRY,
    SOUND_GRUNTS,
    SOUND_LANDS,
    SOUND_LEAPS,
    SOUND_HOPS = 0x402C0009,
};

enum MadChaserPiece : u8 { PIECE_HEAD, PIECE_ARM, PIECE_TAIL, PIECES };

struct MadChaserKind {
    const EnemyParams* params;
    AnimationSet* const* clips; // by Clip
    BodyPiece pieces[PIECES];   // when it bursts: its head, and one of the others
};

inline constexpr DamageAttack LEAP_ATTACK = {.power = 22};
inline constexpr EnemyParams PARAMS = {
    .attacks = &LEAP_ATTACK,
    .hpMax = 110,
    .exp = 20,
    .bp = 40,
    .mp = 1,
    .critChance = 100,
    .buildupSteps = 10,
    .damageOverTimeChance = 100,
};
/// As all builds have it, but for their clips.
constexpr MadChaserKind madChaserWith(AnimationSet* const* clips) {
    return {.params = &PARAMS,
            .clips = clips,
            .pieces = {{.model = &gChaserMadBurstHead, .joint = GRIP},
                       {.model = &gChaserMadBurstArm, .joint = FOOT},
                       {.model = &gChaserMadBurstTail, .joint = TAIL}}};
}

// --- What it does

enum TaskState : s32 { SPAWNS, LURKS, DANGLES, FIGHTS, DIES, LEAVES, EMERGES, VANISHES, TASK_STATES };

/// Each begins with step 0.
enum Action : s16 {
    // It lurks
    IDLES,
    LOOKS_ABOUT,
    RISES,
    NOTICES,
    SHIFTS,
    // It fights
    HESITATES,
    WALKS,
    LEAPS,
    CRIES,
    FLINCHES,
    RECOILS,
    IS_STUNNED,
    IS_FELLED,
    IS_PULLED,
    ACTIONS
};

enum Death : u8 {
    DEATH_IN_BATTLE,
    DEATH_STAYS,  // its room burns it: it lies there
    DEATH_UNPAID, // it was left behind
};

/// The low digit of a command.
enum Command : u16 {
    COMMAND_EMERGE = 1, // the next digit tells how, the one above it the spot
    COMMAND_PULL,
    COMMAND_VANISH,
    COMMAND_DIE, // these two stand alone
    COMMAND_LEAVE,
};
constexpr u16 COMMAND_MASK = 15;

struct Work : PacedClips<PARTS> {
    const MadChaserKind* kind;
    ModelLight light;

    CreatureBody<8> hit, grid;
    CreatureBody<2> leap;
    HitMemory hits;
    bool isHit;       // just now
    s16 answer;       // HitAnswer
    bool mayNotPause; // no command, and no death but by a blast, comes in between
    bool hasStruck;   // somebody, when its leap was held

    s16 action, step;
    s16 timer, holdFrames, seenFrames;
    s16 age;
    u16 command;
    u16 modelFlags; // for the gate
    bool hasShadow;

    SVECTOR angles;    // `vy` is its yaw
    s16 spineYaw;      // its neck turns by that
    bool isGripping;   // GRIP stays at `grip`
    VECTOR3 grip;      // of one that dangles, and of a leap
    VECTOR3 wasAt;     // a frame ago
    s16 speed, faster; // up and down, or towards what pulls it; each frame adds to both
    s16 floorY;        // under its leap

    s32 distance; // to her or her companion, whoever is nearer
    s16 targetYaw;
    s16 turnStep, leapsWithin, leapPause, leapYaw;
    bool isUpright; // when it was hit or pulled
    s16 struggle;
    VECTOR3 pull;
    Death death;
    MATRIX standing; // its root before it shrank
    s16 height;

    void enter(s16 next, s16 nextStep = 0) {
        action = next;
        step = nextStep;
    }
    /// From where it faces to its target: half a turn is behind it.
    s32 targetTurn() const { return yawDifference(angles.vy + HALF_TURN, targetYaw); }
};

inline void enter(Task* task, Work& chaser, TaskState state, s16 action = 0) {
    task->state = state;
    chaser.enter(action);
}
inline void fight(Task* task, Work& chaser, Action action) {
    enter(task, chaser, FIGHTS, action);
}

// --- The frame

void madChaserSpawn(Enemy* enemy, Task* task, const MadChaserKind& kind);
/// It waits until its room calls it out.
void madChaserSpawnHidden(Enemy* enemy, Task* task, const MadChaserKind& kind);
void madChaserUpdate(Enemy* enemy, Task* task);

/// Moves it the way it faces; below 0 backwards.
void stepAhead(GfxCoord& root, s32 yaw, s32 distance);
void animate(Work& chaser);
/// Moves its root so that its GRIP stays where it holds on.
void hold(const Task* task, const Work& chaser);
/// Reads hits, pushes and walls. Players don't push one that dangles.
void takeContacts(Enemy* enemy, Task* task, Work& chaser);
inline void setWallsOn(Work& chaser, bool areOn) {
    u16& flags = chaser.grid.body.flags;
    flags = static_cast<u16>(areOn ? flags | WORLD_COLLISION_BODY_GRID_ENABLED
                                   : flags & ~WORLD_COLLISION_BODY_GRID_ENABLED);
}

/// Whether the clip that it plays shows it on its hind legs.
bool isStanding(const Work& chaser);
/// It lies down, out of whatever it does.
void settle(Work& chaser);

// --- The cry, which the room hears once at a time

bool isAlarmed();
void callOthers(const Enemy* enemy);
void endCall(const Enemy* enemy);
void silence(const Enemy* enemy);
void silenceAll();

/// Tells an event to whoever rules the room: placed actor 0.
void tellRuler(s32 event);
constexpr s32 EVENT_PULLED_IN = 0, EVENT_GONE = 1;

// --- The states of its task

using ActionFunc = void(Enemy* enemy, Task* task, Work& chaser);
ActionFunc dangle, emerge, die, vanish, leave;

ActionFunc idle, lookAbout, rise, notice, shift, hesitate, walkToHer, leap, cry, flinch, recoil, stayStunned,
    fall, bePulled;

/// Moves it to a side for thirteen frames of its clip, `from` this one on.
void stepSideways(GfxCoord& root, Work& chaser, s16 from, s32 distance);
constexpr s16 STEPS_RIGHT_FROM = 29, STEPS_LEFT_FROM = 23;
constexpr s32 RIGHT = 30, LEFT = -30;

template <const MadChaserKind& KIND, void (*SPAWN)(Enemy*, Task*, const MadChaserKind&)>
void madChaserTask(Task* task) {
    if (task->state == SPAWNS) {
        SPAWN(enemyOf(task), task, KIND);
    } else {
        madChaserUpdate(enemyOf(task), task);
    }
}

} // namespace mad_chaser

/// A placement's mode 1 lets it hang from the ceiling.
template <const mad_chaser::MadChaserKind& KIND> constexpr TaskDesc madChaserRow(TmdSource* body) {
    return taskRowWithModel(TASK_PRIORITY_CREATURE,
                            mad_chaser::madChaserTask<KIND, mad_chaser::madChaserSpawn>, body);
}
/// One that its room calls out later.
template <const mad_chaser::MadChaserKind& KIND>
constexpr TaskDesc madChaserHiddenRow(TmdSource* body, bool hasBuffer) {
    const TaskDesc row = taskRowWithModel(
        TASK_PRIORITY_CREATURE, mad_chaser::madChaserTask<KIND, mad_chaser::madChaserSpawnHidden>, body);
    return hasBuffer ? row : unseenAtFirst(row);
}

/// Binds the clips of a module, and gives `_gClips`. Once in its unnamed namespace.
#define MAD_CHASER_CLIPS(module)                                                                             \
    CLIP_LIST(_gClips, module, mad_chaser::PARTS, _gChaserMadIdleClip, _gChaserMadMadChaserAnimAnim02Clip,   \
              _gChaserMadSidestepLeftClip, _gChaserMadSidestepRightClip, _gChaserMadCollapseLowClip,         \
              _gChaserMadCollapseUprightClip, _gChaserMadWalkClip, _gChaserMadLeapClip,                      \
              _gChaserMadAlertCryClip, _gChaserMadMadChaserAnimAnim10Clip, _gChaserMadRecoilLightClip,       \
              _gChaserMadRecoilHeavyClip, _gChaserMadTurnAroundClip, _gChaserMadLookAroundClip,              \
              _gChaserMadRiseClip, _gChaserMadReboundClip, _gChaserMadRecoilLowClip,                         \
              _gChaserMadLeapLandClip, _gChaserMadReboundLandClip)
