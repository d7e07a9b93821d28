// Tobrin's memo: it lies at the terminal room's telephone once Kesra has been called in the nursery.
#pragma once

#include "vantic/types.h"

constexpr s32 THING_TOBRINS_MEMO = 59; // among the shelter's things
