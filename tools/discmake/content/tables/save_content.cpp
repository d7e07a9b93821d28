// The header of saved games: the icon that a console's memory card screen shows.
#include "discmake/content/tables/array_content.h"
#include "main/saves/mcsave.h"

#include <cstdlib>

namespace {

constexpr s32 ICON_SIZE = 16;
constexpr u8 ICON_STANDS_STILL = 0x11;

/// A diamond: its colours grow lighter towards the middle.
std::vector<u8> _makeHeader() {
    McCardFileHeader header = {.magic = {'S', 'C'}, .iconDisplay = ICON_STANDS_STILL, .blockCount = 1};
    for (u16 shade = 0; shade < 16; shade++) {
        header.iconClut[shade] = static_cast<u16>(shade * 2 << 10 | shade << 5);
    }
    for (s32 i = 0; i < ICON_SIZE * ICON_SIZE; i++) {
        const s32 distance = std::abs(2 * (i % ICON_SIZE) - 15) + std::abs(2 * (i / ICON_SIZE) - 15);
        const s32 shade = distance < ICON_SIZE ? 15 - distance / 2 : 0;
        header.iconPixels[0][i / 2] |= static_cast<u8>(shade << (i % 2 * 4));
    }
    return bytesOf(std::span<const McCardFileHeader>(&header, 1));
}

const ArrayContent _gHeader("mc_save_header", _makeHeader);

} // namespace
