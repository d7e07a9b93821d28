// Turns the head of a figure towards somebody, on top of the clip that it plays: call it after the slots'
// ticks.
#pragma once

#include "vantic/types.h"

struct GfxCoord;
struct Task;

struct AnimationHeadAim {
    s16 yawLimit, pitchLimit; // of the neck; a clip that turns the head further is left alone
    s32 rate;                 // 0 leaves the head to its clip, 4096 and more turns it all the way
    s16 lastPitch;            // what the last aim came to
    s16 lastPitchValid;
};

/// Turns the subject's head towards the other's. Does nothing when either is missing.
void animationAimHeadAt(Task* subject, Task* targetTask, AnimationHeadAim* aim);
void animationAimHeadAtTask(Task* subject, Task* target, s32 maxYaw, s32 maxPitch, s32 blendWeight);
/// Turns the subject's head towards the place in the room that the frame's own `coord` names.
void animationAimHeadAtPoint(Task* subject, const GfxCoord* target, s32 maxYaw, s32 maxPitch,
                             s32 blendWeight);
