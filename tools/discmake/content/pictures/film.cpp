/*
 * Turns a picture's linear light into dithered pixels of 15 bits. Light above 0.95 is first
 * gathered in coarse cells, blurred and added back as a glow. Only then is each pixel pressed
 * through the film curve, because the glow needs the light that this curve flattens.
 * developedShare() puts a middle grey through the same curve, so what it gives agrees with the
 * picture, glow aside.
 */
#include "discmake/content/pictures/film.h"

#include "discmake/content/pictures/painted_scenery.h"

#include <algorithm>
#include <cmath>

namespace {

/// What is brighter than white spreads around.
void _addGlow(std::vector<Light>& image) {
    constexpr s32 CELL = 4, COLUMNS = SCENERY_WIDTH / CELL, ROWS = SCENERY_HEIGHT / CELL, REACH = 5;
    const auto excess = [](float level) { return std::clamp(level - 0.95f, 0.0f, 1.5f); };
    std::vector<Light> bright(COLUMNS * ROWS), across(COLUMNS * ROWS), glow(COLUMNS * ROWS);
    for (s32 y = 0; y != SCENERY_HEIGHT; y++) {
        for (s32 x = 0; x != SCENERY_WIDTH; x++) {
            const Light light = image[static_cast<size_t>(y * SCENERY_WIDTH + x)];
            Light& cell = bright[static_cast<size_t>(y / CELL * COLUMNS + x / CELL)];
            cell = cell + Light{excess(light.x), excess(light.y), excess(light.z)} * (1.0f / (CELL * CELL));
        }
    }
    const auto spread = [](const std::vector<Light>& from, std::vector<Light>& to, s32 stepX, s32 stepY) {
        for (s32 y = 0; y != ROWS; y++) {
            for (s32 x = 0; x != COLUMNS; x++) {
                for (s32 i = -REACH; i <= REACH; i++) {
                    const s32 column = x + i * stepX, row = y + i * stepY;
                    if (column >= 0 && column < COLUMNS && row >= 0 && row < ROWS) {
                        // The shares form a triangle, 6/36 in the middle down to 1/36 at the ends,
                        // and add up to 1. Places outside the picture are left out, so a glow gets
                        // weaker at its border.
                        const float share =
                            static_cast<float>(REACH + 1 - std::abs(i)) / ((REACH + 1) * (REACH + 1));
                        Light& cell = to[static_cast<size_t>(y * COLUMNS + x)];
                        cell = cell + from[static_cast<size_t>(row * COLUMNS + column)] * share;
                    }
                }
            }
        }
    };
    spread(bright, across, 1, 0);
    spread(across, glow, 0, 1);
    for (s32 y = 0; y != SCENERY_HEIGHT; y++) {
        for (s32 x = 0; x != SCENERY_WIDTH; x++) {
            // Between the middles of the cells.
            const float column =
                std::clamp((static_cast<float>(x) + 0.5f) / CELL - 0.5f, 0.0f, COLUMNS - 1.01f);
            // The 1.01 keeps the last cell free as a neighbour: of 60 rows the highest place is
            // 58.99, which mixes rows 58 and 59.
            const float row = std::clamp((static_cast<float>(y) + 0.5f) / CELL - 0.5f, 0.0f, ROWS - 1.01f);
            const auto at = static_cast<size_t>(row) * COLUMNS + static_cast<size_t>(column);
            const float right = column - std::floor(column), down = row - std::floor(row);
            const Light light = between(between(glow[at], glow[at + 1], right),
                                        between(glow[at + COLUMNS], glow[at + COLUMNS + 1], right), down);
            Light& pixel = image[static_cast<size_t>(y * SCENERY_WIDTH + x)];
            pixel = pixel + light * 0.9f;
        }
    }
}

/// Bright places keep their colour instead of growing flat.
float _develop(float level) {
    // A level of 1 gives 0.64 here and 0.8 after the root. Full brightness is reached only near
    // level 2, so there is room above white.
    const float film = level * (1 + level * 0.12f) / (1 + level * 0.75f);
    return std::sqrt(std::max(film, 0.0f));
}

u16 _pixel(Light light, s32 x, s32 y) {
    constexpr s32 ORDER[4][4] = {{0, 8, 2, 10}, {12, 4, 14, 6}, {3, 11, 1, 9}, {15, 7, 13, 5}};
    const float dither = (static_cast<float>(ORDER[y & 3][x & 3]) + 0.5f) / 16;
    const auto bits = [dither](float level) {
        // A developed 0.8 is 24.8 steps: 13 of 16 pixels in the pattern get 25 and three get 24.
        return static_cast<u32>(std::clamp(_develop(level) * 31 + dither, 0.0f, 31.0f));
    };
    return static_cast<u16>(bits(light.x) | bits(light.y) << 5 | bits(light.z) << 10);
}

} // namespace

std::vector<u16> developPicture(std::vector<Light> image) {
    _addGlow(image);
    std::vector<u16> pixels;
    pixels.reserve(image.size());
    for (const Light& light : image) {
        const s32 number = static_cast<s32>(pixels.size());
        pixels.push_back(_pixel(light, number % SCENERY_WIDTH, number / SCENERY_WIDTH));
    }
    return pixels;
}

// In a light of 1 the grey comes out at about 0.88 of its own colour.
float developedShare(float light) {
    constexpr u32 GREY = 128;
    return _develop(lightOf(color(GREY, GREY, GREY)).x * light) * 255 / GREY;
}
