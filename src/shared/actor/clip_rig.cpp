// Begins and ticks clips on all parts but the first: that is the root, which the figure moves itself.
#include "shared/actor/clip_rig.h"

#include "main/tasks/task_types.h"

void clipRigBind(ClipRig& rig, AnimationSet* const* clips, const Task* task, AnimationSlot* slots,
                 u8 (*poses)[16]) {
    animationInitContext(&rig.context, const_cast<AnimationSet**>(clips), task->extra.tmd, poses, slots);
}

// False when no request waits, and then nothing changes. A request is used up here: it becomes
// CLIP_PLAYS, so a second call does nothing until a new one is made.
bool clipRigBegin(ClipRig& rig) {
    if (rig.request != CLIP_BLEND && rig.request != CLIP_RESTART) {
        return false;
    }
    for (s32 slot = 1; slot < rig.context.partCount; slot++) {
        if (rig.request == CLIP_BLEND) {
            animationSeekSlotWithBlend(&rig.context, slot, rig.clip, 0, rig.blendFrames);
        } else {
            animationResetSlot(&rig.context, slot, rig.clip);
        }
    }
    rig.playing = rig.clip;
    rig.request = CLIP_PLAYS;
    return true;
}

void clipRigTick(ClipRig& rig, s8 rate) {
    for (s32 slot = 1; slot < rig.context.partCount; slot++) {
        // The rate is written before each tick, so all parts from 1 on advance alike and stay in
        // step.
        rig.context.slots[slot].rate = rate;
        animationTickSlot(&rig.context, slot);
    }
}
