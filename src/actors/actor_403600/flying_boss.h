// The flying boss at the bottom of the pod shaft. It flies at whoever stands there, dives, rushes through the
// floor, fires, drains her, and calls its double. What the files of the module share:
//
//     flying_boss.cpp             how it begins, its frame, and what scenes command
//     flying_boss_modes.cpp       how it recovers from hits, and how it dies
//     flying_boss_choice.cpp      what it does next
//     flying_boss_attacks.cpp     its attacks in the air
//     flying_boss_rush.cpp        the one that dives through the floor
//     flying_boss_hits.cpp        what hits do to it and to its double
//     flying_boss_victim.cpp      the heroine is thrown
//     flying_boss_flight.cpp      how both fly, aim and strike
//     flying_boss_double.cpp      the double
//     flying_boss_shots.cpp       its shots
//     flying_boss_limbs.cpp       what hangs from it
//     flying_boss_distortion.cpp  the picture while it drains her
//     flying_boss_floor.cpp       the floor where it dives through
//     falling_figure.cpp          what falls down the shaft
//     drawing.cpp, ripple.cpp     how it is drawn, and waves that bend the picture
#pragma once

#include "gameplay/combat/damage.h"
#include "main/tasks/task_rows.h"
#include "shared/grips/hold.h"
#include "shared/kit/creature.h"
#include "shared/kit/others.h"

extern TmdSource gActor403600YrelBody, gActor403600Model199B8; // the boss and its double

namespace actor_403600 {

constexpr s32 PARTS = 20;
/// The chain hangs from its first part.
enum Part : u8 { MIDDLE = 1, CHEST = 2, CHAIN = 8, LEFT_LIMB = 15, HAND = 18, RIGHT_LIMB = 19 };

enum Clip : s16 {
    CLIP_NONE,
    CLIP_HANGS,
    CLIP_FLIES,
    CLIP_RETREATS,
    CLIP_RECHARGES,
    CLIP_IS_RECHARGED,
    CLIP_CHARGES,
    CLIP_HAS_FIRED,
    CLIP_SUMMONS,
    CLIP_APPEARS, // the double
    CLIP_DRAINS,
    CLIP_STAGGERS,
    CLIP_SWIPES,
    CLIP_SWIPES_AGAIN,
    CLIP_IS_STUNNED,
    CLIP_WAKES,
    CLIP_FOLDS,   // before a dive
    CLIP_UNFOLDS, // after it
    CLIP_DIVES,
    CLIP_GATHERS, // before a rush
    // Scenes
    CLIP_HOVERS,
    CLIP_IS_SHOT_DOWN,
    CLIPS,
};

enum Sound : s32 {
    SOUND_SHE_IS_STRUCK = 6,
    SOUND_DRAINS = 0x54160001, // as long as it does
    SOUND_DRAIN_STRIKES = 0x54160003,
    SOUND_CLIMBS,
    SOUND_FALLS,
    SOUND_LANDS,
    SOUND_FIRES = 0x54160008,
    SOUND_SHOT_FLIES,
    SOUND_SHOT_HITS,
    SOUND_DIVES,
    SOUND_SWIPES = 0x5416000D,
    SOUND_BREAKS_FLOOR,
    SOUND_IS_BELOW,
    SOUND_COMES_UP,
    SOUND_SHE_HITS_WALL,
    SOUND_SHE_FALLS,
    SOUND_RECHARGES,
    SOUND_BURSTS,
    SOUND_GATHERS,
};

// --- What the boss and its double have in common

enum Aim : u8 {
    AIM_AT_HER,
    AIM_AT_TARGET,
    AIM_AT_HER_LEVEL,      // as high as it is itself
    AIM_AT_TARGET_AT_ONCE, // whatever its turn rate
};

struct Flyer {
    ClipPlayer<PARTS> rig;
    s8 clipRate;
    bool cutsToClip; // the next clip begins without a blend
    ModelLight light;
    GfxCoord frame; // where it is and which way it faces; its model hangs from it

    CreatureBody<4> hit;
    CreatureBody<1> strike;
    HitMemory hits;
    s16 nod; // of its chest, after a hit

    Aim aim;
    VECTOR3 target;
    s16 yaw, turnRate, roll;
    s16 speed;       // along the way it faces
    s16 climb;       // downwards
    bool isDiving;   // it follows its nose, also up and down
    bool isSlow;     // while it is weak
    s16 recoil;      // backwards, after heavy hits
    s16 recoilHolds; // frames until it fades
    VECTOR3 before;  // its place in the last frame
    bool isDefeated;

