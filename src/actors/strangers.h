// The strangers and chasers that rooms place. A name stands for each file of the disc that has one.
#pragma once

#include "main/tasks/task_types.h"

// Strangers
extern TaskDesc gActor01900GrinningStrangerTaskDesc, gActor101900GrinningStrangerTaskDesc,
    gActor301900GrinningStrangerTaskDesc, gActor210600GrinningStrangerTaskDesc;
extern TaskDesc gActor401000StrangerTaskDesc, gActor401800OddStrangerTaskDesc; // both odd ones
extern TaskDesc gActor401300HornedStrangerTaskDesc, gActor356100HornedStrangerTaskDesc;
extern TaskDesc gActor207200CreepingStrangerTaskDesc;

// Chasers
extern TaskDesc gActor00100DesertChaserTaskDesc, gActor421600DesertChaserTaskDesc;
extern TaskDesc gActor04400MadChaserTaskDescs[4], gActor341700MadChaserTaskDescs[4],
    gActor342400MadChaserTaskDescs[2];
extern TaskDesc gActor342400EncounterTaskDescs[2]; // the incinerator's battle: row 0 conducts it
extern TaskDesc gActor403000TaskDesc;              // the blizzard chaser
