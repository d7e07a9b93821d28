// The cycle that all firearms share: the weapon comes up, fires, hits, and comes to rest. A weapon is a row
// of numbers and a short function of its phases:
//
//     void p08AttackState(Task* task) {
//         GameActor& actor = *gameActorOf(task);
//         switch (actor.statePhase) {
//         case FIREARM_READIES:
//             beginFirearm(task, _gP08);
//             ...
//
// The held weapon's number (PlayerStatus::weapon) tells its sounds, its load and its flash, so that weapons
// of one family share the function.
#pragma once

#include "gameplay/heroine/game_actor.h"

/// GameActor::statePhase. What follows FIREARM_FIRES is the family's own.
enum FirearmPhase : u16 {
    FIREARM_READIES = 0,
    FIREARM_AWAITS_POSE = 1,
    FIREARM_FIRES = 2,
};

struct Firearm {
    s32 flash;         // the effect at its muzzle
    u8 readyBlend;     // frames to the pose when she was moving; at once when she stood
    s8 cancelTicks;    // of recovery, until a held button ends it
    s16 cooldown;      // frames until the next attack
    s16 burstInterval; // frames between the shots of a burst
};

/// FIREARM_READIES: into the attack's state and the pose to fire from.
void beginFirearm(Task* task, const Firearm& firearm);
/// FIREARM_AWAITS_POSE
void awaitFirearmPose(GameActor& actor);

/// One round: the weapon hits until resolveShot(). The clip that shows it is up to the caller.
void fireRound(Task* task, const Firearm& firearm);
/// In the frame after the shot: the weapon hits no longer, and a wall shows where it was hit.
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
