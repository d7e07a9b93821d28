/*
 * Tests bodies and lines against the faces of the active grid and writes the contacts that result.
 * Places arrive in view coordinates: `_toGrid` turns them back only to choose cells, while `_face`
 * turns a chosen face into the view, where heights, edges and crossings are measured. The sphere
 * tests look in the one cell that holds the centre; the floor, capsule and probe tests gather
 * faces along a line with `_facesNear` and cut them with `_crosses`. The active grid must be set
 * and its `viewCoord` composed beforehand, since every step reads both.
 */
#include "gameplay/collision/plain_mesh_fixture.h"

#include "gameplay/collision/geometry.h"
#include "vantic/libgte.h"

#include <algorithm>
#include <cmath>
#include <vector>

namespace {

using collision::along, collision::dot, collision::narrow, collision::unit, collision::wide;
using collision::operator+, collision::operator-;

const WorldCollisionGrid& _grid() {
    return *gWorldCollisionActiveGrid;
}
const MATRIX& _view() {
    return _grid().viewCoord->workm;
}

VECTOR _toView(const MATRIX& frame, const SVECTOR& place) {
    const VECTOR in = wide(place);
    VECTOR out;
    ApplyMatrixLV(&frame, &in, &out);
    return out + VECTOR{frame.t[0], frame.t[1], frame.t[2], 0};
}
// Undoes the view: the transpose of a rotation is its inverse, so the translation has to come off
// before the turn. The biases then shift x and z so that cell 0 begins at 0.
VECTOR _toGrid(const VECTOR& place) {
    const VECTOR moved = place - VECTOR{_view().t[0], _view().t[1], _view().t[2], 0};
    VECTOR out;
    ApplyTransposeMatrixLV(&_view(), &moved, &out);
    return out + VECTOR{_grid().xBias, 0, _grid().zBias, 0};
}

struct Face {
    const WorldCollisionGridFace* face;
    SVECTOR normal; // in the view
    VECTOR corners[4];
    s32 edges;

