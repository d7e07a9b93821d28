// Turns the head of a figure towards somebody.
#include "gameplay/animation/head_aim.h"

#include "main/models/angles.h"
#include "main/models/coord_math.h"
#include "main/models/gfx.h"
#include "main/models/model_object.h"
#include "vantic/libgte.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

namespace {

constexpr s32 HEAD_PART = 4;

/// Of a rotation that pitches first and then turns about the vertical: the head's limits are meant so.
struct HeadAngles {
    s32 pitch, yaw, roll;
};

// Undoes yaw * pitch * roll: the third column is (sin yaw cos pitch, -sin pitch, cos yaw cos
// pitch), so its flat length is cos pitch. That is never negative, which keeps the pitch within a
// quarter turn.
HeadAngles _anglesOf(const MATRIX& head) {
    return {.pitch = -ratan2(head.m[1][2], static_cast<s32>(std::hypot(head.m[0][2], head.m[2][2]))),
            .yaw = ratan2(head.m[0][2], head.m[2][2]),
            .roll = ratan2(head.m[1][0], head.m[1][1])};
}

/// Null for a figure without a head.
GfxCoord* _headOf(const Task* task) {
    return task && task->bodyKind == TASK_BODY_MODEL && task->extra.tmd->partCount > HEAD_PART
               ? &task->extra.tmd->coords[HEAD_PART]
               : nullptr;
}

// Wraps the difference into [-HALF_TURN, HALF_TURN), so that the head takes the shorter way round,
// and widens the limit to the angle already there. From -600 towards 512 with weight 1024 and
// limit 256, way is 1112, a quarter of it 278, and -322 stands because reach is 600.
s32 _aimAngle(s32 current, s32 wanted, s32 limit, s32 blendWeight) {
    const s32 way = ((wanted - current + HALF_TURN) & (2 * HALF_TURN - 1)) - HALF_TURN;
    const s32 reach = std::max(limit, std::abs(current));
    return std::clamp(current + way * blendWeight / ONE, -reach, reach);
}

/// Gives the head's pitch.
s32 _aim(GfxCoord& head, const SVECTOR& target, s32 maxYaw, s32 maxPitch, s32 blendWeight) {
    MATRIX neckRotation;
    SVECTOR neck, place;
    // The place is the head's, but the rotation has to be its parent's: the second call overwrites
    // the first one's rotation, and neck goes unused.
    gfxComposeNodeWorldTransform(&head, &neckRotation, &place);
    gfxComposeNodeWorldTransform(head.parent, &neckRotation, &neck);
    const VECTOR way = {target.vx - place.vx, target.vy - place.vy, target.vz - place.vz, 0};
    VECTOR seen;
    // The transpose of a rotation is its inverse, so this brings the way into the parent's frame,
    // where the angles of head.coord are counted. Y grows downwards, hence the minus at the wanted
    // pitch.
    ApplyTransposeMatrixLV(&neckRotation, &way, &seen);

    const HeadAngles current = _anglesOf(head.coord);
    const s32 flat = static_cast<s32>(std::hypot(seen.vx, seen.vz));
    const SVECTOR angles = {
        static_cast<s16>(_aimAngle(current.pitch, -ratan2(seen.vy, flat), maxPitch, blendWeight)),
        static_cast<s16>(_aimAngle(current.yaw, ratan2(seen.vx, seen.vz), maxYaw, blendWeight)),
        static_cast<s16>(current.roll), 0};
    gfxRotMatrixYXZ(&head.coord, &angles, 1);
    head.composeStamp = 0;
    return angles.vx;
}

} // namespace

// An early return leaves lastPitch and lastPitchValid as they were, so a set flag may stem from an
// earlier call.
void animationAimHeadAt(Task* subject, Task* targetTask, AnimationHeadAim* aim) {
    GfxCoord* const head = _headOf(subject);
    if (!head || !targetTask) {
        return;
    }
    const GfxCoord* const otherHead = _headOf(targetTask);
    const GfxCoord* const target = otherHead ? otherHead : modelObjectFrameOf(targetTask);
    if (!target) {
        return;
    }
    MATRIX unused;
    SVECTOR place;
    gfxComposeNodeWorldTransform(target, &unused, &place);
    aim->lastPitch = static_cast<s16>(
        _aim(*head, place, aim->yawLimit, aim->pitchLimit, std::clamp<s32>(aim->rate, 0, ONE)));
    aim->lastPitchValid = 1;
}

void animationAimHeadAtTask(Task* subject, Task* target, s32 maxYaw, s32 maxPitch, s32 blendWeight) {
    AnimationHeadAim aim = {
        .yawLimit = static_cast<s16>(maxYaw), .pitchLimit = static_cast<s16>(maxPitch), .rate = blendWeight};
    animationAimHeadAt(subject, target, &aim);
}

void animationAimHeadAtPoint(Task* subject, const GfxCoord* target, s32 maxYaw, s32 maxPitch,
                             s32 blendWeight) {
    if (GfxCoord* const head = _headOf(subject)) {
        // The parents of target aren't composed in, unlike in animationAimHeadAt.
        const s32* const t = target->coord.t;
        const SVECTOR place = shortVector(t[0], t[1], t[2]);
        _aim(*head, place, maxYaw, maxPitch, std::clamp<s32>(blendWeight, 0, ONE));
    }
}
