// The mossback and the brute, which is a quarter larger: what they do (mossback_fights.cpp) and look like
// (mossback_body.cpp), how hits fell them (mossback_hits.cpp, mossback_falls.cpp), and what they spit
// (mossback_spit.cpp).
#pragma once

#include "shared/kit/arm_stretch.h"
#include "shared/kit/creature_states.h"

#include <algorithm>

namespace actor_01100 {

constexpr s32 PARTS = 21;
enum Part : u8 {
    BODY = 1,
    WAIST,
    CHEST,
    HEAD,
    RIGHT_SHOULDER,
    RIGHT_ARM,
    RIGHT_HAND = RIGHT_ARM + 2,
    LEFT_SHOULDER,
    LEFT_ARM,
    LEFT_HAND = LEFT_ARM + 2,
};

/// In the order of the module's table. What it does on its back follows what it does on its face.
enum MossbackClip : s16 {
    CLIP_IDLE = 1,
    CLIP_SWING_LEFT,
    CLIP_SWING_RIGHT,
    CLIP_TURN,
    CLIP_REST,
    CLIP_PUNCH_LEFT,
    CLIP_PUNCH_RIGHT,
    CLIP_SPIT,
    CLIP_WALK,
    CLIP_FALL_FRONT,
    CLIP_FLINCH_FRONT,
    CLIP_12,
    CLIP_FALL_BACK,
    CLIP_FLINCH_BACK,
    CLIP_RISE_FRONT,
    CLIP_RISE_BACK,
    CLIP_DEATH_FRONT,
    CLIP_DEATH_BACK,
    CLIP_FALL_AGAIN_FRONT,
    CLIP_FALL_AGAIN_BACK,
    CLIP_STUNNED_FRONT,
    CLIP_STUNNED_BACK,
};

/// Each placement has its voices, and those in the water hole sound wet.
enum MossbackSound : s32 {
    SOUND_STRIDE_ENDS = 0x400B0001,
    SOUND_STRIDE_BEGINS,
    SOUND_FALLS,
    SOUND_RESTS,
    SOUND_DIES = 0x400B0006,
    SOUND_HURT,
    SOUND_PUNCHES,
    SOUND_SPITS = 0x400B000A,
    SOUND_SPIT_BURSTS,
    SOUND_CLOUD,
    SOUND_SPLASH,
};

/// Rows of both kinds' attacks.
enum MossbackAttack : s32 {
    ATTACK_SWING_LEFT = 1,
    ATTACK_SWING_RIGHT,
    ATTACK_PUNCH_LEFT,
    ATTACK_PUNCH_RIGHT,
    ATTACK_SPIT,
};

struct MossbackKind {
    EnemyParams params;
    s16 scale; // 4096 is 1
    bool spitsClouds;
    s16 spitsWithin; // once it only turns to her
    s16 spitWait;    // frames of that
};

/// The variant of its placement. Whoever lies in wait never walks up to her, and never gives up.
enum Habit : u16 { WANDERS = 0, WAITS_FOR_SCENE = 2 };

enum Mood : u8 { UNAWARE, ENGAGED, REACTING, DYING };
enum Pose : u8 { STANDS, FALLS, RISES };

enum State : u8 {
    IDLES,
    SWINGS_LEFT,
    SWINGS_RIGHT,
    TURNS_ABOUT,
    RESTS,
    NOTICES,
    SPITS,
    PUNCHES_LEFT,
    PUNCHES_RIGHT,
    ADVANCES,
    FACES_HER,
    IS_STUNNED,
    IS_FLINCHING,
    IS_FALLING,
    RISES_AGAIN,
    LIES_DEAD,
    IS_FELLED_AGAIN,
    STATES
};

struct MossbackArm {
    CreatureBody<3> hand;
    ArmStretch stretch;
    s16 swell; // of its shoulder; 4096 doubles it

