// What the heroine sets off where she stands: doors, stairs, captions and the rooms' own actions.
#pragma once

#include "gameplay/areas/room.h"
#include "main/tasks/task_types.h"

/// For so long she may still stand there, or the press that ended something would begin it anew.
constexpr s16 REARM_UPDATES = 10;

/// Starts the task of which each room has one. It ends with the room. Null when memory is out.
Task* directionStart();

struct DirectionAction;

/// What an action does in one frame. It gives the step of the next frame, or none when the action is over.
struct DirectionStep {
    DirectionStep (*run)(DirectionAction& action);
};

struct DirectionTrigger {
    u16 control;
    u8 parameter0, parameter1;
};

struct DirectionAction {
    DirectionTrigger trigger; // what she touched
    DirectionStep step;       // none while nothing runs
    RoomEventMsg passage;     // where the room says the door leads
    s16 shade;                // of the picture; 255 is black
    u8 shownView;
};

DirectionStep directionQueryWarp(DirectionAction& action);
DirectionStep directionStartStairs(DirectionAction& action);

// What single rooms bring.
void directionRunCallback(s32 row, s32 actionId, s32 control);
/// The surface class of a step, which tells how it sounds; 0 for stairs that have none of their own.
u8 directionStairSurface(s32 flight, bool isDescent, s32 step);
