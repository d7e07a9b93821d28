// What panels that fill the screen are painted with: metal, holes, screws and letters.
#pragma once

#include "discmake/content/pictures/letters.h"

#include <algorithm>
#include <string_view>
#include <vector>

namespace panel_art {

constexpr s32 WIDTH = 320, HEIGHT = 240;

struct Rgb {
    s32 red, green, blue;

    constexpr Rgb scaled(s32 percent) const {
        return {red * percent / 100, green * percent / 100, blue * percent / 100};
    }
};
/// 0 would not be drawn.
inline u16 texelOf(const Rgb& color) {
    const auto bits = [](s32 level) { return std::clamp(level, 0, 255) >> 3; };
    // Levels below 8 lose all their bits, so black comes out as 1, the darkest red.
    return static_cast<u16>(std::max(1, bits(color.blue) << 10 | bits(color.green) << 5 | bits(color.red)));
}

/// A number from 0 to 15 that looks random, but belongs to the place.
inline s32 grainAt(s32 x, s32 y) {
    // Unsigned arithmetic wraps, so negative places work too, and a place has the same grain in
    // each run.
    u32 hash = static_cast<u32>(x) * 0x9E3779B1u ^ static_cast<u32>(y) * 0x85EBCA77u;
    hash = (hash ^ hash >> 15) * 0x2C1B3C6Du;
    return static_cast<s32>(hash >> 13 & 15);
}

/// Places count from the middle, as the panels' code tells them.
class Screen {
public:
    // Draws x from -160 to 159 and y from -120 to 119 and ignores the rest, so shapes may reach
    // over the edge.
    void set(s32 x, s32 y, const Rgb& color) {
        const s32 column = x + WIDTH / 2, row = y + HEIGHT / 2;
        if (column >= 0 && column < WIDTH && row >= 0 && row < HEIGHT) {
            mPixels[static_cast<size_t>(row * WIDTH + column)] = texelOf(color);
        }
    }
    void fill(s32 x, s32 y, s32 width, s32 height, const Rgb& color) {
        for (s32 i = 0; i != width * height; i++) {
            set(x + i % width, y + i / width, color);
        }
    }
    /// Brushed, and lit from above.
    void metal(s32 x, s32 y, s32 width, s32 height, const Rgb& color) {
        for (s32 row = 0; row != height; row++) {
            for (s32 column = 0; column != width; column++) {
                // Falls from 108 percent at the top by nearly 22, less 0 to 7 for the grain.
                // Dividing by 24 gives neighbours in a row the same grain, which makes the
                // streaks.
                const s32 light = 108 - 22 * row / height - grainAt((x + column) / 24, y + row) / 2;
                set(x + column, y + row, color.scaled(light));
            }
        }
    }
    /// One that stands out, or one that lies in it.
    void frame(s32 x, s32 y, s32 width, s32 height, const Rgb& color, bool isSunk = false) {
        const Rgb lit = color.scaled(isSunk ? 45 : 150), shaded = color.scaled(isSunk ? 150 : 45);
        // The shaded sides come last and so own the corners at the lower left and upper right.
        fill(x, y, width, 1, lit);
        fill(x, y, 1, height, lit);
        fill(x, y + height - 1, width, 1, shaded);
        fill(x + width - 1, y, 1, height, shaded);
    }
    void plate(s32 x, s32 y, s32 width, s32 height, const Rgb& color) {
        metal(x, y, width, height, color);
        frame(x, y, width, height, color);
    }
    void hole(s32 x, s32 y, s32 width, s32 height, const Rgb& color) {
        fill(x, y, width, height, color);
        // Lies one pixel outside, so that the whole of the given area stays free.
        frame(x - 1, y - 1, width + 2, height + 2, {90, 94, 98}, true);
    }
    void write(s32 x, s32 y, const FontArt& font, std::string_view text, const Rgb& color) {
        drawLetters(font, text, [&](s32 column, s32 row) { set(x + column, y + row, color); });
    }
    void screws(s32 x, s32 y, s32 width, s32 height) {
        // Heads are 3 wide and keep 3 pixels from each edge: with a width of 40 they start at 3
        // and 34.
        for (const s32 column : {x + 3, x + width - 6}) {
            for (const s32 row : {y + 3, y + height - 6}) {
                fill(column, row, 3, 3, {150, 152, 150});
                fill(column, row + 1, 3, 1, {40, 42, 44});
            }
        }
    }

    // Only for a Screen that is given up, as in std::move(screen).pixels(), since it takes the
    // pixels along.
    std::vector<u16> pixels() && { return std::move(mPixels); }

private:
    // Starts at 1 and not 0, so that places nobody paints are drawn too.
    std::vector<u16> mPixels = std::vector<u16>(WIDTH * HEIGHT, 1);
};

inline s32 widthOf(const FontArt& font, std::string_view text) {
    // Calls drawLetters for its result alone, so that measuring follows the same layout as write.
    return drawLetters(font, text, [](s32, s32) {}) - 1;
}

} // namespace panel_art
