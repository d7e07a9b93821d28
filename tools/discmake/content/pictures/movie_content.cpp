// A short movie with sound: a walk down the corridor to a slow tune. It lies in the file that the drive
// streams from, as the rides' movies do.
#include "discmake/content/content.h"
#include "discmake/content/pictures/scenery.h"
#include "discmake/movie.h"

#include <cmath>
#include <numbers>

namespace {

constexpr s32 SECONDS = 4;

std::vector<u16> _paint(s32 frame) {
    const double seconds = static_cast<double>(frame) / MOVIE_FRAMES_PER_SECOND;
    return sceneryCorridor(
        {.forward = seconds * 2, .side = 0.3 * std::sin(seconds * 2), .turn = 0.15 * std::sin(seconds)});
}

/// Two notes a second, each fading; the right channel comes a little later.
double _listen(double seconds, bool isRight) {
    constexpr double NOTES[2 * SECONDS] = {220, 261.6, 329.6, 261.6, 196, 246.9, 293.7, 220};
    const double time = std::max(0.0, seconds - (isRight ? 0.03 : 0.0));
    const size_t note = static_cast<size_t>(time * 2) % std::size(NOTES);
    const double since = time - std::floor(time * 2) / 2;
    return 0.4 * std::exp(-4 * since) * std::sin(2 * std::numbers::pi * NOTES[note] * since);
}

void _addMovie(DiscBuilder& discs) {
    constexpr s32 FRAMES = SECONDS * MOVIE_FRAMES_PER_SECOND;
    constexpr u16 WHOLE_SCREEN_VIEW = 100;
    // Streams are named by their place in the file, where 0 would mean that they aren't in it.
    SectorRun file;
    file.addEmpty(1);
    const DiscStream stream = {.source = static_cast<s32>(file.size()),
                               .id = WHOLE_SCREEN_VIEW,
                               .data = {SCENERY_WIDTH, SCENERY_HEIGHT, 0, 0, FRAMES, 0, 0, 0, 0, 1}};
    file.add(movieSectors({SCENERY_WIDTH, SCENERY_HEIGHT, FRAMES, _paint, _listen}));
    discs.addRootFile("CINDRAL.STR", file);
    SectorRun placeholder;
    placeholder.addEmpty(1);
    discs.addStream(START_AREA_FILE.archive, START_AREA_FILE.folder, stream, placeholder);
}
const DiscContent _gMovie(_addMovie);

} // namespace
