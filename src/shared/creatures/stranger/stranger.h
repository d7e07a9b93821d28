// Strangers: tall and crooked, what is left of people. They notice the heroine, run at her and dodge her aim;
// they fall, rise, and burn or burst. What all of them do stands here, once. A module adds its clips, the way
// it attacks and how it takes each kind of hit, and tells all in its StrangerKind. What it has to remember
// beyond that lies in a record of its own, which begins with a StrangerWork.
#pragma once

#include "gameplay/scripts/script.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/on_message.h"
#include "shared/clips/cues.h"
#include "shared/clips/mixer.h"
#include "shared/grips/hold_release.h"
#include "shared/hits/pieces.h"
#include "shared/kit/creature_messages.h"
#include "shared/kit/creature_states.h"
#include "shared/moves/contact.h"

namespace stranger {

constexpr s32 STRANGER_PARTS_MAX = 21;
enum StrangerJoint : u8 {
    STRANGER_HIPS = 1,
    STRANGER_CHEST = 2, // what is aimed at and hit
    STRANGER_STRIKING_ARM = 4,
    STRANGER_HEAD = 5,
    STRANGER_UPPER_END = 11, // the parts before it, from the chest on, are gone when its legs walk on alone
};

/// A kind may have clips of its own from STRANGER_CLIPS on.
enum StrangerClip : s16 {
    STRANGER_WALK,
    STRANGER_RUN,
    STRANGER_STRIKE,
    STRANGER_STEP_BACK,
    STRANGER_RISE,
    STRANGER_NOTICE,
    STRANGER_FALL,
    STRANGER_DOWN, // it lies with its end
    STRANGER_FLINCH,
    STRANGER_SLEEP,
    STRANGER_BACK_OFF,
    STRANGER_SLIDE,
    STRANGER_WATCH,
    STRANGER_DODGE_LEFT,
    STRANGER_DODGE_RIGHT,
    STRANGER_TWITCH,
    STRANGER_COLLAPSE, // of legs alone
    // Of those who fall on their faces, too
    STRANGER_RISE_FROM_FACE,
    STRANGER_DOWN_ON_FACE, // from where it stands, in one
    STRANGER_AGAIN_ON_FACE,
    STRANGER_TWITCH_ON_FACE,
    // Of those who lie somewhere until she comes
    STRANGER_LURK,
    STRANGER_STIR,
    STRANGER_CLIPS
};

enum StrangerSound : s32 {
    STRANGER_SOUND_STEP_1 = 0x400A0001,
    STRANGER_SOUND_STEP_2,
    STRANGER_SOUND_RUNS_1,
    STRANGER_SOUND_RUNS_2,
    STRANGER_SOUND_LANDS = 0x400A0005,
    STRANGER_SOUND_NOTICES,
    STRANGER_SOUND_HURT,
    STRANGER_SOUND_DIES,
    STRANGER_SOUND_STRIKES = 0x400A000C,
    STRANGER_SOUND_GRIPS,
    STRANGER_SOUND_LEAPS = 0x400A0010,
    STRANGER_SOUND_LANDS_FROM_LEAP,
};

/// 0, 13, 14, 22 and 24 are those that shared/kit/creature_messages.h sets. A kind may have states of its own
/// from STRANGER_STATES on.
enum StrangerState : s16 {
    STRANGER_IS_HIDDEN = 0,
    STRANGER_PLAYS_WALK,
    STRANGER_PLAYS_RUN,
    STRANGER_PLAYS_DOWN,
    STRANGER_IS_STUNNED,
    STRANGER_FLINCHES,
    STRANGER_NOTICES,
    STRANGER_CHASES,
    STRANGER_CIRCLES,
    STRANGER_TURNS_AROUND,
    STRANGER_DODGES,
    STRANGER_ATTACKS,
    STRANGER_PULLS_HER_IN,
    STRANGER_STRIKES_HER = HOLD_STATE_HOLDS,
    STRANGER_LETS_HER_GO = HOLD_STATE_LETS_GO,
    STRANGER_RISES,
    STRANGER_RISES_FROM_FACE,
    STRANGER_LIES,
    STRANGER_APPROACHES,
    STRANGER_FALLS,
    STRANGER_FALLS_ON_FACE,
    STRANGER_BURNS,
    STRANGER_LURKS = HOLD_STATE_SHE_DIED,
    STRANGER_SLEEPS, // for a script
    STRANGER_PATROLS,
    STRANGER_BACKS_OFF,
    STRANGER_SLIDES,
    STRANGER_STARES,
    STRANGER_WATCHES,
    STRANGER_BURSTS,
    STRANGER_LEGS_WALK_ON,
    STRANGER_FALLS_AGAIN,
    STRANGER_FALLS_AGAIN_ON_FACE,
    STRANGER_STEPS_BACK,
    STRANGER_STALKS,
    STRANGER_IS_WOUNDED, // from the beginning: it lies and twitches
    STRANGER_STATES
};

struct OddTraits;
struct StrangerWork;
using StrangerStateFunc = void(Enemy* enemy, Task* task, StrangerWork& stranger);

struct StrangerHit {
    s32 key;
    s32 reaction; // DamagePlayerReaction
    s32 turn;     // from where it faces to where the hit came from
    bool isCritical;
};

/// By the mode of its placement; the first row is that of other modes, too.
struct StrangerTuning {
    s16 liesFor; // at least
    s16 dodgeAngle, dodgeDelay;
    s16 noticesWithin;
};

/// A script's command, and what it does then. One that watches is put into the toilet's corner.
struct StrangerOrder {
    u16 context;
    u16 command;
    s16 state;
};
constexpr u16 STRANGER_ON_PATIO = 0x301, STRANGER_IN_TOILET = 0x1002;

/// Between which heights strangers keep on the patio and on the woodland path.
constexpr HeightRange STRANGER_HEIGHTS[] = {{1, 3, -300, 0}, {5, 29, 0, 300}};

/// What one kind of stranger has of its own. Distances are those of a frame.
struct StrangerKind {
    MixerSpec clips;
    std::span<const PoseCue> cues; // none for one whose followClips() plays them
    const EnemyParams* params;
    StrangerStateFunc* const* states; // by StrangerState
    std::span<const StrangerTuning> tunings;
    std::span<const StrangerOrder> orders;
    StrangerState asleep; // how it waits in a room
    bool staysDown;       // when a script lays it down
    const OddTraits* odd; // of odd strangers

