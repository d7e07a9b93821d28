// A companion comes into a room with the heroine, holds his weapon, and takes hits.
#include "gameplay/heroine/companion.h"

#include "darro/darro_clips.h"
#include "gameplay/areas/room_start.h"
#include "gameplay/combat/damage.h"
#include "gameplay/effects/effect.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/heroine/player_hits.h"
#include "gameplay/heroine/player_weapon.h"
#include "gameplay/heroine/soldier_weapons.h"
#include "main/memory/mem.h"
#include "main/saves/savedata.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "main/tasks/task_banks.h"

#include <algorithm>

extern AnimationSet *gActor800200CompanionAnimationBank[], *gActor800300CompanionAnimationBank[];

const u16 gCompanionAnimationBankBases[4] = {1, 6, 7, 0};
// The soldier's five variants take 1 to 5, of which the first two share a bank; 6 and 7 belong to
// the others. Index 0 has none.
constinit AnimationSet** gCompanionAnimationBanks[COMPANION_ANIMATION_BANKS] = {
    nullptr,
    gDarro800101DarroCalderAnimationBank,
    gDarro800101DarroCalderAnimationBank,
    gDarro800102CompanionAnimationBank,
    gDarro800103DarroCalderAnimationBank,
    gDarro800104DarroCalderAnimationBank,
    gActor800200CompanionAnimationBank,
    gActor800300CompanionAnimationBank,
};

namespace {

constexpr s32 BLEND_FRAMES = 4, HIT_BLEND_FRAMES = 3;

// One allocation for both, so they live and end together. The actor comes first, which makes
// task->work the address of the block too.
struct CompanionBlock {
    GameActor actor;
    CompanionWork companion;
};

struct Arms {
    s32 weapon; // as PlayerStatus::weapon counts them
    s32 attackRow;
    u8 rounds;
};

Arms _arms() {
    const McSaveState& state = gMcSaveData[0].state;
    const s8 variant = state.companionVariant;
    // The variant comes from the save and indexes three tables, so it is checked first. Anyone but
    // a soldier with a valid variant gets zeros: no weapon, no rounds.
    if (state.companionType != COMPANION_SOLDIER || variant < 0 || variant >= COMPANION_SOLDIER_VARIANTS) {
        return {};
    }
    return {gActor800100WeaponIdsByResourceVariant[variant], gActor800100AttackRowsByResourceVariant[variant],
            gActor800100AttackAllowancesByResourceVariant[variant]};
}

/// However he ends, nobody finds him any more.
void _forget(Task* task) {
    GameActor& actor = *gameActorOf(task);
    // The bodies lie in the block that ends with the task; one left in a collision list would
    // point to freed memory.
    for (WorldCollisionBody& body : actor.collisionBodies) {
        worldCollisionUnlinkBody(&body);
    }
    worldCollisionUnlinkBody(&actor.companionWork->probe.body);
    // Both places are cleared only if they still name this task, since a successor may already
    // stand there.
    if (gPlayerActorTasks[1] == task) {
        gPlayerActorTasks[1] = nullptr;
    }
    if (gameGetTaskSlot(GAME_TASK_SLOT_COMPANION) == task) {
        gameSetTaskSlot(nullptr, GAME_TASK_SLOT_COMPANION);
    }
}

void _exit(Task*& held) {
    if (Task* const task = held) {
        // The holder is emptied before the exit runs, so nothing called on the way finds a task
        // that is ending.
        held = nullptr;
        taskCallExit(task);
    }
}

} // namespace

// --- Who comes

