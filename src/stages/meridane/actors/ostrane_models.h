// Ostrane's golem and what it carries: in the fight on the landing pad, and when it leaves.
#pragma once

#include "main/models/tmd_types.h"

constexpr s32 OSTRANE_PARTS = 19;
extern TmdSource gOstraneBody, gOstraneSword, gOstraneChestPiece, gOstraneProp;

enum OstraneJoint : u8 {
    OSTRANE_HIPS = 1,
    OSTRANE_CHEST = 3,
    OSTRANE_RIGHT_HAND = 8,
    OSTRANE_LEFT_HAND = 12
};
