// How Darro sounds.
#pragma once

#include "main/saves/savedata.h"

/// He groans, whatever he is armed with: his weapons' banks have it alike, and only one of them is loaded.
inline s32 darroGroan() {
    constexpr s32 WITHOUT_WEAPON = 0x4064000A, VARIANT_SHIFT = 16;
    return WITHOUT_WEAPON + (gMcSaveData[0].state.companionVariant << VARIANT_SHIFT);
}
