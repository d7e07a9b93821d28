/*
 * Defines the one generator state behind randomNext(), zero at start-up.
 */
#include "main/memory/random.h"

u32 gRandomLcgState;
