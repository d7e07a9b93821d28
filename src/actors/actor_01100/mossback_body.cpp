// What is seen of a mossback: its clips, with flinches over them, where it looks, what it swells and
// stretches, and how it splashes in the water hole.
#include "actors/actor_01100/actor_01100.h"

#include "main/frame/display.h"
#include "main/models/angles.h"
#include "main/models/gfx.h"
#include "main/tasks/session.h"
#include "rooms/kit/water/water.h"
#include "shared/kit/joints.h"
#include "vantic/libgte.h"
#include "vantic/os.h"

#include <cstdlib>

namespace actor_01100 {

namespace {

// --- Its clips. Its arms are slower to leave a pose when it is hit.

struct Blend {
    // No frames at all means no blending: _begin then cuts straight to the new clip.
    s32 frames, armFrames;
    s32 armPose; // of its new clip
};

// After a hit the trunk is in the new clip within 1 frame, while the arms take 30 and head for its
// pose 3. The stunned clips follow on a fall and are cut to. All others blend every part over the
// frames the caller asks for.
Blend _blendInto(s16 clip, s32 frames) {
    switch (clip) {
    case CLIP_FALL_FRONT:
    case CLIP_FALL_BACK:
    case CLIP_FALL_AGAIN_FRONT:
    case CLIP_FALL_AGAIN_BACK:
    case CLIP_FLINCH_FRONT:
    case CLIP_FLINCH_BACK:
        return {1, 30, 3};
    case CLIP_STUNNED_FRONT:
    case CLIP_STUNNED_BACK:
        return {};
    default:
        return {frames, frames, 0};
    }
}

bool _isArm(s32 part) {
    return part == RIGHT_ARM || part == LEFT_ARM;
}

// pose is given when a flinch is still to be mixed in, and is null when the part can take the clip
// as it is.
void _begin(AnimationContext& clips, s32 part, s16 clip, const Blend& blend, AnimationPose* pose) {
    if (!blend.frames) {
        animationResetSlot(&clips, part, clip);
        animationTickSlotPose(&clips, part, pose, nullptr);
    } else if (_isArm(part)) {
        animationCaptureSlotWithBlend(&clips, part, pose, clip, blend.armPose, 0, blend.armFrames);
    } else {
        animationCaptureSlotWithBlend(&clips, part, pose, clip, 0, 0, blend.frames);
    }
}

/// A light hit shows over whatever it does, at most half and half.
void _fadeFlinch(Work& mossback) {
    // The weight climbs by 4 a frame and so reaches 64 after 16 frames. It sinks at the same pace
    // once the flinch clip has ended.
    constexpr s16 RATE = 4, MOST = 64;
    if (!mossback.isFlinching) {
        mossback.flinchWeight = static_cast<s16>(std::max(mossback.flinchWeight - RATE, 0));
        return;
    }
    mossback.flinchWeight = std::min<s16>(mossback.flinchWeight + RATE, MOST);
    mossback.isFlinching = !mossback.flinch.hasEnded();
}

} // namespace

void playClips(Work& mossback, s32 blendFrames) {
    constexpr s32 SHARE = 32;
    ClipPlayer<PARTS>& rig = mossback.rig;
    // A clip starts when it differs from the one playing. _punch relies on this: it sets playing
    // to 0 to have its own clip begin again.
    const bool isNew = rig.clip != rig.playing;
    rig.playing = rig.clip;
    _fadeFlinch(mossback);
    const Blend blend = _blendInto(rig.clip, blendFrames);
    for (s32 part = 1; part < PARTS; part++) {
        AnimationPose pose, flinch;
        // The arms are left out, so a light hit doesn't spoil the aim of a punch.
        const bool isMixed = mossback.flinchWeight && !_isArm(part);
        AnimationPose* const out = isMixed ? &pose : nullptr;
        if (isNew) {
            _begin(rig.context, part, rig.clip, blend, out);
        } else {
            animationTickSlotPose(&rig.context, part, out, nullptr);
        }
        if (isMixed) {
            // The two shares add up to ONE. A weight of 4 gives the flinch 128 of 4096, and the
            // highest, 64, gives it 2048, which is half.
            const s32 share = SHARE * mossback.flinchWeight;
            animationTickSlotPose(&mossback.flinch.context, part, &flinch, nullptr);
            animationApplyBlendedPose(&rig.context, part, &pose, &flinch, ONE - share, share);
        }
    }
    // Not over in the frame in which a clip begins, whatever the player says.
    mossback.isClipOver = !isNew && rig.hasEnded();
}

// --- Its shape: where it looks, and what it stretches

namespace {

void _turnPart(const Task* task, s32 part, s32 yaw) {
    GfxCoord& frame = partOf(task, part);
    gfxRotMatrixY(&frame.coord, yaw, 0);
    frame.composeStamp = 0;
}

/// Up to a point its head turns more than its trunk.
void _look(const Task* task, Work& mossback) {
    constexpr s32 FARTHEST = 1536, HEAD_ALONE = 768, HEAD_MOST = 512;
    mossback.look = std::clamp<s16>(mossback.look, -FARTHEST, FARTHEST);
    const s32 look = mossback.look;
    // Below 768 the trunk takes a third: a look of 600 gives 200 to the trunk and 400 to the head.
    // From there on the head stays at 512 and the trunk takes the rest, up to 1024 at 1536. Both
    // rules give 256 at 768, so nothing jumps. Chest and waist share the trunk's part equally.
    const s32 trunk = std::abs(look) < HEAD_ALONE ? look / 3 : look - (look > 0 ? HEAD_MOST : -HEAD_MOST);
    _turnPart(task, HEAD, look - trunk);
    _turnPart(task, CHEST, trunk >> 1);
    _turnPart(task, WAIST, trunk >> 1);
}

void _showArm(const Task* task, const MossbackArm& arm, s32 shoulder) {
    GfxCoord& upperArm = partOf(task, shoulder + 1);
    if (arm.swell) {
        scaleFrame(partOf(task, shoulder), ONE + arm.swell);
        // Undoes the shoulder's scale so that the swelling doesn't run down the arm: with a swell
        // of 2048 the shoulder gets 6144 and the upper arm 2730, and together they come to about
        // 4096.
        scaleFrame(upperArm, ONE * ONE / (ONE + arm.swell));
    }
    arm.stretch.show(upperArm);
}

} // namespace

// Multiplies the matrix that is already there, so two calls on the same matrix scale it twice. The
// stamp is cleared so that the change is composed anew.
void scaleFrame(GfxCoord& frame, s32 scale) {
    const VECTOR all = {scale, scale, scale, 0};
    ScaleMatrix(&frame.coord, &all);
    frame.composeStamp = 0;
}

void shapeBody(const Task* task, Work& mossback) {
    _look(task, mossback);
    _showArm(task, mossback.left, LEFT_SHOULDER);
    _showArm(task, mossback.right, RIGHT_SHOULDER);
}

// --- It stands in water

namespace {

void _spray(const Enemy* enemy, const Task* task, MossbackSplash& splash, SVECTOR at) {
    constexpr u32 LAUNCH = WATER_IS_UPRIGHT | WATER_LAUNCH_SPRAY;
    constexpr s32 OF_HAND = waterSpray(0x300, 2, 64, LAUNCH), OF_CHEST = waterSpray(0x480, 2, 96, LAUNCH);
    // From -600 to 599. The chest is broad, so its spray is scattered; a hand's spray draws no
    // random numbers.
    const auto aside = [] { return static_cast<s16>(Vantic_Rand() % 1200 - 600); };
    if (splash.part == CHEST) {
        at.vx += aside();
        at.vz += aside();
    }
    effectSpawn(gRoomEffectWaterSprayId, &gGfxViewCoord, splash.part == CHEST ? OF_CHEST : OF_HAND, &at);
    mossbackSound(enemy, task, SOUND_SPLASH);
}

} // namespace

void wade(const Enemy* enemy, Task* task, Work& mossback) {
    constexpr SVECTOR SURFACE = {0, -480, 0, 0};
    constexpr s32 RIPPLE = 192;
    constexpr u8 SPRAY_FRAMES = 5;
    // One ripple in sixteen frames.
    if ((gDisplayState.animFrame & 15) == 0) {
        effectSpawn(gRoomEffectWaterRippleId, &rootOf(task), RIPPLE, &SURFACE);
    }
    MossbackSplash& splash = mossback.splash;
    if (mossback.wettest) {
        // A height of 0 can't count as a crossing, so a part that is newly watched doesn't splash
        // at once. The chest takes over from a hand in this way. A change from hand to hand keeps
        // the height, as in rest, where the two take turns in each frame.
        if (!splash.part || (mossback.wettest == CHEST && splash.part != CHEST)) {
            splash.height = 0;
        }
        splash.part = mossback.wettest;
    }
    // A part stays watched after its state has stopped naming it, until it has splashed.
    if (!splash.part) {
        return;
    }
    const s16 ahead = splash.part == RIGHT_HAND ? 400 : splash.part == LEFT_HAND ? -400 : 0;
    const VECTOR3 place = jointPlace(partOf(task, splash.part), {ahead, 0, 0, 0});
    const s32 height = gGameSession->waterY - place.vy;
    // Going in splashes as well as coming out, since just the change of sign counts: 30 and then
    // -20 starts five frames of spray.
    if ((height < 0 && splash.height > 0) || (height > 0 && splash.height < 0)) {
        splash.frames = SPRAY_FRAMES;
    }
    splash.height = height;
    if (splash.frames) {
        _spray(enemy, task, splash, shortVector(place.vx, place.vy, place.vz));
        if (--splash.frames == 0) {
            splash.part = 0;
        }
    }
}

} // namespace actor_01100
