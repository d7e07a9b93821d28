// What the files of the forked tunnel share.
#pragma once

#include "gameplay/scripts/script.h"

namespace mine_forked_tunnel {

/// Of the disc's things in this room, by which scripts find it.
constexpr s32 MACHINE = 55;
enum MachineCommand : u16 { MACHINE_RESETS, MACHINE_TIPS_ARM, MACHINE_ROLLS, MACHINE_IS_PARKED };

/// She has thrown the switch, and watches.
void playSwitch();

} // namespace mine_forked_tunnel
