// What the foot of the water tower has by day and by night.
#pragma once

#include "gameplay/areas/room.h"

namespace water_tower {

constexpr s32 COMMAND_MECHANISM = 7; // of the captions

/// GAME_FLAG_WATER_TOWER_PROGRESS
enum Progress : s32 { NOBODY_MET, CHASERS_MET, RUN_MADE };
/// GAME_FLAG_WATER_TOWER_MECHANISM_STATE: where the block is.
enum Mechanism : s32 { NEVER_USED, BLOCK_IS_BACK, BLOCK_IS_OUT, BLOCK_STAYS_OUT };

s32 resolveDoor(const RoomEventMsg& request, RoomEventMsg& reply);
s32 cue(s32 number);

} // namespace water_tower
