// Joints, shadows of limbs, sight and reach.
#include "shared/actor/joints.h"

#include "gameplay/collision/collision.h"
#include "gameplay/effects/effect_cells.h"
#include "gameplay/models/coord_math.h"
#include "main/models/gfx.h"
#include "main/tasks/task.h"
#include "shared/actor/creature.h"
#include "vantic/libgte.h"

#include <cstdlib>
#include <cstring>

namespace {

constexpr s32 EYE_HEIGHT = 1000;
constexpr s32 QUARTER_TURN = 1024, HALF_TURN = 2048;
constexpr u16 SHADOW_PALETTE = 0x4283;

/// As occluders are tested: in the view's frame.
SVECTOR _eyeInView(const VECTOR3& feet) {
    const VECTOR eye = {feet.vx, feet.vy - EYE_HEIGHT, feet.vz, 0};
    const MATRIX& view = gGfxViewCoord.workm;
    VECTOR seen;
    ApplyMatrixLV(&view, &eye, &seen);
    return {static_cast<s16>(seen.vx + view.t[0]), static_cast<s16>(seen.vy + view.t[1]),
            static_cast<s16>(seen.vz + view.t[2]), 0};
}

void _drawLimbShadow(const Task* task, const LimbShadow& limb, s32 floorY, const u8* rgb) {
    if (limb.from == limb.to) {
        return;
    }
    const VECTOR3 from = jointPlace(partOf(task, limb.from)), to = jointPlace(partOf(task, limb.to));
    const s32 yaw = ratan2(to.vx - from.vx, to.vz - from.vz);
    const s32 halfX = (from.vx - to.vx) / 2, halfZ = (from.vz - to.vz) / 2;
    const s32 sideX = limb.halfWidth * rcos(yaw) >> 12, sideZ = limb.halfWidth * rsin(yaw) >> 12;
    const auto corner = [floorY](s32 x, s32 z) {
        return SVECTOR{static_cast<s16>(x), static_cast<s16>(floorY), static_cast<s16>(z), 0};
    };
    // Half a bone beyond either joint.
    const SVECTOR corners[4] = {corner(from.vx + halfX - sideX, from.vz + halfZ + sideZ),
                                corner(from.vx + halfX + sideX, from.vz + halfZ - sideZ),
                                corner(to.vx - halfX - sideX, to.vz - halfZ + sideZ),
                                corner(to.vx - halfX + sideX, to.vz - halfZ - sideZ)};
    effectAddQuad(gGfxViewCoord.workm, corners,
                  effectCell(EFFECT_CELLS_BLOT, 0, SHADOW_PALETTE, EFFECT_BLEND_SUBTRACT), rgb);
}

} // namespace

void turnJointInRoom(GfxCoord& joint, s32 yaw) {
    MATRIX inRoom, turn = {}, turned;
    SVECTOR unused;
    gfxComposeNodeWorldTransform(&joint, &inRoom, &unused);
    gfxRotMatrixY(&turn, yaw, 1);
    MulMatrix0(&turn, &inRoom, &turned);
    MatrixNormal(&turned, &turned);
    if (joint.parent && joint.parent != &gGfxViewCoord) {
        MATRIX parent, back;
        gfxComposeNodeWorldTransform(joint.parent, &parent, &unused);
        MatrixNormal(&parent, &parent);
        TransposeMatrix(&parent, &back);
        MulMatrix0(&back, &turned, &inRoom);
        turned = inRoom;
    }
    std::memcpy(joint.coord.m, turned.m, sizeof joint.coord.m);
    joint.composeStamp = 0;
}

VECTOR3 jointPlace(const GfxCoord& joint, const SVECTOR& point) {
    MATRIX turn;
    SVECTOR place;
    gfxComposeNodeWorldTransform(&joint, &turn, &place);
    VECTOR away;
    ApplyMatrix(&turn, &point, &away);
    return {place.vx + away.vx, place.vy + away.vy, place.vz + away.vz};
}

s32 headingOf(const MATRIX& frame) {
    return ratan2(-frame.m[2][0], frame.m[2][2]);
}

s32 turnTo(const GfxCoord& root, const VECTOR3& place) {
    return yawDifference(headingOf(root.coord), yawTo(root, place));
}

s32 playerTurnTo(const GfxCoord& root) {
    const Task* const player = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
    return player ? turnTo(*modelObjectFrameOf(player), placeOf(root.coord)) : HALF_TURN;
}

bool isSightBlocked(const GfxCoord& root) {
    const SVECTOR hers = _eyeInView(playerActorPlace()), own = _eyeInView(placeOf(root.coord));
    return worldCollisionSegmentOccluded(&hers, &own) != 0;
}

bool isOutOfReach(const GfxCoord& root, s32 ahead, s32 reach) {
    const VECTOR3 heroine = playerActorPlace();
    const s32 turn = std::abs(turnTo(root, heroine));
    if (ahead >= 0 ? turn > QUARTER_TURN : turn < QUARTER_TURN) {
        return true;
    }
    const MATRIX& place = root.coord;
    const VECTOR3 hand = {place.t[0] + (place.m[0][2] * ahead >> 12),
                          place.t[1] + (place.m[1][2] * ahead >> 12),
                          place.t[2] + (place.m[2][2] * ahead >> 12)};
    return distanceBetween(hand, heroine) >= reach;
}

void drawLimbShadows(const Task* task, std::span<const LimbShadow> shadows, s32 floorY, const u8 (&rgb)[3]) {
    gGfxViewCoord.composeStamp = 0;
    actorRenderComposeCoord(&gGfxViewCoord);
    for (const LimbShadow& limb : shadows) {
        _drawLimbShadow(task, limb, floorY, rgb);
    }
}
