/*
 * Fires either barrel of a weapon that has two, and draws the flash of the battery's. Both kinds
 * of shot first write key, far radius and contact limits into the weapon's body. A bullet then
 * takes the common way through fireRound, while a battery arms the body itself, spends the
 * secondary load and spawns its flash. The body stays armed until the calling attack state disarms
 * it; the flash lives on as a task of its own.
 */
#include "weapons/shared/battery_shot.h"

#include "gameplay/combat/damage_tables.h"
#include "gameplay/effects/effect_motion.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/items/equipment.h"
#include "gameplay/sounds/placed_sound.h"
#include "main/memory/random.h"
#include "main/tasks/task.h"
#include "weapons/shared/spiked_flash.h"
#include "weapons/shared/weapon_glow.h"

namespace {

constexpr s16 BATTERY_RADIUS = 3072; // at the far end

void _load(Task* task, const Firearm& firearm, s32 attack, s16 farRadius) {
    GameActor& actor = *gameActorOf(task);
    actor.collisionBodies[GAME_ACTOR_BODY_WEAPON].key = weaponAttackKey(gPlayerStatus.weapon, attack);
    // The shape outlasts the shot, so each shot sets it: a bullet passes the near end's radius and
    // so undoes the 3072 of a battery before it.
    actor.weaponShape.end0Radius = farRadius;
    limitShot(actor, attack == WEAPON_ATTACK_BATTERY_SHOT);
    chooseFirearmKey(task, firearm);
}

// --- The flash of a battery

constexpr s16 FLASH_FRAMES = 7, FLASH_BRIGHTNESS = 192;
constexpr s32 FLASH_LIGHT_FRAMES = 4, FLASH_SPIKES = 4, FLASH_DEPTH_MIN = 17;

/// Its spikes' angles, in what other effects use for their speed.
s16* _spikesOf(EffectWork& work) {
    return &work.move.vx;
}

void _beginFlash(Task* task, EffectWork& work, const SVECTOR& muzzle) {
    lightSpikedFlash(effectCoordOf(task), FLASH_LIGHT_FRAMES);
    work.pos = muzzle;
    effectStayWithParent(task, false);
    work.period = FLASH_BRIGHTNESS;
    // Gives 1536 to 2559, so no two flashes need be the same size.
    work.scale = static_cast<s16>(1536 + (randomNext() & 0x3FF));
    work.angle = randomAngle();
    for (s32 i = 0; i < FLASH_SPIKES; i++) {
        _spikesOf(work)[i] = drawSpikeAngle(i);
    }
}

void _flash(Task* task, const SVECTOR& muzzle) {
    if (gRoomEffectState->effectControl > ROOM_EFFECT_CONTROL_PAUSED) {
        return; // as with other shots, its light must go out
    }
    EffectWork& work = *effectWorkOf(task);
    work.age++;
    if (task->state == 0) {
        task->state = 1;
        _beginFlash(task, work, muzzle);
    } else {
        // Size and brightness halve in each frame after the first: 192, 96, 48 and so on, down to
        // 3 in the seventh.
        work.scale /= 2;
        work.period /= 2;
        effectRecompose(effectCoordOf(task));
    }
    drawSpikedFlash(effectCoordOf(task), work,
                    {.spikes = _spikesOf(work),
                     .spikeCount = FLASH_SPIKES,
                     .reach = 4096 * 3 / 8,
                     .depthMin = FLASH_DEPTH_MIN,
                     .depthShift = -1});
    dimSpikedFlash();
    // Tested after drawing, so the seventh frame is still seen.
    if (work.age >= FLASH_FRAMES) {
        effectKillTask(&work, task);
    }
}

} // namespace

void fireBullet(Task* task, const Firearm& firearm) {
    _load(task, firearm, gPlayerStatus.weaponSlotItem, gameActorOf(task)->weaponShape.end1Radius);
    fireRound(task, firearm);
}

void fireBattery(Task* task, const Firearm& firearm) {
    GameActor& actor = *gameActorOf(task);
    _load(task, firearm, WEAPON_ATTACK_BATTERY_SHOT, BATTERY_RADIUS);
    // Needed because a battery doesn't go through fireRound, which would spend one of the primary
    // rounds.
    armWeaponBody(actor);
    equipmentConsumeWeaponLoad(heldWeapon(), EQUIPMENT_WEAPON_LOAD_CONSUME_SECONDARY);
    playerActorPlayWeaponSound(task, WEAPON_SOUND_SECOND_SHOT);
    spawnOnWeapon(actor.equipmentTasks[1], firearm.flash, gPlayerStatus.weapon);
}

void p229MuzzleFlashTask(Task* task) {
    _flash(task, {0, 320, 32, 0});
}

void mp5a5MuzzleFlashTask(Task* task) {
    _flash(task, {0, 576, 64, 0});
}
