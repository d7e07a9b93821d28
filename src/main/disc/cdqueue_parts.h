// What the sources of the disc's queue share.
#pragma once

#include "main/disc/cdqueue.h"

namespace cdcmd {

/// The request that is being carried out; an empty slot when there is none.
inline CdCmdEntry& head() {
    return gCdCmdQueue.entries[gCdCmdQueue.readIdx % CD_CMD_SLOTS];
}

/// The upper half of a command.
enum Family : u8 { FILE = 2, MOUNT = 5, MOVIE = 6, PLAZA = 7, SCENE = 8 };
inline Family familyOf(const CdCmdEntry& entry) {
    return static_cast<Family>(entry.cmd >> 4);
}

// Each takes one step of the head request and completes it at its end.
void handleFile();
void handleMount();
void handleMovie();

// --- viewmovie.cpp

/// Makes a movie that repeats behind the game the view's own. False for any other.
bool takeViewMovie(s32 slot);
/// Plays the view's movie while the queue is empty; else it rests.
void serveViewMovie();
/// For a mode that gives the screen back: 1 once the movie shows its picture, or when there is none.
s32 returnViewMovie();
/// The area's movies are others now.
void forgetMovies();

} // namespace cdcmd
