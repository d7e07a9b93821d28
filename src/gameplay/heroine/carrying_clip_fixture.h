// A clip for tests that carries the body away from its root, as many clips of scenes and grips do:
//
//     CarryingClip clip;
//     hold.play(clip.sets(), CarryingClip::NUMBER);
#pragma once

#include "gameplay/animation/animation.h"
#include "gameplay/heroine/heroine_clips.h"

class CarryingClip {
public:
    static constexpr s32 NUMBER = 1;
    static constexpr s16 ASIDE = -300, AHEAD = 700; // as the root faces

    CarryingClip();
    CarryingClip(const CarryingClip&) = delete;

    AnimationSet** sets() { return mSets; }
    /// Where the body of a model is in the room: x and z.
    struct Place {
        s32 x, z;
    };
    static Place bodyOf(const Task* task);

private:
    static constexpr s32 PARTS = 20;
    AnimationRecord mRecords[4];
    u16 mTracks[PARTS];
    s16 mMoved[6] = {ASIDE, -760, AHEAD, 0, 0, 0};
    u32 mStill = 0;
    AnimationSet mSet;
    AnimationSet* mSets[KESRA_BANK_SETS] = {};
};
