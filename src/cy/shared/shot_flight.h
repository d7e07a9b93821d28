// How a power's projectile flies.
#pragma once

#include "main/models/coord.h"

struct Task;

/// Turns an effect as the heroine stands: it leaves her hand, but flies where she looks.
void aimShotAhead(Task* task);
/// An effect with a ShotBody goes on by `step`, unless a wall is in its way: steps are longer than the body
/// that watches walls. Gives what it has met, like takeShotContact().
u16 flyShot(Task* task, const SVECTOR& step);
