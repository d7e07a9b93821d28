// Who plays in the scenes of the park island, of the shelter's first floor and of its sixth basement, and the
// scenes that modules of their own conduct.
#pragma once

#include "main/tasks/task_types.h"

struct EvsCommand;

// Figures
extern TaskDesc gActor151000WalkerTaskDesc, gActor451100QuietWalkTaskDesc, gActor451100PairWalkTaskDescs[3];
extern TaskDesc gActor461800ScriptedWalkerTasks[4], gActor461800FootstepWalkerTaskDesc;
extern TaskDesc gActor260400OrskFenwrightTasks[], gActor260500PellTask;
extern TaskDesc gActor161500SoldierBTasks[], gActor161500CompleteCompanionRequestTaskDesc;
extern TaskDesc gActor460200SoldierATaskDesc, gActor460200SoldierBTasks[], gActor460200SoldierCTaskDesc;
extern TaskDesc gActor350500MaskedYrelReverseWalkTaskDesc, gActor350700MaskedYrelReverseWalkTaskDesc,
    gActor350700DarroCalderTaskDescriptors[];
extern TaskDesc gActor450800NurseryActorTasks[], gActor450800PawnGolemTasks[];

// Scenes that a task of their own conducts
extern TaskDesc gActor450900Tasks[], gActor450200SceneTaskDescs[2];

// Scenes, each with the script to which Start skips
extern EvsCommand gActor151000GardenArrivalScript[], gActor151000GardenArrivalSkipScript[];
extern EvsCommand gActor450200SoloSceneScript[], gActor450200SoloSceneSkipScript[],
    gActor450200CompanionSceneScript[], gActor450200CompanionSceneSkipScript[],
    gActor450200RoomVariantSceneScript[], gActor450200RoomVariantSceneSkipScript[];
extern EvsCommand gActor450800NurseryIntroScript[], gActor450800NurseryIntroSkipScript[],
    gActor450800NurseryReentryScript[], gActor450800NurseryAdvancedReentryScript[],
    gActor450800NurseryShootingScript[], gActor450800NurseryShootingSkipScript[];
extern EvsCommand gActor450900EntryScript[], gActor450900EntrySkipScript[];
extern EvsCommand gActor451100SubmarineTunnelEntryScript[], gActor451100SubmarineTunnelSceneScript[],
    gActor451100SubmarineTunnelSceneSkipScript[];
extern EvsCommand gActor460200TentArrivalScript[], gActor460200TentArrivalSkipScript[];
extern EvsCommand gActor461800VerdanceSceneScript[], gActor461800VerdanceSceneSkipScript[];

// Talks that go on where they stood, for the rooms' actions; and where or how those they have met wait
void actor161500StartSoldierBTalkA();
void actor161500StartSoldierBTalkB();
void actor161500StartSoldierBShopConversation();
void actor161500StartSoldierBRemark();
void actor161500StartCompanionRequestReminder();
void actor161500RestoreCompanionRequestScene();
void actor260400StartHeliportConversation();
void actor260400RestoreHeliportPlacement();
void actor260500StartHeliportConversation();
void actor260500RestoreHeliportPlacement();
void actor450800StartNurseryInteraction();
void actor450800StartNurseryCompanionDialogue();
void actor450800PrepareNurseryDarroCalder();
void actor450900StartCompanionConversation();
void actor450900HandleDepartureTrigger();
void actor460200SetupTentSoldiers();
void actor460200TalkToSoldierC();
void actor460200TalkToSoldierA();
/// For the observatory: what is so when she comes in, and her action at her companion.
void actor450200InitializeObservatoryCompanion();
void actor450200StartCompanionTalk();
