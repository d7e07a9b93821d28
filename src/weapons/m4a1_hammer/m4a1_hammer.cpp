// The hammer, an electric blow out of a battery below the M4A1: short and wide.
#include "gameplay/heroine/player_actor.h"
#include "gameplay/heroine/player_motion.h"
#include "gameplay/heroine/weapon_effect.h"
#include "port/assets/asset_rows.h"
#include "weapons/shared/rifle_addon.h"

// Strikes with the hammer's discharge through two hooks for addOnAttack. The first aims, asks the
// glow for its bolts and spends the charge; the second counts stateTimer down, arms the weapon
// body and disarms it again.
CY_MODEL("m4a1_hammer", gM4a1HammerWeaponModel, 1);

namespace {

constexpr s8 M4A1_HAMMER_SECONDARY_CANCEL_FRAMES = 28;
constexpr s32 M4A1_HAMMER_DISCHARGE_WINDUP_FRAMES = 3, M4A1_HAMMER_DISCHARGE_CONTACT_TICKS_LEFT = 1;
constexpr s32 M4A1_HAMMER_DISCHARGE_REACH = 2560;
constexpr s16 M4A1_HAMMER_DISCHARGE_RADIUS = 1024;
constexpr s32 M4A1_HAMMER_SOUND_DISCHARGE = 5;

void _discharge(Task* task) {
    GameActor& actor = *gameActorOf(task);
    actor.turnRateIndex = PLAYER_ACTOR_TURN_AIM;
    actor.attackCancelTicks = M4A1_HAMMER_SECONDARY_CANCEL_FRAMES;
    actor.stateTimer = M4A1_HAMMER_DISCHARGE_WINDUP_FRAMES;
    aimAddOn(actor, WEAPON_ATTACK_HAMMER, M4A1_HAMMER_DISCHARGE_REACH, M4A1_HAMMER_DISCHARGE_RADIUS);
    weaponAskEffect(actor, HAMMER_GLOW_DISCHARGES);
    spendCharge(task, M4A1_HAMMER_SOUND_DISCHARGE, 2);
}

/// It strikes in a single frame.
void _strike(Task* task) {
    GameActor& actor = *gameActorOf(task);
    actor.stateTimer--;
    // From 3, the first call leaves 2, the second leaves 1 and arms the body, and the third leaves
    // 0 and disarms it.
    if (actor.stateTimer == M4A1_HAMMER_DISCHARGE_CONTACT_TICKS_LEFT) {
        armWeaponBody(actor);
    } else if (actor.stateTimer == 0) {
        actor.statePhase = ADD_ON_RECOVERS;
        playerActorDisarmWeaponBody(actor);
        // With charge left nothing is asked, because the glow goes from a discharge back to idle
        // by itself.
        if (!isAddOnCharged()) {
            weaponAskEffect(actor, HAMMER_GLOW_OFF);
        }
    }
}

} // namespace

void m4a1HammerAttackState(Task* task) {
    addOnAttack(task, {.begin = _discharge, .work = _strike});
}
