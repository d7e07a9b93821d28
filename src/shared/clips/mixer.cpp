// Ticks two clips at once and adds their poses.
#include "shared/clips/mixer.h"
#include "main/models/angles.h"

#include "shared/kit/joints.h"

#include <algorithm>

namespace {

s32 _blendFrames(std::span<const ClipBlend> blends, s32 from, s32 to) {
    for (const ClipBlend& blend : blends) {
        if ((blend.from == from || blend.from == ANY_CLIP) && (blend.to == to || blend.to == ANY_CLIP)) {
            return blend.frames;
        }
    }
    return 0;
}

/// Scripts ask for clips by number, too.
void _ignoreMissing(ClipRig& rig, const MixerSpec& traits) {
    // The test for a negative number comes first, since the cast would turn -5 into a huge one. An
    // empty entry in the table counts as missing, too.
    if (rig.clip < 0 || static_cast<size_t>(rig.clip) >= traits.clips.size() || !traits.clips[rig.clip]) {
        rig.clip = rig.playing;
        // A blend or a restart that was pending is dropped and the old clip goes on; a rig that
        // was asked for nothing stays so.
        rig.request = rig.request == CLIP_REQUEST_NONE ? CLIP_REQUEST_NONE : CLIP_PLAYS;
    }
}

bool _begin(ClipMixerState& mixer, const MixerSpec& traits) {
    ClipRig& main = mixer.main;
    _ignoreMissing(main, traits);
    // Blending to the clip that runs doesn't start it over, but the caller still gets a beginning:
    // `frames` counts from 0 and the result is true.
    if (main.request == CLIP_BLEND && main.clip == main.playing) {
        main.request = CLIP_PLAYS;
        mixer.frames = 0;
        return true;
    }
    // blendTo() hands 0 frames to the rig. The figure for this pair replaces it here, before
    // clipRigBegin() takes the request up.
    main.blendFrames = static_cast<s16>(_blendFrames(traits.blends, main.playing, main.clip));
    if (!clipRigBegin(main)) {
        return false;
    }
    mixer.frames = 0;
    return true;
}

/// The second clip comes, and goes when it is over.
void _fade(ClipMixerState& mixer, const MixerSpec& traits) {
    _ignoreMissing(mixer.second, traits);
    const bool isNew = clipRigBegin(mixer.second);
    if (!mixer.isMixing) {
        mixer.share = 0;
    } else if (!traits.fade) {
        // All of the second clip at once. _tick() then sees to its end, as no fade leads it out.
        mixer.share = ONE;
    } else if (!isNew) {
        const bool isOver = mixer.second.context.slots[1].status.fields.flags & ANIMATION_SLOT_SETTLED;
        // With a fade of 1024 the share goes 0, 1024, 2048, 3072, 4096, stays there until part 1
        // has settled, and goes down the same way. Mixing ends at 0.
        mixer.share =
            static_cast<s16>(std::clamp(mixer.share + (isOver ? -traits.fade : traits.fade), 0, ONE));
        mixer.isMixing = mixer.share > 0;
    }
}

// Both factors are out of 4096: a part that shows 2048 has 1024 when half of the clip has come.
s32 _shareOf(const ClipMixerState& mixer, const MixerSpec& traits, s32 part) {
    return mixer.isMixing && static_cast<size_t>(part) < traits.mixed.size()
               ? traits.mixed[part] * mixer.share >> 12
               : 0;
}

void _tick(ClipMixerState& mixer, const MixerSpec& traits) {
    AnimationContext& main = mixer.main.context;
    AnimationContext& second = mixer.second.context;
    for (s32 part = 0; part < main.partCount; part++) {
        if (!mixer.main.drives(part)) {
            continue;
        }
        const s32 share = _shareOf(mixer, traits, part);
        main.slots[part].rate = static_cast<s8>(mixer.rate - (mixer.isMixing ? traits.slowdown : 0));
        // The second clip's slot isn't ticked here without a share. Its end is read from part 1,
        // so a spec that mixes needs a share for that part.
        if (!share) {
            animationTickSlot(&main, part);
            continue;
        }
        second.slots[part].rate = traits.mixedRate;
        AnimationPose pose, added;
        animationTickSlotPose(&main, part, &pose, nullptr);
        animationTickSlotPose(&second, part, &added, nullptr);
        // The two weights add up to ONE: a share of 1024 leaves 3072 to the first clip.
        animationApplyPoseWithBlendedRotation(&main, part, &pose, &added, ONE - share, share);
    }
    if (mixer.isMixing && !traits.fade && second.slots[1].status.fields.flags & ANIMATION_SLOT_SETTLED) {
        mixer.isMixing = false;
    }
}

void _turn(const AnimationContext& clips, const JointTurn& how, s16& turn, s32 target) {
    // `turn` follows the target beyond the limit, and just what the joints get is limited. A rate
    // of 256 takes `turn` to 3000 in twelve frames, while the joints stop at 1024 after four.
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

// The turns come after the tick, on top of the pose that it gives. `frames` is 1 after the step
// that begins a clip.
bool clipMixerStep(ClipMixerState& mixer, const MixerSpec& traits) {
    const bool isNew = _begin(mixer, traits);
    _fade(mixer, traits);
    mixer.frames++;
    _tick(mixer, traits);
    _turn(mixer.main.context, traits.look, mixer.look, mixer.lookTarget);
    // The waist's target is limited beforehand, so `waist` doesn't run past its limit and turns
    // back without delay.
    _turn(mixer.main.context, traits.waist, mixer.waist,
          std::clamp<s32>(mixer.waistTarget, -traits.waist.limit, traits.waist.limit));
    return isNew;
}
