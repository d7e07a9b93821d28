// Who stands in the city's rooms, by variant. The stage has the places, the room what makes them:
//
//     placeInCity(room, "meridane_patio", "Patio", 3, {{{.fileNumber = 7, .fileGroupIndex = 1},
//                                                       {{.x = 300, .z = -1300, .yaw = 900}}}});
#pragma once

#include "discmake/content/rooms/kit/room_plan.h"
#include "gameplay/areas/area.h"

struct PlacedKind {
    AreaResource file; // group 2, file 7 is 300700
    std::vector<AreaPlacement> places;
};

/// The kinds come in the order in which the room's code has them; their entries are numbered by themselves.
void placeInCity(RoomPlan& room, const std::string& module, const std::string& name, s32 variant,
                 const std::vector<PlacedKind>& kinds);
