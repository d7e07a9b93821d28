/*
 * Paints solids and posed figures into a depth buffer and turns that into 15-bit pixels. Both
 * add() calls end in addTurned(), where cornerOf() lights and projects the corners and fill()
 * writes triangles into mDepths and mColors, which share one index a sample. The smaller depth
 * wins, so the order of the solids matters only where depths are equal. pixels() just reads the
 * buffers: call it once all is added, and as often as needed.
 */
#include "discmake/content/figures/kit/figure_film.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace {

/// Two samples a pixel, across and down.
constexpr s32 FINE = 2, WIDTH = 320, HEIGHT = 240, ACROSS = WIDTH * FINE, DOWN = HEIGHT * FINE;
// A triangle with a corner nearer than NEAREST is left out whole, as nothing is cut at the screen.
// NOTHING marks a sample that no triangle has reached.
constexpr float NEAREST = 80, NOTHING = std::numeric_limits<float>::max();

FilmColor _tinted(FilmColor a, FilmColor b) {
    return {a.x * b.x, a.y * b.y, a.z * b.z};
}
FilmColor _colorOf(u32 color) {
    const auto level = [color](u32 shift) { return static_cast<float>(color >> shift & 255) / 255; };
    return {level(0), level(8), level(16)};
}
u16 _pixel(FilmColor color) {
    // Light may exceed 1 until here. Rounds to the nearest of 32 steps: 0.5 gives 16, and 1 gives
    // 31.5, cut to 31.
    const auto bits = [](float level) { return static_cast<u32>(std::clamp(level, 0.0f, 1.0f) * 31 + 0.5f); };
    return static_cast<u16>(bits(color.x) | bits(color.y) << 5 | bits(color.z) << 10);
}

} // namespace

// The pitch applies first and the yaw after it, so that looking up doesn't tilt the horizon. mTurn
// leads from the camera's axes to the world's.
FigureFilm::FigureFilm(const FilmEye& eye, const FilmLight& light)
    : mEye(eye), mLight(light), mTurn(turnOf({0, eye.yaw, 0}) * turnOf({eye.pitch, 0, 0})),
      mDepths(ACROSS * DOWN, NOTHING), mColors(ACROSS * DOWN) {
    mLight.sun = unit(light.sun);
}

void FigureFilm::add(const Solid& solid, const FilmPlace& place) {
    addTurned(solid, turnOf({0, place.yaw, 0}), place.at, place);
}

void FigureFilm::add(const Figure& figure, const Posture& posture, const FilmPlace& place) {
    const Turn whole = turnOf({0, place.yaw, 0});
    const u32 body = bodyPart(figure);
    std::vector<Turn> turns;
    std::vector<Point> places;
    for (u32 part = 0; part != figure.size(); part++) {
        const FigurePart& own = figure[part];
        const Point at = (part == body ? posture.body : own.at) * place.scale;
        const bool isRoot = own.parent == part;
        // A part must come after its parent in the figure, as the parent's entry is read here. The
        // part's own turn moves what hangs from it, but not its own place.
        const Turn from = isRoot ? whole : turns[own.parent];
        turns.push_back(from * posture.turns[part]);
        places.push_back((isRoot ? place.at : places[own.parent]) + from * at);
        addTurned(own.solid, turns[part], places[part], place);
    }
}

void FigureFilm::addTurned(const Solid& solid, const Turn& turn, Point at, const FilmPlace& place) {
    for (const Face& face : solid) {
        const Corner a = cornerOf(face, 0, turn, at, place), b = cornerOf(face, 1, turn, at, place),
                     c = cornerOf(face, 2, turn, at, place);
        fill(a, b, c);
        if (face.corners == 4) {
            // Corners 1 and 2 are the ends of the diagonal that both triangles share. This one
            // runs the other way round, which fill() takes as well.
            fill(b, c, cornerOf(face, 3, turn, at, place));
        }
    }
}

