// The ground below a place of the view.
#include "gameplay/collision/collision.h"

#include "gameplay/collision/geometry.h"

#include <cstdlib>

namespace {

using namespace collision;

constexpr s32 WORLD_COLLISION_GROUND_PROBE_LENGTH = 4096;
/// What lies on the ground is found there, though its place in the view is rounded: the probe begins so much
/// higher, and so little is still level.
constexpr s32 LEVEL = 4;

s32 _projectDown(const VECTOR& source, VECTOR* hit) {
    const MATRIX& room = gGfxViewCoord.workm;
    const SVECTOR start = narrow(source - turn(room, {0, LEVEL, 0, 0}));
    const SVECTOR target = narrow(source + turn(room, {0, WORLD_COLLISION_GROUND_PROBE_LENGTH, 0, 0}));
    SVECTOR point;
    const s32 result = worldCollisionProbeGridSegment(&target, &start, &point, nullptr);
    if (result == 1) {
        *hit = wide(point);
    }
    return result;
}

} // namespace

s32 worldCollisionProjectGroundCoord(GfxCoord* sourceCoord, GfxCoord* hitCoord) {
    const s32* const source = sourceCoord->workm.t;
    VECTOR hit;
    const s32 result = _projectDown({source[0], source[1], source[2], 0}, &hit);
    if (result == 1) {
        const VECTOR place = toFrame(gGfxViewCoord.workm, hit);
        hitCoord->coord = unturnedAt(place.vx, place.vy, place.vz);
        hitCoord->parent = &gGfxViewCoord;
        hitCoord->composeStamp = 0;
        actorRenderComposeCoord(hitCoord);
    }
    return result;
}

s32 worldCollisionProjectGroundPoint(const VECTOR3* sourcePoint, VECTOR3* hitPoint) {
    const s32 height = sourcePoint->vy; // both may be the same place
    VECTOR hit;
    const s32 result = _projectDown({sourcePoint->vx, height, sourcePoint->vz, 0}, &hit);
    if (result != 1) {
        return result;
    }
    *hitPoint = {hit.vx, hit.vy, hit.vz};
    return std::abs(hit.vy - height) <= LEVEL ? 1 : hit.vy - height;
}
