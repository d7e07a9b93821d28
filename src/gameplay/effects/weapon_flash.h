// The flash of a gun.
#pragma once

#include "main/models/coord.h"

// The value also picks the row of the muzzle table: 30 to 32 give 496, and 33 gives 320. A new
// profile needs a row there as well.
enum EffectWeaponFlashProfile : u8 {
    EFFECT_WEAPON_FLASH_PROFILE_P08 = 1,
    EFFECT_WEAPON_FLASH_PROFILE_M93R = 2,
    EFFECT_WEAPON_FLASH_PROFILE_M950 = 3,
    EFFECT_WEAPON_FLASH_PROFILE_P229 = 5,
    EFFECT_WEAPON_FLASH_PROFILE_MP5A5 = 30,
    EFFECT_WEAPON_FLASH_PROFILE_MP5A5_UPGRADE_1 = 31,
    EFFECT_WEAPON_FLASH_PROFILE_MP5A5_UPGRADE_2 = 32,
    EFFECT_WEAPON_FLASH_PROFILE_NPC_PISTOL = 33,
};

/// The frame must be composed.
void _effectDrawMuzzleFlash(const GfxCoord* coord, s32 size, s32 angle);
