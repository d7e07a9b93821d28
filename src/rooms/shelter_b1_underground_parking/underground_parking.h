// What the underground parking's files share, and the scene in which its car wakes.
#pragma once

#include "gameplay/areas/room.h"

namespace underground_parking {

/// What was entered at the panel is forgotten with the room.
void resetPanel();
void openPanel();

/// After the menu has closed.
RoomKeyItemUse wakeCar();

} // namespace underground_parking
