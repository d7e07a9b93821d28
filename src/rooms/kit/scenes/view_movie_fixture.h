// Gives the view that is shown a movie: the one that our disc has for the whole room.
#pragma once

#include "main/disc/stream.h"
#include "main/tasks/session.h"

#include <gtest/gtest.h>

inline void putMovieIntoView() {
    GameLocationKey location = gGameSession->location;
    location.view = 100;
    StreamSlot* const movie = streamGetSlot(streamFindMovieSlot(&location, 0, 0));
    ASSERT_TRUE(movie);
    movie->key.fields.id = gGameSession->location.view;
    movie->data.movie.viewStream = 1;
}
