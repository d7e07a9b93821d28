// Bodies and rays against the room's mesh. Everything is taken into the room's frame first, so that a change
// of camera changes nothing; places in contacts are the view's.
#include "gameplay/collision/mesh.h"

#include <algorithm>
#include <cmath>

// May be null while there is no mesh. Only worldCollisionProbeGridSegment tests for that; the
// other functions here need a grid to be set before they are called.
WorldCollisionGrid* gWorldCollisionActiveGrid;

namespace {

using namespace collision;

constexpr s32 BODY_TOLERANCE = 10; // beyond a face's edge
constexpr s32 PROBE_TOLERANCE = 5;
// If both vectors are 4096 long, full agreement gives 16777216 and this limit is about 0.16 of it.
// Walls that the body slides along or leaves at a shallow angle therefore still count.
constexpr s64 MOVES_AWAY = 0x280000; // of the product of a wall's normal and the motion

// Null when the list is full or is null itself. The entry marked as last is still tested for being
// free before the walk ends, and that mark is the only bound, so each list must carry it.
WorldCollisionContact* _firstUnused(WorldCollisionContact* contacts) {
    for (WorldCollisionContact* contact = contacts; contact; contact++) {
        if (!(contact->flags & WORLD_COLLISION_CONTACT_USED)) {
            return contact;
        }
        if (contact->flags & WORLD_COLLISION_CONTACT_LAST) {
            break;
        }
    }
    return nullptr;
}

void _write(WorldCollisionContact* contact, s32 key, s32 distance, const SVECTOR& point,
            const SVECTOR& normal) {
    // The flag is added, not assigned: the mark of the list's last entry has to survive, or later
    // walks would run past the end.
    contact->flags |= WORLD_COLLISION_CONTACT_USED;
    contact->distance = static_cast<s16>(distance);
    contact->key = key;
    contact->point = point;
    contact->response.direction = normal;
}

const MATRIX& _roomFrame(const WorldCollisionGrid& grid) {
    return grid.viewCoord->workm;
}

VECTOR _centre(const WorldCollisionGrid& grid, const WorldCollisionBody& body) {
    VECTOR inView;
    worldCollisionGetBodyComposedPosition(&body, &inView);
    return toFrame(_roomFrame(grid), inView);
}

// A surface class without properties stops probes like a solid one.
bool _letsProbesPass(const WorldCollisionGrid& grid, s32 face) {
    const WorldCollisionSurfaceProperties* const surface =
        worldCollisionSurfaceProperties(grid.faces[face].surfaceClass);
    return surface && surface->probePassThrough;
}

/// An equal contact only grows deeper.
bool _deepen(WorldCollisionContact* contacts, s32 key, s32 distance, const SVECTOR& normal) {
    for (WorldCollisionContact* contact = contacts;; contact++) {
        const SVECTOR& other = contact->response.direction;
        // The shift drops the surface class, so only the contact type is compared: 0x100003 equals
        // 0x100005, but not 0x100203. The contact keeps the class it was first written with.
        if (contact->flags & WORLD_COLLISION_CONTACT_USED && (contact->key ^ key) >> 8 == 0 &&
            other.vx == normal.vx && other.vy == normal.vy && other.vz == normal.vz) {
            contact->distance = static_cast<s16>(std::max<s32>(contact->distance, distance));
            return true;
        }
        if (contact->flags & WORLD_COLLISION_CONTACT_LAST) {
            return false;
        }
    }
}

/// The hit nearest to `start`, in the room's frame.
bool _probe(const WorldCollisionGrid& grid, const VECTOR& target, const VECTOR& start, VECTOR* hit,
            SVECTOR* normal) {
    // The segment starts at the target and is cut back to every accepted hit, so the last one
    // accepted is the nearest to `start`.
    Segment segment = makeSegment(target, start);
    const FaceSet faces(grid, target, start);
    bool isHit = false;
    for (s32 face = faces.next(-1); face >= 0; face = faces.next(face)) {
        const Polygon* const polygon = meshFace(grid, face);
        // A face that lets probes pass may already have written `hit`. That is why the result is
        // taken from the segment in the end. Without any hit it is the target, and `normal` stays
        // unset.
        if (polygon && crosses(*polygon, segment, PROBE_TOLERANCE, hit) && !_letsProbesPass(grid, face)) {
            segment.start = *hit;
            *normal = polygon->plane.normal;
            isHit = true;
        }
    }
    *hit = segment.start;
    return isHit;
}

} // namespace

