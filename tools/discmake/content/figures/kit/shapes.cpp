// Faces and normals of the solids.
#include "discmake/content/figures/kit/shapes.h"

#include <algorithm>

namespace {

constexpr float FULL_TURN = 2 * std::numbers::pi_v<float>;
constexpr u32 BOX_SIDES = 4;

/// A cross-section's place in space; `front` is where an open tube has its gap.
struct Plane {
    Point along, front, side;
};

// Makes the forward axis square to the tube. Where the tube itself runs within about 37 degrees of
// z, little of that axis would be left, so y serves instead.
Plane _plane(Point along) {
    // What lies has its back upwards.
    const Point front = std::abs(along.z) < 0.8f ? Point{0, 0, 1} : Point{0, 1, 0};
    Plane plane = {along, across(front, along), {}};
    plane.side = cross(along, plane.front);
    // `side` looks to +x whichever way the tube runs, so that the sides are numbered alike. This
    // can mirror the frame, and then _outwards() has to put the corners right.
    if (plane.side.x < 0) {
        plane.side = plane.side * -1;
    }
    return plane;
}

// Takes the direction from the ring before to the one after, so that a section at a bend slants
// between both stretches. At an end, the ring itself serves as the neighbour it lacks.
Plane _planeAt(const std::vector<Ring>& rings, size_t i) {
    const Ring& before = rings[i > 0 ? i - 1 : 0];
    const Ring& after = rings[std::min(i + 1, rings.size() - 1)];
    return _plane(unit(after.at - before.at));
}

bool _isTip(const Ring& ring) {
    return ring.wide == 0 && ring.deep == 0;
}

/// Turns the corners so that the face shows outwards, as its normals tell.
Face _outwards(Face face) {
    // In the order that is kept, this product points inwards. For a patch with half sizes of 1 it
    // is {0, 0, 4} with a normal of {0, 0, 1}, so the corners swap. Corners 1 and 2 are the edge
    // that a quad's two triangles share, so swapping them keeps its shape.
    const Point seen = cross(face.at[1] - face.at[0], face.at[2] - face.at[0]);
    Point normal;
    for (u32 i = 0; i < face.corners; i++) {
        normal = normal + face.normals[i];
    }
    if (dot(seen, normal) > 0) {
        std::swap(face.at[1], face.at[2]);
        std::swap(face.normals[1], face.normals[2]);
    }
    return face;
}

Face _flat(std::vector<Point> at, Point normal, u32 color) {
    Face face = {static_cast<u32>(at.size()), {}, {}, color};
    for (u32 i = 0; i < face.corners; i++) {
        face.at[i] = at[i];
        face.normals[i] = normal;
    }
    return _outwards(face);
}

class TubeMaker {
public:
    TubeMaker(const std::vector<Ring>& rings, u32 color, TubeStyle style)
        : mRings(rings), mColor(color), mStyle(style) {}

    Solid make() {
        for (size_t i = 0; i + 1 < mRings.size(); i++) {
            for (u32 side = firstSide(); side < endOfSides(); side++) {
                addSide(i, side);
            }
        }
        for (u32 side = firstSide(); mStyle.fringe > 0 && side < endOfSides(); side++) {
            addPoint(side);
        }
        if (mStyle.isCapped && mStyle.gap == 0) {
            addCap(0, -1);
            addCap(mRings.size() - 1, 1);
        }
        return std::move(mSolid);
    }

private:
    // Side 0 looks forwards and the gap spreads to both sides of it. Of 8 sides, a gap of 1 leaves
    // out side 0; a gap of 3 leaves out 7, 0 and 1, so that 2 to 6 are made.
    u32 firstSide() const { return mStyle.gap / 2 + (mStyle.gap & 1); }
    u32 endOfSides() const { return mStyle.sides - mStyle.gap / 2; }

    /// Corner 0 is the one before the front side.
    Point corner(size_t ring, u32 number) const {
        const Ring& r = mRings[ring];
        const Plane plane = _planeAt(mRings, ring);
        // Half a step back centres side 0 on the front: of 8 sides, it goes from -22.5 to 22.5
        // degrees. Number 8 comes round to corner 0.
        const float angle =
            (static_cast<float>(number) - 0.5f) * FULL_TURN / static_cast<float>(mStyle.sides);
        // A box has its corners at 45 degrees, where the sine times the root of 2 is 1, so its
        // flat sides lie at `wide` and `deep`. In round tubes the corners lie there.
        const float reach = mStyle.sides == BOX_SIDES ? std::numbers::sqrt2_v<float> : 1;
        return r.at + plane.side * (std::sin(angle) * r.wide * reach) +
               plane.front * (std::cos(angle) * r.deep * reach);
    }

