// Stalkers: they crawl hand over hand, over floors as over ceilings, and are hard to see. The gray one goes
// round its room by a route of its own; the zebra and the ivory one go where they like, and share what they
// do there (hunter.h). Here is what the bodies of all three have alike. A module binds its clips
// (stalker_clips.h) and tells the rest in its StalkerKind.
//
// On a ceiling a stalker is turned by half a turn about its long axis: `angles` has pitch, yaw and roll.
#pragma once

#include "main/tasks/task_rows.h"
#include "shared/clips/paced_clips.h"
#include "shared/hits/hit_answer.h"
#include "shared/hits/pieces.h"
#include "shared/kit/attach.h"
#include "shared/kit/creature.h"
#include "shared/kit/joints.h"

#include <span>

namespace stalker {

constexpr s32 PARTS = 18;
enum Joint : u8 {
    HIPS = 1,
    SPINE,
    CHEST,
    NECK,
    HEAD,
    RIGHT_SHOULDER,
    RIGHT_ARM, // from the elbow on: a blade hangs from it
    RIGHT_HAND,
    LEFT_SHOULDER,
    LEFT_ARM,
    LEFT_HAND,
    RIGHT_THIGH,
    RIGHT_SHIN,
    RIGHT_FOOT,
    LEFT_THIGH,
    LEFT_SHIN,
    LEFT_FOOT,
};

enum Clip : s16 {
    CLIP_IDLE = 1,
    CLIP_WALK,
    CLIP_SPARE_3,
    CLIP_CRAWL_ON_BACK,
    CLIP_OWN_5, // each kind's own
    CLIP_OWN_6,
    CLIP_STRIKE_LEFT,
    CLIP_STRIKE_RIGHT,
    CLIP_FLINCH,
    CLIP_RECOIL,
    CLIP_FLINCH_ON_BACK,
    CLIP_RECOIL_ON_BACK,
    CLIP_SPARE_13,
    CLIP_SPARE_14,
    CLIP_STUN,
    CLIP_RECOVER,
    CLIP_STUN_ON_BACK,
    CLIP_RECOVER_ON_BACK,
    CLIP_FALL_LANDING, // on its back
    CLIP_REST_ON_BACK,
    CLIP_LEAP,
    CLIP_RIGHT_ITSELF,
    // 23 and 24 are each kind's own, too
    CLIP_LAND = 25,
    CLIP_KNOCKDOWN,
    CLIP_KNOCKDOWN_ON_BACK,
    CLIP_DIE_AFTER_FALL = 30,
    CLIP_DROP = 32,
    // and so are 33 and 34
    CLIPS = 35
};

/// Those of a bank: each placement has a voice of its own.
enum Sound : s32 {
    SOUND_FIRST_HAND = 1,
    SOUND_OTHER_HAND,
    SOUND_LANDS,
    SOUND_CRIES,
    SOUND_STRIKES,
    SOUND_LANDS_ON_BACK,
    SOUND_BITES = 9,
};
constexpr s32 SOUND_OF_WHOM_IT_HOLDS = 6; // without a bank: her own cry

enum Side : u8 { RIGHT, LEFT, SIDES };

/// Where the blade hangs on the arm, and what it hurts with: along the arm, outwards.
struct BladeShape {
    s16 hinge;
    struct {
        s16 at;
        u16 radius; // 0 for none
    } spheres[2];
};

/// What becomes of its corpse, in frames. It sinks from the moment when it begins to fade.
struct CorpseTimes {
    s16 burns; // since then
    s16 fireSize;
    s16 sinks; // so long, then it is out of sight
    s16 stays; // hidden
};

struct StalkerKind {
    const EnemyParams* params;
    AnimationSet* const* clips; // by Clip
    TaskDesc* blades;           // by Side
    BladeShape blade;
    std::span<const BodyPiece> pieces; // of frame 0: when it bursts
    std::span<const LimbShadow> shadows;
    s32 sounds;      // its bank: 0x40050000
    s32 waterSounds; // 0 for none
    CorpseTimes corpse;
    s16 diesStriking = CLIP_KNOCKDOWN; // in CLIP_STRIKE_RIGHT
    bool beginsAnew;                   // a clip that runs already, when a blend leads to it
};

/// Under all limbs, a pair a bone.
template <s16 HALF_WIDTH>
inline constexpr LimbShadow LIMB_SHADOWS[] = {{CHEST, LEFT_SHOULDER, HALF_WIDTH},
                                              {LEFT_SHOULDER, LEFT_ARM, HALF_WIDTH},
                                              {LEFT_ARM, LEFT_HAND, HALF_WIDTH},
                                              {CHEST, RIGHT_SHOULDER, HALF_WIDTH},
                                              {RIGHT_SHOULDER, RIGHT_ARM, HALF_WIDTH},
                                              {RIGHT_ARM, RIGHT_HAND, HALF_WIDTH},
                                              {HIPS, HEAD, HALF_WIDTH},
                                              {HIPS, RIGHT_THIGH, HALF_WIDTH},
                                              {RIGHT_THIGH, RIGHT_SHIN, HALF_WIDTH},
                                              {RIGHT_SHIN, RIGHT_FOOT, HALF_WIDTH},
                                              {HIPS, LEFT_THIGH, HALF_WIDTH},
                                              {LEFT_THIGH, LEFT_SHIN, HALF_WIDTH},
                                              {LEFT_SHIN, LEFT_FOOT, HALF_WIDTH}};

/// Lies in a stalker's work, whose first member or base it is.
struct Body : PacedClips<PARTS> {
    const StalkerKind* kind;
    ModelLight light;
    s16 clipFrames; // ticks since its clip began

