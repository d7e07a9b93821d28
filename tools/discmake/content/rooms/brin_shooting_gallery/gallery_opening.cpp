// How a game begins on our disc: the range's lamps go on, one row after another. Whoever has finished the
// game reads the name of the new one's mode first.
#include "discmake/content/content.h"
#include "discmake/content/pictures/letters.h"
#include "discmake/content/pictures/movie_content.h"
#include "discmake/content/pictures/painted_scenery.h"
#include "discmake/content/rooms/brin_shooting_gallery/gallery_plan.h"
#include "discmake/content/rooms/kit/views/kept_views.h"
#include "discmake/content/turn.h"
#include "discmake/picture_encode.h"
#include "stages/meridane/meridane_areas.h"

#include <algorithm>
#include <cmath>

namespace {

using Pixels = std::vector<u16>;

// Makes a five-second movie and four still pictures out of one photograph of the gallery. The
// photograph is made at the first call of _range and then shared: _paint and _poster each copy it
// and send the copy's pixels through _dimmed. _lightOfRow is the clock of the picture and _listen
// that of the sound; both work out a row's start from FIRST_ROW and ROW_SECONDS, so lamp and clack
// stay together. Two globals at the ends of their sections hand over the movie and the posters.
const Pixels& _range() {
    static const Pixels range = [] {
        RoomPlan room = {.stage = STAGE_MERIDANE, .area = area::BrinShootingGallery};
        gallery_plan::addGround(room);
        const ViewCamera camera =
            roomCamera({.number = 1, .from = {-3300, -1900, 3000}, .at = {6000, -1500, 3000}, .zoom = 240});
        return keptPhotograph("meridane_gallery_opening", roomScene(room),
                              {camera.transform, static_cast<s32>(camera.screenDistance)});
    }();
    return range;
}

// Takes the three channels of five bits apart, red lowest, scales each and puts it back. The cap
// at 31 keeps a light above 1 from spilling into the next channel, and the topmost bit is dropped.
// A channel of 20 at a light of 0.25 becomes 5.
u16 _dimmed(u16 pixel, double red, double green, double blue) {
    const auto channel = [pixel](s32 shift, double light) {
        return static_cast<s32>(std::min((pixel >> shift & 31) * light, 31.0)) << shift;
    };
    return static_cast<u16>(channel(0, red) | channel(5, green) | channel(10, blue));
}

// --- The movie

constexpr double SECONDS = 5, ROW_SECONDS = 0.7, FIRST_ROW = 0.8;
constexpr s32 ROWS = 5;

/// From 0 to 1; new tubes flicker.
double _lightOfRow(s32 row, double seconds) {
    // Row 0 starts at 0.8 seconds and row 4 at 0.8 + 4 * 0.7 = 3.6, so the last flicker is over at
    // 3.9, within SECONDS. A change of these numbers has to leave room for that.
    const double since = seconds - FIRST_ROW - row * ROW_SECONDS;
    if (since < 0) {
        return 0.06;
    }
    return since < 0.3 && std::sin(since * 70) > 0.2 ? 0.25 : 1;
}

Pixels _paint(s32 frame) {
    const double seconds = static_cast<double>(frame) / MOVIE_FRAMES_PER_SECOND;
    Pixels pixels = _range();
    for (s32 i = 0; i != SCENERY_WIDTH * SCENERY_HEIGHT; i++) {
        // What is farther away lies nearer to the middle.
        const double x = (i % SCENERY_WIDTH - 160) / 160.0, y = (i / SCENERY_WIDTH - 112) / 120.0;
        // The larger of the two distances makes the rows nested rectangles, with row 0 in the
        // middle, so the far end lights up first. At x = 0.3 and a smaller y, out is 1.5: the
        // pixel gets half the light of row 1 and half of row 2. The clamps keep the outermost
        // edge, where out reaches 5, in row 4.
        const double out = std::max(std::abs(x), std::abs(y)) * ROWS;
        const s32 row = std::clamp(static_cast<s32>(out), 0, ROWS - 1);
        const double within = std::clamp(out - row, 0.0, 1.0);
        const double light = _lightOfRow(row, seconds) * (1 - within) +
                             _lightOfRow(std::min(row + 1, ROWS - 1), seconds) * within;
        u16& pixel = pixels[static_cast<size_t>(i)];
        pixel = _dimmed(pixel, light, light, light);
    }
    return pixels;
}

/// Each row goes on with a clack, and hums.
double _listen(double seconds, bool isRight) {
    // The right ear hears everything 5 milliseconds ahead of the left one, which gives the sound
    // some width.
    const double time = seconds + (isRight ? 0.005 : 0.0);
    double sound = 0;
    for (s32 row = 0; row != ROWS; row++) {
        const double since = time - FIRST_ROW - row * ROW_SECONDS;
        if (since > 0) {
            // The clack dies away by a factor of e every 1/26 second, so it is gone before the
            // next row's, 0.7 seconds later. The sum thus stays below about 0.6 for a clack and
            // 0.06 for five hums.
            const double clack = std::exp(-since * 26) * std::sin(TURN * (150 + 22 * row) * since) *
                                 (1 + std::sin(TURN * 2310 * since));
            sound += 0.3 * clack + 0.012 * std::sin(TURN * (100 + row) * time);
        }
    }
    return sound;
}

const RoomMovieContent _gMovie({1, 2001, 100, [] {
                                    return MovieSource{SCENERY_WIDTH, SCENERY_HEIGHT,
                                                       static_cast<s32>(SECONDS * MOVIE_FRAMES_PER_SECOND),
                                                       _paint, _listen};
                                }});

// --- The modes' names

struct Mode {
    std::string_view name;
    double red, green, blue;
};
// The order counts: _addPosters numbers the files along this list, from REPLAY at 41 to NIGHTMARE
// at 44.
constexpr Mode _gModes[] = {{"REPLAY", 0.5, 0.6, 0.8},
                            {"BOUNTY", 0.8, 0.65, 0.3},
                            {"SCAVENGER", 0.45, 0.6, 0.35},
                            {"NIGHTMARE", 0.7, 0.2, 0.2}};

Pixels _poster(const Mode& mode) {
    constexpr s32 SCALE = 4, TOP = 96, LETTER_WIDTH = 7;
    constexpr u16 WHITE = 0x7FFF;
    Pixels pixels = _range();
    for (u16& pixel : pixels) {
        pixel = _dimmed(pixel, mode.red, mode.green, mode.blue);
    }
    // Centers the name: NIGHTMARE has 9 letters of 7 * 4 pixels, 252 in all, which leaves 34 on
    // either side of a picture 320 wide.
    const s32 left = (SCENERY_WIDTH - static_cast<s32>(mode.name.size()) * LETTER_WIDTH * SCALE) / 2;
    drawLetters(FONT_ART_LARGE, mode.name, [&](s32 x, s32 y) {
        for (s32 i = 0; i != SCALE * SCALE; i++) {
            const s32 column = left + x * SCALE + i % SCALE, row = TOP + y * SCALE + i / SCALE;
            // A column beyond the edge would otherwise land in the neighboring row, as the pixels
            // lie in one long array.
            if (column >= 0 && column < SCENERY_WIDTH) {
                pixels[static_cast<size_t>(row * SCENERY_WIDTH + column)] = WHITE;
            }
        }
    });
    return pixels;
}

void _addPosters(DiscBuilder& discs) {
    constexpr size_t BYTES_MAX = 48 * 1024;
    s32 file = 41;
    for (const Mode& mode : _gModes) {
        discs.addChunk(
            {.archive = 0, .file = file++},
            {ChunkType::BACKGROUND, pictureEncode(SCENERY_WIDTH, SCENERY_HEIGHT, _poster(mode), BYTES_MAX)});
    }
}
const DiscContent _gPosters(_addPosters);

} // namespace