    /// Outwards from the axis and, where the tube tapers, towards its thin end.
    Point normal(size_t ring, u32 number) const {
        const Ring& r = mRings[ring];
        const Plane plane = _planeAt(mRings, ring);
        if (_isTip(r)) {
            return plane.along * (ring == 0 ? -1.0f : 1.0f);
        }
        const float angle =
            (static_cast<float>(number) - 0.5f) * FULL_TURN / static_cast<float>(mStyle.sides);
        // Dividing by the half sizes gives the normal of an ellipse. The lower limit of 1 avoids
        // dividing by zero where a section has width but no depth, or the reverse.
        const Point out = unit(plane.side * (std::sin(angle) / std::max(r.wide, 1.0f)) +
                               plane.front * (std::cos(angle) / std::max(r.deep, 1.0f)));
        const Ring& before = mRings[ring > 0 ? ring - 1 : 0];
        const Ring& after = mRings[std::min(ring + 1, mRings.size() - 1)];
        // The mean half size lost between the neighbours. From 40 to 20 over a length of 100, the
        // normal leans 20 along the tube for 100 outwards; where the tube widens, it leans back.
        const float taper = (before.wide + before.deep - after.wide - after.deep) / 2;
        return unit(out * std::max(length(after.at - before.at), 1.0f) + plane.along * taper);
    }

    // The front goes before the back, the back before the ring, the ring before the whole tube. A
    // colour of 0 means that none is set.
    u32 colorOf(size_t ring, u32 side) const {
        const u32 behind = mStyle.sides / 2;
        if (mStyle.front && side == 0) {
            return mStyle.front;
        }
        // Three sides: 3, 4 and 5 of 8.
        if (mStyle.back && side + 1 >= behind && side <= behind + 1) {
            return mStyle.back;
        }
        return mRings[ring].color ? mRings[ring].color : mColor;
    }

    void addSide(size_t ring, u32 side) {
        const bool isTipFirst = _isTip(mRings[ring]), isTipLast = _isTip(mRings[ring + 1]);
        const u32 next = side + 1;
        Face face = {4, {}, {}, colorOf(ring, side)};
        const auto set = [&](u32 at, size_t r, u32 number) {
            face.at[at] = corner(r, number);
            face.normals[at] = normal(r, number);
        };
        set(0, ring, side);
        set(1, isTipFirst ? ring + 1 : ring, next);
        set(2, ring + 1, side);
        set(3, ring + 1, next);
        // All corners of a tip fall on one point, so a triangle is enough. With the tip first,
        // corner 1 was taken from the next ring for this; with the tip last, corner 3 would only
        // repeat corner 2.
        if (isTipFirst || isTipLast) {
            face.corners = 3;
        }
        if (mStyle.sides == BOX_SIDES) {
            Point middle;
            for (u32 i = 0; i < face.corners; i++) {
                middle = middle + face.normals[i];
            }
            // One normal for the whole side gives it flat shading with hard edges.
            std::fill(face.normals, std::end(face.normals), unit(middle));
        }
        mSolid.push_back(_outwards(face));
    }

    /// Longer and shorter ones, drawn in a little.
    void addPoint(u32 side) {
        const size_t last = mRings.size() - 1;
        Face face = {3, {}, {}, colorOf(last, side)};
        for (u32 i = 0; i != 2; i++) {
            face.at[i] = corner(last, side + i);
            face.normals[i] = normal(last, side + i);
        }
        const Point along = _planeAt(mRings, last).along;
        const Point middle = between(face.at[0], face.at[1], 0.5f);
        // A fixed pattern by the side's number: with a fringe of 100, sides 0 to 5 hang 100, 60,
        // 80, 100, 80 and 60.
        const float length = mStyle.fringe * (side % 3 == 0 ? 1 : side % 2 == 0 ? 0.8f : 0.6f);
        face.at[2] = between(middle, mRings[last].at, 0.12f) + along * length;
        face.normals[2] = unit(face.normals[0] + face.normals[1]);
        mSolid.push_back(_outwards(face));
    }

