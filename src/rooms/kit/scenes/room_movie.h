// A movie that takes the place of the room's picture. Start ends it; afterwards picture, view, HUD and actors
// are as before. Where the disc has no such movie, the game goes on at once.
//
//     constexpr RoomMovie _gArrivalMovie = {.view = 100};
//
//     roomMoviePlay(_gArrivalMovie);
#pragma once

#include "main/tasks/task_types.h"

struct RoomMovie {
    u8 view;       // as the disc counts the room's movies: 100 to 103
    u8 secondView; // another one after it, which Start ends with the first; 0 for none
    /// For rooms that both discs have: the number of `view` on the second one, where it differs. The others
    /// there follow it in the same way.
    u8 viewOnSecondDisc = 0;
    u8 subId = 0; // under which the disc has it, when one number stands for several
    // What streamPollGameRestore() brings back afterwards
    u8 selectsAuxiliary = 0;
    u8 keepsSprites = 1;
    // Black frames; those after it only when it was seen to its end
    u8 before = 0, after = 0;
    // What the room does besides; null for nothing. `end` is called when the picture is there again.
    void (*start)() = nullptr;
    void (*end)() = nullptr;
    // Music or a sound, in that frame of the movie; when it ends before, then
    void (*cue)() = nullptr;
    s16 cueFrame = 0;
};

/// The record has to outlive the movie. The room stands still as soon as no other mode has the screen, and
/// goes on where it was.
void roomMoviePlay(const RoomMovie& movie);
/// For the end of a movie: black behind the figures until the next view comes.
void roomMovieClearPicture();
