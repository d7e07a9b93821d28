// The creatures that rooms place.
#pragma once

#include "main/tasks/task_types.h"

// Makes task descriptions, scene scripts and a few functions of many actors known by name, so that
// other code can use them without a header for each actor. Nothing is defined here. TaskDesc comes
// complete from its own header, while EvsCommand and ActorTransform are merely named. The number
// in a name tells objects of the same kind apart: those for 00700, 200700 and 300700 are separate,
// and a user has to choose the right one. The task descriptions and scripts aren't const, so a
// write through one of these names is seen wherever else that object is used.
extern TaskDesc gActor00700RatTaskDesc, gActor200700RatTaskDesc, gActor300700RatTaskDesc;
// Under 00700 and 300700 there is a moth besides the rat, so the number alone doesn't tell the
// creature.
extern TaskDesc gActor00700MothTaskDesc, gActor300700MothTaskDesc;
extern TaskDesc gActor00100DesertChaserTaskDesc, gActor421600DesertChaserTaskDesc;
// The bound belongs to each name by itself. Here it gives rows 0 to 2 three times; a name without
// brackets on such a line is a single description.
extern TaskDesc gActor00300Tasks[3], gActor100300Tasks[3], gActor200300Tasks[3];
extern TaskDesc gActor01900GrinningStrangerTaskDesc, gActor101900GrinningStrangerTaskDesc,
    gActor301900GrinningStrangerTaskDesc;
extern TaskDesc gActor03800BlackBeetleTaskDesc, gActor103800BlackBeetleTaskDesc,
    gActor203800BlackBeetleTaskDesc;
extern TaskDesc gActor02600MaggotCaterpillarBodyTask, gActor202600MaggotCaterpillarBodyTask;
extern TaskDesc gActor05500MaggotCaterpillarTasks[2], gActor105500MaggotCaterpillarTasks[2],
    gActor205500MaggotCaterpillarTasks[2];
extern TaskDesc gActor02500Tasks[2], gActor102500Tasks[2];
extern TaskDesc gActor00400Tasks[3], gActor100400Tasks[3], gActor200400Tasks[3];
extern TaskDesc gActor01100Tasks[3], gActor101100Tasks[3], gActor201100Tasks[3], gActor301100Tasks[3];
extern TaskDesc gActor01600ScavengerTaskDesc, gActor101600ScavengerTaskDesc, gActor301600ScavengerTaskDesc;
extern TaskDesc gActor03700BatTaskDesc, gActor103700BatTaskDesc;
extern TaskDesc gActor401000StrangerTaskDesc, gActor401300HornedStrangerTaskDesc,
    gActor401800OddStrangerTaskDesc;
// The second is an array whose length isn't told here, so sizeof, std::size() and a range-based
// for don't compile on it. A user must know the row it wants.
extern TaskDesc gActor403000TaskDesc, gActor403100TaskDescriptors[];
extern TaskDesc gActor02000PawnGolemTasks[2], gActor102000PawnGolemTasks[2], gActor202000PawnGolemTasks[2],
    gActor302000PawnGolemTasks[2];
extern TaskDesc gActor02300RookGolemTasks[3], gActor102300RookGolemTasks[3], gActor202300RookGolemTasks[3];
// Three rows, where the pawn golems of 02000 and its like have two, so a row number can't be
// carried over unchecked from one family to the other.
extern TaskDesc gActor05600PawnGolemTasks[3], gActor105600PawnGolemTasks[3], gActor205600PawnGolemTasks[3];
// Four rows, 0 to 3, against three for the rook golems of 02300.
extern TaskDesc gActor05700RookGolemTasks[4];
extern TaskDesc gActor04600SucklercephTaskDesc, gActor104600SucklercephTaskDesc,
    gActor204600SucklercephTaskDesc;
// The same three numbers come again below with slouches. These arrays have two rows and those have
// three.
extern TaskDesc gActor07000SucklercephTaskDescs[2], gActor107000SucklercephTaskDescs[2],
    gActor207000SucklercephTaskDescs[2];
// Three share their numbers with the sucklercephs of 04600; the fourth, 207200, shares its number
// with the creeping stranger.
extern TaskDesc gActor04600SkullStalkerTaskDesc, gActor104600SkullStalkerTaskDesc,
    gActor204600SkullStalkerTaskDesc, gActor207200SkullStalkerTaskDesc;
extern TaskDesc gActor207200CreepingStrangerTaskDesc, gActor210600GrinningStrangerTaskDesc,
    gActor356100HornedStrangerTaskDesc;