FigureFilm::Corner FigureFilm::cornerOf(const Face& face, u32 number, const Turn& turn, Point at,
                                        const FilmPlace& place) const {
    const Point there = at + turn * (face.at[number] * place.scale) - mEye.from;
    const Point seen = mTurn.inverse() * there;
    Point normal = unit(turn * face.normals[number]);
    const float facing = dot(normal, unit(there));
    if (facing > 0) { // thin things are seen from both sides
        normal = normal * -1;
    }
    // The edge is brightest where a surface is seen from its side with the sun beyond it: a facing
    // of 0 gives 1, and 0.5 gives 0.125.
    const float lit = std::max(dot(normal, mLight.sun), 0.0f),
                before = std::max(dot(unit(there), mLight.sun), 0.0f),
                edge = std::pow(1 - std::abs(facing), 3.0f) * before;
    const FilmColor light = mLight.shade + mLight.bright * lit + FilmColor{1, 1, 1} * place.glow;
    // With zoom 220, a point 100 to the right at depth 1000 lands 2 * 220 * 100 / 1000 = 44
    // samples right of the middle. The floor of 1 avoids dividing by zero; fill() drops such
    // corners by their depth.
    return {.x = ACROSS / 2 + FINE * mEye.zoom * seen.x / std::max(seen.z, 1.0f),
            .y = DOWN / 2 + FINE * mEye.zoom * seen.y / std::max(seen.z, 1.0f),
            .depth = seen.z,
            .color = _tinted(_colorOf(face.color), light) + mLight.edge * edge};
}

void FigureFilm::fill(const Corner& a, const Corner& b, const Corner& c) {
    const float area = (b.x - a.x) * (c.y - a.y) - (c.x - a.x) * (b.y - a.y),
                side = std::copysign(1.0f, area);
    if (std::min({a.depth, b.depth, c.depth}) < NEAREST || std::abs(area) < 1e-4f) {
        return;
    }
    const auto from = [](float low, s32 most) {
        return std::clamp(static_cast<s32>(std::floor(low)), 0, most);
    };
    // Right and low are exclusive. A triangle wholly off the screen gets an empty range.
    const s32 left = from(std::min({a.x, b.x, c.x}), ACROSS),
              right = from(std::max({a.x, b.x, c.x}) + 1, ACROSS),
              top = from(std::min({a.y, b.y, c.y}), DOWN), low = from(std::max({a.y, b.y, c.y}) + 1, DOWN);
    for (s32 y = top; y < low; y++) {
        for (s32 x = left; x < right; x++) {
            const float px = static_cast<float>(x) + 0.5f, py = static_cast<float>(y) + 0.5f;
            // Shares of b and c, still times the area. For corners (0, 0), (4, 0), (0, 4) and the
            // centre (1.5, 1.5) both are 6 of 16, so a keeps 0.25.
            const float nearB = (px - a.x) * (c.y - a.y) - (c.x - a.x) * (py - a.y),
                        nearC = (b.x - a.x) * (py - a.y) - (px - a.x) * (b.y - a.y);
            if (nearB * side < 0 || nearC * side < 0) { // as most are
                continue;
            }
            const float ofB = nearB / area, ofC = nearC / area, ofA = 1 - ofB - ofC;
            if (ofA < 0) {
                continue;
            }
            // On the screen 1 / depth runs evenly, not depth: halfway between 100 and 300 it is
            // 150.
            const float depth = 1 / (ofA / a.depth + ofB / b.depth + ofC / c.depth);
            const size_t sample = static_cast<size_t>(y * ACROSS + x);
            if (depth < mDepths[sample]) {
                mDepths[sample] = depth;
                mColors[sample] = a.color * ofA + b.color * ofB + c.color * ofC;
            }
        }
    }
}

std::vector<u16> FigureFilm::pixels(const std::function<FilmColor(Point way)>& behind) const {
    std::vector<u16> pixels;
    pixels.reserve(WIDTH * HEIGHT);
    for (s32 y = 0; y != HEIGHT; y++) {
        for (s32 x = 0; x != WIDTH; x++) {
            FilmColor sum;
            s32 open = 0;
            for (s32 i = 0; i != FINE * FINE; i++) {
                const size_t sample =
                    static_cast<size_t>((y * FINE + i / FINE) * ACROSS + x * FINE + i % FINE);
                const bool isOpen = mDepths[sample] == NOTHING;
                open += isOpen;
                sum = isOpen ? sum : sum + mColors[sample];
            }
            if (open) {
                // In whole pixels, not samples, so the zoom goes without FINE.
                const Point way = {static_cast<float>(x - WIDTH / 2) + 0.5f,
                                   static_cast<float>(y - HEIGHT / 2) + 0.5f, mEye.zoom};
                // Asked once a pixel, and weighted by its open samples: one open of four gives a
                // quarter.
                sum = sum + behind(mTurn * unit(way)) * static_cast<float>(open);
            }
            pixels.push_back(_pixel(sum * (1.0f / (FINE * FINE))));
        }
    }
    return pixels;
}