    /// This clip from now on. Gives how long it has played: 0 when it only begins.
    s16 play(Clip clip) { return rig.play(clip); }
    bool plays(Clip clip) const { return rig.clip == clip; }
    void startCounting() { rig.frame = 0; }
    void halt() { speed = climb = 0; }
};

struct FlyerSpec {
    const EnemyParams* params;
    VECTOR3 aimedAt; // in the frame of its middle
    const DamageAttack* strike;
    Clip clip;
    u8 lockState;
};
void flyerBegin(Enemy* enemy, Task* task, Flyer& flyer, const FlyerSpec& how);
/// Once a frame, in this order: it moves, plays its clip, nods, and is seen.
void flyerMove(Flyer& flyer);
void flyerStepClip(Flyer& flyer);
void flyerNod(const Task* task, Flyer& flyer);
void flyerShow(Enemy* enemy, Flyer& flyer);

void flyerPlace(Flyer& flyer, const VECTOR3& place);
void flyerFace(Flyer& flyer, s32 yaw);
/// Turns it in space, by its turn rate. Gives the way to what it aims at.
s32 flyerTurn(Flyer& flyer);
/// Turns it about the upright, by `rate`. Gives the way on the level.
s32 flyerTurnLevel(Flyer& flyer, s32 rate);
/// Rolls it about the way it faces, faster and faster.
void flyerRoll(Flyer& flyer, s32 faster);
/// The `climb` that brings it in 25 frames to her height, or so far below.
s16 flyerClimbToHer(const Flyer& flyer, s32 below);
/// Up and down: 4096 >> `shift` units to either side, faster with each `speed`.
void flyerHover(Flyer& flyer, s32 speed, s32 shift);
inline s32 flyerWayToHer(const Flyer& flyer) {
    return distanceTo(flyer.frame, playerActorPlace());
}
/// Whether she is within reach, and before it.
bool flyerReachesHer(const Flyer& flyer, s32 reach, s32 turn);

void flyerSound(const Enemy* enemy, const Flyer& flyer, s32 id);
void flyerEffect(const Task* task, s32 effect, s32 argument, Part part = MIDDLE, const SVECTOR* at = nullptr);

struct Swipe {
    s16 sound, from, to; // frames of its clip. It hurts from the one to the other
};
constexpr Swipe FIRST_SWIPE = {14, 17, 21}, SECOND_SWIPE = {9, 10, 14};
constexpr s16 FIRST_SWIPE_ENDS = 30, SECOND_SWIPE_ENDS = 35;
constexpr s32 SWIPE_REACH = 2100;
void flyerSwipe(const Enemy* enemy, Flyer& flyer, s16 frame, const Swipe& swipe);

// --- The boss

enum Mode : u8 {
    IS_PARKED,
    FIGHTS,
    STAGGERS,
    IS_STUNNED,
    IS_FROZEN,
    WEAKENS,
    RECOVERS,
    // Scenes
    POSES,
    BRIGHTENS,
    ASCENDS,
    DIES,
    MODES,
};

enum Action : u8 {
    CHOOSES,
    RECHARGES,
    IS_RECHARGED,
    SLAMS,
    FIRES,
    SWOOPS,
    RUSHES,
    SUMMONS,
    DRAINS,
    SWIPES,
    ACTIONS,
};

enum Zone : u8 { IN_THE_MIDDLE, ON_THE_FLOOR, OUTSIDE };
enum Weakness : u8 { NOT_WEAK, IS_WEAK, REGAINS_STRENGTH };

/// The heroine, thrown. Her clips count by frames.
struct Victim {
    enum Fall : u8 {
        NONE,
        FLIES_FAR,
        HITS_WALL,
        THROWN_BACK,
        THROWN_AHEAD,
        GETS_UP_BACK,
        GETS_UP_AHEAD,
    };

    PlayerHold hold;
    Fall fall;
    s16 frame, speed;
    s32 height; // at which she was struck
    DamageAttack blow;
};

struct Boss : Flyer {
    u16 look; // TMD_HIDDEN while nobody sees it
    CreatureBody<4> floorProbe;

    Mode mode;
    Action action;
    s16 step;
    s16 timer, counter; // of what it does now
    s16 pause;          // before it chooses
    bool passesWalls;

