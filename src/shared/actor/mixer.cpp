// Ticks two clips at once and adds their poses.
#include "shared/actor/mixer.h"

#include "shared/actor/joints.h"

#include <algorithm>

namespace {

constexpr s32 ONE = 4096;

// The first matching row counts. A pair that isn't listed blends over 0 frames.
s32 _blendFrames(std::span<const ClipBlend> blends, s32 from, s32 to) {
    for (const ClipBlend& blend : blends) {
        if (blend.from == from && blend.to == to) {
            return blend.frames;
        }
    }
    return 0;
}

bool _begin(ClipMixerState& mixer, const MixerSpec& traits) {
    ClipRig& main = mixer.main;
    // A blend to the clip that runs lets it go on without a seek, but counts its frames from 0 and
    // reports it as new. A restart of the same clip does begin it again.
    if (main.request == CLIP_BLEND && main.clip == main.playing) {
        main.request = CLIP_PLAYS;
        mixer.frames = 0;
        return true;
    }
    // Replaces whatever blendTo() was given. It has to be looked up before clipRigBegin(), which
    // makes `playing` the new clip.
    main.blendFrames = static_cast<s16>(_blendFrames(traits.blends, main.playing, main.clip));
    if (!clipRigBegin(main)) {
        return false;
    }
    mixer.frames = 0;
    return true;
}

void _tick(ClipMixerState& mixer, const MixerSpec& traits) {
    AnimationContext& main = mixer.main.context;
    AnimationContext& second = mixer.second.context;
    for (s32 slot = 1; slot < main.partCount; slot++) {
        // Parts beyond the end of `mixed` have no share.
        const s32 share =
            mixer.isMixing && static_cast<size_t>(slot) < traits.mixed.size() ? traits.mixed[slot] : 0;
        main.slots[slot].rate = static_cast<s8>(mixer.rate - (mixer.isMixing ? traits.slowdown : 0));
        if (!share) {
            // The second clip isn't ticked for such a part, so it stands still there.
            animationTickSlot(&main, slot);
            continue;
        }
        second.slots[slot].rate = traits.mixedRate;
        AnimationPose pose, added;
        animationTickSlotPose(&main, slot, &pose, nullptr);
        animationTickSlotPose(&second, slot, &added, nullptr);
        // The weights add up to 4096: a share of 1024 leaves the main clip 3072.
        animationApplyPoseWithBlendedRotation(&main, slot, &pose, &added, ONE - share, share);
    }
    // Part 1 speaks for the whole second clip. It needs a share above 0, since otherwise its slot
    // isn't ticked here and can't settle.
    if (mixer.isMixing && second.slots[1].status.fields.flags & ANIMATION_SLOT_SETTLED) {
        mixer.isMixing = false;
    }
}

void _turn(const AnimationContext& clips, const JointTurn& how, s16& turn, s32 target) {
    // The stored turn follows the target even past the limit; only what the joints get is held.
    // With rate 256, limit 1024 and target 3000 the joints stop after 4 frames while `turn` runs
    // on to 3000, and it must come back below 1024 before they move again.
    turn = static_cast<s16>(turn + std::clamp<s32>(target - turn, -how.rate, how.rate));
    const s32 limited = std::clamp<s32>(turn, -how.limit, how.limit);
    if (!limited) {
        return;
    }
    for (const TurnedJoint& part : how.joints) {
        turnJointInRoom(clips.coords[part.joint], limited * part.times / part.divisor);
    }
}

} // namespace

bool clipMixerStep(ClipMixerState& mixer, const MixerSpec& traits) {
    const bool isNew = _begin(mixer, traits);
    clipRigBegin(mixer.second);
    mixer.frames++;
    _tick(mixer, traits);
    // Turned after the tick, which writes the joints anew from the clips; the other way round the
    // turn would be lost.
    _turn(mixer.main.context, traits.look, mixer.look, mixer.lookTarget);
    // The waist's target is held to its limit beforehand, so it leaves its stop as soon as the
    // target turns back.
    _turn(mixer.main.context, traits.waist, mixer.waist,
          std::clamp<s32>(mixer.waistTarget, -traits.waist.limit, traits.waist.limit));
    return isNew;
}
