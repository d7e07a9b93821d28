// What a primitive is painted with: its texture, colours, dithering and blending, chosen once for all its
// pixels.
#pragma once

#include "vantic/types.h"

#include <span>

namespace software {

/// Colours and texture coordinates with 12 fractional bits. They wrap: only the lowest 8 whole bits count.
struct Attributes {
    u32 red, green, blue, u, v;
};

/// Attributes all over a primitive: those of video memory's first pixel, and what a column and a row add.
struct Gradient {
    Attributes origin, column, row;

    Attributes at(s32 x, s32 y) const {
        const auto value = [&](u32 Attributes::*a) {
            return origin.*a + column.*a * static_cast<u32>(x) + row.*a * static_cast<u32>(y);
        };
        return {value(&Attributes::red), value(&Attributes::green), value(&Attributes::blue),
                value(&Attributes::u), value(&Attributes::v)};
    }
};

/// The columns of a row to paint, `end` exclusive, which must lie in video memory.
struct Span {
    s32 from, end;
};

/// What a drawing command says about its pixels.
struct Paint {
    bool textured, raw, semi, shaded, dithered;
    u32 texturePage; // as in DrawState::cur_tpage: its blend mode counts without a texture too
    u32 clut;
    u32 colour; // of all pixels, unless shaded
};

struct Brush {
    /// Takes the texture window and the mask flags from the drawing state.
    explicit Brush(const Paint& paint);

    /// Paints rows from the line `top` down.
    void fill(s32 top, std::span<const Span> rows, const Gradient& gradient) const;
    void fillPixel(s32 x, s32 y, const Attributes& attributes) const {
        const Span pixel = {x, x + 1};
        fillTexelByTexel(*this, y, {&pixel, 1}, {attributes, {}, {}});
    }

    using FillRows = void(const Brush&, s32 top, std::span<const Span> rows, const Gradient& gradient);
    FillRows* fillRows;         // tints the palette first
    FillRows* fillTexelByTexel; // for a pixel or two, or a palette that changes meanwhile
    bool textured, shaded;
    u32 pageX, pageY;
    u32 clutX, clutY;
    u32 andX, andY, orX, orY; // the texture window
    u32 setMask;              // added to each pixel
    u32 preserved;            // pixels with this bit keep their value
};

} // namespace software
