// Movies that take the place of a room's picture, by the folder of the room: area x 100 + 1. All of them lie
// in the file that the drive streams from.
#pragma once

#include "discmake/movie.h"

#include <functional>

struct RoomMovieSource {
    s32 archive, folder;
    u16 view; // from 100 on
    std::function<MovieSource()> make;
};

/// Registers a movie by a static object.
struct RoomMovieContent {
    explicit RoomMovieContent(RoomMovieSource movie);
};
