// The gunblade: a sword that carries Kesra round, with a shotgun along its blade. While a blow lasts, a shell
// can be set off in it.
#include "weapons/gunblade/gunblade.h"

#include "gameplay/combat/damage_tables.h"
#include "gameplay/effects/effect_ids.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/items/equipment.h"
#include "gameplay/sounds/placed_sound.h"
#include "port/assets/asset_rows.h"
#include "weapons/shared/lunge.h"
#include "weapons/shared/shells.h"

// Runs both attacks of the gunblade from one state function, and the button decides between them
// once the pose is reached. A blow goes from swinging to cutting and may become charged on the
// way; a shot is fired in one call and resolved in the next. Both end in GUNBLADE_RECOVERS. They
// share the actor's weapon body and its shape, so each sets key and shape anew before it strikes.
CY_MODEL("gunblade", gGunbladeWeaponModel, 1);

namespace {

constexpr Firearm _gGunblade = {
    .flash = EffectRow::effectControlTaskA1,
    .readyBlend = 6,
    .shotSound = WEAPON_SOUND_SECOND_SHOT,
    .showsLoad = true,
    .endsWithClip = true,
};

enum GunbladePhase : u16 {
    GUNBLADE_SWINGS = FIREARM_FIRES + 1,
    GUNBLADE_CUTS, // a shell can be set off
    // Looks the same as GUNBLADE_CUTS to the timer, but the button is no longer read, so one blow
    // sets off one shell at most.
    GUNBLADE_CUTS_CHARGED,
    GUNBLADE_SHOT_HITS,
    GUNBLADE_RECOVERS,
};

constexpr s32 GUNBLADE_SOUND_SLASH = 6, GUNBLADE_SOUND_CONTACT = 7, GUNBLADE_SOUND_CHARGED_SLASH = 8;

// The blow takes 18 + 8 = 26 calls of _slash(), and the cut begins in the 18th.
constexpr s32 GUNBLADE_SLASH_WINDUP_FRAMES = 18, GUNBLADE_CHARGE_WINDOW_FRAMES = 8;
// Counts down from 57 and still stands at 31 after those 26 calls, so she turns and advances
// through the whole blow.
constexpr s16 GUNBLADE_SPIN_COUNTER_TICKS = 57; // more than a blow lasts
constexpr s16 GUNBLADE_SPIN_YAW_STEP = 12;
constexpr s32 GUNBLADE_SPIN_ADVANCE_DIVISOR = 136;

constexpr s16 GUNBLADE_SLASH_RADIUS = 384;
constexpr s16 GUNBLADE_SHOT_REACH = 8704, GUNBLADE_SHOT_RADIUS = 256, GUNBLADE_BUCKSHOT_RADIUS = 2304;

void _strikeAs(GameActor& actor, s32 attack) {
    actor.collisionBodies[GAME_ACTOR_BODY_WEAPON].key = weaponAttackKey(PLAYER_ACTOR_WEAPON_GUNBLADE, attack);
}

// The second end stays where it is and the first is set `reach` beyond it along Z, so `nearRadius`
// belongs to the second. Different radii make a cone, as buckshot needs: 256 wide at the muzzle
// and 2304 at the far end.
void _reachOut(WorldCollisionCapsule& line, s32 reach, s16 nearRadius, s16 farRadius) {
    line.ends[0].vz = static_cast<s16>(line.ends[1].vz + reach);
    line.end1Radius = nearRadius;
    line.end0Radius = farRadius;
}

void _playSound(Task* task, s32 index, s32 signalNoise) {
    worldCoordPlaySound(&playerActorRoot(task), playerActorLoadedWeaponSound(index), signalNoise);
}

// --- The shot

void _shoot(GameActor& actor, Task* task) {
    actor.statePhase = GUNBLADE_SHOT_HITS;
    playerActorUpdateWeaponCollisionKey();
    const bool isBuckshot = gPlayerStatus.weaponSlotItem == WEAPON_ATTACK_BUCKSHOT;
    _reachOut(actor.weaponShape, GUNBLADE_SHOT_REACH, GUNBLADE_SHOT_RADIUS,
              isBuckshot ? GUNBLADE_BUCKSHOT_RADIUS : GUNBLADE_SHOT_RADIUS);
    prepareShell(actor);
    fireRound(task, _gGunblade);
    playerActorPlayChildSlotsWithBlend(task, PLAYER_ANIMATION_SECOND_FIRE, 0, 3);
}

// --- The blow

void _startSlash(GameActor& actor, Task* task) {
    actor.statePhase = GUNBLADE_SWINGS;
    actor.stateTimer = GUNBLADE_SLASH_WINDUP_FRAMES;
    actor.actionValue = 0; // it has touched nobody yet
    actor.gunbladeSpinTicks = GUNBLADE_SPIN_COUNTER_TICKS;
    weaponRecordUse(PLAYER_ACTOR_WEAPON_GUNBLADE);
    // The blow starts with the plain key; _setOffShell() may replace it while the cut is under
    // way.
    _strikeAs(actor, WEAPON_ATTACK_GUNBLADE);
    _reachOut(actor.weaponShape, gPlayerActorWeaponReaches[PLAYER_ACTOR_WEAPON_GUNBLADE],
              GUNBLADE_SLASH_RADIUS, GUNBLADE_SLASH_RADIUS);
    limitShot(actor, true);
    playerActorPlayChildSlotsWithBlend(task, PLAYER_ANIMATION_FIRE, 0, 3);
}

void _cut(GameActor& actor, Task* task) {
    actor.statePhase = GUNBLADE_CUTS;
    actor.stateTimer = GUNBLADE_CHARGE_WINDOW_FRAMES;
    // Armed only now, so the windup hurts nobody. The body stays armed until the call after the
    // blow's last, which is why it is live for nine frames.
    armWeaponBody(actor);
    _playSound(task, GUNBLADE_SOUND_SLASH, 0);
    gunbladeSpawnTrail(actor.equipmentTasks[1]);
}

void _setOffShell(GameActor& actor, Task* task) {
    // Comes before the look at the load, so an empty gunblade clicks once and not in every frame
    // in which the button is read.
    actor.statePhase = GUNBLADE_CUTS_CHARGED;
    if (playerActorQueryWeaponLoads(PLAYER_ACTOR_ATTACK_BUTTON_PRIMARY) == 0) {
        _playSound(task, WEAPON_SOUND_EMPTY_CLICK, 0);
        return;
    }
    // Read before the load is consumed, as the key and the burst both need the shell that goes
    // off.
    const s32 shell = gPlayerStatus.weaponSlotItem;
    // The charged attacks follow the order of the shells from buckshot on, but the slug's isn't
    // next in line and is named on its own. In the test's keys they end in 0x18, 0x19 and 0x20.
    _strikeAs(actor, shell == WEAPON_ATTACK_SLUG
                         ? s32{WEAPON_ATTACK_CHARGED_SLUG}
                         : WEAPON_ATTACK_CHARGED_BUCKSHOT + shell - WEAPON_ATTACK_BUCKSHOT);
    equipmentConsumeWeaponLoad(INVENTORY_ITEM_GUNBLADE, EQUIPMENT_WEAPON_LOAD_CONSUME_PRIMARY);
    _playSound(task, GUNBLADE_SOUND_CHARGED_SLASH, 1);
    gunbladeRequestChargeFlash(shell);
}

// The timer comes first, so the button already counts in the call that begins the cut. That makes
// eight calls in which a shell can be set off: this one and the seven after it. In the last call
// of the blow the phase has moved on.
void _slash(GameActor& actor, Task* task) {
    if (--actor.stateTimer == 0) {
        if (actor.statePhase == GUNBLADE_SWINGS) {
            _cut(actor, task);
        } else {
            actor.statePhase = GUNBLADE_RECOVERS;
        }
    }
    if (actor.statePhase == GUNBLADE_CUTS &&
        playerActorReadAttackButton(task) == PLAYER_ACTOR_ATTACK_BUTTON_SECONDARY) {
        _setOffShell(actor, task);
    }
    // `actionValue` remembers that the blow has touched an enemy, so the sound comes once although
    // the contact lasts for several frames.
    if (actor.actionValue == 0 &&
        worldCollisionCountContactsByKind(actor.weaponContacts, WORLD_COLLISION_KIND_ENEMY << 16)) {
        actor.actionValue = 1;
        _playSound(task, GUNBLADE_SOUND_CONTACT, 0);
    }
    if (actor.gunbladeSpinTicks > 0) {
        actor.gunbladeSpinTicks--;
        // The mask wraps the yaw, so it stays within one turn.
        actor.rotation.vy = (actor.rotation.vy + GUNBLADE_SPIN_YAW_STEP) & YAW_MASK;
        lunge(task, 1, GUNBLADE_SPIN_ADVANCE_DIVISOR);
    }
}

} // namespace

void gunbladeAttackState(Task* task) {
    GameActor& actor = *gameActorOf(task);
    switch (actor.statePhase) {
    case FIREARM_READIES:
        beginFirearm(task, _gGunblade);
        break;
    case FIREARM_AWAITS_POSE:
        awaitFirearmPose(actor);
        break;
    case FIREARM_FIRES:
        if (actor.attackButton == PLAYER_ACTOR_ATTACK_BUTTON_PRIMARY) {
            _startSlash(actor, task);
        } else {
            _shoot(actor, task);
        }
        break;
    case GUNBLADE_SWINGS:
    case GUNBLADE_CUTS:
    case GUNBLADE_CUTS_CHARGED:
        _slash(actor, task);
        break;
    case GUNBLADE_SHOT_HITS:
        // Contacts are resolved a call after the shot. Falling through disarms the body in this
        // same call, so the shot strikes once.
        actor.statePhase = GUNBLADE_RECOVERS;
        resolveShell(task);
        [[fallthrough]];
    case GUNBLADE_RECOVERS:
        // Needed for the blow, which reaches this phase with its body still armed.
        playerActorDisarmWeaponBody(actor);
        endFirearm(task, _gGunblade);
        break;
    }
}
