// Plays a creature's clips, one at a time, on all parts of its model but the first: that is the root, which
// mostly the creature moves itself.
#pragma once

#include "gameplay/animation/animation.h"

struct Task;

struct ClipPlayerState {
    AnimationContext context;
    s16 clip;        // its number in the creature's table: write here what is to be played next
    s16 playing;     // what is played
    s16 frame;       // since it began
    bool drivesRoot; // part 0, too: set it before start()

    s32 firstPart() const { return drivesRoot ? 0 : 1; }
    /// Plays a clip from its start, even when it is played now.
    void restart(s16 wanted) {
        clip = wanted;
        playing = 0;
    }
    /// For clips that play to their end: whether the last step met it.
    bool hasEnded() const { return context.slots[1].status.fields.flags & ANIMATION_SLOT_REACHED_BOUNDARY; }
    /// Plays this clip from now on. Gives how long it has played: 0 when it only begins.
    s16 play(s16 wanted) {
        clip = wanted;
        return playing == wanted ? frame : s16{0};
    }
    /// Sets how fast clips play, in sixteenths of a frame a step. start() goes back to ANIMATION_RATE_ONE.
    void setRate(s8 rate) {
        for (s32 slot = firstPart(); slot < context.partCount; slot++) {
            context.slots[slot].rate = rate;
        }
    }
};

void clipPlayerStart(ClipPlayerState& player, AnimationSet* const* clips, const Task* task, s16 clip);
void clipPlayerStep(ClipPlayerState& player, const u8* blendFrames);

/// Lies in a creature's work. `PARTS` is its model's.
template <s32 PARTS> struct ClipPlayer : ClipPlayerState {
    AnimationSlot slots[PARTS];
    u8 poses[PARTS][16];

    /// `clips` begins with a null: no clip has the number 0.
    void start(AnimationSet* const* clips, const Task* task, s16 first) {
        context.slots = slots;
        context.poseBuffer = poses;
        clipPlayerStart(*this, clips, task, first);
    }
    /// Plays a frame, after the creature has chosen. `blendFrames` tells for each clip how long it takes to
    /// take over from the pose before it.
    void step(const u8* blendFrames) { clipPlayerStep(*this, blendFrames); }
};
