// How a companion goes after the heroine, turns to her and finds a way round what stands before him.
#pragma once

#include "gameplay/heroine/player_actor.h"

#include <span>

/// GameActor::state, as all of them have it. The other states are their modules' own.
enum CompanionState : u16 {
    COMPANION_IDLE = 0,
    COMPANION_FOLLOW = 1,
    COMPANION_TURN = 2,
    COMPANION_WAY_OUT = 10,
};

/// The clips with which each of their banks begins.
enum CompanionClip : s32 {
    COMPANION_CLIP_IDLE = 1,
    COMPANION_CLIP_WALK = 2,
    COMPANION_CLIP_RUN = 4,
    COMPANION_CLIP_TURN_LEFT = 5,
    COMPANION_CLIP_TURN_RIGHT = 6,
};

/// GameActor::animationState: the clip's end leads to the next phase.
constexpr u16 CLIP_ENDS_PHASE = PLAYER_ACTOR_ANIMATION_HIT;

/// Frames, and by chance up to this many more: a power of two less 1.
struct CompanionTime {
    s16 least, chance;
};

/// How one moves otherwise than another. Distances are those to the heroine, without the height.
struct CompanionMoves {
    GameActorMovement walk, run;
    s32 runsFrom;
    // Having chosen, he thinks again within the first while he runs, beyond the second while he walks. By
    // chance it is up to 1023 less, or more.
    s32 walksWithin, runsBeyond;
    s16 choiceFrames; // at least, between two choices
    s32 followFrames; // then he only walks

    // His way round
    u16 turnRate;        // PlayerActorTurnRate
    s16 blendFrames;     // into the search
    s32 clearance;       // it ends where something stands so near
    CompanionTime fight; // how long he keeps to it in a battle
    CompanionTime peace;
};

/// He stands still until the state's first frame.
GameActor& companionEnterState(Task* task, u16 state);
/// As companionEnterState(), for one who stood there and sets out or turns.
void companionLeaveIdle(Task* task, u16 state);
/// Runs his state, and brings his next decision a frame nearer.
void companionRunState(Task* task, std::span<const TaskFunc> states);
/// One frame of a state that lasts as long as its clip: companionEnterState() and CLIP_ENDS_PHASE began it.
void companionWaitForClip(Task* task);
void companionPlay(Task* task, s32 clip, s32 blendFrames);
void companionLookAtHer(Task* task);
/// What he minds: his target, or the heroine when he has none.
VECTOR3 companionFocus(const GameActor& actor);

/// One frame of COMPANION_FOLLOW. It ends beside her.
void companionFollow(Task* task, const CompanionMoves& moves);
/// One frame of COMPANION_TURN, towards his target or her.
void companionTurnToTarget(Task* task);

/// He makes way for her who comes nearer than that: bodies meet walls, but not one another. Scripts and
/// battles place both as they please.
void companionMakeWay(Task* task, s32 apart);

/// What the probe before him touches; 0 when the way is free.
s32 companionProbeDistance(Task* task);
/// True when something is near enough to be in his way.
bool companionIsObstacleAhead(Task* task);
void companionEnterWayOut(Task* task, const CompanionMoves& moves);
/// One frame of COMPANION_WAY_OUT: he looks all around, and goes where most room is.
void companionFindWayOut(Task* task, const CompanionMoves& moves);

/// He turns by so much to the right, with the clip for it. companionEndTurn() goes on with that in each
/// frame, until it gives true. `statePhase` is 1 meanwhile and 2 afterwards.
void companionBeginTurn(Task* task, s32 turn);
bool companionEndTurn(Task* task);
