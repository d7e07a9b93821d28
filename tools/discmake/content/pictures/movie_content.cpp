/*
 * Collects the movies that static objects register, then joins them in one stream file at the
 * disc's root and adds an entry for each to its room's folder. Registration fills a shared list by
 * key; _addMovies later makes the sources, has the different ones turned into sectors on several
 * cores, and writes them in the list's order.
 */
#include "discmake/content/pictures/movie_content.h"

#include "discmake/content/all_cores.h"
#include "discmake/content/content.h"
#include "discmake/content/in_order.h"
#include "discmake/content/pictures/kept_streams.h"

#include <algorithm>
#include <iterator>
#include <tuple>
#include <utility>

namespace {

// A static within a function exists from its first call on, so registering objects of other
// translation units may run before this unit's own statics are ready.
std::vector<RoomMovieSource>& _movies() {
    static std::vector<RoomMovieSource> movies;
    return movies;
}

auto _keyOf(const RoomMovieSource& movie) {
    return std::tuple(movie.archive, movie.folder, movie.roomState, movie.view, movie.subId);
}

// --- The file

void _addMovies(DiscBuilder& discs) {
    // Streams are named by their place in the file, where 0 would mean that they aren't in it.
    SectorRun file;
    file.addEmpty(1);
    std::vector<MovieSource> sources;
    std::ranges::transform(_movies(), std::back_inserter(sources),
                           [](const RoomMovieSource& movie) { return movie.make(); });
    // Both discs may have the same one, under numbers of their own.
    const auto firstLike = [&sources](size_t i) {
        return static_cast<size_t>(std::ranges::find(sources, sources[i]) - sources.begin());
    };
    std::vector<SectorRun> sectors(sources.size());
    // Each call writes its own element alone, so no lock is needed. With sources A, B, A the third
    // returns early and leaves its sectors empty; the loop below takes those of the first instead.
    onAllCores(sources.size(), [&](size_t i) {
        if (firstLike(i) != i) {
            return;
        }
        const RoomMovieSource& movie = _movies()[i];
        std::string name = "movie";
        for (const s32 part : {s32{movie.archive}, s32{movie.folder}, s32{movie.roomState}, s32{movie.view},
                               s32{movie.subId}}) {
            name += '_' + std::to_string(part);
        }
        sectors[i] = keptMovie(name, sources[i]);
    });
    for (size_t i = 0; i != sources.size(); i++) {
        const RoomMovieSource& movie = _movies()[i];
        const MovieSource& source = sources[i];
        constexpr u16 HEARD = 1; // the row of the volume table
        // The size must be read before the sectors are added, as it is the place where they will
        // begin.
        const DiscStream stream = {.source = static_cast<s32>(file.size()),
                                   .group = movie.roomState,
                                   .id = movie.view,
                                   .subId = movie.subId,
                                   .data = {static_cast<u16>(source.width), static_cast<u16>(source.height),
                                            movie.x, movie.y, static_cast<u16>(source.frames), movie.repeats,
                                            movie.isOfView, 0, 0, HEARD}};
        file.add(sectors[firstLike(i)]);
        SectorRun placeholder;
        placeholder.addEmpty(1);
        discs.addStream(movie.archive, movie.folder, stream, placeholder);
    }
    discs.addRootFile("CINDRAL.STR", std::move(file));
}
const DiscContent _gMovies(_addMovies, ContentKind::STREAMS);

} // namespace

RoomMovieContent::RoomMovieContent(RoomMovieSource movie) {
    insertInOrder(_movies(), std::move(movie), _keyOf);
}

// The span looks into the registry itself, so it may dangle once another movie is registered.
std::span<const RoomMovieSource> roomMovies() {
    return _movies();
}
