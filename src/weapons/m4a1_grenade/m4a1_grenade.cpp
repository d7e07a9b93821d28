// The M4A1 with a grenade launcher.
#include "gameplay/effects/effect.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/items/equipment.h"
#include "gameplay/sounds/placed_sound.h"
#include "port/assets/asset_rows.h"
#include "weapons/shared/launcher_grenade.h"
#include "weapons/shared/rifle_addon.h"

// Launches a grenade from below the rifle and plays the sounds of the reload that follows. The
// attack state passes the working phase on to recovery at once, since the grenade flies as a task
// of its own. That task is run by the shared grenade code with the values of _gGrenade.
CY_MODEL("m4a1_grenade", gM4a1GrenadeWeaponModel, 1);
CY_MODEL("m4a1_grenade", gM4a1GrenadeProjectileModel, 1);

namespace {

constexpr s8 M4A1_GRENADE_LAUNCH_CANCEL_TICKS = 34;
constexpr s16 M4A1_GRENADE_LAUNCH_COOLDOWN_TICKS = 40;
constexpr s32 M4A1_GRENADE_SOUND_LAUNCH = 6, M4A1_GRENADE_SOUND_EXPLOSION = 7,
              M4A1_GRENADE_SOUND_RELOAD = 8; // and those after it

/// In the launcher, or what was there last.
s32 _loadedRound() {
    // Read from the secondary load on each call. Anything outside the range of rounds, such as an
    // item that is no round, counts as the plain grenade.
    const s32 round =
        attackOfConsumable(equipmentGetWeaponLoad(INVENTORY_ITEM_M4A1_GRENADE)->secondaryItemId);
    return round >= WEAPON_ATTACK_GRENADE_ROUND && round <= WEAPON_ATTACK_RIOT
               ? round
               : s32{WEAPON_ATTACK_GRENADE_ROUND};
}

constexpr LauncherGrenade _gGrenade = {
    .muzzle = {0, 544, 40, 0},
    .slowness = 10,
    .liesAlongZ = false,
    .tailShift = 10,
    .fuse = 0xFE7FF,
    .burstSound = M4A1_GRENADE_SOUND_EXPLOSION,
    .roundNow = _loadedRound,
};

void _launch(Task* task) {
    GameActor& actor = *gameActorOf(task);
    actor.attackControl.cooldownTicks = M4A1_GRENADE_LAUNCH_COOLDOWN_TICKS;
    actor.attackCancelTicks = M4A1_GRENADE_LAUNCH_CANCEL_TICKS;
    if (Task* const weapon = actor.equipmentTasks[1]) {
        effectSpawn(EFFECT_GRENADE_MUZZLE_FLASH, &playerActorRoot(weapon), PLAYER_ACTOR_WEAPON_GRENADE,
                    nullptr);
    }
    // The weapon sits from bit 8 up and the round below it, so a round must stay under 256. The
    // load is looked at here, before spendCharge runs.
    playerActorSpawnGrenadeProjectile(task, 0, 0, PLAYER_ACTOR_WEAPON_GRENADE << 8 | _loadedRound());
    spendCharge(task, M4A1_GRENADE_SOUND_LAUNCH, 3);
}

/// She puts the next grenade in while she recovers; each cue of the clip has the next sound.
void _hearReload(GameActor& actor, Task* task) {
    // actionValue counts the cues heard since recovery began: the first plays sound 8, the next 9.
    if (playerActorTakeCue(actor) == ANIMATION_RECORD_CUE_MASK) {
        worldCoordPlaySound(&playerActorRoot(task),
                            playerActorLoadedWeaponSound(M4A1_GRENADE_SOUND_RELOAD + actor.actionValue));
        actor.actionValue++;
    }
}

} // namespace

void m4a1GrenadeAttackState(Task* task) {
    GameActor& actor = *gameActorOf(task);
    // No .work is handed to addOnAttack, so this phase is left here, before that call. The count
    // of cues must be back at 0 before _hearReload, which already runs in this same call.
    if (actor.statePhase == ADD_ON_WORKS) {
        actor.statePhase = ADD_ON_RECOVERS;
        actor.actionValue = 0;
        resolveShot(task);
    }
    if (actor.statePhase == ADD_ON_RECOVERS) {
        _hearReload(actor, task);
    }
    addOnAttack(task, {.begin = _launch});
}

void m4a1GrenadeShellTask(Task* task) {
    flyGrenade(task, _gGrenade);
}