// The stalkers: gray, zebra, ivory
extern TaskDesc gActor400500TaskDesc, gActor400600ZebraStalkerTaskDesc, gActor405800IvoryStalkerTaskDesc;
extern TaskDesc gActor07000SlouchTaskDescs[3], gActor107000SlouchTaskDescs[3], gActor207000SlouchTaskDescs[3];
extern TaskDesc gActor01200BoneSucklerTaskDesc, gActor101200BoneSucklerTaskDesc,
    gActor201200BoneSucklerTaskDesc, gActor301200BoneSucklerTaskDesc;
extern TaskDesc gActor123200BoneSucklerTaskDesc; // it only walks through a scene
extern TaskDesc gActor01500MindSucklerTaskDesc;
extern TaskDesc gActor04000BloodSucklerTaskDesc, gActor104000BloodSucklerTaskDesc,
    gActor204000BloodSucklerTaskDesc, gActor304000BloodSucklerTaskDesc;
extern TaskDesc gActor223600BloodSucklerTaskDesc; // only walks through a scene, too
// Shares the number 04000 with a blood suckler, but is a description of its own.
extern TaskDesc gActor04000HangingPoolTaskDesc;
extern TaskDesc gActor02100WatcherTaskDesc, gActor102100WatcherTaskDesc, gActor202100WatcherTaskDesc;
extern TaskDesc gActor02400Tasks[2], gActor102400Tasks[2], gActor202400Tasks[2];
// The last has only rows 0 and 1. Row 2 or 3, right for the other two, would read past its end.
extern TaskDesc gActor04400MadChaserTaskDescs[4], gActor341700MadChaserTaskDescs[4],
    gActor342400MadChaserTaskDescs[2];
extern TaskDesc gActor342400EncounterTaskDescs[2]; // the incinerator's battle: row 0 conducts it
extern TaskDesc gActor341700PropTaskDesc;          // heaves up out of the dumping hole's garbage
extern TaskDesc gActor403200GluttonHostTaskDesc;   // the dumping hole's
extern TaskDesc gActor444000GluttonHostTaskDesc;   // the incinerator's
extern TaskDesc gActor402200GolemTaskDesc, gActor403900GolemTaskDesc;
extern TaskDesc gActor206100SeaDiverTaskDescriptors[2];
extern TaskDesc gActor403600TaskTable[3]; // the flying boss, its double, and what falls down the shaft
// Rows 0 to 16, and beside them a single description that isn't part of the array.
extern TaskDesc gActor503500EnemyTaskDescs[17],
    gActor503500TentacleTaskDesc;               // Oskvar, and what is left of him
extern TaskDesc gActor105100TaskDescriptors[3]; // the training room's stinger
extern TaskDesc gActor205200BodyTaskDesc, gActor205200ControllerPartTasks[2]; // the masked Yrel, her machines
extern TaskDesc gActor105300GeneratorTasks[2], gActor105400GeneratorTasks[2];
extern TaskDesc gActor521100OstraneGolemTaskDescs[2], gActor521100ZelkWomanTaskDescs[2];

// Figures of scenes
extern TaskDesc gActor120400DarroCalderTaskDescriptors[];
// The first is a single description, the second an array of three, though both are walkers of the
// same number.
extern TaskDesc gActor143900ScriptedWalkerTaskDesc, gActor143900SecondScriptedWalkerTaskDescriptors[3];
extern TaskDesc gActor160600PlacedActorTask;
extern TaskDesc gActor323000DesertChaserTaskDesc, gActor323400DesertChaserTaskDesc;
extern TaskDesc gActor135400DunmoHesketTasks[], gActor135400BraskTaskDesc;
extern TaskDesc gActor135600DarroCalderTaskDescriptors[];
extern TaskDesc gActor141000FlightTasks[], gActor141000YrelWalkerTaskDesc;
extern TaskDesc gActor146300FigureTasks[], gActor146300IceBagHandoverTaskDesc;
extern TaskDesc gActor150400OstraneGolemTaskDescriptors[];
// Two arrays and a single description. Where a pointer to TaskDesc is wanted, an array's name
// serves as it stands, while gActor260500PellTask needs an & before it.
extern TaskDesc gActor160700TobrinHallowayTasks[], gActor260400OrskFenwrightTasks[], gActor260500PellTask;
extern TaskDesc gActor161500SoldierBTasks[], gActor161500CompleteCompanionRequestTaskDesc;
// Only soldier B has an array; A and C are single, so the three can't be used in the same way.
extern TaskDesc gActor460200SoldierATaskDesc, gActor460200SoldierBTasks[], gActor460200SoldierCTaskDesc;
extern TaskDesc gActor335800DunmoHesketTasks[], gActor335800BraskTaskDesc;
extern TaskDesc gActor341300ScriptTaskDescriptors[3]; // what the walkway's scene needs besides
extern TaskDesc gPatioSwatMemberTaskDesc;
extern TaskDesc gActor350500MaskedYrelReverseWalkTaskDesc, gActor350700MaskedYrelReverseWalkTaskDesc,
    gActor350700DarroCalderTaskDescriptors[];
