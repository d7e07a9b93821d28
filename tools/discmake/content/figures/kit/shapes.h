// The solids that a figure's parts are made of: few faces, each in a colour of its own.
#pragma once

#include "discmake/content/figures/kit/space.h"

#include <vector>

/// 0xBBGGRR, as the console has it.
constexpr u32 color(u32 red, u32 green, u32 blue) {
    return red | green << 8 | blue << 16;
}

/// Seen from outside, the corners of a quad lie left to right, top to bottom. A triangle has the first three.
struct Face {
    u32 corners;
    Point at[4];
    Point normals[4];
    u32 color;
};
using Solid = std::vector<Face>;

/// A cross-section: half as wide, and half as deep from front to back (from top to bottom in what lies).
struct Ring {
    Point at;
    float wide, deep;
    u32 color = 0; // from here to the next ring, where it differs
};

struct TubeStyle {
    u32 sides = 8; // four make a box with flat sides, all others are round
    u32 gap = 0;   // an odd number of sides left open at the front: hair, a hood
    u32 front = 0; // the colour of the side in front, where it differs: an open coat
    u32 back = 0;  // and of the sides behind. Of what lies, the belly is in front
    bool isCapped = true;
    float fringe = 0; // how far the last ring's sides hang down in points: hair, rags
};

/// A skin over cross-sections. One of size 0 is a tip.
Solid tube(const std::vector<Ring>& rings, u32 color, TubeStyle style = {});
/// Tapers from one end to the other, and bulges as flesh does. With up to five sides it is a straight spike.
Solid limb(Point from, Point to, float thickFrom, float thickTo, u32 color, u32 sides = 6);
/// `half` is from the middle to the sides.
Solid box(Point middle, Point half, u32 color);
Solid ball(Point middle, Point half, u32 color, u32 sides = 8);
/// One face that looks forwards: eyes, a badge.
Solid patch(Point middle, float halfWide, float halfHigh, u32 color);
/// Seen from both sides: wings, ears, coat tails.
Solid sheet(Point a, Point b, Point c, Point d, u32 color);

Solid moved(Solid solid, Point by);
Solid turned(Solid solid, Angles angles);
/// Makes a left arm of a right one.
Solid mirrored(Solid solid);
/// All into one. Faces at nearly the same distance are drawn over those that come after them, so what lies on
/// top comes first: eyes, then hair, then the head.
Solid joined(const std::vector<Solid>& solids);
