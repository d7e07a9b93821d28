// The picture at start-up, as a compressed still.
#include "discmake/content/content.h"
#include "discmake/content/pictures/painted_scenery.h"
#include "discmake/picture_encode.h"

namespace {

std::vector<u8> _encode(const std::vector<u16>& pixels, size_t bytesMax) {
    return pictureEncode(SCENERY_WIDTH, SCENERY_HEIGHT, pixels, bytesMax);
}

void _addStartPicture(DiscBuilder& discs) {
    constexpr size_t SECTORS = 16;
    std::vector<u8> picture = _encode(sceneryEmblem(), SECTORS * SECTOR_DATA_BYTES);
    // The encoder gets the space of 16 sectors as its limit, and resizing fills what it leaves
    // with zeros. So the file keeps one length, however well the picture compresses.
    picture.resize(SECTORS * SECTOR_DATA_BYTES);
    discs.addRootFile("INIT.BS", picture);
}
const DiscContent _gStartPicture(_addStartPicture);

} // namespace
