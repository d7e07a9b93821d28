// The geometry that meshes, triggers and occluders share: frames, and flat polygons.
#pragma once

#include "main/models/angles.h"
#include "main/sdkfunc/unit_vector.h"
#include "vantic/gte_types.h"

namespace collision {

/// What rises less steeply than about 30 degrees is a floor. Heights grow downward.
constexpr s32 FLOOR_NORMAL_Y = -3546;

constexpr VECTOR wide(const SVECTOR& v) {
    return {v.vx, v.vy, v.vz, 0};
}
/// As the console stores a place in a contact.
constexpr SVECTOR narrow(const VECTOR& v) {
    return shortVector(v.vx, v.vy, v.vz);
}
constexpr VECTOR operator+(const VECTOR& a, const VECTOR& b) {
    return {a.vx + b.vx, a.vy + b.vy, a.vz + b.vz, 0};
}
constexpr VECTOR operator-(const VECTOR& a, const VECTOR& b) {
    return {a.vx - b.vx, a.vy - b.vy, a.vz - b.vz, 0};
}
constexpr s64 dot(const SVECTOR& a, const VECTOR& b) {
    return s64{a.vx} * b.vx + s64{a.vy} * b.vy + s64{a.vz} * b.vz;
}
constexpr s64 dot(const SVECTOR& a, const SVECTOR& b) {
    return dot(a, wide(b));
}
constexpr s64 squaredLength(const VECTOR& v) {
    return s64{v.vx} * v.vx + s64{v.vy} * v.vy + s64{v.vz} * v.vz;
}
/// So many units along a direction of length 4096.
constexpr VECTOR along(const SVECTOR& direction, s64 units) {
    return {static_cast<s32>(direction.vx * units / ONE), static_cast<s32>(direction.vy * units / ONE),
            static_cast<s32>(direction.vz * units / ONE), 0};
}
inline SVECTOR unit(const VECTOR& v) {
    s16 components[3];
    unitVector(v.vx, v.vy, v.vz, components);
    return {components[0], components[1], components[2], 0};
}

constexpr VECTOR turn(const MATRIX& frame, const VECTOR& v) {
    const auto row = [&v](const s16* m) {
        return static_cast<s32>((s64{m[0]} * v.vx + s64{m[1]} * v.vy + s64{m[2]} * v.vz) >> 12);
    };
    return {row(frame.m[0]), row(frame.m[1]), row(frame.m[2]), 0};
}
/// From a frame into the view, by the frame's composed matrix.
constexpr VECTOR toView(const MATRIX& frame, const VECTOR& v) {
    const VECTOR turned = turn(frame, v);
    return {turned.vx + frame.t[0], turned.vy + frame.t[1], turned.vz + frame.t[2], 0};
}
/// Back from the view. A transposed matrix would be off by some units at the far end of a room, and
/// differently for each camera: characters would move at every cut.
VECTOR toFrame(const MATRIX& frame, const VECTOR& v);
VECTOR turnToFrame(const MATRIX& frame, const VECTOR& v);

/// A flat polygon of three or four corners, told by planes: one of its own and one on each edge.
struct Polygon {
    struct Plane {
        SVECTOR normal;
        s64 offset;

        /// How far in front of the polygon's plane the place lies: in whole units, rounded down.
        s32 distance(const VECTOR& place) const {
            return static_cast<s32>((dot(normal, place) - offset) >> 12);
        }
    };
    Plane plane;
    Plane edges[4]; // turned outward
    s32 edgeCount;

    bool contains(const VECTOR& place, s32 tolerance) const {
        for (s32 i = 0; i < edgeCount; i++) {
            if (edges[i].distance(place) > tolerance) {
                return false;
            }
        }
        return true;
    }
};

/// Corners 0, 1, 3, 2 go round a quadrilateral.
Polygon makePolygon(const VECTOR* corners, s32 cornerCount, const SVECTOR& normal);

} // namespace collision

struct WorldCollisionFaceEdge {
    u8 endCornerIndex, startCornerIndex;
};
/// The first three are a triangle's, the last four a quadrilateral's.
extern const WorldCollisionFaceEdge gWorldCollisionFaceEdges[5];
