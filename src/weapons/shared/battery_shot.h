// Pistols and sub-machine guns with a second barrel, which fires a battery's charge: the P229 and the MP5A5.
#pragma once

#include "weapons/shared/firearm.h"

/// Fires one of the weapon's own rounds.
void fireBullet(Task* task, const Firearm& firearm);
/// Fires a charge: wide and silent, and through whatever stands there. Its flash goes with the weapon.
void fireBattery(Task* task, const Firearm& firearm);
