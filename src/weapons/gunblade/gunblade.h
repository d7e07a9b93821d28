// What the gunblade's blow and its trail share.
#pragma once

#include "main/tasks/task_types.h"

/// PlayerStatus::weaponSlotItem
enum GunbladeShell : u8 { GUNBLADE_BUCKSHOT = 13, GUNBLADE_FIREFLY = 14, GUNBLADE_SLUG = 15 };

/// The trail of a blow. `weapon` may be null.
void gunbladeSpawnTrail(Task* weapon);
/// It turns yellow and bursts with the shell that was set off.
void gunbladeRequestChargeFlash(s32 ammunitionIndex);
