// What rides have in common (rooms/kit/scenes/ride.h).
#pragma once

#include "discmake/content/rooms/kit/room_plan.h"

/// The pad trembles once a tread. `table` is the name without "Commands" and "Segments".
void addRideShakes(RoomPlan& room, const std::string& table);

/// For the movie in which an escalator's treads move by one in eight pictures: its motor, and a clack with
/// each.
double listenToEscalator(double seconds, bool isRight);
