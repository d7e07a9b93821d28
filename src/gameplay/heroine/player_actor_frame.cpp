// The heroine's frame before anything collides: what the pad or a script makes of her, and where she wants to
// go.
#include "gameplay/combat/combat.h"
#include "gameplay/heroine/field_controls.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/heroine/player_actor_states.h"
#include "gameplay/heroine/player_hits.h"
#include "gameplay/heroine/player_motion.h"
#include "gameplay/heroine/player_script.h"
#include "gameplay/heroine/player_state.h"
#include "gameplay/heroine/player_status.h"
#include "gameplay/heroine/player_target.h"
#include "gameplay/heroine/player_weapon.h"
#include "main/models/gfx.h"
#include "main/pads/pad.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"

namespace {

/// She sinks so far into what she stands on; the floor lifts her again. Without a floor she falls.
constexpr s32 FLOOR_PROBE_DEPTH = 128;

constexpr s32 AIM_YAW_STEP = 32, AIM_YAW_LIMIT = 416, AIM_YAW_DECAY = 64;

// Indexed by actor.state in normal mode, so the rows must keep the numbering of the states.
constexpr TaskFunc _gPlayerActorNormalStateHandlers[] = {
    _playerActorNormalState0, _playerActorNormalState1, _playerActorNormalState2, _playerActorUpdateAimExit,
    _playerActorNormalState4, _playerActorNormalState5, _playerActorNormalState6, _playerActorUpdateParalysis,
};

// Indexed by actor.state too, but in scripted mode: the same number means another state here than
// in the table above.
constexpr TaskFunc _gPlayerActorScriptedStateHandlers[] = {
    playerActorScriptedState0,      playerActorTickScriptedAnimation,
    playerActorMode2State2,         _playerActorTickScriptedStairClimb,
    playerActorTickScriptedMoveTo,  _playerActorTickScriptedWalkSteps,
    playerActorMode2State6,         _playerActorTickScriptedPresentation,
    _playerActorTickScriptedRunTo,  _playerActorScriptedState9,
    _playerActorTickScriptedAttack, _playerActorTickScriptedItemUse,
};

// Indexed by hitRegion instead of state. What she was doing before the hit can so stay in state,
// where playerActorResumeAfterHit looks to choose between walking and aiming.
constexpr TaskFunc _gPlayerActorDamageHitRegionHandlers[] = {
    _playerActorTickDamageReaction, _playerActorTickDamageReaction, _playerActorTickDamageReaction,
    taskNoopCallback, // she lies there
};

// With both buttons held the negative one wins: left over right, back over ahead.
s8 _sign(u16 held, u16 negative, u16 positive) {
    return held & negative ? -1 : held & positive ? 1 : 0;
}

// Disabled input clears only the two signs. padHeld stays as it is, so _turnHead, which reads it
// directly, still follows left and right.
void _readSigns(GameActor& actor) {
    const u16 held = actor.movementInputDisabled ? 0 : actor.padHeld;
    actor.movementSign = _sign(held, PAD_DOWN, PAD_UP);
    actor.turnSign = _sign(held, PAD_LEFT, PAD_RIGHT);
}

void _playerActorTickNormal(Task* task) {
    GameActor& actor = *gameActorOf(task);
    // Confusion adds directions to padHeld, so it has to run before _readSigns makes signs of
    // them.
    if (gPlayerStatus.statusFlags & PLAYER_STATUS_CONFUSION) {
        playerActorApplyConfusionInput(task);
    }
    _readSigns(actor);
    s16 yaw = 0;
    const bool isLed = cyFieldPrepareMovement(task, &yaw);
    playerActorEnterParalysis(task);
    playerActorRunState(_gPlayerActorNormalStateHandlers, actor.state, task);
    playerStateTickStatusEffects(task);
    // Works on the contacts of the last collision pass, which playerActorUpdateMove clears only
    // after this tick. A hit changes the mode at once, but the rest of this function still runs;
    // the damage handlers take over on the next frame.
    playerActorCheckContactDamage(task);
    playerActorTickAnimationState(task);
    playerActorTickChildSlots(task);
    if (isLed) {
        cyFieldApplyFacing(task, yaw);
    }
    playerActorUpdateFacing(task);
    playerActorStepMovement(task);
    // Tested last, so that health lost earlier in this tick ends her in the same frame. The
    // stopped pose leaves normal mode and so isn't entered again from here.
    if (gPlayerStatus.hp <= 0) {
        playerActorEnterStoppedPose(task, 4);
    }
}

// Looks for no contact damage, so a second hit isn't taken while she still reacts to the first.
void _playerActorTickDamage(Task* task) {
    playerActorRunState(_gPlayerActorDamageHitRegionHandlers, gameActorOf(task)->hitRegion, task);
    playerActorTickAnimationState(task);
    playerActorTickChildSlots(task);
    playerActorUpdateFacing(task);
    playerActorStepMovement(task);
}

void _playerActorTickScripted(Task* task) {
    GameActor& actor = *gameActorOf(task);
    playerActorRunState(_gPlayerActorScriptedStateHandlers, actor.state, task);
    playerActorUpdateFacing(task);
    // A scripted attack is left to run even without health; she goes down once the script has her
    // in another state.
    if (gPlayerStatus.hp <= 0 && actor.state != PLAYER_ACTOR_SCRIPTED_ATTACK_STATE) {
        playerActorSelectWeaponBank(actor);
        playerActorInitAnimationContext(task);
        playerActorEnterStoppedPose(task, 4);
    }
}

constexpr TaskFunc _gPlayerActorModeHandlers[] = {_playerActorTickNormal, _playerActorTickDamage,
                                                  _playerActorTickScripted};

// The old values must be kept before the new ones are read, since presses and releases are the
// difference: with up held before, and up and cross now, padPressed is cross alone and padReleased
// is 0.
void _readPad(GameActor& actor) {
    actor.previousMovementSign = actor.movementSign;
    actor.previousTurnSign = actor.turnSign;
    actor.previousRunButtonHeld = actor.runButtonHeld;
    actor.previousPadHeld = actor.padHeld;
    actor.padHeld = gGameSession->padHeld;
    actor.padPressed = static_cast<u16>(actor.padHeld & ~actor.previousPadHeld);
    actor.padReleased = static_cast<u16>(actor.previousPadHeld & ~actor.padHeld);
    actor.runButtonHeld = (actor.padHeld & PAD_CROSS) != 0;
}

/// She looks where she turns.
void _turnHead(GameActor& actor) {
    s32 yaw = actor.aimYaw;
    const s8 side = _sign(actor.padHeld, PAD_LEFT, PAD_RIGHT);
    if (actor.mode == GAME_ACTOR_MODE_NORMAL && side) {
        const s32 next = yaw + side * AIM_YAW_STEP;
        // A step beyond the limit is dropped, not cut to fit. The limit is thirteen steps, so
        // counting from 0 she reaches it exactly.
        yaw = next >= -AIM_YAW_LIMIT && next <= AIM_YAW_LIMIT ? next : yaw;
    } else {
        // An eighth of at most 416 is 52, less than 64, so she looks ahead again in even steps:
        // 416, 352, 288, 224, 160, 96, then 32, which the next line makes 0 in the same frame.
        yaw = playerActorRelax(yaw, yaw >> 3, AIM_YAW_DECAY);
        yaw = yaw >= -AIM_YAW_DECAY && yaw <= AIM_YAW_DECAY ? 0 : yaw;
    }
    actor.aimYaw = static_cast<s16>(yaw);
}

void _tickState(GameActor& actor, Task* task) {
    const bool canInteract =
        actor.mode == GAME_ACTOR_MODE_NORMAL &&
        (actor.state == PLAYER_ACTOR_NORMAL_LOCOMOTION_STATE || actor.state == PLAYER_ACTOR_NORMAL_AIM_STATE);
    gPlayerStatus.interactionPressed = canInteract && actor.padPressed & PAD_CIRCLE;
    actor.attackControl.cooldownTicks -= actor.attackControl.cooldownTicks > 0;
    // Whoever stands still in the middle of a blow mustn't strike her with it again and again.
    if (gSceneCombatState.actorControl != SCENE_COMBAT_ACTORS_PAUSED) {
        actor.recoveryTicks -= actor.recoveryTicks > 0;
    }
    // Cleared ahead of the tick because _pushOut may set it during the tick;
    // playerActorSetMotionDirection reads it later in the same frame.
    actor.usesPushbackDirection = 0;
    playerActorRunState(_gPlayerActorModeHandlers, actor.mode, task);
    task->extra.tmd->coords[4].composeStamp = 0;
    _turnHead(actor);
    playerActorTickFaceTextures(task);
}

// Turns a copy of the weapon's coordinate, so the weapon's own matrix is left as it is; that
// matrix must be composed before. -1024 is a quarter turn, which lays the capsule's z axis along
// the barrel's y axis, and -32 is a little under three degrees.
void _aimWeaponCollision(GameActor& actor) {
    actor.weaponCollisionCoord = playerActorRoot(actor.equipmentTasks[1]);
    if (gPlayerStatus.weapon != PLAYER_ACTOR_WEAPON_GUNBLADE) {
        gfxRotMatrixX(&actor.weaponCollisionCoord.workm, -1024, 0);
        gfxRotMatrixY(&actor.weaponCollisionCoord.workm, -32, 0);
    }
}

} // namespace

