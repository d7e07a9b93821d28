// Models that belong to a room's scenery: water, a bridge, a lift's doors. They stand still, and some views
// hide them, since their pictures show the same thing or nothing of it:
//
//     constexpr RoomScenery _gWater = {.place = {-9200, 300, -2800}, .hiddenIn = viewSet(5)};
//
//     void _waterTask(Task* task) {
//         sceneryRun(task, _gWater);
//     }
//     TaskDesc _gWaterTaskDesc = taskRowWithModel(TASK_PRIORITY_PROP, _waterTask, &_gWaterModel);
//
//     roomChildSpawn(_gWaterTaskDesc, 0, 0); // when the room starts
#pragma once

#include "rooms/kit/views.h"

struct Task;

struct RoomScenery {
    VECTOR place;
    ViewSet hiddenIn; // 0 for none
    bool isLit;       // by the room's lamps; else it has its own colours
};
/// In each frame. Whoever moves it writes its place or turn afterwards: the next frame leaves them as they
/// are.
void sceneryRun(Task* task, const RoomScenery& scenery);
