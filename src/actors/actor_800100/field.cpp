// Darro while nobody fights: he stands and looks about, goes after the heroine, and wanders off a little.
#include "actors/actor_800100/actor_800100.h"

#include "gameplay/combat/combat.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/heroine/player_motion.h"
#include "main/memory/random.h"
#include "main/tasks/is_here.h"
#include "main/tasks/session.h"
#include "shared/moves/steering.h"
#include "stages/shelter/shelter_areas.h"
#include "vantic/os.h"

#include <cstdlib>

namespace actor_800100 {

namespace {

// Chooses what he does in peace. idle() is the hub: whenever his delay has run out, _decide() may
// send him after the heroine, turn him to her or let him wander. If something bars his way,
// follow() and wander() go over to the scan, which looks for a way out. Once a battle is on,
// idle() has him raise his weapon instead.
constexpr s32 LEFT_BEHIND_IN_HALL = 1024, LEFT_BEHIND = 1536;
constexpr s32 LOOKS_AWAY = EIGHTH_TURN;
constexpr s32 WANDER_DISTANCE = 1024;

constexpr CompanionMoves _gMoves = {.walk = GAME_ACTOR_MOVEMENT_WALK,
                                    .run = GAME_ACTOR_MOVEMENT_RUN,
                                    .runsFrom = 5632,
                                    .walksWithin = 4096,
                                    .runsBeyond = 5120,
                                    .choiceFrames = 60,
                                    .followFrames = 180,
                                    .turnRate = PLAYER_ACTOR_TURN_MOVING,
                                    .blendFrames = 6,
                                    .clearance = 768,
                                    .fight = {20, 63},
                                    .peace = {40, 127}};

bool _isInHall() {
    const GameLocationKey& here = gGameSession->location;
    return isAt(here, STAGE_SHELTER, area::ShelterB3ElevatorHall);
}

// --- He stands

void _enterBattle(Task* task) {
    GameActor& actor = companionEnterState(task, DARRO_RAISE_WEAPON);
    // No repeats left over from an earlier fight may carry into this one.
    actor.companionWork->activity.combat.repeatsRemaining = 0;
    actor.aimTrackingState = GAME_ACTOR_AIM_TRACKING_TARGET;
    actor.targetNode = worldTargetFindLockNode(task);
    companionPlay(task, COMPANION_CLIP_IDLE, 6);
}

// From 1536 on he follows with 15 chances in 256, in the hall at once; from 1024 on only in the
// hall. At 1200, then, he stays where he is in other rooms.
bool _isLeftBehind(const Task* task) {
    const s32 distance = companionGetPlayerPlanarDistance(&playerActorRoot(task));
    if (distance >= LEFT_BEHIND) {
        return (Vantic_Rand() & 255) >= 241 || _isInHall();
    }
    return distance >= LEFT_BEHIND_IN_HALL && _isInHall();
}

void _decide(GameActor& actor, Task* task) {
    // Set before the choice, so that the next one is put off whichever way this one ends.
    companionSetDecisionDelay(task, 10, 31);
    if (_isLeftBehind(task)) {
        companionLeaveIdle(task, DARRO_FOLLOW);
        actor.actionValue = _gMoves.choiceFrames;
        return;
    }
    // Counts decisions, not frames, against a limit of 3 to 6 drawn anew each time: the first two
    // always pass, the sixth never does.
    if (++actor.idleTicks < 3 + (Vantic_Rand() & 3)) {
        const VECTOR3 she = playerActorPlace();
        if (std::abs(playerActorGetTurnToPoint(task, &she)) >= LOOKS_AWAY) {
            // Without a target the turn goes to the heroine.
            actor.targetNode = nullptr;
            companionLeaveIdle(task, DARRO_TURN);
        }
    } else if (actor.statePhase == 0) {
        // The phase remembers that the variation was played, so it comes once before he may wander
        // off.
        actor.statePhase = 1;
        companionPlay(task, DARRO_CLIP_IDLE_VARIATION, 5);
    } else if ((Vantic_Rand() & 0xF0) >= 208) {
        // Only the upper four bits count, and 208 is 0xD0: three chances in 16.
        companionLeaveIdle(task, DARRO_WANDER);
    }
}

/// Behind those of companionBeginTurn().
enum WanderPhase : u16 { WANDER_TURN_IS_DUE, WANDER_TURNS, WANDER_STANDS, WANDER_WALKS };

} // namespace

void idle(Task* task) {
    GameActor& actor = *gameActorOf(task);
    // Comes before any decision, so that a battle doesn't have to wait for his delay.
    if (sceneIsBattleActive()) {
        _enterBattle(task);
        return;
    }
    if (actor.companionWork->decisionTimer <= 0) {
        _decide(actor, task);
    }
    companionLookAtHer(task);
}

void follow(Task* task) {
    // In the hall he follows her even with something ahead of him.
    if (companionIsObstacleAhead(task) && !_isInHall()) {
        enterScan(task);
    } else {
        companionFollow(task, _gMoves);
    }
}

void wander(Task* task) {
    GameActor& actor = *gameActorOf(task);
    switch (actor.statePhase) {
    case WANDER_TURN_IS_DUE:
        // Any direction will do. The turn begins in this same frame.
        companionBeginTurn(task, Vantic_Rand());
        [[fallthrough]];
    case WANDER_TURNS:
        // The phases up to WANDER_STANDS are moved on by the shared turn, not here, so their
        // numbers have to fit it.
        if (companionEndTurn(task)) {
            actor.movementMode = GAME_ACTOR_MOVEMENT_WALK;
            // He stands for 30 to 157 frames.
            actor.stateTimer = 30 + (randomNext() & 127);
            companionPlay(task, COMPANION_CLIP_IDLE, 3);
        }
        break;
    case WANDER_STANDS:
        if (--actor.stateTimer > 0) {
            break;
        }
        // A distance of 0 or less doesn't count as a wall; one within 1024 leaves too little room
        // to stroll.
        if (const s32 distance = companionProbeDistance(task); distance > 0 && distance <= WANDER_DISTANCE) {
            enterScan(task);
            break;
        }
        actor.statePhase = WANDER_WALKS;
        actor.stateTimer = 60 + (Vantic_Rand() & 63);
        companionPlay(task, COMPANION_CLIP_WALK, 3);
        break;
    case WANDER_WALKS:
        if (companionIsObstacleAhead(task) || --actor.stateTimer <= 0) {
            companionEnterIdle(task, 0);
        } else {
            // Needed in each frame, since _act() clears it.
            actor.movementSign = 1;
        }
        break;
    }
    companionLookAtHer(task);
}

void enterScan(Task* task) {
    companionEnterWayOut(task, _gMoves);
}

void scan(Task* task) {
    companionFindWayOut(task, _gMoves);
    companionLookAtHer(task);
}

} // namespace actor_800100
