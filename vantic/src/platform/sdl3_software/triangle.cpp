// Triangles, exactly as the console draws them: a pixel belongs to one when its sample point lies inside, or
// on a left or top edge.
#include "triangle.h"

#include "platform/sdl3_software/software_state.h"

#include <algorithm>
#include <utility>

using namespace software;

namespace {

/// Where an edge crosses the rows, with 32 fractional bits.
class Edge {
public:
    Edge(const Vertex& from, const Vertex& to, bool lineMode)
        : step_(to.y == from.y ? 0 : static_cast<s64>((to.x - from.x) * 0x1p32 / (to.y - from.y))),
          start_((s64{from.x} << 32) - step_ * from.y + ROUND_UP) {
        if (lineMode) {
            start_ += step_ / 2 - (s64{1} << 31);
        }
    }

    /// The first column whose sample point lies on the edge or to its right.
    s32 column(s32 y) const { return static_cast<s32>((start_ + step_ * y) >> 32); }

private:
    // Crossings are multiples of 1 / (2 * height), so they stay 2^-13 at least apart from whole columns,
    // while the steps' error adds up to less than 2^-19. Half the gap is taken off here.
    static constexpr s64 ROUND_UP = (s64{1} << 32) - (s64{1} << 18);

    s64 step_;
    s64 start_;
};

/// The corners in the order in which the area is positive.
struct Corners {
    const Vertex *v0, *v1, *v2;
    s32 area; // twice the triangle's
};

/// A polygon's attributes: planes through one of its corners.
Gradient _planes(const Corners& corners, const Vertex& reference, const Brush& brush) {
    const Vertex &v0 = *corners.v0, &v1 = *corners.v1, &v2 = *corners.v2;
    const s32 x1 = v1.x - v0.x, y1 = v1.y - v0.y, x2 = v2.x - v0.x, y2 = v2.y - v0.y;
    // Cut towards zero, as the console does it: for dividends below 2^53 a quotient of doubles never reaches
    // the next whole number.
    const auto quotient = [area = corners.area](s32 dividend) {
        return static_cast<u32>(static_cast<s64>(dividend * 4096.0 / area));
    };
    Gradient planes{};
    const auto set = [&](u32 Attributes::*attribute, u8 Vertex::*value, bool varies) {
        u32 &column = planes.column.*attribute, &row = planes.row.*attribute;
        if (varies) {
            const s32 a = v1.*value - v0.*value, b = v2.*value - v0.*value;
            column = quotient(a * y2 - b * y1);
            row = quotient(b * x1 - a * x2);
        }
        planes.origin.*attribute = reference.*value * 4096 + 2048 - column * static_cast<u32>(reference.x) -
                                   row * static_cast<u32>(reference.y);
    };
    set(&Attributes::red, &Vertex::red, brush.shaded);
    set(&Attributes::green, &Vertex::green, brush.shaded);
    set(&Attributes::blue, &Vertex::blue, brush.shaded);
    set(&Attributes::u, &Vertex::u, brush.textured);
    set(&Attributes::v, &Vertex::v, brush.textured);
    return planes;
}

/// The area between an edge and a pixel's centre, four times that triangle's.
s64 _weight(const Vertex& a, const Vertex& b, s32 x, s32 y) {
    return (b.x - a.x) * (2 * (y - a.y) + 1) - (2 * (x - a.x) + 1) * (b.y - a.y);
}

/// A shaded line's colours: those of the corners, weighted by the areas opposite them.
Attributes _weighted(const Corners& c, s32 x, s32 y) {
    const s64 w0 = _weight(*c.v1, *c.v2, x, y);
    const s64 w1 = _weight(*c.v2, *c.v0, x, y);
    const s64 w2 = _weight(*c.v0, *c.v1, x, y);
    const auto mean = [&](u8 Vertex::*colour) {
        return static_cast<u32>((w0 * c.v0->*colour + w1 * c.v1->*colour + w2 * c.v2->*colour) /
                                (w0 + w1 + w2))
               << 12;
    };
    return {mean(&Vertex::red), mean(&Vertex::green), mean(&Vertex::blue), 0, 0};
}

const Vertex& _leftmost(const Vertex& v0, const Vertex& v1, const Vertex& v2) {
    if (v0.x < v1.x) {
        return v2.x < v0.x ? v2 : v0;
    }
    return v1.x < v2.x ? v1 : v2;
}

} // namespace

void software::RasterTriangle(const Vertex& v0, const Vertex& v1, const Vertex& v2, const Brush& brush,
                              bool lineMode) {
    const s32 top = std::max({std::min({v0.y, v1.y, v2.y}), state.draw_area_start.y, 0});
    const s32 bottom = std::min({std::max({v0.y, v1.y, v2.y}) - 1, state.draw_area_end.y, VRAM_HEIGHT - 1});
    const s32 left = std::max({std::min({v0.x, v1.x, v2.x}), state.draw_area_start.x, 0});
    const s32 right = std::min({std::max({v0.x, v1.x, v2.x}), state.draw_area_end.x, VRAM_WIDTH - 1});
    Corners corners = {&v0, &v1, &v2, (v1.x - v0.x) * (v2.y - v0.y) - (v1.y - v0.y) * (v2.x - v0.x)};
    if (top > bottom || left > right || corners.area == 0) {
        return;
    }
    if (corners.area < 0) {
        std::swap(corners.v1, corners.v2);
        corners.area = -corners.area;
    }

    // One edge spans all rows; the two others meet at the middle corner's.
    const Vertex* sorted[] = {&v0, &v1, &v2};
    std::ranges::sort(sorted, {}, &Vertex::y);
    const auto& [first, middle, last] = sorted;
    const Edge whole(*first, *last, lineMode);
    const Edge upper(*first, *middle, lineMode);
    const Edge lower(*middle, *last, lineMode);
    const bool wholeIsLeft =
        (middle->x - first->x) * (last->y - first->y) > (middle->y - first->y) * (last->x - first->x);

    Span rows[VRAM_HEIGHT];
    for (s32 y = top; y <= bottom; y++) {
        const Edge& part = y < middle->y ? upper : lower;
        rows[y - top] = {std::max((wholeIsLeft ? whole : part).column(y), left),
                         std::min((wholeIsLeft ? part : whole).column(y), right + 1)};
    }
    if (lineMode && brush.shaded) {
        for (s32 y = top; y <= bottom; y++) {
            for (s32 x = rows[y - top].from; x < rows[y - top].end; x++) {
                brush.fillPixel(x, y, _weighted(corners, x, y));
            }
        }
        return;
    }
    // Among equals, which corner the planes pass through depends on the order that the caller gave.
    brush.fill(top, {rows, static_cast<size_t>(bottom - top + 1)},
               _planes(corners, _leftmost(v0, v1, v2), brush));
}
