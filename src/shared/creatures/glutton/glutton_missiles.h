// What gluttons throw. Each piece is a child of its glutton: it ends with it, or when the fight is over. A
// module's own pieces ask throwerOf().
#pragma once

#include "shared/creatures/glutton/glutton.h"

namespace glutton {

/// Wreckage, which flies level from under its right leg; and what remains of an eaten chaser, out of its
/// neck.
enum MissileRow : s32 { MISSILE_WRECKAGE, MISSILE_REMAINS };
void throwMissile(Enemy* glutton, MissileRow row);

inline Work& throwerOf(const Task* missile) {
    return workOf<Work>(missile->parent);
}
/// Lights a piece where it is.
void relightMissile(Enemy* enemy, const Task* missile);
/// Draws a shadow on the floor under a piece, as dark as the room has them.
void drawMissileShadow(const GfxCoord& root, s32 size);

} // namespace glutton