void playerActorClearContacts(GameActor& actor) {
    worldCollisionClearContacts(actor.collisionContacts);
    if (actor.equipmentTasks[1]) {
        worldCollisionClearContacts(actor.weaponContacts);
    }
}

// root.workm has to be composed before this. Without a pushback the direction is her z axis times
// movementSign: reversed when she walks backwards, a zero vector when she stands.
void playerActorSetMotionDirection(GameActor& actor, const GfxCoord& root) {
    SVECTOR direction;
    if (actor.usesPushbackDirection) {
        const VECTOR& away = actor.pushbackDirection;
        direction = shortVector(away.vx, away.vy, away.vz);
    } else {
        gfxReadMatrixZAxis(&root.workm, &direction);
        direction.vx = static_cast<s16>(direction.vx * actor.movementSign);
        direction.vy = static_cast<s16>(direction.vy * actor.movementSign);
        direction.vz = static_cast<s16>(direction.vz * actor.movementSign);
    }
    for (WorldCollisionMotionContext& context : actor.collisionMotionContexts) {
        context.motionDirection = direction;
    }
}

// `eighth` must have the sign of `value`. With a step of 64, 800 and its eighth of 100 give 700,
// 416 and 52 give 352, and 40 gives 0 instead of passing it.
s32 playerActorRelax(s32 value, s32 eighth, s32 step) {
    if (eighth >= step || eighth <= -step) {
        return value - eighth;
    }
    return value > step ? value - step : value < -step ? value + step : 0;
}