void worldCollisionViewToCell(const VECTOR* viewPosition, SVECTOR* cellOut) {
    const WorldCollisionGrid& grid = *gWorldCollisionActiveGrid;
    const Cell cell = meshCell(grid, toFrame(_roomFrame(grid), *viewPosition));
    *cellOut = {static_cast<s16>(cell.x), 0, static_cast<s16>(cell.z), 0};
}

// `bodyQuery` is only tested for null: with a body the face's edges are 10 units wide, without one
// 5. `hitPoint` is written only on a hit.
s32 worldCollisionIntersectGridFace(s32 faceIndex, const VECTOR* start, const VECTOR* end,
                                    const SVECTOR* direction, VECTOR* hitPoint,
                                    const WorldCollisionBody* bodyQuery) {
    const WorldCollisionGrid& grid = *gWorldCollisionActiveGrid;
    const MATRIX& frame = _roomFrame(grid);
    const Polygon* const face = meshFace(grid, faceIndex);
    const Segment segment = {toFrame(frame, *start), toFrame(frame, *end),
                             narrow(turnToFrame(frame, wide(*direction)))};
    VECTOR hit;
    if (!face || !crosses(*face, segment, bodyQuery ? BODY_TOLERANCE : PROBE_TOLERANCE, &hit)) {
        return 0;
    }
    *hitPoint = toView(frame, hit);
    return 1;
}

void worldCollisionCollideSphereGrid(WorldCollisionBody* body) {
    const WorldCollisionGrid& grid = *gWorldCollisionActiveGrid;
    const VECTOR centre = _centre(grid, *body);
    // Only the list of the cell that holds the centre is read; it ends at the first negative id.
    for (const s16* id = meshCellFaces(grid, meshCell(grid, centre)); id && *id >= 0; id++) {
        const Polygon* const face = meshFace(grid, *id);
        const s32 height = face ? face->plane.distance(centre) : 0;
        // The centre may be behind the face by up to the radius, and the contact is then deeper:
        // with a radius of 100, a height of 30 gives a distance of 70, a height of -20 gives 120.
        if (!face || std::abs(height) > body->radius || !face->contains(centre, BODY_TOLERANCE)) {
            continue;
        }
        WorldCollisionContact* const contact = _firstUnused(body->context.contacts);
        if (!contact) {
            return;
        }
        _write(contact, WORLD_COLLISION_CONTACT_FACE | grid.faces[*id].surfaceClass, body->radius - height,
               {}, face->plane.normal);
    }
}

void worldCollisionCollideMotionSphereGrid(WorldCollisionBody* body) {
    const WorldCollisionGrid& grid = *gWorldCollisionActiveGrid;
    WorldCollisionContact* const contacts = body->context.motion->contacts;
    const VECTOR centre = _centre(grid, *body);
    const VECTOR motion = turnToFrame(_roomFrame(grid), wide(body->context.motion->motionDirection));
    for (const s16* id = meshCellFaces(grid, meshCell(grid, centre)); id && *id >= 0; id++) {
        const Polygon* const face = meshFace(grid, *id);
        // Faces that count as floors are left to worldCollisionQueryMotionSphereFloor, which
        // splits the mesh by the same limit, so no face is handled by both. Walls that the body
        // moves away from don't hold it.
        if (!face || face->plane.normal.vy < FLOOR_NORMAL_Y || dot(face->plane.normal, motion) > MOVES_AWAY) {
            continue;
        }
        const s32 height = face->plane.distance(centre);
        if (std::abs(height) > body->radius) {
            continue;
        }
        // How far the centre lies beyond the face's worst edge; it stays 0 inside all of them.
        s32 outside = 0;
        for (s32 i = 0; i < face->edgeCount; i++) {
            outside = std::max(outside, face->edges[i].distance(centre));
        }
        // In front of the face the body may hang over an edge by its radius; behind it the centre
        // must be within the edges. With a radius of 100 and 60 outside, a height of 40 makes an
        // edge contact, a height of -40 none.
        if (outside > (height < 0 ? 0 : body->radius)) {
            continue;
        }
        const s32 key = (outside ? WORLD_COLLISION_CONTACT_EDGE : WORLD_COLLISION_CONTACT_FACE) |
                        grid.faces[*id].surfaceClass;
        const s32 distance = body->radius - height;
        // Two faces of one flat wall would otherwise push twice and fill the list.
        if (_deepen(contacts, key, distance, face->plane.normal)) {
            continue;
        }
        // A full list doesn't end the loop, because a later face can still deepen a contact that
        // is already there.
        if (WorldCollisionContact* const contact = _firstUnused(contacts)) {
            _write(contact, key, distance, {}, face->plane.normal);
        }
    }
}

