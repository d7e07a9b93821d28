// The room's mesh as queries see it: each face's planes, and the faces near a place or a segment.
#pragma once

#include "gameplay/collision/collision.h"
#include "gameplay/collision/geometry.h"

namespace collision {

constexpr s32 FACES_MAX = 256;

/// The face's planes in the room's frame, or null for a face that is switched off.
const Polygon* meshFace(const WorldCollisionGrid& grid, s32 faceIndex);

struct Cell {
    s32 x, z;
};
/// -1 where the mesh has not begun yet; not limited above.
Cell meshCell(const WorldCollisionGrid& grid, const VECTOR& place);
/// The faces in a cell, up to -1; null for none.
const s16* meshCellFaces(const WorldCollisionGrid& grid, Cell cell);

/// The faces of the cells near a segment, in ascending order.
class FaceSet {
public:
    FaceSet(const WorldCollisionGrid& grid, const VECTOR& a, const VECTOR& b);

    /// The next face after `faceIndex`, or -1; begin with -1.
    s32 next(s32 faceIndex) const;

private:
    u64 mMarks[FACES_MAX / 64] = {};
};

struct Segment {
    VECTOR start, end; // tested from its end on: a face counts when `end` lies in front of it
    SVECTOR direction; // from `end` to `start`
};
Segment makeSegment(const VECTOR& start, const VECTOR& end);
bool crosses(const Polygon& face, const Segment& segment, s32 tolerance, VECTOR* hit);

} // namespace collision