Task* companionSpawnActor(const ActorSpawnTransform* spawnTransform, u16 companionType, s32 scheduleIndex,
                          ActorSpawnOptions* options) {
    // Soldiers have a row for each variant. The others follow by type: the dog takes
    // PLAYER_TASK_BRASK itself, the girl the row after it.
    const s32 row = companionType == COMPANION_SOLDIER
                        ? PLAYER_TASK_DARRO + gMcSaveData[0].state.companionVariant
                        : PLAYER_TASK_BRASK + companionType - s32{COMPANION_DOG};
    const TaskDesc* const desc =
        row < PLAYER_TASK_COUNT ? taskGetDesc(TASK_BANK_PLAYER, static_cast<u32>(row)) : nullptr;
    if (!desc || !desc->callback || !desc->data.model) {
        return nullptr; // nobody has this number
    }
    Task* const task = taskSpawn(TASK_BANK_PLAYER, row, scheduleIndex, options);
    if (!task) {
        return nullptr;
    }
    auto* const block = static_cast<CompanionBlock*>(memCalloc(sizeof(CompanionBlock), false));
    if (!block) {
        // _forget() isn't installed yet, and must not be: it reads the work, which this task
        // doesn't have.
        taskKill(task);
        return nullptr;
    }
    GameActor& actor = block->actor;
    actor.companionWork = &block->companion;
    task->work = &actor;
    // Set only once the work and companionWork are in place, as _forget() goes through both.
    task->release = _forget;
    gameSetTaskSlot(task, GAME_TASK_SLOT_COMPANION);
    companionRelocateModelTextures(task);
    // The options are read without a test, so the caller has to pass some.
    actor.actionArgument = options->initialAnimationId;
    actor.rotation.vy = static_cast<s16>(spawnTransform->yaw);
    s32* const place = playerActorRoot(task).coord.t;
    place[0] = spawnTransform->x;
    place[1] = spawnTransform->y;
    place[2] = spawnTransform->z;
    return task;
}

void companionLeave() {
    if (Task* const companion = gameGetTaskSlot(GAME_TASK_SLOT_COMPANION)) {
        taskCallExit(companion);
        gameSetTaskSlot(nullptr, GAME_TASK_SLOT_COMPANION);
    }
}

// Picks the bank before the context is set up. An index outside the table gives a null bank, with
// which he stands still.
void companionInitNativeAnimation(Task* task) {
    GameActor& actor = *gameActorOf(task);
    s32 index;
    companionWriteAnimationBankIndex(&index);
    actor.animationBankIndex = static_cast<u16>(index);
    actor.animationSets = companionAnimationBank(index);
    playerActorInitAnimationContext(task);
}

// Wipes movement, turning and the state machine along with the pose, so whatever he was doing ends
// here. Recovery, restored equipment and removed equipment all come back through it.
void companionEnterIdle(Task* task, s16 resetAnimation) {
    GameActor& actor = *gameActorOf(task);
    playerActorClearPendingHit(task); // else it would hurt him again
    actor.idleTicks = actor.actionValue = 0;
    actor.movementSign = actor.turnSign = 0;
    actor.mode = GAME_ACTOR_MODE_NORMAL;
    actor.state = 0;
    actor.movementMode = GAME_ACTOR_MOVEMENT_STOPPED;
    actor.turnRateIndex = 0;
    actor.animationState = PLAYER_ACTOR_ANIMATION_FREE;
    actor.statePhase = 0;
    if (resetAnimation) {
        playerActorResetChildSlots(task, PLAYER_ANIMATION_IDLE);
    } else {
        playerActorPlayChildSlotsWithBlend(task, PLAYER_ANIMATION_IDLE, 0, BLEND_FRAMES);
    }
}

void companionStepDown(Task* task) {
    constexpr s32 STEP_MAX = 128; // as the heroine
    const GameActor& actor = *gameActorOf(task);
    const WorldCollisionContact& floor = actor.collisionContacts[0];
    // All the bits of the floor mask have to be set in the key; a contact that shares only some of
    // them isn't a floor.
    const bool stands = floor.flags & WORLD_COLLISION_CONTACT_USED &&
                        (floor.key & WORLD_COLLISION_CONTACT_FLOOR) == WORLD_COLLISION_CONTACT_FLOOR;
    GfxCoord& root = playerActorRoot(task);
    GfxCoord ground;
    // Left alone when he already stands, when his collision is switched off, or when no ground is
    // found below him.
    if (stands || !(actor.collisionEnableMask & 1) || worldCollisionProjectGroundCoord(&root, &ground) != 1) {
        return;
    }
    // y grows downwards, so the clamp lets him sink but not rise. With the floor 300 below, three
    // calls take him 128, 128 and 44.
    root.coord.t[1] += std::clamp(ground.coord.t[1] - root.coord.t[1], 0, STEP_MAX);
    root.composeStamp = 0;
    // Composed at once, so that what runs later in this frame sees him at the new height.
    actorRenderComposeCoord(&root);
}