void worldCollisionQueryMotionSphereFloor(WorldCollisionBody* body) {
    const WorldCollisionGrid& grid = *gWorldCollisionActiveGrid;
    const MATRIX& frame = _roomFrame(grid);
    // Only the first contact is used, and whatever it held is replaced when a floor is found.
    WorldCollisionContact* const contact = body->context.motion->contacts;
    const VECTOR centre = _centre(grid, *body);
    const SVECTOR motion = narrow(turnToFrame(frame, wide(body->context.motion->motionDirection)));
    const VECTOR ahead = along(motion, body->radius);

    VECTOR lower, upper;
    SVECTOR unused;
    worldCollisionPlaceFloorSegment(body, &lower, &upper, &unused);
    const VECTOR feet = toFrame(frame, lower);
    // Runs from the feet up to the top of the sphere. Each hit becomes the new start, so the
    // highest floor within the body wins.
    Segment segment = makeSegment(feet, toFrame(frame, upper));

    // The cells are searched from one radius ahead to one radius behind along the motion, though
    // the segment itself stands at the centre.
    const FaceSet faces(grid, centre + ahead, centre - ahead);
    for (s32 face = faces.next(-1); face >= 0; face = faces.next(face)) {
        const Polygon* const polygon = meshFace(grid, face);
        VECTOR hit;
        if (!polygon || polygon->plane.normal.vy >= FLOOR_NORMAL_Y ||
            !crosses(*polygon, segment, BODY_TOLERANCE, &hit)) {
            continue;
        }
        const s32 key = WORLD_COLLISION_CONTACT_FLOOR | grid.faces[face].surfaceClass;
        const bool isFloor = contact->flags & WORLD_COLLISION_CONTACT_USED && (contact->key ^ key) >> 8 == 0;
        const s64 depth = std::llround(std::sqrt(static_cast<double>(squaredLength(hit - feet))));
        // Among floors met in one query, the point and normal are those of the highest, but the
        // key is the greatest: after 0x100105, a higher floor of 0x100102 still leaves class 5.
        // The distance is how far the feet are below the floor.
        _write(contact, isFloor ? std::max(contact->key, key) : key, static_cast<s32>(depth),
               narrow(toView(frame, hit)), polygon->plane.normal);
        segment.start = hit; // what lies lower doesn't count any more
    }
}

