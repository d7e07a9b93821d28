// Plays the clips that somebody asks for: a script, or the figure itself. A request says how long the clip
// takes to take over from the pose shown now.
#pragma once

#include "gameplay/animation/animation.h"

struct Task;

enum ClipRequest : s16 {
    CLIP_REQUEST_NONE = 0, // the model still shows the pose that it was made in
    CLIP_BLEND = 1,
    CLIP_RESTART = 2,
    CLIP_PLAYS = 3,
};

struct ClipRig {
    AnimationContext context;
    s16 request;
    s16 clip;    // wanted
    s16 playing; // begun last
    s16 blendFrames;
    const u8*
        tracks;      // for each part the track of its clips, 0 for none; null when they have the same numbers
    bool drivesRoot; // part 0, too: mostly the figure moves it itself

    void blendTo(s16 wanted, s32 frames) {
        request = CLIP_BLEND;
        clip = wanted;
        blendFrames = static_cast<s16>(frames);
    }
    void restart(s16 wanted) {
        request = CLIP_RESTART;
        clip = wanted;
    }
    bool drives(s32 part) const { return part == 0 ? drivesRoot : !tracks || tracks[part]; }
};

/// Binds a model to its clips. `clips` begins with a null: no clip has the number 0. `slots` and `poses` have
/// one element a part.
void clipRigBind(ClipRig& rig, AnimationSet* const* clips, const Task* task, AnimationSlot* slots,
                 u8 (*poses)[16]);
/// Begins the clip that was asked for. False when there was none. Whoever wants the new pose in the same
/// frame ticks as well; whoever lets a running clip go on compares `clip` with `playing` first.
bool clipRigBegin(ClipRig& rig);
/// Plays a frame. `rate` is in sixteenths of one.
void clipRigTick(ClipRig& rig, s8 rate = ANIMATION_RATE_ONE);
