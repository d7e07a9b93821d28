/*
 * Shares one attack cycle between a rifle and what hangs below it. Both buttons ready the rifle
 * and wait for its pose; then the second hands over to the add-on's begin and work callbacks,
 * while the first fires a burst through stepBurst(). The two ways meet again in ADD_ON_RECOVERS.
 * They use the same weapon body, so the rifle aims it anew before its burst.
 */
#include "weapons/shared/rifle_addon.h"

#include "gameplay/effects/effect_ids.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/items/equipment.h"
#include "gameplay/sounds/placed_sound.h"

namespace {

constexpr Firearm _gRifle = {
    .flash = EFFECT_RIFLE_MUZZLE_FLASH,
    .readyBlend = 8,
    .cancelTicks = 9,
    .cooldown = 12,
    .burstInterval = 3,
    .alternate = FIREARM_ALTERNATE_PRIMARY,
};
constexpr s16 BURST_ROUNDS = 3, RIFLE_RADIUS = 256;

void _aim(GameActor& actor, s32 attack, s32 reach, s16 radius) {
    actor.collisionBodies[GAME_ACTOR_BODY_WEAPON].key = weaponAttackKey(gPlayerStatus.weapon, attack);
    WorldCollisionCapsule& line = actor.weaponShape;
    // ends[1] is the near end: from a vz of 100, a reach of 2000 puts the far end at 2100.
    line.ends[0].vz = static_cast<s16>(line.ends[1].vz + reach);
    line.end0Radius = line.end1Radius = radius;
}

/// The last attack may have been the add-on's: the rifle hits along a line of its own.
void _beginBurst(GameActor& actor, Task* task) {
    actor.statePhase = ADD_ON_RIFLE_FIRES;
    actor.stateTimer = 0;
    actor.actionValue = BURST_ROUNDS;
    _aim(actor, gPlayerStatus.weaponSlotItem, gPlayerActorWeaponReaches[gPlayerStatus.weapon], RIFLE_RADIUS);
    limitShot(actor);
    chooseFirearmKey(task, _gRifle);
}

} // namespace

void addOnAttack(Task* task, const RifleAddOn& addOn) {
    GameActor& actor = *gameActorOf(task);
    switch (actor.statePhase) {
    case FIREARM_READIES:
        beginFirearm(task, _gRifle);
        break;
    case FIREARM_AWAITS_POSE:
        awaitFirearmPose(actor);
        break;
    case FIREARM_FIRES:
        actor.rumblePosted = 0;
        if (actor.attackButton == PLAYER_ACTOR_ATTACK_BUTTON_SECONDARY) {
            // Set before begin(), which can therefore choose another phase itself. If it doesn't,
            // work() runs from the next frame on and must not be null.
            actor.statePhase = ADD_ON_WORKS;
            addOn.begin(task);
            break;
        }
        _beginBurst(actor, task);
        // The burst starts in this same frame, with stateTimer at 0.
        [[fallthrough]];
    case ADD_ON_RIFLE_FIRES:
        if (!stepBurst(task, _gRifle)) {
            actor.statePhase = ADD_ON_RECOVERS;
        }
        break;
    case ADD_ON_RECOVERS:
        endFirearm(task, _gRifle);
        break;
    default:
        addOn.work(task);
        break;
    }
}

void aimAddOn(GameActor& actor, WeaponAttack attack, s32 reach, s16 radius) {
    _aim(actor, attack, reach, radius);
    // This lasts until _beginBurst() limits the shot to the first creature again.
    limitShot(actor, true);
}

void spendCharge(Task* task, s32 sound, s32 blendFrames) {
    equipmentConsumeWeaponLoad(heldWeapon(), EQUIPMENT_WEAPON_LOAD_CONSUME_SECONDARY);
    worldCoordPlaySound(&playerActorRoot(task), playerActorLoadedWeaponSound(sound), 1);
    playerActorPlayChildSlotsWithBlend(task, PLAYER_ANIMATION_SECOND_FIRE, 0, blendFrames);
}

bool isAddOnCharged() {
    return playerActorQueryWeaponLoads(PLAYER_ACTOR_ATTACK_BUTTON_SECONDARY) != 0;
}
