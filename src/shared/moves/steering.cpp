// Turns and moves a creature's root.
#include "shared/moves/steering.h"

#include "gameplay/heroine/game_actor.h"
#include "gameplay/heroine/player_place.h"
#include "main/memory/random.h"
#include "main/models/angles.h"
#include "main/models/coord_math.h"
#include "main/models/gfx.h"
#include "main/models/model_object.h"
#include "main/tasks/task.h"
#include "shared/kit/joints.h"
#include "vantic/libgte.h"

#include <algorithm>
#include <cstdint>
#include <cstdlib>

namespace {

constexpr s32 COMPANION_KEY = 0x80;

} // namespace

void faceYaw(GfxCoord& frame, s32 yaw) {
    gfxRotMatrixY(&frame.coord, yaw, 1);
    frame.composeStamp = 0;
}

VECTOR3 playerActorPlace(s32 key) {
    const Task* const actor = gPlayerActorTasks[key & COMPANION_KEY ? 1 : 0];
    // A missing task and a task without a frame are treated alike, for either key.
    if (const GfxCoord* const frame = actor ? modelObjectFrameOf(actor) : nullptr) {
        return placeOf(inRoom(*frame));
    }
    const MATRIX* const place = playerStatusCoordMtx();
    // With no matrix either, the origin is given, which a caller can't tell from a real place.
    return place ? placeOf(*place) : VECTOR3{};
}

GfxCoord* heroineFrame() {
    const Task* const player = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
    return player ? modelObjectFrameOf(player) : nullptr;
}

MATRIX inRoom(const GfxCoord& frame) {
    // Right under the view, or without a parent, its own matrix already is its place in the room.
    // Others have to be composed through their parents.
    if (!frame.parent || frame.parent == &gGfxViewCoord) {
        return frame.coord;
    }
    MATRIX turned = {};
    SVECTOR place;
    gfxComposeNodeWorldTransform(&frame, &turned, &place);
    placeAt(turned, place);
    return turned;
}

s32 distanceBetween(const VECTOR3& a, const VECTOR3& b) {
    const s64 x = a.vx - b.vx, y = a.vy - b.vy, z = a.vz - b.vz;
    // The root takes 32 bits, so the sum is capped first: whatever is farther than 46340 comes out
    // as 46340.
    return SquareRoot0(static_cast<s32>(std::min<s64>(x * x + y * y + z * z, INT32_MAX)));
}

s32 distanceTo(const GfxCoord& root, const VECTOR3& place) {
    return distanceBetween(placeOf(inRoom(root)), place);
}

s32 groundDistanceBetween(const VECTOR3& a, const VECTOR3& b) {
    return distanceBetween({a.vx, 0, a.vz}, {b.vx, 0, b.vz});
}

s32 groundDistanceTo(const GfxCoord& root, const VECTOR3& place) {
    return groundDistanceBetween(placeOf(inRoom(root)), place);
}

s32 groundDistanceToHer(const GfxCoord& root) {
    return groundDistanceTo(root, playerActorPlace());
}

bool isSheWithin(const GfxCoord& root, s32 distance) {
    return groundDistanceToHer(root) < distance;
}

s16 yawTo(const GfxCoord& root, const VECTOR3& place) {
    const VECTOR3 own = placeOf(inRoom(root));
    // The differences must fit into 16 bits. The mask makes the yaw 0 to 4095, so -1024 becomes
    // 3072.
    return static_cast<s16>(ratan2(static_cast<s16>(place.vx - own.vx), static_cast<s16>(place.vz - own.vz)) &
                            YAW_MASK);
}

s32 yawDifference(s32 from, s32 to) {
    const s32 difference = (to & YAW_MASK) - (from & YAW_MASK);
    // From 4000 to 100 the difference is -3900, which becomes 196. Exactly half a turn changes its
    // sign: from 0 to 2048 gives -2048.
    return difference >= HALF_TURN    ? difference - 2 * HALF_TURN
           : difference <= -HALF_TURN ? difference + 2 * HALF_TURN
                                      : difference;
}

s32 turnedYaw(s32 from, s32 to, s32 rate) {
    const s32 difference = yawDifference(from, to);
    // Within one step it lands on the target itself, so it doesn't swing to and fro around it.
    // From 4000 to 100 by 64 it passes 4064, 32 and 96, then stops at 100.
    const s32 yaw = std::abs(difference) <= rate ? to : from + (difference > 0 ? rate : -rate);
    return yaw & YAW_MASK;
}

VECTOR3 alongYaw(const VECTOR3& from, s32 yaw, s32 distance) {
    // A sine of 1 is 4096, so the distance must stay below 524288 for the product to fit into 32
    // bits.
    return {from.vx + (rsin(yaw) * distance >> 12), from.vy, from.vz + (rcos(yaw) * distance >> 12)};
}

void stepAlong(GfxCoord& root, s32 yaw, s32 distance) {
    root.coord.t[0] += rsin(yaw) * distance >> 12;
    root.coord.t[2] += rcos(yaw) * distance >> 12;
    root.composeStamp = 0;
}

s32 randomSwing(s32 most) {
    const s32 random = randomNext();
    const s32 amount = random & most;
    // The bit just above the amount gives the sign: for 63, bits 0 to 5 are the amount and bit 6
    // the side. 0 comes up twice as often as any other amount, since both signs give it.
    return random & (most + 1) ? amount : -amount;
}

s16 randomUpTo(s32 most) {
    // The mask reaches each amount only if all lower bits are set: 5 would give just 0, 1, 4 and
    // 5.
    return static_cast<s16>(randomNext() & most);
}

void CreatureGait::begin(const MATRIX& root) {
    // Both yaws are the same, so it doesn't turn until a mode sets another target. Speed and turn
    // rate are left as they are.
    yaw = targetYaw = static_cast<s16>(headingOf(root) & YAW_MASK);
    previousPosition = placeOf(root);
}

void turnToward(GfxCoord& root, s16& yaw, s32 targetYaw, s32 rate) {
    // Leaves the matrix whole, with any tilt or scale in it, which faceYaw() would overwrite. The
    // yaw isn't updated either.
    if (rate == 0) {
        return;
    }
    // The matrix says where it faces now; the yaw passed in is only written.
    const s32 current = ratan2(root.coord.m[0][2], root.coord.m[2][2]);
    yaw = static_cast<s16>(turnedYaw(current, targetYaw, rate));
    faceYaw(root, yaw);
}

void walk(GfxCoord& root, CreatureGait& gait, s32 fall) {
    // Turns first, so that the step goes the new way.
    turnToward(root, gait.yaw, gait.targetYaw, gait.turnRate);
    stepGround(root, gait.speed, gait.previousPosition, fall);
}

void stepGround(GfxCoord& root, s32 speed, VECTOR3& previousPosition, s32 fall) {
    MATRIX& place = root.coord;
    // Must be kept before the move, or the place it came from is lost.
    previousPosition = placeOf(place);
    // The third column is the way it faces. If the root is scaled down or tilted, the step on the
    // level gets shorter.
    moveBy(place, place.m[0][2] * speed >> 12, fall, place.m[2][2] * speed >> 12);
    root.composeStamp = 0;
}

void slideAwayFrom(GfxCoord& root, const VECTOR3& place, s32 distance) {
    const s32 yaw = yawTo(root, place);
    // The yaw leads to the place, so subtracting moves away from it.
    root.coord.t[0] -= rsin(yaw) * distance >> 12;
    root.coord.t[2] -= rcos(yaw) * distance >> 12;
    root.composeStamp = 0;
}
