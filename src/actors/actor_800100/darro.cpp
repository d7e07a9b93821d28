// Darro, who goes with the heroine and fights beside her: how he comes into a room, what he does in a frame,
// and what scripts make of him. His own doings stand in field.cpp and combat.cpp.
#include "actors/actor_800100/actor_800100.h"

#include "gameplay/combat/combat.h"
#include "gameplay/combat/damage.h"
#include "gameplay/effects/effect.h"
#include "gameplay/effects/effect_draw.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/heroine/player_actor_states.h"
#include "gameplay/heroine/player_hits.h"
#include "gameplay/heroine/player_motion.h"
#include "gameplay/heroine/player_script.h"
#include "gameplay/heroine/player_weapon.h"
#include "main/models/gfx.h"
#include "main/saves/savedata.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "rooms/kit/water.h"
#include "vantic/libgte.h"
#include "vantic/os.h"

const s16 gActor800100WeaponIdsByResourceVariant[] = {PLAYER_ACTOR_WEAPON_NONE, PLAYER_ACTOR_WEAPON_P229,
                                                      PLAYER_ACTOR_WEAPON_MM1, PLAYER_ACTOR_WEAPON_M950,
                                                      PLAYER_ACTOR_WEAPON_PYKE};
const s16 gActor800100AttackRowsByResourceVariant[] = {0, 3, 0, 3, 16};
const u8 gActor800100AttackAllowancesByResourceVariant[] = {12, 12, 12, 100, 40};

