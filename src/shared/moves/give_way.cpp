/*
 * Works out how far a creature moves in a frame when others press on it and walls hold it. Each
 * contact with another body gives a way out on the level, the largest on each axis is kept, and an
 * eighth of it is weighed against the push of the walls. The ways out are taken before the root
 * moves, as they rest on its composed matrix. Walls that face each other overrule the others: the
 * creature is then held on the shut axis and no step is reported.
 */
#include "shared/moves/give_way.h"

#include "gameplay/collision/geometry.h"
#include "main/models/gfx.h"
#include "shared/moves/contact.h"
#include "shared/moves/steering.h"

#include <algorithm>
#include <cstdlib>

namespace {

constexpr s32 DEGREES = 8; // of the way out, one a frame

/// However high the other one is.
VECTOR _wayOut(const GfxCoord& root, const WorldCollisionContact& contact) {
    const MATRIX& seen = root.workm;
    const SVECTOR& point = contact.point;
    // A difference of two places needs turning only, no shift. With 30 and 40 apart on x and z the
    // distance is 50; a contact distance of 80 leaves an overlap of 30 and gives 18 and 24.
    const VECTOR apart = collision::turnToFrame(
        gGfxViewCoord.workm, {seen.t[0] - point.vx, seen.t[1] - point.vy, seen.t[2] - point.vz, 0});
    const s32 distance = distanceBetween({apart.vx, 0, apart.vz}, {});
    const s32 overlap = contact.distance - distance;
    return overlap > 0 && distance > 0
               ? VECTOR{apart.vx * overlap / distance, 0, apart.vz * overlap / distance, 0}
               : VECTOR{};
}

void _takeLarger(s32& push, s32 other) {
    // Compares sizes but keeps the sign, so two others on the same side don't add up. Of equals
    // the earlier stays.
    push = std::abs(other) > std::abs(push) ? other : push;
}

/// Whether walls push both ways along an axis.
bool _isShut(const WorldCollisionContact* walls, s32 count, s16 SVECTOR::*axis) {
    constexpr s32 OPPOSED = -0x800000;
    s32 least = 0, most = 0;
    for (s32 i = 0; i != count; i++) {
        const bool isWall = walls[i].parts.kind == WORLD_COLLISION_KIND_GRID;
        const s32 normal = isWall ? walls[i].response.direction.*axis : 0;
        least = std::min(least, normal);
        most = std::max(most, normal);
    }
    // Both extremes start at 0, so walls on one side only give 0. Normals of -4096 and 4096 give
    // -16777216, which is shut; -2896 and 2896 just miss the limit.
    return least * most < OPPOSED;
}

s32 _chooseStep(s32 push, s32 wall) {
    // A wall wins against a push the other way: 12 against -5 gives -5, but 12 with 5 gives 12.
    if (wall == 0 || (push > 0) == (wall > 0)) {
        _takeLarger(wall, push);
    }
    return wall;
}

} // namespace

VECTOR3 creatureStayBetween(const WorldCollisionContact* walls, s32 wallCount, const VECTOR3& wasAt,
                            const VECTOR3& wouldBeAt) {
    return {_isShut(walls, wallCount, &SVECTOR::vx) ? wasAt.vx : wouldBeAt.vx, wouldBeAt.vy,
            _isShut(walls, wallCount, &SVECTOR::vz) ? wasAt.vz : wouldBeAt.vz};
}

VECTOR3 creatureGiveWay(GfxCoord& root, const WorldCollisionContact* touched, s32 touchedCount,
                        const WorldCollisionContact* walls, s32 wallCount, const Crowding& how) {
    VECTOR push = {};
    for (s32 i = 0; i != touchedCount; i++) {
        const u16 kind = touched[i].parts.kind;
        if (kind == WORLD_COLLISION_KIND_ENEMY ||
            (kind == WORLD_COLLISION_KIND_PLAYER && !how.ignoresPlayers)) {
            const VECTOR way = _wayOut(root, touched[i]);
            _takeLarger(push.vx, way.vx);
            _takeLarger(push.vz, way.vz);
        }
    }
    const VECTOR3 before = placeOf(root.coord);
    WorldCollisionDelta unused;
    const bool isBetweenWalls =
        worldCollisionResolvePushback(walls, &unused, wallCount, nullptr) == WORLD_COLLISION_PUSHBACK_OPPOSED;
    root.composeStamp = 0;
    SVECTOR wall;
    pushOffWalls(root, walls, wallCount, &wall);
    if (isBetweenWalls) {
        placeAt(root.coord, creatureStayBetween(walls, wallCount, how.wasAt, placeOf(root.coord)));
        return {};
    }
    // The division drops the rest, so less than 8 units of overlap on an axis push nothing.
    const VECTOR3 step = {_chooseStep(push.vx / DEGREES, wall.vx), 0,
                          _chooseStep(push.vz / DEGREES, wall.vz)};
    // The step counts from the place before pushOffWalls(), so that the push of the walls isn't
    // taken twice.
    root.coord.t[0] = before.vx + step.vx;
    root.coord.t[2] = before.vz + step.vz;
    return step;
}