extern TaskDesc gActor361100TentacleTaskDesc, gActor361100YrelTaskDesc, gActor361100StreamWaterTaskDesc;
extern TaskDesc gActor323300WomanStrangerTaskDescriptors[];
extern TaskDesc gActor420700DunmoHesketTaskDescriptors[];
extern TaskDesc gActor443500TobrinTaskDescs[];
extern TaskDesc gActor450800NurseryActorTasks[], gActor450800PawnGolemTasks[];
extern TaskDesc gActor535700YrelWalkerTaskDesc, gActor535700PawnGolemTasks[];

extern TaskDesc gActor151000WalkerTaskDesc, gActor451100QuietWalkTaskDesc, gActor451100PairWalkTaskDescs[3];
extern TaskDesc gActor461800ScriptedWalkerTasks[4], gActor461800FootstepWalkerTaskDesc;
extern TaskDesc gActor202900WomanTaskDescriptors[3], gActor310600OrskFenwrightTasks[3];
// Six rows, 0 to 5, and three for the held model below; the first on the line is single.
extern TaskDesc gActor210700OrskFenwrightTaskDesc, gActor213000AldoCorveyTaskDescriptors[6],
    gActor213100PellHeldModelTaskDescriptors[3];

// Scenes that a task of their own conducts
extern TaskDesc gActor146000WaterHoleSceneTasks[], gActor136300TaskTable[], gActor142600TaskDescriptors[],
    gActor142900TaskTable[], gActor450900Tasks[];
extern TaskDesc gActor342100EncounterBlazeTaskDescriptors[];
extern TaskDesc gActor341900GluttonEntranceTaskDescs[], gActor342000IncineratorEventTaskDescs[];
/// How the incinerator's glutton ends. The argument: whether it died on the lift.
extern TaskDesc gActor444000IncineratorEventTaskDesc;
extern TaskDesc gActor160900TaskDescriptors[], gActor560800CutsceneTaskDescriptors[];
// The one in the middle is an array too, although its name ends in TaskDesc like that of a single
// description.
extern TaskDesc gActor120300TaskDescriptors[], gActor120500EmptyPlacementTaskDesc[], gActor121300SceneTasks[];
/// Panels that the laboratory and the mine refuge open: their owner waits with taskPollKill(). The keypad's
/// result is 1 when its code was right; then the terminal follows by itself.
extern TaskDesc gActor143000KeypadTaskDesc, gActor143000TerminalTasks[], gActor548100PanelTaskDesc[];
/// What Dunmo answers in his garage: 1 before him, 2 beside him. He hears by himself when she speaks there.
void actor120300TalkToDunmo(s32 place);

// Their scenes, each with the script to which Start skips
struct EvsCommand;
// EvsCommand is incomplete here. That is enough to pass a script on by its name, which becomes a
// pointer to its first command; indexing it or reading a command needs the full type.
extern EvsCommand gActor136300GarageCompanionSceneScript[], gActor136300GarageCompanionSceneSkipScript[];
extern EvsCommand gActor142600IncineratorArrivalScript[], gActor142600IncineratorArrivalSkipScript[];
extern EvsCommand gActor142900ElevatorFirstVisitScript[], gActor142900ElevatorFirstVisitSkipScript[];
extern EvsCommand gActor143400CompanionEntryScript[], gActor143400CompanionEntrySkipScript[];
extern EvsCommand gActor143000CompletionScript[], gActor143000CompletionSkipScript[];
extern EvsCommand gActor143900ObservatoryEntryScript[], gActor143900ObservatoryEntrySkipScript[];
extern EvsCommand gActor146300WaterTankEventScript[], gActor146300WaterTankEventSkipScript[];
extern EvsCommand gActor150400FreezerSceneScript[], gActor150400FreezerSceneSkipScript[];
extern EvsCommand gActor151000GardenArrivalScript[], gActor151000GardenArrivalSkipScript[];
// The scenes with and without the companion share one script to skip to, so a change to it
// concerns both.
extern EvsCommand gActor160600SceneWithoutCompanionScript[], gActor160600SceneWithCompanionScript[],
    gActor160600SceneSkipScript[];
