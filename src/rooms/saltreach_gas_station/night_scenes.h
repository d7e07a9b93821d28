// The scenes of the gas station by night, and what they show.
#pragma once

#include "vantic/types.h"

namespace gas_station {

/// Scavengers come out of the dark around the burning car, and the fight begins.
void playEncounter();
/// The last of them has fallen, and the battle still waits for the talk that follows.
void restAfterFight();
void playTalkAfterFight();
/// Puts Darro where he waits from then on.
void placeCompanion();
void talkToCompanion();

// --- Lines of light in the dark

/// A red spot that looks for them along its way, and the beam that makes it.
void startSearchingLine();
/// The beam at the muzzle of the companion's gun.
void startGunLine();
void endLines();
/// What stands around the car is seen by flashes. `false` leaves it in the dark.
void setFlicker(bool isOn);
/// Shows flash 0 to 2; any other number ends it.
void flash(s32 number);

} // namespace gas_station