// --- What he holds

s32 companionWeapon() {
    return _arms().weapon;
}

u8 companionRounds() {
    return _arms().rounds;
}

void companionTakeWeapon(Task* task) {
    GameActor& actor = *gameActorOf(task);
    if (!actor.attachmentTasks[1]) {
        return;
    }
    const McSaveState& state = gMcSaveData[0].state;
    const Arms arms = _arms();
    // The old model goes first, so taking a weapon twice doesn't leave two in his hand.
    _exit(actor.equipmentTasks[1]);
    Task* const weapon = playerActorSpawnWeaponModel(actor.attachmentTasks[1], state.companionType + 1,
                                                     state.companionVariant, 0);
    actor.equipmentTasks[1] = weapon;
    // Without a model the collision and the rounds stay as they were.
    if (!weapon) {
        return;
    }
    playerActorInitWeaponCollision(task, arms.weapon, arms.attackRow);
    actor.collisionBodies[GAME_ACTOR_BODY_WEAPON].key |= DAMAGE_PLAYER_ATTACK_PLAIN;
    actor.companionWork->activity.combat.attacksRemaining = arms.rounds;
    // The rest is the Pyke's flame alone. One that already burns is kept, and no second is lit.
    if (arms.weapon != PLAYER_ACTOR_WEAPON_PYKE || actor.weaponEffectTask) {
        return;
    }
    if (const EffectWork* const flame = effectSpawn(EFFECT_COMPANION_WEAPON_FLARE | EFFECT_WITHOUT_LIMIT,
                                                    &playerActorRoot(weapon), arms.weapon, nullptr)) {
        actor.weaponEffectTask = flame->task;
        taskReparent(task, flame->task);
        playerActorResetWeaponAttack(task, arms.weapon);
    }
}

void companionRemoveEquipment(Task* task) {
    GameActor& actor = *gameActorOf(task);
    if (actor.equipmentTasks[1]) {
        _exit(actor.equipmentTasks[1]);
        companionInitNativeAnimation(task);
        // The clip is reset without a blend here; companionEnterIdle() then clears the state
        // around it.
        playerActorResetChildSlots(task, PLAYER_ANIMATION_IDLE);
        companionEnterIdle(task, 0);
    }
    // Outside the condition, so a flame goes out even when no weapon model is left.
    _exit(actor.weaponEffectTask);
}

// Arms him, then picks the bank and starts the idle clip without a blend. Returns his weapon, or
// null if nobody is there or no model could be spawned.
Task* companionRestoreEquipment() {
    Task* const task = gameGetTaskSlot(GAME_TASK_SLOT_COMPANION);
    if (!task || !task->work) {
        return nullptr;
    }
    GameActor& actor = *gameActorOf(task);
    companionTakeWeapon(task);
    companionInitNativeAnimation(task);
    companionEnterIdle(task, 1);
    actor.pendingCollisionUpdates = PLAYER_ACTOR_WORLD_COLLISION_ENABLE;
    return actor.equipmentTasks[1];
}

// --- Hits

