// The sun over a place that has no lamps by day: in its pictures, and on whoever stands there. The room's
// code tells ROOM_DIRECTIONAL_LIGHTS.
//
//     addSunlight(room, "room/saltreach_breezeway/_gSaltreachBreezeway", {-1500, -3200, -2200});
#pragma once

#include "discmake/content/rooms/kit/room_plan.h"

/// `tables` is how the keys of its tables begin. The last one leads from the ground to the sun.
void addSunlight(RoomPlan& room, const std::string& tables, VECTOR3 towardsSun);

/// Its two halves, where the game's sun isn't quite that of the pictures. Sand throws some of it back.
void addSunOnFigures(RoomPlan& room, const std::string& tables, VECTOR3 towardsSun, VECTOR3 towardsSand);
void addSunInPictures(RoomPlan& room, PlanPoint sun, float above);
