// Starts and ticks a creature's clips.
#include "shared/clips/creature_clips.h"

#include "main/tasks/task_types.h"

// `context.slots` and `context.poseBuffer` must be set before, as ClipPlayer::start() does. The
// clip counts as playing already, so the first step ticks it instead of blending into it.
void clipPlayerStart(ClipPlayerState& player, AnimationSet* const* clips, const Task* task, s16 clip) {
    AnimationContext& context = player.context;
    animationInitContext(&context, const_cast<AnimationSet**>(clips), task->extra.tmd, context.poseBuffer,
                         context.slots);
    for (s32 slot = player.firstPart(); slot < context.partCount; slot++) {
        animationResetSlot(&context, slot, clip);
    }
    player.clip = player.playing = clip;
}

void clipPlayerStep(ClipPlayerState& player, const u8* blendFrames) {
    // A number other than the one that is played starts a clip. restart(3) leaves 0 in `playing`,
    // which no clip has, so clip 3 begins anew even over itself.
    const bool isNew = player.clip != player.playing;
    player.playing = player.clip;
    player.frame = isNew ? s16{0} : static_cast<s16>(player.frame + 1);
    for (s32 slot = player.firstPart(); slot < player.context.partCount; slot++) {
        if (isNew) {
            animationSeekSlotWithBlend(&player.context, slot, player.clip, 0, blendFrames[player.clip]);
        } else {
            animationTickSlot(&player.context, slot);
        }
    }
}
