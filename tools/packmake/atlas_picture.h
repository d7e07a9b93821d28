// The picture of an atlas: squares of 68 pixels, 16 in a row. The upper half has the pictures, the lower one
// what each of them replaces.
#pragma once

#include "vantic/types.h"

#include <algorithm>
#include <string>
#include <vector>

class AtlasPicture {
public:
    explicit AtlasPicture(u32 cells)
        : mHalf(static_cast<s32>((cells + ACROSS - 1) / ACROSS) * CELL), mPixels(WIDTH * 2 * mHalf) {}

    /// Each takes its colours from `color(x, y)`: a picture from 0 to 63, a reference from 0 to 15.
    template <typename Color> void setPicture(u32 cell, const Color& color) { fill(cell, 0, 1, color); }
    template <typename Color> void setReference(u32 cell, const Color& color) { fill(cell, mHalf, 4, color); }
    /// Of a cell in the first row, for spoiled packs.
    u32& referencePixel(u32 cell, s32 x, s32 y) {
        return mPixels[static_cast<size_t>((mHalf + y) * WIDTH + static_cast<s32>(cell) * CELL + x)];
    }

    [[nodiscard]] bool savePng(const std::string& path) const { return save(path, 0, 2 * mHalf); }
    /// The upper half as `stem`.webp, the lower one as `stem`.ref.png.
    [[nodiscard]] bool saveHalves(const std::string& stem) const;

private:
    static constexpr s32 CELL = 68, BORDER = 2, ACROSS = 16, WIDTH = CELL * ACROSS;

    template <typename Color> void fill(u32 cell, s32 top, s32 pixelsPerColor, const Color& color) {
        const s32 left = static_cast<s32>(cell) % ACROSS * CELL;
        top += static_cast<s32>(cell) / ACROSS * CELL;
        // The border repeats the outermost pixels.
        const auto inside = [&](s32 at) {
            return std::clamp(at - BORDER, 0, CELL - 2 * BORDER - 1) / pixelsPerColor;
        };
        for (s32 y = 0; y < CELL; y++) {
            for (s32 x = 0; x < CELL; x++) {
                mPixels[static_cast<size_t>((top + y) * WIDTH + left + x)] = color(inside(x), inside(y));
            }
        }
    }
    bool save(const std::string& path, s32 firstLine, s32 lines) const;

    s32 mHalf; // lines
    std::vector<u32> mPixels;
};
