// Who plays in the desert town's scenes, and the scenes that modules of their own conduct.
#pragma once

#include "main/tasks/task_types.h"

struct ActorTransform;
struct EvsCommand;

// Figures
extern TaskDesc gActor120400DarroCalderTaskDescriptors[];
extern TaskDesc gActor135600DarroCalderTaskDescriptors[];
extern TaskDesc gActor323000DesertChaserTaskDesc, gActor323400DesertChaserTaskDesc;
extern TaskDesc gActor323300WomanStrangerTaskDescriptors[];
extern TaskDesc gActor135400DunmoHesketTasks[], gActor135400BraskTaskDesc;
extern TaskDesc gActor335800DunmoHesketTasks[], gActor335800BraskTaskDesc;
extern TaskDesc gActor420700DunmoHesketTaskDescriptors[];
extern TaskDesc gActor146300FigureTasks[], gActor146300IceBagHandoverTaskDesc;
extern TaskDesc gActor535700YrelWalkerTaskDesc, gActor535700PawnGolemTasks[];

// Scenes that a task of their own conducts
extern TaskDesc gActor120300TaskDescriptors[], gActor120500EmptyPlacementTaskDesc[], gActor121300SceneTasks[];
extern TaskDesc gActor146000WaterHoleSceneTasks[], gActor136300TaskTable[];

// Scenes, each with the script to which Start skips
extern EvsCommand gActor136300GarageCompanionSceneScript[], gActor136300GarageCompanionSceneSkipScript[];
extern EvsCommand gActor146300WaterTankEventScript[], gActor146300WaterTankEventSkipScript[];
extern EvsCommand gActor335800BalconyEntryScript[], gActor335800BalconyEntrySkipScript[],
    gActor335800BalconyBattleStartScript[], gActor335800BurnerRetreatSceneScript[],
    gActor335800BurnerDefeatSceneScript[];
extern EvsCommand gActor535700PawnGolemEncounterScript[], gActor535700PawnGolemEncounterSkipScript[];

/// What Dunmo answers in his garage: 1 before him, 2 beside him. He hears by himself when she speaks there.
void actor120300TalkToDunmo(s32 place);
/// For the garage by night: where her companion waits afterwards.
extern const ActorTransform gActor136300CompanionGaragePlacement;
/// For the water tank: the pose in which Tobrin waits for her.
void actor146300RestoreHandoverPose();
