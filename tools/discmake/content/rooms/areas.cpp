// The folders of the areas, which the engine opens with their file 0: a bundle of up to 50 resources. File n
// beside it is the picture of view n.
#include "discmake/bytes.h"
#include "discmake/content/content.h"

namespace {

constexpr u32 LOAD_ADDRESS = 0x80010000;

/// A caption file without texts and commands.
std::vector<u8> _emptyCaptions() {
    std::vector<u8> file(28);
    file[0] = 'C';
    file[1] = 'A';
    file[2] = 'P';
    putLe32(file, 8, 20);  // glyph cells
    putLe32(file, 12, 20); // sequences
    putLe32(file, 16, 24); // commands
    putLe16(file, 22, 12); // bytes of a sequence's record
    return file;
}

void _addAreas(DiscBuilder& discs) {
    constexpr u8 CAPTIONS = 3;
    const BundleResource resources[] = {{CAPTIONS, _emptyCaptions()}};
    discs.addChunk(START_AREA_FILE, bundleChunk(LOAD_ADDRESS, resources));
}

const DiscContent _gAreas(_addAreas);

} // namespace
