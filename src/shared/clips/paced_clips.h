// Clips that run at a pace of their own. A creature's work derives from it.
#pragma once

#include "shared/clips/clip_rig.h"

template <s32 PARTS> struct PacedClips {
    ClipRig clips;
    AnimationSlot slots[PARTS];
    u8 poses[PARTS][16];
    s8 rate; // of the clip that runs

    void blendTo(s16 clip, s32 blendFrames, s8 newRate = ANIMATION_RATE_ONE) {
        clips.blendTo(clip, blendFrames);
        rate = newRate;
    }
    void restart(s16 clip, s8 newRate = ANIMATION_RATE_ONE) {
        clips.restart(clip);
        rate = newRate;
    }
    /// A loop also tells when it begins again. A clip that was asked for just now tells it from its first
    /// tick on.
    bool hasEnded() const {
        return slots[1].status.fields.flags &
               (ANIMATION_SLOT_REACHED_BOUNDARY | ANIMATION_SLOT_FOLLOWED_JUMP | ANIMATION_SLOT_SETTLED);
    }
};
