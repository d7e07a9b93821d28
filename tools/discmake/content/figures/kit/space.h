// Points and turns for those who describe figures: y grows downwards, z forwards, x to the figure's right. A
// person of 1700 units is 1.70 m tall.
#pragma once

#include "vantic/types.h"

#include <cmath>
#include <numbers>

struct Point {
    float x = 0, y = 0, z = 0;

    friend Point operator+(Point a, Point b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
    friend Point operator-(Point a, Point b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
    friend Point operator*(Point a, float factor) { return {a.x * factor, a.y * factor, a.z * factor}; }
};

inline float dot(Point a, Point b) {
    return a.x * b.x + a.y * b.y + a.z * b.z;
}
inline Point cross(Point a, Point b) {
    return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}
inline float length(Point a) {
    return std::sqrt(dot(a, a));
}
inline Point unit(Point a) {
    const float size = length(a);
    return size > 0 ? a * (1 / size) : a;
}
/// The part of `a` that stands at a right angle to the unit vector `axis`.
inline Point across(Point a, Point axis) {
    return unit(a - axis * dot(a, axis));
}
inline Point between(Point a, Point b, float share) {
    return a + (b - a) * share;
}

constexpr float radians(float degrees) {
    return degrees * std::numbers::pi_v<float> / 180;
}

/// Degrees. About x the front goes up and what hangs swings forwards, about y it turns to the right, about z
/// the right side goes down. The one about z comes first.
struct Angles {
    float x = 0, y = 0, z = 0;
};

/// A rotation, as the axes of what it turned.
struct Turn {
    Point right = {1, 0, 0}, down = {0, 1, 0}, front = {0, 0, 1};

    Point operator*(Point p) const { return right * p.x + down * p.y + front * p.z; }
    Turn operator*(const Turn& inner) const {
        return {*this * inner.right, *this * inner.down, *this * inner.front};
    }
    Turn inverse() const {
        return {{right.x, down.x, front.x}, {right.y, down.y, front.y}, {right.z, down.z, front.z}};
    }
};

/// Makes a rotation of three angles as the game does.
Turn turnOf(Angles angles);
/// Angles that turnOf() makes this rotation of: out of all such, those next to `near`.
Angles anglesOf(const Turn& turn, Angles near = {});
/// A limb's: it leads along `down`, and its front looks as far as it can towards `front`.
Turn turnAlong(Point down, Point front);
/// The shortest way from one to the other.
Turn between(const Turn& a, const Turn& b, float share);

/// The directions of two bones, one behind the other.
struct Bend {
    Point first, second;
};
/// They end at `to`, or point there where it is too far; the joint between them lies towards `joint`.
Bend bendTo(Point from, Point to, float firstLength, float secondLength, Point joint);
