/*
 * Carries an attack with a firearm from pose to recovery, in steps that the weapons' attack states
 * call. Progress is kept in the GameActor, while the Firearm row is only read. beginFirearm comes
 * first, then awaitFirearmPose until the phase is FIREARM_FIRES. fireRound arms the weapon's body,
 * and resolveShot, in a later call, reads its contacts and disarms it. endFirearm is then called
 * again and again until it finishes the attack; stepBurst does the firing and resolving for
 * bursts.
 */
#include "weapons/shared/firearm.h"

#include "gameplay/effects/effect.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/heroine/player_motion.h"
#include "gameplay/heroine/player_weapon.h"
#include "gameplay/items/equipment.h"
#include "gameplay/sounds/placed_sound.h"
#include "main/saves/savedata.h"

namespace {

constexpr u16 WEAPON_HITS = WORLD_COLLISION_BODY_GRID_ENABLED | WORLD_COLLISION_BODY_PAIR_ENABLED;

/// The clip of the arm that holds the weapon.
bool _weaponIsArmSlotAdvancing(Task* task) {
    // Which part holds the weapon depends on the character being played.
    const s32 arm = gPlayerActorAttachmentParentParts[gMcSaveData[0].state.characterId][1];
    return playerActorIsSlotAdvancingLinearly(task, arm, 0, 0);
}

} // namespace

void beginFirearm(Task* task, const Firearm& firearm) {
    GameActor& actor = *gameActorOf(task);
    actor.mode = GAME_ACTOR_MODE_NORMAL;
    actor.state = PLAYER_ACTOR_NORMAL_ATTACK_STATE;
    actor.turnRateIndex = firearm.tracksTarget ? PLAYER_ACTOR_TURN_AIM : PLAYER_ACTOR_TURN_NONE;
    actor.animationState = PLAYER_ACTOR_ANIMATION_FREE;
    actor.statePhase = FIREARM_AWAITS_POSE;
    actor.attackCancelTicks = firearm.cancelTicks;
    chooseFirearmKey(task, firearm);
    // Has to be read before movementMode is overwritten below. From a standstill the pose is
    // blended in over 1 instead of readyBlend.
    const bool isMoving = actor.turnSign || actor.movementMode != GAME_ACTOR_MOVEMENT_STOPPED;
    playerActorPlayChildSlotsWithBlend(task, PLAYER_ANIMATION_AIM_IDLE, 0, isMoving ? firearm.readyBlend : 1);
    actor.movementMode = GAME_ACTOR_MOVEMENT_STOPPED;
}

void awaitFirearmPose(GameActor& actor) {
    // Without a current record the phase stays as it is, and the next call asks again.
    if (playerActorCurrentRecord(actor)) {
        actor.statePhase = FIREARM_FIRES;
    }
}

// A row with FIREARM_ALTERNATE_PRIMARY sets the flag when the primary button fired and clears it
// for the secondary; FIREARM_ALTERNATE_ALWAYS sets it for both.
void chooseFirearmKey(Task* task, const Firearm& firearm) {
    const bool isPrimary = gameActorOf(task)->attackButton == PLAYER_ACTOR_ATTACK_BUTTON_PRIMARY;
    playerActorSetWeaponAttackFlags(
        task, 0,
        firearm.alternate == FIREARM_ALTERNATE_ALWAYS ||
            firearm.alternate == (isPrimary ? FIREARM_ALTERNATE_PRIMARY : FIREARM_ALTERNATE_SECONDARY));
}

void limitShot(GameActor& actor, bool passesCreatures) {
    u16& flags = actor.collisionBodies[GAME_ACTOR_BODY_WEAPON].flags;
    flags |= WORLD_COLLISION_BODY_CLIP_TO_GRID_CONTACT | WORLD_COLLISION_BODY_SINGLE_CONTACT;
    // Cleared explicitly, as the flags persist from shot to shot and the same weapon may fire both
    // kinds.
    if (passesCreatures) {
        flags &= static_cast<u16>(~WORLD_COLLISION_BODY_SINGLE_CONTACT);
    }
}

