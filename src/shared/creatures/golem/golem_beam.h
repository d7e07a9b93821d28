// The red beam with which golems aim.
#pragma once

#include "vantic/gte_types.h"

namespace golem {

/// Draws it between two points of a composed frame. What comes too close to the camera is left out.
void golemDrawBeam(const MATRIX& frame, const VECTOR& from, const VECTOR& to);

} // namespace golem
