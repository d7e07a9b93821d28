// Joints, and shadows of limbs.
#include "shared/kit/joints.h"

#include "gameplay/effects/effect_cells.h"
#include "main/models/angles.h"
#include "main/models/coord_math.h"
#include "main/models/gfx.h"
#include "main/tasks/task.h"
#include "shared/kit/creature.h"
#include "shared/kit/limb_shadows.h"
#include "vantic/libgte.h"

#include <cstring>

namespace {

// Turns and places joints in the room's frame and draws the shadow quads of the bones between
// them. A turn is worked out on the joint's composed matrix, brought back into its parent's frame
// and stored by setTurn(). Pinning and shadows start from jointPlace() instead. Whatever changes a
// coord here also zeroes its composeStamp, so that the next composition doesn't rely on the old
// result.
constexpr u16 SHADOW_PALETTE = 0x4283;

// Puts the turn on the left of the joint's rotation in the room, so it goes about the room's axes
// and not the joint's own. The parent's rotation is then taken out again, as a joint stores its
// turn relative to its parent.
void _turnInRoom(GfxCoord& joint, const MATRIX& turn) {
    MATRIX inRoom, turned;
    SVECTOR unused;
    gfxComposeNodeWorldTransform(&joint, &inRoom, &unused);
    MulMatrix0(&turn, &inRoom, &turned);
    MatrixNormal(&turned, &turned);
    // A joint without a parent, or right under the view, has no parent rotation to take out.
    if (joint.parent && joint.parent != &gGfxViewCoord) {
        MATRIX parent, back;
        gfxComposeNodeWorldTransform(joint.parent, &parent, &unused);
        // The transpose undoes a matrix only if that is a pure rotation, so scale has to go first.
        MatrixNormal(&parent, &parent);
        TransposeMatrix(&parent, &back);
        MulMatrix0(&back, &turned, &inRoom);
        turned = inRoom;
    }
    setTurn(joint, turned);
}

/// A floor at y, or a wall at z.
struct ShadowPlane {
    s32 at;
    bool isUpright;

    /// Across it, beside x.
    s32 other(const VECTOR3& place) const { return isUpright ? place.vy : place.vz; }
    SVECTOR point(s32 x, s32 other) const {
        return shortVector(x, isUpright ? other : at, isUpright ? at : other);
    }
};

void _drawLimbShadow(const Task* task, const LimbShadow& limb, const ShadowPlane& plane, const u8* rgb,
                     KeepOnFloor keep) {
    if (limb.from == limb.to) {
        return;
    }
    const VECTOR3 from = jointPlace(partOf(task, limb.from)), to = jointPlace(partOf(task, limb.to));
    const s32 x[] = {from.vx, to.vx}, y[] = {plane.other(from), plane.other(to)};
    // The angle is measured from the plane's second axis, so (cosine, -sine) lies across the bone.
    // For a bone from x 0 to x 100 at equal depth it is 1024: sideX is 0 and sideY the whole half
    // width. halfX is -50, so the quad runs from -50 to 150.
    const s32 angle = ratan2(x[1] - x[0], y[1] - y[0]);
    const s32 halfX = (x[0] - x[1]) / 2, halfY = (y[0] - y[1]) / 2;
    const s32 sideX = limb.halfWidth * rcos(angle) >> 12, sideY = limb.halfWidth * rsin(angle) >> 12;
    // Half a bone beyond either joint.
    SVECTOR corners[4] = {plane.point(x[0] + halfX - sideX, y[0] + halfY + sideY),
                          plane.point(x[0] + halfX + sideX, y[0] + halfY - sideY),
                          plane.point(x[1] - halfX - sideX, y[1] - halfY + sideY),
                          plane.point(x[1] - halfX + sideX, y[1] - halfY - sideY)};
    // Runs on the finished corners, two at the first joint and then two at the second, before the
    // quad is added.
    if (keep) {
        keep(corners);
    }
    effectAddQuad(gGfxViewCoord.workm, corners,
                  effectCell(EFFECT_CELLS_BLOT, 0, SHADOW_PALETTE, BLEND_SUBTRACT), rgb);
}

void _drawLimbShadows(const Task* task, std::span<const LimbShadow> shadows, const ShadowPlane& plane,
                      const u8* rgb, KeepOnFloor keep) {
    // Composed afresh once for all limbs, because each quad is drawn through this workm.
    gGfxViewCoord.composeStamp = 0;
    actorRenderComposeCoord(&gGfxViewCoord);
    for (const LimbShadow& limb : shadows) {
        _drawLimbShadow(task, limb, plane, rgb, keep);
    }
}

} // namespace