void armWeaponBody(GameActor& actor) {
    actor.collisionBodies[GAME_ACTOR_BODY_WEAPON].flags |= WEAPON_HITS;
}

void fireRound(Task* task, const Firearm& firearm) {
    armWeaponBody(*gameActorOf(task));
    spendRound(task, firearm);
}

void spendRound(Task* task, const Firearm& firearm) {
    const GameActor& actor = *gameActorOf(task);
    equipmentConsumeWeaponLoad(heldWeapon(), EQUIPMENT_WEAPON_LOAD_CONSUME_PRIMARY);
    worldCoordPlaySound(&playerActorRoot(task), playerActorLoadedWeaponSound(firearm.shotSound),
                        !firearm.isQuiet);
    if (actor.equipmentTasks[1]) {
        // The load goes into the upper 16 bits of the flash's argument, above the weapon's number.
        const s32 load = firearm.showsLoad ? gPlayerStatus.weaponSlotItem << 16 : 0;
        effectSpawn(firearm.flash, &playerActorRoot(actor.equipmentTasks[1]), load | gPlayerStatus.weapon,
                    nullptr);
    }
}

void resolveShot(Task* task, s32 signalNoise) {
    GameActor& actor = *gameActorOf(task);
    playerActorDisarmWeaponBody(actor);
    GfxCoord impact;
    // `impact` is used only if a contact gave one; a shot that met nothing makes no sound here.
    if (playerActorSpawnWeaponImpact(actor.weaponContacts, &playerActorRoot(task), &impact)) {
        worldCoordPlaySound(&impact, SOUND_BULLET_IMPACT, signalNoise);
    }
}

// Needs the number of rounds in actionValue and 0 in stateTimer. With 3 rounds and an interval of
// 3 it fires in calls 1, 5 and 9, resolves each shot one call later, and returns false in call 10.
bool stepBurst(Task* task, const Firearm& firearm) {
    GameActor& actor = *gameActorOf(task);
    if (actor.actionValue == 0) {
        resolveShot(task);
        return false;
    }
    if (actor.stateTimer > 0) {
        // Compares the value from before the decrement, so this is true only in the call right
        // after a shot.
        if (actor.stateTimer-- == firearm.burstInterval) {
            resolveShot(task);
        }
        return true;
    }
    actor.actionValue--;
    actor.stateTimer = firearm.burstInterval;
    actor.rumblePosted = 0;
    fireRound(task, firearm);
    if (playerActorQueryWeaponLoads(PLAYER_ACTOR_ATTACK_BUTTON_PRIMARY) == 0) {
        // An empty weapon ends the burst early; the next call still resolves the last round.
        actor.actionValue = 0;
    }
    playerActorPlayChildSlotsWithBlend(task, PLAYER_ANIMATION_FIRE, 0, 2);
    return true;
}

FirearmRecovery recoverFirearm(Task* task) {
    GameActor& actor = *gameActorOf(task);
    actor.attackCancelTicks -= actor.attackCancelTicks > 0;
    // Checked first: a clip that has run out counts as recovered even when a button is held.
    if (!_weaponIsArmSlotAdvancing(task)) {
        return FIREARM_RECOVERED;
    }
    return actor.attackCancelTicks == 0 && actor.padHeld & actor.actionPadMask ? FIREARM_CUT_SHORT
                                                                               : FIREARM_RECOVERS;
}

void endFirearm(Task* task, const Firearm& firearm) {
    const FirearmRecovery recovery = recoverFirearm(task);
    if (recovery == FIREARM_RECOVERS || (recovery == FIREARM_CUT_SHORT && firearm.endsWithClip)) {
        return;
    }
    // A cut always brings the cooldown, even for a weapon that is ready after its clip. A row
    // without one leaves cooldownTicks as it was, so a wait set elsewhere, such as the MP5A5's
    // after a battery, goes on.
    if (firearm.cooldown && !(recovery == FIREARM_RECOVERED && firearm.isReadyAfterClip)) {
        gameActorOf(task)->attackControl.cooldownTicks = firearm.cooldown;
    }
    playerActorFinishWeaponAttack(task);
}
