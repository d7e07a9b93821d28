// Movies inside the room: one that belongs to a view and plays there while the game goes on, such as a panel
// that opens or a bridge that rises. The view is shown already:
//
//     viewMovieStart();
//     // in each later frame, until another view comes
//     if (viewMovieIsOver() || padIsStartPressed()) { ... }
//
// Those that repeat, such as a fountain's water, come and go with their view by themselves.
#pragma once

#include "vantic/types.h"

/// From its first frame. A view may have several: `number` is the sub id under which the disc has it. False
/// when there is none: then it is over at once.
bool viewMovieStart(s32 number = 0);
bool viewMovieIsOver();
/// Keeps the last picture of a movie that is over until another view comes: this view by itself would show
/// how things were before.
void viewMovieHoldPicture();

/// Where the view's movie lies in the picture, when the disc brings it as a texture: behind and before other
/// things, and only a part of the picture.
struct ViewMoviePlace {
    u8 view;          // by the number of its picture
    s16 x, y;         // as sprites count: (0, 0) is the middle
    s16 depth;        // entry of the ordering table
    s16 tileX, tileY; // the same place from the picture's corner, for high-definition backgrounds
};
/// Draws it, once a frame. Nothing in other views, nor before the movie's first picture.
void viewMovieDraw(const ViewMoviePlace& place);