    SVECTOR angles;    // its yaw is `vy`
    VECTOR3 anchor;    // of the hand or foot that stays in its place
    s16 faster, speed; // down: each frame adds to both
    s16 frames;        // of whatever it does
    bool isOnCeiling, isOnBack;
    bool isInWater; // it is heard there
    u16 look;       // for modelGate()
    s16 shade;      // of its shadow: 255 is the darkest

    struct Blade {
        WorldCollisionContact contacts[1]; // of both spheres
        WorldCollisionBody spheres[2];
    } blades[SIDES];
    HitMemory hits;

    MATRIX standing; // its root before it sank
    s16 height;
    bool isSinking;
};

// --- It begins

/// Readies its clips, and its blades, which stay hidden and hurt nobody yet: after enemyBegin().
void bodyBegin(const Enemy* enemy, Task* task, Body& body, const StalkerKind& kind, s16 clip,
               s8 rate = ANIMATION_RATE_ONE);
/// The tasks of its blades do nothing: it shows and turns them itself.
constexpr TaskDesc bladeRow(TmdSource* model) {
    return taskRowWithModel(TASK_PRIORITY_CREATURE, attachedPartStay, model);
}

// --- It moves

/// Begins the clip that was asked for, and ticks it.
void animate(Body& body);
void sound(const Enemy* enemy, const Task* task, const Body& body, s32 number);

/// Turns it by `step` towards a place, unless that is nearly ahead.
void turnTowards(const Task* task, Body& body, const VECTOR3& place, s32 step);
/// Turns its root by `angles`.
inline void applyAngles(const Task* task, Body& body) {
    turnRoot(rootOf(task), body.angles);
}

/// Hand over hand: a planted hand stays where it is, and the root follows. Frames are those of the clip.
struct Gait {
    s16 clip;
    u8 hands[2];
    s16 firstUntil, otherFrom, otherUntil;
    s32 sounds[2] = {SOUND_FIRST_HAND, SOUND_OTHER_HAND};
};
inline constexpr Gait CRAWL = {CLIP_WALK, {LEFT_HAND, RIGHT_HAND}, 11, 12, 21};
inline constexpr Gait CRAWL_ON_BACK = {CLIP_CRAWL_ON_BACK, {RIGHT_HAND, LEFT_HAND}, 13, 14, 27};
/// Crawls for a frame, while the gait's clip runs. Its next round has the rate `next`. True when a hand comes
/// down.
bool crawl(const Enemy* enemy, const Task* task, Body& body, const Gait& gait, s8 next,
           PinnedWays ways = PINNED_ON_FLOOR);
/// Remembers the place of a joint, which stayPlanted() keeps there from then on.
inline void plant(const Task* task, Body& body, u8 joint) {
    body.anchor = jointPlace(partOf(task, joint));
}
inline void stayPlanted(const Task* task, const Body& body, u8 joint, PinnedWays ways = PINNED_ON_FLOOR) {
    pinJoint(rootOf(task), partOf(task, joint), body.anchor, ways);
}

// --- Between ceiling and floor

/// Falls for a frame, ever faster: `faster` grows by `more`.
void fall(const Task* task, Body& body, s16 more = 2);
/// It stands on the floor or hangs from the ceiling now, and faces the other way than in the air.
void flip(const Task* task, Body& body, bool isOnCeiling);
/// Ends a fall from the ceiling: it lies on its back, and its landing begins.
void landOnBack(const Task* task, Body& body, s32 floorY);

/// It lets go of the ceiling, and lands on its feet where it hung: `from` is its root's place then. `frames`
/// and `speed` begin with 0, `faster` with whatever the kind has.
/// Once a frame; true when it stands.
bool dropOntoFeet(const Task* task, Body& body, const VECTOR3& from, s32 floorY);

// --- Its blades

/// Null when it could not be made.
Task* blade(const Task* task, Side side);
/// Turns a blade out of the arm's line, forwards.
void turnBlade(const Task* task, Side side, s32 angle);
void showBlade(const Task* task, Side side, bool isShown);
/// Whether it hurts.
void setBladeOn(Body& body, Side side, bool isOn);

// --- It is hit

/// Reads a hit, with its critical chance, its effect on `shownOn`, and what lasts. The damage falls with
/// `distance`. Hit points end at 0.
CreatureHit takeHit(Enemy* enemy, const Task* task, Body& body, const WorldCollisionContact& contact,
                    s32 distance, Joint shownOn);

// --- It dies

/// Its last clip, by the one that it plays.
s16 lastClip(const Body& body);
/// Instead of that, for one killed by a blast: once a frame, `frames` begins with 0. It is out of sight at
/// once, and true when its pieces fly.
bool burst(const Task* task, Body& body);

enum CorpseStep : s32 {
    CORPSE_LIES,
    CORPSE_FADES, // from now on: let it
    CORPSE_SINKS,
    CORPSE_IS_HIDDEN,
};
/// After its last clip. creatureFall() comes first, or has come before: nobody can touch it any more.
void corpseBegin(Enemy* enemy, const Task* task, Body& body);
/// Once a frame until it is hidden. Its look is the gate's.
CorpseStep corpseStep(const Task* task, Body& body);

/// Hidden, it stays for a while: once a frame, `frames` begins with 0. False when it has gone, and its
/// memory.
bool stayGone(Enemy* enemy, Task* task, Body& body);

} // namespace stalker
