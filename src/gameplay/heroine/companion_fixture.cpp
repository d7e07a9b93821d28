#include "gameplay/heroine/companion_fixture.h"

#include "discmake/content/figures/figure_kit.h"
#include "gameplay/combat/damage.h"
#include "gameplay/heroine/companion.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/heroine/player_actor_states.h"
#include "gameplay/heroine/player_hits.h"
#include "gameplay/heroine/player_motion.h"
#include "gameplay/heroine/player_script.h"
#include "gameplay/models/coord_math.h"
#include "kesra/clips.h"
#include "main/memory/gameflags.h"
#include "main/saves/savedata.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/task.h"
#include "main/tasks/task_banks.h"
#include "vantic/libgte.h"

#include <iterator>
#include <utility>

namespace {

constexpr s32 FLAG_SOLDIER = 76;
constexpr s8 VARIANT = 1;
constexpr s32 CLIP_BANK = 2;

TaskDesc& _row() {
    return gTaskBank7Descs.rows[PLAYER_TASK_DARRO + VARIANT];
}

constexpr TaskMessageEntry _gMessages[] = {
    {ANIMATION_MESSAGE_PLAY, companionPlayScriptedAnimation},
    {GAME_ACTOR_MESSAGE_PLACE, playerActorPlace},
    {ANIMATION_MESSAGE_IS_PLAYING, playerActorIsAnimationPlaying},
    {GAME_ACTOR_MESSAGE_TURN_TO_YAW, companionTurnToYaw},
    {GAME_ACTOR_MESSAGE_IS_SCRIPTED_MOTION_PENDING, playerActorIsScriptedMotionPending},
    {GAME_ACTOR_MESSAGE_END_SCRIPTED, companionEndScriptedMotion},
    {GAME_ACTOR_MESSAGE_MOVE_TO, companionMoveTo},
    {GAME_ACTOR_MESSAGE_SET_MODEL_DRAW, playerActorSetModelDraw},
    {ANIMATION_MESSAGE_INSTALL_AND_PLAY, companionInstallScriptedAnimation},
    {ANIMATION_MESSAGE_COPY_BANK_EXTENSION, animationCopyCompanionBankExtension},
    {GAME_ACTOR_MESSAGE_AWAIT_BUTTON_PRESSES, companionAwaitButtonPresses},
    {GAME_ACTOR_MESSAGE_APPLY_DAMAGE, companionApplyDamage},
    {GAME_ACTOR_MESSAGE_RUN_TO, companionRunTo},
    {GAME_ACTOR_MESSAGE_MOVE_BY, companionMoveBy},
    {TASK_MESSAGE_TABLE_END, nullptr},
};

void _linkBody(GameActor& actor, Task* task) {
    worldCollisionInitContacts(actor.collisionContacts, std::size(actor.collisionContacts), 0);
    actor.collisionMotionContexts[0].contacts = actor.collisionContacts;
    WorldCollisionBody& body = actor.collisionBodies[GAME_ACTOR_BODY_ROOT];
    body.coord = &playerActorRoot(task);
    body.context.motion = &actor.collisionMotionContexts[0];
    body.pos = {0, -300, 0, 0};
    body.radius = 300;
    body.key = WORLD_COLLISION_KIND_PLAYER << 16 | DAMAGE_PLAYER_ATTACK_PLAIN;
    body.flags = WORLD_COLLISION_BODY_MOTION_SPHERE;
    worldCollisionLinkBody(WORLD_COLLISION_LIST_PLAYER_BODIES, &body);
    body.flags |= WORLD_COLLISION_BODY_PAIR_ENABLED;
}

void _arrive(GameActor& actor, Task* task) {
    task->state = 1;
    task->msgTable = _gMessages;
    task->extra.tmd->flags = 0;
    gPlayerActorTasks[1] = task;
    GfxCoord& root = playerActorRoot(task);
    root.parent = &gGfxViewCoord;
    RotMatrix(&actor.rotation, &root.coord);
    actor.animationSlotCount = GAME_ACTOR_NORMAL_ANIMATION_SLOTS;
    actor.animationRate = ANIMATION_RATE_ONE;
    companionInitNativeAnimation(task);
    playerActorResetChildSlots(task, actor.actionArgument);
    _linkBody(actor, task);
}

void _stand(GameActor& actor, Task* task) {
    if (actor.recoveryTicks == 0) {
        playerActorResolveBodyContacts(task, actor.collisionContacts);
        if (actor.hitRegion != PLAYER_ACTOR_HIT_REGION_NONE) {
            companionEnterDamageReaction(task);
        }
    }
    playerActorTickAnimationState(task);
    playerActorTickChildSlots(task);
    if (gMcSaveData[0].state.companionHp <= 0) {
        playerActorEnterStoppedPose(task, 0);
    }
}

void _suffer(GameActor& actor, Task* task) {
    playerActorTickAnimationState(task);
    playerActorTickChildSlots(task);
    if (actor.hitRegion != PLAYER_ACTOR_HIT_REGION_STOPPED && actor.statePhase == 1) {
        companionRecoverToIdle(task);
    }
}

constexpr TaskFunc _gScripted[] = {
    playerActorScriptedState0,        playerActorTickScriptedAnimation, playerActorMode2State2,
    playerActorTickScriptedAnimation, playerActorTickScriptedMoveTo,    playerActorTickScriptedAnimation,
    playerActorMode2State6,           playerActorTickScriptedAnimation, _playerActorTickScriptedRunTo};

void _standInTask(Task* task) {
    GameActor& actor = *gameActorOf(task);
    if (task->state == 0) {
        _arrive(actor, task);
        return;
    }
    actor.recoveryTicks -= actor.recoveryTicks > 0;
    actor.movementSign = actor.turnSign = 0;
    switch (actor.mode) {
    case GAME_ACTOR_MODE_NORMAL:
        _stand(actor, task);
        break;
    case GAME_ACTOR_MODE_DAMAGE:
        _suffer(actor, task);
        break;
    case GAME_ACTOR_MODE_SCRIPTED:
        playerActorRunState(_gScripted, actor.state, task);
        break;
    }
    playerActorUpdateFacing(task);
    actorRenderDrawGroundShadow(&playerActorRoot(task), 1000, nullptr);
    worldCollisionClearContacts(actor.collisionContacts);
}

} // namespace

CompanionStandIn::CompanionStandIn()
    : mBody(madeModel(figureContent("gDarro800101Body"))),
      mRowBefore(std::exchange(_row(), taskRowWithModel(TASK_PRIORITY_PLAYER, _standInTask, mBody.finish()))),
      mClipsBefore(std::exchange(gCompanionAnimationBanks[CLIP_BANK], gM93rPlayerAnimationBank)) {}

CompanionStandIn::~CompanionStandIn() {
    if (Task* const companion = task()) {
        taskKill(companion); // before his body goes
    }
    _row() = mRowBefore;
    gCompanionAnimationBanks[CLIP_BANK] = mClipsBefore;
}

void CompanionStandIn::join() {
    gameFlagSetNibble(FLAG_SOLDIER, 1);
    gMcSaveData[0].state.companionVariant = VARIANT;
}

Task* CompanionStandIn::task() {
    return gameGetTaskSlot(GAME_TASK_SLOT_COMPANION);
}