namespace {

using namespace actor_800100;

constexpr s16 DARRO_ANIMATION_SLOTS = 20;
constexpr s32 RIG_COMPANION = 5, HANDS_GRIPPING = 1;

/// A frame's way up or down that is no step any more, and how far he sinks to feel for the floor.
constexpr s32 HEIGHT_STEP_MAX = 511, FLOOR_PROBE_DEPTH = 8;
constexpr s32 SHADOW_SIZE = 512;

constexpr s32 SOUND_HURT = 0x4064000A, SOUND_VARIANT_SHIFT = 16;

constexpr PlayerActorSphere _gSpheres[] = {
    {.part = 0,
     .pos = {0, -300, 0, 0},
     .radius = 300,
     .flags = WORLD_COLLISION_BODY_FLOOR_QUERY | WORLD_COLLISION_BODY_GRID_ENABLED |
              WORLD_COLLISION_BODY_PAIR_ENABLED},
    {.part = 4,
     .pos = {0, 100, 0, 0},
     .radius = 220,
     .flags = GAME_ACTOR_BODY_PART4 << 4 | WORLD_COLLISION_BODY_PAIR_ENABLED},
    {.part = 1,
     .pos = {0, 82, 0, 0},
     .radius = 220,
     .flags = WORLD_COLLISION_BODY_GRID_ENABLED | WORLD_COLLISION_BODY_PAIR_ENABLED},
};
/// What lies ahead of him at the height of his hips.
constexpr SVECTOR PROBE_START = {0, -512, 0, 0};
constexpr s32 PROBE_END = 4096;

// --- He wades

constexpr s32 SOUND_WATER_STEP_FIRST = 0x10000089, SOUND_WATER_STEP_LAST = 0x1000008C;
constexpr s16 DRIP_FRAMES = 120, DRIP_INTERVAL = 10;

SVECTOR _waterSurface(const GfxCoord& root) {
    return {0, static_cast<s16>(gGameSession->waterY - root.coord.t[1]), 0, 0};
}

void _raiseRing(GfxCoord& root) {
    const SVECTOR surface = _waterSurface(root);
    effectSpawn(gRoomEffectWaterRippleId, &root, WATER_RIPPLE_OF_FOOT + (Vantic_Rand() & 31), &surface);
}

void _stepAndDrip(GameActor& actor, Task* task) {
    GfxCoord& root = playerActorRoot(task);
    s16& ticks = actor.effectTimer.waterDripTicks;
    const s32 sound = playerActorPlayFootstepCue(task);
    if (sound >= SOUND_WATER_STEP_FIRST && sound <= SOUND_WATER_STEP_LAST) {
        ticks = DRIP_FRAMES;
        const SVECTOR surface = _waterSurface(root);
        effectSpawn(gRoomEffectWaterSprayId, &root, WATER_SPRAY_OF_FOOT, &surface);
        _raiseRing(root);
    }
    if (ticks && ticks-- % DRIP_INTERVAL == 0) {
        _raiseRing(root);
    }
}

// --- Modes

constexpr TaskFunc _gActor800100NativeStates[] = {idle,        follow, turnToTarget, raiseWeapon,
                                                  decide,      attack, retreat,      approach,
                                                  lowerWeapon, reload, scan,         wander};

void _takeHits(GameActor& actor, Task* task) {
    if (actor.recoveryTicks) {
        return;
    }
    playerActorResolveBodyContacts(task, actor.collisionContacts);
    if (actor.hitRegion) {
        companionEnterDamageReaction(task);
        worldCoordPlaySound(&playerActorRoot(task),
                            SOUND_HURT + (gMcSaveData[0].state.companionVariant << SOUND_VARIANT_SHIFT), 0);
    }
}

void _actor800100TickNativeMode(Task* task) {
    GameActor& actor = *gameActorOf(task);
    s16& decisionTimer = actor.companionWork->decisionTimer;
    decisionTimer -= decisionTimer > 0;
    playerActorRunState(_gActor800100NativeStates, actor.state, task);
    _stepAndDrip(actor, task);
    _takeHits(actor, task);
    playerActorTickAnimationState(task);
    playerActorTickChildSlots(task);
    playerActorUpdateFacing(task);
    playerActorStepMovement(task);
    if (gMcSaveData[0].state.companionHp <= 0) {
        companionDie(task);
    }
}

void _actor800100DamageMode(Task* task) {
    const GameActor& actor = *gameActorOf(task);
    playerActorTickAnimationState(task);
    playerActorTickChildSlots(task);
    if (actor.hitRegion != PLAYER_ACTOR_HIT_REGION_STOPPED && actor.statePhase == 1) {
        companionRecoverToIdle(task);
    }
    playerActorUpdateFacing(task);
    playerActorStepMovement(task);
}

constexpr TaskFunc _gActor800100ScriptedStates[] = {
    playerActorScriptedState0,        playerActorTickScriptedAnimation, playerActorMode2State2,
    playerActorTickScriptedAnimation, playerActorTickScriptedMoveTo,    playerActorTickScriptedAnimation,
    playerActorMode2State6,
};

void _actor800100TickScriptedMode(Task* task) {
    playerActorRunState(_gActor800100ScriptedStates, gameActorOf(task)->state, task);
    playerActorUpdateFacing(task);
    if (gMcSaveData[0].state.companionHp <= 0) {
        companionDie(task);
    }
}

/// By GameActorMode.
constexpr TaskFunc _gActor800100ModeHandlers[] = {_actor800100TickNativeMode, _actor800100DamageMode,
                                                  _actor800100TickScriptedMode};

// --- His frame

void _aimBodies(GameActor& actor, const GfxCoord& root) {
    if (const Task* const weapon = actor.equipmentTasks[1]) {
        actor.weaponCollisionCoord = playerActorRoot(weapon);
        gfxRotMatrixX(&actor.weaponCollisionCoord.workm, -1024, 0);
    }
    CompanionWork& mind = *actor.companionWork;
    mind.probe.coord = root;
    if (actor.state == DARRO_SCAN) { // whatever ended it
        gfxRotMatrixY(&mind.probe.coord.workm, mind.scanAngle, 0);
    }
}

void _act(GameActor& actor, Task* task) {
    actor.attackControl.cooldownTicks -= actor.attackControl.cooldownTicks > 0;
    actor.recoveryTicks -= actor.recoveryTicks > 0;
    actor.movementSign = actor.turnSign = 0;
    playerActorRunState(_gActor800100ModeHandlers, actor.mode, task);
    actor.usesPushbackDirection = 0;
}

void _drawShadow(const Task* task) {
    if (task->extra.tmd->flags & TMD_HIDDEN) {
        return;
    }
    GfxCoord& hips = task->extra.tmd->coords[1];
    hips.composeStamp = 0;
    actorRenderComposeCoord(&hips);
    VECTOR3 ground = {hips.workm.t[0], hips.workm.t[1], hips.workm.t[2]};
    if (worldCollisionProjectGroundPoint(&ground, &ground)) {
        effectDrawGroundShadow(&ground, SHADOW_SIZE, gRoomEffectState->groundShadowShade);
    }
}

void _actor800100UpdateMove(Task* task) {
    GameActor& actor = *gameActorOf(task);
    GfxCoord& root = playerActorRoot(task);
    playerActorSettle(task, HEIGHT_STEP_MAX);
    companionStepDown(task);
    _aimBodies(actor, root);
    if (!gSceneCombatState.actorControl && !gPlayerActorStateTickHeld) {
        _act(actor, task);
    }
    tickFace(task);
    playerActorClearContacts(actor);
    worldCollisionClearContacts(&actor.companionWork->probe.contact);
    if (actor.collisionEnableMask & 1) {
        root.coord.t[1] += FLOOR_PROBE_DEPTH;
    }
    root.composeStamp = 0;
    actorRenderComposeCoord(&root);
    playerActorSetMotionDirection(actor, root);
    _drawShadow(task);
}

// --- Coming and going

/// They count his variants where the heroine's count her costumes.
void _takeHands(GameActor& actor, Task* task) {
    const u8 costume = gPlayerStatus.resourceVariant;
    gPlayerStatus.resourceVariant = static_cast<u8>(gMcSaveData[0].state.companionVariant);
    for (s32 hand = 0; hand < 2; hand++) {
        actor.attachmentTasks[hand] = playerActorSpawnAttachment(task, hand, RIG_COMPANION, HANDS_GRIPPING);
    }
    gPlayerStatus.resourceVariant = costume;
}

constexpr TaskMessageEntry _gActor800100MessageTable[] = {
    {ANIMATION_MESSAGE_PLAY, companionPlayScriptedAnimation},
    {GAME_ACTOR_MESSAGE_PLACE, playerActorPlace},
    {1002, companionPlayScriptedAnimation},
    {1003, companionPlayScriptedAnimation},
    {1004, companionPlayScriptedAnimation},
    {ANIMATION_MESSAGE_IS_PLAYING, playerActorIsAnimationPlaying},
    {GAME_ACTOR_MESSAGE_TURN_TO_YAW, companionTurnToYaw},
    {GAME_ACTOR_MESSAGE_CLIMB_STAIRS, companionPlayScriptedAnimation},
    {GAME_ACTOR_MESSAGE_IS_SCRIPTED_MOTION_PENDING, playerActorIsScriptedMotionPending},
    {GAME_ACTOR_MESSAGE_END_SCRIPTED, companionEndScriptedMotion},
    {GAME_ACTOR_MESSAGE_MOVE_TO, companionMoveTo},
    {GAME_ACTOR_MESSAGE_SET_MODEL_DRAW, playerActorSetModelDraw},
    {ANIMATION_MESSAGE_INSTALL_AND_PLAY, companionInstallScriptedAnimation},
    {GAME_ACTOR_MESSAGE_ATTACH_TO_COORD, playerActorAttachToCoord},
    {GAME_ACTOR_MESSAGE_WALK_STEPS, playerActorWalkSteps},
    {ANIMATION_MESSAGE_COPY_BANK_EXTENSION, animationCopyCompanionBankExtension},
    {GAME_ACTOR_MESSAGE_AWAIT_BUTTON_PRESSES, companionAwaitButtonPresses},
    {GAME_ACTOR_MESSAGE_APPLY_DAMAGE, companionApplyDamage},
    {PLAYER_ACTOR_MESSAGE_ENTER_SCRIPTED_PRESENTATION, companionPlayScriptedAnimation},
    {GAME_ACTOR_MESSAGE_RUN_TO, companionPlayScriptedAnimation},
    {GAME_ACTOR_MESSAGE_SET_RUN_MOVEMENT, companionPlayScriptedAnimation},
    {ANIMATION_MESSAGE_SET_RATE, playerActorSetAnimationRate},
    {GAME_ACTOR_MESSAGE_MOVE_BY, companionMoveBy},
    {ANIMATION_MESSAGE_REPLACE_AND_PLAY, companionEndScriptedMotion},
    {PLAYER_ACTOR_MESSAGE_ENTER_SCRIPTED_ATTACK, companionEndScriptedMotion},
    {GAME_ACTOR_MESSAGE_SET_TEXTURE_SEQUENCE, playerActorSetTextureSequence},
    {TASK_MESSAGE_TABLE_END, nullptr},
};

void _actor800100InitTask(Task* task) {
    GameActor& actor = *gameActorOf(task);
    GfxCoord& root = playerActorRoot(task);
    task->state = PLAYER_ACTOR_WORK_RUNS;
    task->msgTable = _gActor800100MessageTable;
    task->exitCallback = playerActorTeardown;
    task->extra.tmd->flags = 0; // made hidden
    gPlayerActorTasks[1] = task;
    root.parent = &gGfxViewCoord;
    root.composeStamp = 0;
    RotMatrix(&actor.rotation, &root.coord);

    actor.animationSlotCount = DARRO_ANIMATION_SLOTS;
    actor.animationRate = ANIMATION_RATE_ONE;
    companionInitNativeAnimation(task);
    playerActorResetChildSlots(task, actor.actionArgument);
    playerActorTickChildSlots(task);
    actor.previousPosition = {root.coord.t[0], root.coord.t[1], root.coord.t[2]};
    playerActorLinkSpheres(task, _gSpheres, DAMAGE_PLAYER_ATTACK_PLAIN);
    actor.collisionEnableMask = 7;
    _takeHands(actor, task);
    companionTakeWeapon(task);
    companionBindCollisionProbe(task, &PROBE_START, PROBE_END);
    companionSetDecisionDelay(task, 60, 127);
}

void _actor800100ScheduleTeardown(Task* task) {
    task->state = PLAYER_ACTOR_WORK_TEARDOWN;
}

constexpr TaskFunc _gActor800100TaskStates[] = {_actor800100InitTask, _actor800100UpdateMove,
                                                _actor800100ScheduleTeardown, playerActorTeardown};

} // namespace

void actor800100Task(Task* task) {
    playerActorRunState(_gActor800100TaskStates, task->state, task);
}
