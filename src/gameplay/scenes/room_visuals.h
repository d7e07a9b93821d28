// Mirrors, water and other tasks that single rooms show as long as they are played. Each room defines its
// own.
#pragma once

#include "main/tasks/task_types.h"

extern TaskDesc gSaltreachMotelRoom6ReflectionTaskDescs[], gSaltreachNightMotelRoom6ReflectionTaskDescs[];
extern TaskDesc gShelterB1ControlRoomMirrorTaskDesc[], gShelterR48WaterRefractionTaskDesc[];
extern TaskDesc gVerdanceObservatoryReflectionTaskDescs[], gVerdanceSubmarineTunnelWaterRefractionTaskDesc[],
    gVerdancePavilionWaterRefractionTaskDesc[], gVerdanceIslandWaterRefractionTaskDesc[],
    gVerdanceGardenWaterRefractionTaskDesc[], gVerdanceBridgeWaterRefractionTaskDesc[],
    gVerdanceWoodlandPathWaterRefractionTaskDesc[], gVerdanceSubmarineGalleryWaterTaskDescriptors[],
    gVerdanceR31FramebufferShiftTaskDesc[];
