// Strangers: tall and crooked, what is left of people. They notice the heroine, run at her and dodge her aim;
// they fall, rise, and burn or burst. What all of them do stands here, once. A module adds its clips, the way
// it attacks and how it takes each kind of hit, and tells all in its StrangerKind.
#pragma once

#include "gameplay/scripts/script.h"
#include "shared/actor/contact.h"
#include "shared/actor/creature.h"
#include "shared/actor/cues.h"
#include "shared/actor/mixer.h"
#include "shared/actor/pieces.h"

namespace stranger {

constexpr s32 STRANGER_PARTS_MAX = 21;
enum StrangerJoint : u8 {
    STRANGER_HIPS = 1,
    STRANGER_CHEST = 2, // what is aimed at and hit
    STRANGER_STRIKING_ARM = 4,
    STRANGER_HEAD = 5,
    STRANGER_UPPER_END = 11, // the parts before it, from the chest on, are gone when its legs walk on alone
};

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
    STRANGER_CLIPS
};

enum StrangerSound : s32 {
    STRANGER_SOUND_STEP_1 = 0x400A0001,
    STRANGER_SOUND_STEP_2,
    STRANGER_SOUND_LANDS = 0x400A0005,
    STRANGER_SOUND_NOTICES,
    STRANGER_SOUND_HURT,
    STRANGER_SOUND_DIES,
    STRANGER_SOUND_STRIKES = 0x400A000C,
    STRANGER_SOUND_LEAPS = 0x400A0010,
    STRANGER_SOUND_LANDS_FROM_LEAP,
};

/// 0, 13, 14, 22 and 24 are those that shared/actor/messages.h sets.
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
    STRANGER_RISES = 15,
    STRANGER_LIES = 17,
    STRANGER_APPROACHES,
    STRANGER_FALLS,
    STRANGER_BURNS = 21,
    STRANGER_SLEEPS = 23,
    STRANGER_PATROLS,
    STRANGER_BACKS_OFF,
    STRANGER_SLIDES,
    STRANGER_STARES,
    STRANGER_WATCHES,
    STRANGER_BURSTS,
    STRANGER_LEGS_WALK_ON,
    STRANGER_FALLS_AGAIN,
    STRANGER_STEPS_BACK,
    STRANGER_STATES
};

struct StrangerWork;
using StrangerStateFunc = void (*)(Enemy* enemy, Task* task, StrangerWork& stranger);

struct StrangerHit {
    s32 key;
    s32 reaction; // DamagePlayerReaction
    s32 turn;     // from where it faces to where the hit came from
    bool isCritical;
};

/// By the mode of its placement.
struct StrangerTuning {
    s16 liesFor; // at least
    s16 dodgeAngle, dodgeDelay;
    s16 noticesWithin;
};

/// What one kind of stranger has of its own.
struct StrangerKind {
    MixerSpec clips;
    std::span<const PoseCue> cues;
    const EnemyParams* params;
    const StrangerStateFunc* states;                                               // by StrangerState
    void (*takeHit)(Enemy* enemy, StrangerWork& stranger, const StrangerHit& hit); // what it does then
    void (*suffer)(StrangerWork& stranger);                                        // when poison has hurt it
    StrangerState diesStunned; // what becomes of one that is killed while it twitches

    BodySpec feet, body, strike;
    s16 narrowRadius;                               // of its body while it dodges
    s16 bodyPush;                                   // at most, by somebody whom it touches
    s16 scale;                                      // of the model, out of 4096
    s16 sinksBy;                                    // a frame while it burns
    s16 hitPush, nextPush;                          // by a hit, and by others that follow at once
    std::span<const BodyPiece> pieces, upperPieces; // of all of it, and of all but its legs

    // Null where nothing hinders it.
    bool (*mayNotice)(const Task* task);
    bool (*mayFight)(const Task* task, const StrangerWork& stranger); // or it attacks without a battle
    bool (*diesUnheard)(const StrangerWork& stranger);                // by the others on patrol
};

struct StrangerWork {
    s16 state; // StrangerState
    s16 previousState;
    bool isNew;         // the state's first frame
    s16 timer, counter; // no state but those that say so begins them anew
    const StrangerKind* kind;
    StrangerTuning tuning;
    ModelLight light;

    ClipMixer<STRANGER_PARTS_MAX> clips;
    CueLatch cues;

    CreatureBody<12> feet, body; // its body takes the hits
    CreatureBody<3> strike;
    bool isBroad; // walls stop its body, too, while it walks and runs

    EffectSpawnArg hitEffect;
    s16 hitCooldown;
    s16 recentDamage, recentFrames; // of hits that follow one another
    bool isPaid;

