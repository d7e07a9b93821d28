/*
 * Carries a companion's task from its first frame to its teardown, and supplies the pieces that
 * surround his own states. companionRunTask() chooses by the task's state; companionBegin() sets
 * up root, clips and spheres and lets the next frame run the update. companionTakesHit() reads the
 * contacts that companionEndFrame() clears, so the latter belongs at the end of a frame. What
 * differs from one companion to another comes in by CompanionBody.
 */
#include "shared/companion/frame.h"

#include "gameplay/effects/effect.h"
#include "gameplay/effects/effect_draw.h"
#include "gameplay/heroine/companion.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/heroine/player_hits.h"
#include "gameplay/heroine/player_motion.h"
#include "gameplay/heroine/player_script.h"
#include "main/models/coord_math.h"
#include "main/models/gfx.h"
#include "main/saves/savedata.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/task.h"
#include "shared/companion/moves.h"
#include "vantic/libgte.h"

namespace {

/// A frame's way up or down that is no step any more, and how far he sinks to feel for the floor.
constexpr s32 HEIGHT_STEP_MAX = 511, FLOOR_PROBE_DEPTH = 8;
constexpr s32 SHADOW_SIZE = 512;

/// Below a part, or below the root, which itself lies a little under the floor.
void _drawShadow(const Task* task, s32 part) {
    // Negative y is up. From the root the search for the ground starts 256 higher, so that it
    // begins above the floor; from any other part it starts at the part itself.
    const SVECTOR above = {0, static_cast<s16>(part ? 0 : -256), 0, 0};
    GfxCoord& source = task->extra.tmd->coords[part];
    source.composeStamp = 0;
    GfxCoord from;
    actorRenderPlaceCoordOffset(&source, &from, &above);
    VECTOR3 ground = {from.workm.t[0], from.workm.t[1], from.workm.t[2]};
    // The point is replaced by the one on the ground below it. Where there is none, he has no
    // shadow.
    if (worldCollisionProjectGroundPoint(&ground, &ground)) {
        effectDrawGroundShadow(&ground, SHADOW_SIZE, gRoomEffectState->groundShadowShade);
    }
}

/// By PlayerActorScriptedState. They climb no stairs, count no steps and pose for nobody.
constexpr TaskFunc _gScriptedStates[] = {
    playerActorScriptedState0,        playerActorTickScriptedAnimation, playerActorMode2State2,
    playerActorTickScriptedAnimation, playerActorTickScriptedMoveTo,    playerActorTickScriptedAnimation,
    playerActorMode2State6,           playerActorTickScriptedAnimation, _playerActorTickScriptedRunTo,
};

} // namespace

// The six rows down to GAME_ACTOR_MESSAGE_SET_TEXTURE_SEQUENCE are those that
// COMPANION_MESSAGES_OF_PEOPLE counts: whoever adds or removes one there has to change that number
// too, or the dog's table begins at the wrong row.
const TaskMessageEntry gCompanionMessages[] = {
    {GAME_ACTOR_MESSAGE_APPLY_DAMAGE, companionApplyDamage},
    {ANIMATION_MESSAGE_SET_RATE, playerActorSetAnimationRate},
    {GAME_ACTOR_MESSAGE_MOVE_BY, companionMoveBy},
    {ANIMATION_MESSAGE_REPLACE_AND_PLAY, companionEndScriptedMotion},
    {PLAYER_ACTOR_MESSAGE_ENTER_SCRIPTED_ATTACK, companionEndScriptedMotion},
    {GAME_ACTOR_MESSAGE_SET_TEXTURE_SEQUENCE, playerActorSetTextureSequence},
    // From here on also for the dog: COMPANION_MESSAGES_OF_PEOPLE.
    {ANIMATION_MESSAGE_PLAY, companionPlayScriptedAnimation},
    {GAME_ACTOR_MESSAGE_PLACE, playerActorPlace},
    {1002, companionPlayScriptedAnimation},
    {1003, companionPlayScriptedAnimation},
    {1004, companionPlayScriptedAnimation},
    {ANIMATION_MESSAGE_IS_PLAYING, playerActorIsAnimationPlaying},
    {GAME_ACTOR_MESSAGE_TURN_TO_YAW, companionTurnToYaw},
    {GAME_ACTOR_MESSAGE_IS_SCRIPTED_MOTION_PENDING, playerActorIsScriptedMotionPending},
    {GAME_ACTOR_MESSAGE_END_SCRIPTED, companionEndScriptedMotion},
    {GAME_ACTOR_MESSAGE_MOVE_TO, companionMoveTo},
    {GAME_ACTOR_MESSAGE_SET_MODEL_DRAW, playerActorSetModelDraw},
    {ANIMATION_MESSAGE_INSTALL_AND_PLAY, companionInstallScriptedAnimation},
    {GAME_ACTOR_MESSAGE_ATTACH_TO_COORD, playerActorAttachToCoord},
    {ANIMATION_MESSAGE_COPY_BANK_EXTENSION, animationCopyCompanionBankExtension},
    {GAME_ACTOR_MESSAGE_AWAIT_BUTTON_PRESSES, companionAwaitButtonPresses},
    {GAME_ACTOR_MESSAGE_RUN_TO, companionRunTo},
    {TASK_MESSAGE_TABLE_END, nullptr},
};

