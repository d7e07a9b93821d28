// The settings overlay's small rasterizer: anti-aliased rounded rectangles and single lines of text.
#include "port/settings/overlay_paint.h"

#include <SDL3/SDL_stdinc.h>
#include <algorithm>
#include <cmath>
#include <cstring>
#include <optional>

#define STBTT_STATIC
#define STB_TRUETYPE_IMPLEMENTATION
#pragma GCC diagnostic push
#pragma GCC diagnostic ignored "-Wunused-function"
#include <stb_truetype.h>
#pragma GCC diagnostic pop

extern const unsigned char gOverlayFontData[];

namespace host {

OverlaySurface s_overlaySurface;

namespace {

constexpr s32 GLYPH_SIZE_MAX = 256; // larger ones are left out

enum class FontState { NOT_OPENED, READY, UNUSABLE };
FontState s_fontState;
stbtt_fontinfo s_font;

u8* _pixel(s32 x, s32 y) {
    return &s_overlaySurface.pixels[(static_cast<size_t>(y) * static_cast<size_t>(s_overlaySurface.width) +
                                     static_cast<size_t>(x)) *
                                    4];
}

/// Lays the colour over a run of pixels. `coverage` has the colour's alpha in it.
void _blend(u8* pixel, s32 count, const OverlayColour& colour, float coverage) {
    const float add[] = {255 * coverage * colour.r, 255 * coverage * colour.g, 255 * coverage * colour.b,
                         255 * coverage};
    const float keep = 1 - coverage;
    // Most pixels equal their left neighbour, and so do their results.
    u8 before[4], after[4];
    for (s32 n = 0; n < count; n++, pixel += 4) {
        if (n == 0 || std::memcmp(pixel, before, 4) != 0) {
            std::memcpy(before, pixel, 4);
            for (s32 channel = 0; channel < 4; channel++) {
                const float mixed = add[channel] + keep * before[channel] + 0.5f;
                after[channel] = static_cast<u8>(std::clamp(mixed, 0.0f, 255.0f));
            }
        }
        std::memcpy(pixel, after, 4);
    }
}

/// How much of a pixel lies in a rectangle of these half extents, grown by `radius`. `dx` and `dy` are the
/// distances of the pixel's centre from the middle, less the half extents.
float _coverage(float dx, float dy, float radius) {
    const float outside = std::hypot(std::max(dx, 0.0f), std::max(dy, 0.0f));
    return std::clamp(radius - (std::min(std::max(dx, dy), 0.0f) + outside) + 0.5f, 0.0f, 1.0f);
}

float _advance(s32 glyph, float scale) {
    int advance, bearing;
    stbtt_GetGlyphHMetrics(&s_font, glyph, &advance, &bearing);
    return static_cast<float>(advance) * scale;
}

/// The glyph of the text's next character, which it then lies behind; nothing at the text's end.
std::optional<s32> _takeGlyph(const char*& text) {
    const u32 character = SDL_StepUTF8(&text, nullptr);
    return character ? std::optional(stbtt_FindGlyphIndex(&s_font, static_cast<int>(character)))
                     : std::nullopt;
}

void _drawGlyph(s32 penX, s32 baseline, s32 index, float scale, const OverlayColour& colour) {
    static u8 glyph[GLYPH_SIZE_MAX * GLYPH_SIZE_MAX];
    int x0, y0, x1, y1;
    stbtt_GetGlyphBitmapBox(&s_font, index, scale, scale, &x0, &y0, &x1, &y1);
    const s32 width = x1 - x0, height = y1 - y0;
    if (width < 1 || width > GLYPH_SIZE_MAX || height < 1 || height > GLYPH_SIZE_MAX) {
        return;
    }
    stbtt_MakeGlyphBitmap(&s_font, glyph, width, height, width, scale, scale, index);

    const s32 left = penX + x0, top = baseline + y0;
    const s32 right = std::min(left + width, s_overlaySurface.width);
    const s32 bottom = std::min(top + height, s_overlaySurface.height - 1);
    for (s32 y = std::max(top, 0); y < bottom; y++) {
        for (s32 x = std::max(left, 0); x < right; x++) {
            if (const u8 coverage = glyph[(y - top) * width + x - left]) {
                _blend(_pixel(x, y), 1, colour, static_cast<float>(coverage) / 255 * colour.a);
            }
        }
    }
}

s32 _round(float value) {
    return static_cast<s32>(std::floor(value + 0.5f));
}

} // namespace

bool openOverlayFont() {
    if (s_fontState == FontState::NOT_OPENED) {
        s_fontState = stbtt_InitFont(&s_font, gOverlayFontData, 0) ? FontState::READY : FontState::UNUSABLE;
    }
    return s_fontState == FontState::READY;
}

void FillRoundRect(float x, float y, float w, float h, float radius, const OverlayColour& colour) {
    const float centreX = x + w / 2, centreY = y + h / 2;
    const float halfW = w / 2 - radius, halfH = h / 2 - radius;
    const s32 left = std::max(static_cast<s32>(std::floor(x)) - 1, 0);
    const s32 right = std::min(static_cast<s32>(std::ceil(x + w)) + 1, s_overlaySurface.width);
    const s32 top = std::max(static_cast<s32>(std::floor(y)) - 1, 0);
    const s32 bottom = std::min(static_cast<s32>(std::ceil(y + h)) + 1, s_overlaySurface.height - 1);

    for (s32 row = top; row < bottom; row++) {
        const float dy = std::abs(static_cast<float>(row) + 0.5f - centreY) - halfH;
        const auto coverageAt = [&](s32 column) {
            return _coverage(std::abs(static_cast<float>(column) + 0.5f - centreX) - halfW, dy, radius);
        };
        // Coverage only grows towards the middle, so that all between two covered pixels is covered too.
        s32 first = left, last = right;
        for (; first < last && coverageAt(first) < 1; first++) {
            _blend(_pixel(first, row), 1, colour, coverageAt(first) * colour.a);
        }
        for (; last > first && coverageAt(last - 1) < 1; last--) {
            _blend(_pixel(last - 1, row), 1, colour, coverageAt(last - 1) * colour.a);
        }
        if (first < last) {
            _blend(_pixel(first, row), last - first, colour, colour.a);
        }
    }
}

float TextWidth(float size, const char* text) {
    const float scale = stbtt_ScaleForMappingEmToPixels(&s_font, size);
    float width = 0;
    while (const std::optional<s32> glyph = _takeGlyph(text)) {
        width += _advance(*glyph, scale);
    }
    return width;
}

void DrawText(float x, float y, float size, const char* text, const OverlayColour& colour,
              OverlayAlign align) {
    const float scale = stbtt_ScaleForMappingEmToPixels(&s_font, size);
    if (align != OverlayAlign::START) {
        x -= TextWidth(size, text) / (align == OverlayAlign::CENTRE ? 2.0f : 1.0f);
    }
    while (const std::optional<s32> glyph = _takeGlyph(text)) {
        _drawGlyph(_round(x), _round(y), *glyph, scale, colour);
        x += _advance(*glyph, scale);
    }
}

} // namespace host
