// Mirrors and polished floors: a second figure behind the plane, mostly the heroine with all that she holds.
// A room with one has a table and a task of its own, by which the engine finds them:
//
//     void saltreachMotelRoom6PlayerReflectionTask(Task* task) {
//         planarReflectionRun(task);
//     }
//     TaskDesc gSaltreachMotelRoom6ReflectionTaskDescs[] = {
//         planarReflectionRow(saltreachMotelRoom6PlayerReflectionTask), TASK_ROW_END};
//
// The task's first argument is a PlanarReflectionMode. Where the room reflects somebody, reflection_places.h
// tells.
#pragma once

#include "main/tasks/task_rows.h"

enum PlanarReflectionMode : s32 {
    PLANAR_REFLECTION_MODE_FLOOR = 0, // at height 0
    PLANAR_REFLECTION_MODE_PLANE = 1,
};

constexpr TaskDesc planarReflectionRow(TaskFunc task) {
    return taskRow(TASK_PRIORITY_CREATURE, task); // behind the heroine, whose pose it takes
}

void planarReflectionRun(Task* task);
/// For the task of the room's effects, in its first frame: one on the floor and one in the mirrors.
void planarReflectionsSpawn();
