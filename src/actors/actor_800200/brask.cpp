// Brask, the dog that goes with the heroine: how he comes into a room, what he does in a frame, and what
// scripts make of him. His doings stand in doings.cpp, the ways that he leads her in routes.cpp.
#include "actors/actor_800200/actor_800200.h"

#include "gameplay/collision/collision.h"
#include "gameplay/combat/combat.h"
#include "gameplay/effects/effect.h"
#include "gameplay/heroine/player_motion.h"
#include "gameplay/heroine/player_script.h"
#include "gameplay/sounds/placed_sound.h"
#include "main/tasks/task.h"
#include "shared/companion/frame.h"

#include <algorithm>
#include <cstdlib>

namespace {

using namespace actor_800200;

// Runs the dog's task: _begin sets him up, and _update takes him through a frame. There he makes
// way for her and meets the room, then one of three modes ticks, then his paws sound and the frame
// ends. The mode is his free doings, his reaction to a hit or a script's orders. GameActor::state
// picks a function within the mode, so the same number means one thing while he is free and
// another under a script.
constexpr s16 PARTS = 19;
constexpr s32 SOUND_HURT = 0x4072000A;

// Up is negative y, so the first sphere, 250 up with radius 250, just reaches down to the height
// of its part. It alone asks for floor and grid; the second one meets only other bodies.
constexpr PlayerActorSphere _gSpheres[] = {
    {.part = 0,
     .pos = {0, -250, 0, 0},
     .radius = 250,
     .flags = WORLD_COLLISION_BODY_FLOOR_QUERY | WORLD_COLLISION_BODY_GRID_ENABLED |
              WORLD_COLLISION_BODY_PAIR_ENABLED},
    {.part = 4, .pos = {}, .radius = 200, .flags = WORLD_COLLISION_BODY_PAIR_ENABLED},
};
constexpr SVECTOR PROBE_START = {0, -256, 512, 0};
constexpr s32 PROBE_END = 1536;

// --- His paws

/// By the heroine's step on the same ground; elsewhere he is silent.
constexpr struct {
    // `his` is the sound of the second cue, and the id after it that of the first. On 0x1000002D
    // they are 0x40720003 and 0x40720004, so both ids must suit the ground.
    s32 hers, his;
} _gPawSounds[] = {{0x10000015, 0x40720007}, {0x1000001D, 0x40720001}, {0x10000049, 0x40720001},
                   {0x1000002D, 0x40720003}, {0x1000003D, 0x40720005}, {0x10000041, 0x40720005},
                   {0x10000051, 0x40720005}, {0x10000059, 0x40720005}, {0x1000005D, 0x40720005}};

// Gives 0, which _step takes for silence, where the surface is unknown, has no footsteps or has no
// row. Her walking sound is the key even while he runs.
s32 _pawSound(s32 surfaceClass) {
    const WorldCollisionSurfaceProperties* const surface = worldCollisionSurfaceProperties(surfaceClass);
    if (!surface || !surface->footstepSounds) {
        return 0;
    }
    const auto* const row = std::ranges::find(_gPawSounds, surface->footstepSounds->walk,
                                              [](const auto& sound) { return sound.hers; });
    return row == std::end(_gPawSounds) ? 0 : row->his;
}

void _step(GameActor& actor, const Task* task) {
    const u8 cue = playerActorTakeCue(actor);
    const bool runs = actor.movementMode == GAME_ACTOR_MOVEMENT_COMPANION_RUN;
    if ((cue != ANIMATION_RECORD_CUE_1 && cue != ANIMATION_RECORD_CUE_2) ||
        (!runs && actor.movementMode != GAME_ACTOR_MOVEMENT_COMPANION_WALK)) {
        return;
    }
    // Comes before the lookup of the sound, so a run signals a footstep on silent ground too. A
    // walk never does.
    if (runs) {
        sceneLatchActionSignal(SCENE_COMBAT_ACTION_SIGNAL_FOOTSTEP);
    }
    if (const s32 sound = _pawSound(actor.surfaceClass)) {
        const s32 isFirst = cue == ANIMATION_RECORD_CUE_1;
        worldCoordPlaySound(&playerActorRoot(task), sound + isFirst);
        roomEffectRecordAnimationSoundCue(isFirst);
    }
}

// --- Modes

constexpr TaskFunc _gStates[] = {idle, follow, turn, idle, bark,       idle,
                                 idle, rest,   go,   wait, findWayOut, companionWaitForClip};

// _gStates goes by BraskState, so the order of both must agree; the numbers 3, 5 and 6, which have
// no state here, lead to idle.
void _tickNormal(Task* task) {
    companionRunState(task, _gStates);
    if (companionTakesHit(task)) {
        worldCoordPlaySound(&playerActorRoot(task), SOUND_HURT);
    }
    companionTickBody(task);
}

void _turnAsTold(Task* task) {
    constexpr s32 STEP = 48;
    playerActorTickChildSlots(task);
    GameActor& actor = *gameActorOf(task);
    const s16 rest = playerActorShortestTurn(actor.rotation.vy, actor.scriptMotion.targetYaw);
    // A full turn is 4096, and the mask carries him over its end. From 4080 to 100 he goes to 32,
    // then 80; the 20 that are left are within a step, so he takes the target exactly and the
    // motion is no longer pending.
    if (std::abs(rest) > STEP) {
        actor.movementMode = GAME_ACTOR_MOVEMENT_COMPANION_WALK;
        actor.rotation.vy = static_cast<s16>((actor.rotation.vy + (rest < 0 ? -STEP : STEP)) & YAW_MASK);
        return;
    }
    actor.rotation.vy = actor.scriptMotion.targetYaw;
    actor.scriptedMotionPending = 0;
    actor.state = PLAYER_ACTOR_SCRIPTED_ANIMATION_STATE;
    companionPlay(task, COMPANION_CLIP_IDLE, 5);
}

void _walkAsTold(Task* task) {
    playerActorTickMoveTo(task, GAME_ACTOR_MOVEMENT_COMPANION_WALK, PLAYER_ANIMATION_UNARMED_WALK);
}

void _runAsTold(Task* task) {
    playerActorTickMoveTo(task, GAME_ACTOR_MOVEMENT_COMPANION_RUN, COMPANION_CLIP_RUN);
}

/// By PlayerActorScriptedState.
constexpr TaskFunc _gScriptedStates[] = {playerActorTickChildSlots,
                                         playerActorTickChildSlots,
                                         _turnAsTold,
                                         playerActorTickChildSlots,
                                         _walkAsTold,
                                         playerActorTickChildSlots,
                                         playerActorTickChildSlots,
                                         playerActorTickChildSlots,
                                         _runAsTold};

void _tickScripted(Task* task) {
    playerActorRunState(_gScriptedStates, gameActorOf(task)->state, task);
    playerActorUpdateFacing(task);
}

/// By GameActorMode.
constexpr TaskFunc _gModes[] = {_tickNormal, companionTickHit, _tickScripted};

// --- Coming and going

constexpr CompanionBody _gBody = {.messages = gCompanionMessages + COMPANION_MESSAGES_OF_PEOPLE,
                                  .clipSlots = PARTS,
                                  .spheres = _gSpheres,
                                  .givesWay = true};

void _begin(Task* task) {
    companionBegin(task, _gBody);
    companionBindCollisionProbe(task, &PROBE_START, PROBE_END);
}

/// As long as he is: from his nose to her feet. Who lies stays where he is.
void _makeWay(Task* task) {
    constexpr s32 APART = 600;
    // The test is a range, so the clips for lying down, getting up and lying must keep
    // neighbouring numbers. If she stands over him, rest() gets him up first, and he makes way
    // after that.
    const s32 clip = gameActorOf(task)->animationSlots[1].nextPose.indices.setIndex;
    if (clip < BRASK_CLIP_LIE_DOWN || clip > BRASK_CLIP_LIE) {
        companionMakeWay(task, APART);
    }
}

void _update(Task* task) {
    GameActor& actor = *gameActorOf(task);
    _makeWay(task);
    companionMeetRoom(task, _gBody);
    // While control is taken or ticks are held, his state and his recovery stand still, but he
    // still makes way and his frame is still ended.
    if (!gSceneCombatState.actorControl && !gPlayerActorStateTickHeld) {
        actor.recoveryTicks -= actor.recoveryTicks > 0;
        playerActorRunState(_gModes, actor.mode, task);
    }
    // Follows the mode's tick, so that it judges by the movement mode which that tick has set.
    _step(actor, task);
    companionEndFrame(task, _gBody);
}

} // namespace

void actor800200Task(Task* task) {
    companionRunTask(task, _begin, _update);
}
