// The javelin, a beam of light out of a battery below the M4A1. It hurts whoever is in it for a second.
#include "weapons/m4a1_javelin/m4a1_javelin.h"

#include "gameplay/effects/effect.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/heroine/player_motion.h"
#include "gameplay/sounds/placed_sound.h"
#include "main/tasks/task.h"
#include "port/assets/asset_rows.h"
#include "weapons/shared/rifle_addon.h"
#include "weapons/shared/weapon_glow.h"

// Fires the javelin through two hooks for addOnAttack and resolves the rifle's own rounds beside
// it. The start aims, spawns the beam's task and spends the charge. Then stateTimer counts the
// flare and the burning, and the weapon body is armed for the burning alone. Each working frame
// leaves in gM4a1JavelinImpact where the beam is stopped, and the beam's task reads its far end
// from there.
CY_MODEL("m4a1_javelin", gM4a1JavelinWeaponModel, 1);

JavelinImpact gM4a1JavelinImpact;

namespace {

enum JavelinPhase : u16 { JAVELIN_FLARES = ADD_ON_WORKS, JAVELIN_BURNS };

constexpr s8 M4A1_JAVELIN_SECONDARY_CANCEL_FRAMES = 28;
constexpr s32 M4A1_JAVELIN_BEAM_DELAY_FRAMES = 6, M4A1_JAVELIN_BEAM_ACTIVE_FRAMES = 28;
constexpr s16 BEAM_RADIUS = 256;
constexpr s32 M4A1_JAVELIN_SOUND_BEAM = 5;

void _ignite(Task* task) {
    GameActor& actor = *gameActorOf(task);
    actor.turnRateIndex = PLAYER_ACTOR_TURN_AIM;
    actor.attackCancelTicks = M4A1_JAVELIN_SECONDARY_CANCEL_FRAMES;
    actor.stateTimer = M4A1_JAVELIN_BEAM_DELAY_FRAMES;
    aimAddOn(actor, WEAPON_ATTACK_JAVELIN, gPlayerActorWeaponReaches[PLAYER_ACTOR_WEAPON_JAVELIN],
             BEAM_RADIUS);
    spawnOnWeapon(actor.equipmentTasks[1], EffectRow::m4a1JavelinGuideBeamTask, PLAYER_ACTOR_WEAPON_JAVELIN);
    spendCharge(task, M4A1_JAVELIN_SOUND_BEAM, 3);
}

void _trackImpact(const GameActor& actor, const Task* task) {
    GfxCoord impact;
    // Written on each call, hit or not, so that the beam grows to its full length again once
    // nothing stops it.
    gM4a1JavelinImpact.isValid =
        playerActorSpawnWeaponImpact(actor.weaponContacts, &playerActorRoot(task), &impact) != 0;
    if (gM4a1JavelinImpact.isValid) {
        const s32* const place = impact.coord.t;
        gM4a1JavelinImpact.point = shortVector(place[0], place[1], place[2]);
        Task* const weapon = actor.equipmentTasks[1];
        // Without a weapon task there is no flash, since the flash is hung under the weapon. The
        // spawn may also give nothing, and then the beam is still cut short at the point.
        if (const EffectWork* const flash =
                weapon ? effectSpawn(EffectRow::m4a1JavelinContactFlashTask, &impact, 0, nullptr) : nullptr) {
            taskReparent(weapon, flash->task);
        }
    }
}

void _burn(Task* task) {
    GameActor& actor = *gameActorOf(task);
    // The 6 frames of the flare run out first and arm the body; the 28 of the burning then run out
    // and disarm it.
    if (--actor.stateTimer == 0) {
        if (actor.statePhase == JAVELIN_FLARES) {
            actor.statePhase = JAVELIN_BURNS;
            actor.stateTimer = M4A1_JAVELIN_BEAM_ACTIVE_FRAMES;
            armWeaponBody(actor);
        } else {
            actor.statePhase = ADD_ON_RECOVERS;
            playerActorDisarmWeaponBody(actor);
        }
    }
    // Comes after the phase change, so the frame that arms the body is tracked as well.
    _trackImpact(actor, task);
}

/// The beam's impacts show no sparks, so the rifle's rounds bring their own. Nobody else resolves the shot
/// then.
void _resolveRound(GameActor& actor, Task* task) {
    GfxCoord impact;
    if (playerActorSpawnWeaponImpact(actor.weaponContacts, &playerActorRoot(task), &impact)) {
        effectSpawn(EFFECT_IMPACT_SPARK, &impact, 0, nullptr);
        worldCoordPlaySound(&impact, SOUND_BULLET_IMPACT, 1);
    }
    // Cleared even when no impact was found, so that the next frame does not take the same
    // contacts again.
    worldCollisionClearContacts(actor.weaponContacts);
}

} // namespace

void m4a1JavelinAttackState(Task* task) {
    GameActor& actor = *gameActorOf(task);
    // Done before addOnAttack, which may change the phase. The body has to be enabled too, or
    // there is no round to resolve.
    if (actor.statePhase == ADD_ON_RIFLE_FIRES &&
        actor.collisionBodies[GAME_ACTOR_BODY_WEAPON].flags & WORLD_COLLISION_BODY_PAIR_ENABLED) {
        _resolveRound(actor, task);
    }
    addOnAttack(task, {.begin = _ignite, .work = _burn});
}
