// What the heroine chose to load in the midst of a battle, until her hands have done it.
#pragma once

#include "vantic/types.h"

/// 0 for nothing; below 0 for the second load.
extern s32 gEquipmentPendingConsumableId;
/// 1 when her hands begin as soon as the menu has closed.
extern s32 gEquipmentMenuReloadPending;
/// Gives the amount loaded, or EQUIPMENT_WEAPON_LOAD_FAILED.
s32 equipmentLoadPendingConsumable(s32 weaponItemId);
