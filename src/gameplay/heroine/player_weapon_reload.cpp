// The heroine reloads: her clip's cues tell when the magazine leaves the weapon and when it is full again.
#include "gameplay/effects/effect.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/heroine/player_motion.h"
#include "gameplay/heroine/player_target.h"
#include "gameplay/heroine/player_weapon.h"
#include "gameplay/items/equipment.h"
#include "gameplay/items/pending_load.h"
#include "gameplay/sounds/placed_sound.h"
#include "main/pads/pad.h"
#include "main/tasks/task.h"

namespace {

/// GameActor::statePhase; between the second and the third it counts the cues.
enum ReloadPhase : u16 {
    RELOAD_BEGINS = 0,
    RELOAD_OPENS = 1,
    // The first cue is awaited in phase 2 and the second in phase 3; both lie below
    // RELOAD_COMPLETE, so the reload can still be broken off there.
    RELOAD_CUES = 2,
    RELOAD_COMPLETE = 100, // the clip goes on
    // The state is kept but no longer ticked, for a weapon that needs no filling.
    RELOAD_OVER = 1000,
};

constexpr u8 COMPANION_SOLDIER = 1;

/// Sounds of the weapon's bank, 0 for none.
struct ReloadScript {
    u8 opening;     // before any cue
    u8 openingWait; // frames
    // A second entry of 0 means that the first cue already fills the magazine, so it is more than
    // a missing sound.
    u8 cues[2];     // the last one fills the magazine
    u8 later;       // each cue after it
    bool isLoadHeard;
    // Spawned at the weapon's root; 0 for none.
    s32 effect; // with the opening
};
// Opens without waiting, then fills on its only cue.
constexpr ReloadScript _gMagazine = {.opening = 2, .cues = {3}};
constexpr ReloadScript _gShells = {.cues = {3}, .later = 2, .isLoadHeard = true};
constexpr ReloadScript _gRifle = {.cues = {3, 3}};
constexpr ReloadScript _gBelt = {.cues = {2, 3}};
// The second cue fills the launcher, and any cue after that plays sound 9.
constexpr ReloadScript _gGrenadeAddOn = {.cues = {8, 5}, .later = 9, .isLoadHeard = true};

// Only the M4A1 with the grenade launcher asks which load is meant; for the others both loads
// share one script.
ReloadScript _scriptOf(u8 weapon, bool isSecondLoad) {
    switch (weapon) {
    case PLAYER_ACTOR_WEAPON_M950:
    case PLAYER_ACTOR_WEAPON_M249:
        return _gBelt;
    case PLAYER_ACTOR_WEAPON_MONGOOSE:
        return {.opening = 2, .openingWait = 9, .cues = {3}, .effect = EFFECT_RELOAD_CASINGS_DROP};
    case PLAYER_ACTOR_WEAPON_GRENADE_PISTOL:
        return {.opening = 2, .cues = {3}, .isLoadHeard = true};
    case PLAYER_ACTOR_WEAPON_MM1:
        return {.cues = {3}, .isLoadHeard = true, .effect = EFFECT_RELOAD_EMITTER};
    case PLAYER_ACTOR_WEAPON_PA3:
    case PLAYER_ACTOR_WEAPON_SP12:
    case PLAYER_ACTOR_WEAPON_GUNBLADE:
        return _gShells;
    case PLAYER_ACTOR_WEAPON_AS12:
        return {.cues = {3, 3}, .later = 2, .isLoadHeard = true};
    case PLAYER_ACTOR_WEAPON_GRENADE:
        return isSecondLoad ? _gGrenadeAddOn : ReloadScript{.cues = {3, 3}, .later = 3};
    case PLAYER_ACTOR_WEAPON_M4A1:
    case PLAYER_ACTOR_WEAPON_M4A1_PLUS_1:
    case PLAYER_ACTOR_WEAPON_M4A1_PLUS_2:
    case PLAYER_ACTOR_WEAPON_HAMMER:
    case PLAYER_ACTOR_WEAPON_BAYONET:
    case PLAYER_ACTOR_WEAPON_PYKE:
    case PLAYER_ACTOR_WEAPON_JAVELIN:
        return _gRifle;
    default:
        return _gMagazine;
    }
}

void _play(const Task* task, const ReloadScript& script, u8 sound) {
    // Sound 0 is silence. The sound follows the loaded ammunition only where the script says so.
    if (sound) {
        worldCoordPlaySound(&playerActorRoot(task), script.isLoadHeard ? playerActorLoadedWeaponSound(sound)
                                                                       : playerActorWeaponSound(sound));
    }
}

void _open(GameActor& actor, const Task* task, const ReloadScript& script) {
    _play(task, script, script.opening);
    // After a reload was broken off the effect stays suppressed until one completes or the
    // equipment is restored, so trying again does not repeat it. It also needs a weapon model to
    // hang from.
    if (script.effect && !actor.reloadEffectSuppressed && actor.equipmentTasks[1]) {
        effectSpawn(script.effect, &playerActorRoot(actor.equipmentTasks[1]), gPlayerStatus.weapon, nullptr);
    }
}

void _complete(GameActor& actor) {
    // From this point on the cross button no longer cancels, and further cues only make sounds
    // instead of filling again.
    actor.statePhase = RELOAD_COMPLETE;
    actor.reloadEffectSuppressed = 0;
    const s32 weapon = heldWeapon();
    // An automatic reload refills the load that stateAux names; one from the menu or after a
    // battle takes the consumable that was set aside as pending.
    if (actor.actionValue == PLAYER_ACTOR_RELOAD_AUTOMATIC) {
        equipmentReloadSelectedWeaponConsumable(weapon, actor.stateAux);
    } else {
        equipmentLoadPendingConsumable(weapon);
    }
}

void _takeCue(GameActor& actor, const Task* task, const ReloadScript& script) {
    // Ticks without a full cue end here, so the phase advances with the clip and not with time.
    if (playerActorTakeCue(actor) != ANIMATION_RECORD_CUE_MASK) {
        return;
    }
    if (actor.statePhase == RELOAD_COMPLETE) {
        _play(task, script, script.later);
        return;
    }
    const bool isFirst = actor.statePhase == RELOAD_CUES;
    _play(task, script, script.cues[isFirst ? 0 : 1]);
    // The belt, with cues 2 and 3, plays 2 and moves to phase 3, then plays 3 and completes. A
    // plain magazine has no second cue and completes at the first.
    if (isFirst && script.cues[1]) {
        actor.statePhase++;
    } else {
        _complete(actor);
    }
}

void _tick(GameActor& actor, const Task* task) {
    // Looked up anew on each tick from the held weapon and the chosen load, so neither may change
    // during a reload.
    const ReloadScript script = _scriptOf(gPlayerStatus.weapon, actor.stateAux != 0);
    if (actor.statePhase == RELOAD_BEGINS) {
        actor.statePhase = RELOAD_OPENS;
        // No return follows, so a wait of 0 opens in this same tick. A wait of 9 counts down from
        // 9 and opens on the tenth tick, this one included.
        actor.stateTimer = script.openingWait;
    }
    if (actor.statePhase != RELOAD_OPENS) {
        _takeCue(actor, task, script);
    } else if (actor.stateTimer-- <= 0) {
        // Cues are taken from the next tick on, so one that comes during the opening wait is not
        // counted.
        actor.statePhase = RELOAD_CUES;
        _open(actor, task, script);
    }
}

void _enter(Task* task, PlayerActorAnimationState animationState, s32 clip, s32 selection, s32 source) {
    GameActor& actor = *gameActorOf(task);
    actor.mode = GAME_ACTOR_MODE_NORMAL;
    actor.state = PLAYER_ACTOR_NORMAL_RELOAD_STATE;
    actor.movementMode = GAME_ACTOR_MOVEMENT_STOPPED;
    actor.turnRateIndex = PLAYER_ACTOR_TURN_NONE;
    actor.animationState = animationState;
    actor.statePhase = RELOAD_BEGINS;
    // The selection must be stored before the first tick, since both the script and the automatic
    // refill read it.
    actor.stateAux = static_cast<u16>(selection);
    actor.actionValue = static_cast<s16>(source);
    // A glow, charge or flame is brought to rest and the weapon's body disarmed, so a reload never
    // begins with an attack still live.
    playerActorResetWeaponAttack(task, gPlayerStatus.weapon);
    playerActorPlayChildSlotsWithBlend(task, clip, 0, 3);
}

} // namespace

