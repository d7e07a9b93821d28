/*
 * Plays a movie that belongs to the current view and can put its picture into the room as a
 * sprite. viewMovieStart() queues a disc command, viewMovieIsOver() asks whether the disc's
 * commands are done, and viewMovieDraw() goes by the flags in gCdCmdQueue. That queue holds the
 * shared state; nothing is kept here.
 */
#include "rooms/kit/scenes/view_movie.h"

#include "main/disc/cdqueue.h"
#include "main/disc/stream.h"
#include "main/frame/display.h"
#include "main/frame/ordering_tables.h"
#include "main/tasks/session.h"
#include "port/hd/background.h"
#include "rooms/kit/views.h"
#include "vantic/libgpu.h"

bool viewMovieStart(s32 number) {
    const s16 slot = streamFindMovieSlot(&gGameSession->location, number, 0);
    if (slot < 0) {
        return false;
    }
    gCdCmdQueue.movieFrame = 1;
    gCdCmdQueue.movieReady = 0;
    const u8 args[4] = {static_cast<u8>(slot)};
    cdCmdEnqueue(CD_CMD_PLAY_MOVIE, nullptr, args);
    return true;
}

bool viewMovieIsOver() {
    return cdCmdIsIdle();
}

void viewMovieHoldPicture() {
    // viewMovieDraw() gives up while this is 0, so setting it keeps the picture drawn.
    gCdCmdQueue.movieFrameAvailable = 1;
}

void viewMovieDraw(const ViewMoviePlace& place) {
    const StreamSlot* const slot = streamGetSlot(streamFindViewMovieSlot(&gGameSession->location));
    const CdCmdQueue& queue = gCdCmdQueue;
    if (viewGetMappedIndex() != place.view || !slot || !queue.movieFrameAvailable ||
        queue.suppressMoviePresentation) {
        return;
    }
    const auto& movie = slot->data.movie;
    OT_TYPE* const entry = otEntry(place.depth);
    // What is linked later is drawn earlier.
    cyBackgroundQueueMovieTiles(entry, gDisplayState.drawBuffer, place.tileX, place.tileY, movie.width,
                                movie.height);
    SPRT* const picture = allocPrim<SPRT>();
    SetSprt(picture);
    // The texels are shown as they are, so the sprite needs no colour.
    SetShadeTex(picture, 1);
    picture->x0 = place.x;
    picture->y0 = place.y;
    picture->w = static_cast<s16>(movie.width);
    picture->h = static_cast<s16>(movie.height);
    picture->u0 = picture->v0 = 0;
    addPrim(entry, picture);
    // A sprite has no texture page of its own. The page is linked after it so that it is set
    // before the sprite is drawn.
    DR_TPAGE* const page = allocPrim<DR_TPAGE>();
    SetDrawTPage(page, 0, 0, GetTPage(TEXELS_15_BIT, 0, movie.vramX, movie.vramY));
    addPrim(entry, page);
}
