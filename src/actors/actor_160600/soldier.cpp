// The soldier in the sterilization room: he stands guard, talks, walks and smokes.
#include "actors/actors.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/task_rows.h"
#include "port/assets/asset_rows.h"
#include "shared/actor/on_message.h"
#include "shared/actor/walker.h"

namespace {

constexpr s32 SOLDIER_PARTS = 20;
CY_MODEL("actor_160600", _gSoldierABody, SOLDIER_PARTS);
CY_CLIP("actor_160600", _gSoldierAIdleClip, SOLDIER_PARTS);
CY_CLIP("actor_160600", _gSoldierASterilizeClip, SOLDIER_PARTS);
CY_CLIP("actor_160600", _gSoldierAChallengeClip, SOLDIER_PARTS);
CY_CLIP("actor_160600", _gSoldierAOrderToLeaveClip, SOLDIER_PARTS);
CY_CLIP("actor_160600", _gSoldierAQuestionClip, SOLDIER_PARTS);
CY_CLIP("actor_160600", _gSoldierAReassureClip, SOLDIER_PARTS);
CY_CLIP("actor_160600", _gSoldierAReassureEndClip, SOLDIER_PARTS);
CY_CLIP("actor_160600", _gSoldierAPointTheWayClip, SOLDIER_PARTS);
CY_CLIP("actor_160600", _gSoldierAGreetDogClip, SOLDIER_PARTS);
CY_CLIP("actor_160600", _gSoldierARestClip, SOLDIER_PARTS);
CY_CLIP("actor_160600", _gSoldierASterilizeAgainClip, SOLDIER_PARTS);
CY_CLIP("actor_160600", _gSoldierASterilizeEndClip, SOLDIER_PARTS);
CY_CLIP("actor_160600", _gSoldierAAnim13Clip, SOLDIER_PARTS);
CY_CLIP("actor_160600", _gSoldierAAnim14Clip, SOLDIER_PARTS);
CY_CLIP("actor_160600", _gSoldierAAnim15Clip, SOLDIER_PARTS);

AnimationSet* const _gPacedWalkAnimBank[] = {
    nullptr,
    &_gSoldierAIdleClip,
    &_gSoldierASterilizeClip,
    &_gSoldierAChallengeClip,
    &_gSoldierAOrderToLeaveClip,
    &_gSoldierAQuestionClip, // 5
    &_gSoldierAReassureClip,
    &_gSoldierAReassureEndClip,
    &_gSoldierAPointTheWayClip,
    &_gSoldierAGreetDogClip,
    &_gSoldierARestClip, // 10
    &_gSoldierASterilizeAgainClip,
    &_gSoldierASterilizeEndClip,
    &_gSoldierAAnim13Clip,
    &_gSoldierAAnim14Clip,
    &_gSoldierAAnim15Clip, // 15
};

constexpr WalkerSpec _gSoldierA = {
    .clips = _gPacedWalkAnimBank,
    .lastClip = 15,
    .firstClip = 10,
    .walkClips = {4},
    .steps = {12},
    .arrivalClip = 1,
    .shade = 192,
};

struct SoldierWork : Walker<SOLDIER_PARTS> {
    WalkerSmoke smoke;
};

/// Command 1 lights his cigarette, and nothing puts it out.
s32 _pacedWalkStartSmoking(Task* task, const ActorCommand& command) {
    if (command.command == 1) {
        workOf<SoldierWork>(task).smoke.isOn = 1;
    }
    return 0;
}

constexpr TaskMessageEntry _gPacedWalkMsgTable[] = {
    {ACTOR_MESSAGE_PLAY_ANIMATION, onMessage<walkerPlay>},
    {ACTOR_MESSAGE_PLACE, onMessage<walkerPlace>},
    {ACTOR_MESSAGE_SET_MODEL_DRAW, onMessage<walkerSetDrawFlags>},
    {ACTOR_COMMAND_MESSAGE_APPLY, onMessage<_pacedWalkStartSmoking>},
    {ACTOR_MESSAGE_WALK_TO, onMessage<walkerWalkToPlace>},
    {TASK_MESSAGE_TABLE_END, nullptr},
};

void _soldierSpawn(Enemy* enemy, Task* task) {
    if (walkerBegin<SoldierWork>(enemy, task, _gSoldierA)) {
        task->msgTable = _gPacedWalkMsgTable;
        task->state = 1;
    }
}

void _soldierUpdate(Enemy* enemy, Task* task) {
    walkerUpdate(enemy, task);
    walkerSmoke(task, workOf<SoldierWork>(task).smoke);
}

constexpr EnemyTaskFunc _gSoldierStates[] = {_soldierSpawn, _soldierUpdate};

} // namespace

TaskDesc gActor160600PlacedActorTask =
    taskRowWithModel(TASK_PRIORITY_CREATURE, enemyTask<_gSoldierStates>, &_gSoldierABody);
