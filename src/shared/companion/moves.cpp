/*
 * Drives the states that companions share: going after the heroine, turning, and finding a way
 * round an obstacle. companionEnterState() puts statePhase back to 0, and the state's function,
 * called once a frame, moves on from phase to phase until it ends in idle. These functions mostly
 * choose clips and the signs for moving and turning, which companionTickBody() then carries out;
 * companionMakeWay() shifts his root itself. CompanionWork keeps what the search found between
 * frames, and CompanionMoves holds the numbers that differ.
 */
#include "shared/companion/moves.h"

#include "gameplay/collision/geometry.h"
#include "gameplay/combat/combat.h"
#include "gameplay/heroine/companion.h"
#include "gameplay/heroine/player_actor_states.h"
#include "gameplay/heroine/player_motion.h"
#include "main/memory/random.h"
#include "main/tasks/session.h"
#include "shared/moves/steering.h"
#include "vantic/os.h"

#include <algorithm>
#include <cstdlib>

namespace {

constexpr s32 NEAR_HER = 768, OBSTACLE_DISTANCE = 768;
constexpr s32 TURN_TOLERANCE = 128, HEADING_TOLERANCE = 64;
// A full turn is 4096, so the search looks in 32 directions and takes as many frames.
constexpr s16 SCAN_STEP = 128;

// The first phase must stay 0, which companionEnterState() sets.
enum FollowPhase : u16 { FOLLOW_CHOOSES, FOLLOW_WALKS, FOLLOW_RUNS, FOLLOW_WALKS_ON };
// COMPANION_WAY_OUT uses these as well: he searches while the turn is due, and walks when it is
// over.
enum TurnPhase : u16 { TURN_IS_DUE, TURN_RUNS, TURN_IS_OVER };

// --- After her

void _walk(GameActor& actor, Task* task, const CompanionMoves& moves, FollowPhase phase) {
    actor.statePhase = phase;
    actor.movementMode = moves.walk;
    companionPlay(task, COMPANION_CLIP_WALK, 5);
}

// The timer starts again with each choice, so followFrames counts from the last one. The choice
// may well fall on the pace he had.
void _choosePace(GameActor& actor, Task* task, const CompanionMoves& moves, s32 distance) {
    actor.stateTimer = 0;
    if (distance >= moves.runsFrom) {
        actor.statePhase = FOLLOW_RUNS;
        actor.movementMode = moves.run;
        companionPlay(task, COMPANION_CLIP_RUN, 5);
    } else {
        _walk(actor, task, moves, FOLLOW_WALKS);
    }
}

// He changes his pace only after actionValue has run down, and then by chance: with walksWithin at
// 3000 and a jitter of 500 he stops running at 2500 or nearer. The jitter is drawn in each frame,
// and the gap between the two limits keeps him from changing to and fro.
void _keepPace(GameActor& actor, Task* task, const CompanionMoves& moves, s32 distance) {
    // When he has kept one choice for so long, he walks until he is beside her and chooses no
    // more.
    if (++actor.stateTimer >= moves.followFrames) {
        _walk(actor, task, moves, FOLLOW_WALKS_ON);
        return;
    }
    if (actor.actionValue > 0) {
        actor.actionValue--;
        return;
    }
    const s32 jitter = Vantic_Rand() & 1023;
    if (actor.statePhase == FOLLOW_RUNS ? distance <= moves.walksWithin - jitter
                                        : distance >= moves.runsBeyond + jitter) {
        actor.statePhase = FOLLOW_CHOOSES;
        actor.actionValue = moves.choiceFrames;
    }
}

// --- The way round

/// One direction a frame. The first free one is the best; else the one in which the contact lies farthest.
void _lookForWay(GameActor& actor, Task* task) {
    CompanionWork& mind = *actor.companionWork;
    // He looks all around even when a free direction was found early. Until here targetHeading is
    // a turn counted from his own heading; companionBeginTurn() replaces it with the yaw he shall
    // reach.
    if (mind.scanAngle >= FULL_TURN) {
        companionBeginTurn(task, mind.targetHeading);
        return;
    }
    const s32 distance = companionProbeDistance(task);
    // A clearance of 0 means that a free direction is found, and nothing replaces it. It begins at
    // -1, so the first direction always counts. Distances of 500, 900, 0 and 700 make him take the
    // angles 0, 128 and 256 in turn, and he stays with 256.
    if (mind.scanClearance != 0 && (distance == 0 || distance > mind.scanClearance)) {
        mind.scanClearance = static_cast<s16>(distance);
        mind.targetHeading = mind.scanAngle;
    }
    mind.scanAngle += SCAN_STEP;
}

void _takeWay(GameActor& actor, Task* task, const CompanionMoves& moves) {
    const bool isBattle = sceneIsBattleActive();
    const CompanionTime& time = isBattle ? moves.fight : moves.peace;
    actor.movementMode = isBattle ? moves.run : moves.walk;
    // With least at 30 and chance at 31 he keeps to it for 30 to 61 frames.
    actor.stateTimer = time.least + (randomNext() & time.chance);
    companionPlay(task, isBattle ? COMPANION_CLIP_RUN : COMPANION_CLIP_WALK, 3);
}

} // namespace

