/*
 * Carries vectors from the view back into a frame, and builds flat polygons as planes. toFrame
 * takes off the frame's translation and hands over to turnToFrame, which multiplies by the inverse
 * of the frame's 3 by 3 part. That inverse sits in one shared slot and is worked out anew when the
 * matrix differs from the last. makePolygon needs none of this, only corners and a normal.
 */
#include "gameplay/collision/geometry.h"

#include <cstring>

const WorldCollisionFaceEdge gWorldCollisionFaceEdges[5] = {{2, 1}, {1, 0}, {0, 2}, {2, 3}, {3, 1}};

namespace collision {
namespace {

constexpr u32 INVERSE_BITS = 24;

/// Of the last frame asked for: nearly all questions are about the room's, which changes with the camera.
struct Inverse {
    s16 of[3][3];
    s64 m[3][3];
};
Inverse _gInverse;

const Inverse& _inverse(const MATRIX& frame) {
    if (memcmp(_gInverse.of, frame.m, sizeof(frame.m)) == 0) {
        return _gInverse;
    }
    memcpy(_gInverse.of, frame.m, sizeof(frame.m));
    const auto cofactor = [&frame](s32 row, s32 column) {
        const s32 r1 = (row + 1) % 3, r2 = (row + 2) % 3, c1 = (column + 1) % 3, c2 = (column + 2) % 3;
        return s64{frame.m[r1][c1]} * frame.m[r2][c2] - s64{frame.m[r1][c2]} * frame.m[r2][c1];
    };
    const s64 determinant =
        (frame.m[0][0] * cofactor(0, 0) + frame.m[0][1] * cofactor(0, 1) + frame.m[0][2] * cofactor(0, 2)) >>
        12;
    for (s32 row = 0; row < 3; row++) {
        for (s32 column = 0; column < 3; column++) {
            // The swapped indices transpose the cofactors. For an unturned frame a diagonal
            // cofactor and the determinant are both 4096 * 4096, which gives 1 << 24, or one. A
            // determinant of 0 gives zeros instead of a division by zero.
            _gInverse.m[row][column] =
                determinant ? cofactor(column, row) * (s64{1} << INVERSE_BITS) / determinant : 0;
        }
    }
    return _gInverse;
}

} // namespace

VECTOR turnToFrame(const MATRIX& frame, const VECTOR& v) {
    const Inverse& inverse = _inverse(frame);
    const auto row = [&v](const s64* m) {
        // Half a unit, so that the shift rounds to the nearest; alone it would round down.
        constexpr s64 HALF = s64{1} << (INVERSE_BITS - 1);
        return static_cast<s32>((m[0] * v.vx + m[1] * v.vy + m[2] * v.vz + HALF) >> INVERSE_BITS);
    };
    return {row(inverse.m[0]), row(inverse.m[1]), row(inverse.m[2]), 0};
}

VECTOR toFrame(const MATRIX& frame, const VECTOR& v) {
    return turnToFrame(frame, {v.vx - frame.t[0], v.vy - frame.t[1], v.vz - frame.t[2], 0});
}

Polygon makePolygon(const VECTOR* corners, s32 cornerCount, const SVECTOR& normal) {
    const bool isTriangle = cornerCount == 3;
    const WorldCollisionFaceEdge* const edges = gWorldCollisionFaceEdges + (isTriangle ? 0 : 1);
    Polygon polygon = {.plane = {normal, dot(normal, corners[0])}, .edgeCount = cornerCount};

    VECTOR sum = {};
    for (s32 i = 0; i < cornerCount; i++) {
        sum = sum + corners[i];
    }
    // Which way round the corners go differs between the rooms' own data and what is written while playing:
    // the middle tells the inside.
    s64 inward = 0;
    for (s32 i = 0; i < cornerCount; i++) {
        const VECTOR& start = corners[edges[i].startCornerIndex];
        const VECTOR side = corners[edges[i].endCornerIndex] - start;
        const SVECTOR across =
            unit({normal.vy * side.vz - normal.vz * side.vy, normal.vz * side.vx - normal.vx * side.vz,
                  normal.vx * side.vy - normal.vy * side.vx, 0});
        polygon.edges[i] = {across, dot(across, start)};
        // The sum is the middle times cornerCount, so the offset is multiplied to match and
        // nothing is divided. A positive total means that the edge normals point inward, and all
        // are then flipped together.
        inward += dot(across, sum) - polygon.edges[i].offset * cornerCount;
    }
    if (inward > 0) {
        for (s32 i = 0; i < cornerCount; i++) {
            Polygon::Plane& edge = polygon.edges[i];
            edge.normal = shortVector(-edge.normal.vx, -edge.normal.vy, -edge.normal.vz);
            edge.offset = -edge.offset;
        }
    }
    return polygon;
}

} // namespace collision
