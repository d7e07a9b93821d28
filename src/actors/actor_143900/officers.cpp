// The president and a staff officer, before the observatory: they stand, sit, talk and walk as scripts tell
// them. The staff officer holds one of two things.
#include "actors/actors.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/task_rows.h"
#include "port/assets/asset_rows.h"
#include "shared/actor/attach.h"
#include "shared/actor/on_message.h"
#include "shared/actor/walker.h"

#include <iterator>

namespace {

constexpr s32 OFFICER_PARTS = 20;
CY_MODEL("actor_143900", _gPresidentBody, OFFICER_PARTS);
CY_MODEL("actor_143900", _gStaffOfficerBody, OFFICER_PARTS);
CY_MODEL("actor_143900", _gStaffOfficerFolderAtHip, 1);
CY_MODEL("actor_143900", _gStaffOfficerFolderInHand, 1);

CY_CLIP("actor_143900", _gPresidentStandClip, OFFICER_PARTS);
CY_CLIP("actor_143900", _gPresidentWalkClip, OFFICER_PARTS);
CY_CLIP("actor_143900", _gPresidentTurnClip, OFFICER_PARTS);
CY_CLIP("actor_143900", _gPresidentAnim04Clip, OFFICER_PARTS);
CY_CLIP("actor_143900", _gPresidentAnim05Clip, OFFICER_PARTS);
CY_CLIP("actor_143900", _gPresidentAnim06Clip, OFFICER_PARTS);
CY_CLIP("actor_143900", _gPresidentAnim07Clip, OFFICER_PARTS);
CY_CLIP("actor_143900", _gPresidentAnim08Clip, OFFICER_PARTS);
CY_CLIP("actor_143900", _gPresidentSitClip, OFFICER_PARTS);
CY_CLIP("actor_143900", _gPresidentAnim10Clip, OFFICER_PARTS);
CY_CLIP("actor_143900", _gPresidentAnim11Clip, OFFICER_PARTS);
CY_CLIP("actor_143900", _gPresidentAnim12Clip, OFFICER_PARTS);
CY_CLIP("actor_143900", _gPresidentStandUpClip, OFFICER_PARTS);
CY_CLIP("actor_143900", _gPresidentWalkBackClip, OFFICER_PARTS);
CY_CLIP("actor_143900", _gPresidentWalkSlowlyClip, OFFICER_PARTS);
CY_CLIP("actor_143900", _gPresidentTurnAndWalkClip, OFFICER_PARTS);
CY_CLIP("actor_143900", _gPresidentAnim17Clip, OFFICER_PARTS);
CY_CLIP("actor_143900", _gPresidentAnim18Clip, OFFICER_PARTS);
CY_CLIP("actor_143900", _gPresidentAnim19Clip, OFFICER_PARTS);

CY_CLIP("actor_143900", _gStaffOfficerAnim01Clip, OFFICER_PARTS);
CY_CLIP("actor_143900", _gStaffOfficerStandClip, OFFICER_PARTS);
CY_CLIP("actor_143900", _gStaffOfficerAnim03Clip, OFFICER_PARTS);
CY_CLIP("actor_143900", _gStaffOfficerAnim04Clip, OFFICER_PARTS);
CY_CLIP("actor_143900", _gStaffOfficerPoseClip, OFFICER_PARTS);
CY_CLIP("actor_143900", _gStaffOfficerAnim06Clip, OFFICER_PARTS);
CY_CLIP("actor_143900", _gStaffOfficerAnim07Clip, OFFICER_PARTS);
CY_CLIP("actor_143900", _gStaffOfficerAnim08Clip, OFFICER_PARTS);
CY_CLIP("actor_143900", _gStaffOfficerAnim09Clip, OFFICER_PARTS);
CY_CLIP("actor_143900", _gStaffOfficerAnim10Clip, OFFICER_PARTS);

AnimationSet* const _gPresidentClips[] = {
    nullptr,
    &_gPresidentStandClip,
    &_gPresidentWalkClip,
    &_gPresidentTurnClip,
    &_gPresidentAnim04Clip,
    &_gPresidentAnim05Clip, // 5
    &_gPresidentAnim06Clip,
    &_gPresidentAnim07Clip,
    &_gPresidentAnim08Clip,
    &_gPresidentSitClip,
    &_gPresidentAnim10Clip, // 10
    &_gPresidentAnim11Clip,
    &_gPresidentAnim12Clip,
    &_gPresidentStandUpClip,
    &_gPresidentWalkBackClip,
    &_gPresidentWalkSlowlyClip, // 15
    &_gPresidentTurnAndWalkClip,
    &_gPresidentAnim17Clip,
    &_gPresidentAnim18Clip,
    &_gPresidentAnim19Clip,
};
AnimationSet* const _gStaffOfficerClips[] = {
    nullptr,
    &_gStaffOfficerAnim01Clip,
    &_gStaffOfficerStandClip,
    &_gStaffOfficerAnim03Clip,
    &_gStaffOfficerAnim04Clip,
    &_gStaffOfficerPoseClip, // 5
    &_gStaffOfficerAnim06Clip,
    &_gStaffOfficerAnim07Clip,
    &_gStaffOfficerAnim08Clip,
    &_gStaffOfficerAnim09Clip,
    &_gStaffOfficerAnim10Clip, // 10
    nullptr,
};

/// Ahead, backwards and slowly.
constexpr WalkerSpec _gPresident = {
    .clips = _gPresidentClips,
    .lastClip = 19,
    .walkClips = {2, 14, 15},
    .turnClip = 3,
    .steps = {60, -15, 25},
    .otherStep = 25,
    .arrivalClip = 13,
};
/// He has no other walking clip than that in which he stands.
constexpr WalkerSpec _gStaffOfficer = {
    .clips = _gStaffOfficerClips,
    .lastClip = 11,
    .walkClips = {2},
    .steps = {60, -15, 25},
    .otherStep = 25,
    .arrivalClip = 2,
    .depth = 16,
};

constexpr AttachedPart _gStaffOfficerThings[] = {
    {.row = 1, .joint = 1, .depth = 15, .hasOwnTextures = true, .isShown = true},
    {.row = 2, .joint = 12, .depth = 15, .hasOwnTextures = true, .isShown = true},
};

using Officer = Walker<OFFICER_PARTS>;

// --- The president

constexpr TaskMessageEntry _gPresidentMessages[] = {
    {ACTOR_MESSAGE_PLAY_ANIMATION, onMessage<walkerPlay>},
    {ACTOR_MESSAGE_PLACE, onMessage<walkerPlace>},
    {ACTOR_MESSAGE_SET_MODEL_DRAW, onMessage<walkerSetDrawFlags>},
    {ACTOR_COMMAND_MESSAGE_APPLY, onMessage<walkerTurn>},
    {ACTOR_MESSAGE_WALK_TO, onMessage<walkerWalkTo>},
    {TASK_MESSAGE_TABLE_END, nullptr},
};

void _presidentSpawn(Enemy* enemy, Task* task) {
    if (walkerBegin<Officer>(enemy, task, _gPresident)) {
        task->msgTable = _gPresidentMessages;
        task->state = 1;
    }
}

constexpr EnemyTaskFunc _gPresidentStates[] = {_presidentSpawn, walkerUpdate};

// --- The staff officer

/// Command 0 shows the first thing, 1 the second.
s32 _staffOfficerHold(Task* officer, const ActorCommand& command) {
    if (command.command < std::size(_gStaffOfficerThings)) {
        for (u16 i = 0; i < std::size(_gStaffOfficerThings); i++) {
            if (const Task* const thing = attachedPartOn(officer, _gStaffOfficerThings[i].joint)) {
                thing->extra.tmd->flags = i == command.command ? 0 : TMD_HIDDEN;
            }
        }
    }
    return 0;
}

constexpr TaskMessageEntry _gStaffOfficerMessages[] = {
    {ACTOR_MESSAGE_PLAY_ANIMATION, onMessage<walkerPlay>},
    {ACTOR_MESSAGE_PLACE, onMessage<walkerPlace>},
    {ACTOR_MESSAGE_SET_MODEL_DRAW, onMessage<walkerSetDrawFlags>},
    {ACTOR_COMMAND_MESSAGE_APPLY, onMessage<_staffOfficerHold>},
    {ACTOR_MESSAGE_WALK_TO, onMessage<walkerWalkTo>},
    {TASK_MESSAGE_TABLE_END, nullptr},
};

void _staffOfficerSpawn(Enemy* enemy, Task* task) {
    if (!walkerBegin<Officer>(enemy, task, _gStaffOfficer)) {
        return;
    }
    for (const AttachedPart& thing : _gStaffOfficerThings) {
        attachPart(task, gActor143900SecondScriptedWalkerTaskDescriptors, thing);
    }
    task->msgTable = _gStaffOfficerMessages;
    task->state = 1;
}

constexpr EnemyTaskFunc _gStaffOfficerStates[] = {_staffOfficerSpawn, walkerUpdate};

} // namespace

TaskDesc gActor143900ScriptedWalkerTaskDesc =
    taskRowWithModel(TASK_PRIORITY_PROP, enemyTask<_gPresidentStates>, &_gPresidentBody);
TaskDesc gActor143900SecondScriptedWalkerTaskDescriptors[3] = {
    taskRowWithModel(TASK_PRIORITY_PROP, enemyTask<_gStaffOfficerStates>, &_gStaffOfficerBody),
    taskRowWithModel(TASK_PRIORITY_PROP, attachedPartStay, &_gStaffOfficerFolderAtHip),
    taskRowWithModel(TASK_PRIORITY_PROP, attachedPartStay, &_gStaffOfficerFolderInHand),
};