    // The normal has length 4096, so the shift by 12 brings the result back to units. It is
    // positive on the side that the normal points to.
    s32 height(const VECTOR& place) const {
        return static_cast<s32>((dot(normal, place) - dot(normal, corners[0])) >> 12);
    }
    /// The farthest that the place lies outside of an edge; below 0 inside.
    s32 outside(const VECTOR& place) const {
        // The start value only has to lie below any real distance, so that the first edge replaces
        // it.
        s32 farthest = -100000;
        // Entry 0 of the table lists the edges of a triangle, entry 1 those of a quadrilateral.
        const WorldCollisionFaceEdge* const edge = gWorldCollisionFaceEdges + (edges == 3 ? 0 : 1);
        for (s32 i = 0; i < edges; i++) {
            const VECTOR& start = corners[edge[i].startCornerIndex];
            const VECTOR side = corners[edge[i].endCornerIndex] - start;
            // The cross product of normal and side lies in the face and at right angles to the
            // edge. Without `unit` the result would grow with the length of the edge.
            const SVECTOR across =
                unit({normal.vy * side.vz - normal.vz * side.vy, normal.vz * side.vx - normal.vx * side.vz,
                      normal.vx * side.vy - normal.vy * side.vx, 0});
            farthest = std::max(farthest, static_cast<s32>((dot(across, place) - dot(across, start)) >> 12));
        }
        // The largest value decides: 30 inside of three edges and 10 outside of the fourth gives
        // 10. Off a corner this is the larger edge distance, not the distance to the corner.
        return farthest;
    }
};

Face _face(s32 id) {
    const WorldCollisionGridFace& face = _grid().faces[id];
    const VECTOR normal = wide(_grid().normals[face.normalIndex]);
    VECTOR turned;
    ApplyMatrixLV(&_view(), &normal, &turned);
    // A fourth index of 0xFFFF marks a triangle; its `corners[3]` stays zero and must not be read.
    Face result = {&face, narrow(turned), {}, face.vertexIndices[3] == 0xFFFF ? 3 : 4};
    for (s32 i = 0; i < result.edges; i++) {
        result.corners[i] = _toView(_view(), _grid().vertices[face.vertexIndices[i]]);
    }
    return result;
}

// The normal in the mesh's own frame, which no camera alters. Contacts carry this one, while the
// measuring uses `Face::normal`.
const SVECTOR& _meshNormal(const Face& face) {
    return _grid().normals[face.face->normalIndex];
}
// Up is negative y, and 3546 / 4096 is the cosine of about 30 degrees, so a floor leans less than
// that.
bool _isFloor(const Face& face) {
    return _meshNormal(face).vy < -3546;
}

std::vector<s32> _facesOfCell(const VECTOR& place) {
    const VECTOR at = _toGrid(place);
    const WorldCollisionGrid& grid = _grid();
    std::vector<s32> ids;
    // The signs are tested before the division, which rounds toward zero: -1 / cellSize would be 0
    // and pass for the first cell.
    if (at.vx >= 0 && at.vz >= 0 && at.vx / grid.cellSize < grid.cellCountX &&
        at.vz / grid.cellSize < grid.cellCountZ) {
        // Cells lie column by column with z running fastest: with 10 cells along z, x cell 2 and z
        // cell 3 give entry 23. A null entry is an empty cell, and -1 ends a list.
        const s16* id = grid.cellFaceIds[at.vz / grid.cellSize + at.vx / grid.cellSize * grid.cellCountZ];
        for (; id && *id != -1; id++) {
            ids.push_back(*id);
        }
    }
    return ids;
}

// Takes both ends in grid coordinates and keeps the cells whose centre lies near the line between
// them, ignoring height. The ids come back in rising order and once each, however many cells share
// a face.
std::vector<s32> _facesNear(VECTOR a, VECTOR b) {
    const WorldCollisionGrid& grid = _grid();
    // About half the diagonal of a cell, since 181 / 128 is close to the root of 2: a cell of 1000
    // gives 707 + 1 = 708. The ends move outward by it too, so that the cells around them count.
    const s32 size = grid.cellSize, reach = size / 2 * 181 / 128 + 1;
    a.vy = b.vy = 0;
    const SVECTOR d = unit(a - b);
    // A line that runs straight up or down has no direction on the ground, so distance from the
    // point replaces the strip test.
    const bool isPoint = d.vx == 0 && d.vz == 0;
    a = a + along(d, reach);
    b = b - along(d, reach);
    std::vector<bool> marks(256);
    for (s32 x = 0; x < grid.cellCountX; x++) {
        for (s32 z = 0; z < grid.cellCountZ; z++) {
            const VECTOR c = {x * size + size / 2, 0, z * size + size / 2, 0};
            // `h` is how far the centre lies past `b` along the line, times 4096, so `h > 4095`
            // asks for at least one unit. `across` is the sideways distance on the same scale.
            const s64 h = dot(d, c - b), across = s64{d.vx} * (c.vz - b.vz) - s64{d.vz} * (c.vx - b.vx);
            const bool isKept = isPoint ? std::hypot(c.vx - a.vx, c.vz - a.vz) <= reach
                                        : dot(d, c - a) <= 0 && h > 4095 && std::abs(across >> 12) < reach;
            const s16* id = grid.cellFaceIds[z + x * grid.cellCountZ];
            for (; isKept && id && *id != -1; id++) {
                marks[*id] = true;
            }
        }
    }
    std::vector<s32> ids;
    for (s32 i = 0; i < grid.faceCount; i++) {
        if (marks[i]) {
            ids.push_back(i);
        }
    }
    return ids;
}

// Finds where the way from `start` to `end` comes through the face from behind. `u` must be the
// unit vector from `end` toward `start`. `hit` may be written even when the result is false, so it
// counts only after true.
bool _crosses(const Face& face, const VECTOR& start, const VECTOR& end, const SVECTOR& u, s32 tolerance,
              VECTOR* hit) {
    const s64 slope = dot(face.normal, u), plane = dot(face.normal, face.corners[0]);
    // The normal has to point along the way and `end` has to lie in front of the plane. Refusing a
    // slope of 0 also keeps the division below valid.
    if (slope >= 0 || plane >= dot(face.normal, end)) {
        return false;
    }
    // Distance from `start` in units. Straight through a face 50 units away: (-50 * 4096) * 4096 /
    // (-4096 * 4096) = 50.
    const s64 t = (dot(face.normal, start) - plane) * 4096 / slope;
    *hit = start - along(u, t);
    return t > 0 && face.outside(*hit) <= tolerance;
}

// The array must have an entry with the last flag, which is what ends the walk. Null means that
// all entries are taken.
WorldCollisionContact* _unused(WorldCollisionContact* contact) {
    while (contact->flags & WORLD_COLLISION_CONTACT_USED) {
        if (contact++->flags & WORLD_COLLISION_CONTACT_LAST) {
            return nullptr;
        }
    }
    return contact;
}

void _fill(WorldCollisionContact* contact, s32 key, s32 distance, const VECTOR& point, const Face& face) {
    // Set with an OR, so that the last flag of the entry survives.
    contact->flags |= WORLD_COLLISION_CONTACT_USED;
    contact->distance = static_cast<s16>(distance);
    contact->key = key;
    contact->point = narrow(point);
    contact->response.direction = _meshNormal(face);
}

} // namespace

void plainSphere(WorldCollisionBody* body) {
    const VECTOR centre = _toView(body->coord->workm, body->pos);
    for (const s32 id : _facesOfCell(centre)) {
        const Face face = _face(id);
        const s32 height = face.height(centre);
        // The 10 units of slack let a centre just beside a seam still count for the face.
        if (std::abs(height) <= body->radius && face.outside(centre) <= 10) {
            if (WorldCollisionContact* const contact = _unused(body->context.contacts)) {
                // Depth along the normal: radius 300 at height 200 gives 100, and a centre 50
                // behind the face gives 350.
                _fill(contact, 0x100000 | face.face->surfaceClass, body->radius - height, {}, face);
            }
        }
    }
}