void companionBegin(Task* task, const CompanionBody& body) {
    GameActor& actor = *gameActorOf(task);
    GfxCoord& root = playerActorRoot(task);
    task->state = PLAYER_ACTOR_WORK_RUNS;
    task->msgTable = body.messages;
    task->exitCallback = playerActorTeardown;
    task->extra.tmd->flags = 0; // made hidden
    // There is one place for a companion here: the one who begins last holds it.
    gPlayerActorTasks[1] = task;
    root.parent = &gGfxViewCoord;
    root.composeStamp = 0;
    RotMatrix(&actor.rotation, &root.coord);

    actor.animationSlotCount = body.clipSlots;
    actor.animationRate = ANIMATION_RATE_ONE;
    companionInitNativeAnimation(task);
    playerActorResetChildSlots(task, actor.actionArgument);
    playerActorTickChildSlots(task);
    // The last place is the present one, so that his first frame shows no way covered.
    actor.previousPosition = {root.coord.t[0], root.coord.t[1], root.coord.t[2]};
    playerActorLinkSpheres(task, body.spheres, body.keyFlags);
    // The three lowest bits are on; companionEndFrame() asks for the lowest before it lowers him.
    actor.collisionEnableMask = 7;
}

// Settling comes first, because the probe then takes over the root as it has been corrected.
void companionMeetRoom(Task* task, const CompanionBody& body) {
    playerActorSettle(task, HEIGHT_STEP_MAX, body.givesWay);
    companionStepDown(task);
    const GameActor& actor = *gameActorOf(task);
    CompanionWork& mind = *actor.companionWork;
    mind.probe.coord = playerActorRoot(task);
    // The angle counts from his own heading, since the search later hands it to
    // companionBeginTurn() as a turn. When the search is over it rests at a full turn, so the
    // probe looks straight ahead again while he walks.
    if (actor.state == COMPANION_WAY_OUT) { // whatever ended it
        gfxRotMatrixY(&mind.probe.coord.workm, mind.scanAngle, 0);
    }
}

void companionEndFrame(Task* task, const CompanionBody& body) {
    GameActor& actor = *gameActorOf(task);
    GfxCoord& root = playerActorRoot(task);
    actor.usesPushbackDirection = 0;
    playerActorClearContacts(actor);
    // A probe that was never hung on a coord has no contact to forget.
    if (actor.companionWork->probe.body.coord) {
        worldCollisionClearContacts(&actor.companionWork->probe.contact);
    }
    // Down is positive. The next companionMeetRoom() moves him out of the floor again, so this has
    // to come after the frame's settling; with the bit off he keeps his height.
    if (actor.collisionEnableMask & 1) {
        root.coord.t[1] += FLOOR_PROBE_DEPTH;
    }
    // The root may just have been lowered, so its stamp is cleared and it is composed anew before
    // the motion's direction and the shadow are taken from it.
    root.composeStamp = 0;
    actorRenderComposeCoord(&root);
    playerActorSetMotionDirection(actor, root);
    if (!(task->extra.tmd->flags & TMD_HIDDEN)) {
        _drawShadow(task, body.shadowPart);
    }
}

// While he recovers from an earlier blow, new contacts are not even resolved. When this gives true
// he is already in his damage reaction, so the caller must not go on with the state he had before.
bool companionTakesHit(Task* task) {
    const GameActor& actor = *gameActorOf(task);
    if (actor.recoveryTicks) {
        return false;
    }
    playerActorResolveBodyContacts(task, actor.collisionContacts);
    if (!actor.hitRegion) {
        return false;
    }
    companionEnterDamageReaction(task);
    return true;
}

void companionTickBody(Task* task) {
    playerActorTickAnimationState(task);
    playerActorTickChildSlots(task);
    playerActorUpdateFacing(task);
    playerActorStepMovement(task);
}

// The hit points are those in the save data, not a field of the actor, and 0 is already too few.
void companionFallWithoutStrength(Task* task) {
    if (gMcSaveData[0].state.companionHp <= 0) {
        companionDie(task);
    }
}

void companionTickScripted(Task* task) {
    // The table has rows for the states 0 to 8. Unlike companionTickBody(), nothing here moves the
    // clip on: the scripted states see to that themselves.
    playerActorRunState(_gScriptedStates, gameActorOf(task)->state, task);
    playerActorUpdateFacing(task);
    companionFallWithoutStrength(task);
}

void companionTickHit(Task* task) {
    const GameActor& actor = *gameActorOf(task);
    playerActorTickAnimationState(task);
    playerActorTickChildSlots(task);
    // This is asked after the clip has gone on, so he gets up in the very frame in which its end
    // brings phase 1. With PLAYER_ACTOR_HIT_REGION_STOPPED he stays down even then.
    if (actor.hitRegion != PLAYER_ACTOR_HIT_REGION_STOPPED && actor.statePhase == 1) {
        companionRecoverToIdle(task);
    }
    playerActorUpdateFacing(task);
    playerActorStepMovement(task);
}

void companionRunTask(Task* task, TaskFunc begin, TaskFunc update) {
    constexpr TaskFunc leave = [](Task* leaving) { leaving->state = PLAYER_ACTOR_WORK_TEARDOWN; };
    // The rows stand in the order of the task's states. The third only sets the state for the
    // fourth, so the teardown comes one frame after the end was asked for.
    const TaskFunc states[] = {begin, update, leave, playerActorTeardown};
    playerActorRunState(states, task->state, task);
}
