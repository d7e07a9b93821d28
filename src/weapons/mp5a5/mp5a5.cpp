// The MP5A5, a sub-machine gun, and its improved kinds; the second button fires a battery.
#include "gameplay/effects/effect_ids.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/heroine/player_target.h"
#include "port/assets/asset_rows.h"
#include "weapons/shared/battery_shot.h"

CY_MODEL("mp5a5", gMp5a5WeaponModel, 1);
CY_MODEL("mp5a5_p1", gMp5a5P1WeaponModel, 1);
CY_MODEL("mp5a5_p2", gMp5a5P2WeaponModel, 1);

namespace {

// With no cancelTicks set, recoverFirearm reports a cut as soon as an action button is held.
// endsWithClip makes endFirearm wait for the arm's clip all the same.
constexpr Firearm _gBullet = {
    .flash = EFFECT_HANDGUN_MUZZLE_FLASH,
    .readyBlend = 5,
    .alternate = FIREARM_ALTERNATE_PRIMARY,
    .endsWithClip = true,
    .tracksTarget = true,
};
// beginFirearm and endFirearm are given _gBullet after either kind of shot, so this row holds just
// what fireBattery reads.
constexpr Firearm _gBattery = {.flash = EffectRow::mp5a5MuzzleFlashTask,
                               .alternate = FIREARM_ALTERNATE_PRIMARY};
constexpr s32 BULLET_FRAMES = 3;
constexpr s16 BATTERY_FRAMES = 18;

// Numbered on from FIREARM_FIRES, since statePhase also takes the shared phases that beginFirearm
// and awaitFirearmPose set.
enum Mp5a5Phase : u16 {
    MP5A5_WAITS = FIREARM_FIRES + 1,
    MP5A5_HITS,
    MP5A5_BATTERY_HITS,
    MP5A5_RECOVERS,
};

// The phase set here makes the next call end the hit. A bullet sets stateTimer to 3: the next call
// lowers it to 2 and resolves the shot, and with the button still held the third call finds 0 and
// fires again.
void _fire(GameActor& actor, Task* task) {
    if (actor.attackButton == PLAYER_ACTOR_ATTACK_BUTTON_SECONDARY) {
        actor.statePhase = MP5A5_BATTERY_HITS;
        actor.stateTimer = actor.attackControl.cooldownTicks = BATTERY_FRAMES;
        fireBattery(task, _gBattery);
    } else {
        actor.statePhase = MP5A5_HITS;
        actor.stateTimer = BULLET_FRAMES;
        actor.attackControl.cooldownTicks = 0;
        fireBullet(task, _gBullet);
    }
    playerActorPlayChildSlotsWithBlend(task, PLAYER_ANIMATION_FIRE, 0, 2);
}

/// Goes on with bullets alone.
void _recover(GameActor& actor, Task* task) {
    // Tried again in each recovering call. A bullet leaves cooldownTicks at 0, so fire can go on
    // at once; after a battery its 18 ticks must be over first.
    if (playerActorReadAttackButton(task) == PLAYER_ACTOR_ATTACK_BUTTON_PRIMARY &&
        playerActorQueryWeaponLoads(PLAYER_ACTOR_ATTACK_BUTTON_PRIMARY) &&
        actor.attackControl.cooldownTicks == 0) {
        actor.statePhase = MP5A5_WAITS;
    } else {
        endFirearm(task, _gBullet);
    }
}

} // namespace

void mp5a5AttackState(Task* task) {
    GameActor& actor = *gameActorOf(task);
    playerActorTrackLockTarget(task);
    actor.stateTimer -= actor.stateTimer > 0;
    switch (actor.statePhase) {
    case FIREARM_READIES:
        beginFirearm(task, _gBullet);
        // beginFirearm leaves stateTimer alone, and a remainder would delay the first shot.
        actor.stateTimer = 0;
        break;
    case FIREARM_AWAITS_POSE:
        awaitFirearmPose(actor);
        break;
    case FIREARM_FIRES:
    case MP5A5_WAITS:
        if (actor.stateTimer == 0) {
            actor.rumblePosted = 0;
            _fire(actor, task);
        }
        break;
    case MP5A5_HITS:
        // Set before _recover, which may replace it with MP5A5_WAITS.
        actor.statePhase = MP5A5_RECOVERS;
        resolveShot(task);
        _recover(actor, task);
        break;
    case MP5A5_BATTERY_HITS:
        actor.statePhase = MP5A5_RECOVERS;
        // A battery's shot leaves no impact mark or sound, so the body is disarmed without
        // resolveShot.
        playerActorDisarmWeaponBody(actor);
        [[fallthrough]];
    case MP5A5_RECOVERS:
        _recover(actor, task);
        break;
    }
}
