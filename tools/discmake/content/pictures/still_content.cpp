// Compressed stills: the picture at start-up, and the first area's views.
#include "discmake/content/content.h"
#include "discmake/content/pictures/scenery.h"
#include "discmake/picture_encode.h"

namespace {

std::vector<u8> _encode(const std::vector<u16>& pixels, size_t bytesMax) {
    return pictureEncode(SCENERY_WIDTH, SCENERY_HEIGHT, pixels, bytesMax);
}

void _addStartPicture(DiscBuilder& discs) {
    constexpr size_t SECTORS = 16;
    std::vector<u8> picture = _encode(sceneryEmblem(), SECTORS * SECTOR_DATA_BYTES);
    picture.resize(SECTORS * SECTOR_DATA_BYTES);
    discs.addRootFile("INIT.BS", picture);
}
const DiscContent _gStartPicture(_addStartPicture);

void _addViews(DiscBuilder& discs) {
    constexpr s32 VIEWS = 8;
    constexpr size_t BYTES_MAX = 48 * 1024;
    for (s32 view = 1; view <= VIEWS; view++) {
        DiscPlace place = START_AREA_FILE;
        place.file = view;
        const SceneryView from = {
            .forward = view * 1.5, .side = view % 2 ? -0.6 : 0.6, .turn = view % 2 ? 0.5 : -0.5};
        discs.addChunk(place, {ChunkType::BACKGROUND, _encode(sceneryCorridor(from), BYTES_MAX)});
    }
}
const DiscContent _gViews(_addViews);

} // namespace
