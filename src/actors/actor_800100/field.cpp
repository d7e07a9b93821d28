// Darro while nobody fights: he stands and looks about, goes after the heroine, wanders off a little, and
// finds a way round what stands before him.
#include "actors/actor_800100/actor_800100.h"

#include "gameplay/collision/geometry.h"
#include "gameplay/combat/combat.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/heroine/player_motion.h"
#include "main/memory/random.h"
#include "main/tasks/session.h"
#include "shared/actor/steering.h"
#include "vantic/os.h"

#include <cstdlib>

namespace actor_800100 {

namespace {

/// The deepest elevator hall, where he keeps close to her and minds no obstacles.
constexpr u8 HALL_STAGE = 4, HALL_AREA = 42;

constexpr s32 NEAR_HER = 768, LEFT_BEHIND_IN_HALL = 1024, LEFT_BEHIND = 1536;
constexpr s32 LOOKS_AWAY = 512; // of a turn's 4096
constexpr s32 OBSTACLE_DISTANCE = 768, WANDER_DISTANCE = 1024;

constexpr s32 RUN_DISTANCE = 5632;
constexpr s16 GAIT_FRAMES = 60;    // before he thinks of another one
constexpr s32 FOLLOW_FRAMES = 180; // then he walks, however far she is
constexpr s32 TURN_STEP = 64;      // of GameActor::turnRateIndex 1
constexpr s32 TURN_TOLERANCE = 128;
constexpr s16 SCAN_STEP = 128, FULL_TURN = ACTOR_TRANSFORM_ANGLE_TURN;

bool _isInHall() {
    const GameLocationKey& here = gGameSession->location;
    return here.stage == HALL_STAGE && here.area == HALL_AREA;
}

s32 _distanceToHer(const Task* task) {
    return companionGetPlayerPlanarDistance(&playerActorRoot(task));
}

void _lookAtHer(Task* task) {
    const VECTOR3 she = playerActorPlace();
    playerActorTurnAimTowardPoint(task, &she);
}

void _leaveIdle(Task* task, DarroState state) {
    GameActor& actor = enterState(task, state);
    actor.turnRateIndex = PLAYER_ACTOR_TURN_MOVING;
    actor.idleTicks = 0;
}

// --- A turn to a heading of his own choice, for wandering and for the way round

enum TurnPhase : u16 { TURN_IS_DUE, TURN_RUNS, TURN_IS_OVER, WANDER_WALKS };

void _beginTurn(GameActor& actor, Task* task, s32 turn) {
    CompanionWork& mind = *actor.companionWork;
    mind.targetHeading = static_cast<s16>((actor.rotation.vy + turn) & (FULL_TURN - 1));
    mind.turnDir = playerActorShortestTurn(actor.rotation.vy, mind.targetHeading) <= 0 ? -1 : 1;
    actor.statePhase = TURN_RUNS;
    beginClip(task, mind.turnDir < 0 ? DARRO_CLIP_TURN_LEFT : DARRO_CLIP_TURN_RIGHT, 3);
}

/// True in the frame in which he faces it.
bool _endTurn(GameActor& actor) {
    const CompanionWork& mind = *actor.companionWork;
    actor.turnSign = mind.turnDir;
    if (std::abs(playerActorShortestTurn(actor.rotation.vy, mind.targetHeading)) >= TURN_STEP) {
        return false;
    }
    actor.rotation.vy = mind.targetHeading;
    actor.turnSign = 0;
    actor.statePhase = TURN_IS_OVER;
    return true;
}

// --- He stands

void _enterBattle(Task* task) {
    GameActor& actor = enterState(task, DARRO_RAISE_WEAPON);
    actor.companionWork->activity.combat.repeatsRemaining = 0;
    actor.aimTrackingState = GAME_ACTOR_AIM_TRACKING_TARGET;
    actor.targetNode = worldTargetFindLockNode(task);
    beginClip(task, DARRO_CLIP_IDLE, 6);
}

bool _isLeftBehind(const Task* task) {
    const s32 distance = _distanceToHer(task);
    if (distance >= LEFT_BEHIND) {
        return (Vantic_Rand() & 255) >= 241 || _isInHall();
    }
    return distance >= LEFT_BEHIND_IN_HALL && _isInHall();
}

void _decide(GameActor& actor, Task* task) {
    companionSetDecisionDelay(task, 10, 31);
    if (_isLeftBehind(task)) {
        _leaveIdle(task, DARRO_FOLLOW);
        actor.actionValue = GAIT_FRAMES;
        return;
    }
    if (++actor.idleTicks < 3 + (Vantic_Rand() & 3)) {
        const VECTOR3 she = playerActorPlace();
        if (std::abs(playerActorGetTurnToPoint(task, &she)) >= LOOKS_AWAY) {
            actor.targetNode = nullptr;
            _leaveIdle(task, DARRO_TURN);
        }
    } else if (actor.statePhase == 0) {
        actor.statePhase = 1;
        beginClip(task, DARRO_CLIP_IDLE_VARIATION, 5);
    } else if ((Vantic_Rand() & 0xF0) >= 208) {
        _leaveIdle(task, DARRO_WANDER);
    }
}

// --- He goes after her

enum FollowPhase : u16 { FOLLOW_CHOOSES, FOLLOW_WALKS, FOLLOW_RUNS, FOLLOW_WALKS_ON };

void _walk(GameActor& actor, Task* task, FollowPhase phase) {
    actor.statePhase = phase;
    actor.movementMode = GAME_ACTOR_MOVEMENT_WALK;
    beginClip(task, DARRO_CLIP_WALK, 5);
}

void _chooseGait(GameActor& actor, Task* task, s32 distance) {
    actor.stateTimer = 0;
    if (distance >= RUN_DISTANCE) {
        actor.statePhase = FOLLOW_RUNS;
        actor.movementMode = GAME_ACTOR_MOVEMENT_RUN;
        beginClip(task, DARRO_CLIP_RUN, 5);
    } else {
        _walk(actor, task, FOLLOW_WALKS);
    }
}

void _keepGait(GameActor& actor, Task* task, s32 distance) {
    if (++actor.stateTimer >= FOLLOW_FRAMES) {
        _walk(actor, task, FOLLOW_WALKS_ON);
        return;
    }
    if (actor.actionValue > 0) {
        actor.actionValue--;
        return;
    }
    const s32 jitter = Vantic_Rand() & 1023;
    if (actor.statePhase == FOLLOW_RUNS ? distance <= 4096 - jitter : distance >= 5120 + jitter) {
        actor.statePhase = FOLLOW_CHOOSES;
        actor.actionValue = GAIT_FRAMES;
    }
}

} // namespace

void beginClip(Task* task, DarroClip clip, s16 blendFrames) {
    playerActorPlayChildSlotsWithBlend(task, clip, 0, blendFrames);
}

s32 probeDistance(Task* task) {
    const WorldCollisionContact& contact = gameActorOf(task)->companionWork->probe.contact;
    if (contact.key == 0) {
        return 0;
    }
    const VECTOR place = collision::toFrame(gGfxViewCoord.workm, collision::wide(contact.point));
    return groundDistanceTo(playerActorRoot(task), {place.vx, place.vy, place.vz});
}

bool isObstacleAhead(Task* task) {
    const s32 distance = probeDistance(task);
    return distance > 0 && distance <= OBSTACLE_DISTANCE;
}

void idle(Task* task) {
    GameActor& actor = *gameActorOf(task);
    if (gSceneCombatState.signals.parts.battlePhase == SCENE_COMBAT_BATTLE_ENGAGED) {
        _enterBattle(task);
        return;
    }
    if (actor.companionWork->decisionTimer <= 0) {
        _decide(actor, task);
    }
    _lookAtHer(task);
}

void follow(Task* task) {
    if (isObstacleAhead(task) && !_isInHall()) {
        enterScan(task);
        return;
    }
    GameActor& actor = *gameActorOf(task);
    const s32 distance = _distanceToHer(task);
    if (actor.statePhase == FOLLOW_CHOOSES) {
        _chooseGait(actor, task, distance);
    }
    actor.movementSign = 1;
    if (distance <= NEAR_HER) {
        companionEnterIdle(task, 0);
    } else if (actor.statePhase != FOLLOW_WALKS_ON) {
        _keepGait(actor, task, distance);
    }
    const VECTOR3 she = playerActorPlace();
    playerActorTurnBodyTowardPoint(task, &she);
    playerActorTurnAimTowardPoint(task, &she);
}

void turnToTarget(Task* task) {
    GameActor& actor = *gameActorOf(task);
    VECTOR3 goal = playerActorPlace();
    bool isOver = false;
    if (actor.targetNode) {
        worldTargetGetBodyPosition(actor.targetNode, &goal);
        isOver = (actor.targetNode->state.parts.flags & WORLD_TARGET_NOT_LOCKABLE) != 0;
    }
    const s32 turn = playerActorGetTurnToPoint(task, &goal);
    if (!isOver && actor.statePhase == 0) {
        actor.statePhase = 1;
        actor.actionValue = turn < 0 ? -1 : 1;
        beginClip(task, turn < 0 ? DARRO_CLIP_TURN_LEFT : DARRO_CLIP_TURN_RIGHT, 5);
    } else {
        actor.turnSign = static_cast<s8>(actor.actionValue);
        if (isOver || std::abs(turn) <= TURN_TOLERANCE) {
            companionEnterIdle(task, 0);
        }
    }
    _lookAtHer(task);
}

// --- He wanders

void wander(Task* task) {
    GameActor& actor = *gameActorOf(task);
    switch (actor.statePhase) {
    case TURN_IS_DUE:
        _beginTurn(actor, task, Vantic_Rand());
        [[fallthrough]];
    case TURN_RUNS:
        if (_endTurn(actor)) {
            actor.movementMode = GAME_ACTOR_MOVEMENT_WALK;
            actor.stateTimer = 30 + (randomNext() & 127);
            beginClip(task, DARRO_CLIP_IDLE, 3);
        }
        break;
    case TURN_IS_OVER: // he stands a little
        if (--actor.stateTimer > 0) {
            break;
        }
        if (const s32 distance = probeDistance(task); distance > 0 && distance <= WANDER_DISTANCE) {
            enterScan(task);
            break;
        }
        actor.statePhase = WANDER_WALKS;
        actor.stateTimer = 60 + (Vantic_Rand() & 63);
        beginClip(task, DARRO_CLIP_WALK, 3);
        break;
    case WANDER_WALKS:
        if (isObstacleAhead(task) || --actor.stateTimer <= 0) {
            companionEnterIdle(task, 0);
        } else {
            actor.movementSign = 1;
        }
        break;
    }
    _lookAtHer(task);
}

// --- The way round

void enterScan(Task* task) {
    GameActor& actor = enterState(task, DARRO_SCAN);
    CompanionWork& mind = *actor.companionWork;
    actor.turnRateIndex = PLAYER_ACTOR_TURN_MOVING;
    actor.aimTrackingState = GAME_ACTOR_AIM_TRACKING_DECAY;
    mind.scanClearance = -1;
    mind.scanAngle = 0;
    beginClip(task, DARRO_CLIP_IDLE, 6);
}

namespace {

/// One direction a frame. The first free one is the best; else the one in which the contact lies farthest.
void _lookForWay(GameActor& actor, Task* task) {
    CompanionWork& mind = *actor.companionWork;
    if (mind.scanAngle >= FULL_TURN) {
        _beginTurn(actor, task, mind.targetHeading);
        return;
    }
    const s32 distance = probeDistance(task);
    if (mind.scanClearance != 0 && (distance == 0 || distance > mind.scanClearance)) {
        mind.scanClearance = static_cast<s16>(distance);
        mind.targetHeading = mind.scanAngle;
    }
    mind.scanAngle += SCAN_STEP;
}

void _takeWay(GameActor& actor, Task* task) {
    const bool isBattle = gSceneCombatState.signals.parts.battlePhase == SCENE_COMBAT_BATTLE_ENGAGED;
    actor.movementMode = isBattle ? GAME_ACTOR_MOVEMENT_RUN : GAME_ACTOR_MOVEMENT_WALK;
    actor.stateTimer = isBattle ? 20 + (randomNext() & 63) : 40 + (randomNext() & 127);
    beginClip(task, isBattle ? DARRO_CLIP_RUN : DARRO_CLIP_WALK, 3);
}

} // namespace

void scan(Task* task) {
    GameActor& actor = *gameActorOf(task);
    if (actor.statePhase == TURN_IS_DUE) {
        _lookForWay(actor, task);
    } else if (actor.statePhase == TURN_RUNS) {
        if (_endTurn(actor)) {
            _takeWay(actor, task);
        }
    } else if (isObstacleAhead(task) || --actor.stateTimer <= 0) {
        companionEnterIdle(task, 0);
    } else {
        actor.movementSign = 1;
    }
    _lookAtHer(task);
}

} // namespace actor_800100