    // What it does then
    void (*takeHit)(Enemy* enemy, StrangerWork& stranger, const StrangerHit& hit);
    void (*suffer)(StrangerWork& stranger); // when poison has hurt it
    /// Unless a blast tears it apart. `hit` is null when poison has killed it.
    void (*die)(StrangerWork& stranger, const StrangerHit* hit);
    bool survivesInOne;                  // explosions don't tear it apart, only what bursts
    s16 ownRuns;                         // so many of its own clips, the first ones, are runs, too
    s32 hurtSound = STRANGER_SOUND_HURT; // the next one is heard when it dies

    BodySpec feet, body, strike;
    bool feetTakeHits;     // its body does always
    bool isHitAsItWatches; // others are out of reach then
    s16 narrowRadius;      // of its body while it dodges
    Yielding yields;       // to whom it touches
    bool climbs;           // floors lift it, and walls push it by half of its feet's radius at most
    s16 reach;             // so near to her it walks no farther; 0 for one that does
    s16 shadow;            // half its side
    s16 scale;             // of the model, out of 4096
    s16 sinksBy;           // while it burns
    s16 hitPush;           // by a hit
    s16 nextPush;          // by others that follow at once
    s16 walkStep;          // on patrol, and of its legs alone
    s16 walkTurn;          // at most
    bool seesThroughWalls; // on patrol
    s16 wakesWithin;       // while it lurks or sleeps; 0 is as on patrol
    bool fallsOnFace;      // when it is hit from behind
    s16 risesFor[2];       // whoever hits it so early makes it fall again: from its back, from its face
    u8 liesLonger;         // by chance, at most: 7 or 15 frames
    bool liesStill;        // without a clip
    u8 wokenBy;            // bits as SCENE_COMBAT_ACTION_NOISE, while it lurks or sleeps
    bool moans;            // in its sleep
    s16 staresIn = STRANGER_NOTICE;                 // this clip
    std::span<const BodyPiece> pieces, upperPieces; // of all of it, and of all but its legs
    s16 upperEnd = STRANGER_UPPER_END;
    bool isHeardAtZero; // when its last hit leaves exactly 0 hit points; else only below
    bool isSummoned;    // its room calls the hidden ones into battle, again and again

    void (*dream)(const Task* task, s32 pose); // with each new pose of its sleep
    /// Whenever its clips have gone on, and last in each frame. Null for nothing.
    void (*followClips)(Enemy* enemy, Task* task, StrangerWork& stranger);
    void (*endFrame)(Enemy* enemy, Task* task, StrangerWork& stranger);

