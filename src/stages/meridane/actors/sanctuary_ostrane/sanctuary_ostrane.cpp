// Ostrane's golem in the sanctuary: it stands where the scenes place it and plays their clips.
#include "gameplay/light/lights.h"
#include "main/tasks/on_message.h"
#include "main/tasks/task_rows.h"
#include "shared/clips/clip_list.h"
#include "shared/clips/clip_rig.h"
#include "shared/figures/walker.h"
#include "shared/kit/creature_messages.h"
#include "stages/meridane/actors/ostrane_models.h"
#include "stages/meridane/actors/tower_figures.h"

namespace {

CLIP_LIST(_gSanctuaryOstraneAnimationSets, "sanctuary_ostrane", OSTRANE_PARTS, //
          _gMeridaneSanctuaryOstraneAttackOrskClip, _gMeridaneSanctuaryOstraneArrival3Clip,
          _gMeridaneSanctuaryOstraneArrival4Clip, _gMeridaneSanctuaryOstraneFleeClip,
          _gMeridaneSanctuaryOstraneGolemAnim05Clip);

struct Work {
    ModelLight light;
    ClipRig rig;
    AnimationSlot slots[OSTRANE_PARTS];
    u8 poses[OSTRANE_PARTS][16];
};

/// From its first frame, each time. -1 for a clip that it doesn't have.
s32 _sanctuaryOstranePlayAnimation(Task* task, const AnimationPlayRequest& request) {
    if (request.animationId < 1 || request.animationId >= std::ssize(_gSanctuaryOstraneAnimationSets)) {
        return -1;
    }
    ClipRig& rig = workOf<Work>(task).rig;
    rig.restart(static_cast<s16>(request.animationId));
    clipRigBegin(rig);
    return 0;
}

constexpr TaskMessageEntry _gSanctuaryOstraneMessages[] = {
    {ACTOR_MESSAGE_PLAY_ANIMATION, onMessage<_sanctuaryOstranePlayAnimation>},
    {ACTOR_MESSAGE_PLACE, onMessage<actorMsgPlaceRotMatrix>},
    {ACTOR_MESSAGE_SET_MODEL_DRAW, onMessage<walkerSetDrawFlags>},
    {TASK_MESSAGE_TABLE_END, nullptr},
};

void _spawn(Enemy* enemy, Task* task) {
    Work* const ostrane = enemyAllocWork<Work>(enemy, task);
    if (!ostrane) {
        return;
    }
    task->extra.tmd->flags = 0;
    clipRigBind(ostrane->rig, _gSanctuaryOstraneAnimationSets, task, ostrane->slots, ostrane->poses);
    task->msgTable = _gSanctuaryOstraneMessages;
    rootOf(task).composeStamp = 0;
    task->state = 1;
}

/// In the light of its hips.
void _update(Enemy* enemy, Task* task) {
    ClipRig& rig = workOf<Work>(task).rig;
    if (rig.clip) {
        clipRigTick(rig);
    }
    GfxCoord& hips = partOf(task, 1);
    actorRenderComposeCoord(&hips);
    const VECTOR place = {hips.workm.t[0], hips.workm.t[1], hips.workm.t[2], 0};
    worldCoordUpdateActorColor(enemy, &place, 0, 0);
}

constexpr EnemyTaskFunc _gStates[] = {_spawn, _update};

} // namespace

TaskDesc gSanctuaryOstraneTaskDesc =
    taskRowWithModel(TASK_PRIORITY_CREATURE, enemyTask<_gStates>, &gOstraneBody);
