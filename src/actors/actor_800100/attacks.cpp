// What Darro fires: single shots, grenades, bursts, and the flames of his pyke. GameActor::stateAux counts
// the phases of an attack.
#include "actors/actor_800100/actor_800100.h"

#include "gameplay/effects/effect.h"
#include "gameplay/effects/weapon_flash.h"
#include "gameplay/heroine/player_motion.h"
#include "gameplay/heroine/player_weapon.h"
#include "gameplay/sounds/placed_sound.h"
#include "main/memory/random.h"
#include "main/sound/sound.h"
#include "vantic/os.h"
#include "weapons/shared/firearm.h"
#include "weapons/shared/flamethrower.h"
#include "weapons/shared/launcher_grenade.h"

namespace actor_800100 {

namespace {

// Runs the attack with whatever weapon he carries, one frame for each call of fire, which picks
// the routine by weapon. A bullet arms the weapon's collision body in one frame and what it met is
// read in a later one, so the two steps can't be joined. attacksRemaining holds the rounds in the
// magazine, and repeatsRemaining the attacks still to come. When the latter reaches 0, attack() in
// combat.cpp stops calling and he decides anew.
constexpr s32 SOUND_SHOT = 0x40650001, SOUND_LAUNCH = 0x40660001, SOUND_M950_SHOT = 0x40670001,
              SOUND_RIFLE_SHOT = 0x40680001, SOUND_FLAME = 0x40680002;

/// Of a flash: it isn't the heroine's.
constexpr s32 COMPANION_FLASH = 1 << 16;

auto& _combatOf(const GameActor& actor) {
    return actor.companionWork->activity.combat;
}

void _stand(GameActor& actor) {
    actor.movementMode = GAME_ACTOR_MOVEMENT_STOPPED;
    actor.turnRateIndex = PLAYER_ACTOR_TURN_NONE;
    actor.animationState = PLAYER_ACTOR_ANIMATION_FREE;
}

/// The shots to come end at the first creature.
void _aimShots(GameActor& actor, Task* task, bool isAlternate) {
    // Has to come before armWeaponBody. The M950 and the rifle do it once for a whole burst.
    playerActorSetWeaponAttackFlags(task, 0, isAlternate);
    actor.collisionBodies[GAME_ACTOR_BODY_WEAPON].flags |= WORLD_COLLISION_BODY_SINGLE_CONTACT;
}

/// Without a weapon it is neither seen nor heard there.
void _showAtWeapon(const GameActor& actor, s32 flash, s32 argument, s32 sound) {
    // A sound of 0 means none: the handgun and the M950 play theirs at his own root instead, where
    // it is heard even without a weapon task.
    if (const Task* const weapon = actor.equipmentTasks[1]) {
        effectSpawn(flash, &playerActorRoot(weapon), argument, nullptr);
        if (sound) {
            worldCoordPlaySound(&playerActorRoot(weapon), sound, 1);
        }
    }
}

// The actor can be const because the rounds lie behind its companionWork pointer. Subtracting the
// comparison keeps an empty magazine at 0, where a plain decrement would wrap the u8 to 255.
void _spendRound(const GameActor& actor) {
    u8& rounds = _combatOf(actor).attacksRemaining;
    rounds -= rounds > 0;
}

/// In a frame after the shot: what it met is known now.
void _resolveShot(GameActor& actor) {
    // Disarmed whether or not anything was met, so that one shot doesn't go on hitting in later
    // frames.
    playerActorDisarmWeaponBody(actor);
    GfxCoord impact;
    if (actor.equipmentTasks[1] &&
        weaponFindImpact(actor.weaponContacts, playerActorRoot(actor.equipmentTasks[1]), &impact)) {
        effectSpawn(EFFECT_IMPACT_SPARK, &impact, 0, nullptr);
        worldCoordPlaySound(&impact, SOUND_BULLET_IMPACT, 1);
    }
}

// Judged by the arm's animation slot alone: the clip is over once that slot no longer advances.
bool _isClipOver(Task* task) {
    constexpr s32 ARM = 8;
    return !playerActorIsSlotAdvancingLinearly(task, ARM, 0, 0);
}

/// An empty magazine ends the attacks: he reloads first.
void _endAttack(GameActor& actor, Task* task, s16 cooldown) {
    auto& combat = _combatOf(actor);
    actor.attackControl.cooldownTicks = cooldown;
    // Can't wrap below 0, since attack() calls fire only while repeats are left. With no rounds it
    // becomes 0, so he goes back to deciding, and _beginAttacks sends him to reload when he next
    // wants to attack.
    combat.repeatsRemaining = combat.attacksRemaining ? combat.repeatsRemaining - 1 : 0;
    enterAttack(task);
}

// --- The P229: one shot after the other

void _fireHandgun(GameActor& actor, Task* task) {
    enum Phase : u16 { FIRES, HITS, RECOVERS };
    switch (actor.stateAux) {
    case FIRES:
        actor.stateAux = HITS;
        _stand(actor);
        _spendRound(actor);
        _aimShots(actor, task, false);
        armWeaponBody(actor);
        worldCoordPlaySound(&playerActorRoot(task), SOUND_SHOT, 1);
        _showAtWeapon(actor, EFFECT_HANDGUN_MUZZLE_FLASH, EFFECT_WEAPON_FLASH_PROFILE_NPC_PISTOL, 0);
        companionPlay(task, DARRO_CLIP_FIRE, 3);
        break;
    // Goes on into RECOVERS, so a clip that has already ended is noticed in the same frame.
    case HITS:
        actor.stateAux = RECOVERS;
        _resolveShot(actor);
        [[fallthrough]];
    case RECOVERS:
        if (_isClipOver(task)) {
            _endAttack(actor, task, 10);
        }
        break;
    }
}

// --- The MM1: grenades, which find their own way

void _fireMm1(GameActor& actor, Task* task) {
    enum Phase : u16 { FIRES, RECOVERS };
    constexpr s32 LAUNCHER = 2, LONG_BARREL = 1 << PLAYER_ACTOR_GRENADE_MUZZLE_ROW_SHIFT;
    // Flags, the weapon's number from bit 8 up and the kind of round, packed into one argument.
    constexpr s32 GRENADE = PLAYER_ACTOR_GRENADE_COMPANION_SHOT | LONG_BARREL | PLAYER_ACTOR_WEAPON_MM1 << 8 |
                            WEAPON_ATTACK_GRENADE_ROUND;
    if (actor.stateAux == FIRES) {
        actor.stateAux = RECOVERS;
        // attack() doesn't call fire while a cooldown runs, so the end of the clip isn't looked
        // for until these ticks are over.
        actor.attackControl.cooldownTicks = 40;
        _stand(actor);
        _spendRound(actor);
        _showAtWeapon(actor, EFFECT_GRENADE_MUZZLE_FLASH, COMPANION_FLASH | PLAYER_ACTOR_WEAPON_MM1,
                      SOUND_LAUNCH);
        playerActorSpawnGrenadeProjectile(task, 1, LAUNCHER, GRENADE);
        companionPlay(task, DARRO_CLIP_FIRE, 3);
    } else if (_isClipOver(task)) {
        _endAttack(actor, task, 18);
    }
}

// --- The M950: one burst, whose shots repeatsRemaining counts

void _fireM950(GameActor& actor, Task* task) {
    enum Phase : u16 { BEGINS, AWAITS_SHOT, HITS };
    constexpr s32 INTERVAL = 3;
    // A reference, so the number drawn below replaces the one from _beginAttacks, and counting it
    // down to 0 is what ends the attack.
    u8& shots = _combatOf(actor).repeatsRemaining;
    switch (actor.stateAux) {
    case BEGINS:
        _stand(actor);
        // Three to ten shots.
        shots = static_cast<u8>(3 + (Vantic_Rand() & 7));
        _aimShots(actor, task, false);
        actor.stateTimer = INTERVAL;
        break;
    case HITS:
        _resolveShot(actor);
        // Also ends when the magazine runs dry in the middle of a burst. shots must then be
        // cleared by hand, or attack() would go on calling.
        if (--shots == 0 || _combatOf(actor).attacksRemaining == 0) {
            shots = 0;
            return;
        }
        actor.stateTimer = INTERVAL;
        break;
    }
    // All phases come through here, so the frame that sets the timer already counts. With an
    // INTERVAL of 3 the timer goes 2, 1, 0 and a shot falls on every third frame.
    actor.stateAux = AWAITS_SHOT;
    if (--actor.stateTimer > 0) {
        return;
    }
    actor.stateAux = HITS;
    _spendRound(actor);
    armWeaponBody(actor);
    worldCoordPlaySound(&playerActorRoot(task), SOUND_M950_SHOT, 1);
    _showAtWeapon(actor, EFFECT_HANDGUN_MUZZLE_FLASH, COMPANION_FLASH | PLAYER_ACTOR_WEAPON_M950, 0);
    companionPlay(task, DARRO_CLIP_FIRE, 2);
}

// --- The M4A1: three rounds, or the flamethrower below its barrel. actionValue counts what is left of them

enum RiflePhase : u16 {
    RIFLE_READIES,
    RIFLE_AWAITS_POSE,
    RIFLE_CHOOSES,
    RIFLE_FIRES,
    RIFLE_BURNS,
    RIFLE_RECOVERS
};

// A flame costs no round from the magazine.
void _ignite(GameActor& actor) {
    actor.stateAux = RIFLE_BURNS;
    actor.actionValue = 20;                 // frames, which begin
    actor.attackControl.cooldownTicks = 40; // after these
    weaponAskEffect(actor, FLAMETHROWER_FIRE);
    if (actor.equipmentTasks[1]) {
        worldCoordPlaySound(&playerActorRoot(actor.equipmentTasks[1]), SOUND_FLAME, 1);
    }
}

void _burn(GameActor& actor, Task* task) {
    // Nineteen calls only count, and the twentieth turns the flame down.
    if (--actor.actionValue > 0) {
        return;
    }
    actor.stateAux = RIFLE_RECOVERS;
    weaponAskEffect(actor, FLAMETHROWER_TO_PILOT);
    sndEvtRequestScriptStop(SOUND_FLAME, 1);
    companionPlay(task, DARRO_CLIP_PYKE_END, 2);
}

// Called with a count of 3 and a timer of 0, it fires on calls 1, 5 and 9. The first two shots are
// resolved when the timer runs out, on calls 4 and 8, and the last on call 10, which also ends the
// burst.
void _stepBurst(GameActor& actor, Task* task) {
    if (actor.actionValue == 0) {
        actor.stateAux = RIFLE_RECOVERS;
        _resolveShot(actor);
        return;
    }
    if (actor.stateTimer > 0) {
        if (--actor.stateTimer == 0) {
            _resolveShot(actor);
        }
        return;
    }
    actor.stateTimer = 3;
    _spendRound(actor);
    // Running out of rounds ends the burst early. The next call still resolves the shot fired now.
    actor.actionValue = _combatOf(actor).attacksRemaining ? actor.actionValue - 1 : 0;
    armWeaponBody(actor);
    _showAtWeapon(actor, EFFECT_RIFLE_MUZZLE_FLASH, COMPANION_FLASH | PLAYER_ACTOR_WEAPON_PYKE,
                  SOUND_RIFLE_SHOT);
    companionPlay(task, DARRO_CLIP_FIRE, 2);
}

void _fireRifle(GameActor& actor, Task* task) {
    constexpr s32 FLAME_CHANCE = 63; // out of 256
    switch (actor.stateAux) {
    case RIFLE_READIES:
        actor.stateAux = RIFLE_AWAITS_POSE;
        _stand(actor);
        companionPlay(task, DARRO_CLIP_AIM, 1);
        break;
    case RIFLE_AWAITS_POSE:
        // Waits until the aiming clip has a current record before he chooses.
        if (playerActorCurrentRecord(actor)) {
            actor.stateAux = RIFLE_CHOOSES;
        }
        break;
    case RIFLE_CHOOSES:
        // Draws from 0 to 62 light the flame, a little under one in four.
        if ((randomNext() & 0xFF) < FLAME_CHANCE) {
            _ignite(actor);
            break;
        }
        actor.stateAux = RIFLE_FIRES;
        // A timer of 0 lets the first round go off in this same frame, through the case below.
        actor.stateTimer = 0;
        actor.actionValue = 3;
        _aimShots(actor, task, true);
        [[fallthrough]];
    case RIFLE_FIRES:
        _stepBurst(actor, task);
        break;
    case RIFLE_BURNS:
        _burn(actor, task);
        break;
    case RIFLE_RECOVERS:
        if (_isClipOver(task)) {
            _combatOf(actor).repeatsRemaining = 0; // he decides anew after each
            actor.attackControl.cooldownTicks = 15;
            enterAttack(task);
        }
        break;
    }
}

} // namespace

void fire(Task* task) {
    GameActor& actor = *gameActorOf(task);
    switch (companionWeapon()) {
    case PLAYER_ACTOR_WEAPON_MM1:
        _fireMm1(actor, task);
        break;
    case PLAYER_ACTOR_WEAPON_M950:
        _fireM950(actor, task);
        break;
    case PLAYER_ACTOR_WEAPON_PYKE:
        _fireRifle(actor, task);
        break;
    // The handgun also stands in for any weapon not named above.
    default:
        _fireHandgun(actor, task);
        break;
    }
}

// Every routine's first phase is 0, so this fits whichever weapon he carries, and also one that
// was changed since the last attack.
void enterAttack(Task* task) {
    companionEnterState(task, DARRO_ATTACK).stateAux = 0;
}

} // namespace actor_800100