void plainMotionSphere(WorldCollisionBody* body) {
    const VECTOR centre = _toView(body->coord->workm, body->pos);
    WorldCollisionContact* const contacts = body->context.motion->contacts;
    for (const s32 id : _facesOfCell(centre)) {
        const Face face = _face(id);
        const s32 height = face.height(centre), outside = face.outside(centre);
        // With both vectors at length 4096, 0x280000 is a cosine of about 0.156, so a face whose
        // normal lies within some 81 degrees of the motion is left out. A centre that is both
        // behind the plane and past an edge does not count either.
        if (_isFloor(face) || dot(face.normal, body->context.motion->motionDirection) > 0x280000 ||
            std::abs(height) > body->radius || outside > body->radius || (height < 0 && outside > 0)) {
            continue;
        }
        // Type 2 means touched past an edge, type 0 within the face. It goes into the key above
        // the surface class: type 2 with class 3 gives 0x100203.
        const s32 type = outside >= 1 ? 2 : 0;
        const s32 distance = body->radius - height;
        bool isKnown = false;
        for (WorldCollisionContact* contact = contacts; !isKnown; contact++) {
            const SVECTOR& other = contact->response.direction;
            const SVECTOR& own = _meshNormal(face);
            // Faces with equal normals and type share one contact, so a wall of several faces
            // pushes once, with the greatest depth. The surface class stays that of the face that
            // came first.
            if (contact->flags & WORLD_COLLISION_CONTACT_USED && contact->key >> 8 == (0x1000 | type) &&
                other.vx == own.vx && other.vy == own.vy && other.vz == own.vz) {
                isKnown = true;
                if (distance > contact->distance) {
                    contact->distance = static_cast<s16>(distance);
                }
            }
            if (contact->flags & WORLD_COLLISION_CONTACT_LAST) {
                break;
            }
        }
        WorldCollisionContact* const contact = isKnown ? nullptr : _unused(contacts);
        if (contact) {
            _fill(contact, 0x100000 | type << 8 | face.face->surfaceClass, distance, {}, face);
        }
    }
}

void plainFloor(WorldCollisionBody* body) {
    const VECTOR centre = _toView(body->coord->workm, body->pos);
    const VECTOR ahead = along(body->context.motion->motionDirection, body->radius);
    VECTOR feet, head;
    SVECTOR down;
    worldCollisionPlaceFloorSegment(body, &feet, &head, &down);
    VECTOR start = feet;
    WorldCollisionContact* const contact = body->context.motion->contacts;
    for (const s32 id : _facesNear(_toGrid(centre + ahead), _toGrid(centre - ahead))) {
        const Face face = _face(id);
        VECTOR hit;
        if (_isFloor(face) && _crosses(face, start, head, down, 10, &hit)) {
            s32 key = 0x100100 | face.face->surfaceClass;
            // The first contact is rewritten at every hit, but the greater key stays, so the
            // surface class may come from another face than the point.
            if (contact->flags & WORLD_COLLISION_CONTACT_USED && contact->key > key) {
                key = contact->key;
            }
            // Measured from the feet, not from `start`, which moves along with the hits.
            const VECTOR way = hit - feet;
            _fill(contact, key, static_cast<s32>(std::lround(std::hypot(way.vx, way.vy, way.vz))), hit, face);
            // Later faces must now cross between this hit and the head, so the crossing nearest
            // the head remains.
            start = hit;
        }
    }
}

void plainCapsule(WorldCollisionBody* body) {
    const WorldCollisionCapsule& capsule = *body->context.capsule;
    const bool isProbe = body->flags & WORLD_COLLISION_BODY_CLIP_TO_GRID_CONTACT;
    VECTOR start, end;
    SVECTOR u;
    worldCollisionPlaceCapsuleSegment(body, &start, &end, &u, 1);
    for (const s32 id : _facesNear(_toGrid(start), _toGrid(end))) {
        const Face face = _face(id);
        VECTOR hit;
        if (!_crosses(face, start, end, u, 10, &hit)) {
            continue;
        }
        // A probe rewrites its first contact and shortens the line at each hit, which leaves the
        // crossing nearest `end`. Other capsules get an entry for each crossed face while entries
        // are free.
        if (WorldCollisionContact* const contact = isProbe ? capsule.contacts : _unused(capsule.contacts)) {
            _fill(contact, 0x100000 | face.face->surfaceClass, 0, hit, face);
        }
        start = isProbe ? hit : start;
    }
}

// Walks from `target` back to `start` and shortens the way at each hit, so what remains is the hit
// nearest `start`. Point and ends are in the view, the normal in the mesh's frame; without a hit
// both outputs stay as they were.
s32 plainProbe(const SVECTOR* target, const SVECTOR* start, SVECTOR* hitPoint, SVECTOR* surfaceNormal) {
    VECTOR from = wide(*target);
    const VECTOR to = wide(*start);
    const SVECTOR u = unit(from - to);
    s32 result = 0;
    for (const s32 id : _facesNear(_toGrid(from), _toGrid(to))) {
        const Face face = _face(id);
        VECTOR hit;
        if (_crosses(face, from, to, u, 5, &hit)) {
            from = hit;
            *hitPoint = narrow(hit);
            *surfaceNormal = _meshNormal(face);
            result = 1;
        }
    }
    return result;
}
