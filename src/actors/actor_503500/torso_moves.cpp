// How Oskvar's torso plays its clips, turns and walks.
#include "actors/actor_503500/torso.h"
#include "gameplay/scripts/script.h"
#include "port/assets/asset_rows.h"
#include "shared/clips/clip_list.h"
#include "shared/kit/joints.h"
#include "vantic/libgte.h"

#include <algorithm>
#include <cstdlib>

namespace actor_503500 {
namespace {

// Plays the torso's clips slot by slot and moves its root by speeds that build up and die down.
// What plays also governs how it moves: `clip`, set by torsoPlays, picks the limit on turning.
// Every tick is followed by the scaling of the rear and shoulders, since it writes the joints
// anew. turnTorso leaves the new yaw in the torso, and walkTorso takes its direction from it.
CLIP_EACH(CLIP_LIST_BIND, "actor_503500", TORSO_PARTS, //
          gOskvarIdleClip, gOskvarLeftArmStrikeClip, gOskvarRightArmStrikeClip, gOskvarOrangeFlashWindupClip,
          gOskvarOrangeFlashChargeClip, gOskvarOrangeFlashStrikeClip, gOskvarOrangeFlashRecoverClip,
          gOskvarOrangeFlashFinishClip, gOskvarLargeOrbAttackClip, gOskvarChainBaseAttackClip,
          gOskvarSmallOrbAttackClip, gOskvarYellowFlashAttackClip, gOskvarYellowFlashRecoverClip,
          gOskvarRecoilClip, gOskvarPinkFlashAttackClip, gOskvarPinkFlashRecoverClip,
          gOskvarPhaseTransitionClip, gOskvarIntro1Clip, gOskvarIntro2Clip)

/// By TorsoClip.
AnimationSet* const _gFightClips[TORSO_CLIPS] = {
    nullptr,
    &gOskvarIdleClip,
    &gOskvarLeftArmStrikeClip,
    &gOskvarRightArmStrikeClip,
    &gOskvarOrangeFlashWindupClip,
    &gOskvarOrangeFlashChargeClip,
    &gOskvarOrangeFlashStrikeClip,
    &gOskvarOrangeFlashRecoverClip,
    &gOskvarOrangeFlashFinishClip,
    &gOskvarLargeOrbAttackClip,
    &gOskvarChainBaseAttackClip,
    &gOskvarSmallOrbAttackClip,
    &gOskvarYellowFlashAttackClip,
    &gOskvarYellowFlashRecoverClip,
    &gOskvarRecoilClip,
    &gOskvarPinkFlashAttackClip,
    &gOskvarPinkFlashRecoverClip,
    &gOskvarIdleClip,
    &gOskvarIdleClip,
    &gOskvarPhaseTransitionClip,
};
// Scenes count their clips for themselves: the recoil is 3 here but 14 in the fight's list. An id
// means nothing without its bank.
AnimationSet* const _gSceneClips[] = {nullptr, &gOskvarPhaseTransitionClip, &gOskvarIntro1Clip,
                                      &gOskvarRecoilClip, &gOskvarIntro2Clip};
// By the request's source index: 0 is the fight, 1 the scenes.
AnimationSet* const* const _gBanks[] = {_gFightClips, _gSceneClips};

/// How long a clip takes to take over; 0 is at once.
constexpr u8 _gBlendFrames[TORSO_CLIPS] = {0, 20, 10, 10, 10, 0,  0, 0,  0,  5,
                                           0, 10, 10, 0,  10, 10, 0, 10, 10, 0};

/// It turns more slowly in some of its clips.
enum TurnClass : u8 { TURNS, TURNS_LESS, HARDLY_TURNS };
// In 16.16 per frame, with 4096 to a full turn: 7, 6 and 1 units.
constexpr s32 _gTurnLimits[] = {0x70000, 0x60000, 0x10000};
// In the order of _gFightClips. The idle clip stands there three times, at 1, 17 and 18, each with
// a class of its own, so it can idle at three speeds of turning.
constexpr u8 _gTurnClasses[TORSO_CLIPS] = {
    TURNS,        TURNS,        TURNS,        TURNS,        TURNS,        TURNS_LESS, TURNS_LESS,
    HARDLY_TURNS, HARDLY_TURNS, HARDLY_TURNS, HARDLY_TURNS, TURNS,        TURNS_LESS, TURNS_LESS,
    HARDLY_TURNS, HARDLY_TURNS, HARDLY_TURNS, TURNS_LESS,   HARDLY_TURNS, TURNS};

constexpr s32 WALK_LIMIT = 0x80000;
constexpr s32 FACES_HER = 600; // to either side: then it comes nearer

// The parts after this one keep their rate when a clip is played at another.
constexpr s32 LAST_RATED_PART = 16;

// Lost parts make it slower. Each loss is taken from the full limit, not from what is left, so
// their order doesn't matter. With all four gone, 0x70000 loses 18350 twice, 55050 and 114688, and
// 252314 is left: not quite 4 units a frame.
s32 _turnLimit(const Torso& torso) {
    const s32 most = _gTurnLimits[_gTurnClasses[torso.clip]];
    s32 limit = most;
    for (const Slot arm : {SLOT_ARM_RIGHT, SLOT_ARM_LEFT}) {
        limit -= torso.parts[arm] ? 0 : most / 25;
    }
    limit -= torso.parts[SLOT_REAR_PART] ? 0 : most * 12 / 100;
    limit -= torso.parts[SLOT_SMALL_ORB_EMITTER] ? 0 : most / 4;
    return limit;
}

/// `value` comes nearer to `goal` by `step`.
s32 _approach(s32 value, s32 goal, s32 step) {
    // Stops at the goal instead of passing it, as long as `step` isn't negative.
    return value < goal ? std::min(value + step, goal) : std::max(value - step, goal);
}

/// Scales a copy of the joint from which the shoulder hangs: all that follows is scaled with it.
void _scaleShoulder(const Task* task, ScaledJoint& joint, TorsoPart collar, TorsoPart shoulder) {
    if (joint.isOn) {
        // Copied afresh each time, so the scale never builds up and the collar itself keeps its
        // size. The shoulder then hangs from a frame inside the Torso, which must stay where it is
        // in memory.
        joint.frame.coord = partOf(task, collar).coord;
        joint.frame.parent = partOf(task, collar).parent;
        joint.frame.composeStamp = 0;
        ScaleMatrix(&joint.frame.coord, &joint.scale);
        partOf(task, shoulder).parent = &joint.frame;
        partOf(task, shoulder).composeStamp = 0;
    }
}

} // namespace

void scaleJoints(const Task* task, Torso& torso) {
    _scaleShoulder(task, torso.shoulders[0], LEFT_COLLAR, LEFT_SHOULDER);
    _scaleShoulder(task, torso.shoulders[1], RIGHT_COLLAR, RIGHT_SHOULDER);
}

// --- Clips

namespace {

/// A tick writes the rear's own rotation: only then it can be scaled again.
void _tick(const Task* task, Torso& torso) {
    for (s32 part = 1; part < TORSO_PARTS; part++) {
        animationTickSlot(&torso.clips, part);
    }
    if (torso.isRearScaled) {
        ScaleMatrix(&partOf(task, REAR).coord, &torso.rearScale);
    }
    // After the tick, because it copies the collars as the tick has left them.
    scaleJoints(task, torso);
}

} // namespace

void torsoPlays(const Task* task, Torso& torso, const AnimationPlayRequest& request) {
    // Another bank needs its context set up again. Nothing of it has played yet, so its first clip
    // starts without a blend even if one is asked for.
    if (request.source.index != torso.bank) {
        torso.bank = request.source.index;
        animationInitContext(&torso.clips, const_cast<AnimationSet**>(_gBanks[torso.bank]), task->extra.tmd,
                             torso.poses, torso.slots);
        torso.hasStarted = false;
    }
    torso.clip = request.animationId;
    for (s32 part = 1; part < TORSO_PARTS; part++) {
        if (request.blend && torso.hasStarted) {
            animationSeekSlotWithBlend(&torso.clips, part, torso.clip, 0, request.blendFrames);
        } else {
            animationResetSlot(&torso.clips, part, torso.clip);
        }
    }
    torso.hasStarted = true;
    // Ticked at once, so that the new pose and the scales are there in this same frame.
    _tick(task, torso);
}

void torsoPlays(const Task* task, Torso& torso, TorsoClip clip, s8 rate) {
    for (s32 part = 1; part <= LAST_RATED_PART; part++) {
        torso.slots[part].rate = rate;
    }
    // Looked up before TORSO_STANDS_AT_ONCE is exchanged for TORSO_STANDS: the two share a clip
    // but not its blend. `torso.clip` then holds TORSO_STANDS.
    const s32 blendFrames = _gBlendFrames[clip];
    torsoPlays(task, torso,
               {.source = {.index = 0},
                .animationId = clip == TORSO_STANDS_AT_ONCE ? TORSO_STANDS : clip,
                .blend = blendFrames ? ANIMATION_BLEND_INTERPOLATE : ANIMATION_BLEND_RESET,
                .blendFrames = blendFrames,
                .enableWorldCollision = 0});
}

bool isClipOver(const Torso& torso, TorsoClip clip) {
    // Slot 1 speaks for all of them. A clip that has been replaced counts as over, so whoever
    // waits for it goes on, and so does one that has jumped as well as one that has settled.
    return torso.clip != clip ||
           torso.slots[1].status.fields.flags & (ANIMATION_SLOT_FOLLOWED_JUMP | ANIMATION_SLOT_SETTLED);
}

void stepClips(const Task* task, Torso& torso) {
    if (!torso.hasStarted) {
        return;
    }
    // A settled clip isn't ticked any more. Outside IDLES the torso holds its last pose until
    // something else is played.
    if (!(torso.slots[1].status.fields.flags & ANIMATION_SLOT_SETTLED)) {
        _tick(task, torso);
    } else if (torso.state == IDLES) {
        torsoPlays(task, torso, TORSO_STANDS);
    }
}

// --- Its way

s16 bearingFrom(s32 yaw, const VECTOR3& from) {
    const VECTOR3 heroine = playerActorPlace();
    // 0 is straight ahead. With a yaw of 0, which looks along z, a heroine at the same z but a
    // larger x is at 1024, a quarter turn.
    return static_cast<s16>(yawDifference(yaw, ratan2(heroine.vx - from.vx, heroine.vz - from.vz)));
}

void turnTorso(const Task* task, Torso& torso) {
    GfxCoord& root = rootOf(task);
    // The yaw is read back from the root's matrix, so it goes on from wherever something else has
    // turned it.
    const s32 limit = _turnLimit(torso), current = ratan2(root.coord.m[0][2], root.coord.m[2][2]);
    const s32 left = yawDifference(current, torso.targetYaw);
    // This is about the way it needs to stop. Braking by a sixteenth of the limit takes 16 frames
    // at half speed on average: with 0x70000 that is 3.5 times 16, or 56 units, and 0x70000 >> 13
    // is 56.
    if (std::abs(left) > limit >> 13) {
        // Full speed takes 32 frames. The clamp also cuts the speed at once when a new clip has a
        // lower limit.
        torso.turnSpeed = left <= 0 ? std::max(torso.turnSpeed - limit / 32, -limit)
                                    : std::min(torso.turnSpeed + limit / 32, limit);
    } else {
        torso.turnSpeed = _approach(torso.turnSpeed, 0, limit / 16);
    }
    torso.yaw = static_cast<s16>(current + (torso.turnSpeed >> 16));
    const SVECTOR angles = {0, torso.yaw, 0, 0};
    RotMatrix(&angles, &root.coord);
    root.composeStamp = 0;
}

void walkTorso(const Task* task, Torso& torso) {
    constexpr s32 LEFT = 7000 << 16, RIGHT = 9000 << 16, NEAR = 6000 << 16, FAR = 8000 << 16;
    constexpr s32 STEP = WALK_LIMIT / 32;
    // Measured from the yaw it wants, which may itself be turned away from her.
    if (std::abs(yawDifference(torso.yaw, torso.targetYaw)) > FACES_HER) {
        // Turned away it gives way, slowly.
        torso.walkSpeed = std::max(std::min(torso.walkSpeed, 0) - STEP, -WALK_LIMIT / 4);
    } else {
        torso.walkSpeed = torso.advances ? std::min(torso.walkSpeed + STEP, WALK_LIMIT)
                                         : std::max(torso.walkSpeed - STEP, 0);
    }
    // rsin gives 4096 for 1, so 12 bits are taken off the speed to keep the product in 16.16: at
    // the limit 128 * 4096 is 0x80000, 8 units a frame. Each axis is clamped alone, so at an edge
    // it can still move along it.
    torso.place.vx = std::clamp(torso.place.vx + rsin(torso.yaw) * (torso.walkSpeed >> 12), LEFT, RIGHT);
    torso.place.vz = std::clamp(torso.place.vz + rcos(torso.yaw) * (torso.walkSpeed >> 12), NEAR, FAR);
    GfxCoord& root = rootOf(task);
    // Only x and z are written; the root's height stays as it is.
    root.coord.t[0] = torso.place.vx >> 16;
    root.coord.t[2] = torso.place.vz >> 16;
    root.composeStamp = 0;
}

} // namespace actor_503500
