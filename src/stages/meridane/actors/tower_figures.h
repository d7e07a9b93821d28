// Figures of the city's scenes, for the rooms that place them.
#pragma once

#include "main/tasks/task_types.h"

extern TaskDesc gSquareGrinningStrangerTaskDesc, gPatioLeapingStrangersTaskDesc, gBrinOrskTaskDesc;
extern TaskDesc gEastElevatorHallSwatMemberViewFigureTasks[2], gRoofGardenSwatMemberViewFigureTasks[2];
extern TaskDesc gSecurityMonitorsOrskTaskDesc, gSecurityMonitorsSwatTaskDesc, gSanctuaryOstraneTaskDesc;
