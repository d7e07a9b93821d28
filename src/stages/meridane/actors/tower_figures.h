// Figures of the city's scenes, for the rooms that place them.
#pragma once

#include "main/tasks/task_types.h"

extern TaskDesc gSquareGrinningStrangerTaskDesc, gPatioLeapingStrangersTaskDesc, gBrinOrskTaskDesc;
extern TaskDesc gEastElevatorHallSwatMemberViewFigureTasks[2], gRoofGardenSwatMemberViewFigureTasks[2];
extern TaskDesc gSecurityMonitorsOrskTaskDesc, gSecurityMonitorsSwatTaskDesc, gSanctuaryOstraneTaskDesc;
// The landing pad's end: who comes for her there, and who leaps away
extern TaskDesc gHelicopterDepartureOstraneGolemTaskDescriptors[5], gHelicopterDepartureOrskTaskDescriptors[4],
    gHelicopterDepartureHelicopterTaskDescriptors[5];
// The shooting gallery's host, and what he wears
extern TaskDesc gShootingGalleryTobrinTobrinTaskDescs[2];
// Tobrin in the car park, with what he wears and holds up
extern TaskDesc gParkingTobrinTaskDescs[4];
