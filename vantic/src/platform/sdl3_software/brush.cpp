// Paints pixels. Each way of painting is a loop of its own, made from one template, so that no pixel
// asks what kind of primitive it belongs to.
#include "brush.h"

#include "state.h"

#include <algorithm>
#include <array>
#include <utility>

using namespace software;

namespace {

enum class Texture : u32 { BITS_4, BITS_8, BITS_15, NONE };
enum class Tint : u32 { RAW, FLAT, SHADED };
enum class Blend : u32 { AVERAGE, ADD, SUBTRACT, ADD_QUARTER, NONE };

/// Added to the 8-bit channels; rows by y, columns by x.
constexpr s8 dither[4][4] = {{-4, 0, -3, 1}, {2, -2, 3, -1}, {-3, 1, -4, 0}, {3, -1, 2, -2}};

constexpr u32 _join(u32 red, u32 green, u32 blue) {
    return red | green << 5 | blue << 10;
}

/// 8-bit channels as 5 bits. Products of texel and colour may lie above 255, dithering adds up to 4 either
/// way.
constexpr s32 DITHER_REACH = 4;
constexpr auto _gReduced = [] {
    std::array<u8, 512> table{};
    for (s32 i = 0; i < 512; i++) {
        table[i] = static_cast<u8>(std::clamp(i - DITHER_REACH, 0, 255) >> 3);
    }
    return table;
}();

template <bool DITHERED> u32 _reduce(u32 channel, s32 offset) {
    return DITHERED ? _gReduced[channel + static_cast<u32>(offset)] : channel >> 3;
}

/// 8-bit channels, neutral at 128 for texels.
struct Colour {
    u32 red, green, blue;
};

constexpr Colour _colour(const Attributes& at) {
    return {at.red >> 12 & 255, at.green >> 12 & 255, at.blue >> 12 & 255};
}

/// A texel times a colour. What is still to be dithered keeps three products of 10 bits, with the mask bit
/// above them.
template <bool DITHERED> u32 _tint(u32 texel, Colour colour) {
    const u32 red = (texel & 31) * colour.red, green = (texel >> 5 & 31) * colour.green,
              blue = (texel >> 10 & 31) * colour.blue, mask = texel & MASK_BIT;
    if constexpr (DITHERED) {
        return red >> 4 | green >> 4 << 10 | blue >> 4 << 20 | mask << 15;
    } else {
        return _join(std::min(red >> 7, 31u), std::min(green >> 7, 31u), std::min(blue >> 7, 31u)) | mask;
    }
}

/// A tinted texel's pixel.
template <bool DITHERED> u32 _finish(u32 tinted, s32 offset) {
    if constexpr (DITHERED) {
        const u32 products = tinted + static_cast<u32>(offset) * 0x00100401;
        return _join(_gReduced[products & 511], _gReduced[products >> 10 & 511],
                     _gReduced[products >> 20 & 511]) |
               (tinted >> 15 & MASK_BIT);
    } else {
        return tinted & 0xFFFF;
    }
}

// Blending works on all three channels at once. They stand apart, red at bit 0, blue at 10 and green at 21,
// so that each has a free bit above it for its carry.
constexpr u32 CHANNELS = 0x03E07C1F;
constexpr u32 CARRIES = 0x04008020;
constexpr u32 QUARTERS = 0x00E01C07;

constexpr u32 _spread(u32 colour) {
    return (colour | colour << 16) & CHANNELS;
}

constexpr u32 _addSaturated(u32 a, u32 b) {
    const u32 sum = a + b, carries = sum & CARRIES;
    return (sum | (carries - (carries >> 5))) & CHANNELS;
}

constexpr u32 _subtractSaturated(u32 a, u32 b) {
    const u32 difference = (a | CARRIES) - b, positive = difference & CARRIES;
    return difference & (positive - (positive >> 5));
}

template <Blend BLEND> u32 _blend(u32 there, u32 colour) {
    const u32 a = _spread(there), b = _spread(colour);
    u32 result;
    if constexpr (BLEND == Blend::AVERAGE) {
        result = (a + b) >> 1 & CHANNELS;
    } else if constexpr (BLEND == Blend::ADD) {
        result = _addSaturated(a, b);
    } else if constexpr (BLEND == Blend::SUBTRACT) {
        result = _subtractSaturated(a, b);
    } else {
        result = _addSaturated(a, b >> 2 & QUARTERS);
    }
    return ((result | result >> 16) & 0x7FFF) | (colour & MASK_BIT);
}

/// What the texture holds at (u, v): a colour, or the number of one in the palette.
template <Texture TEXTURE> [[gnu::always_inline]] inline u32 _texel(const Brush& brush, u32 u, u32 v) {
    u = (u & brush.andX) | brush.orX;
    v = (v & brush.andY) | brush.orY;
    const u16* row = vramRow(static_cast<s32>(brush.pageY + v));
    if constexpr (TEXTURE == Texture::BITS_4) {
        return row[brush.pageX + (u >> 2)] >> (u & 3) * 4 & 15;
    } else if constexpr (TEXTURE == Texture::BITS_8) {
        return row[(brush.pageX + (u >> 1)) % VRAM_WIDTH] >> (u & 1) * 8 & 255;
    } else {
        return row[(brush.pageX + u) % VRAM_WIDTH];
    }
}

/// Marks a palette's tinted colours: one that became black is still no transparent one.
constexpr u32 OPAQUE = 1u << 31;

template <Texture TEXTURE, Tint TINT, bool DITHERED, Blend BLEND>
void _fillRows(const Brush& source, s32 y, std::span<const Span> rows, const Gradient& gradient) {
    const Brush brush = source; // pixels can't alias a copy
    const u16* const clut = vramRow(static_cast<s32>(brush.clutY));
    const Attributes step = gradient.column;

    // A short palette is tinted once, not texel by texel.
    constexpr bool TINTS_PALETTE = TEXTURE == Texture::BITS_4 && TINT == Tint::FLAT;
    u32 palette[16];
    if constexpr (TINTS_PALETTE) {
        const Colour colour = _colour(gradient.origin);
        for (u32 i = 0; i < 16; i++) {
            const u32 texel = clut[brush.clutX + i];
            palette[i] = texel ? _tint<DITHERED>(texel, colour) | OPAQUE : 0;
        }
    }

    for (const Span span : rows) {
        const s8* const offsets = dither[y & 3];
        u16* const row = vramRow(y);
        Attributes at = gradient.at(span.from, y++);
        for (s32 x = span.from; x < span.end; x++) {
            const Colour colour = _colour(at);
            const u32 u = at.u >> 12, v = at.v >> 12;
            if constexpr (TINT == Tint::SHADED) {
                at.red += step.red;
                at.green += step.green;
                at.blue += step.blue;
            }
            if constexpr (TEXTURE != Texture::NONE) {
                at.u += step.u;
                at.v += step.v;
            }

            const u32 there = row[x];
            if (there & brush.preserved) {
                continue;
            }
            const s32 offset = offsets[x & 3] + DITHER_REACH;
            u32 pixel;
            if constexpr (TEXTURE == Texture::NONE) {
                pixel = _join(_reduce<DITHERED>(colour.red, offset), _reduce<DITHERED>(colour.green, offset),
                              _reduce<DITHERED>(colour.blue, offset));
            } else {
                u32 texel = _texel<TEXTURE>(brush, u, v);
                if constexpr (TINTS_PALETTE) {
                    texel = palette[texel];
                } else if constexpr (TEXTURE != Texture::BITS_15) {
                    texel = clut[(brush.clutX + texel) % VRAM_WIDTH];
                }
                if (texel == 0) {
                    continue;
                }
                if constexpr (TINT == Tint::RAW) {
                    pixel = texel;
                } else {
                    pixel = _finish<DITHERED>(TINTS_PALETTE ? texel : _tint<DITHERED>(texel, colour), offset);
                }
            }
            if constexpr (BLEND != Blend::NONE) {
                if (TEXTURE == Texture::NONE || pixel & MASK_BIT) {
                    pixel = _blend<BLEND>(there, pixel);
                }
            }
            row[x] = static_cast<u16>(pixel | brush.setMask);
        }
    }
}

constexpr u32 TINTS = 3, BLENDS = 5;

constexpr u32 _index(Texture texture, Tint tint, bool dithered, Blend blend) {
    return ((static_cast<u32>(texture) * TINTS + static_cast<u32>(tint)) * 2 + dithered) * BLENDS +
           static_cast<u32>(blend);
}

/// One loop for each _index().
constexpr auto _gFillRows = []<u32... I>(std::integer_sequence<u32, I...>) {
    return std::array{_fillRows<Texture{I / BLENDS / 2 / TINTS}, Tint{I / BLENDS / 2 % TINTS},
                                I / BLENDS % 2 != 0, Blend{I % BLENDS}>...};
}
(std::make_integer_sequence<u32, _index(Texture::NONE, Tint::SHADED, true, Blend::NONE) + 1>());

decltype(Brush::fillRows) _chooseFillRows(const Paint& paint) {
    const Texture texture =
        paint.textured ? Texture{std::min(paint.texturePage >> 7 & 3, 2u)} : Texture::NONE;
    const Blend blend = paint.semi ? Blend{paint.texturePage >> 5 & 3} : Blend::NONE;
    // The neutral colour leaves texels as they are.
    const bool raw = paint.raw || (!paint.shaded && !paint.dithered && paint.colour == 0x808080);
    const Tint tint = raw ? Tint::RAW : paint.shaded ? Tint::SHADED : Tint::FLAT;
    return _gFillRows[_index(texture, tint, paint.dithered, blend)];
}

/// Whether a palette of 16 lies, in part, where primitives are drawn.
bool _drawingAreaHolds(u32 clutX, u32 clutY) {
    const s32 x = static_cast<s32>(clutX), y = static_cast<s32>(clutY);
    const Point &start = state.draw_area_start, &end = state.draw_area_end;
    return y >= start.y && y <= end.y && x + 16 > start.x && x <= end.x;
}

} // namespace

Brush::Brush(const Paint& paint)
    : fillRows(_chooseFillRows(paint)), textured(paint.textured), shaded(paint.shaded),
      pageX((paint.texturePage & 15) * 64), pageY((paint.texturePage >> 4 & 1) * 256),
      clutX((paint.clut & 63) * 16), clutY((paint.clut >> 6) % VRAM_HEIGHT), andX(state.twin_and_x),
      andY(state.twin_and_y), orX(state.twin_or_x), orY(state.twin_or_y),
      setMask(state.set_mask_bit ? MASK_BIT : 0), preserved(state.preserve_masked ? MASK_BIT : 0),
      mayPaintPalette(paint.textured && _drawingAreaHolds(clutX, clutY)) {}

void Brush::fill(s32 top, std::span<const Span> rows, const Gradient& gradient) const {
    if (!mayPaintPalette) {
        return fillRows(*this, top, rows, gradient);
    }
    // Each pixel must meet the palette as the one before it left it.
    for (const Span span : rows) {
        for (s32 x = span.from; x < span.end; x++) {
            fillPixel(x, top, gradient.at(x, top));
        }
        top++;
    }
}
