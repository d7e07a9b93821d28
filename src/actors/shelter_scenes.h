// Who plays in the scenes of the mine and of the shelter down to its fourth basement, and the scenes that
// modules of their own conduct.
#pragma once

#include "main/tasks/task_types.h"

struct EvsCommand;

// Figures
extern TaskDesc gActor143900ScriptedWalkerTaskDesc, gActor143900SecondScriptedWalkerTaskDescriptors[3];
extern TaskDesc gActor160600PlacedActorTask;
extern TaskDesc gActor141000FlightTasks[], gActor141000YrelWalkerTaskDesc;
extern TaskDesc gActor150400OstraneGolemTaskDescriptors[];
extern TaskDesc gActor160700TobrinHallowayTasks[];
extern TaskDesc gActor341300ScriptTaskDescriptors[3]; // what the walkway's scene needs besides
extern TaskDesc gActor361100TentacleTaskDesc, gActor361100YrelTaskDesc, gActor361100StreamWaterTaskDesc;
extern TaskDesc gActor443500TobrinTaskDescs[];

// Scenes that a task of their own conducts
extern TaskDesc gActor142600TaskDescriptors[], gActor142900TaskTable[];
extern TaskDesc gActor342100EncounterBlazeTaskDescriptors[];
extern TaskDesc gActor341900GluttonEntranceTaskDescs[], gActor342000IncineratorEventTaskDescs[];
/// How the incinerator's glutton ends. The argument: whether it died on the lift.
extern TaskDesc gActor444000IncineratorEventTaskDesc;
extern TaskDesc gActor160900TaskDescriptors[], gActor560800CutsceneTaskDescriptors[];
/// Panels that the laboratory and the mine refuge open: their owner waits with taskPollKill(). The keypad's
/// result is 1 when its code was right; then the terminal follows by itself.
extern TaskDesc gActor143000KeypadTaskDesc, gActor143000TerminalTasks[], gActor548100PanelTaskDesc[];

// Scenes, each with the script to which Start skips
extern EvsCommand gActor142600IncineratorArrivalScript[], gActor142600IncineratorArrivalSkipScript[];
extern EvsCommand gActor142900ElevatorFirstVisitScript[], gActor142900ElevatorFirstVisitSkipScript[];
extern EvsCommand gActor143000CompletionScript[], gActor143000CompletionSkipScript[];
extern EvsCommand gActor143400CompanionEntryScript[], gActor143400CompanionEntrySkipScript[];
extern EvsCommand gActor143900ObservatoryEntryScript[], gActor143900ObservatoryEntrySkipScript[];
extern EvsCommand gActor150400FreezerSceneScript[], gActor150400FreezerSceneSkipScript[];
extern EvsCommand gActor160600SceneWithoutCompanionScript[], gActor160600SceneWithCompanionScript[],
    gActor160600SceneSkipScript[];
extern EvsCommand gActor341300WalkwaySceneScript[], gActor341300WalkwaySceneSkipScript[];
extern EvsCommand gActor361100PodSceneScript[], gActor361100PodSceneSkipScript[];
extern EvsCommand gActor443500TourOpeningScript[], gActor443500TourOpeningSkipScript[],
    gActor443500ConsoleFollowupScript[], gActor443500ConsoleFollowupSkipScript[],
    gActor443500MapFollowupScript[], gActor443500MapFollowupSkipScript[],
    gActor443500PowerPlantProgressDialogueScript[];

// Talks that go on where they stood, for the rooms' actions; and where or how those they have met wait
void actor150400SpawnSlidingModels();
void actor160700StartMeetingScript();
void actor160700RestoreMeetingAnimation();