    // Null where nothing hinders it; without `mayGrab` it never grabs her.
    bool (*mayNotice)(const Task* task);
    bool (*mayFight)(const Task* task, const StrangerWork& stranger); // or it attacks without a battle
    bool (*mayGrab)(const Task* task, const StrangerWork& stranger);  // out of a run around her
    bool (*diesUnheard)(const StrangerWork& stranger);                // by the others on patrol
};

struct StrangerWork {
    s16 state; // StrangerState
    s16 previousState;
    bool isRestarted;
    bool isNew;         // the state's first frame
    s16 timer, counter; // no state but those that say so begins them anew
    const StrangerKind* kind;
    StrangerTuning tuning;
    ModelLight light;

    ClipMixer<STRANGER_PARTS_MAX> clips;
    CueLatch cues;
    s8 pace; // of its clips when it rises, runs and lurks

    CreatureBody<12> feet, body; // its body takes the hits
    CreatureBody<3> strike;
    bool isBroad; // walls stop its body, too, while it walks and runs

    EffectSpawnArg hitEffect;
    s16 hitCooldown;
    s16 recentDamage, recentFrames; // of hits that follow one another
    bool isPaid;                    // or it isn't in the battle
    bool isDead;                    // a room may leave a living one without hit points

    PlayerHold hold;
    VECTOR3 grabsFrom; // where it stands again after a grab
    u8 grabPause;      // frames of its pursuit until it may grab her again

    SVECTOR waypoints[2];
    s16 waypoint;
    s16 placedYaw;
    ActorCommand lastCommand;
    bool staysDown; // until a script or a hit lets it do something else

    s16 yaw, targetYaw; // while it turns around
    s16 speed, rateStep;
    s16 laps; // around her, since it last attacked or was hit
    s16 dodges;
    s8 dodgeSide; // of the next one: 1 right, -1 left, 0 by chance
    s16 dodgeStep;
    SVECTOR dodgeWay;
    VECTOR3 trail[7]; // where its chest was
    s16 trailEnd;