    Zone zone;
    u8 lastPicks[2], pickSlot;
    s16 summons;
    KeptCreature summoned;
    s16 chargeFrames; // until it fires or summons
    u8 shot;          // a row of their attacks
    bool swoopsFromSecond, swoopsToSecond;
    bool hasGivenUpSwiping;

    // A rush
    s16 pass, lastPass;
    s16 passYaw;
    bool hasTouchedFloor;
    bool isBelow; // between two passes

    bool isVulnerable; // in a dive, to some powers
    bool isOpen;       // after one: it takes double damage
    s16 damageTaken;   // since it opened, or since it began to drain her
    s16 stunFrames;
    Weakness weakness;
    s16 weakFrames;
    s16 whiteout; // over the picture
    s16 glow;     // a light of its own, or 0

    s16 distortion; // of the picture
    s16 sweep;      // of what hangs from it
    s16 puffFrames, puffPause, puffSize;

    s16 shakeFrames;
    bool hasDivingFace;
    bool hasMutedRoom;
    Victim victim;
};

using BossFunc = void(Enemy* enemy, Task* task, Boss& boss);

enum Attack : s32 { ATTACK_SWOOP, ATTACK_SWIPE, ATTACK_SLAM, ATTACK_DRAIN, ATTACK_RUSH, ATTACKS };
extern const DamageAttack attacks[ATTACKS];

enum Child : s32 { CHILD_DISTORTION, CHILD_SHOT, CHILD_LIMBS, CHILD_RIPPLE };
void spawnChild(Task* boss, Child row, s32 argument);
/// For tasks that the boss has spawned.
inline Boss& bossOf(const Task* child) {
    return workOf<Boss>(child->parent);
}

// flying_boss.cpp
/// After each attack, and after whatever has interrupted it.
void reset(Boss& boss);
void become(Boss& boss, Mode mode);
/// The end of a reaction: it chooses anew.
void fightOn(Boss& boss);
enum Skin : u8 { SKIN_PALE, SKIN_NORMAL };
void wear(Skin skin);

// flying_boss_modes.cpp
extern BossFunc* const modes[MODES];
void stopDraining(Boss& boss);

// flying_boss_choice.cpp
BossFunc choose;

// flying_boss_attacks.cpp
BossFunc recharge, restRecharged, slam, fire, swoop, summon, drain, swipe;
/// One of the points over which it flies, the nearest to her; as high as she is.
VECTOR3 flightTarget();
void showShockRings(const Task* task, const Boss& boss);

// flying_boss_rush.cpp
BossFunc rush;
VECTOR3 rushTarget();

// flying_boss_floor.cpp
enum RippleKind : s32 { RIPPLE_SPLASH, RIPPLE_SINKS, RIPPLE_RISES };

// flying_boss_hits.cpp
BossFunc takeHitsOfBoss;
void hurtBoss(Enemy* enemy, Task* task, Boss& boss, s32 damage);
void takeHitsOfDouble(Enemy* enemy, Task* task, Flyer& flyer);

// flying_boss_victim.cpp
/// Whether nobody throws her now.
inline bool isFree(const Victim& victim) {
    return victim.fall == Victim::NONE;
}
struct Throw {
    Victim::Fall fall;
    s16 speed; // ahead; below 0 backwards
};
void throwHer(const Enemy* enemy, Boss& boss, const DamageAttack& blow, const Throw& how);
/// Turns her to the nearer end of the way across, and throws her along it.
void throwAcross(const Enemy* enemy, Boss& boss, const DamageAttack& blow, const Throw& how);
/// Throws her away from the boss, whichever way she looks.
void throwAway(const Enemy* enemy, Boss& boss, Attack attack);
void runVictim(const Enemy* enemy, Boss& boss);
void letHerGo(Victim& victim);
void soundOfHer(const Enemy* enemy, s32 id);
/// In its last scene.
enum HerClip : s32 { HER_CLIP_POSES = 9, HER_CLIP_FIGHTS, HER_CLIP_FLOATS };
void herClipPlays(Victim& victim, HerClip clip);

// flying_boss_double.cpp
KeptCreature summonDouble(const Enemy* enemy, const Boss& boss);
void endDouble(const KeptCreature& summoned);

// falling_figure.cpp
KeptCreature dropFigure();
void letFigureFade(const KeptCreature& figure);

TaskRoutine doubleTask, figureTask, shotTask, limbsTask, distortionTask, floorRippleTask;

} // namespace actor_403600
