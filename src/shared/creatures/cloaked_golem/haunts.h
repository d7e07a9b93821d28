// The places of a room in which the heroine is attacked out of thin air. In other rooms a cloaked golem never
// shows itself.
#pragma once

#include "vantic/types.h"

#include <span>

namespace cloaked_golem {

struct Haunt {
    bool isBox;
    s16 radius; // around x, z: there she is seized from behind
    s16 yaw;    // in a box it comes from x, z, and faces this way
    s16 x, z;
    s16 minX, maxZ, maxX, minZ;
};

struct HauntedRoom {
    std::span<const Haunt> haunts;
};
/// The room where she is. Null when such a golem doesn't know it.
const HauntedRoom* knightsRoom();
const HauntedRoom* bishopsRoom();

} // namespace cloaked_golem
