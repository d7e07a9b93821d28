// A vector brought to length 4096 without the console's table.
#pragma once

#include "vantic/types.h"

/// Each component is rounded to the nearest; a zero vector stays.
void unitVector(double x, double y, double z, s16* components);
