// How surfaces look: patterns painted by rules, in units of the world, so that a tile has the same size in
// every room and in every picture.
#pragma once

#include "discmake/content/figures/kit/shapes.h"

/// Red, green and blue as light: 1 is white in full light.
using Light = Point;
constexpr Light operator*(Light a, Light b) {
    return {a.x * b.x, a.y * b.y, a.z * b.z};
}
/// The light of a colour as the console has it.
Light lightOf(u32 color);

enum class Pattern : u8 {
    PLAIN,   // plaster, paint, metal: a little uneven
    TILES,   // of stone, with narrow joints
    CHEQUER, // tiles in both colours
    MARBLE,  // slabs with veins of the other colour
    PLANKS,
    BRICKS,
    PANELS,  // wainscot: a raised field in a frame
    CARPET,  // with a border in the other colour along its edges
    DAMASK,  // wallpaper
    GRATING, // metal with slots
    LEAVES,  // a hedge, the crown of a tree
    WATER,
    MIRROR, // the room in the colour of the glass, as clear as `gloss` tells
    SAND,
    ROCK,     // in layers, the same at the same height everywhere
    PAINTING, // a landscape in the first colour under a sky in the other
    CITY,     // a window, or the sky above a place without ceiling: the city by night
    GLOW,     // shines by itself and throws no shadow
};

struct Finish {
    Pattern pattern = Pattern::PLAIN;
    u32 color = ::color(160, 160, 160);
    u32 other = ::color(60, 60, 60);
    float size = 600; // of a tile, a brick, a panel
    float gloss = 0;  // how much it mirrors, up to 1
};

/// Where on a surface a ray ends.
struct SurfacePoint {
    float u, v;         // from the surface's middle, v downwards
    float halfU, halfV; // of the whole surface
    float pixel;        // how many units one pixel covers there
    Point at, way, normal;
};

/// What the surface throws back of white light, or what it sends out by itself.
Light finishColor(const Finish& finish, const SurfacePoint& point);
constexpr bool finishShines(const Finish& finish) {
    return finish.pattern == Pattern::GLOW || finish.pattern == Pattern::CITY;
}
/// Tilts the normal of what isn't flat.
Point finishNormal(const Finish& finish, const SurfacePoint& point);
/// What lies beyond all solids.
enum class Sky : u8 {
    NONE,
    CITY, // by night, and what is above it
    // The desert and its hills, as seen from somewhere high
    DESERT_DAY,
    DESERT_DUSK, // the sun is low in the south-west
    DESERT_NIGHT,
};
Light skyLight(Sky sky, Point way);
