// Ostrane's golem in the sanctuary: it stands where the scenes place it and plays their clips.
#include "main/tasks/on_message.h"
#include "shared/clips/clip_list.h"
#include "shared/clips/clip_rig.h"
#include "shared/figures/walker.h"
#include "shared/kit/creature_messages.h"
#include "shared/kit/creature_states.h"
#include "shared/kit/relight_at.h"
#include "stages/meridane/actors/ostrane_models.h"
#include "stages/meridane/actors/tower_figures.h"

namespace {

CLIP_LIST(_gAnimationSets, "sanctuary_ostrane", OSTRANE_PARTS, //
          _gMeridaneSanctuaryOstraneAttackOrskClip, _gMeridaneSanctuaryOstraneArrival3Clip,
          _gMeridaneSanctuaryOstraneArrival4Clip, _gMeridaneSanctuaryOstraneFleeClip,
          _gMeridaneSanctuaryOstraneGolemAnim05Clip);

// _begin binds the rig to the slots and poses beside it, so the three have to live equally long.
struct Work {
    ModelLight light;
    ClipRig rig;
    AnimationSlot slots[OSTRANE_PARTS];
    u8 poses[OSTRANE_PARTS][16];
};

/// From its first frame, each time. -1 for a clip that it doesn't have.
s32 _playAnimation(Task* task, const AnimationPlayRequest& request) {
    // 0 is refused because _update takes clip 0 to mean that nothing plays. The upper end follows
    // the list: with its five clips, 6 is refused. A refusal leaves the running clip alone.
    if (request.animationId < 1 || request.animationId >= std::ssize(_gAnimationSets)) {
        return -1;
    }
    ClipRig& rig = workOf<Work>(task).rig;
    rig.restart(static_cast<s16>(request.animationId));
    clipRigBegin(rig);
    return 0;
}

constexpr TaskMessageEntry _gMessages[] = {
    {ACTOR_MESSAGE_PLAY_ANIMATION, onMessage<_playAnimation>},
    {ACTOR_MESSAGE_PLACE, onMessage<actorMsgPlaceRotMatrix>},
    {ACTOR_MESSAGE_SET_MODEL_DRAW, onMessage<walkerSetDrawFlags>},
    {TASK_MESSAGE_TABLE_END, nullptr},
};

// Starts no clip: the golem is bound to its list and shown in its rest pose until a request is
// accepted.
void _begin(Enemy*, Task* task, Work& ostrane) {
    task->extra.tmd->flags = 0;
    clipRigBind(ostrane.rig, _gAnimationSets, task, ostrane.slots, ostrane.poses);
    task->msgTable = _gMessages;
    rootOf(task).composeStamp = 0;
}

void _update(Enemy* enemy, Task* task) {
    ClipRig& rig = workOf<Work>(task).rig;
    // Before the first accepted request there is no clip to advance, but the golem is still lit
    // below.
    if (rig.clip) {
        clipRigTick(rig);
    }
    // Lit for where the hips are and not the root, with the clip already advanced for this frame.
    relightAt(enemy, partOf(task, OSTRANE_HIPS));
}

constexpr EnemyTaskFunc _gStates[] = {creatureSpawn<Work, _begin>, _update};

} // namespace

TaskDesc gSanctuaryOstraneTaskDesc = creatureRow<_gStates>(&gOstraneBody);