    SVECTOR waypoints[2];
    s16 waypoint;
    s16 placedYaw;
    ActorCommand lastCommand;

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
        previousState = -1;
    }
    template <typename... States> bool isIn(States... states) const { return ((state == states) || ...); }
    /// Nothing touches it then.
    bool isOutOfPlay() const {
        return isIn(STRANGER_IS_HIDDEN, STRANGER_BURNS, STRANGER_WATCHES, STRANGER_BURSTS,
                    STRANGER_LEGS_WALK_ON);
    }
};

// --- The frame

/// What all begin with; false when there was no memory. `first` is its state.
bool strangerBegin(Enemy* enemy, Task* task, const StrangerKind& kind, const StrangerTuning& tuning,
                   StrangerState first);
/// One frame, with its state.
void strangerUpdate(Enemy* enemy, Task* task);
/// ACTOR_MESSAGE_SET_MODEL_DRAW. The dead aren't shown again.
s32 strangerSetVisibility(Task* task, u32 mode);

/// Its clips, where it looks, and what its steps set off. Each state calls it once a frame.
void strangerAnimate(Enemy* enemy, Task* task, StrangerWork& stranger);
/// How most states begin: it can be seen, aimed at and stopped by walls, and doesn't strike.
void strangerAppear(Enemy* enemy, Task* task, StrangerWork& stranger);
/// The same with a clip, which takes over from the one before. A flinch is over then.
void strangerTakeUp(Enemy* enemy, Task* task, StrangerWork& stranger, StrangerClip clip,
                    s8 rate = ANIMATION_RATE_ONE);
void strangerSetLockable(Enemy* enemy, bool isLockable);
void strangerFace(Task* task, const StrangerWork& stranger, s32 yaw);
/// Towards her by `most` a frame, with its eyes on her. Gives how far it had to turn.
s32 strangerTurnToHer(Task* task, StrangerWork& stranger, s32 most);
bool strangerIsNear(const GfxCoord& root, s32 distance);
/// Where nothing but a flinch slows it down.
inline void strangerRun(GfxCoord& root, const StrangerWork& stranger, s32 step, s32 flinchingStep) {
    stepForward(root, stranger.clips.isMixing ? flinchingStep : step);
}
/// Half the way out of players and creatures that its body touches.
void strangerYield(Task* task, const StrangerWork& stranger);
/// Out of walls, or else out of others. True for a wall.
bool strangerGiveWay(Task* task, const StrangerWork& stranger);
/// It notices her, unless its kind forbids it, and the battle begins.
void strangerMeetHer(const Task* task, StrangerWork& stranger);
void strangerFight(const Task* task, const StrangerWork& stranger);

// --- Hits

void strangerTakeHits(Enemy* enemy, Task* task, StrangerWork& stranger);
/// It falls, or falls again while it still rises.
void strangerFell(StrangerWork& stranger);

// --- States that all kinds share

void strangerHide(Enemy* enemy, Task* task, StrangerWork& stranger);
void strangerPlayWalk(Enemy* enemy, Task* task, StrangerWork& stranger);
void strangerPlayRun(Enemy* enemy, Task* task, StrangerWork& stranger);
void strangerPlayDown(Enemy* enemy, Task* task, StrangerWork& stranger);
void strangerStunned(Enemy* enemy, Task* task, StrangerWork& stranger);
void strangerFlinch(Enemy* enemy, Task* task, StrangerWork& stranger);
void strangerNotice(Enemy* enemy, Task* task, StrangerWork& stranger);
void strangerCircle(Enemy* enemy, Task* task, StrangerWork& stranger);
void strangerTurnAround(Enemy* enemy, Task* task, StrangerWork& stranger);
void strangerDodge(Enemy* enemy, Task* task, StrangerWork& stranger);
void strangerRise(Enemy* enemy, Task* task, StrangerWork& stranger);
void strangerLie(Enemy* enemy, Task* task, StrangerWork& stranger);
void strangerFall(Enemy* enemy, Task* task, StrangerWork& stranger);
void strangerFallAgain(Enemy* enemy, Task* task, StrangerWork& stranger);
void strangerPatrol(Enemy* enemy, Task* task, StrangerWork& stranger);
void strangerBackOff(Enemy* enemy, Task* task, StrangerWork& stranger);
void strangerSlide(Enemy* enemy, Task* task, StrangerWork& stranger);
void strangerBurn(Enemy* enemy, Task* task, StrangerWork& stranger);
void strangerBurst(Enemy* enemy, Task* task, StrangerWork& stranger);
void strangerLegsWalkOn(Enemy* enemy, Task* task, StrangerWork& stranger);

} // namespace stranger
