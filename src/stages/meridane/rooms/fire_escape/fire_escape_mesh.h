// The fire escape's walls and floors. Who bars the way there changes them.
#pragma once

#include "gameplay/collision/collision_grid_types.h"

extern WorldCollisionGrid gMeridaneFireEscapeCollisionGrid;
