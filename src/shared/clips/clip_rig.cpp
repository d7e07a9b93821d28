// Begins and ticks clips, on all parts but the first: that is the root, which mostly the figure moves itself.
#include "shared/clips/clip_rig.h"

#include "main/tasks/task_types.h"

void clipRigBind(ClipRig& rig, AnimationSet* const* clips, const Task* task, AnimationSlot* slots,
                 u8 (*poses)[16]) {
    animationInitContext(&rig.context, const_cast<AnimationSet**>(clips), task->extra.tmd, poses, slots);
}

bool clipRigBegin(ClipRig& rig) {
    // CLIP_REQUEST_NONE and CLIP_PLAYS ask for nothing, so the slots stay untouched.
    if (rig.request != CLIP_BLEND && rig.request != CLIP_RESTART) {
        return false;
    }
    for (s32 part = 0; part < rig.context.partCount; part++) {
        if (!rig.drives(part)) {
            continue;
        }
        if (rig.request == CLIP_BLEND) {
            animationSeekSlotWithBlend(&rig.context, part, rig.clip, 0, rig.blendFrames);
        } else {
            // Without a map part 3 takes track 3; with 7 in tracks[3] it takes track 7.
            animationResetRemappedSlot(&rig.context, part, rig.clip, rig.tracks ? rig.tracks[part] : part,
                                       part);
        }
    }
    rig.playing = rig.clip;
    // Marks the request as served: the next call gives false until somebody asks again.
    rig.request = CLIP_PLAYS;
    return true;
}

void clipRigTick(ClipRig& rig, s8 rate) {
    for (s32 part = 0; part < rig.context.partCount; part++) {
        if (rig.drives(part)) {
            // Set anew before each tick, so a rate that was left in a driven slot doesn't last.
            // Parts that the rig doesn't drive keep theirs and aren't ticked.
            rig.context.slots[part].rate = rate;
            animationTickSlot(&rig.context, part);
        }
    }
}