void companionEnterDamageReaction(Task* task) {
    GameActor& actor = *gameActorOf(task);
    McSaveState& state = gMcSaveData[0].state;
    actor.mode = GAME_ACTOR_MODE_DAMAGE;
    actor.state = 0; // what he did is over
    actor.movementMode = GAME_ACTOR_MOVEMENT_STOPPED;
    actor.turnRateIndex = 0;
    actor.animationState = PLAYER_ACTOR_ANIMATION_HIT;
    actor.statePhase = actor.stateAux = 0;
    actor.movementSign = actor.turnSign = 0;
    // Only the soldier pays with hit points; the dog and the girl go through the same reaction
    // unharmed.
    if (!state.cheatMode && state.companionType == COMPANION_SOLDIER) {
        state.companionHp = static_cast<s16>(state.companionHp - actor.pendingDamage);
        // During an event a deadly blow leaves him 1: 10 points less 25 would be -15 and become 1.
        // Outside an event the value stays at or below 0.
        if (state.companionHp <= 0 && gGameSession->eventState) {
            state.companionHp = 1; // the scene still needs him
        }
    }
    // The blow interrupts his own attack, so his weapon's body must not go on hitting while he
    // reels.
    playerActorDisarmWeaponBody(actor);
    if (actor.aimTrackingState == GAME_ACTOR_AIM_TRACKING_TARGET) {
        // Aim that follows a target is let to decay; the other tracking states are kept.
        actor.aimTrackingState = GAME_ACTOR_AIM_TRACKING_DECAY;
    }
    playerActorResetWeaponAttack(task, companionWeapon());
    playerActorPlayChildSlotsWithBlend(task,
                                       actor.hitRegion == PLAYER_ACTOR_HIT_REGION_PART4
                                           ? PLAYER_ANIMATION_HIT_HIGH
                                           : PLAYER_ANIMATION_HIT_LOW,
                                       0, HIT_BLEND_FRAMES);
}

// Takes the damage of an attack straight from his points, without a reaction and without the 1
// that an event leaves him in companionEnterDamageReaction(). Answers 1 if it killed him, else 0.
s32 companionApplyDamage(Task*, s32, TaskMessageWord attackKey, TaskMessageWord) {
    McSaveState& state = gMcSaveData[0].state;
    if (state.cheatMode) {
        return 0;
    }
    state.companionHp = static_cast<s16>(state.companionHp -
                                         damageComputeReceived(static_cast<s32>(attackKey), 0, nullptr, 1));
    if (state.companionHp > 0) {
        return 0;
    }
    // With his points gone, the scene's actors are told to release their hold, before the caller
    // learns of his death.
    taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_SCENE), SCENE_MESSAGE_BROADCAST_TO_ACTORS, 0,
                        ACTOR_MESSAGE_RELEASE_HOLD);
    return 1;
}

void companionRecoverToIdle(Task* task) {
    // The recovery time is set before he stands again; companionEnterIdle() doesn't touch it.
    gameActorOf(task)->recoveryTicks = PLAYER_ACTOR_HIT_RECOVERY_TICKS;
    companionEnterIdle(task, 0);
}

// May be called again for one who is already down. The first call starts the fall and lets it
// play; a later one starts it anew and runs up to 300 frames of it at once, so he is seen lying
// and not falling twice.
void companionDie(Task* task) {
    constexpr s32 FALL_FRAMES_MAX = 300;
    GameActor& actor = *gameActorOf(task);
    actor.targetNode = nullptr;      // its mark may be the heroine's
    actor.scriptedMotionPending = 0; // who waits for his arrival goes on
    companionInitNativeAnimation(task);
    playerActorEnterStoppedPose(task, 0);
    bool& hasFallen = actor.companionWork->hasFallen;
    for (s32 frame = 0; hasFallen && frame < FALL_FRAMES_MAX; frame++) {
        playerActorTickChildSlots(task); // whoever led him finds him lying as before
    }
    // Set after the loop: set before it, the first fall would be skipped as well.
    hasFallen = true;
}

s32 companionGetHealthBand() {
    const McSaveState& state = gMcSaveData[0].state;
    // The bounds are strict and round down. Of 100 points, 51 and more are above half, 26 to 50
    // above a quarter, and 25 or less the last band, which also takes 0 and below.
    return state.companionHp > state.companionHpMax >> 1   ? COMPANION_HEALTH_BAND_ABOVE_HALF
           : state.companionHp > state.companionHpMax >> 2 ? COMPANION_HEALTH_BAND_ABOVE_QUARTER
                                                           : COMPANION_HEALTH_BAND_AT_MOST_QUARTER;
}
