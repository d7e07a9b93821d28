// Joints, and shadows of limbs.
#include "shared/actor/joints.h"

#include "gameplay/effects/effect_cells.h"
#include "gameplay/models/coord_math.h"
#include "main/models/gfx.h"
#include "main/tasks/task.h"
#include "shared/actor/creature.h"
#include "shared/actor/limb_shadows.h"
#include "vantic/libgte.h"

#include <cstring>

namespace {

// Angles have 4096 units to a full turn.
constexpr s32 HALF_TURN = 2048;
constexpr u16 SHADOW_PALETTE = 0x4283;

// Turns a joint about the axes of the room, whatever way its parents lean: the turn is applied to
// its composed rotation, and the parent's rotation is then taken out again to get the joint's own
// matrix. Its translation stays, so it pivots on the spot.
void _turnInRoom(GfxCoord& joint, const MATRIX& turn) {
    MATRIX inRoom, turned;
    SVECTOR unused;
    gfxComposeNodeWorldTransform(&joint, &inRoom, &unused);
    MulMatrix0(&turn, &inRoom, &turned);
    MatrixNormal(&turned, &turned);
    // Without a parent, or right below the view, the rotation in the room is already the joint's
    // own.
    if (joint.parent && joint.parent != &gGfxViewCoord) {
        MATRIX parent, back;
        gfxComposeNodeWorldTransform(joint.parent, &parent, &unused);
        // The transpose undoes a matrix only if that is a pure rotation, so any scale has to go
        // first.
        MatrixNormal(&parent, &parent);
        TransposeMatrix(&parent, &back);
        MulMatrix0(&back, &turned, &inRoom);
        turned = inRoom;
    }
    std::memcpy(joint.coord.m, turned.m, sizeof joint.coord.m);
    // The stamp is cleared so that the joint is composed again with its new matrix.
    joint.composeStamp = 0;
}

void _drawLimbShadow(const Task* task, const LimbShadow& limb, s32 floorY, const u8* rgb, KeepOnFloor keep) {
    // One part alone gives no direction to lay the shadow along.
    if (limb.from == limb.to) {
        return;
    }
    const VECTOR3 from = jointPlace(partOf(task, limb.from)), to = jointPlace(partOf(task, limb.to));
    const s32 yaw = ratan2(to.vx - from.vx, to.vz - from.vz);
    const s32 halfX = (from.vx - to.vx) / 2, halfZ = (from.vz - to.vz) / 2;
    // The side is at right angles to the bone. For a bone from z 0 to z 200 at x 0 the yaw is 0,
    // so a halfWidth of 30 gives sideX 30 and sideZ 0. halfZ is -100, and the corners lie at x -30
    // and 30, z -100 and 300.
    const s32 sideX = limb.halfWidth * rcos(yaw) >> 12, sideZ = limb.halfWidth * rsin(yaw) >> 12;
    const auto corner = [floorY](s32 x, s32 z) {
        return SVECTOR{static_cast<s16>(x), static_cast<s16>(floorY), static_cast<s16>(z), 0};
    };
    // Half a bone beyond either joint.
    SVECTOR corners[4] = {corner(from.vx + halfX - sideX, from.vz + halfZ + sideZ),
                          corner(from.vx + halfX + sideX, from.vz + halfZ - sideZ),
                          corner(to.vx - halfX - sideX, to.vz - halfZ + sideZ),
                          corner(to.vx - halfX + sideX, to.vz - halfZ - sideZ)};
    // Called before the quad is added, while the corners can still be shifted.
    if (keep) {
        keep(corners);
    }
    effectAddQuad(gGfxViewCoord.workm, corners,
                  effectCell(EFFECT_CELLS_BLOT, 0, SHADOW_PALETTE, EFFECT_BLEND_SUBTRACT), rgb);
}

} // namespace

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

// The point is given in the joint's own axes: it is turned into the room and then added to the
// joint's origin.
VECTOR3 jointPlace(const GfxCoord& joint, const SVECTOR& point) {
    MATRIX turn;
    SVECTOR place;
    gfxComposeNodeWorldTransform(&joint, &turn, &place);
    VECTOR away;
    ApplyMatrix(&turn, &point, &away);
    return {place.vx + away.vx, place.vy + away.vy, place.vz + away.vz};
}

s32 headingOf(const MATRIX& frame) {
    // For a turn about the vertical axis these two elements hold minus the sine and the cosine. A
    // quarter turn has -4096 and 0 there, which gives 1024.
    return ratan2(-frame.m[2][0], frame.m[2][2]);
}

s32 turnTo(const GfxCoord& root, const VECTOR3& place) {
    return yawDifference(headingOf(inRoom(root)), yawTo(root, place));
}

s32 playerTurnTo(const GfxCoord& root) {
    const Task* const player = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
    // How far the heroine would have to turn to face this root. Without her it is the widest turn
    // there is, so she never counts as facing it.
    return player ? turnTo(*modelObjectFrameOf(player), placeOf(inRoom(root))) : HALF_TURN;
}

void drawLimbShadows(const Task* task, std::span<const LimbShadow> shadows, s32 floorY, const u8 (&rgb)[3]) {
    drawLimbShadowsOn(task, shadows, floorY, rgb, nullptr);
}

void drawLimbShadowsOn(const Task* task, std::span<const LimbShadow> shadows, s32 floorY, const u8 (&rgb)[3],
                       KeepOnFloor keep) {
    // The quads are placed through the view's workm, so the view is composed afresh once, before
    // the first of them.
    gGfxViewCoord.composeStamp = 0;
    actorRenderComposeCoord(&gGfxViewCoord);
    for (const LimbShadow& limb : shadows) {
        _drawLimbShadow(task, limb, floorY, rgb, keep);
    }
}
