// The hypervelocity, a cannon that fires after 90 frames of charging. Its glow counts the same frames, and
// lets the round go.
#include "weapons/hypervelocity/hypervelocity.h"

#include "gameplay/heroine/player_actor.h"
#include "gameplay/heroine/player_weapon.h"
#include "gameplay/heroine/weapon_effect.h"
#include "gameplay/items/equipment.h"
#include "gameplay/sounds/placed_sound.h"
#include "main/pads/pad.h"
#include "main/sound/sound.h"
#include "weapons/shared/firearm.h"
#include "weapons/shared/lunge.h"
#include "weapons/shared/moving_model.h"

namespace {

// Runs the heroine's attack one frame at a time, from the phase and timer kept in her actor.
// Charging leads to the recoil if a button is held long enough, or straight to recovery if it is
// let go, and recovery ends the attack. The light and the weapon's pieces are tasks of their own,
// which get requests from here. The round isn't spawned here either: firing only spends the load,
// plays the shot and starts the recoil.
enum HypervelocityPhase : u16 {
    HYPERVELOCITY_BEGINS,
    HYPERVELOCITY_CHARGES,
    HYPERVELOCITY_RECOILS,
    HYPERVELOCITY_RECOVERS,
};

// The glow reaches the same total by its own sums: 65 frames of growth and 24 of discharge after
// the one in which it starts. Change one side alone and the round no longer leaves together with
// the sound, the recoil and the spent load.
constexpr s32 HYPERVELOCITY_CHARGE_FRAMES = 90, HYPERVELOCITY_SECOND_CHARGE_STAGE_FRAME = 60;
constexpr s32 HYPERVELOCITY_RECOIL_FRAMES = 21, HYPERVELOCITY_RECOIL_PUSHES = 18; // in the last frames
constexpr s32 HYPERVELOCITY_RECOIL_FIRST_PUSH_DIVISOR = 244, HYPERVELOCITY_RECOIL_DIVISOR = 378;

constexpr PlayerAnimation CLIP_CHARGES = PLAYER_ANIMATION_RELOAD;
constexpr PlayerAnimation CLIP_CANCELS = PLAYER_ANIMATION_SECONDARY_RELOAD;

void _playSound(Task* task, HypervelocitySound sound, s32 signalNoise) {
    worldCoordPlaySound(&playerActorRoot(task), hypervelocitySound(sound), signalNoise);
}
void _stopSound(HypervelocitySound sound) {
    sndEvtRequestScriptStop(hypervelocitySound(sound), 0);
}

void _begin(GameActor& actor, Task* task) {
    standToAttack(actor);
    actor.statePhase = HYPERVELOCITY_CHARGES;
    actor.stateTimer = 0;
    weaponAskEffect(actor, HYPERVELOCITY_CHARGE_REQUEST_START);
    askWeaponModel(actor, HYPERVELOCITY_MODEL_CHARGE_SLIDE);
    _playSound(task, HYPERVELOCITY_SOUND_FIRST_CHARGE, 0);
    _playSound(task, HYPERVELOCITY_SOUND_CHARGE, 0);
    playerActorPlayChildSlotsWithBlend(task, CLIP_CHARGES, 0, 3);
}

void _fire(GameActor& actor, Task* task) {
    actor.statePhase = HYPERVELOCITY_RECOILS;
    actor.stateTimer = HYPERVELOCITY_RECOIL_FRAMES;
    actor.rumblePosted = 0;
    askWeaponModel(actor, HYPERVELOCITY_MODEL_ROOT);
    equipmentConsumeWeaponLoad(INVENTORY_ITEM_HYPERVELOCITY, EQUIPMENT_WEAPON_LOAD_CONSUME_PRIMARY);
    // The first charge's sound was already stopped at frame 60, so this is the one left to end.
    _stopSound(HYPERVELOCITY_SOUND_CHARGE);
    _playSound(task, HYPERVELOCITY_SOUND_SHOT, 1);
    playerActorResetChildSlots(task, PLAYER_ANIMATION_SECOND_FIRE);
}

void _cancel(GameActor& actor, Task* task) {
    actor.statePhase = HYPERVELOCITY_RECOVERS;
    weaponAskEffect(actor, HYPERVELOCITY_CHARGE_REQUEST_CANCEL);
    askWeaponModel(actor, HYPERVELOCITY_MODEL_ROOT);
    _stopSound(HYPERVELOCITY_SOUND_FIRST_CHARGE);
    _stopSound(HYPERVELOCITY_SOUND_CHARGE);
    _playSound(task, HYPERVELOCITY_SOUND_CANCEL, 0);
    playerActorPlayChildSlotsWithBlend(task, CLIP_CANCELS, 0, 3);
}

void _charge(GameActor& actor, Task* task) {
    // Looked at before the count, so letting go in what would be the 90th frame still cancels.
    // Either button keeps the charge going.
    if (!(actor.padHeld & (PAD_R1 | PAD_R2))) {
        _cancel(actor, task);
        return;
    }
    // The sound of an earlier cancel may still be running while the slide goes home; a new charge
    // cuts it short.
    _stopSound(HYPERVELOCITY_SOUND_CANCEL);
    actor.stateTimer++;
    if (actor.stateTimer == HYPERVELOCITY_CHARGE_FRAMES) {
        _fire(actor, task);
    } else if (actor.stateTimer == HYPERVELOCITY_SECOND_CHARGE_STAGE_FRAME) {
        askWeaponModel(actor, HYPERVELOCITY_MODEL_CHARGE_SLIDE | HYPERVELOCITY_MODEL_CHARGE_OPEN);
        _stopSound(HYPERVELOCITY_SOUND_FIRST_CHARGE);
        _playSound(task, HYPERVELOCITY_SOUND_SECOND_STAGE, 0);
    }
}

void _recoil(GameActor& actor, Task* task) {
    // From 21 the timer gives 20 and 19 without a push, then 18 pushes from -18 to -1, and 0 ends
    // the recoil. Only the push at 18 has the smaller divisor.
    const s32 left = --actor.stateTimer;
    if (left == 0) {
        actor.statePhase = HYPERVELOCITY_RECOVERS;
    } else if (left <= HYPERVELOCITY_RECOIL_PUSHES) {
        lunge(task, -left,
              left == HYPERVELOCITY_RECOIL_PUSHES ? HYPERVELOCITY_RECOIL_FIRST_PUSH_DIVISOR
                                                  : HYPERVELOCITY_RECOIL_DIVISOR);
    }
}

} // namespace

void hypervelocityAttackState(Task* task) {
    GameActor& actor = *gameActorOf(task);
    switch (actor.statePhase) {
    case HYPERVELOCITY_BEGINS:
        _begin(actor, task);
        // The first frame counts as a charging one: it leaves the timer at 1, so the shot comes 89
        // frames later, not 90.
        [[fallthrough]];
    case HYPERVELOCITY_CHARGES:
        _charge(actor, task);
        break;
    case HYPERVELOCITY_RECOILS:
        _recoil(actor, task);
        // Recovery is asked for during the recoil as well, so the attack can end before the timer
        // has run out.
        [[fallthrough]];
    case HYPERVELOCITY_RECOVERS:
        if (recoverFirearm(task) == FIREARM_RECOVERED) {
            playerActorFinishWeaponAttack(task);
        }
        break;
    }
}
