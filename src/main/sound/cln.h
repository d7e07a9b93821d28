#pragma once

#include "vantic/types.h"

/// The natural logarithm in 4.12 of a 4.12 number, the same on every machine. Numbers of 0 or below give the
/// smallest s32.
s32 cln(s32 x);
