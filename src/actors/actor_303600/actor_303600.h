// What the flying boss of the pod shaft needs for the scene in which it goes down.
#pragma once

#include "main/models/tmd_types.h"
#include "main/tasks/task_types.h"
#include "vantic/gte_types.h"

struct AnimationSet;

/// The camera, frame by frame.
struct Actor303600ViewKey {
    s16 rotation[3][3];
    s16 place[3];
};
constexpr s32 SHAFT_CAMERA_KEYS = 570, SHAFT_FIGURE_TURNS = 700;
extern Actor303600ViewKey gActor303600SceneCameraKeys[SHAFT_CAMERA_KEYS];
/// z and y of the figure that falls.
extern s16 gActor303600SceneFigureRotationSamples[SHAFT_FIGURE_TURNS][2];

extern TmdSource gActor303600Model02DD0;
extern AnimationSet gActor303600Animation075A0, gActor303600Animation077F0, gActor303600Animation07C30,
    gActor303600Animation07E5C;

/// Row 0 begins the scene.
extern TaskDesc gActor303600CutsceneFadeTaskDescriptors[];
/// Row 0 is the shaft. Command 0 scrolls it upwards past the camera, 1 back, and any other one ends it.
extern TaskDesc gActor303600ShaftTaskDescriptors[];
