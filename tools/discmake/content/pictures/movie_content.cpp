#include "discmake/content/pictures/movie_content.h"

#include "discmake/content/all_cores.h"
#include "discmake/content/content.h"
#include "discmake/content/pictures/scenery.h"

#include <algorithm>
#include <cmath>
#include <iterator>
#include <numbers>

namespace {

std::vector<RoomMovieSource>& _movies() {
    static std::vector<RoomMovieSource> movies;
    return movies;
}

// --- A walk down the corridor to a slow tune, in the area where a new game begins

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

const RoomMovieContent _gCorridor({START_AREA_FILE.archive, START_AREA_FILE.folder, 100, [] {
                                       return MovieSource{SCENERY_WIDTH, SCENERY_HEIGHT,
                                                          SECONDS * MOVIE_FRAMES_PER_SECOND, _paint, _listen};
                                   }});

// --- The file

void _addMovies(DiscBuilder& discs) {
    // Streams are named by their place in the file, where 0 would mean that they aren't in it.
    SectorRun file;
    file.addEmpty(1);
    std::vector<MovieSource> sources;
    std::ranges::transform(_movies(), std::back_inserter(sources),
                           [](const RoomMovieSource& movie) { return movie.make(); });
    std::vector<SectorRun> sectors(sources.size());
    onAllCores(sources.size(), [&](size_t i) { sectors[i] = movieSectors(sources[i]); });
    for (size_t i = 0; i != sources.size(); i++) {
        const RoomMovieSource& movie = _movies()[i];
        const MovieSource& source = sources[i];
        constexpr u16 HEARD = 1; // the row of the volume table
        const DiscStream stream = {.source = static_cast<s32>(file.size()),
                                   .group = movie.roomState,
                                   .id = movie.view,
                                   .subId = movie.subId,
                                   .data = {static_cast<u16>(source.width), static_cast<u16>(source.height),
                                            movie.x, movie.y, static_cast<u16>(source.frames), movie.repeats,
                                            movie.isOfView, 0, 0, HEARD}};
        file.add(sectors[i]);
        SectorRun placeholder;
        placeholder.addEmpty(1);
        discs.addStream(movie.archive, movie.folder, stream, placeholder);
    }
    discs.addRootFile("CINDRAL.STR", file);
}
const DiscContent _gMovies(_addMovies);

} // namespace

RoomMovieContent::RoomMovieContent(RoomMovieSource movie) {
    _movies().push_back(std::move(movie));
}
