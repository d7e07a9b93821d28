// Who plays a fight well enough wins it, whatever luck brings. CY_SEED=7 brings another one than CY_SEED=8.
#pragma once

#include "main/memory/random.h"

#include <cstdlib>

/// What CY_SEED tells, for other ideas than usual.
inline u32 toldSeed(u32 otherwise) {
    const char* const told = std::getenv("CY_SEED");
    return told ? static_cast<u32>(std::atoi(told)) : otherwise;
}

inline void tryLuck() {
    constexpr u32 FAR_APART = 0x9E3779B1;
    gRandomLcgState = FAR_APART * toldSeed(1);
}