void setTurn(GfxCoord& joint, const MATRIX& turn) {
    // Copies the 3x3 part alone; the translation beside it is left as it was.
    std::memcpy(joint.coord.m, turn.m, sizeof turn.m);
    joint.composeStamp = 0;
}

void turnJointInRoom(GfxCoord& joint, s32 yaw) {
    MATRIX turn = {};
    gfxRotMatrixY(&turn, yaw, 1);
    _turnInRoom(joint, turn);
}

void pitchJointInRoom(GfxCoord& joint, s32 pitch) {
    MATRIX turn = {};
    gfxRotMatrixX(&turn, pitch, 1);
    _turnInRoom(joint, turn);
}

VECTOR3 jointPlace(const GfxCoord& joint, const SVECTOR& point) {
    MATRIX turn;
    SVECTOR place;
    gfxComposeNodeWorldTransform(&joint, &turn, &place);
    VECTOR away;
    ApplyMatrix(&turn, &point, &away);
    return {place.vx + away.vx, place.vy + away.vy, place.vz + away.vz};
}

void turnRoot(GfxCoord& root, SVECTOR& angles) {
    // Written back to the caller's angles, so one that is added to each frame can't grow out of
    // its 16 bits.
    for (s16* const angle : {&angles.vx, &angles.vy, &angles.vz}) {
        *angle &= YAW_MASK;
    }
    gfxRotMatrixYXZ(&root.coord, &angles, 1);
    root.composeStamp = 0;
}

// Measures how far the joint has drifted and moves the root by as much: a hand wanted at x 500 and
// found at 480 moves the root by 20. Ways that aren't set add 0.
void pinJoint(GfxCoord& root, const GfxCoord& joint, const VECTOR3& place, PinnedWays ways) {
    const VECTOR3 now = jointPlace(joint);
    moveBy(root.coord, ways & PINNED_X ? place.vx - now.vx : 0, ways & PINNED_Y ? place.vy - now.vy : 0,
           ways & PINNED_Z ? place.vz - now.vz : 0);
    root.composeStamp = 0;
}

s32 headingOf(const MATRIX& frame) {
    return ratan2(-frame.m[2][0], frame.m[2][2]);
}

s32 turnTo(const GfxCoord& root, const VECTOR3& place) {
    return yawDifference(headingOf(inRoom(root)), yawTo(root, place));
}

s32 turnToHer(const GfxCoord& root) {
    return turnTo(root, playerActorPlace());
}

s32 playerTurnTo(const GfxCoord& root) {
    const Task* const player = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
    // Without a player this is the widest turn there is, so a test for a small angle fails.
    return player ? turnTo(*modelObjectFrameOf(player), placeOf(inRoom(root))) : HALF_TURN;
}

void drawLimbShadows(const Task* task, std::span<const LimbShadow> shadows, s32 floorY, const u8 (&rgb)[3]) {
    drawLimbShadowsOn(task, shadows, floorY, rgb, nullptr);
}

void drawLimbShadowsOn(const Task* task, std::span<const LimbShadow> shadows, s32 floorY, const u8 (&rgb)[3],
                       KeepOnFloor keep) {
    _drawLimbShadows(task, shadows, {floorY, false}, rgb, keep);
}

void drawLimbShadowsOnWall(const Task* task, std::span<const LimbShadow> shadows, s32 wallZ,
                           const u8 (&rgb)[3]) {
    _drawLimbShadows(task, shadows, {wallZ, true}, rgb, nullptr);
}
