// What room 6 of the motel has by day and by night.
#pragma once

#include "rooms/kit/lights/room_effects.h"

namespace motel_room_6 {

constexpr s32 COMMAND_TELEPHONE = 22; // of the captions

/// The call of the chapter.
void telephone();
/// The lamp beside the telephone.
extern const RoomEffects EFFECTS;

} // namespace motel_room_6
