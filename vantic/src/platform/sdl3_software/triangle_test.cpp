// Random triangles against the plain formulas, which test every pixel of the drawing area.
#include "plain_pixels_fixture.h"
#include "triangle.h"
#include "vantic/libgpu/draw_ops.h"

#include <algorithm>
#include <gtest/gtest.h>
#include <random>
#include <vector>

using namespace software;

namespace {

/// One triangle, drawn straight from the definitions.
struct PlainTriangle : PlainPixels {
    // draw() may exchange v1 and v2, so whoever needs the corners in their given order must copy
    // them first.
    Vertex v0, v1, v2;
    bool lineMode;

    // All positions are doubled, so that a pixel's centre is a whole number.
    static s64 side(const Vertex& a, const Vertex& b, s64 x, s64 y) {
        // Twice the cross product of the edge with a doubled position, so four times the value for
        // undoubled ones. Inside a triangle of positive area all three sides are positive, and
        // together they make 4 * area.
        return 2 * ((b.x - a.x) * (y - 2 * a.y) - (x - 2 * a.x) * (b.y - a.y));
    }
    static bool inside(const Vertex& a, const Vertex& b, s64 x, s64 y) {
        const s64 value = side(a, b, x, y);
        // A sample exactly on an edge counts only if the edge runs upwards, or level and to the
        // right. With corners ordered for a positive area these are the left and top edges, so two
        // triangles that share an edge never both paint its pixels.
        return value > 0 || (value == 0 && (b.y < a.y || (b.y == a.y && b.x > a.x)));
    }

    void draw() {
        // The leftmost corner, from which polygon values are stepped. It is a copy taken before
        // the swap below, since with equal x the choice depends on the given order.
        const Vertex reference = v0.x < v1.x ? (v2.x < v0.x ? v2 : v0) : (v1.x < v2.x ? v1 : v2);
        s64 area = s64{v1.x - v0.x} * (v2.y - v0.y) - s64{v1.y - v0.y} * (v2.x - v0.x);
        // inside() needs a positive area. Exchanging two corners turns the sign and leaves v0,
        // whose colour serves flat triangles, in place.
        if (area < 0) {
            std::swap(v1, v2);
            area = -area;
        }
        // The end of the drawing area is included. A triangle without area paints nothing, which
        // also keeps the divisions by area below from meeting zero.
        for (s32 y = state.draw_area_start.y; area != 0 && y <= state.draw_area_end.y; y++) {
            for (s32 x = state.draw_area_start.x; x <= state.draw_area_end.x; x++) {
                // lineMode adds half a pixel: x = 5 becomes 10 for a polygon, its corner, and 11
                // for a line, its centre at 5.5.
                const s64 sx = 2 * x + lineMode, sy = 2 * y + lineMode;
                if (!inside(v0, v1, sx, sy) || !inside(v1, v2, sx, sy) || !inside(v2, v0, sx, sy)) {
                    continue;
                }
                const auto value = [&](u8 Vertex::*a) -> u32 {
                    const s64 a0 = v0.*a, a1 = v1.*a, a2 = v2.*a;
                    if (lineMode) {
                        // Each corner is weighted by the side opposite to it. The weights add up
                        // to 4 * area, hence the divisor; the division drops the fraction.
                        return static_cast<u32>((side(v1, v2, sx, sy) * a0 + side(v2, v0, sx, sy) * a1 +
                                                 side(v0, v1, sx, sy) * a2) /
                                                (4 * area));
                    }
                    // Steps per pixel in 1/4096, cut towards zero before they are multiplied. With
                    // corners (0,0), (10,0), (0,10) and values 0, 100, 0 the area is 100 and
                    // column is 40960, ten per pixel; at x = 3 the result is (122880 + 2048) >> 12
                    // = 30.
                    const s64 column = ((a1 - a0) * (v2.y - v0.y) + (a0 - a2) * (v1.y - v0.y)) * 4096 / area;
                    const s64 row = ((a2 - a0) * (v1.x - v0.x) + (a0 - a1) * (v2.x - v0.x)) * 4096 / area;
                    return (column * (x - reference.x) + row * (y - reference.y) + reference.*a * 4096 +
                            2048) >>
                               12 &
                           255;
                };
                const u32 colour[] = {paint.shaded ? value(&Vertex::red) : v0.red,
                                      paint.shaded ? value(&Vertex::green) : v0.green,
                                      paint.shaded ? value(&Vertex::blue) : v0.blue};
                drawPixel(x, y, colour, value(&Vertex::u), value(&Vertex::v));
            }
        }
    }
};

} // namespace

