// Shotguns that are pumped by hand after each shot: the PA3 and the SP12.
#include "gameplay/effects/effect_ids.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/sounds/placed_sound.h"
#include "port/assets/asset_rows.h"
#include "weapons/shared/shells.h"

CY_MODEL("pa3", gPa3WeaponModel, 1);
CY_MODEL("sp12", gSp12WeaponModel, 1);

namespace {

// The two guns differ in cancelTicks alone. Both values exceed PUMP_FRAMES, so a held button can't
// cut the attack short before the pump is heard: the sound comes in the 31st call after the shot,
// the earliest cut in the 32nd for the PA3 and the 36th for the SP12.
constexpr Firearm _pumpGun(s8 cancelTicks) {
    return {
        .flash = EffectRow::effectControlTaskA1,
        .readyBlend = 8,
        .cancelTicks = cancelTicks,
        .cooldown = 1,
        .shotSound = WEAPON_SOUND_SECOND_SHOT,
        .showsLoad = true,
    };
}
constexpr Firearm _gPa3 = _pumpGun(32), _gSp12 = _pumpGun(36);

constexpr s32 PUMP_FRAMES = 31, SOUND_PUMP = 2;

enum PumpGunPhase : u16 { PUMP_GUN_HITS = FIREARM_FIRES + 1, PUMP_GUN_IS_PUMPED, PUMP_GUN_RECOVERS };

} // namespace

void pa3AttackState(Task* task) {
    const Firearm& firearm = gPlayerStatus.weapon == PLAYER_ACTOR_WEAPON_SP12 ? _gSp12 : _gPa3;
    GameActor& actor = *gameActorOf(task);
    switch (actor.statePhase) {
    case FIREARM_READIES:
        beginFirearm(task, firearm);
        prepareShell(actor);
        actor.rumblePosted = 0;
        // Set here but first counted down in PUMP_GUN_HITS, so waiting for the pose takes nothing
        // from it.
        actor.stateTimer = PUMP_FRAMES;
        [[fallthrough]];
    case FIREARM_AWAITS_POSE:
        awaitFirearmPose(actor);
        break;
    case FIREARM_FIRES:
        actor.statePhase = PUMP_GUN_HITS;
        fireRound(task, firearm);
        playerActorPlayChildSlotsWithBlend(task, PLAYER_ANIMATION_FIRE, 0, 3);
        break;
    case PUMP_GUN_HITS:
        actor.statePhase = PUMP_GUN_IS_PUMPED;
        // The phase has already moved on, so the shell is resolved once, in the call after the
        // shot.
        resolveShell(task);
        [[fallthrough]];
    case PUMP_GUN_IS_PUMPED:
        if (--actor.stateTimer == 0) {
            actor.statePhase = PUMP_GUN_RECOVERS;
            worldCoordPlaySound(&playerActorRoot(task), playerActorLoadedWeaponSound(SOUND_PUMP));
        }
        // Recovery runs alongside the pump, not after it: endFirearm counts its cancel ticks in
        // these calls too, and finishes the attack if the arm's clip runs out first.
        [[fallthrough]];
    case PUMP_GUN_RECOVERS:
        endFirearm(task, firearm);
        break;
    }
}