// Only the entry has a script to skip to here. The battle's start, the burner's retreat and its
// defeat are declared without one.
extern EvsCommand gActor335800BalconyEntryScript[], gActor335800BalconyEntrySkipScript[],
    gActor335800BalconyBattleStartScript[], gActor335800BurnerRetreatSceneScript[],
    gActor335800BurnerDefeatSceneScript[];
extern EvsCommand gActor341300WalkwaySceneScript[], gActor341300WalkwaySceneSkipScript[];
// Three pairs, then the power plant's dialogue, which stands without a skip script.
extern EvsCommand gActor443500TourOpeningScript[], gActor443500TourOpeningSkipScript[],
    gActor443500ConsoleFollowupScript[], gActor443500ConsoleFollowupSkipScript[],
    gActor443500MapFollowupScript[], gActor443500MapFollowupSkipScript[],
    gActor443500PowerPlantProgressDialogueScript[];
// The introduction and the shooting have their skip scripts. The two for coming in again have none
// here, so the name of one can't be formed by pattern.
extern EvsCommand gActor450800NurseryIntroScript[], gActor450800NurseryIntroSkipScript[],
    gActor450800NurseryReentryScript[], gActor450800NurseryAdvancedReentryScript[],
    gActor450800NurseryShootingScript[], gActor450800NurseryShootingSkipScript[];
extern EvsCommand gActor450900EntryScript[], gActor450900EntrySkipScript[];
extern EvsCommand gActor460200TentArrivalScript[], gActor460200TentArrivalSkipScript[];
// Three separate pairs. Whoever picks one of the scenes must pick the skip script of the same name
// with it.
extern EvsCommand gActor450200SoloSceneScript[], gActor450200SoloSceneSkipScript[],
    gActor450200CompanionSceneScript[], gActor450200CompanionSceneSkipScript[],
    gActor450200RoomVariantSceneScript[], gActor450200RoomVariantSceneSkipScript[];
// The skip script goes by its name with the tunnel's scene, not with its entry.
extern EvsCommand gActor451100SubmarineTunnelEntryScript[], gActor451100SubmarineTunnelSceneScript[],
    gActor451100SubmarineTunnelSceneSkipScript[];
extern EvsCommand gActor461800VerdanceSceneScript[], gActor461800VerdanceSceneSkipScript[];
extern EvsCommand gActor535700PawnGolemEncounterScript[], gActor535700PawnGolemEncounterSkipScript[];
extern EvsCommand gActor361100PodSceneScript[], gActor361100PodSceneSkipScript[];

// Talks that go on where they stood, for the rooms' actions; and where or how those they have met wait
void actor150400SpawnSlidingModels();
// Like those below it takes no argument and returns nothing, so the caller has to choose the
// moment itself and isn't told of a failure.
void actor160700StartMeetingScript();
void actor160700RestoreMeetingAnimation();
void actor161500StartSoldierBTalkA();
void actor161500StartSoldierBTalkB();
void actor161500StartSoldierBShopConversation();
void actor161500StartSoldierBRemark();
void actor161500StartCompanionRequestReminder();
void actor161500RestoreCompanionRequestScene();
// Starting the talk and restoring the placement are separate calls, here as for 260500 below, so a
// room that needs only the one can leave the other.
void actor260400StartHeliportConversation();
void actor260400RestoreHeliportPlacement();
void actor260500StartHeliportConversation();
void actor260500RestoreHeliportPlacement();
void actor450800StartNurseryInteraction();
void actor450800StartNurseryCompanionDialogue();
void actor450800PrepareNurseryDarroCalder();
void actor450900StartCompanionConversation();
void actor450900HandleDepartureTrigger();
// One call for the setting up of the soldiers, and then one for the talk with each of C and A.
void actor460200SetupTentSoldiers();
void actor460200TalkToSoldierC();
void actor460200TalkToSoldierA();

/// For the observatory: what is so when she comes in, and her action at her companion.
extern TaskDesc gActor450200SceneTaskDescs[2];
void actor450200InitializeObservatoryCompanion();
void actor450200StartCompanionTalk();

/// For the garage by night: where her companion waits afterwards.
struct ActorTransform;
// The word extern matters here: a const at namespace scope is otherwise private to its own source
// file. The file that defines it must see this declaration or repeat the word, or the linker won't
// find it.
extern const ActorTransform gActor136300CompanionGaragePlacement;
/// For the water tank: the pose in which Tobrin waits for her.
void actor146300RestoreHandoverPose();
