// What Brask does: he stays near the heroine and rests beside her, barks at creatures and runs to them.
#include "actors/actor_800200/actor_800200.h"

#include "gameplay/combat/combat.h"
#include "gameplay/heroine/player_motion.h"
#include "gameplay/sounds/placed_sound.h"
#include "shared/moves/steering.h"
#include "vantic/libgte.h"
#include "vantic/os.h"

#include <algorithm>
#include <cstdlib>
#include <iterator>

namespace actor_800200 {

namespace {

// Makes up the dog's doings, each a function that enters a state and one that ticks it until it
// enters another or returns to idle. From idle, roam() decides: in a battle _fight() draws lots,
// otherwise he follows her, turns to her or lies down. Turning and barking hand over to each other
// through the count of barks left. The states share the fields of GameActor, so each enter
// function first calls enterState() and only then sets what its own tick reads.
constexpr s32 LEFT_BEHIND = 1536, GETS_UP = 1280, STANDS_OVER_HIM = 480; // her distance
// Of 4096 to a full turn. He starts to turn to her at 512 and stops within 256, so he doesn't
// start again at once. Between barks he bears 640 before he turns.
constexpr s32 LOOKS_AWAY = 512, TURN_TOLERANCE = 256, BARK_ANGLE = 640;
constexpr s32 BARK_DISTANCE = 512; // where any angle will do
constexpr s32 SOUND_BARK = 0x40720009;

constexpr CompanionMoves _gMoves = {.walk = GAME_ACTOR_MOVEMENT_COMPANION_WALK,
                                    .run = GAME_ACTOR_MOVEMENT_COMPANION_RUN,
                                    .runsFrom = 3584,
                                    .walksWithin = 2048,
                                    .runsBeyond = 3072,
                                    .choiceFrames = 0,
                                    .followFrames = 240,
                                    .turnRate = PLAYER_ACTOR_TURN_AIM,
                                    .blendFrames = 3,
                                    .clearance = 832,
                                    .fight = {20, 31},
                                    .peace = {60, 127}};

// Null counts as gone, so whoever may have no target on purpose must ask for that first.
bool _isGone(const WorldTargetNode* target) {
    return !target || target->state.parts.flags & WORLD_TARGET_NOT_LOCKABLE;
}

// False without a current record, so a clip that hasn't got going isn't taken for one that has
// ended.
bool _clipHasEnded(Task* task) {
    return playerActorCurrentRecord(*gameActorOf(task)) && !playerActorIsSlotAdvancingLinearly(task, 1, 0, 0);
}

// --- In a battle

enum Choice { CHOOSES_HER, CHOOSES_TO_RUN, CHOOSES_TO_BARK };
/// Out of 16; else he barks.
struct Chances {
    u8 her, run;
};
/// By the target's distance, in steps of 1024.
constexpr Chances _gChances[] = {{11, 0}, {5, 2}, {5, 5}, {2, 11}};

Choice _choose(s32 distance) {
    // Beyond 3072 the last row holds. At 2500 it is row 2, {5, 5}: draws 0 to 4 choose her, 5 to 9
    // the run, and 10 to 15 the bark.
    const s32 band = std::min<s32>(distance / 1024, static_cast<s32>(std::size(_gChances)) - 1);
    const auto& [her, run] = _gChances[band];
    const s32 draw = Vantic_Rand() & 15;
    return draw < her ? CHOOSES_HER : draw < her + run ? CHOOSES_TO_RUN : CHOOSES_TO_BARK;
}

void _fight(GameActor& actor, Task* task) {
    actor.targetNode = worldTargetFindLockNode(task);
    // Without a creature to lock on he stays idle and looks again on the next tick.
    if (!actor.targetNode) {
        return;
    }
    const VECTOR3 target = companionFocus(actor);
    switch (_choose(groundDistanceTo(playerActorRoot(task), target))) {
    case CHOOSES_HER:
        enterFollow(task);
        break;
    case CHOOSES_TO_RUN:
        // He runs to where the creature is now; the destination doesn't move with it.
        enterGo(task, target, GAME_ACTOR_MOVEMENT_COMPANION_RUN);
        break;
    case CHOOSES_TO_BARK:
        enterBarks(task, static_cast<u8>(1 + (Vantic_Rand() & 3)));
        break;
    }
}

/// What he touches is too near for his probe.
void _turnAlongWall(Task* task) {
    constexpr s32 RIGHT_ANGLE = 1024;
    companionEnterWayOut(task, _gMoves);
    companionBeginTurn(task, Vantic_Rand() & 1 ? RIGHT_ANGLE : -RIGHT_ANGLE);
}

void _enterRest(Task* task) {
    GameActor& actor = enterState(task, BRASK_REST);
    // The end of the clip moves the phase on by one, and rest() relies on that to learn that he is
    // down.
    actor.animationState = CLIP_ENDS_PHASE;
    companionPlay(task, BRASK_CLIP_LIE_DOWN, 3);
}

} // namespace

WorldTargetNode* targetInBattle(Task* task) {
    return sceneIsBattleActive() ? worldTargetFindLockNode(task) : nullptr;
}

s32 distanceToHer(const Task* task) {
    return companionGetPlayerPlanarDistance(&playerActorRoot(task));
}

GameActor& enterState(Task* task, BraskState state) {
    GameActor& actor = companionEnterState(task, state);
    // He stands and doesn't turn unless the caller sets otherwise afterwards, as enterTurn() does.
    actor.movementMode = GAME_ACTOR_MOVEMENT_STOPPED;
    actor.turnRateIndex = PLAYER_ACTOR_TURN_NONE;
    return actor;
}

// --- He roams

void roam(Task* task) {
    GameActor& actor = *gameActorOf(task);
    actor.actionValue++;
    if (sceneIsBattleActive()) {
        _fight(actor, task);
        return;
    }
    const VECTOR3 she = playerActorPlace();
    if (distanceToHer(task) >= LEFT_BEHIND) {
        enterFollow(task);
    } else if (std::abs(playerActorGetTurnToPoint(task, &she)) >= LOOKS_AWAY) {
        // Without a target his focus is she, so turn() turns him to her and not to an old
        // creature.
        actor.targetNode = nullptr;
        enterTurn(task);
    } else if (actor.actionValue >= 150 + (Vantic_Rand() & 127)) {
        // The limit is drawn anew each tick, from 150 to 277. At 150 one draw in 128 lets him lie
        // down, at 200 it is 51, and at 277 all of them.
        _enterRest(task);
    }
}

void enterFollow(Task* task) {
    enterState(task, BRASK_FOLLOW);
}

void follow(Task* task) {
    if (companionIsObstacleAhead(task)) {
        companionEnterWayOut(task, _gMoves);
    } else {
        companionFollow(task, _gMoves);
    }
}

void findWayOut(Task* task) {
    companionFindWayOut(task, _gMoves);
}

// --- He turns and barks

void enterTurn(Task* task) {
    enterState(task, BRASK_TURN).turnRateIndex = PLAYER_ACTOR_TURN_AIM;
}

void turn(Task* task) {
    GameActor& actor = *gameActorOf(task);
    const VECTOR3 focus = companionFocus(actor);
    const s32 way = playerActorGetTurnToPoint(task, &focus);
    // The target is asked for first: when he turns to her it is null, and _isGone() alone would
    // end that turn at once.
    const bool isOver = std::abs(way) <= TURN_TOLERANCE || (actor.targetNode && _isGone(actor.targetNode));
    const u8 barks = actor.companionWork->activity.combat.repeatsRemaining;
    if (isOver && barks) {
        enterBarks(task, barks);
    } else if (isOver) {
        companionEnterIdle(task, 0);
    } else if (actor.statePhase == 0) {
        actor.statePhase = 1;
        actor.movementMode = GAME_ACTOR_MOVEMENT_COMPANION_WALK;
        actor.movementSign = 1;
        actor.turnSign = way < 0 ? -1 : 1;
        companionPlay(task, way < 0 ? COMPANION_CLIP_TURN_LEFT : COMPANION_CLIP_TURN_RIGHT, 5);
    }
    companionLookAtHer(task);
}

void enterBarks(Task* task, u8 barks) {
    GameActor& actor = enterState(task, BRASK_BARK);
    actor.companionWork->activity.combat.repeatsRemaining = barks;
    // The kind of bark is settled here from the target, so the target must be set before. It stays
    // the same even if the creature goes while he barks.
    actor.attackControl.targetVariant = actor.targetNode ? 1 : 0;
}

void bark(Task* task) {
    GameActor& actor = *gameActorOf(task);
    u8& barks = actor.companionWork->activity.combat.repeatsRemaining;
    if (actor.targetNode) {
        WorldTargetNode* const target = worldTargetFindLockNode(task);
        if (_isGone(target)) {
            // He finishes this bark, and then it is over.
            barks = 1;
        } else {
            actor.targetNode = target;
        }
    }
    // Phase 0 starts one bark, and the return keeps its end from being tested in the same tick.
    // With 3 barks the count goes 3, 2, 1, each time back to phase 0, and then he is idle.
    if (actor.statePhase == 0) {
        actor.statePhase = 1;
        const s32 kind = actor.attackControl.targetVariant;
        companionPlay(task, BRASK_CLIP_BARK + kind, 4);
        worldCoordPlaySound(&playerActorRoot(task), SOUND_BARK + kind);
        return;
    }
    if (!_clipHasEnded(task)) {
        return;
    }
    const VECTOR3 focus = companionFocus(actor);
    // He turns only if the focus is both far aside and more than 512 away. The count is left
    // alone, so that turn() can give it back to enterBarks().
    if (std::abs(playerActorGetTurnToPoint(task, &focus)) > BARK_ANGLE &&
        groundDistanceTo(playerActorRoot(task), focus) > BARK_DISTANCE) {
        enterTurn(task);
    } else if (barks > 1) {
        barks--;
        actor.statePhase = 0;
    } else {
        barks = 0;
        companionEnterIdle(task, 0);
    }
}

// --- He waits, and barks when it takes her long

void wait(Task* task) {
    constexpr s32 BAND = 640, LAST_BAND = 7, LEAST = 95;
    GameActor& actor = *gameActorOf(task);
    if (actor.statePhase == 0) {
        actor.statePhase = 1;
        actor.targetNode = targetInBattle(task);
        const s32 band =
            std::min(groundDistanceTo(playerActorRoot(task), companionFocus(actor)) / BAND, LAST_BAND);
        // At 2000 the band is 3. With a creature he waits 96 to 223 ticks, longer the farther it
        // is; for her 95 to 366, and the longest wait shrinks with the distance. A drawn 0 makes
        // him bark on this very tick.
        actor.stateTimer = !_isGone(actor.targetNode)
                               ? band * 32 + (Vantic_Rand() & 127)
                               : std::max((Vantic_Rand() & 511) - band * 48 - 1, LEAST);
    }
    companionLookAtHer(task);
    if (--actor.stateTimer <= 0) {
        // Looked up again, as the battle may have begun or ended while he waited; enterBarks()
        // picks the bark by it.
        actor.targetNode = targetInBattle(task);
        enterBarks(task, 1);
    }
}

// --- He lies beside her

void rest(Task* task) {
    // The order matters: the end of a clip leads from LIES_DOWN to HAS_LAIN_DOWN and from
    // GETS_UP_AGAIN to STANDS, always by adding one.
    enum RestPhase : u16 { LIES_DOWN, HAS_LAIN_DOWN, LIES, GETS_UP_AGAIN, STANDS };
    GameActor& actor = *gameActorOf(task);
    companionLookAtHer(task);
    if (actor.statePhase == HAS_LAIN_DOWN) {
        // Lying has no end of its own, so its clip may no longer move the phase on.
        actor.animationState = PLAYER_ACTOR_ANIMATION_FREE;
        actor.statePhase = LIES;
        playerActorResetChildSlots(task, BRASK_CLIP_LIE);
    }
    const s32 distance = distanceToHer(task);
    // Only from lying, so the clip for lying down is played out even if she leaves. At 1400 he
    // gets up but doesn't follow yet, since that takes 1536.
    if (actor.statePhase == LIES &&
        (distance >= GETS_UP || distance < STANDS_OVER_HIM || sceneIsBattleActive())) {
        actor.animationState = CLIP_ENDS_PHASE;
        actor.statePhase = GETS_UP_AGAIN;
        companionPlay(task, BRASK_CLIP_GET_UP, 3);
    } else if (actor.statePhase >= STANDS) {
        companionEnterIdle(task, 0);
    }
}

// --- He goes somewhere

void enterGo(Task* task, const VECTOR3& destination, GameActorMovement pace) {
    GameActor& actor = enterState(task, BRASK_GO);
    actor.destination = destination;
    actor.movementMode = GAME_ACTOR_MOVEMENT_COMPANION_WALK;
    // No time here: it holds the pace until go() has turned him and makes it his movement mode.
    actor.stateTimer = pace;
}

void go(Task* task) {
    constexpr s32 TURN_STEP = 48, ARRIVAL_DISTANCE = 192;
    enum GoPhase : u16 { GO_BEGINS, GO_TURNS, GO_GOES };
    GameActor& actor = *gameActorOf(task);
    const s32 way = playerActorGetTurnToPoint(task, &actor.destination);
    // He steers in all phases, by 48 a tick at most. If 130 are missing, 82 and then 34 are left;
    // the third tick finds 34, which is within a step, so he sets off.
    actor.rotation.vy =
        static_cast<s16>((actor.rotation.vy + std::clamp(way, -TURN_STEP, TURN_STEP)) & YAW_MASK);
    actor.movementSign = 1;
    if (actor.statePhase == GO_BEGINS) {
        actor.statePhase = GO_TURNS;
        if (std::abs(way) > TURN_STEP) {
            playerActorPlayChildSlots(task, way < 0 ? COMPANION_CLIP_TURN_LEFT : COMPANION_CLIP_TURN_RIGHT);
        }
    } else if (actor.statePhase == GO_TURNS && std::abs(way) <= TURN_STEP) {
        const bool runs = actor.stateTimer == GAME_ACTOR_MOVEMENT_COMPANION_RUN;
        actor.movementMode = static_cast<s16>(actor.stateTimer);
        actor.statePhase = GO_GOES;
        companionPlay(task, runs ? COMPANION_CLIP_RUN : COMPANION_CLIP_WALK, 5);
    } else if (actor.statePhase == GO_GOES) {
        // Arrival is tested before the wall, so a destination close to a wall still counts as
        // reached.
        if (groundDistanceTo(playerActorRoot(task), actor.destination) <= ARRIVAL_DISTANCE) {
            companionEnterIdle(task, 0);
        } else if (playerActorHasWallContact(task)) {
            // To a creature he runs again from where he is. On a route he first goes along the wall.
            actor.targetNode ? companionEnterIdle(task, 0) : _turnAlongWall(task);
        }
    }
}

} // namespace actor_800200
