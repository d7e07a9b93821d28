// Yrel, the girl whom the heroine takes along: she keeps close, and has fits of distress when she has been
// frightened for long. After a blow she lies where she fell until a scene takes her.
#include "actors/actor_800300/yrel.h"

#include "gameplay/heroine/companion.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/heroine/player_hits.h"
#include "gameplay/heroine/player_motion.h"
#include "gameplay/heroine/player_script.h"
#include "gameplay/sounds/placed_sound.h"
#include "main/tasks/task.h"
#include "shared/companion/face.h"
#include "shared/companion/frame.h"
#include "shared/companion/moves.h"
#include "shared/moves/steering.h"
#include "vantic/os.h"

#include <cstdlib>

// Runs Yrel as a companion: actor800300Task() gives companionRunTask() a beginning and a step for
// each frame. The step picks a handler by mode, and the normal one first counts her distress, then
// runs the handler of her state, takes hits and moves her body. The counter declared here is only
// read in this code; once it reaches 780, fits begin, each of which costs her strength. Without
// strength, or after a blow, the damage mode keeps her lying.
s32 gMapVerdanceCompanionDistressTicks;

namespace {

constexpr s16 PARTS = 19;

// The values index _gStates, so YREL_FLINCH = 5 runs companionWaitForClip there.
enum YrelState : u16 {
    YREL_IDLE = COMPANION_IDLE,
    YREL_FOLLOW = COMPANION_FOLLOW,
    YREL_TURN = COMPANION_TURN,
    YREL_FLINCH = 5,
};
// Places in gActor800300CompanionAnimationBank, which has to keep these clips at 16 and 17.
enum YrelClip : s32 { YREL_CLIP_DISTRESS = 16, YREL_CLIP_SEVERE_DISTRESS = 17 };

constexpr CompanionMoves _gMoves = {.walk = GAME_ACTOR_MOVEMENT_SLOW_WALK,
                                    .run = GAME_ACTOR_MOVEMENT_RUN,
                                    .runsFrom = 3584,
                                    .walksWithin = 2048,
                                    .runsBeyond = 3072,
                                    .choiceFrames = 60,
                                    .followFrames = 180};

// The first sphere's centre is as far from its part's origin as its radius, 300, so it just
// touches that origin. It alone asks for the floor.
constexpr PlayerActorSphere _gSpheres[] = {
    {.part = 0,
     .pos = {0, -300, 0, 0},
     .radius = 300,
     .flags = WORLD_COLLISION_BODY_FLOOR_QUERY | WORLD_COLLISION_BODY_GRID_ENABLED |
              WORLD_COLLISION_BODY_PAIR_ENABLED},
    {.part = 4,
     .pos = {},
     .radius = 200,
     .flags = WORLD_COLLISION_BODY_GRID_ENABLED | WORLD_COLLISION_BODY_PAIR_ENABLED},
};

// Half of width times height in _gFace: 25 * 20 / 2 = 250 and 14 * 20 / 2 = 140. Change them
// together with the places there.
constexpr s32 EYES_WORDS = 250, MOUTH_WORDS = 140;
COMPANION_FACE_PICTURE("actor_800300", _gEyesOpen, _gActor800300TextureAFirstFramePixels, EYES_WORDS);
COMPANION_FACE_PICTURE("actor_800300", _gEyesHalfClosed, _gActor800300EyesHalfClosedPixels, EYES_WORDS);
COMPANION_FACE_PICTURE("actor_800300", _gEyesClosed, _gActor800300EyesClosedPixels, EYES_WORDS);
COMPANION_FACE_PICTURE("actor_800300", _gMouthClosed, _gActor800300MouthClosedPixels, MOUTH_WORDS);
COMPANION_FACE_PICTURE("actor_800300", _gMouthOpen, _gActor800300MouthOpenPixels, MOUTH_WORDS);

constexpr CompanionFace _gFace = {.eyesOpen = _gEyesOpen,
                                  .eyesHalfClosed = _gEyesHalfClosed,
                                  .eyesClosed = _gEyesClosed,
                                  .mouthClosed = _gMouthClosed,
                                  .mouthOpen = _gMouthOpen,
                                  .eyes = {.place = {0, 64, 25, 20}, .frameTicks = 4},
                                  .mouth = {.place = {12, 96, 14, 20}, .frameTicks = 8}};

// --- She stays near the heroine

void _idle(Task* task) {
    // Both ends of the span count. At 1408 she is near enough to stay, and from 3584 on she
    // doesn't set out from idling either.
    constexpr s32 FOLLOWS_FROM = 1409, FOLLOWS_TO = 3583, LOOKS_AWAY = 512;
    GameActor& actor = *gameActorOf(task);
    if (actor.companionWork->decisionTimer <= 0) {
        companionSetDecisionDelay(task, 20, 63);
        const s32 distance = companionGetPlayerPlanarDistance(&playerActorRoot(task));
        const VECTOR3 she = playerActorPlace();
        // Turning goes before following: if she faces too far away she turns now, and her distance
        // is weighed at a later decision.
        if (std::abs(playerActorGetTurnToPoint(task, &she)) >= LOOKS_AWAY) {
            actor.targetNode = nullptr;
            companionLeaveIdle(task, YREL_TURN);
        } else if (distance >= FOLLOWS_FROM && distance <= FOLLOWS_TO) {
            companionLeaveIdle(task, YREL_FOLLOW);
            actor.actionValue = _gMoves.choiceFrames;
        }
    }
    companionLookAtHer(task);
}

void _follow(Task* task) {
    companionFollow(task, _gMoves);
}

// --- Her fits

constexpr u8 FIRST_INTERVAL = 150, INTERVAL_STEP = 7, INTERVAL_LEAST = 90, LAST_INTERVAL = 60;

/// False when it has cost her the last of her strength.
bool _haveFit(GameActor& actor, Task* task) {
    constexpr s32 SOUND_DISTRESS = 0x55170005, ATTACK = 0x40010;
    constexpr u8 MILD_FITS = 5;
    auto& distress = actor.companionWork->activity.distress;
    // From 150 the intervals run 143, 136 and so on down to 94; then 87 is below 90 and it becomes
    // 60. From 60 on, 53 gives 60 again, so the u8 doesn't wrap.
    const u8 next = static_cast<u8>(distress.flinchInterval - INTERVAL_STEP);
    distress.flinchInterval = next >= INTERVAL_LEAST ? next : LAST_INTERVAL;
    // Adds 1 until 255 and then 0, so that the count can't wrap and bring the mild clip back.
    distress.flinchCount += distress.flinchCount < UINT8_MAX;
    companionEnterState(task, YREL_FLINCH).animationState = CLIP_ENDS_PHASE;
    actor.idleTicks = 0;
    actor.movementMode = GAME_ACTOR_MOVEMENT_STOPPED;
    actor.turnRateIndex = PLAYER_ACTOR_TURN_NONE;
    actor.aimTrackingState = GAME_ACTOR_AIM_TRACKING_DECAY;
    worldCoordPlaySound(&playerActorRoot(task), SOUND_DISTRESS + (Vantic_Rand() & 1), 0);
    // When this takes the last of her strength no distress clip is started, and _tickNormal() goes
    // straight to her fall.
    if (companionApplyDamage(task, 0, ATTACK, 0)) {
        return false;
    }
    // The count already includes this fit, so the first five are mild and the sixth is severe.
    companionPlay(task, distress.flinchCount > MILD_FITS ? YREL_CLIP_SEVERE_DISTRESS : YREL_CLIP_DISTRESS, 3);
    return true;
}

/// Each frame. False when nothing more happens in it.
bool _feelDistress(GameActor& actor, Task* task) {
    constexpr s32 FRIGHTENED = 780;
    // During a fit the ticks stand still, so an interval runs from the end of one fit to the start
    // of the next.
    if (gMapVerdanceCompanionDistressTicks < FRIGHTENED || actor.state == YREL_FLINCH) {
        return true;
    }
    // _haveFit() runs only when the count has reached the interval: with 150, on the 150th counted
    // frame.
    return ++actor.idleTicks < actor.companionWork->activity.distress.flinchInterval || _haveFit(actor, task);
}

// --- Modes

constexpr TaskFunc _gStates[] = {_idle, _follow, companionTurnToTarget, _idle, _idle, companionWaitForClip};

void _tickNormal(Task* task) {
    constexpr s32 SOUND_HIT_HIGH = 6, SOUND_HIT_LOW = 7;
    GameActor& actor = *gameActorOf(task);
    if (_feelDistress(actor, task)) {
        companionRunState(task, _gStates);
        // Asked after the state has run, so a fit that begins in this frame silences her steps at
        // once.
        if (actor.state != YREL_FLINCH) {
            playerActorPlayFootstepCue(task);
        }
        if (companionTakesHit(task)) {
            const bool isHigh = actor.hitRegion == PLAYER_ACTOR_HIT_REGION_PART4;
            worldCoordPlaySound(&playerActorRoot(task), isHigh ? SOUND_HIT_HIGH : SOUND_HIT_LOW);
        }
        companionTickBody(task);
    }
    // Outside the condition, because the frame in which a fit takes her last strength must reach
    // it too.
    companionFallWithoutStrength(task);
}

/// Her fall was made for somebody taller.
void _letDown(Task* task) {
    constexpr s32 WAY = 192, HIPS = 1;
    GfxCoord floor;
    // Her height is left alone unless a floor is found beneath her hips. On a floor at 0 she ends
    // at 192.
    if (worldCollisionProjectGroundCoord(&task->extra.tmd->coords[HIPS], &floor) == 1) {
        playerActorRoot(task).coord.t[1] = floor.coord.t[1] + WAY;
    }
}

/// She lies there.
void _tickDamage(Task* task) {
    GameActor& actor = *gameActorOf(task);
    // statePhase serves as a mark that she has been let down, so it happens once for a fall.
    if (actor.hitRegion == PLAYER_ACTOR_HIT_REGION_STOPPED && !actor.statePhase) {
        actor.statePhase = 1;
        _letDown(task);
    }
    playerActorTickChildSlots(task);
    playerActorUpdateFacing(task);
    playerActorStepMovement(task);
}

/// By GameActorMode.
constexpr TaskFunc _gModes[] = {_tickNormal, _tickDamage, companionTickScripted};

// --- Coming and going

constexpr CompanionBody _gBody = {
    .messages = gCompanionMessages, .clipSlots = PARTS, .spheres = _gSpheres, .givesWay = true};

void _begin(Task* task) {
    companionBegin(task, _gBody);
    companionSetDecisionDelay(task, 60, 127);
    // Needed before the first frame: with 0 she would have a fit as soon as she is frightened, and
    // 0 - 7 would wrap to 249 as the next interval.
    gameActorOf(task)->companionWork->activity.distress.flinchInterval = FIRST_INTERVAL;
}

void _update(Task* task) {
    GameActor& actor = *gameActorOf(task);
    companionMeetRoom(task, _gBody);
    if (!gPlayerActorStateTickHeld) { // a battle that stands still doesn't stop her
        actor.recoveryTicks -= actor.recoveryTicks > 0;
        // Cleared before the mode runs, so that a sign from the last frame doesn't carry over when
        // no handler sets one.
        actor.movementSign = actor.turnSign = 0;
        playerActorRunState(_gModes, actor.mode, task);
    }
    companionTickFace(task, _gFace);
    companionEndFrame(task, _gBody);
}

} // namespace

void actor800300Task(Task* task) {
    companionRunTask(task, _begin, _update);
}
