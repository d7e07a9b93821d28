// A movie that takes the place of the room's picture. Start ends it; afterwards picture, view, HUD and actors
// are as before.
//
//     constexpr RoomMovie _gArrivalMovie = {.view = 100};
//
//     roomMoviePlay(_gArrivalMovie);
#pragma once

#include "main/tasks/task_types.h"

struct RoomMovie {
    u8 view; // as the disc counts the room's movies: 100 to 103
    // What streamPollGameRestore() brings back afterwards
    u8 selectsAuxiliary;
    u8 keepsSprites;
    // Black frames
    u8 before, after;
    // What the room does besides; null for nothing
    void (*start)();
    void (*end)();
};

/// The record has to outlive the movie. It begins in the next frame.
void roomMoviePlay(const RoomMovie& movie);
