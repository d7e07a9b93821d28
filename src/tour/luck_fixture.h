// Who plays a fight well enough wins it, whatever luck brings. CY_SEED=7 brings another one than CY_SEED=8.
#pragma once

#include "main/memory/random.h"

#include <cstdlib>

inline void tryLuck() {
    constexpr u32 FAR_APART = 0x9E3779B1;
    const char* const seed = std::getenv("CY_SEED");
    gRandomLcgState = FAR_APART * static_cast<u32>(seed ? std::atoi(seed) : 1);
}