void playerActorUpdateMove() {
    Task* const task = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
    if (!task || task->state != PLAYER_ACTOR_WORK_RUNS) {
        return;
    }
    GameActor& actor = *gameActorOf(task);
    GfxCoord& root = playerActorRoot(task);
    _readPad(actor);
    gSceneCombatState.signals.parts.actionFlags = 0;
    // The pad is read even while the tick is held, so a button pressed meanwhile and kept down is
    // no new press when the tick resumes.
    if (!gPlayerActorStateTickHeld) {
        _tickState(actor, task);
    }
    moveBy(root.coord, actor.pendingDisplacement);
    actor.pendingDisplacement = {};
    playerActorClearContacts(actor);
    if (actor.equipmentTasks[1]) {
        // She sinks only to feel for the floor; her line of fire stays at the height at which she aims.
        actorRenderComposeCoord(&playerActorRoot(actor.equipmentTasks[1]));
    }
    if (actor.collisionEnableMask & 1) {
        root.coord.t[1] += FLOOR_PROBE_DEPTH;
    }
    gPlayerActorAwaitsPushback = true;
    // She has been moved, so her matrix is out of date. It is composed anew before the motion
    // direction is read from its z axis.
    root.composeStamp = 0;
    actorRenderComposeCoord(&root);
    playerActorSetMotionDirection(actor, root);
    if (actor.equipmentTasks[1]) {
        _aimWeaponCollision(actor);
    }
}
