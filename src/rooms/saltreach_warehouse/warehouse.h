// The warehouse's light, which falls through a window and through holes in the roof, and its scene.
#pragma once

#include "gameplay/areas/room.h"

struct Task;

namespace warehouse {

/// Draws what the view shows of it. `effects` is the task of the room's effects.
void drawDaylight(Task* effects);
void drawMoonlight(Task* effects);

/// By day she repairs the machine, behind a black picture.
RoomKeyItemUse playRepair();

} // namespace warehouse