TEST(SoftwareTriangle, EqualsThePlainFormulas) {
    SoftwareRasterizer_Reset();
    std::mt19937 random(1);
    const auto below = [&](u32 limit) { return static_cast<s32>(random() % limit); };
    // Roughly a quarter of the pixels are 0, far more than chance would give.
    for (u16& pixel : vram) {
        pixel = below(4) ? static_cast<u16>(random()) : 0;
    }
    // Both pictures start equal and are never copied again, so each triangle is drawn over the
    // results of all earlier ones.
    std::vector<u16> pixels(std::begin(vram), std::end(vram));
    for (s32 i = 0; i < 3000; i++) {
        // The area lies at most at x = 962 and y = 510, and is 1 to 64 pixels wide and 1 to 32
        // high.
        state.draw_area_start = {below(900), below(480)};
        state.draw_area_end = {state.draw_area_start.x + below(64), state.draw_area_start.y + below(32)};
        state.set_mask_bit = below(8) == 0;
        state.preserve_masked = below(8) == 0;
        Software_SetTextureWindow(below(4) ? 0 : below(32), below(4) ? 0 : below(32), below(32), below(32));

        // Small triangles have many pixels on their edges; large ones reach far outside.
        const s32 reach = below(4) ? 40 : 2047;
        // With a reach of 40, x falls between 20 left and 59 right of the area's start, so the
        // small triangles mostly touch the area.
        const auto corner = [&]() -> Vertex {
            return {state.draw_area_start.x + below(reach * 2) - reach + 20,
                    state.draw_area_start.y + below(reach * 2) - reach + 10,
                    static_cast<u8>(random()),
                    static_cast<u8>(random()),
                    static_cast<u8>(random()),
                    static_cast<u8>(random()),
                    static_cast<u8>(random())};
        };
        PlainTriangle plain = {{{}, pixels}, corner(), corner(), corner(), below(4) == 0};
        Paint& paint = plain.paint;
        paint.textured = !plain.lineMode && below(3);
        paint.raw = paint.textured && below(3) == 0;
        paint.semi = below(2);
        paint.shaded = below(2);
        // Dithering is tried only where the colour is not raw and comes from shading, a texture or
        // a line.
        paint.dithered = below(2) && !paint.raw && (paint.shaded || paint.textured || plain.lineMode);
        paint.texturePage = random() & 0x1FF;
        const u32 areaX = static_cast<u32>(state.draw_area_start.x),
                  areaY = static_cast<u32>(state.draw_area_start.y);
        // A triangle may paint over its own palette.
        paint.clut = below(4) ? random() & 0xFFFF : (areaY + random() % 32) << 6 | areaX / 16;
        paint.colour = below(2) ? 0x808080 : random() & 0xFFFFFF;
        // Flat triangles carry the paint's colour in all corners, red in the lowest byte: 0x112233
        // gives red 0x33, green 0x22 and blue 0x11.
        if (!paint.shaded) {
            for (Vertex* vertex : {&plain.v0, &plain.v1, &plain.v2}) {
                vertex->red = static_cast<u8>(paint.colour);
                vertex->green = static_cast<u8>(paint.colour >> 8);
                vertex->blue = static_cast<u8>(paint.colour >> 16);
            }
        }

        // Taken before draw(), which may exchange two corners; the rasterizer has to get them as
        // they were given.
        const PlainTriangle given = plain;
        plain.draw();
        RasterTriangle(given.v0, given.v1, given.v2, Brush(paint), given.lineMode);
        // Compares the whole video memory, so that a pixel painted outside the drawing area fails
        // as well. The test stops at the first difference, because that pixel would stay different
        // for the triangles that follow.
        const auto [expected, actual] = std::ranges::mismatch(pixels, vram);
        ASSERT_EQ(expected, pixels.end())
            << "triangle " << i << " at " << (actual - vram) % VRAM_WIDTH << ", "
            << (actual - vram) / VRAM_WIDTH << ": " << *actual << " instead of " << *expected << ", page "
            << paint.texturePage << ", line " << given.lineMode << ", shaded " << paint.shaded
            << ", textured " << paint.textured;
    }
    SoftwareRasterizer_Reset();
}
