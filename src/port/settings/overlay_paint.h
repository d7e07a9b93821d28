// Draws text and rounded shapes into the settings overlay's picture, on the processor.
#pragma once

#include "vantic/types.h"

#include <memory>

namespace host {

/// Pixels are bytes of red, green, blue and alpha, premultiplied, in rows from the top. The last row stays
/// free of shapes and text.
struct OverlaySurface {
    std::unique_ptr<u8[]> pixels;
    s32 width, height;

    size_t bytes() const { return static_cast<size_t>(width) * static_cast<size_t>(height) * 4; }
};
extern OverlaySurface s_overlaySurface;

/// Each from 0 to 1.
struct OverlayColour {
    float r, g, b, a;
};

/// Which point of a text is its x.
enum class OverlayAlign { START, CENTRE, END };

/// False when the font can't be read, which then holds for the run.
[[nodiscard]] bool openOverlayFont();

void FillRoundRect(float x, float y, float w, float h, float radius, const OverlayColour& colour);
/// The width of a line in pixels.
float TextWidth(float size, const char* text);
/// One line with its baseline at `y`; `size` is the font's em in pixels.
void DrawText(float x, float y, float size, const char* text, const OverlayColour& colour,
              OverlayAlign align = OverlayAlign::START);

} // namespace host
