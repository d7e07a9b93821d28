// What all golems have in common, whatever they carry: what is heard of them on the room's floor, how they
// are felled and lie until they die, and the corpse that stays for good.
#pragma once

#include "shared/hits/death.h"

namespace golem {

constexpr s32 GOLEM_PARTS = 19;
enum GolemJoint : u8 {
    GOLEM_HIPS = 1,
    GOLEM_CHEST = 3, // what is hit
    GOLEM_HEAD = 4,
    GOLEM_WEAPON_HAND = 7,
    GOLEM_SHIELD_ARM = 11,
};

/// Also what its saved pose remembers.
enum GolemPose : u8 { GOLEM_STANDS, GOLEM_ON_BACK, GOLEM_ON_FACE, GOLEM_POSES };
enum GolemLyingStep : s16 {
    GOLEM_GOES_DOWN,
    GOLEM_FALLS,
    GOLEM_LIES,
    GOLEM_WRITHES,
    GOLEM_IS_HIT,
    GOLEM_JERKS
};
enum GolemCorpse : u8 { GOLEM_CORPSE_IS_NEW, GOLEM_CORPSE_SPARKS, GOLEM_CORPSE_IS_OLD };

/// Numbers of clips in its table.
struct GolemLyingClips {
    s16 fall, hit, writhe, lie;
};

/// Numbers of sounds in its bank; 0 is none.
struct GolemFloor {
    u8 rightStep, leftStep;
    u8 knees; // before it lands on its back
    u8 lands;
};
constexpr s32 GOLEM_FLOORS = 5; // 0 is a floor on which no step is heard

struct GolemTraits {
    u8 number;     // of its module: so are numbered its body, its bank of sounds and the files that bring it
    u8 bodyNumber; // where its sounds are another module's; else 0
    u8 floorFiles; // the group of files that bring its bank once more, with the sounds of the room's floor
    const GolemFloor (*floors)[GOLEM_FLOORS];
    GolemLyingClips lying[GOLEM_POSES];
    u16 chestRadius = 400, groundRadius = 550;

    constexpr u8 bodyId() const { return bodyNumber ? bodyNumber : number; }
};

/// A golem's work begins with it.
struct GolemBody {
    const GolemTraits* traits;
    ModelLight light;
    ClipPlayer<GOLEM_PARTS> rig;
    CreatureBody<5> hurt; // takes the hits
    CreatureBody<4> ground;
    HitMemory hits;
    CreatureGait gait;
    u8 floor, stepMarks;
    bool hitFromAhead;

    GolemPose pose;
    s16 lyingStep; // GolemLyingStep
    s16 lyingTimer;
    bool diesFalling, isOnGround;
    GolemCorpse corpse;

    bool isFalling() const { return pose != GOLEM_STANDS && lyingStep == GOLEM_FALLS; }
};

/// Links its two bodies, and loads the sounds of the room's floor.
void golemBodyBegin(const Task* task, GolemBody& golem);

constexpr s32 golemSoundId(const GolemTraits& traits, s32 number) {
    return 0x40000000 | traits.number << 16 | number;
}
/// Plays a sound by its number in the bank. 0 is silent.
void golemSound(const Enemy* enemy, const GolemBody& golem, s32 number, const GfxCoord& from);
/// Plays its footsteps: once a frame, after its clip's tick.
void golemStepSounds(const Enemy* enemy, const Task* task, GolemBody& golem);
/// Moves it out of walls and floor.
void golemGiveWay(const Task* task, GolemBody& golem);
void golemWalk(const Task* task, GolemBody& golem);
/// Lights it where a joint of its trunk is, and casts its shadow: last in each frame.
void golemRelight(Enemy* enemy, Task* task, GolemJoint trunk = GOLEM_CHEST);
/// Casts the shadow alone. A shade below 0 is none.
void golemCastShadow(const Task* task, s16 shade, GolemJoint trunk = GOLEM_CHEST);
/// Doubles what pierces armour; by chance any weapon hurts four times as much.
void golemMultiplyHit(const Enemy* enemy, const Task* task, CreatureHit& hit);
/// Its head follows her, as far as it can turn.
void golemLookAtHer(const Task* task);
/// Throws sparks from its chest, at a random height above it.
void golemSpark(const Task* task, s32 size);

// --- It lies. No golem gets up again: it must still be killed.

/// The last hit fells it, or hits it where it lies. While it falls nothing else counts.
void golemLieDown(GolemBody& golem);
/// Keeps it lying, each frame from then on. False once it is dead.
bool golemLie(const Enemy* enemy, const Task* task, GolemBody& golem);

// --- It is dead

/// `savedPose` is another than its own when a saved game is damaged: then it lies on its back.
void golemTakeCorpsePose(GolemBody& golem, s32 savedPose);
/// Begins the life of one that lay here dead when she came.
void golemBeginAsCorpse(const Enemy* enemy, const Task* task, GolemBody& golem, AnimationSet* const* clips);
/// Goes on with its corpse for a frame. True in the first one, in which it leaves the battle.
template <typename Work> bool golemLieDead(Enemy* enemy, Task* task, Work& golem) {
    constexpr s32 SPARK = 1024;
    if (golem.corpse == GOLEM_CORPSE_IS_NEW) {
        golem.corpse = GOLEM_CORPSE_SPARKS;
        golemTakeCorpsePose(golem, golem.pose);
        creatureLeaveCorpse(enemy, task, golem, golem.pose);
        return true;
    }
    if (golem.corpse == GOLEM_CORPSE_SPARKS && (golem.rig.frame & 3) == 0) {
        golemSpark(task, SPARK);
    }
    return false;
}

} // namespace golem
