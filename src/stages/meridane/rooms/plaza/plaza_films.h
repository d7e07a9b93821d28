// The films that the plaza shows in place of pictures: two for her way to the tower, which are the same
// forwards and backwards, and one for each scene.
#pragma once

#include "vantic/types.h"

/// As the disc counts them.
enum PlazaFilm : s16 {
    PLAZA_FILM_FORWARD,
    PLAZA_FILM_BACK,
    PLAZA_FILM_WRECK,
    PLAZA_FILM_OFFICERS_TALK,
    PLAZA_FILM_ENTRANCE_TALK,
    PLAZA_FILM_ENTERING,
    PLAZA_FILMS,
};
constexpr bool plazaIsWalk(s32 film) {
    return film == PLAZA_FILM_FORWARD || film == PLAZA_FILM_BACK;
}

namespace plaza {

/// How many frames it has: 0 when the disc doesn't have it.
s32 filmFrames(PlazaFilm film);
/// Plays it from this frame on, counted from 1. The picture stays until it comes.
void playFilm(PlazaFilm film, s32 frame);
/// The scene's film from its beginning.
void showFilm(PlazaFilm film);
/// Its first picture alone.
void showFilmStill(PlazaFilm film);
/// True when it shows a picture, or there is none to show.
bool hasFilmBegun();

/// Once in each frame: the figures stand in the film as its camera saw the place.
void followFilm(PlazaFilm film);

} // namespace plaza
