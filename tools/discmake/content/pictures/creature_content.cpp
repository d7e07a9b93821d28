// What creatures blow at the heroine: it comes with their own files.
#include "discmake/content/content.h"
#include "discmake/content/pictures/effect_art.h"
#include "discmake/content/pictures/texel_page.h"
#include "discmake/content/rooms/kit/views/video_memory.h"

#include <algorithm>
#include <array>

namespace {

constexpr u16 PALETTE_Y = 245;

/// A maggot's spray: eight clouds, a byte a texel. It is added to what lies behind it.
void _addSpray(DiscBuilder& discs) {
    // Makes a sheet of 128 by 64 texels, four clouds in a row, and adds the same image and palette
    // to each of the maggot's files.
    constexpr s32 CELL = 32, COLUMNS = 4, CELLS = 8, WIDTH = COLUMNS * CELL, HEIGHT = CELLS / COLUMNS * CELL;
    constexpr s32 LEVELS = 16;
    std::array<u16, WIDTH / 2 * HEIGHT> words = {};
    for (s32 v = 0; v != HEIGHT; v++) {
        for (s32 u = 0; u != WIDTH; u++) {
            const s32 cell = v / CELL * COLUMNS + u / CELL;
            // Measured at texel centres: u % CELL of 0 gives -0.97 and 31 gives 0.97, so the
            // picture lies evenly in its cell.
            const ArtPoint at = {.x = (static_cast<float>(u % CELL) + 0.5f) * 2 / CELL - 1,
                                 .y = (static_cast<float>(v % CELL) + 0.5f) * 2 / CELL - 1,
                                 .time = static_cast<float>(cell) / (CELLS - 1),
                                 .cell = cell};
            const s32 level = static_cast<s32>(std::clamp(artPuff(at), 0.0f, 1.0f) * (LEVELS - 1));
            // Two texels share a word, the even one in the low byte. The words start at zero, so
            // OR is enough.
            words[static_cast<size_t>(v * WIDTH + u) / 2] |= static_cast<u16>(level << (u & 1) * 8);
        }
    }
    std::array<u16, LEVELS> colors = {};
    for (u32 i = 1; i != LEVELS; i++) {
        // Each share stays below 32 and so within its five bits: level 15 gives 18, 24 and 7.
        // Entry 0 is skipped and stays zero, without the TRANSLUCENT bit.
        colors[i] =
            static_cast<u16>(TRANSLUCENT | i * 20 / LEVELS | (i * 26 / LEVELS) << 5 | (i * 8 / LEVELS) << 10);
    }
    static_assert(MAGGOT_SPRAY.columns == WIDTH / 2 && MAGGOT_SPRAY.rows == HEIGHT);
    for (const s32 number : MAGGOT_FILES) {
        const DiscPlace file = {.archive = 0, .file = number};
        discs.addChunk(file, imageChunk(MAGGOT_SPRAY.x, MAGGOT_SPRAY.y, WIDTH / 2, HEIGHT, words));
        discs.addChunk(file, paletteChunk(0, PALETTE_Y, LEVELS, 1, colors));
    }
}
const DiscContent _gSpray(_addSpray);

} // namespace
