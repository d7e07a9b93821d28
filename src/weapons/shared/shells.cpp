/*
 * Prepares and resolves a shotgun's shot by the shell in the weapon slot. Both functions read that
 * slot afresh, so the shell must stay the same between the two calls. Buckshot and firefly shells
 * are handled here, and what is neither goes on to resolveShot().
 */
#include "weapons/shared/shells.h"

#include "gameplay/combat/damage_tables.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/sounds/placed_sound.h"

namespace {

constexpr s32 SOUND_FIREFLY_IMPACT = 4;

} // namespace

void prepareShell(GameActor& actor) {
    limitShot(actor, gPlayerStatus.weaponSlotItem != WEAPON_ATTACK_FIREFLY);
}

void resolveShell(Task* task) {
    const u8 shell = gPlayerStatus.weaponSlotItem;
    if (shell != WEAPON_ATTACK_BUCKSHOT && shell != WEAPON_ATTACK_FIREFLY) {
        resolveShot(task);
        return;
    }
    GameActor& actor = *gameActorOf(task);
    playerActorDisarmWeaponBody(actor);
    if (shell == WEAPON_ATTACK_BUCKSHOT) {
        return; // it scatters too much to leave a mark
    }
    const WorldCollisionContact* const contacts = actor.weaponContacts;
    // Enemies are counted if no impact was spawned; either way contacts[0] gives the place of the
    // sound.
    if (playerActorSpawnWeaponImpact(contacts, &playerActorRoot(task), nullptr) ||
        worldCollisionCountContactsByKind(contacts, WORLD_COLLISION_KIND_ENEMY << 16)) {
        const SVECTOR& point = contacts[0].point;
        GfxCoord impact = {};
        impact.workm = gGfxViewCoord.workm;
        placeAt(impact.workm, point);
        worldCoordPlaySound(&impact, playerActorLoadedWeaponSound(SOUND_FIREFLY_IMPACT), 1);
    }
}