    void become(s16 next) { state = next; }
    /// Even when it is in this state already.
    void restart(s16 next) {
        state = next;
        isRestarted = true;
    }
    template <typename... States> bool isIn(States... states) const { return ((state == states) || ...); }
    bool isInClip(auto... numbers) const { return ((clips.main.clip == numbers) || ...); }
    /// Nothing touches it then.
    bool isOutOfPlay() const {
        return isIn(STRANGER_IS_HIDDEN, STRANGER_BURNS, STRANGER_BURSTS, STRANGER_LEGS_WALK_ON) ||
               (state == STRANGER_WATCHES && !kind->isHitAsItWatches);
    }
    bool isHoldingHer() const {
        return isIn(STRANGER_PULLS_HER_IN, STRANGER_STRIKES_HER, STRANGER_LETS_HER_GO);
    }
};

// --- The frame

/// What all begin with, as its placement says.
void strangerBegin(Enemy* enemy, Task* task, StrangerWork& stranger, const StrangerKind& kind);
/// strangerBegin() with its memory; null when there was none.
template <typename Work = StrangerWork>
Work* strangerSpawn(Enemy* enemy, Task* task, const StrangerKind& kind) {
    Work* const stranger = enemyAllocWork<Work>(enemy, task);
    if (stranger) {
        task->release = holdRelease<Work, PLAYER_ACTOR_END_SCRIPTED_DEFAULT>;
        strangerBegin(enemy, task, *stranger, kind);
    }
    return stranger;
}
/// One frame, with its state.
void strangerUpdate(Enemy* enemy, Task* task);

/// Its clips, where it looks, and what its steps set off. Each state calls it once a frame.
void strangerAnimate(Enemy* enemy, Task* task, StrangerWork& stranger);
/// How most states begin: it can be seen, aimed at and stopped by walls, and doesn't strike.
void strangerAppear(Enemy* enemy, Task* task, StrangerWork& stranger);
/// As strangerAppear(), with a clip that takes over from the one before. A flinch is over then.
void strangerTakeUp(Enemy* enemy, Task* task, StrangerWork& stranger, s16 clip, s8 rate = ANIMATION_RATE_ONE);
void strangerFace(Task* task, const StrangerWork& stranger, s32 yaw);
/// Turns it towards her by `most` a frame, with its eyes on her. Gives how far it had to turn.
s32 strangerTurnToHer(Task* task, StrangerWork& stranger, s32 most);
/// Shakes one whom a stun holds back and forth, faster and slower.
void strangerShiver(StrangerWork& stranger);
/// Steps ahead, or back below 0, unless she stands there.
void strangerStep(GfxCoord& root, const StrangerWork& stranger, s32 step);
/// As strangerStep(), but slower in a flinch.
inline void strangerRun(GfxCoord& root, const StrangerWork& stranger, s32 step, s32 flinchingStep) {
    strangerStep(root, stranger, stranger.clips.isMixing ? flinchingStep : step);
}
/// Moves it out of walls that its feet touch. True when there was one.
bool strangerLeaveWalls(Task* task, const StrangerWork& stranger);
/// Moves it a part of the way out of players and creatures that its body touches.
TouchedPlayer strangerYield(Task* task, const StrangerWork& stranger);
/// Moves it out of walls, or else out of others. True for a wall.
bool strangerGiveWay(Task* task, const StrangerWork& stranger);
/// It notices her, unless its kind forbids it, and the battle begins.
void strangerMeetHer(const Task* task, StrangerWork& stranger);
void strangerFight(const Task* task, const StrangerWork& stranger);
/// Whether its placement lets it follow her at a walk.
inline bool strangerStalks(const Task* task) {
    constexpr u32 STALKS = 1;
    return (task->spawnArg1.unsignedValue >> 20 & 15) == STALKS;
}
/// Brings its next grab nearer: once a frame while it pursues her.
inline void strangerCoolDown(StrangerWork& stranger) {
    stranger.grabPause -= stranger.grabPause > 0;
}

// --- Hits

void strangerTakeHits(Enemy* enemy, Task* task, StrangerWork& stranger);
/// It falls, or falls again while it still rises. `turn` is the way to whoever hit it.
void strangerFell(StrangerWork& stranger, s32 turn);
/// It falls, on its face when its kind does and it was hit from behind.
void strangerTopple(StrangerWork& stranger, s32 turn);
/// However it has died, the battle gets its reward once, and not while it holds her.
void strangerPay(Task* task, StrangerWork& stranger);
/// Opens an old wound.
void strangerBleed(const Task* task);
/// What most kinds do in their sleep.
void strangerDream(const Task* task, s32 pose);
/// Ends its moans.
void strangerWakeUp(const Enemy* enemy);

// --- Messages. The dead obey only what hides them.

s32 strangerLayDown(Task* task);
s32 strangerSetVisibility(Task* task, u32 mode);
s32 strangerPlace(Task* task, const ActorTransform& place);
s32 strangerObey(Task* task, const ActorCommand& command);
constexpr s32 strangerIgnore() {
    return 0;
}

/// strangerBegin() gives it to all; a kind may put its own with messageTable() in front.
constexpr TaskMessageEntry STRANGER_MESSAGES[] = {
    {2015, onMessage<strangerIgnore>},
    {ACTOR_MESSAGE_PLAY_ANIMATION, onMessage<strangerLayDown>}, // whatever clip was asked for
    {ACTOR_MESSAGE_SET_MODEL_DRAW, onMessage<strangerSetVisibility>},
    {ACTOR_MESSAGE_IS_PRESENT, onMessage<actorMsgIsPresent>},
    {ACTOR_MESSAGE_PLACE, onMessage<strangerPlace>},
    {ACTOR_MESSAGE_RELEASE_HOLD, onMessage<actorMsgReleaseHold<StrangerWork>>},
    {ACTOR_COMMAND_MESSAGE_APPLY, onMessage<strangerObey>},
};

// --- States that all kinds share

StrangerStateFunc strangerHide, strangerPlayWalk, strangerPlayRun, strangerPlayDown, strangerStunned,
    strangerFlinch, strangerNotice, strangerCircle, strangerTurnAround, strangerDodge, strangerRise,
    strangerRiseFromFace, strangerLie, strangerFall, strangerFallOnFace, strangerFallAgain,
    strangerFallAgainOnFace, strangerLurk, strangerSleep, strangerPatrol, strangerBackOff, strangerSlide,
    strangerStare, strangerWatch, strangerBurn, strangerBurst, strangerLegsWalkOn;

/// Those by StrangerState.
constexpr struct {
    s16 state;
    StrangerStateFunc* run;
} STRANGER_COMMON_STATES[] = {
    {STRANGER_IS_HIDDEN, strangerHide},
    {STRANGER_PLAYS_WALK, strangerPlayWalk},
    {STRANGER_PLAYS_RUN, strangerPlayRun},
    {STRANGER_PLAYS_DOWN, strangerPlayDown},
    {STRANGER_IS_STUNNED, strangerStunned},
    {STRANGER_FLINCHES, strangerFlinch},
    {STRANGER_NOTICES, strangerNotice},
    {STRANGER_CIRCLES, strangerCircle},
    {STRANGER_TURNS_AROUND, strangerTurnAround},
    {STRANGER_DODGES, strangerDodge},
    {STRANGER_RISES, strangerRise},
    {STRANGER_RISES_FROM_FACE, strangerRiseFromFace},
    {STRANGER_LIES, strangerLie},
    {STRANGER_FALLS, strangerFall},
    {STRANGER_FALLS_ON_FACE, strangerFallOnFace},
    {STRANGER_BURNS, strangerBurn},
    {STRANGER_LURKS, strangerLurk},
    {STRANGER_SLEEPS, strangerSleep},
    {STRANGER_PATROLS, strangerPatrol},
    {STRANGER_BACKS_OFF, strangerBackOff},
    {STRANGER_SLIDES, strangerSlide},
    {STRANGER_STARES, strangerStare},
    {STRANGER_WATCHES, strangerWatch},
    {STRANGER_BURSTS, strangerBurst},
    {STRANGER_LEGS_WALK_ON, strangerLegsWalkOn},
    {STRANGER_FALLS_AGAIN, strangerFallAgain},
    {STRANGER_FALLS_AGAIN_ON_FACE, strangerFallAgainOnFace},
};

/// A table by number, with null where no row is.
template <typename Value, s32 SIZE> struct StrangerTable { Value values[SIZE]; };
template <typename Value> struct StrangerRow {
    s16 number;
    Value value;
};
/// What the kind does in its own way stands before what all do.
template <s32 STATES = STRANGER_STATES, size_t OWN>
consteval StrangerTable<StrangerStateFunc*, STATES>
strangerStates(const StrangerRow<StrangerStateFunc*> (&own)[OWN]) {
    StrangerTable<StrangerStateFunc*, STATES> table = {};
    for (const auto& [state, run] : STRANGER_COMMON_STATES) {
        table.values[state] = run;
    }
    for (const auto& [state, run] : own) {
        table.values[state] = run;
    }
    return table;
}
template <s32 CLIPS = STRANGER_CLIPS, size_t ROWS>
consteval StrangerTable<AnimationSet*, CLIPS> strangerClips(const StrangerRow<AnimationSet*> (&rows)[ROWS]) {
    StrangerTable<AnimationSet*, CLIPS> table = {};
    for (const auto& [clip, set] : rows) {
        table.values[clip] = set;
    }
    return table;
}

/// Half of a flinch shows, down to the waist; head and chest turn to her.
constexpr s16 STRANGER_FLINCH_SHARES[] = {0, 2048, 2048, 2048, 2048, 2048, 2048, 2048, 2048, 2048, 2048};
constexpr TurnedJoint STRANGER_LOOKING_JOINTS[] = {{STRANGER_HEAD, 3, 2}, {STRANGER_CHEST, 2}};
constexpr MixerSpec strangerMixer(std::span<AnimationSet* const> clips, std::span<const ClipBlend> blends) {
    return {.clips = clips,
            .blends = blends,
            .mixed = STRANGER_FLINCH_SHARES,
            .slowdown = 3,
            .mixedRate = 48,
            .look = {.joints = STRANGER_LOOKING_JOINTS, .limit = 1024, .rate = 256}};
}

/// Walls and floor stop its feet. `number` tells kinds apart; `middle` is from the root, which is scaled.
constexpr BodySpec strangerFeet(s16 middle, u16 radius, u8 number) {
    return {.list = WORLD_COLLISION_LIST_ENEMY_BODIES,
            .pos = {0, middle, 0, 0},
            .radius = radius,
            .key = WORLD_COLLISION_KIND_ENEMY << 16 | number,
            .flags = WORLD_COLLISION_BODY_GRID_ENABLED};
}
constexpr BodySpec strangerBody(u16 radius, s32 joint = STRANGER_CHEST) {
    return {.list = WORLD_COLLISION_LIST_ENEMY_BODIES,
            .frame = joint,
            .radius = radius,
            .key = WORLD_COLLISION_KIND_ENEMY << 16,
            .flags = WORLD_COLLISION_BODY_PAIR_ENABLED};
}

} // namespace stranger
