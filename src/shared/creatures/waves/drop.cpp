// Drops creatures in from above.
#include "shared/creatures/waves/drop.h"

#include "shared/creatures/waves/encounter_spots.h"
#include "shared/kit/joints.h"

#include <algorithm>

namespace {

// Positive `fallSpeed` means downwards, as y grows towards the floor; a spot lies at a negative
// height such as -3950.
constexpr s16 SPEED = 200, FALL_SPEED = 100;
constexpr s16 GRAVITY = 10, GRAVITY_AFTER_BOUNCE = 20, SLOWS_BY = 2;
constexpr s32 FLOOR_Y = 0; // of the rooms that do this

/// What it touches pushes it back; only the first time also upwards.
bool _bounce(GfxCoord& root, Drop& drop, const WorldCollisionContact* contacts, s32 contactCount,
             s16 bounce) {
    WorldCollisionDelta push = {};
    switch (worldCollisionResolvePushback(contacts, &push, contactCount, nullptr)) {
    case WORLD_COLLISION_PUSHBACK_OPPOSED:
        // It falls on: between two walls it would hang there for ever.
        root.coord.t[0] = drop.previousPosition.vx;
        root.coord.t[2] = drop.previousPosition.vz;
        return false;
    case WORLD_COLLISION_PUSHBACK_GRID_HIT:
        root.coord.t[0] += push.fixed.vx.parts.whole;
        root.coord.t[2] += push.fixed.vz.parts.whole;
        break;
    default:
        return false;
    }
    // Later hits still push it sideways, but lift it no more and report no second bounce.
    if (drop.hasBounced) {
        return false;
    }
    root.coord.t[1] += push.fixed.vy.parts.whole;
    drop.fallSpeed = -bounce;
    // A quarter of the speed is lost: 200 becomes 150, and `dropFall` takes 2 more in the same
    // frame.
    drop.speed = static_cast<s16>(drop.speed - drop.speed / 4);
    drop.hasBounced = true;
    return true;
}

} // namespace

void dropHideModel(Enemy* enemy, Task* task) {
    task->extra.tmd->flags |= TMD_HIDDEN | TMD_NO_BUFFER;
    setLockable(enemy, false);
    rootOf(task).composeStamp = 0;
}

void dropBegin(Enemy* enemy, Task* task, Drop& drop, s32 number) {
    GfxCoord& root = rootOf(task);
    // The whole record starts afresh, so one that was hidden and is called again can bounce again.
    drop = {.speed = SPEED, .fallSpeed = FALL_SPEED, .isFalling = true};
    // Read before it is placed: without a spot it keeps the heading that it has.
    s32 yaw = headingOf(root.coord);
    if (const EncounterSpot* const spot = encounterSpot(number)) {
        placeAt(root, spot->x, spot->y, spot->z);
        yaw = spot->yaw;
        if (const s32 sound = encounterSpotSound()) {
            enemySound(enemy, sound, root);
        }
    }
    faceYaw(root, yaw);
    tmdAllocPrimitiveBuffer(task->extra.tmd);
    task->extra.tmd->flags &= static_cast<u16>(~(TMD_HIDDEN | TMD_NO_BUFFER));
    setLockable(enemy, true);
}

void dropPuff(const Task* task) {
    constexpr SVECTOR ABOVE = {0, -300, 0, 0};
    effectSpawn(EFFECT_ADDITIVE_PUFF, &rootOf(task), 1024, &ABOVE);
}

DropEvent dropFall(GfxCoord& root, Drop& drop, WorldCollisionContact* contacts, s32 contactCount,
                   s16 bounce) {
    stepGround(root, drop.speed, drop.previousPosition, drop.fallSpeed);
    const bool bounces = _bounce(root, drop, contacts, contactCount, bounce);
    // Only after `_bounce` has read them, so that the next frame judges new contacts alone.
    worldCollisionClearContacts(contacts);
    drop.speed = std::max<s16>(drop.speed - SLOWS_BY, 0);
    // Above the floor gravity is added after the step, so the first frame falls at 100 and the
    // second at 110.
    if (root.coord.t[1] < FLOOR_Y) {
        drop.fallSpeed += drop.hasBounced ? GRAVITY_AFTER_BOUNCE : GRAVITY;
        return bounces ? DROP_BOUNCES : DROP_GOES_ON;
    }
    // Landing wins over a bounce in the same frame: the caller then gets `DROP_LANDS`, and the
    // height is set to the floor exactly.
    root.coord.t[1] = FLOOR_Y;
    drop.isFalling = false;
    return DROP_LANDS;
}