// The clip is left as it is, so the caller plays the one that the state needs.
GameActor& companionEnterState(Task* task, u16 state) {
    GameActor& actor = *gameActorOf(task);
    actor.mode = GAME_ACTOR_MODE_NORMAL;
    actor.state = state;
    actor.animationState = PLAYER_ACTOR_ANIMATION_FREE;
    actor.statePhase = 0;
    actor.movementSign = actor.turnSign = 0;
    return actor;
}

void companionLeaveIdle(Task* task, u16 state) {
    GameActor& actor = companionEnterState(task, state);
    actor.turnRateIndex = PLAYER_ACTOR_TURN_MOVING;
    actor.idleTicks = 0;
}

void companionRunState(Task* task, std::span<const TaskFunc> states) {
    const GameActor& actor = *gameActorOf(task);
    s16& decisionTimer = actor.companionWork->decisionTimer;
    // The comparison counts as 1 or 0, so the timer rests at 0. It goes down before the state
    // runs: a state that sets 10 finds 9 in the next frame.
    decisionTimer -= decisionTimer > 0;
    playerActorRunState(states, actor.state, task);
}

void companionWaitForClip(Task* task) {
    if (gameActorOf(task)->statePhase != 0) {
        companionEnterIdle(task, 0);
    }
}

void companionPlay(Task* task, s32 clip, s32 blendFrames) {
    playerActorPlayChildSlotsWithBlend(task, clip, 0, blendFrames);
}

void companionLookAtHer(Task* task) {
    const VECTOR3 she = playerActorPlace();
    playerActorTurnAimTowardPoint(task, &she);
}

VECTOR3 companionFocus(const GameActor& actor) {
    if (!actor.targetNode) {
        return playerActorPlace();
    }
    VECTOR3 place;
    worldTargetGetBodyPosition(actor.targetNode, &place);
    return place;
}

void companionFollow(Task* task, const CompanionMoves& moves) {
    GameActor& actor = *gameActorOf(task);
    const s32 distance = companionGetPlayerPlanarDistance(&playerActorRoot(task));
    if (actor.statePhase == FOLLOW_CHOOSES) {
        _choosePace(actor, task, moves, distance);
    }
    // Set before she is found to be near, so that entering idle has the last word about it.
    actor.movementSign = 1;
    if (distance <= NEAR_HER) {
        companionEnterIdle(task, 0);
    } else if (actor.statePhase != FOLLOW_WALKS_ON) {
        _keepPace(actor, task, moves, distance);
    }
    const VECTOR3 she = playerActorPlace();
    playerActorTurnBodyTowardPoint(task, &she);
    playerActorTurnAimTowardPoint(task, &she);
}

void companionTurnToTarget(Task* task) {
    GameActor& actor = *gameActorOf(task);
    const VECTOR3 goal = companionFocus(actor);
    const bool isOver = actor.targetNode && actor.targetNode->state.parts.flags & WORLD_TARGET_NOT_LOCKABLE;
    const s32 turn = playerActorGetTurnToPoint(task, &goal);
    // The side is chosen once and kept in actionValue, and the turning itself starts a frame
    // later. If his target can't be locked any more, he goes back to idle without beginning a
    // clip.
    if (!isOver && actor.statePhase == TURN_IS_DUE) {
        actor.statePhase = TURN_RUNS;
        actor.actionValue = turn < 0 ? -1 : 1;
        companionPlay(task, turn < 0 ? COMPANION_CLIP_TURN_LEFT : COMPANION_CLIP_TURN_RIGHT, 5);
    } else {
        actor.turnSign = static_cast<s8>(actor.actionValue);
        if (isOver || std::abs(turn) <= TURN_TOLERANCE) {
            companionEnterIdle(task, 0);
        }
    }
    companionLookAtHer(task);
}

