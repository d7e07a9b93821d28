// What scenes of the gorge need from outside.
#pragma once

#include "gameplay/areas/room.h"

namespace mine_gorge {

/// Lays the board over the gap, as when she uses it there. The scene that shows it follows.
RoomKeyItemUse layBoard();

} // namespace mine_gorge
