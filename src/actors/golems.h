// The golems that rooms place. A name stands for each file of the disc that has one.
#pragma once

#include "main/tasks/task_types.h"

extern TaskDesc gActor02000PawnGolemTasks[2], gActor102000PawnGolemTasks[2], gActor202000PawnGolemTasks[2],
    gActor302000PawnGolemTasks[2];
extern TaskDesc gActor05600PawnGolemTasks[3], gActor105600PawnGolemTasks[3], gActor205600PawnGolemTasks[3];
extern TaskDesc gActor02300RookGolemTasks[3], gActor102300RookGolemTasks[3], gActor202300RookGolemTasks[3];
extern TaskDesc gActor05700RookGolemTasks[4];
extern TaskDesc gActor402200GolemTaskDesc, gActor403900GolemTaskDesc; // the knight, the bishop
