// Shadows of limbs on a floor that has edges, and on a wall.
#pragma once

#include "shared/kit/joints.h"

/// Moves a shadow's corners to where there is floor.
using KeepOnFloor = void (*)(SVECTOR (&corners)[4]);
/// As drawLimbShadows(), on a floor that has edges. `keep` may be null.
void drawLimbShadowsOn(const Task* task, std::span<const LimbShadow> shadows, s32 floorY, const u8 (&rgb)[3],
                       KeepOnFloor keep);
/// As drawLimbShadows(), on a wall that faces along z, for what climbs it.
void drawLimbShadowsOnWall(const Task* task, std::span<const LimbShadow> shadows, s32 wallZ,
                           const u8 (&rgb)[3]);
