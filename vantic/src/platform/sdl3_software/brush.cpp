// Paints pixels. Each way of painting is a loop of its own, made from one template, so that no pixel
// asks what kind of primitive it belongs to.
#include "brush.h"

#include "platform/sdl3_software/software_state.h"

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

/// 8-bit channels, neutral at 128 for texels.
struct Colour {
    u16 red, green, blue;
};

constexpr Colour _colour(const Attributes& at) {
    const auto whole = [](u32 value) { return static_cast<u8>(value >> 12); };
    return {whole(at.red), whole(at.green), whole(at.blue)};
}

// What is still to be dithered holds 8 bits of each channel: red from bit 0 on, blue from 10, green from 21.
// The mask bit lies where dithering will find it.
constexpr u32 BLUE_SHIFT = 10, DITHERED_MASK_SHIFT = 18, GREEN_SHIFT = 21;

/// Keeps a channel so far inside its 8 bits that no offset can lead out of them, less the lowest offset.
/// Nothing is lost: values outside end as 0 or 31 all the same.
constexpr u32 _ditherable(u16 channel) {
    return std::clamp<u16>(channel, 4, 252) - 4;
}

constexpr u32 _joinDitherable(u16 red, u16 green, u16 blue) {
    return _ditherable(red) | _ditherable(blue) << BLUE_SHIFT | _ditherable(green) << GREEN_SHIFT;
}

/// The dithering matrix's offsets, less the lowest one, for all three channels at once.
constexpr auto _gOffsets = [] {
    std::array<std::array<u32, 4>, 4> offsets{};
    for (u32 i = 0; i < 16; i++) {
        offsets[i / 4][i % 4] =
            static_cast<u32>(dither[i / 4][i % 4] + 4) * (1 | 1 << BLUE_SHIFT | 1 << GREEN_SHIFT);
    }
    return offsets;
}();

constexpr u32 _dither(u32 colour, u32 offsets) {
    const u32 sum = colour + offsets;
    return (sum >> 3 & 0xFC1F) | (sum >> (GREEN_SHIFT - 2) & 0x03E0);
}

/// A texel times a colour, still to be dithered or ready. Its products fit 16 bits, which lets the compiler
/// make eight at a time.
template <bool DITHERED> [[gnu::always_inline]] inline u32 _tint(u16 texel, Colour colour) {
    const u16 red = static_cast<u16>((texel & 31) * colour.red),
              green = static_cast<u16>((texel >> 5 & 31) * colour.green),
              blue = static_cast<u16>((texel >> 10 & 31) * colour.blue);
    const u16 mask = texel & MASK_BIT;
    if constexpr (DITHERED) {
        return _joinDitherable(red >> 4, green >> 4, blue >> 4) | static_cast<u32>(mask)
                                                                      << (DITHERED_MASK_SHIFT - 15);
    } else {
        const auto limit = [](u16 product) { return std::min<u16>(product >> 7, 31); };
        return static_cast<u16>(limit(red) | limit(green) << 5 | limit(blue) << 10 | mask);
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

    // A palette is tinted once, not texel by texel.
    constexpr bool TINTS_PALETTE =
        TINT == Tint::FLAT && (TEXTURE == Texture::BITS_4 || TEXTURE == Texture::BITS_8);
    u32 palette[TEXTURE == Texture::BITS_4 ? 16 : 256];
    if constexpr (TINTS_PALETTE) {
        const Colour colour = _colour(gradient.origin);
        u16 texels[std::size(palette)];
        const u32 first = std::min<u32>(std::size(palette), VRAM_WIDTH - brush.clutX);
        std::copy_n(clut + brush.clutX, first, texels);
        std::copy_n(clut, std::size(palette) - first, texels + first);
        for (u32 i = 0; i < std::size(palette); i++) {
            palette[i] = _tint<DITHERED>(texels[i], colour) | (texels[i] ? OPAQUE : 0);
        }
    }

    for (const Span span : rows) {
        const u32* const offsets = _gOffsets[y & 3].data();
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
            u32 pixel;
            if constexpr (TEXTURE == Texture::NONE) {
                pixel = DITHERED ? _joinDitherable(colour.red, colour.green, colour.blue)
                                 : _join(colour.red >> 3, colour.green >> 3, colour.blue >> 3);
            } else {
                pixel = _texel<TEXTURE>(brush, u, v);
                if constexpr (TINTS_PALETTE) {
                    pixel = palette[pixel];
                } else if constexpr (TEXTURE != Texture::BITS_15) {
                    pixel = clut[(brush.clutX + pixel) % VRAM_WIDTH];
                }
                if (pixel == 0) {
                    continue;
                }
                if constexpr (TINT != Tint::RAW && !TINTS_PALETTE) {
                    pixel = _tint<DITHERED>(static_cast<u16>(pixel), colour);
                }
            }
            if constexpr (DITHERED && TINT != Tint::RAW) {
                pixel = _dither(pixel, offsets[x & 3]);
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

/// The neutral colour leaves texels as they are.
Tint _tintOf(const Paint& paint) {
    const bool isNeutral = !paint.shaded && !paint.dithered && paint.colour == 0x808080;
    return paint.raw || isNeutral ? Tint::RAW : paint.shaded ? Tint::SHADED : Tint::FLAT;
}

Brush::FillRows* _chooseFillRows(const Paint& paint, Tint tint) {
    const Texture texture =
        paint.textured ? Texture{std::min(paint.texturePage >> 7 & 3, 2u)} : Texture::NONE;
    const Blend blend = paint.semi ? Blend{paint.texturePage >> 5 & 3} : Blend::NONE;
    return _gFillRows[_index(texture, tint, paint.dithered, blend)];
}

} // namespace

// What suits many colours also suits one, only slower.
Brush::Brush(const Paint& paint)
    : fillRows(_chooseFillRows(paint, _tintOf(paint))),
      fillTexelByTexel(_tintOf(paint) == Tint::FLAT ? _chooseFillRows(paint, Tint::SHADED) : fillRows),
      textured(paint.textured), shaded(paint.shaded), pageX((paint.texturePage & 15) * 64),
      pageY((paint.texturePage >> 4 & 1) * 256), clutX((paint.clut & 63) * 16),
      clutY((paint.clut >> 6) % VRAM_HEIGHT), andX(state.twin_and_x), andY(state.twin_and_y),
      orX(state.twin_or_x), orY(state.twin_or_y), setMask(state.set_mask_bit ? MASK_BIT : 0),
      preserved(state.preserve_masked ? MASK_BIT : 0) {}

void Brush::fill(s32 top, std::span<const Span> rows, const Gradient& gradient) const {
    // What is painted over the palette counts from the next pixel on.
    const bool mayPaintPalette = clutY - static_cast<u32>(top) < rows.size();
    (mayPaintPalette ? fillTexelByTexel : fillRows)(*this, top, rows, gradient);
}
