// The hall's window before and after the dome opens: the scene lets one picture melt into the other.
#include "discmake/content/content.h"
#include "discmake/content/pictures/painted_scenery.h"
#include "discmake/content/pictures/paletted_picture.h"
#include "discmake/content/rooms/kit/views/room_film.h"
#include "discmake/content/rooms/kit/views/video_memory.h"
#include "discmake/content/rooms/verdance_observatory/verdance_observatory.h"
#include "stages/verdance/verdance_areas.h"

#include <algorithm>

namespace {

using namespace observatory_plan;

constexpr u16 LEFT = 448, TOP = 256, COLUMNS = SCENERY_WIDTH / 2; // two pixels each

// The film has a single picture, so the empty function leaves the plan as it is and number 0 is
// the whole result. The prefix keeps the two films' names in the observatory's own group.
std::vector<u16> _photograph(const std::string& name, u8 view) {
    return RoomFilm("verdance_observatory_" + name,
                    {.stage = STAGE_VERDANCE, .area = area::VerdanceObservatory, .view = view, .pictures = 1},
                    [](RoomPlan&, s32) {})
        .picture(0);
}

// Both pictures share one image, dark in the left half and bright in the right, but each is
// reduced to few colors by itself and so needs its own palette: row 247 for the dark one, 248 for
// the bright one.
void _addWindow(DiscBuilder& discs) {
    constexpr DiscPlace FILE = {.archive = STAGE_VERDANCE, .folder = area::VerdanceObservatory * 100 + 1};
    constexpr u16 PALETTE_ROW = 247;
    const std::vector<u16> pixels[] = {_photograph("dark_window", VIEW_DARK_WINDOW),
                                       _photograph("bright_window", VIEW_HALL_MIDDLE)};
    // The words begin as zeros, and rows from SCENERY_HEIGHT on stay so. A picture higher than 256
    // rows would be copied past the end.
    std::vector<u16> words(size_t{2} * COLUMNS * 256);
    for (u16 side = 0; side != 2; side++) {
        const PalettedPicture picture = inFewColors(pixels[side]);
        for (size_t row = 0; row != SCENERY_HEIGHT; row++) {
            // Row 1 of the bright picture goes to word (2 * 1 + 1) * COLUMNS, the right half of
            // the image's second row.
            std::copy_n(picture.words.begin() + static_cast<std::ptrdiff_t>(row * COLUMNS), COLUMNS,
                        words.begin() + static_cast<std::ptrdiff_t>((2 * row + side) * COLUMNS));
        }
        discs.addChunk(FILE, paletteChunk(0, PALETTE_ROW + side, PalettedPicture::COLORS, 1, picture.colors));
    }
    discs.addChunk(FILE, imageChunk(LEFT, TOP, 2 * COLUMNS, 256, words));
}
const DiscContent _gWindow(_addWindow);

/// The floor mirrors her only once the dome is open.
const SharedPlace _gWindowOrMirror({STAGE_VERDANCE, area::VerdanceObservatory, {LEFT, TOP, 192, 240}});

} // namespace