s32 _playerActorTryStartAutomaticReload(Task* task, s32 attackButton) {
    // 0 for the first load and 1 for the second; it also picks the clip, the second load's
    // following the first's.
    const s32 selection = attackButton != PLAYER_ACTOR_ATTACK_BUTTON_PRIMARY;
    // Nothing has been changed yet when this fails, so the caller can still play the empty click.
    if (equipmentCanReloadSelectedWeaponConsumable(heldWeapon(), selection) != 1) {
        return 0;
    }
    _enter(task, PLAYER_ACTOR_ANIMATION_RELOAD, PLAYER_ANIMATION_RELOAD + selection, selection,
           PLAYER_ACTOR_RELOAD_AUTOMATIC);
    return 1;
}

void playerActorEnterReload(Task* task, s16 loadSelection, s32 reloadSource) {
    GameActor& actor = *gameActorOf(task);
    if (reloadSource != PLAYER_ACTOR_RELOAD_BATTLE_END) {
        // A menu reload is ignored while she is in scripted mode, so it does not pull her out of
        // it.
        if (reloadSource != PLAYER_ACTOR_RELOAD_MENU || actor.mode != GAME_ACTOR_MODE_SCRIPTED) {
            _enter(task, PLAYER_ACTOR_ANIMATION_RELOAD, PLAYER_ANIMATION_RELOAD + loadSelection,
                   loadSelection, reloadSource);
        }
        return;
    }
    const u8 weapon = gPlayerStatus.weapon;
    // Here the selection is used as a load mask, and any count but 0 means there is nothing to do.
    // The baton and the gunblade go on to the clip regardless of their loads.
    if (playerActorQueryWeaponLoads(loadSelection) && weapon != PLAYER_ACTOR_WEAPON_TONFA_BATON &&
        weapon != PLAYER_ACTOR_WEAPON_GUNBLADE) {
        // Only the phase is set; mode, state and clip stay as they are.
        actor.statePhase = RELOAD_OVER;
        return;
    }
    Task* const companion = gameGetTaskSlot(GAME_TASK_SLOT_COMPANION);
    // Other companions have no part in this; the soldier starts along with her, and only when she
    // reloads too.
    if (companion && gMcSaveData[0].state.companionType == COMPANION_SOLDIER) {
        actor800100EnterReload(companion, 0);
    }
    _enter(task, PLAYER_ACTOR_ANIMATION_BATTLE_END_RELOAD, PLAYER_ANIMATION_RELOAD_BATTLE_END, loadSelection,
           reloadSource);
}

void _playerActorNormalState5(Task* task) {
    GameActor& actor = *gameActorOf(task);
    actor.movementSign = 0;
    // After a battle she cannot break off. Otherwise cross works up to phase 3 and no longer at
    // 100, when the magazine is already full.
    if (actor.actionValue != PLAYER_ACTOR_RELOAD_BATTLE_END && actor.padPressed & PAD_CROSS &&
        actor.statePhase < RELOAD_COMPLETE) {
        // Remembered for the next try, so that the opening effect is not spawned twice for one
        // refill.
        actor.reloadEffectSuppressed = 1;
        _playerActorEnterAimLocomotion(task, 6);
    } else if (gPlayerStatus.weapon != PLAYER_ACTOR_WEAPON_TONFA_BATON && actor.statePhase != RELOAD_OVER) {
        // The baton never gets here: its clip plays, but nothing is loaded and no cue is taken.
        _tick(actor, task);
    }
    _playerActorUpdateLockTargetFromPad(task);
}
