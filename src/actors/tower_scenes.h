// Who plays in the scenes of the tower and of the agency's rooms.
#pragma once

#include "main/tasks/task_types.h"

extern TaskDesc gPatioSwatMemberTaskDesc;
extern TaskDesc gActor202900WomanTaskDescriptors[3], gActor310600OrskFenwrightTasks[3];
extern TaskDesc gActor210700OrskFenwrightTaskDesc, gActor213000AldoCorveyTaskDescriptors[6],
    gActor213100PellHeldModelTaskDescriptors[3];
