// The P229, a pistol; the second button fires a battery.
#include "gameplay/effects/effect_ids.h"
#include "gameplay/heroine/player_actor.h"
#include "port/assets/asset_rows.h"
#include "weapons/shared/battery_shot.h"

CY_MODEL("p229", gP229WeaponModel, 1);

namespace {

constexpr Firearm _gBullet = {
    .flash = EFFECT_HANDGUN_MUZZLE_FLASH,
    .readyBlend = 5,
    .cancelTicks = 10,
    .cooldown = 12,
    .alternate = FIREARM_ALTERNATE_SECONDARY,
    .isQuiet = true,
};
// Both rows say FIREARM_ALTERNATE_SECONDARY, so the alternate flag is set for a battery and
// cleared for a bullet.
constexpr Firearm _gBattery = {
    .flash = EffectRow::p229MuzzleFlashTask,
    .readyBlend = 5,
    .cancelTicks = 6,
    .cooldown = 18,
    .alternate = FIREARM_ALTERNATE_SECONDARY,
};

enum P229Phase : u16 { P229_HITS = FIREARM_FIRES + 1, P229_BATTERY_HITS, P229_RECOVERS };

} // namespace

void p229AttackState(Task* task) {
    GameActor& actor = *gameActorOf(task);
    // Read anew in each call, so attackButton has to keep its value until the attack ends;
    // otherwise the other row's cancel ticks and cooldown would apply.
    const bool isBattery = actor.attackButton == PLAYER_ACTOR_ATTACK_BUTTON_SECONDARY;
    const Firearm& firearm = isBattery ? _gBattery : _gBullet;
    switch (actor.statePhase) {
    case FIREARM_READIES:
        beginFirearm(task, firearm);
        actor.rumblePosted = 0;
        break;
    case FIREARM_AWAITS_POSE:
        awaitFirearmPose(actor);
        break;
    case FIREARM_FIRES:
        actor.attackCancelTicks = firearm.cancelTicks;
        if (isBattery) {
            // Each kind gets a hit phase of its own, because only a bullet has an impact to
            // resolve.
            actor.statePhase = P229_BATTERY_HITS;
            fireBattery(task, firearm);
        } else {
            actor.statePhase = P229_HITS;
            fireBullet(task, firearm);
        }
        playerActorResetChildSlots(task, PLAYER_ANIMATION_FIRE);
        break;
    case P229_HITS:
        // The 0 keeps the impact from signalling noise, to match isQuiet in the bullet's row.
        resolveShot(task, 0);
        [[fallthrough]];
    case P229_BATTERY_HITS:
        actor.statePhase = P229_RECOVERS;
        // For a battery this is what disarms the body; for a bullet resolveShot has just done so.
        playerActorDisarmWeaponBody(actor);
        [[fallthrough]];
    case P229_RECOVERS:
        endFirearm(task, firearm);
        break;
    }
}
