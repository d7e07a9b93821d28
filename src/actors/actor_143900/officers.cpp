// The president and a staff officer, before the observatory: they stand, sit, talk and walk as scripts tell
// them. The staff officer holds one of two things.
#include "actors/shelter_scenes.h"
#include "shared/figures/person_parts.h"
#include "shared/figures/walker.h"

#include <iterator>

namespace {

// The models, the clips and the Walker template all take this number, so they have to change
// together.
constexpr s32 PARTS = 20;
CY_MODEL("actor_143900", _gPresidentBody, PARTS);
CY_MODEL("actor_143900", _gStaffOfficerBody, PARTS);
CY_MODEL("actor_143900", _gStaffOfficerFolderAtHip, 1);
CY_MODEL("actor_143900", _gStaffOfficerFolderInHand, 1);

// Clips are counted from 1 in the order of this list, as the numbers at the line ends show. The
// walker's settings and the scripts use these numbers, so a new clip belongs at the end.
CLIP_LIST(_gPresidentClips, "actor_143900", PARTS, //
          _gPresidentStandClip, _gPresidentWalkClip, _gPresidentTurnClip, _gPresidentAnim04Clip,
          _gPresidentAnim05Clip, // 5
          _gPresidentAnim06Clip, _gPresidentAnim07Clip, _gPresidentAnim08Clip, _gPresidentSitClip,
          _gPresidentAnim10Clip, // 10
          _gPresidentAnim11Clip, _gPresidentAnim12Clip, _gPresidentStandUpClip, _gPresidentWalkBackClip,
          _gPresidentWalkSlowlyClip, // 15
          _gPresidentTurnAndWalkClip, _gPresidentAnim17Clip, _gPresidentAnim18Clip, _gPresidentAnim19Clip);
CLIP_LIST(_gStaffOfficerClips, "actor_143900", PARTS, //
          _gStaffOfficerAnim01Clip, _gStaffOfficerStandClip, _gStaffOfficerAnim03Clip,
          _gStaffOfficerAnim04Clip,
          _gStaffOfficerPoseClip, // 5
          _gStaffOfficerAnim06Clip, _gStaffOfficerAnim07Clip, _gStaffOfficerAnim08Clip,
          _gStaffOfficerAnim09Clip,
          _gStaffOfficerAnim10Clip); // 10

// --- The president walks ahead, backwards and slowly.

constexpr auto _gPresidentMessages =
    messageTable({{ACTOR_COMMAND_MESSAGE_APPLY, onMessage<walkerTurn>}}, WALKER_ANSWERS);
// Clips and steps go together by the mode of the walk: 0 takes clip 2 and 60 units a frame, 1
// takes clip 14 and 15 units backwards, 2 takes clip 15 and 25 units. For any other mode otherStep
// measures how long the walk lasts, while he stays where he is.
constexpr WalkerSpec _gPresident = {
    .clips = _gPresidentClips,
    .messages = _gPresidentMessages,
    .walkClips = {2, 14, 15},
    .turnClip = 3,
    .steps = {60, -15, 25},
    .otherStep = 25,
    .arrivalClip = 13,
};

// --- The staff officer has no other walking clip than that in which he stands.

constexpr AttachedPart _gThings[] = {
    {.row = 1, .joint = PERSON_HIPS, .depth = 15, .hasOwnTextures = true, .isShown = true},
    {.row = 2, .joint = PERSON_LEFT_HAND, .depth = 15, .hasOwnTextures = true, .isShown = true},
};

/// Command 0 shows the first thing, 1 the second.
s32 _hold(Task* officer, const ActorCommand& command) {
    // A command of 2 or more never enters the loop, so both things stay as they are.
    for (u16 i = 0; command.command < std::size(_gThings) && i < std::size(_gThings); i++) {
        if (const Task* const thing = attachedPartOn(officer, _gThings[i].joint)) {
            // Writes the whole flag word: the chosen thing gets 0, the other is hidden.
            thing->extra.tmd->flags = i == command.command ? 0 : TMD_HIDDEN;
        }
    }
    return 0;
}

// The same message makes the president turn and the officer change what he holds, so a sender must
// know whom it addresses.
constexpr auto _gStaffOfficerMessages =
    messageTable({{ACTOR_COMMAND_MESSAGE_APPLY, onMessage<_hold>}}, WALKER_ANSWERS);
// Standing clip 2 serves for walking and for arriving. The table in partTasks is the one that also
// holds his own row.
constexpr WalkerSpec _gStaffOfficer = {
    .clips = _gStaffOfficerClips,
    .parts = _gThings,
    .partTasks = gActor143900SecondScriptedWalkerTaskDescriptors,
    .messages = _gStaffOfficerMessages,
    .walkClips = {2},
    .steps = {60, -15, 25},
    .otherStep = 25,
    .arrivalClip = 2,
    .depth = 16,
};

} // namespace

TaskDesc gActor143900ScriptedWalkerTaskDesc =
    taskRowWithModel(TASK_PRIORITY_PROP, walkerTask<Walker<PARTS>, _gPresident>, &_gPresidentBody);
// The order is fixed: rows 1 and 2 are the ones that _gThings names for the hip and the hand.
TaskDesc gActor143900SecondScriptedWalkerTaskDescriptors[3] = {
    taskRowWithModel(TASK_PRIORITY_PROP, walkerTask<Walker<PARTS>, _gStaffOfficer>, &_gStaffOfficerBody),
    taskRowWithModel(TASK_PRIORITY_PROP, attachedPartStay, &_gStaffOfficerFolderAtHip),
    taskRowWithModel(TASK_PRIORITY_PROP, attachedPartStay, &_gStaffOfficerFolderInHand),
};
