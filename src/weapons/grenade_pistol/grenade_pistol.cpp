// The grenade pistol and the MM1, a launcher with a drum. What they fire finds its own way.
#include "gameplay/effects/effect_ids.h"
#include "gameplay/heroine/player_actor.h"
#include "port/assets/asset_rows.h"
#include "weapons/shared/firearm.h"

// Takes a launcher's shot through its phases, one for each call of grenadePistolAttackState(). The
// shared firearm code readies the weapon, waits for the pose and ends the attack; what is
// particular here is the shot in between, which sends off a projectile. Both weapons run through
// the same states, and _launch() tells them apart by the weapon in gPlayerStatus.
CY_MODEL("grenade_pistol", gGrenadePistolWeaponModel, 1);
CY_MODEL("mm1", gMm1WeaponModel, 1);
CY_MODEL("grenade_pistol", gGrenadePistolShellModel, 1);
CY_MODEL("mm1", gMm1ShellModel, 1);

namespace {

constexpr Firearm _gLauncher = {
    .flash = EFFECT_GRENADE_MUZZLE_FLASH,
    .readyBlend = 8,
    .endsWithClip = true,
};
constexpr s16 LAUNCH_COOLDOWN = 40;
// The first number after the shared phases, so it can't be taken for one of them.
constexpr u16 LAUNCHER_RECOVERS = FIREARM_FIRES + 1;

/// What playerActorSpawnGrenadeProjectile() takes.
enum GrenadeLauncher : s32 { GRENADE_LAUNCHER_PISTOL = 1, GRENADE_LAUNCHER_MM1 = 2 };
// Lies above the weapon and the item in the attack's value, so it changes neither.
constexpr s32 LONG_BARREL = 1 << 16;

void _launch(Task* task) {
    const bool isMm1 = gPlayerStatus.weapon == PLAYER_ACTOR_WEAPON_MM1;
    // Weapon 0x12 with item 0x34 would give 0x1234, and 0x11234 with LONG_BARREL. It is put
    // together before the round is spent, so it names the item that was loaded when she fired.
    const s32 attack = gPlayerStatus.weapon << 8 | gPlayerStatus.weaponSlotItem;
    spendRound(task, _gLauncher);
    playerActorSpawnGrenadeProjectile(task, 0, isMm1 ? GRENADE_LAUNCHER_MM1 : GRENADE_LAUNCHER_PISTOL,
                                      isMm1 ? attack | LONG_BARREL : attack);
    playerActorPlayChildSlotsWithBlend(task, PLAYER_ANIMATION_FIRE, 0, 3);
}

} // namespace

void grenadePistolAttackState(Task* task) {
    GameActor& actor = *gameActorOf(task);
    switch (actor.statePhase) {
    case FIREARM_READIES:
        beginFirearm(task, _gLauncher);
        break;
    case FIREARM_AWAITS_POSE:
        awaitFirearmPose(actor);
        break;
    case FIREARM_FIRES:
        // Moves on at once, so the next call finds another phase and a single grenade leaves for
        // each attack.
        actor.statePhase = LAUNCHER_RECOVERS;
        actor.rumblePosted = 0;
        actor.attackControl.cooldownTicks = LAUNCH_COOLDOWN;
        _launch(task);
        break;
    case LAUNCHER_RECOVERS:
        endFirearm(task, _gLauncher);
        break;
    }
}
