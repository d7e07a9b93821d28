// The creatures that rooms place. A room whose creature may be missing declares it there again as weak.
#pragma once

#include "main/tasks/task_types.h"

extern TaskDesc gActor00700RatTaskDesc, gActor200700RatTaskDesc, gActor300700RatTaskDesc;
extern TaskDesc gActor00700MothTaskDesc, gActor300700MothTaskDesc;
extern TaskDesc gActor00100DesertChaserTaskDesc;
extern TaskDesc gActor00300Tasks[3], gActor100300Tasks[3], gActor200300Tasks[3];
extern TaskDesc gActor01900GrinningStrangerTaskDesc, gActor101900GrinningStrangerTaskDesc,
    gActor301900GrinningStrangerTaskDesc;
extern TaskDesc gActor03800BlackBeetleTaskDesc, gActor103800BlackBeetleTaskDesc;

// Figures of scenes
extern TaskDesc gActor120400DarroCalderTaskDescriptors[];
extern TaskDesc gActor143900ScriptedWalkerTaskDesc, gActor143900SecondScriptedWalkerTaskDescriptors[3];
extern TaskDesc gActor160600PlacedActorTask;
extern TaskDesc gActor323000DesertChaserTaskDesc, gActor323400DesertChaserTaskDesc;
extern TaskDesc gActor341300ScriptTaskDescriptors[3]; // what the walkway's scene needs besides
extern TaskDesc gPatioSwatMemberTaskDesc;
extern TaskDesc gActor361100TentacleTaskDesc, gActor361100YrelTaskDesc;

// Their scenes, each with the script to which Start skips
struct EvsCommand;
extern EvsCommand gActor143900ObservatoryEntryScript[], gActor143900ObservatoryEntrySkipScript[];
extern EvsCommand gActor160600SceneWithoutCompanionScript[], gActor160600SceneWithCompanionScript[],
    gActor160600SceneSkipScript[];
extern EvsCommand gActor341300WalkwaySceneScript[], gActor341300WalkwaySceneSkipScript[];
extern EvsCommand gActor361100PodSceneScript[], gActor361100PodSceneSkipScript[];
