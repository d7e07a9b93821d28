// Plays a creature's clips, and mixes a second clip in: a flinch while it walks on. Then it turns the head
// and the waist to where the creature looks and goes.
#pragma once

#include "shared/clips/clip_rig.h"

#include <span>

constexpr s16 ANY_CLIP = -1;
/// How long one clip takes to take over from another. The first row that fits counts; pairs without a row
/// change at once.
struct ClipBlend {
    s16 from, to; // either may be ANY_CLIP
    u8 frames;
};

/// A joint that takes its part of a turn about the upright.
struct TurnedJoint {
    u8 joint;
    s8 divisor; // negative turns the other way
    s8 times = 1;
};
struct JointTurn {
    std::span<const TurnedJoint> joints;
    s16 limit;
    s16 rate; // a frame
};

struct MixerSpec {
    /// By number. What isn't there is ignored, whoever asks for it.
    std::span<AnimationSet* const> clips;
    std::span<const ClipBlend> blends;
    /// How much of the second clip each part shows, out of 4096. Parts behind the last, and those with 0,
    /// follow the first one alone; part 1 tells when the second is over.
    std::span<const s16> mixed;
    s16 fade;    // of that, out of 4096 a frame, as it comes and goes; 0 for all at once
    s8 slowdown; // of the first clip meanwhile
    s8 mixedRate = ANIMATION_RATE_ONE; // of the second
    JointTurn look, waist;
    const u8* tracks = nullptr; // as ClipRig takes them
    bool drivesRoot = false;
};

struct ClipMixerState {
    ClipRig main, second;
    s16 frames; // since the clip began
    s8 rate;    // in sixteenths of a frame a step
    bool isMixing;
    s16 share; // of the second clip that has come by now, out of 4096
    s16 look, lookTarget;
    s16 waist, waistTarget;

    /// Changes to a clip; one that runs already goes on.
    void blendTo(s16 clip) { main.blendTo(clip, 0); }
    void restart(s16 clip) { main.restart(clip); }
    /// Plays a second clip over the one that runs, until the second has ended.
    void mix(s16 clip) {
        isMixing = true;
        second.restart(clip);
    }
    /// Whether a clip that plays to its end has done so.
    bool hasEnded() const { return main.context.slots[1].status.fields.flags & ANIMATION_SLOT_SETTLED; }
    bool hasLooped() const {
        return main.context.slots[1].status.fields.flags & ANIMATION_SLOT_FOLLOWED_JUMP;
    }
};

/// Plays a frame, after the creature has chosen. True when a clip has begun.
bool clipMixerStep(ClipMixerState& mixer, const MixerSpec& traits);

/// Lies in a creature's work. `PARTS` is its model's.
template <s32 PARTS> struct ClipMixer : ClipMixerState {
    AnimationSlot slots[2][PARTS];
    u8 poses[2][PARTS][16];

    void start(const MixerSpec& traits, const Task* task, s16 clip) {
        clipRigBind(main, traits.clips.data(), task, slots[0], poses[0]);
        clipRigBind(second, traits.clips.data(), task, slots[1], poses[1]);
        main.tracks = second.tracks = traits.tracks;
        main.drivesRoot = second.drivesRoot = traits.drivesRoot;
        rate = ANIMATION_RATE_ONE;
        restart(clip);
    }
};