    void drawBack(s16 length, s16 shoulder) {
        stretch.shrink(length);
        stretch.length = std::max<s16>(stretch.length, 0);
        swell = static_cast<s16>(std::max(swell - shoulder, 0));
    }
};

/// What cuts through the water's surface now.
struct MossbackSplash {
    u8 part;   // 0 for none
    u8 frames; // of spray
    s32 height;
};

struct Work {
    GfxCoord size; // between its root and its body: as large as its kind, and flat in the end
    ClipPlayer<PARTS> rig, flinch;
    ModelLight light;
    const MossbackKind* kind;
    CreatureBody<3> ground, chest;
    MossbackArm left, right;
    HitMemory hits;

    s16 timer;
    s16 yaw;     // of its root
    s16 bearing; // the heroine's, from there
    s16 look;    // of its head and trunk, from there
    s16 recentDamage;
    s16 stride;       // frames; -1 between two strides
    s16 flinchWeight; // 64 is half of the pose
    s16 effectFrames; // how long its last hit still smokes
    s32 effectKind;
    s32 lastReaction; // DamagePlayerReaction
    MossbackSplash splash;
    u16 habit;        // Habit; any other number waits until she is near
    u8 blockedFrames; // by walls
    u8 wettest;       // the part that may touch the water in this frame
    Mood mood;
    Pose pose;
    State state;
    s8 step; // 0: the state is new
    bool isClipOver;
    bool isFlinching; // over what it does
    bool isHitFromBehind;
    bool hasBurst, burns;
    bool isGone;
    bool isHidden;   // by a script
    bool owesReport; // of its death to the room

    void become(State next) {
        state = next;
        step = 0;
    }
    /// True in the first frame.
    bool begins() {
        if (step) {
            return false;
        }
        step = 1;
        isClipOver = false; // that was the last state's
        return true;
    }
    /// Its clip by the side on which it lies.
    MossbackClip bySide(MossbackClip front, MossbackClip back) const {
        return isHitFromBehind ? back : front;
    }
};

// --- Shared by its files

constexpr s32 NO_DISTANCE = INT32_MAX;
/// NO_DISTANCE when she isn't there.
s32 distanceToHer(const Task* task);
bool isWaterHole();
s32 mossbackSoundId(s32 sound);
void mossbackSound(const Enemy* enemy, const Task* task, s32 sound);

/// Whether it meets walls. It never looks for a floor.
void setWallsOn(WorldCollisionBody& body, bool isOn);
void dropHands(Work& mossback);
void turnBody(Task* task, Work& mossback, s32 turn);
/// Turns its head after her, as far as `limit` to either side. True when it looks there.
bool lookAtHer(Work& mossback, s32 limit);
void lookAhead(Work& mossback, s32 rate);

/// The corridor in which the room itself takes a dead mossback away, after a scene.
bool isReportedHere();

using StateFunc = void(Enemy* enemy, Task* task, Work& mossback);
// mossback_fights.cpp
StateFunc idle, swingLeft, swingRight, turnAbout, rest, notice, spit, punchLeft, punchRight, advance, faceHer;
// mossback_falls.cpp
StateFunc lieStunned, flinch, fall, rise, lieDead, fallAgain;
/// Tells its death to a room that plays a scene once the fight is over, and takes it away: last in a frame.
void reportDeath(Work& mossback);

// mossback_body.cpp
/// Plays its clips for a frame. A new one takes over in so many frames, unless a hit begins it.
void playClips(Work& mossback, s32 blendFrames);
/// Shapes its head and arms after the clips' tick, which undoes that.
void shapeBody(const Task* task, Work& mossback);
void scaleFrame(GfxCoord& frame, s32 scale);
/// Lets its hands and chest splash as they cut through the surface of the water hole.
void wade(const Enemy* enemy, Task* task, Work& mossback);

// mossback_hits.cpp
/// Takes its hits. True when one has told on it.
bool sufferHits(Enemy* enemy, Task* task, Work& mossback);
void leaveWalls(Task* task, Work& mossback);

// mossback_spit.cpp
void spitGlobs(Task* task, const Work& mossback);
void spitClouds(Task* task);
void spitGlobTask(Task* spit);
void spitCloudTask(Task* cloud);

} // namespace actor_01100
