// What becomes of her whom an arm has hit: she flies, lies for a moment, gets up and raises her weapon. That
// goes on when the arm has gone.
#pragma once

#include "main/models/coord.h"

struct Enemy;

namespace actor_503500 {

/// Throws her along a yaw. She faces the place `from`, or has her back to it. Does nothing while something
/// else has her.
void throwHer(const Enemy* arm, const VECTOR3& from, s32 way);

} // namespace actor_503500
