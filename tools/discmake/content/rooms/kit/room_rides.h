// What rides have in common (rooms/kit/scenes/ride.h).
#pragma once

#include "discmake/content/rooms/kit/room_plan.h"

/// The pad trembles once a tread. `table` is the name without "Commands" and "Segments".
void addRideShakes(RoomPlan& room, const std::string& table);
