/*
 * Turns the mesh's faces into polygons, gathers those near a segment and finds where the segment
 * goes through one. FaceSet picks cells and marks their faces, next() steps through the marks,
 * meshFace() supplies the polygon for such an index, and crosses() tests it against what
 * makeSegment() built. The polygons are kept in one table shared by all meshes and made anew when
 * a face's corners or normal have changed.
 */
#include "gameplay/collision/mesh.h"

#include <algorithm>
#include <bit>
#include <cstdlib>
#include <cstring>

namespace collision {
namespace {

constexpr u16 NO_VERTEX = 0xFFFF;

/// What a face was when its planes were made. Rooms and bosses move walls while they are played by writing
/// into the mesh, so each look compares.
struct FaceSource {
    // The fourth stays zero for a triangle, so that the comparison by bytes never sees leftovers.
    SVECTOR corners[4];
    SVECTOR normal;
    s32 cornerCount;
};
static_assert(sizeof(FaceSource) == 44); // compared byte by byte: no gaps
struct KeptFace {
    FaceSource source;
    Polygon polygon;
};
// By face index alone, whichever the mesh. An entry begins with a cornerCount of 0, which no face
// has, so the first look always makes the polygon.
KeptFace _gFaces[FACES_MAX];

} // namespace

// The index must be below FACES_MAX, to which worldCollisionCheckGrid() limits faceCount. The
// result points into the table and changes when the same index is next looked up with other
// corners.
const Polygon* meshFace(const WorldCollisionGrid& grid, s32 faceIndex) {
    const WorldCollisionGridFace& face = grid.faces[faceIndex];
    // Also true of a face that worldCollisionCheckGrid() has emptied.
    if (face.vertexIndices[0] == 0 && face.vertexIndices[1] == 0) {
        return nullptr;
    }
    FaceSource source = {.normal = grid.normals[face.normalIndex],
                         .cornerCount = face.vertexIndices[3] == NO_VERTEX ? 3 : 4};
    for (s32 i = 0; i < source.cornerCount; i++) {
        source.corners[i] = grid.vertices[face.vertexIndices[i]];
    }
    KeptFace& kept = _gFaces[faceIndex];
    if (memcmp(&kept.source, &source, sizeof(source)) != 0) {
        VECTOR corners[4];
        std::transform(source.corners, source.corners + 4, corners, wide);
        kept = {source, makePolygon(corners, source.cornerCount, source.normal)};
    }
    return &kept.polygon;
}

Cell meshCell(const WorldCollisionGrid& grid, const VECTOR& place) {
    const auto cell = [&grid](s32 biased) {
        // The sign is tested before the division, which rounds towards zero and would put -5 into
        // cell 0.
        return biased < 0 || !grid.cellSize ? -1 : biased / grid.cellSize;
    };
    return {cell(place.vx + grid.xBias), cell(place.vz + grid.zBias)};
}

const s16* meshCellFaces(const WorldCollisionGrid& grid, Cell cell) {
    const bool isInside = cell.x >= 0 && cell.z >= 0 && cell.x < grid.cellCountX && cell.z < grid.cellCountZ;
    // Cells lie column by column along z: with a cellCountZ of 10, x 2 and z 3 give entry 23.
    return isInside ? grid.cellFaceIds[cell.z + cell.x * grid.cellCountZ] : nullptr;
}

/// A cell counts when its middle is within reach of the segment, lengthened by as much at both ends.
FaceSet::FaceSet(const WorldCollisionGrid& grid, const VECTOR& a, const VECTOR& b) {
    const s32 size = grid.cellSize;
    // 181/128 stands for the root of 2: a size of 1000 gives 500 * 181 / 128 + 1 = 708.
    const s32 reach = size / 2 * 181 / 128 + 1; // half a cell's diagonal
    const SVECTOR d = unit({a.vx - b.vx, 0, a.vz - b.vz, 0});
    const bool isPoint = d.vx == 0 && d.vz == 0;
    const VECTOR from = VECTOR{a.vx + grid.xBias, 0, a.vz + grid.zBias, 0} + along(d, reach);
    const VECTOR to = VECTOR{b.vx + grid.xBias, 0, b.vz + grid.zBias, 0} - along(d, reach);

    const auto firstCell = [&](s32 p, s32 q) {
        return size ? std::max(std::min(p, q) - 2 * reach, 0) / size : 0;
    };
    const auto lastCell = [&](s32 p, s32 q, s32 count) {
        // Without a cell size the last cell is -1 and the first 0, so the loops don't run.
        return size ? std::min((std::max(p, q) + 2 * reach) / size, count - 1) : -1;
    };
    const s32 lastX = lastCell(from.vx, to.vx, grid.cellCountX);
    const s32 lastZ = lastCell(from.vz, to.vz, grid.cellCountZ);
    for (s32 x = firstCell(from.vx, to.vx); x <= lastX; x++) {
        for (s32 z = firstCell(from.vz, to.vz); z <= lastZ; z++) {
            const s16* id = grid.cellFaceIds[z + x * grid.cellCountZ];
            if (!id) {
                continue;
            }
            const VECTOR middle = {x * size + size / 2, 0, z * size + size / 2, 0};
            const VECTOR offset = middle - to;
            // A segment without length on the ground takes a circle around its place. Otherwise
            // the middle must lie between both lengthened ends, and the cross product gives its
            // distance sideways.
            const bool isNear =
                isPoint ? squaredLength(offset) <= s64{reach} * reach
                        : dot(d, middle - from) <= 0 && dot(d, offset) >= ONE &&
                              std::abs((s64{d.vx} * offset.vz - s64{d.vz} * offset.vx) >> 12) < reach;
            for (; isNear && *id >= 0; id++) {
                // Face 70 is bit 6 of word 1. A face listed in several cells is marked once.
                mMarks[*id % FACES_MAX / 64] |= u64{1} << (*id % 64);
            }
        }
    }
}

s32 FaceSet::next(s32 faceIndex) const {
    for (s32 at = faceIndex + 1; at < FACES_MAX; at = (at / 64 + 1) * 64) {
        // The shift drops the faces already passed. With 5 and 70 marked, next(5) finds nothing
        // from 6 on, jumps to 64 and returns 70.
        if (const u64 left = mMarks[at / 64] >> (at % 64)) {
            return at + std::countr_zero(left);
        }
    }
    return -1;
}

Segment makeSegment(const VECTOR& start, const VECTOR& end) {
    return {start, end, unit(start - end)};
}

bool crosses(const Polygon& face, const Segment& segment, s32 tolerance, VECTOR* hit) {
    const s64 slope = dot(face.plane.normal, segment.direction);
    if (slope >= 0 || dot(face.plane.normal, segment.end) <= face.plane.offset) {
        return false;
    }
    // How far `start` lies behind the plane, measured along the segment: straight on, with `end`
    // 30 in front and `start` 10 behind, t is 10.
    const s64 t = (dot(face.plane.normal, segment.start) - face.plane.offset) * ONE / slope;
    if (t <= 0) {
        return false;
    }
    *hit = segment.start - along(segment.direction, t);
    // `hit` is already written here, even when the face turns out not to contain it.
    return face.contains(*hit, tolerance);
}

} // namespace collision
