// The square's panorama, over which the view slides when she arrives: two screens wide, in 256 colours.
#include "discmake/content/content.h"
#include "discmake/content/pictures/painted_scenery.h"
#include "discmake/content/pictures/paletted_picture.h"
#include "discmake/content/rooms/kit/room_plan.h"
#include "discmake/content/rooms/kit/views/kept_views.h"
#include "discmake/content/rooms/kit/views/video_memory.h"
#include "discmake/content/tables/array_content.h"
#include "stages/meridane/meridane_areas.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <span>
#include <string>

namespace {

// At 256 colours two pixels share one 16-bit word, so the panorama takes WIDTH / 2 words a row in
// video memory, as many as one screen has pixels.
constexpr s32 WIDTH = 2 * SCENERY_WIDTH, HEIGHT = SCENERY_HEIGHT;

// The search result is used at once, so the square must be among roomPlans() when this is called.
const RoomPlan& _square() {
    return *std::ranges::find_if(roomPlans(), [](const RoomPlan& room) {
        return room.stage == STAGE_MERIDANE && room.area == area::MeridaneSquare;
    });
}

/// Narrow pieces of many pictures, each a little further round: one picture can't be as wide.
constexpr s32 PIECE = 40;

// Turns the camera on the spot until it faces the middle column of the piece that starts at left.
// Columns are measured from the panorama's middle and divided by the zoom, which gives radians:
// neighbouring pieces lie 40 / 430 = 0.093 apart, a little over 5 degrees. Up is negative y, so
// every piece looks up by the same 900 in 10000.
SceneCamera _cameraOf(s32 left) {
    constexpr s32 ZOOM = 430;
    constexpr Point FROM = {2300, -1900, -4200};
    constexpr float NORTHWARD = 0.05f, FAR = 10000;
    const float angle = NORTHWARD + static_cast<float>(left + PIECE / 2 - WIDTH / 2) / ZOOM;
    const Point from = {FROM.x, FROM.y - _square().floorAt, FROM.z};
    const ViewCamera camera =
        roomCamera({.number = 1,
                    .from = from,
                    .at = {from.x + FAR * std::sin(angle), from.y - 900, from.z + FAR * std::cos(angle)},
                    .zoom = ZOOM});
    return {camera.transform, static_cast<s32>(camera.screenDistance)};
}

std::vector<u16> _photograph(const Scene& scene) {
    std::vector<u16> pixels(WIDTH * HEIGHT);
    // The loop ends on equality, so PIECE must divide WIDTH exactly.
    for (s32 left = 0; left != WIDTH; left += PIECE) {
        const std::vector<u16> picture = scene.photograph(_cameraOf(left));
        for (s32 y = 0; y != HEIGHT; y++) {
            // Only the middle columns of each picture are kept. There a flat picture hardly
            // differs from a round one: 20 pixels from the middle it is off by about 0.01 pixel,
            // so the seams meet.
            std::copy_n(picture.begin() + y * SCENERY_WIDTH + (SCENERY_WIDTH - PIECE) / 2, PIECE,
                        pixels.begin() + y * WIDTH + left);
        }
    }
    return pixels;
}

/// In as many rows as video memory takes at once.
PictureBytes _paint(const Scene& scene) {
    // The image chunk below announces 256 rows, so the words are filled up to that number whatever
    // HEIGHT is. Colours come first in the result and pixels second, the order in which
    // _addPanorama reads them.
    constexpr s32 ROWS = 256;
    PalettedPicture picture = inFewColors(_photograph(scene));
    picture.words.resize(WIDTH / 2 * ROWS);
    return {bytesOf(std::span<const u16>(picture.colors)), bytesOf(picture.words)};
}

// Needs an even number of bytes: the vector holds half as many words, and all bytes are copied
// into it.
std::vector<u16> _words(const std::vector<u8>& bytes) {
    std::vector<u16> words(bytes.size() / sizeof(u16));
    std::memcpy(words.data(), bytes.data(), bytes.size());
    return words;
}

void _addPanorama(DiscBuilder& discs) {
    constexpr DiscPlace SQUARE_FILE = {.archive = 1, .folder = 101, .file = 0};
    const Scene scene = roomScene(_square());
    // The first and the last camera stand for all, as those between follow from the same
    // constants.
    const std::string key =
        photographKey(scene, _cameraOf(0)) + ' ' + photographKey(scene, _cameraOf(WIDTH - PIECE));
    const PictureBytes picture =
        keptPictures("meridane_square_panorama", key, [&scene] { return _paint(scene); });
    discs.addChunk(SQUARE_FILE, paletteChunk(0, 255, PalettedPicture::COLORS, 1, _words(picture[0])));
    discs.addChunk(SQUARE_FILE, imageChunk(448, 256, WIDTH / 2, 256, _words(picture[1])));
}
const DiscContent _gPanorama(_addPanorama);

/// The windows mirror her once the panorama is over.
const SharedPlace _gMirrored({STAGE_MERIDANE, area::MeridaneSquare, {448, 256, 320, 256}});

} // namespace
