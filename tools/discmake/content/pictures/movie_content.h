// Movies of the rooms, by the folder of the room: area x 100 + 1. Most take the place of its picture; others
// go with the game, in a part of a view's picture or as a texture. All of them lie in the file that the drive
// streams from.
#pragma once

#include "discmake/movie.h"

#include <functional>
#include <span>

struct RoomMovieSource {
    s32 archive, folder;
    u16 view; // from 100 on, or the view to which it belongs
    std::function<MovieSource()> make;
    u16 subId = 0;         // where one view has several
    u16 roomState = 0;     // 0 for all
    bool isOfView = false; // begins with its view
    bool repeats = false;
    u16 x = 0, y = 0; // its place in the picture; beyond it, that in video memory
};

/// Registers a movie by a static object.
struct RoomMovieContent {
    explicit RoomMovieContent(RoomMovieSource movie);
};
/// All of them.
std::span<const RoomMovieSource> roomMovies();