    void addCap(size_t ring, float direction) {
        if (_isTip(mRings[ring])) {
            return;
        }
        const Point normalOut = _planeAt(mRings, ring).along * direction;
        const u32 color = mRings[ring].color ? mRings[ring].color : mColor;
        // Strips across: the first side and the last, then the next ones inwards.
        for (u32 low = 0, high = mStyle.sides - 1; low + 1 < high; low++, high--) {
            // Eight sides give 0-1-7-6, 1-2-6-5 and 2-3-5-4. Five give 0-1-4-3 and, where the
            // strips meet, the triangle 1-2-3.
            std::vector<Point> at = {corner(ring, low), corner(ring, low + 1), corner(ring, high)};
            if (low + 1 < high - 1) {
                at.push_back(corner(ring, high - 1));
            }
            mSolid.push_back(_flat(at, normalOut, color));
        }
    }

    const std::vector<Ring>& mRings;
    u32 mColor;
    TubeStyle mStyle;
    Solid mSolid;
};

template <typename Change> Solid _changed(Solid solid, Change change) {
    for (Face& face : solid) {
        for (u32 i = 0; i < face.corners; i++) {
            change(face.at[i], face.normals[i]);
        }
    }
    return solid;
}

} // namespace

// Needs two rings or more, with neighbours at different places, since they give each section its
// direction.
Solid tube(const std::vector<Ring>& rings, u32 color, TubeStyle style) {
    return TubeMaker(rings, color, style).make();
}

Solid limb(Point from, Point to, float thickFrom, float thickTo, u32 color, u32 sides) {
    constexpr u32 SPIKE_SIDES = 5;
    std::vector<Ring> rings = {{from, thickFrom, thickFrom}};
    if (sides > SPIKE_SIDES && thickFrom != thickTo) {
        // Flesh is thickest some way behind the joint, and thin before the next one.
        const float more = std::abs(thickFrom - thickTo) * 0.5f;
        for (const auto& [share, bulge] : {std::pair{0.3f, 1.0f}, {0.65f, 0.3f}}) {
            const float thick = std::lerp(thickFrom, thickTo, share) + more * bulge;
            rings.push_back({between(from, to, share), thick, thick});
        }
    }
    rings.push_back({to, thickTo, thickTo});
    return tube(rings, color, {.sides = sides});
}

Solid box(Point middle, Point half, u32 color) {
    const Point up = {0, half.y, 0};
    return tube({{middle - up, half.x, half.z}, {middle + up, half.x, half.z}}, color, {.sides = BOX_SIDES});
}

Solid ball(Point middle, Point half, u32 color, u32 sides) {
    std::vector<Ring> rings;
    for (const float angle : {-90.0f, -40.0f, 0.0f, 40.0f, 90.0f}) {
        // Exactly 0 at the poles: the cosine of 90 degrees leaves a tiny remainder in floats, and
        // _isTip() would miss it.
        const float size = std::abs(angle) == 90 ? 0 : std::cos(radians(angle));
        rings.push_back(
            {middle + Point{0, half.y * std::sin(radians(angle)), 0}, half.x * size, half.z * size});
    }
    return tube(rings, color, {.sides = sides});
}

Solid patch(Point middle, float halfWide, float halfHigh, u32 color) {
    const Point side = {halfWide, 0, 0}, up = {0, -halfHigh, 0};
    return {_flat({middle - side + up, middle + side + up, middle - side - up, middle + side - up}, {0, 0, 1},
                  color)};
}

// `d` lies opposite `a`, next to both `b` and `c`. The reversed normal makes _outwards() order the
// second face the other way round.
Solid sheet(Point a, Point b, Point c, Point d, u32 color) {
    const Point normal = unit(cross(b - a, c - a));
    return {_flat({a, b, c, d}, normal, color), _flat({a, b, c, d}, normal * -1, color)};
}

Solid moved(Solid solid, Point by) {
    return _changed(std::move(solid), [by](Point& at, Point&) { at = at + by; });
}

// Turns about the origin, so it matters whether moved() comes before or after.
Solid turned(Solid solid, Angles angles) {
    return _changed(std::move(solid), [turn = turnOf(angles)](Point& at, Point& normal) {
        at = turn * at;
        normal = turn * normal;
    });
}

Solid mirrored(Solid solid) {
    solid = _changed(std::move(solid), [](Point& at, Point& normal) {
        at.x = -at.x;
        normal.x = -normal.x;
    });
    // Mirroring reverses the order in which corners are seen, so each face is put right again.
    std::transform(solid.begin(), solid.end(), solid.begin(), _outwards);
    return solid;
}

Solid joined(const std::vector<Solid>& solids) {
    Solid all;
    for (const Solid& solid : solids) {
        all.insert(all.end(), solid.begin(), solid.end());
    }
    return all;
}
