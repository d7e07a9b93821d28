// The soldier in the sterilization room, and later in the tent: he stands guard, talks, walks and smokes.
#include "actors/park_scenes.h"
#include "actors/shelter_scenes.h"
#include "shared/figures/walker.h"

namespace {

constexpr s32 SOLDIER_PARTS = 20;
CY_MODEL("actor_160600", _gSoldierABody, SOLDIER_PARTS);
CLIP_LIST(_gClips, "actor_160600", SOLDIER_PARTS, //
          _gSoldierAIdleClip, _gSoldierASterilizeClip, _gSoldierAChallengeClip, _gSoldierAOrderToLeaveClip,
          _gSoldierAQuestionClip, // 5
          _gSoldierAReassureClip, _gSoldierAReassureEndClip, _gSoldierAPointTheWayClip,
          _gSoldierAGreetDogClip,
          _gSoldierARestClip, // 10
          _gSoldierASterilizeAgainClip, _gSoldierASterilizeEndClip, _gSoldierAAnim13Clip,
          _gSoldierAAnim14Clip,
          _gSoldierAAnim15Clip); // 15

struct SoldierWork : Walker<SOLDIER_PARTS> {
    WalkerSmoke smoke;
};

/// Command 1 lights his cigarette, and nothing puts it out.
s32 _startSmoking(Task* task, const ActorCommand& command) {
    // Any other command is ignored, and a repeated 1 changes nothing.
    if (command.command == 1) {
        workOf<SoldierWork>(task).smoke.isOn = 1;
    }
    return 0;
}

void _update(Task* task) {
    // The walker goes first, so that the smoke is worked out for the figure as this update leaves
    // it.
    walkerUpdate(task);
    walkerSmoke(task, workOf<SoldierWork>(task).smoke);
}

constexpr auto _gMessages =
    messageTable({{ACTOR_COMMAND_MESSAGE_APPLY, onMessage<_startSmoking>}}, WALKER_ANSWERS);
// The clip numbers count from 1 in _gClips: he begins in 10, the resting clip, and takes up 1, the
// idle one, when he arrives.
constexpr WalkerSpec _gSoldier = {
    .clips = _gClips,
    .messages = _gMessages,
    .firstClip = 10,
    .walkClips = {4},
    .steps = {12},
    .arrivalClip = 1,
    .shade = 192,
};

} // namespace

TaskDesc gActor160600PlacedActorTask =
    taskRowWithModel(TASK_PRIORITY_CREATURE, walkerTask<SoldierWork, _gSoldier, _update>, &_gSoldierABody);
// Built from the same spec, work type and update as the row above, so a change to _gSoldier or
// _update shows in both places, while each spawned soldier has smoke of his own.
TaskDesc gActor460200SoldierATaskDesc =
    taskRowWithModel(TASK_PRIORITY_CREATURE, walkerTask<SoldierWork, _gSoldier, _update>, &_gSoldierABody);
