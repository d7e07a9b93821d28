// The weapons of the soldier who goes with the heroine, as his module has them.
#pragma once

#include "gameplay/heroine/companion.h"

// All by companionVariant.
/// As PlayerStatus::weapon counts them.
extern const s16 gActor800100WeaponIdsByResourceVariant[COMPANION_SOLDIER_VARIANTS];
/// The WeaponAttack of each.
extern const s16 gActor800100AttackRowsByResourceVariant[COMPANION_SOLDIER_VARIANTS];
/// How often he fires before he reloads.
extern const u8 gActor800100AttackAllowancesByResourceVariant[COMPANION_SOLDIER_VARIANTS];
