// Reads the drawing commands: polygons, lines and rectangles.
#include "platform/sdl3_software/software_state.h"
#include "triangle.h"
#include "vantic/libgpu/draw_ops.h"
#include "vantic/log.h"
#include "vantic/video.h"

#include <algorithm>

using namespace software;

namespace {

// Turns command words into painted pixels and tells the caller how many words to step over. The
// top three bits of the first word choose the reader, which works out the command's length and
// compares it with the words left before reading further. It then completes a Paint, builds one
// Brush from it and hands over the shape: polygons and lines as triangles, rectangles as rows or
// single pixels. Positions get the grid's scale and the drawing offset on the way, from the shared
// drawing state.
constexpr u32 SHADED = 1 << 28;
constexpr u32 QUAD = 1 << 27; // of lines: more than one
// For lines this bit counts points instead: a polyline has four with it and three without.
constexpr u32 TEXTURED = 1 << 26;
constexpr u32 SEMI = 1 << 25;
constexpr u32 RAW = 1 << 24;

/// Columns by the horizontal grid, within what the triangles' 32-bit sums can take.
s32 _toGrid(s32 columns) {
    if (state.grid_source == state.grid_target) {
        return columns;
    }
    // The product needs 64 bits, and the division cuts towards zero: from grid 3 to 4, 10 columns
    // become 13 and -10 become -13.
    return static_cast<s32>(
        std::clamp<s64>(s64{columns} * state.grid_target / state.grid_source, -0x4000, 0x4000));
}

// The offset is added after scaling, so it counts target columns already. Lines are not scaled.
Point _position(u64 word) {
    return {_toGrid(commandCoordinate(static_cast<u32>(word))) + state.draw_offset.x,
            commandCoordinate(static_cast<u32>(word >> 16)) + state.draw_offset.y};
}

void _setPosition(Vertex& vertex, Point position) {
    vertex.x = position.x;
    vertex.y = position.y;
}

void _setColour(Vertex& vertex, u64 word) {
    vertex.red = static_cast<u8>(word);
    vertex.green = static_cast<u8>(word >> 8);
    vertex.blue = static_cast<u8>(word >> 16);
}

void _setTexel(Vertex& vertex, u64 word) {
    vertex.u = static_cast<u8>(word);
    vertex.v = static_cast<u8>(word >> 8);
}

// Leaves `clut` and `dithered` at zero, for the callers to set before they build the brush.
Paint _paint(u32 command) {
    const bool textured = command & TEXTURED;
    return {.textured = textured,
            .raw = textured && command & RAW,
            .semi = (command & SEMI) != 0,
            .shaded = (command & SHADED) != 0,
            .texturePage = state.cur_tpage,
            .colour = command & 0xFFFFFF};
}

bool _isDithering() {
    return state.dither_enabled && Vantic_VideoGetDitheringMode() != 1;
}

// Every function below gives how many words its command took: all that are left when it was cut short.

s32 _polygon(const u64* words, s32 remaining) {
    const u32 command = static_cast<u32>(words[0]);
    const s32 corners = command & QUAD ? 4 : 3;
    Paint paint = _paint(command);
    // The first corner's colour sits in the command word, so a shaded, textured quad takes 1 + 4 *
    // 2 + 3 = 12 words and a flat triangle 4.
    const s32 length = 1 + corners * (paint.textured ? 2 : 1) + (paint.shaded ? corners - 1 : 0);
    if (remaining < length) {
        return remaining;
    }

    Vertex vertices[4] = {};
    u32 textureWords[4] = {};
    u64 colour = command;
    const u64* next = words + 1;
    for (s32 i = 0; i < corners; i++) {
        // A corner's words come as colour, position, texture. Without shading the command's colour
        // stays for all corners.
        if (paint.shaded && i > 0) {
            colour = *next++;
        }
        _setColour(vertices[i], colour);
        _setPosition(vertices[i], _position(*next++));
        if (paint.textured) {
            textureWords[i] = static_cast<u32>(*next);
            _setTexel(vertices[i], *next++);
        }
    }
    if (paint.textured) {
        // The upper halves of the first two texture words hold palette and page; those of later
        // corners are ignored. The page replaces the state's for this polygon only.
        paint.clut = textureWords[0] >> 16;
        paint.texturePage = textureWords[1] >> 16 & 0x1FF;
    }
    paint.dithered = (paint.shaded || paint.textured) && _isDithering();

    const Brush brush(paint);
    RasterTriangle(vertices[0], vertices[1], vertices[2], brush, false);
    if (corners == 4) {
        // Shares the edge between corners 1 and 2 with the first triangle. The order of the
        // arguments matters: among equally leftmost corners it decides which one the attributes
        // start from.
        RasterTriangle(vertices[1], vertices[3], vertices[2], brush, false);
    }
    return length;
}

/// A line is a strip one pixel wide that covers the pixel at its end too.
void _segment(const Vertex& start, const Vertex& end, const Brush& brush) {
    const s32 dx = end.x - start.x, dy = end.y - start.y;
    const bool steep = std::abs(dx) < std::abs(dy);
    Vertex corners[4] = {start, end, end, start};
    // A single point becomes a square of one pixel, in the start's colour at all four corners.
    if (dx == 0 && dy == 0) {
        corners[1] = corners[2] = start;
    }
    // Moves the far end one pixel on along the longer axis, then one side a pixel across. From (0,
    // 0) to (3, 0) the corners become (0, 0), (4, 0), (4, 1) and (0, 1), which cover four pixels.
    const s32 forward = (steep ? dy : dx) < 0 ? -1 : 1;
    for (s32 i : {1, 2}) {
        (steep ? corners[i].y : corners[i].x) += forward;
    }
    for (s32 i : {2, 3}) {
        (steep ? corners[i].x : corners[i].y) += 1;
    }
    RasterTriangle(corners[0], corners[1], corners[2], brush, true);
    RasterTriangle(corners[0], corners[2], corners[3], brush, true);
}

s32 _line(const u64* words, s32 remaining) {
    const u32 command = static_cast<u32>(words[0]);
    const bool polyline = command & QUAD;
    const s32 points = polyline ? (command & TEXTURED ? 4 : 3) : 2;
    Paint paint = _paint(command);
    // The texture bit was part of the point count, so what _paint made of it must go before the
    // brush is built.
    paint.textured = paint.raw = false;
    const s32 length = points * (paint.shaded ? 2 : 1) + (paint.shaded ? 0 : 1);
    if (remaining < length) {
        return remaining;
    }

    paint.dithered = _isDithering();
    const Brush brush(paint);
    Vertex previous = {}, point = {};
    _setColour(point, command);
    const u64* next = words + 1;
    for (s32 i = 0; i < points; i++) {
        if (paint.shaded && i > 0) {
            _setColour(point, *next++);
        }
        _setPosition(point, _position(*next++));
        if (i > 0) {
            _segment(previous, point, brush);
        }
        previous = point;
    }
    // The word that ends a polyline is not looked at.
    return std::min(length + polyline, remaining);
}

s32 _rectangle(const u64* words, s32 remaining) {
    const u32 command = static_cast<u32>(words[0]);
    Paint paint = _paint(command);
    paint.shaded = false;
    // These two bits are the ones that mean shading and quad elsewhere, hence the cleared `shaded`
    // above. Zero stands for a size given in the last word.
    const u32 fixedSize = command >> 27 & 3;
    const s32 length = 2 + paint.textured + (fixedSize == 0);
    if (remaining < length) {
        return remaining;
    }

    constexpr s32 SIZES[] = {0, 1, 8, 16};
    s32 width = SIZES[fixedSize], height = SIZES[fixedSize];
    if (fixedSize == 0) {
        width = static_cast<s16>(words[length - 1]);
        height = static_cast<s16>(words[length - 1] >> 16);
    }
    Vertex texel = {};
    if (paint.textured) {
        _setTexel(texel, words[2]);
        paint.clut = words[2] >> 16 & 0xFFFF;
    }

    const Brush brush(paint);
    const Point position = _position(words[1]);
    const s32 columns = _toGrid(width);
    const s32 left = std::max({position.x, state.draw_area_start.x, 0});
    const s32 top = std::max({position.y, state.draw_area_start.y, 0});
    const s32 end = std::min({position.x + columns, state.draw_area_end.x + 1, VRAM_WIDTH});
    const s32 bottom = std::min({position.y + height, state.draw_area_end.y + 1, VRAM_HEIGHT});
    // Set back to video memory's first pixel: with u = 10 at column 100 the origin is -90, which
    // wraps and comes back to 10 at column 100.
    const Gradient gradient = {.origin = {(command & 255) << 12, (command >> 8 & 255) << 12,
                                          (command >> 16 & 255) << 12,
                                          static_cast<u32>(texel.u - position.x) << 12,
                                          static_cast<u32>(texel.v - position.y) << 12},
                               .column = {.u = 1 << 12},
                               .row = {.v = 1 << 12}};
    // Only an unscaled width moves one texel per column, as the gradient does. Clipping keeps the
    // rows within the array.
    if (columns == width && left < end && top < bottom) {
        Span rows[VRAM_HEIGHT];
        std::fill_n(rows, bottom - top, Span{left, end});
        brush.fill(top, {rows, static_cast<size_t>(bottom - top)}, gradient);
        return length;
    }
    for (s32 y = top; y < bottom; y++) {
        for (s32 x = left; x < end; x++) {
            Attributes scaled = gradient.at(x, y);
            // Each column looks up its own texel: 16 texels over 21 columns give 0, 0, 1, 2, 3 and
            // so on. No column is visited when `columns` is zero, so the division never sees that.
            scaled.u = (texel.u + static_cast<u32>((x - position.x) * width / columns)) << 12;
            brush.fillPixel(x, y, scaled);
        }
    }
    return length;
}

} // namespace

s32 Software_PushPrim(const u64* words, s32 remaining) {
    const u32 command = static_cast<u32>(words[0]);
    switch (command >> 29) {
    case 1:
        return _polygon(words, remaining);
    case 2:
        return _line(words, remaining);
    case 3:
        return _rectangle(words, remaining);
    default:
        LOG(VANTIC_WARN, "unsupported GP0 primitive %02x", command >> 24);
        // One word is taken, so the caller still moves forward.
        return 1;
    }
}
