// Turns and the angles that make them.
#include "discmake/content/figures/kit/space.h"

#include <algorithm>

namespace {

// Factor from the radians that asin() and atan2() give to the degrees that Angles hold.
constexpr float DEGREES = 180 / std::numbers::pi_v<float>;

// Adds or takes off whole turns until the angle lies within 180 degrees of `near`: 350 near 0
// becomes -10.
float _nearest(float angle, float near) {
    return angle - 360 * std::round((angle - near) / 360);
}

Angles _nearest(Angles angles, Angles near) {
    return {_nearest(angles.x, near.x), _nearest(angles.y, near.y), _nearest(angles.z, near.z)};
}

float _distance(Angles a, Angles b) {
    return std::abs(a.x - b.x) + std::abs(a.y - b.y) + std::abs(a.z - b.z);
}

} // namespace

Turn turnOf(Angles angles) {
    const float x = radians(angles.x), y = radians(angles.y), z = radians(angles.z);
    const Turn aboutX = {{1, 0, 0}, {0, std::cos(x), std::sin(x)}, {0, -std::sin(x), std::cos(x)}};
    const Turn aboutY = {{std::cos(y), 0, -std::sin(y)}, {0, 1, 0}, {std::sin(y), 0, std::cos(y)}};
    const Turn aboutZ = {{std::cos(z), std::sin(z), 0}, {-std::sin(z), std::cos(z), 0}, {0, 0, 1}};
    // Being innermost, z turns first, then y, then x. That makes front.x = sin y, front.y = -sin x
    // cos y and front.z = cos x cos y, which anglesOf() solves; another order here would need
    // other formulas there.
    return aboutX * (aboutY * aboutZ);
}

Angles anglesOf(const Turn& turn, Angles near) {
    const float y = std::asin(std::clamp(turn.front.x, -1.0f, 1.0f)) * DEGREES;
    Angles angles = {0, y, 0};
    if (std::abs(turn.front.x) > 0.9999f) {
        // Only the sum of the other two is told.
        angles.z = near.z;
        // With y at 90 this is x + z, at -90 it is z - x. So z is kept as in `near`, and x takes
        // the rest.
        const float sum = std::atan2(turn.right.y, turn.down.y) * DEGREES;
        angles.x = turn.front.x > 0 ? sum - near.z : near.z - sum;
        return _nearest(angles, near);
    }
    angles.x = std::atan2(-turn.front.y, turn.front.z) * DEGREES;
    angles.z = std::atan2(-turn.down.x, turn.right.x) * DEGREES;
    const Angles first = _nearest(angles, near);
    // The same rotation has a second set of angles, since asin() only yields y from -90 to 90. {0,
    // 100, 0} comes out as {180, 80, 180} first; its twin leads back to {0, 100, 0}.
    const Angles second = _nearest({angles.x + 180, 180 - y, angles.z + 180}, near);
    return _distance(first, near) <= _distance(second, near) ? first : second;
}

// `front` must not run along `down`: nothing would be left at a right angle to it, and `right`
// would vanish as well.
Turn turnAlong(Point down, Point front) {
    Turn turn;
    turn.down = unit(down);
    turn.front = across(front, turn.down);
    turn.right = cross(turn.down, turn.front);
    return turn;
}

Turn between(const Turn& a, const Turn& b, float share) {
    if (share <= 0 || share >= 1) {
        return share <= 0 ? a : b;
    }
    // About the axis of the turn that leads from a to b, by a share of its angle.
    const Turn way = b * a.inverse();
    // Rounding may push the cosine just past 1, for which acos() has no answer.
    const float cosine = std::clamp((way.right.x + way.down.y + way.front.z - 1) / 2, -1.0f, 1.0f);
    const Point axis = unit({way.down.z - way.front.y, way.front.x - way.right.z, way.right.y - way.down.x});
    const float angle = std::acos(cosine) * share;
    const auto turned = [&](Point p) {
        return p * std::cos(angle) + cross(axis, p) * std::sin(angle) +
               axis * (dot(axis, p) * (1 - std::cos(angle)));
    };
    return Turn{turned({1, 0, 0}), turned({0, 1, 0}), turned({0, 0, 1})} * a;
}

Bend bendTo(Point from, Point to, float firstLength, float secondLength, Point joint) {
    const Point way = to - from;
    const float far =
        std::clamp(length(way), std::abs(firstLength - secondLength) + 1, firstLength + secondLength - 0.5f);
    const Point along = unit(way);
    // By the law of cosines. Bones of 300 and 400 that span 500 have their joint 180 along the way
    // and 240 to the side of it.
    const float ahead = (firstLength * firstLength + far * far - secondLength * secondLength) / (2 * far);
    const float aside = std::sqrt(std::max(firstLength * firstLength - ahead * ahead, 0.0f));
    const Point middle = along * ahead + across(joint, along) * aside;
    return {unit(middle), unit(along * far - middle)};
}
