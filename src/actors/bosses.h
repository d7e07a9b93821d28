// Those who are fought in one room of the story, and what belongs to their fights.
#pragma once

#include "main/tasks/task_types.h"

extern TaskDesc gActor403100TaskDescriptors[]; // the burner
extern TaskDesc gActor521100OstraneGolemTaskDescs[2], gActor521100ZelkWomanTaskDescs[2];
extern TaskDesc gActor341700PropTaskDesc;        // heaves up out of the dumping hole's garbage
extern TaskDesc gActor403200GluttonHostTaskDesc; // the dumping hole's
extern TaskDesc gActor444000GluttonHostTaskDesc; // the incinerator's
extern TaskDesc gActor403600TaskTable[3];        // the flying boss, its double, and what falls down the shaft
extern TaskDesc gActor503500EnemyTaskDescs[17],
    gActor503500TentacleTaskDesc;               // Oskvar, and what is left of him
extern TaskDesc gActor105100TaskDescriptors[3]; // the training room's stinger
extern TaskDesc gActor205200BodyTaskDesc, gActor205200ControllerPartTasks[2]; // the masked Yrel, her machines
extern TaskDesc gActor105300GeneratorTasks[2], gActor105400GeneratorTasks[2];
