// The pyke, a flamethrower below the M4A1. It burns on as long as its button is held.
#include "gameplay/combat/damage_tables.h"
#include "gameplay/effects/effect_ids.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/heroine/player_motion.h"
#include "gameplay/heroine/player_target.h"
#include "gameplay/items/equipment.h"
#include "main/sound/sound.h"
#include "main/tasks/task.h"
#include "port/assets/asset_rows.h"
#include "weapons/shared/flamethrower.h"
#include "weapons/shared/rifle_addon.h"

// Keeps the flame burning in portions of fuel through two hooks for addOnAttack. The start asks
// the nozzle for fire and spends charge; after each 20 frames the attack either takes another unit
// or recovers. The nozzle and the balls of flame are tasks of their own, run by the shared
// flamethrower code, and both get the same _gPyke.
CY_MODEL("m4a1_pyke", gM4a1PykeWeaponModel, 1);

namespace {

constexpr Flamethrower _gPyke = {
    .flame = EFFECT_M4A1_PYKE_FLAME,
    .key = weaponAttackKey(PLAYER_ACTOR_WEAPON_PYKE, WEAPON_ATTACK_PYKE),
    .light = 1,
    .holder = GAME_TASK_SLOT_PLAYER,
};

constexpr s32 SOUND_FLAME = 5;
constexpr s16 FUEL_FRAMES = 20; // for one unit
constexpr s16 FLAME_COOLDOWN = 40;
constexpr s8 FLAME_CANCEL_TICKS = 28;

void _ignite(Task* task) {
    GameActor& actor = *gameActorOf(task);
    actor.turnRateIndex = PLAYER_ACTOR_TURN_AIM;
    actor.attackCancelTicks = FLAME_CANCEL_TICKS;
    actor.attackControl.cooldownTicks = FLAME_COOLDOWN;
    actor.actionValue = FUEL_FRAMES;
    weaponAskEffect(actor, FLAMETHROWER_FIRE);
    spendCharge(task, SOUND_FLAME, 2);
}

void _burn(Task* task) {
    GameActor& actor = *gameActorOf(task);
    playerActorTrackLockTarget(task);
    if (--actor.actionValue > 0) {
        return;
    }
    const bool hasFuel = isAddOnCharged();
    // The button counts only when a portion has run out, so letting go in between takes effect at
    // the end of those 20 frames.
    if (hasFuel && playerActorReadAttackButton(task) == PLAYER_ACTOR_ATTACK_BUTTON_SECONDARY) {
        actor.actionValue = FUEL_FRAMES;
        equipmentConsumeWeaponLoad(INVENTORY_ITEM_M4A1_PYKE, EQUIPMENT_WEAPON_LOAD_CONSUME_SECONDARY);
        return;
    }
    actor.statePhase = ADD_ON_RECOVERS;
    // Uses the answer from before the button was read: with fuel left the nozzle goes back to its
    // pilot flame, otherwise it goes out.
    weaponAskEffect(actor, hasFuel ? FLAMETHROWER_TO_PILOT : FLAMETHROWER_TO_OFF);
    // The button decides how long she burns, so the sound is stopped here and not left to its own
    // length.
    sndEvtRequestScriptStop(playerActorWeaponSound(SOUND_FLAME), 1);
    playerActorPlayChildSlotsWithBlend(task, PLAYER_ANIMATION_SECONDARY_RELOAD, 0, 2);
}

} // namespace

void m4a1PykeAttackState(Task* task) {
    addOnAttack(task, {.begin = _ignite, .work = _burn});
}

void m4a1PykeNozzleTask(Task* task) {
    burnNozzle(task, _gPyke);
}

void m4a1PykeFlameTask(Task* task) {
    burnFlameBall(task, _gPyke);
}