void companionMakeWay(Task* task, s32 apart) {
    constexpr s32 PACE = 40, STOREY = 400;
    if (gameActorOf(task)->mode != GAME_ACTOR_MODE_NORMAL || gGameSession->eventState ||
        sceneIsBattleActive()) {
        return;
    }
    s32* const place = playerActorRoot(task).coord.t;
    const VECTOR3 she = playerActorPlace();
    const s32 distance = companionGetPlayerPlanarDistance(&playerActorRoot(task));
    // A distance of 0 gives no direction and would divide by 0. With 500 to keep apart he is moved
    // 40 a frame when he is 300 away, but only 20 at 480, which brings him to the 500.
    if (distance > 0 && distance < apart && std::abs(place[1] - she.vy) < STOREY) {
        const s32 step = std::min(PACE, apart - distance);
        place[0] += (place[0] - she.vx) * step / distance;
        place[2] += (place[2] - she.vz) * step / distance;
    }
}

// As 0 stands for a probe that touches nothing, callers ask for more than 0 before they compare.
s32 companionProbeDistance(Task* task) {
    const WorldCollisionContact& contact = gameActorOf(task)->companionWork->probe.contact;
    if (contact.key == 0) {
        return 0;
    }
    // His root hangs on the view's coord, so the point is brought into that frame before the two
    // are compared.
    const VECTOR place = collision::toFrame(gGfxViewCoord.workm, collision::wide(contact.point));
    return groundDistanceTo(playerActorRoot(task), {place.vx, place.vy, place.vz});
}

bool companionIsObstacleAhead(Task* task) {
    const s32 distance = companionProbeDistance(task);
    return distance > 0 && distance <= OBSTACLE_DISTANCE;
}

void companionEnterWayOut(Task* task, const CompanionMoves& moves) {
    GameActor& actor = companionEnterState(task, COMPANION_WAY_OUT);
    CompanionWork& mind = *actor.companionWork;
    actor.turnRateIndex = moves.turnRate;
    actor.aimTrackingState = GAME_ACTOR_AIM_TRACKING_DECAY;
    mind.scanClearance = -1;
    mind.scanAngle = 0;
    companionPlay(task, COMPANION_CLIP_IDLE, moves.blendFrames);
}

void companionFindWayOut(Task* task, const CompanionMoves& moves) {
    GameActor& actor = *gameActorOf(task);
    if (actor.statePhase == TURN_IS_DUE) {
        _lookForWay(actor, task);
        return;
    }
    if (actor.statePhase == TURN_RUNS) {
        if (companionEndTurn(task)) {
            _takeWay(actor, task, moves);
        }
        return;
    }
    const s32 distance = companionProbeDistance(task);
    // He goes on until something comes too near or his time is up. The probe looks ahead by now.
    if ((distance > 0 && distance <= moves.clearance) || --actor.stateTimer <= 0) {
        companionEnterIdle(task, 0);
    } else {
        actor.movementSign = 1;
    }
}

void companionBeginTurn(Task* task, s32 turn) {
    GameActor& actor = *gameActorOf(task);
    CompanionWork& mind = *actor.companionWork;
    // The mask wraps the yaw: from 4000 a turn of 256 leads to 160. The shorter side is then
    // taken, so 3072 to the right becomes 1024 to the left.
    mind.targetHeading = static_cast<s16>((actor.rotation.vy + turn) & YAW_MASK);
    mind.turnDir = playerActorShortestTurn(actor.rotation.vy, mind.targetHeading) <= 0 ? -1 : 1;
    actor.statePhase = TURN_RUNS;
    companionPlay(task, mind.turnDir < 0 ? COMPANION_CLIP_TURN_LEFT : COMPANION_CLIP_TURN_RIGHT, 3);
}

bool companionEndTurn(Task* task) {
    GameActor& actor = *gameActorOf(task);
    const CompanionWork& mind = *actor.companionWork;
    actor.turnSign = mind.turnDir;
    // Within 63 to either side he is set to the exact yaw, so that what is left over doesn't add
    // up from turn to turn.
    if (std::abs(playerActorShortestTurn(actor.rotation.vy, mind.targetHeading)) >= HEADING_TOLERANCE) {
        return false;
    }
    actor.rotation.vy = mind.targetHeading;
    actor.turnSign = 0;
    actor.statePhase = TURN_IS_OVER;
    return true;
}
