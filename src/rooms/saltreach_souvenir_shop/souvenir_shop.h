// What the souvenir shop has by day and by night: nothing but the light of its windows.
#pragma once

#include "rooms/kit/lights/glows.h"
#include "rooms/kit/room_logic.h"

namespace souvenir_shop {

extern const RoomLogic ROOM;

/// Draws the light of the hour. `effects` is the task of the room's effects.
void drawWindowLight(Task* effects, GlowPrism light);

} // namespace souvenir_shop