void worldCollisionCollideCapsuleGrid(WorldCollisionBody* body) {
    const WorldCollisionGrid& grid = *gWorldCollisionActiveGrid;
    const MATRIX& frame = _roomFrame(grid);
    const WorldCollisionCapsule& capsule = *body->context.capsule;
    const bool isProbe = body->flags & WORLD_COLLISION_BODY_CLIP_TO_GRID_CONTACT;

    VECTOR end0, end1;
    SVECTOR unused;
    // The last argument keeps a single-contact capsule at its full length here, so an earlier
    // contact doesn't shorten it. A capsule that ends at surfaces is still cut at the grid contact
    // it already has.
    worldCollisionPlaceCapsuleSegment(body, &end0, &end1, &unused, 1);
    Segment segment = makeSegment(toFrame(frame, end0), toFrame(frame, end1));

    const auto placedEnd = [&](const SVECTOR& end) {
        return toFrame(frame, toView(body->coord->workm, wide(body->pos) + wide(end)));
    };
    // The faces are gathered along the uncut capsule, from its ends as placed by the body's frame.
    const FaceSet faces(grid, placedEnd(capsule.ends[0]), placedEnd(capsule.ends[1]));
    for (s32 face = faces.next(-1); face >= 0; face = faces.next(face)) {
        const Polygon* const polygon = meshFace(grid, face);
        VECTOR hit;
        if (!polygon || !crosses(*polygon, segment, BODY_TOLERANCE, &hit) ||
            (isProbe && _letsProbesPass(grid, face))) {
            continue;
        }
        // A probe rewrites its first contact with each nearer hit; other capsules collect one
        // contact per face until the list is full.
        WorldCollisionContact* const contact = isProbe ? capsule.contacts : _firstUnused(capsule.contacts);
        if (!contact) {
            return;
        }
        _write(contact, WORLD_COLLISION_CONTACT_FACE | grid.faces[face].surfaceClass, 0,
               narrow(toView(frame, hit)), polygon->plane.normal);
        if (isProbe) {
            // The start is end 0, so the surface that remains is the one nearest to end 1.
            segment.start = hit;
        }
    }
}

void worldCollisionPlaceCapsuleSegment(const WorldCollisionBody* body, VECTOR* end0, VECTOR* end1,
                                       SVECTOR* direction, s32 gridScan) {
    const WorldCollisionCapsule& capsule = *body->context.capsule;
    const MATRIX& frame = body->coord->workm;
    *end0 = toView(frame, wide(body->pos) + wide(capsule.ends[0]));
    *end1 = toView(frame, wide(body->pos) + wide(capsule.ends[1]));
    const bool isProbe = body->flags & WORLD_COLLISION_BODY_CLIP_TO_GRID_CONTACT;
    const bool isSingle = body->flags & WORLD_COLLISION_BODY_SINGLE_CONTACT && !gridScan;
    for (const WorldCollisionContact* contact = capsule.contacts; contact && (isProbe || isSingle);
         contact++) {
        // A single-contact body is cut at any used contact, a probe only at one with the mesh. The
        // point is already the view's, like the ends, so it can take the place of end 0 directly.
        if (contact->flags & WORLD_COLLISION_CONTACT_USED &&
            (isSingle || contact->parts.kind == WORLD_COLLISION_KIND_GRID)) {
            *end0 = wide(contact->point);
            break;
        }
        if (contact->flags & WORLD_COLLISION_CONTACT_LAST) {
            break;
        }
    }
    *direction = unit(*end0 - *end1);
}

void worldCollisionPlaceFloorSegment(const WorldCollisionBody* body, VECTOR* lowerEnd, VECTOR* upperEnd,
                                     SVECTOR* direction) {
    // y grows downwards, so adding the radius gives the lower end. The offset is made in the
    // body's own axes and tilts with its frame.
    const VECTOR centre = wide(body->pos), radius = {0, body->radius, 0, 0};
    *lowerEnd = toView(body->coord->workm, centre + radius);
    *upperEnd = toView(body->coord->workm, centre - radius);
    *direction = unit(*lowerEnd - *upperEnd);
}

// The point is handed back in the view's frame, the normal in the room's. On a miss neither is
// written.
s32 worldCollisionProbeGridSegment(const SVECTOR* target, const SVECTOR* start, SVECTOR* hitPoint,
                                   SVECTOR* surfaceNormal) {
    if (!gWorldCollisionActiveGrid) {
        return 0;
    }
    const WorldCollisionGrid& grid = *gWorldCollisionActiveGrid;
    const MATRIX& frame = _roomFrame(grid);
    VECTOR hit;
    SVECTOR normal;
    if (!_probe(grid, toFrame(frame, wide(*target)), toFrame(frame, wide(*start)), &hit, &normal)) {
        return 0;
    }
    if (hitPoint) {
        *hitPoint = narrow(toView(frame, hit));
    }
    if (surfaceNormal) {
        *surfaceNormal = normal;
    }
    return 1;
}
