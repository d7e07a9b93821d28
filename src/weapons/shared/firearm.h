// The cycle that all firearms share: the weapon comes up, fires, hits, and comes to rest. A weapon is a row
// of numbers and a short function of its phases:
//
//     void p08AttackState(Task* task) {
//         const Firearm& firearm = ...;
//         GameActor& actor = *gameActorOf(task);
//         switch (actor.statePhase) {
//         case FIREARM_READIES:
//             beginFirearm(task, firearm);
//             ...
//
// The held weapon's number (PlayerStatus::weapon) tells its sounds, its load and its flash, so that weapons
// of one family share the function.
#pragma once

#include "gameplay/heroine/game_actor.h"
#include "gameplay/heroine/player_weapon.h"

/// GameActor::statePhase. What follows FIREARM_FIRES is the family's own.
enum FirearmPhase : u16 {
    FIREARM_READIES = 0,
    FIREARM_AWAITS_POSE = 1,
    FIREARM_FIRES = 2,
};

/// Which attack button gives a shot the second of the weapon's two keys.
enum FirearmAlternate : u8 {
    FIREARM_ALTERNATE_NEVER,
    FIREARM_ALTERNATE_PRIMARY,
    FIREARM_ALTERNATE_SECONDARY,
    FIREARM_ALTERNATE_ALWAYS,
};

struct Firearm {
    s32 flash;         // the effect at its muzzle
    u8 readyBlend;     // frames to the pose when she was moving; at once when she stood
    s8 cancelTicks;    // of recovery, until a held button ends it
    s16 cooldown;      // frames until the next attack
    s16 burstInterval; // frames between the shots of a burst
    FirearmAlternate alternate = FIREARM_ALTERNATE_NEVER;
    u8 shotSound = WEAPON_SOUND_SHOT;
    bool isQuiet = false;          // the creatures don't hear it
    bool showsLoad = false;        // the flash differs with what is loaded
    bool isReadyAfterClip = false; // the cooldown is only for who cuts the recovery short
    bool endsWithClip = false;     // no button cuts the recovery short
    bool tracksTarget = false;     // she turns with her target while she fires
};

/// FIREARM_READIES: begins the attack, and the way to the pose to fire from.
void beginFirearm(Task* task, const Firearm& firearm);
/// FIREARM_AWAITS_POSE: goes on once she has the pose.
void awaitFirearmPose(GameActor& actor);
/// Marks the next shots with the weapon's first or second key, by GameActor::attackButton.
void chooseFirearmKey(Task* task, const Firearm& firearm);
/// The shot ends at the first surface, and at the first creature unless it passes through them.
void limitShot(GameActor& actor, bool passesCreatures = false);

/// The weapon hits until resolveShot() or playerActorDisarmWeaponBody().
void armWeaponBody(GameActor& actor);
/// Fires one round: the weapon hits until resolveShot(). The clip that shows it is up to the caller.
void fireRound(Task* task, const Firearm& firearm);
/// Takes a round from the load, with its sound and flash, but without the line along which it hits.
void spendRound(Task* task, const Firearm& firearm);
/// To be called in the frame after the shot: the weapon hits no longer, and a wall shows where it was hit.
void resolveShot(Task* task, s32 signalNoise = 1);

/// actionValue counts the rounds that are still to be fired, stateTimer the frames to the next. False when
/// the last one is resolved.
bool stepBurst(Task* task, const Firearm& firearm);

enum FirearmRecovery : s32 {
    FIREARM_RECOVERS,
    FIREARM_RECOVERED, // the clip is over
    FIREARM_CUT_SHORT, // she wants to do something else
};
FirearmRecovery recoverFirearm(Task* task);
/// The last phase of most: recovers, then ends the attack. A cooldown of 0 leaves what was set with the shot.
void endFirearm(Task* task, const Firearm& firearm);
